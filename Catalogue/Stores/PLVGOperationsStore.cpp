/*
 * Reads the store's category rows as PLVGOperationsCategory, passing itself on as a VGStore, not
 * as the derived class.
 */
#include "PLVGOperationsStore.h"

#include "PLVGOperationsCategory.h"
#include "WTSqliteDbManager.h"

void PLVGOperationsStore::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    manager->execSelectQuery<PLVGOperationsCategory>(categoriesQuery(), status, static_cast<VGStore*>(this), nullptr);
}
