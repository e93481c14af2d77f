#include "PLRoadSideItemSelectionCell.h"

#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLStorageItemModel.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLRoadSideItemSelectionCell);

static constexpr Size PICTURE{86, 70};

PLRoadSideItemSelectionCell* PLRoadSideItemSelectionCell::create() { return createObject<PLRoadSideItemSelectionCell>(); }
PLRoadSideItemSelectionCell::PLRoadSideItemSelectionCell() = default;
PLRoadSideItemSelectionCell::~PLRoadSideItemSelectionCell() = default;

PLRoadSideItemSelectionCell* PLRoadSideItemSelectionCell::getInstance() {
    auto* cell = LayoutReader().read<PLRoadSideItemSelectionCell>("PLRoadSideItemSelectionCell.ccbi");
    if (cell) cell->menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);                 // before the popup, behind the list
    return cell;
}

void PLRoadSideItemSelectionCell::updateCell(const PLStorageItemModel* left, const PLStorageItemModel* right) {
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

void PLRoadSideItemSelectionCell::leftPressed() { if (panel_) panel_->select(halves_[0].key); }
void PLRoadSideItemSelectionCell::rightPressed() { if (panel_) panel_->select(halves_[1].key); }

bool PLRoadSideItemSelectionCell::assignMember(Object* target, const char* name, Node* node) {
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node, {{"menu_", menu_}, {"item1_", left.button}, {"item2_", right.button}, {"item1_countLabel", left.count},
                                                  {"item2_countLabel", right.count}, {"item1_image", left.picture}, {"item2_image", right.picture}});
}

MenuHandler PLRoadSideItemSelectionCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"leftPressed", BIND(this, leftPressed)}, {"rightPressed", BIND(this, rightPressed)}});
}
