/*
 * Reads a pet house's seven columns behind the grid product's 29, with the feed as a list and the
 * bowls as a map.
 */
#include "PLVGPetHouseProduct.h"

#include "PLVGFeedInfo.h"
#include "VGColumns.h"

PLVGPetHouseProduct::PLVGPetHouseProduct() = default;
PLVGPetHouseProduct::~PLVGPetHouseProduct() = default;

std::string PLVGPetHouseProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() + ",animal_count,animal_type,is_fenced,resting_area,playing_area,feed_info,feeding_bowl_info";
}

void PLVGPetHouseProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    // animal_count is column 29 and feeding_bowl_info column 35; a column inserted in getQueryCols
    // must be read at the same place here.
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    limitCount_ = columns.integer(-1);
    animalType_ = columns.integer();
    fenced_ = columns.flag();
    restingArea_ = columns.integer();
    playingArea_ = columns.integer();
    feed_ = columns.list<PLVGFeedInfo>();
    bowls_ = columns.map();
}
