/*
 * Appends two animal columns to the base product's query and reads them back in that same order,
 * starting right after the base's own columns.
 */
#include "PLVGAnimalProduct.h"

#include "VGColumns.h"

std::string PLVGAnimalProduct::getQueryCols() const {
    return PLVGProduct::getQueryCols() + ",animal_type,animal_velocity";
}

void PLVGAnimalProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGProduct::COLUMNS);
    animalType_ = columns.narrow();
    velocity_ = columns.narrow();
}
