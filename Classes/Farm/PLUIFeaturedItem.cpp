#include "PLUIFeaturedItem.h"

#include "PLMainController.h"
#include "PLObject.h"
#include "SoundManager.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

PLUIFeaturedItem::PLUIFeaturedItem(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}

bool PLUIFeaturedItem::handelClickOnObject() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    return true;
}

void PLUIFeaturedItem::applyBubbleEffect() {
    bubbleEffectRunning_ = true;
    Action* grow = Act::scaleBy(0.09f, 1.1f);
    runAction(Act::sequence({grow, grow->reverse(), Act::call(BIND(this, bubbleEffectCallback))}));
}

void PLUIFeaturedItem::bubbleEffectCallback() {
    PLMainController::sharedMainController(true)->featureObjectsBubbleEffectCallback(getObjectType(), this);
    bubbleEffectRunning_ = false;
}

void PLUIFeaturedItem::updateSpriteTexture(const std::string& path) {
    if (auto* picture = dynamic_cast<Sprite*>(getImageNode())) picture->setPicture(path);
}

void PLUIFeaturedItem::showNotificationSprite(bool show, const std::string& path) {
    if (!inner_) {
        inner_ = Sprite::create();
        if (Node* building = getImageNode()) {
            const Size size = building->getContentSize();
            inner_->setPosition({0.45f * size.width, 0.7f * size.height});
            building->addChild(inner_);
        }
    }
    inner_->stopAllActions();
    inner_->setVisible(show);
    if (!show) return;
    inner_->setPicture(path);
    inner_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, 1.2f), Act::scaleTo(0.5f, 1)})));
}
