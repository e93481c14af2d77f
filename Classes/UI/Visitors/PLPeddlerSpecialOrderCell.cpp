/*
 * Shows a row of two orderable goods and passes the one pressed to the popup that owns the list.
 * Both handlers go through pressed, which bounces the button and hands over the picture path and
 * key of that half.
 */
#include "PLPeddlerSpecialOrderCell.h"

#include "PLCustomClassLoader.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLPeddlerSpecialOrderCell);

PLPeddlerSpecialOrderCell* PLPeddlerSpecialOrderCell::create() { return createObject<PLPeddlerSpecialOrderCell>(); }

PLPeddlerSpecialOrderCell* PLPeddlerSpecialOrderCell::getInstance() {
    auto* cell = LayoutReader().read<PLPeddlerSpecialOrderCell>("PLPeddlerSpecialOrderCell.ccbi");
    if (cell) cell->setUp();
    return cell;
}

void PLPeddlerSpecialOrderCell::pressed(const Half& half) {
    // A second press during the bounce starts again from full size; the button shrinks to half and
    // back in 0.18 seconds.
    half.button->stopAllActions();
    half.button->setScale(1);
    half.button->runAction(Act::sequence({Act::scaleTo(0.09f, 0.5f), Act::scaleTo(0.09f, 1)}));
    if (popUp_) popUp_->setSelectedItemIcon(PLUtil::getThumnailImagePath(half.key), half.key);
}

bool PLPeddlerSpecialOrderCell::assignMember(Object* target, const char* name, Node* node) {
    // Taken by reference, so the layout fills the same halves that leftItemPressed and
    // rightItemPressed hand to pressed.
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node, {{"mainMenu_", menu_}, {"leftMenuItem_", left.button}, {"rightMenuItem_", right.button},
                                                  {"leftItemCountLbl_", left.count}, {"rightItemCountLbl_", right.count},
                                                  {"leftPicture_", left.picture}, {"rightPicture_", right.picture}});
}

MenuHandler PLPeddlerSpecialOrderCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"leftItemPressed", BIND(this, leftItemPressed)}, {"rightItemPressed", BIND(this, rightItemPressed)}});
}
