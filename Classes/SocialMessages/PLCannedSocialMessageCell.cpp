/*
 * Builds a row with two goods and passes a tap on either half to the popup that holds the list.
 * getInstance reads the row from its layout and sets it up; until setParentRef has named the
 * popup, taps do nothing. The inherited halves_ holds what belongs to each side, with index 0 on
 * the left and 1 on the right.
 */
#include "PLCannedSocialMessageCell.h"

#include "PLCustomClassLoader.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLCannedSocialMessageCell);

PLCannedSocialMessageCell* PLCannedSocialMessageCell::create() { return createObject<PLCannedSocialMessageCell>(); }

PLCannedSocialMessageCell* PLCannedSocialMessageCell::getInstance() {
    auto* cell = LayoutReader().read<PLCannedSocialMessageCell>("CannedSocialMessageCell.ccbi");
    if (cell) cell->setUp();
    return cell;
}

void PLCannedSocialMessageCell::leftItemPressed() { if (popUp_) popUp_->setMessageStringLabel(halves_[0].key); }
void PLCannedSocialMessageCell::rightItemPressed() { if (popUp_) popUp_->setMessageStringLabel(halves_[1].key); }

bool PLCannedSocialMessageCell::assignMember(Object* target, const char* name, Node* node) {
    // References into halves_, not copies: the binding below has to fill the members themselves.
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node,
        {{"mainMenu_", menu_}, {"leftMenuItem_", left.button}, {"rightMenuItem_", right.button}, {"leftItemCountLbl_", left.count},
            {"rightItemCountLbl_", right.count}, {"leftItemImage", left.picture}, {"rightItemImage", right.picture}});
}

MenuHandler PLCannedSocialMessageCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"leftItemPressed", BIND(this, leftItemPressed)}, {"rightItemPressed", BIND(this, rightItemPressed)}});
}
