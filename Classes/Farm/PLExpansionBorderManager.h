// The stones around every locked plot, by the plot's client id. The plots' views let them be drawn and taken away.
#pragma once

#include "PLTypes.h"
#include "engine/Object.h"

#include <map>
#include <string>
#include <vector>

class PLUIExpansionBorder;
class PLUIObject;

class PLExpansionBorderManager : public Object {
public:
    static PLExpansionBorderManager* sharedExpansionBorderManager();
    static void releaseShared();
    ~PLExpansionBorderManager() override;
    void drawBorderAroundObject(PLUIObject* plot);
    // With dust; false when the plot has no stones. Without cell and size they go at once.
    bool removeBorderByCID(const std::string& cid, GridPoint cell, GridSize size);
    bool removeBordeFromObject(PLUIObject* plot);
    void removeAllBorders();
    // Only the edges of all locked land show their stones; to be told when a plot comes or goes.
    void showOuterBorders();

private:
    std::map<std::string, std::vector<Ref<PLUIExpansionBorder>>> stones_;
};
