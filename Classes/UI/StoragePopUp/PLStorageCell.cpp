/*
 * Shows up to three goods in one row of the storage list and finds the one under a finger.
 * updateCell() fills the slots and can be called again when the row gets other goods.
 * cellIconTouched() remembers the slot it hits, and cellIconScaleDown() then shrinks or restores
 * that slot's picture.
 */
#include "PLStorageCell.h"

#include "PLCustomClassLoader.h"
#include "PLStorageItemModel.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLStorageCell);

static constexpr Size PICTURE{96, 84};

PLStorageCell* PLStorageCell::create() { return createObject<PLStorageCell>(); }
PLStorageCell* PLStorageCell::getInstance() { return LayoutReader().read<PLStorageCell>("PLStorageCell.ccbi"); }
PLStorageCell::PLStorageCell() = default;
PLStorageCell::~PLStorageCell() = default;

void PLStorageCell::updateCell(const PLStorageItemModel* first, const PLStorageItemModel* second, const PLStorageItemModel* third) {
    std::size_t place = 0;
    for (const PLStorageItemModel* item : {first, second, third}) {
        // Moves on for a missing item too, so each good keeps its place in the row and an empty
        // place only hides its card.
        Slot& slot = slots_[place++];
        slot.key = item ? item->getMetaId() : "";
        slot.picture->getParent()->setVisible(item != nullptr);
        if (!item) continue;
        slot.count->setString(std::to_string(item->getCount()));
        PLUtil::setPictureWithin(slot.picture, PLUtil::getThumnailImagePath(slot.key), PICTURE);
        // Taken after fitting, since it depends on the size of the picture. It is what a pressed
        // picture returns to: one fitted at 0.5 is drawn at 0.4 while pressed.
        slot.scale = slot.picture->getScale();
    }
}

bool PLStorageCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const Node* card = slots_[i].picture->getParent();
        // A hidden card still has a box, so visibility is tested as well. The point has to be in
        // the coordinates of the card's parent, as the box is.
        if (!card->isVisible() || !card->getBoundingBox().contains(point)) continue;
        selected_ = i;
        return true;
    }
    return false;
}

void PLStorageCell::cellIconScaleDown(bool pressed) {
    // Uses the last slot that was hit. A miss in cellIconTouched() does not change it, so call
    // this only after a hit.
    Slot& slot = slots_[selected_];
    slot.picture->setScale(pressed ? 0.8f * slot.scale : slot.scale);
}

bool PLStorageCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"item1_image", slots_[0].picture}, {"item2_image", slots_[1].picture}, {"item3_image", slots_[2].picture},
            {"item1_countLabel", slots_[0].count}, {"item2_countLabel", slots_[1].count}, {"item3_countLabel", slots_[2].count}});
}
