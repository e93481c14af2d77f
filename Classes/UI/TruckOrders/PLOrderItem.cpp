/*
 * Fills a layout with a good's picture and its count, and shows an information box while a finger
 * rests on it. getInstance reads the layout and connects the touches, then show sets the content.
 * Until show has stored a key, a touch opens no box.
 */
#include "PLOrderItem.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLOrderItem);

static constexpr Color3 RED{255, 0, 0};
static constexpr Size PICTURE{74, 62};

PLOrderItem* PLOrderItem::create() { return createObject<PLOrderItem>(); }
PLOrderItem::PLOrderItem() = default;
// The touch layer may outlive the item, so it must not go on calling it.
PLOrderItem::~PLOrderItem() { if (parent_) parent_->setTouchDelegate(nullptr); }

PLOrderItem* PLOrderItem::getInstance() {
    auto* item = LayoutReader().read<PLOrderItem>("PLOrderItem.ccbi");
    if (item) item->parent_->setTouchDelegate(item);
    return item;
}

void PLOrderItem::show(const std::string& key, int have, int need) {
    key_ = key;
    setVisible(true);
    PLUtil::setPictureWithin(image_, PLUtil::getThumnailImagePath(key), PICTURE);
    need_->setString("/" + std::to_string(need));
    have_->setString(std::to_string(have));
    // With 3 of 5 the label reads 3 in red before "/5" and there is no tick; from 5 on it takes
    // the other label's colour and the tick appears.
    have_->setColor(have < need ? RED : need_->getColor());
    tick_->setVisible(have >= need);
}

void PLOrderItem::layerTouchBegan(Touch*, Event*) {
    if (!key_.empty()) hud()->showInformationBox(key_, kInformationDescription, 1);
}

void PLOrderItem::layerTouchEnded(Touch*, Event*) { hud()->hideInformationBox(false); }

bool PLOrderItem::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"orderItemImage_", image_}, {"orderItemsCountLbl_", need_}, {"orderItemsAvailableCountLabel_", have_},
            {"orderItemCompleteTick_", tick_}, {"parent_", parent_}});
}
