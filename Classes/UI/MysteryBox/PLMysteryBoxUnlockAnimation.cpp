/*
 * Pays an opened box and shows its content until a touch sends the reward off. show is the way in:
 * it calls getInstance, which loads the layer and pays, and then puts the layer over the farm. The
 * payment does not depend on the layout, so the box is paid even when no layer could be loaded.
 * ccTouchBegan starts the flight to the HUD and takes the layer away.
 */
#include "PLMysteryBoxUnlockAnimation.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMysteryBoxManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLUIMysteryBox.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

#include <utility>

LAYOUT_CLASS(PLMysteryBoxUnlockAnimation);

namespace {

constexpr int OVER_HUD = 4, PRIORITY = -150;
constexpr Size PICTURE{150, 130};

}

PLMysteryBoxUnlockAnimation* PLMysteryBoxUnlockAnimation::create() { return createObject<PLMysteryBoxUnlockAnimation>(); }
PLMysteryBoxUnlockAnimation::PLMysteryBoxUnlockAnimation() = default;
PLMysteryBoxUnlockAnimation::~PLMysteryBoxUnlockAnimation() = default;

PLMysteryBoxUnlockAnimation* PLMysteryBoxUnlockAnimation::getInstance(PLMysteryBoxModel* box) {
    auto* layer = LayoutReader().read<PLMysteryBoxUnlockAnimation>("PLMysteryBoxUnlockAnimation.ccbi");
    const std::string& reward = box->getRewardKey();
    if (layer) {
        PLUtil::setPictureWithin(layer->picture_, PLUtil::getInfoPicture(reward), PICTURE);
        PLUtil::exactFitResolution(layer);
        layer->box_ = box;
        layer->setTouchEnabled(true);
        // Hidden before the payment below, which also draws the next box.
        if (PLUIMysteryBox* closed = PLMysteryBoxManager::getViewOnMap(box)) closed->hide();
    }
    game()->getMysteryBoxManager()->handleInteractionWithMysteryBox(box, kMysteryBoxOpened);
    return layer;
}

void PLMysteryBoxUnlockAnimation::show(PLMysteryBoxModel* box) {
    // Keeps the box alive to the end, as both the payment and the award animation use it.
    const Ref<PLMysteryBoxModel> held(box);
    Director::shared()->taps()->opens();              // a film may come before it
    Scene* scene = farm()->getMainScene();
    PLMysteryBoxUnlockAnimation* layer = getInstance(box);
    // Without a layer or a scene there is nothing to touch, so the flight starts at once; the box
    // is already paid.
    if (layer && scene) scene->addChild(layer, OVER_HUD, kTagOpenPresent);
    else game()->getMysteryBoxManager()->playMysteryItemsAwardAnimation(box);
}

void PLMysteryBoxUnlockAnimation::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, true); }

bool PLMysteryBoxUnlockAnimation::ccTouchBegan(Touch* touch, Event*) {
    // Returning true claims the touch for this layer. touched_ lets the flight start once, however
    // many touches follow.
    if (!touch->hasSeen(this) || std::exchange(touched_, true)) return true;
    // removeFromParent may drop the last other reference while this method still runs.
    const Ref<PLMysteryBoxUnlockAnimation> alive(this);
    game()->getMysteryBoxManager()->playMysteryItemsAwardAnimation(box_);
    removeFromParent();
    game()->getSponsorPayManager()->releaseMysteryBoxModelCopy();
    return true;
}

bool PLMysteryBoxUnlockAnimation::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"itemImage_", picture_}});
}
