/*
 * Fills a category of store 1 by letting its number choose the class that its rows are read into.
 * PLVGStore's query names this class for its category rows, and readItems does the reading, with
 * the same manager and status passed on.
 */
#include "PLVGCategory.h"

#include "PLVGAnimalProduct.h"
#include "PLVGDecorationProduct.h"
#include "PLVGExpansionItem.h"
#include "PLVGFeaturedItemProduct.h"
#include "PLVGHabitantProduct.h"
#include "PLVGMakerProduct.h"
#include "PLVGObstacleItem.h"
#include "PLVGPetHouseProduct.h"
#include "PLVGPetProduct.h"
#include "PLVGRoadsideShopProduct.h"
#include "PLVGStorageProduct.h"
#include "PLVGTreeProduct.h"
#include "WTLog.h"
#include "WTSqliteDbManager.h"

// The statement is not looked at here: the choice rests on getID() alone, so the number must be
// set before this runs. Numbers count within this class only: 5 means trees here, but
// PLVGObstacleProduct in PLVGOperationsCategory.
void PLVGCategory::processQuery(WTSqliteDbManager* manager, sqlite3_stmt*, WTSqliteStatus& status, void*, void*) {
    switch (getID()) {
    case 1: readItems<PLVGDecorationProduct>(manager, status, "prods"); break;
    case 2: readItems<PLVGHabitantProduct>(manager, status, "prods"); break;
    case 3: readItems<PLVGFeaturedItemProduct>(manager, status, "prods"); break;
    case 4: readItems<PLVGAnimalProduct>(manager, status, "prods"); break;
    case 5: readItems<PLVGTreeProduct>(manager, status, "prods"); break;
    case 6: readItems<PLVGMakerProduct>(manager, status, "prods"); break;
    case 7: readItems<PLVGStorageProduct>(manager, status, "prods"); break;
    case 8: readItems<PLVGObstacleItem>(manager, status, "prods"); break;
    case 9: readItems<PLVGRoadsideShopProduct>(manager, status, "prods"); break;
    case 10: readItems<PLVGExpansionItem>(manager, status, "prods"); break;
    case 11: readItems<PLVGPetHouseProduct>(manager, status, "prods"); break;
    case 12: readItems<PLVGPetProduct>(manager, status, "prods"); break;
    // Reads nothing and leaves the status as it came, so an unknown number is logged but not
    // reported as a failure from here.
    default: WTLog::log("\n LOG: Invalid CategoryId %d", getID()); break;
    }
}
