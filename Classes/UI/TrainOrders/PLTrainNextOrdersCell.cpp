/*
 * Shows up to three goods side by side and finds the one that is touched. updateCell fills the
 * cards, and cellIconTouched stores the index of the card hit in selected_. cellIconScaleDown and
 * getSelectedItemKey then work on that card, so they are meant to follow a hit.
 */
#include "PLTrainNextOrdersCell.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLTrainNextOrdersCell);

static constexpr Size NEXT_PICTURE{84, 80};

PLTrainNextOrdersCell* PLTrainNextOrdersCell::create() { return createObject<PLTrainNextOrdersCell>(); }
PLTrainNextOrdersCell* PLTrainNextOrdersCell::getInstance() {
    return LayoutReader().read<PLTrainNextOrdersCell>("PLTrainNextOrdersCell.ccbi");
}
PLTrainNextOrdersCell::PLTrainNextOrdersCell() = default;
PLTrainNextOrdersCell::~PLTrainNextOrdersCell() = default;

void PLTrainNextOrdersCell::updateCell(const std::string& first, const std::string& second, const std::string& third) {
    keys_ = {first, second, third};
    for (std::size_t i = 0; i < keys_.size(); ++i) {
        // The whole card is hidden, not just its picture, and is shown again when a reused cell
        // gets a good for that place.
        pictures_[i]->getParent()->setVisible(!keys_[i].empty());
        if (!keys_[i].empty()) PLUtil::setPictureWithin(pictures_[i], PLUtil::getThumnailImagePath(keys_[i]), NEXT_PICTURE);
    }
}

bool PLTrainNextOrdersCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < keys_.size(); ++i) {
        const Node* card = pictures_[i]->getParent();
        if (!card->isVisible() || !card->getBoundingBox().contains(point)) continue;
        // Set only on a hit, and hidden cards are skipped, so the key behind it isn't empty then.
        // A miss keeps the earlier choice.
        selected_ = i;
        return true;
    }
    return false;
}

void PLTrainNextOrdersCell::cellIconScaleDown(bool pressed) { pictures_[selected_]->getParent()->setScale(pressed ? 0.86f : 1); }

bool PLTrainNextOrdersCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(
        this, target, name, node, {{"item1_image", pictures_[0]}, {"item2_image", pictures_[1]}, {"item3_image", pictures_[2]}});
}
