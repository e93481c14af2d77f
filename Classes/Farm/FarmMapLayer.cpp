#include "FarmMapLayer.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLTutorialManager.h"
#include "WTDialogView.h"
#include "WTUtil.h"
#include "engine/Frames.h"
#include "engine/Scene.h"
#include "engine/TileMap.h"

FarmMapLayer* FarmMapLayer::create() { return createObject<FarmMapLayer>(); }
FarmMapLayer::FarmMapLayer() = default;
FarmMapLayer::~FarmMapLayer() = default;

Scene* FarmMapLayer::scene() {
    FarmMapLayer* layer = create();
    if (!layer) return nullptr;
    Scene* scene = Scene::create();
    scene->addChild(layer, 1, kTagMapLayer);
    return scene;
}

bool FarmMapLayer::init() {
    if (!LayerPanZoom::init()) return false;
    setKeypadEnabled(true);
    tileMap_ = TileMap::create("final_Env.tmx");
    if (tileMap_) addChild(tileMap_, 1, kTagTileMap);
    return true;
}

// The shop and the friends' panel are no popups, but lie over the farm like these.
static bool closePanel() {
    if (!hud()->isPanelOpen()) return false;
    hud()->closeShopIfOpen(true);
    hud()->closeSocialUiIfOpen();
    return true;
}

static bool closeTopmost() {
    if (PLTutorialManager* lessons = game()->getTutorialManager(); lessons && lessons->closeNote()) return true;
    PLPopUpManager* popUps = game()->getPopUpManager();
    return (popUps && popUps->closeByKey()) || closePanel();
}

// The topmost thing closes first; with nothing open the player is asked whether to leave. So he is over a dialog, which takes no
// answer but its buttons and covers all that could close. A second quick press meant what the first one has closed.
void FarmMapLayer::keyBackClicked() {
    if (WTDialogView::isOpen()) return WTUtil::showExitDialog();
    if (closeTopmost()) closedIn_ = Frames::next();
    else if (closedIn_ <= Frames::answerable()) WTUtil::showExitDialog();
}
