/*
 * Draws a row of up to three missing things and finds out which picture a finger is on. The infos,
 * pictures, counts and cards share one index, so a place has the same number in all four arrays. A
 * hit in cellIconTouched() sets selected_, which cellIconScaleDown() and getSelectedResourceInfo()
 * rely on afterwards.
 */
#include "PLResourceNeededCell.h"

#include "PLCustomClassLoader.h"
#include "PLResourceNeededInfo.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLResourceNeededCell);

PLResourceNeededCell* PLResourceNeededCell::create() { return createObject<PLResourceNeededCell>(); }
PLResourceNeededCell* PLResourceNeededCell::getInstance() { return LayoutReader().read<PLResourceNeededCell>("PLResourceNeededCell.ccbi"); }
PLResourceNeededCell::PLResourceNeededCell() = default;
PLResourceNeededCell::~PLResourceNeededCell() = default;

void PLResourceNeededCell::updateCell(PLResourceNeededInfo* first, PLResourceNeededInfo* second, PLResourceNeededInfo* third) {
    infos_ = {first, second, third};
    for (std::size_t i = 0; i < infos_.size(); ++i) {
        const PLResourceNeededInfo* info = infos_[i];
        // Visibility is set for empty and filled places alike, because the table reuses cells and
        // an earlier row may have hidden or shown them.
        pictures_[i]->setVisible(info);
        counts_[i]->setVisible(info);
        cards_[i]->setVisible(info);
        if (!info) continue;
        const std::string& key = info->getRequireItemKey();
        counts_[i]->setString("x " + PLUtil::getAmountText(info->getRequiredItemCount()));
        // Vouchers and coins have pictures of their own; for other things the path is made from
        // the key.
        pictures_[i]->setPicture(key == PLResourceNeededInfo::VOUCHERS ? "gift_tag_icon.png"
                                 : key == COINS_KEY ? "large_coin_icon.png" : PLUtil::getThumnailImagePath(key));
    }
}

bool PLResourceNeededCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < pictures_.size(); ++i) {
        // A hidden picture still has a box, so empty places are skipped here. That also keeps
        // selected_ from moving to a null entry. A miss leaves it as it was.
        if (!pictures_[i]->isVisible() || !pictures_[i]->getBoundingBox().contains(point)) continue;
        selected_ = i;
        return true;
    }
    return false;
}

// Letting go sets 0.8, whatever the scale was before the press.
void PLResourceNeededCell::cellIconScaleDown(bool pressed) { pictures_[selected_]->setScale(pressed ? 0.6f : 0.8f); }

bool PLResourceNeededCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"item1_image", pictures_[0]}, {"item2_image", pictures_[1]}, {"item3_image", pictures_[2]},
        {"item1_countLabel", counts_[0]}, {"item2_countLabel", counts_[1]}, {"item3_countLabel", counts_[2]},
        {"item1_card", cards_[0]}, {"item2_card", cards_[1]}, {"item3_card", cards_[2]}});
}
