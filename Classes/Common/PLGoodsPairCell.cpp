/*
 * Fills a row with two neighbouring goods from a flat list and hides the half that has none.
 * setUp() needs the menu and both buttons bound by the layout, and showRow() needs a list, which
 * holds for rows counted by countRows().
 */
#include "PLGoodsPairCell.h"

#include "PLBasePopUp.h"
#include "PLStorageItemModel.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

static constexpr Size PICTURE{86, 70};

PLGoodsPairCell::PLGoodsPairCell() = default;
PLGoodsPairCell::~PLGoodsPairCell() = default;

void PLGoodsPairCell::setUp() {
    constexpr float PRESSED = 0.7f;
    menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);
    for (const Half& half : halves_) half.button->setPressedScale(PRESSED);
}

// Rounds up, so five goods take three rows, the last half empty.
int PLGoodsPairCell::countRows(const WTArray* goods) { return goods ? static_cast<int>((goods->count() + 1) / 2) : 0; }

void PLGoodsPairCell::showRow(const WTArray* goods, int row) {
    std::size_t place = static_cast<std::size_t>(row) * halves_.size();
    for (Half& half : halves_) {
        const auto* item = goods->getValueAtIndex<PLStorageItemModel>(place++);       // null beyond the last
        // Rows are used again, so an empty half must also lose the key of its former item.
        half.key = item ? item->getMetaId() : "";
        half.button->setVisible(item);
        if (!item) continue;
        PLUtil::setPictureWithin(half.picture, PLUtil::getThumnailImagePath(half.key), PICTURE);
        half.count->setString(std::to_string(item->getCount()));
    }
}
