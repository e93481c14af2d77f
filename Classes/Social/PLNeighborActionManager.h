// Counts what the player did for each neighbour, until the social panel next shows who still needs help.
#pragma once

#include "WTMap.h"

#include <string>

class PLNeighborActionManager : public WTObject {
public:
    static constexpr const char *TREES = "TREE_HELPED_COUNT", *TRAIN = "TRAIN_HELPED_COUNT";
    void updateHelpActionMap(const std::string& neighbourId, int count, const std::string& kind);
    void applyHelpActions();
    WTMap* getHelpInfoMap() const { return helped_; } // null while there is nothing to tell

private:
    Ref<WTMap> helped_;
};
