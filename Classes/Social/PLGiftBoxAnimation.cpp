/*
 * Shows the content of an opened gift box over the screen and waits for one touch. That touch goes
 * to the gift manager, which sends the gift flying and clears the box's cell, and then the layer
 * removes itself.
 */
#include "PLGiftBoxAnimation.h"

#include "Game.h"
#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/TouchDispatcher.h"

#include <utility>

LAYOUT_CLASS(PLGiftBoxAnimation);

PLGiftBoxAnimation* PLGiftBoxAnimation::create() { return createObject<PLGiftBoxAnimation>(); }
PLGiftBoxAnimation::PLGiftBoxAnimation() = default;
PLGiftBoxAnimation::~PLGiftBoxAnimation() = default;

PLGiftBoxAnimation* PLGiftBoxAnimation::getInstance(const std::string& item, GridPoint cell) {
    auto* layer = LayoutReader().read<PLGiftBoxAnimation>("PLGiftBoxAnimation.ccbi");
    if (!layer) return nullptr;
    layer->cell_ = cell;
    // An empty item means that the box held only gems, so the gem picture stands in.
    PLUtil::setPictureWithin(layer->picture_, item.empty() ? "gem_info_icon.png" : PLUtil::getThumnailImagePath(item), {150, 130});
    PLUtil::exactFitResolution(layer);
    layer->setTouchEnabled(true);
    return layer;
}

void PLGiftBoxAnimation::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PLBasePopUp::PRIORITY, true); }

bool PLGiftBoxAnimation::ccTouchBegan(Touch* touch, Event*) {
    // The order matters: a touch that hasSeen turns down does not set touched_, so a later one
    // still counts. After the first that counts, the rest are claimed but do nothing.
    if (!touch->hasSeen(this) || std::exchange(touched_, true)) return true;
    // removeFromParent may drop the last reference, so the layer holds itself to the end.
    const Ref<PLGiftBoxAnimation> alive(this);
    game()->getGiftManager()->handleGiftAnimationTapped(cell_);
    removeFromParent();
    return true;
}

bool PLGiftBoxAnimation::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"itemImage_", picture_}});
}
