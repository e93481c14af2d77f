#include "PLBlockLayer.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

namespace {

// How far the closing button stands from the upper right corner.
constexpr Point CLOSE_MARGIN{70, 60};
constexpr int PRIORITY = -132;

}

PLBlockLayer* PLBlockLayer::create() { return createObject<PLBlockLayer>(); }
PLBlockLayer::PLBlockLayer() = default;
PLBlockLayer::~PLBlockLayer() = default;

// The item of the whole screen eats what misses the closing button, which is added later and comes before it.
bool PLBlockLayer::init() {
    if (!Layer::init()) return false;
    screenItem_ = MenuItem::create(getContentSize(), {});
    screenItem_->setAnchorPoint({});
    closeItem_ = MenuItem::create(Sprite::create("PL_cmn_popup_cross_Btn_Normal.png"), Sprite::create("PL_cmn_popup_cross_Btn_Pressed.png"),
                                  Sprite::create("PL_cmn_popup_cross_Btn_Pressed.png"), BIND(this, closeButtonPressed));
    const Size window = getContentSize();
    const float scale = PLUtil::getScaleFactor();
    closeItem_->setPosition({window.width - CLOSE_MARGIN.x * scale, window.height - CLOSE_MARGIN.y * scale});
    PLUtil::exactFitResolution(closeItem_);
    screenMenu_ = Menu::create({screenItem_});
    closeMenu_ = Menu::create({closeItem_});
    for (Menu* menu : {screenMenu_.get(), closeMenu_.get()}) {
        menu->setTouchPriority(PRIORITY);
        addChild(menu);
    }
    return true;
}

void PLBlockLayer::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    removeFromParent();
    hud()->showTopHud();
}
