// A locked plot on the map, with its border of stones. A tap says what keeps it locked, or shows what it costs; paid, it
// becomes open land. Undergrowth covers a square piece of land, which larger plots repeat; groves stand on it, so that the forest
// runs through all plots and none looks like another. Both are parts of one picture.
#pragma once

#include "PLUIObject.h"

#include <vector>

class PLVGExpansionItem;
class Sprite;
class WTMap;

class PLUIExpansion : public PLUIObject {
public:
    // Under it the requirements name the plot itself.
    static constexpr const char* EXPANSION_KEY = "expansion_key";
    PLUIExpansion(PLObject* model, Point position, int extraZ);
    ~PLUIExpansion() override;
    bool getIsMovable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool getIsDeletable() const override;             // the player's level is high enough
    bool handelClickOnObject() override;
    bool isConnectedWithFarm();
    // Takes what the plot costs and opens it; false, and nothing changes, when something is missing.
    bool removeExpansion();
    Size getObjContentSize() const override { return area_; }
    void onEnter() override;
    void onExit() override;

private:
    const PLVGExpansionItem* plot() const;
    Ref<WTMap> getRequirementsOfPlot() const;         // key to count, and the plot itself under "expansion_key"
    void showOuterBorders();
    Sprite* createPiece(Rect part) const;
    void coverPlot();
    void plantGroves();
    void lookAround();                                // what stands here depends on the land beside it
    void updateGroves(Node* remains = nullptr);
    void updateSign();
    Node* createRemains();
    struct Grove { GridPoint cell; Ref<Sprite> view; bool low = false; };
    void leaveTree(const Grove& grove, Node* remains) const;
    std::vector<Grove> groves_;
    Ref<Node> sign_;                                  // stands there while the plot can be opened
    Size area_;                                       // what is drawn, as wide as the farther side reaches
    Ref<WTMap> requirements_;                         // of the popup that the last tap opened
};
