/*
 * Looks up prices in a table that is read from an encoded file when the shared manager is made.
 * The table is nested: item, then currency, then count, with the numbers written as text keys. If
 * the file or its catalogue object is missing, the manager still exists and answers 0.
 */
#include "PLIncrementalCostManager.h"

#include "PLUtil.h"
#include "VGObject.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>

static Ref<PLIncrementalCostManager> theIncrementalCostManager;

// With create false this may return null, when nobody has made the manager yet.
PLIncrementalCostManager* PLIncrementalCostManager::sharedIncrementalCostManager(bool create) {
    if (!theIncrementalCostManager && create) theIncrementalCostManager = makeRef<PLIncrementalCostManager>();
    return theIncrementalCostManager;
}

// The next call with create true makes a new manager, which reads the file again.
void PLIncrementalCostManager::releaseShared() { theIncrementalCostManager = nullptr; }
PLIncrementalCostManager::PLIncrementalCostManager() { populateIncrementalCostMap(); }
PLIncrementalCostManager::~PLIncrementalCostManager() = default;

void PLIncrementalCostManager::populateIncrementalCostMap() {
    VGObject* object = VGObject::getObjectForKey("2_4_12");
    if (!object) return;
    const std::string path = WTFileUtil::getBundledPathWithFile(PLUtil::getResourceFolderPath(object, 2) + "incremental_cost.json");
    populateIncrementalCostMapWithJson(PLUtil::decodeEncodedFileAtPath(path));
}

void PLIncrementalCostManager::populateIncrementalCostMapWithJson(const std::string& json) {
    // The first table that could be read stays, and later calls change nothing. adopt takes over
    // the new map without counting it a second time.
    if (!table_) table_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
}

int PLIncrementalCostManager::getIncrementalCostForItemAndId(int premiumType, const std::string& item, int count) const {
    const auto* prices = table_ ? dynamic_cast<const WTMap*>(table_->getValueForKey(item)) : nullptr;
    const auto* list = prices ? dynamic_cast<const WTMap*>(prices->getValueForKey(std::to_string(premiumType))) : nullptr;
    if (!list) return 0;
    const auto price = [list](int n) {
        const std::string key = std::to_string(n);
        return list->getValueForKey(key) ? WTMap::getIntValueForKey(list, key, 0) : 0;
    };
    const int own = price(count);
    // With prices for 1 to 5, the sixth piece costs as much as the fifth, but the seventh finds
    // neither 7 nor 6 and gives 0. An entry of 0 is treated like a missing one.
    return own ? own : std::max(0, price(count - 1));      // one beyond the list costs as the last
}
