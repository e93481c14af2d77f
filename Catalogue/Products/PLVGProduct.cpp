/*
 * Adds seven columns to VGProduct's eleven, which gives the 18 of COLUMNS.
 */
#include "PLVGProduct.h"

#include "VGColumns.h"
#include "VGLoadUtil.h"
#include "WTSqliteStatus.h"

std::string PLVGProduct::getQueryCols() const {
    return VGProduct::getQueryCols() + "," + VGLoadUtil::getLocalName("description_") +
           ",xp_,type_,price_rate_,display_order_,content_width_,content_height_";
}

void PLVGProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 11);
    description_ = columns.text();
    xp_ = columns.narrow();
    type_ = columns.integer();
    // The rate is checked but not stored. There is no return here, so the three fields below are
    // still read for a row marked invalid.
    if (columns.real() < 0) status.setCode(WTSqliteStatus::INVALID_DATA);     // the price rate
    displayOrder_ = columns.integer();
    contentWidth_ = columns.integer();
    contentHeight_ = columns.integer();
}
