// The prices that rise with each further piece of the same object.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLIncrementalCostManager : public WTObject {
public:
    static PLIncrementalCostManager* sharedIncrementalCostManager(bool create);
    static void releaseShared();
    PLIncrementalCostManager();
    ~PLIncrementalCostManager() override;
    void populateIncrementalCostMap();
    void populateIncrementalCostMapWithJson(const std::string& json);
    // The price of the n-th piece; 0 when the table has none.
    int getIncrementalCostForItemAndId(int premiumType, const std::string& item, int count) const;

private:
    Ref<WTMap> table_;                                // item to currency to count to price
};
