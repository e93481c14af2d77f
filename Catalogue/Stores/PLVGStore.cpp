/*
 * Reads the store's category rows as PLVGCategory, handing itself over as their VGStore parent.
 */
#include "PLVGStore.h"

#include "PLVGCategory.h"
#include "WTSqliteDbManager.h"

void PLVGStore::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    manager->execSelectQuery<PLVGCategory>(categoriesQuery(), status, static_cast<VGStore*>(this), nullptr);
}
