/*
 * Fills a category of store 2: its number picks the class for its rows, and readItems reads them
 * under the key "items", where the categories of stores 1 and 3 use "prods".
 */
#include "PLVGConfigurationCategory.h"

#include "PLVGDailyLoginBonus.h"
#include "PLVGGameConstants.h"
#include "PLVGGiftCatalogItem.h"
#include "PLVGInAppItem.h"
#include "PLVGMetaJson.h"
#include "PLVGNpcVisitor.h"
#include "PLVGOrderClient.h"
#include "PLVGQuestItem.h"
#include "PLVGTicketItem.h"
#include "WTSqliteDbManager.h"

void PLVGConfigurationCategory::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    switch (getID()) {
    // Categories 1 and 2 share one item class, so the class alone does not tell which of them an
    // item came from.
    case 1: readItems<PLVGInAppItem>(manager, status, "items"); break;
    case 2: readItems<PLVGInAppItem>(manager, status, "items"); break;
    case 3: readItems<PLVGQuestItem>(manager, status, "items"); break;
    case 4: readItems<PLVGMetaJson>(manager, status, "items"); break;
    case 5: readItems<PLVGGameConstants>(manager, status, "items"); break;
    case 7: readItems<PLVGOrderClient>(manager, status, "items"); break;
    case 8: readItems<PLVGNpcVisitor>(manager, status, "items"); break;
    case 9: readItems<PLVGGiftCatalogItem>(manager, status, "items"); break;
    case 10: readItems<PLVGDailyLoginBonus>(manager, status, "items"); break;
    case 11: readItems<PLVGTicketItem>(manager, status, "items"); break;
    // Number 6 has no case and ends here too, with nothing read, nothing logged and the status
    // unchanged.
    default: break;
    }
}
