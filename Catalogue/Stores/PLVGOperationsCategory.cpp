/*
 * Fills a category of store 3 by its number, with readItems reading the rows into the chosen class
 * under "prods".
 */
#include "PLVGOperationsCategory.h"

#include "PLVGBarnProduct.h"
#include "PLVGCropProduct.h"
#include "PLVGObstacleProduct.h"
#include "PLVGOutputProducts.h"
#include "WTSqliteDbManager.h"

void PLVGOperationsCategory::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    switch (getID()) {
    case 1: readItems<PLVGBarnProduct>(manager, status, "prods"); break;
    case 2: readItems<PLVGCropProduct>(manager, status, "prods"); break;
    case 3: readItems<PLVGOutputProducts>(manager, status, "prods"); break;
    // Same class as category 3, though the categories stay apart; a number outside 1 to 5 reads
    // nothing, silently.
    case 4: readItems<PLVGOutputProducts>(manager, status, "prods"); break;
    case 5: readItems<PLVGObstacleProduct>(manager, status, "prods"); break;
    default: break;
    }
}
