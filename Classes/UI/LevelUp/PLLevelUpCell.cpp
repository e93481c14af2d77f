/*
 * Shows up to three entries of a new level side by side and finds the one under a finger.
 * updateCell fills or hides the three slots and runs again whenever the table reuses the cell.
 * cellIconTouched notes the slot it hit in selected_, and cellIconScaleDown and getMetaKey then
 * work on that slot.
 */
#include "PLLevelUpCell.h"

#include "PLCustomClassLoader.h"
#include "PLLevelUpCellInfo.h"
#include "PLUtil.h"
#include "WTLocaleManager.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLLevelUpCell);

static constexpr Size PICTURE{86, 86};

PLLevelUpCell* PLLevelUpCell::create() { return createObject<PLLevelUpCell>(); }
PLLevelUpCell::PLLevelUpCell() = default;
PLLevelUpCell::~PLLevelUpCell() = default;

PLLevelUpCell* PLLevelUpCell::getInstance() {
    auto* cell = LayoutReader().read<PLLevelUpCell>("PLLevelUpCell.ccbi");
    if (cell) cell->takeAnimationManager();
    return cell;
}

void PLLevelUpCell::updateCell(const PLLevelUpCellInfo* first, const PLLevelUpCellInfo* second, const PLLevelUpCellInfo* third) {
    playAnimation("cell1Glow");
    const std::array<const PLLevelUpCellInfo*, 3> entries{first, second, third};
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Slot& slot = slots_[i];
        const PLLevelUpCellInfo* entry = entries[i];
        slot.card->setVisible(entry);
        // A reused cell may still be shrunk to 0.75 by an earlier press, so the scale is reset for
        // empty places too.
        slot.card->setScale(1);
        // An empty slot keeps its old key and texts. They do not show, and cellIconTouched passes
        // over hidden cards.
        if (!entry) continue;
        slot.key = entry->getMetaId();
        slot.title->setString(entry->getDesc());
        PLUtil::setPictureWithin(slot.picture, entry->getImgPath(), PICTURE);
        slot.glow->setVisible(entry->isNew());
        slot.badge->setVisible(entry->isNew());
        slot.shop->setVisible(entry->isForSale());
        slot.newText->setString(entry->isNew() ? WTLocaleManager::sharedInstance()->getValueForKey("NEW_TEXT") : "");
        slot.value->setString("+" + PLUtil::getAmountText(entry->getCount()));
        PLUtil::adjustLabelFontSize(slot.value, 10, 20);
        // Hides the "+0" written above for entries without an amount, such as the mole mine.
        slot.value->setVisible(entry->getCount() >= 1);
    }
}

// The point must be in the space that holds the cards, as it is compared with their bounding
// boxes. A miss leaves selected_ unchanged.
bool PLLevelUpCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        if (!slots_[i].card->isVisible() || !slots_[i].card->getBoundingBox().contains(point)) continue;
        selected_ = i;
        return true;
    }
    return false;
}

// Works on the slot hit last, so cellIconTouched has to come first.
void PLLevelUpCell::cellIconScaleDown(bool pressed) { slots_[selected_].card->setScale(pressed ? 0.75f : 1); }

bool PLLevelUpCell::assignMember(Object* target, const char* name, Node* node) {
    // References into slots_: without the & the layout would be bound to copies and the slots
    // would stay empty.
    auto& [a, b, c] = slots_;
    return bindMembers(this, target, name, node, {
        {"cell1_glowImg", a.glow}, {"cell2_glowImg", b.glow}, {"cell3_glowImg", c.glow},
        {"cell1_newImgBg", a.badge}, {"cell2_newImgBg", b.badge}, {"cell3_newImgBg", c.badge},
        {"cell1_itemImage", a.picture}, {"cell2_itemImage", b.picture}, {"cell3_itemImage", c.picture},
        {"cell1_newImgLabel", a.newText}, {"cell2_newImgLabel", b.newText}, {"cell3_newImgLabel", c.newText},
        {"cell1_shopImage", a.shop}, {"cell2_shopImage", b.shop}, {"cell3_shopImage", c.shop},
        {"cell1_backgroundImage", a.card}, {"cell2_backgroundImage", b.card}, {"cell3_backgroundImage", c.card},
        {"cell1_itemTitleLabel", a.title}, {"cell2_itemTitleLabel", b.title}, {"cell3_itemTitleLabel", c.title},
        {"cell1_itemValueLabel", a.value}, {"cell2_itemValueLabel", b.value}, {"cell3_itemValueLabel", c.value}});
}
