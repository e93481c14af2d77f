// What every object of the build shop has beside its prices.
#pragma once

#include "VGProduct.h"

class PLVGProduct : public VGProduct {
public:
    const std::string& getDescription() const { return description_; }
    int getXP() const { return xp_; }
    int getType() const { return type_; }              // an object kind
    int getDisplayOrder() const { return displayOrder_; }
    int getContentWidth() const { return contentWidth_; }
    int getContentHeight() const { return contentHeight_; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

protected:
    static constexpr int COLUMNS = 18;                 // read up to here; subclasses go on

private:
    std::string description_;
    std::uint16_t xp_ = 0;
    int type_ = 0, displayOrder_ = 0, contentWidth_ = 0, contentHeight_ = 0;
};
