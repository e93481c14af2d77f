/*
 * Opens a store's database read-only and reads its one row as the class that belongs to the
 * store's number. That class's processQuery goes on to the categories, and theirs to the items,
 * with one status passed down all the way.
 */
#include "PLVGStores.h"

#include "PLVGConfigurationStore.h"
#include "PLVGOperationsStore.h"
#include "PLVGStore.h"
#include "VGLoadUtil.h"
#include "WTMapI.h"
#include "WTSqliteDbManager.h"

template <class Store>
static int populateAs(int storeId) {
    WTSqliteStatus status;
    const Ref<WTSqliteDbManager> database = Ref<WTSqliteDbManager>::adopt(
        WTSqliteDbManager::getNewInstance(VGLoadUtil::getStorePathForId(storeId), WTSqliteDbManager::READ_ONLY, status));
    if (!database) return status.getCode();
    if (database->isDamaged()) return WTSqliteStatus::INVALID_DATA;     // its rows might come without end
    database->execSelectQuery<Store>(
        "select " + VGObject::baseColumns() + " from stores where _id = " + std::to_string(storeId), status, nullptr, nullptr);
    // A query that matches no row can still succeed, so the catalogue's map is asked whether the
    // store really arrived.
    if (status.isSuccess() && !VGObject::storesMap()->getValueForKey(storeId))
        return WTSqliteStatus::INVALID_DATA; // a database without its store
    return status.getCode();
}

int PLVGStores::populate(int storeId) {
    switch (storeId) {
    case 1: return populateAs<PLVGStore>(storeId);
    case 2: return populateAs<PLVGConfigurationStore>(storeId);
    case 3: return populateAs<PLVGOperationsStore>(storeId);
    default: return WTSqliteStatus::SUCCESS;
    }
}
