// A product that stands on the farm: footprint, anchor and what may be done with it.
#pragma once

#include "PLVGProduct.h"

// Keeps the grid data of a shop product in private fields, which populate fills and the getters
// expose to subclasses as well. A subclass calls this populate first and then reads its own
// columns from COLUMNS onwards.
class PLVGGridProduct : public PLVGProduct {
public:
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    int getPositionX() const { return positionX_; }
    int getPositionY() const { return positionY_; }
    float getAnchorX() const { return anchorX_; }
    float getAnchorY() const { return anchorY_; }
    bool getIsRotatable() const { return rotatable_; }
    bool getIsAnimatable() const { return animatable_; }
    bool getIsMovable() const { return movable_; }
    bool getIsDeletable() const { return deletable_; }
    int getTotalStates() const { return totalStates_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

protected:
    // Hides PLVGProduct::COLUMNS, which is 18; the eleven columns of this class make it 29. It
    // must grow with getQueryCols, or subclasses read shifted columns.
    static constexpr int COLUMNS = 29;

private:
    std::uint16_t width_ = 0, height_ = 0, positionX_ = 0, positionY_ = 0, totalStates_ = 0;
    float anchorX_ = 0, anchorY_ = 0;
    bool rotatable_ = false, animatable_ = false, movable_ = false, deletable_ = false;
};
