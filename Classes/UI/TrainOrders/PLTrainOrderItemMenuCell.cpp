/*
 * Shows one train order as a cell read from a layout and passes a tap on it to the popup. The cell
 * keeps only the order's id and looks the order up in the manager whenever the id or the tick
 * changes, to decide whether it may be touched. Pictures are scaled to a common size and greyed by
 * a shader. The flag playing_ keeps the click animation from cutting into another one.
 */
#include "PLTrainOrderItemMenuCell.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLUtil.h"
#include "engine/Hold.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <string_view>

LAYOUT_CLASS(PLTrainOrderItemMenuCell);

static constexpr float CRATE_PICTURE = 88;

PLTrainOrderItemMenuCell* PLTrainOrderItemMenuCell::create() { return createObject<PLTrainOrderItemMenuCell>(); }
PLTrainOrderItemMenuCell::PLTrainOrderItemMenuCell() = default;
// The layer is counted by reference and may outlive the cell, so it must not keep a pointer to it.
PLTrainOrderItemMenuCell::~PLTrainOrderItemMenuCell() { if (parent_) parent_->setTouchDelegate(nullptr); }

PLTrainOrderItemMenuCell* PLTrainOrderItemMenuCell::getInstance(PLTrainOrdersPopUp* popUp) {
    auto* cell = LayoutReader().read<PLTrainOrderItemMenuCell>("PLTrainOrderItemMenuCell.ccbi");
    if (!cell) return nullptr;
    cell->popUp_ = popUp;
    // Only valid after the read, which binds parent_ through assignMember.
    cell->parent_->setTouchDelegate(cell);
    cell->takeAnimationManager();
    return cell;
}

// What it shows

void PLTrainOrderItemMenuCell::setOrderId(const std::string& id) {
    id_ = id;
    letTouches();
}

void PLTrainOrderItemMenuCell::setIsOrderCompleted(bool completed) {
    completed_ = completed;
    tick_->setVisible(completed);
    letTouches();
}

void PLTrainOrderItemMenuCell::letTouches() {
    // An id the manager doesn't know gives no order and so switches touches off.
    const PLTrainOrderModel* order = game()->getTrainOrdersManager()->getTrainOrderForId(id_);
    setTouchDelegateEnabled(order && popUp_ && popUp_->isDiplayRequired(order));
}

void PLTrainOrderItemMenuCell::setCount(int count) { count_->setString(std::to_string(count)); }
void PLTrainOrderItemMenuCell::displayExclaimationMark(bool shown) { mark_->setVisible(shown); }

void PLTrainOrderItemMenuCell::updateImageForMetaKey(const std::string& key) {
    item_->setPicture(PLUtil::getThumnailImagePath(key));
    fitPicture(false);
}

void PLTrainOrderItemMenuCell::updateItemTexture(Texture* picture, bool grey) {
    if (picture) item_->setPicture(picture);
    fitPicture(grey);
}

void PLTrainOrderItemMenuCell::fitPicture(bool grey) {
    const Size size = item_->getContentSize();
    // The longer side becomes 88: a picture of 176 by 110 is scaled by 0.5 to 88 by 55. A picture
    // without a size keeps its scale, which avoids a division by zero.
    if (size.width > 0 && size.height > 0) item_->setScale(CRATE_PICTURE / std::max(size.width, size.height));
    // Cleared first, so that a picture that was grey gets its colours back.
    item_->setShader(nullptr);
    if (grey) PLUtil::applyGrayScaleEffectOnSprite(item_);
}

void PLTrainOrderItemMenuCell::updateBgTexture(const std::string& picture, bool grey) {
    background_->setPicture(picture);
    // The item changes with the background, so whichever of updateBgTexture and updateItemTexture
    // is called last decides whether it is grey.
    for (Sprite* sprite : {background_.get(), item_.get()}) {
        sprite->setShader(nullptr);
        if (grey) PLUtil::applyGrayScaleEffectOnSprite(sprite);
    }
}

// Choosing

void PLTrainOrderItemMenuCell::setIsOrderSelected(bool selected) {
    frame_->setVisible(selected);
    if (selected && !playing_) playAnimation("pageClicked", 0);
}

void PLTrainOrderItemMenuCell::playAnimation(const char* name, float tween) {
    if (!getAnimationManager() || !name || !*name) return;
    playing_ = true;
    getAnimationManager()->run(name, tween);
}

void PLTrainOrderItemMenuCell::completedAnimationSequenceNamed(const char* name) {
    // The end of "newOrder" leaves the flag as it was, so choosing the cell doesn't start
    // "pageClicked" until another sequence has ended.
    if (std::string_view(name) != "newOrder") playing_ = false;
}

void PLTrainOrderItemMenuCell::layerTouchEnded(Touch*, Event*) {
    // Keeps the cell alive to the end of the method, should the popup drop it while refreshing.
    const Hold alive(this);
    if (popUp_) popUp_->refreshViewForOrderId(id_);
    tapSound();
}

bool PLTrainOrderItemMenuCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"countLbl_", count_}, {"page_", page_}, {"orderSelectedItemBgFrame_", frame_}, {"itemIcon_", item_},
        {"cellBackground_", background_}, {"orderCompleteTick_", tick_}, {"parent_", parent_}, {"exclaimationMark_", mark_}});
}
