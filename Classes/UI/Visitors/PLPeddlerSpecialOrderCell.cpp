#include "PLPeddlerSpecialOrderCell.h"

#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLStorageItemModel.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLPeddlerSpecialOrderCell);

static constexpr Size PICTURE{86, 70};

PLPeddlerSpecialOrderCell* PLPeddlerSpecialOrderCell::create() { return createObject<PLPeddlerSpecialOrderCell>(); }
PLPeddlerSpecialOrderCell::PLPeddlerSpecialOrderCell() = default;
PLPeddlerSpecialOrderCell::~PLPeddlerSpecialOrderCell() = default;

PLPeddlerSpecialOrderCell* PLPeddlerSpecialOrderCell::getInstance() {
    auto* cell = LayoutReader().read<PLPeddlerSpecialOrderCell>("PLPeddlerSpecialOrderCell.ccbi");
    if (cell) cell->menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);                 // before the popup, behind the list
    return cell;
}

void PLPeddlerSpecialOrderCell::updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right) {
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

void PLPeddlerSpecialOrderCell::pressed(const Half& half) {
    half.button->stopAllActions();
    half.button->setScale(1);
    half.button->runAction(Act::sequence({Act::scaleTo(0.09f, 0.5f), Act::scaleTo(0.09f, 1)}));
    if (popUp_) popUp_->setSelectedItemIcon(PLUtil::getThumnailImagePath(half.key), half.key);
}

bool PLPeddlerSpecialOrderCell::assignMember(Object* target, const char* name, Node* node) {
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node, {{"mainMenu_", menu_}, {"leftMenuItem_", left.button}, {"rightMenuItem_", right.button},
                                                  {"leftItemCountLbl_", left.count}, {"rightItemCountLbl_", right.count},
                                                  {"leftPicture_", left.picture}, {"rightPicture_", right.picture}});
}

MenuHandler PLPeddlerSpecialOrderCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"leftItemPressed", BIND(this, leftItemPressed)}, {"rightItemPressed", BIND(this, rightItemPressed)}});
}
