// Something on the farm that no shop sells.
#pragma once

#include "VGItem.h"

// Keeps the footprint, position, anchor and content size of a grid item, filled by populate and
// exposed through read-only getters. Resource paths go to gameResourceCheckPath. A subclass
// extends getQueryCols and populate by calling these versions first and adding its own columns
// behind them.
class PLVGGridItem : public VGItem {
public:
    int getType() const { return type_; }
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    int getPositionX() const { return positionX_; }
    int getPositionY() const { return positionY_; }
    float getAnchorX() const { return anchorX_; }
    float getAnchorY() const { return anchorY_; }
    int getContentWidth() const { return contentWidth_; }
    int getContentHeight() const { return contentHeight_; }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    int type_ = 0, width_ = 0, contentWidth_ = 0, contentHeight_ = 0;
    // Sixteen bits hold 0 to 65535; the getters widen to int, so these cannot come out negative.
    std::uint16_t height_ = 0, positionX_ = 0, positionY_ = 0;
    float anchorX_ = 0, anchorY_ = 0;
};
