// Withered trees that friends revive: the owner asks, a visitor helps, the owner takes the help and thanks. The trees
// show how far it is; the saved game knows each question.
#pragma once

#include "PLAskHelpManager.h"

class PLObject;
class PLUIObject;

class PLTreeRevivalManager : public PLAskHelpManager {
public:
    // What the player does with a tree
    bool askForHelpForTree(PLObject* tree);
    void reviveNeighborTree(PLObject* tree);
    bool removeHelpRequiredTree(PLObject* tree, bool thankHelper);

    PLHelpModel* getTreeRevivalModelByTreeObject(const PLObject* tree) const;
    PLHelpModel* getRevivalModelByCID(const std::string& cid) const { return getHelpFor(cid); }
    PLUIObject* getTreeByCID(const std::string& cid) const;       // null when it does not stand on the map
    void displayHelpNotificationICons();

    bool loadFromServer(WTArray* requests) override;
    void handleServerUpdates(const WTArray* updates);             // who helped meanwhile
    void sendOwed(const WTMap* help) override;
    void askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap* reply, pl_kHelpRequestErrorCode code, int kind) override;

private:
    void send(helpRequestTag kind, const PLObject* tree, const WTMap* data);
};
