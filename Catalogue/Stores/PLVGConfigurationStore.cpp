/*
 * Has the rows of the store's category query read as PLVGConfigurationCategory, with this store as
 * their parent.
 */
#include "PLVGConfigurationStore.h"

#include "PLVGConfigurationCategory.h"
#include "WTSqliteDbManager.h"

void PLVGConfigurationStore::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    manager->execSelectQuery<PLVGConfigurationCategory>(categoriesQuery(), status, static_cast<VGStore*>(this), nullptr);
}
