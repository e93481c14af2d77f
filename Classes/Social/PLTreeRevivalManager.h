// Requests of help for withered trees.
#pragma once

#include "WTObject.h"

#include <string>

class PLHelpModel;
class PLObject;
class PLUIObject;
class WTArray;

class PLTreeRevivalManager : public WTObject {
public:
    void displayHelpNotificationICons();
    PLHelpModel* getTreeRevivalModelByTreeObject(PLObject* tree);
    bool askForHelpForTree(PLObject* tree);
    void reviveNeighborTree(PLObject* tree);
    void removeHelpRequiredTree(PLObject* tree, bool thankHelper);
    PLUIObject* getTreeByCID(const std::string& cid);
    bool loadFromServer(WTArray* requests);
    void handleServerUpdates(WTArray* updates);
    void gameStatePostSuccess();
};
