#include "PLGoodsPairCell.h"

#include "PLBasePopUp.h"
#include "PLStorageItemModel.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

static constexpr Size PICTURE{86, 70};

PLGoodsPairCell::PLGoodsPairCell() = default;
PLGoodsPairCell::~PLGoodsPairCell() = default;

void PLGoodsPairCell::setUp() { menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1); }

void PLGoodsPairCell::updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right) {
    std::size_t place = 0;
    for (const PLStorageItemModel* item : {left, right}) {
        Half& half = halves_[place++];
        half.key = item ? item->getMetaId() : "";
        half.button->setVisible(item);
        if (!item) continue;
        PLUtil::setPictureWithin(half.picture, PLUtil::getThumnailImagePath(half.key), PICTURE);
        half.count->setString(std::to_string(item->getCount()));
    }
}
