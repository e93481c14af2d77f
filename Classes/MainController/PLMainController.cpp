// The farm screen: its scene, the map, and building the farm on it after a load.
#include "PLMainController.h"

#include "FarmMapLayer.h"
#include "Game.h"
#include "PLAdsManager.h"
#include "PLAnalyticsManager.h"
#include "PLAttributeWindow.h"
#include "PLControlLayer.h"
#include "PLEnvironmentNode.h"
#include "PLEnvironmentalSoundController.h"
#include "PLEventBoard.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLExtendedGridController.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMoleMineManager.h"
#include "PLNeighborVisitManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLPeddlerManager.h"
#include "PLPetsGridController.h"
#include "PLPllowPatch.h"
#include "PLPopUpTag.h"
#include "PLPromptManager.h"
#include "PLRewardsManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLShopPurchaseObjectDto.h"
#include "PLSocialQuestManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStoryLayer.h"
#include "PLTimerWindow.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLTutorialManager.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIObjectFactory.h"
#include "PLUIPetHouse.h"
#include "PLUIPllowPatch.h"
#include "PLUIRoadsideShop.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "Settings.h"
#include "SoundManager.h"
#include "VGObject.h"
#include "VGProduct.h"
#include "VGRequestHandler.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/MessageBox.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"
#include "engine/TileMap.h"

namespace {

// Owns the controller: this reference keeps it alive until flushMainController clears it.
Ref<PLMainController> theMainController;

constexpr Point START_POSITION{-1940, -1700};
// In the scene: what floats lies in front of the action window (2), and behind what a lesson says (4).
constexpr int HUD_Z = 1, FLOATING_Z = 3;

// Half the colours for big pictures, on devices that ask for it.
void useSmallTextures(bool small) {
    // The default stays in force for textures made later, until the next call, so the place of a
    // call between the loads decides which pictures get 4 bits a channel, 16 a pixel, and which
    // get 8, 32 a pixel.
    if (WTUtil::getTextureAlphaPixelSize() == 16) Texture::setDefaultFormat(small ? PixelFormat::Rgba4444 : PixelFormat::Rgba8888);
}

// Null counts as an empty list. The cast is unchecked, so the array must hold nothing but
// PLObjects.
template <class Each>
void forEach(const WTArray* models, Each each) {
    for (std::size_t i = 0; models && i < models->count(); ++i) each(static_cast<PLObject*>(models->at(i)));
}

}

// Null when there is no controller and `create` is false. The global is set after the constructor
// has returned, so code that the constructor calls gets null from getMainController, and must not
// come here with `create` true, which would start building another one.
PLMainController* PLMainController::sharedMainController(bool create) {
    if (!theMainController && create) theMainController = makeRef<PLMainController>();
    return theMainController;
}

PLMainController* PLMainController::getMainController() { return theMainController; }

PLMainController::PLMainController() {
    grid_ = PLGridController::sharedPLGridController();
    extendedGrid_ = PLExtendedGridController::sharedPLExtendedGridController();
    petsGrid_ = PLPetsGridController::sharedPLPetsGridController();
    // The casts give the list one element type, without which the loop could not deduce it.
    for (PLGridController* grid : {grid_.get(), static_cast<PLGridController*>(extendedGrid_), static_cast<PLGridController*>(petsGrid_)})
        grid->initializeGridObjects();
    mainScene_ = FarmMapLayer::scene();
    mapLayer_ = mainScene_ ? mainScene_->getChildByTag<LayerPanZoom>(kTagMapLayer) : nullptr;
    const auto* tileMap = mapLayer_ ? mapLayer_->getChildByTag<TileMap>(kTagTileMap) : nullptr;
    // Each lookup passes null on when the one before found nothing, so a missing scene, map or
    // layer ends in the message below. loadObjects tests for the layer again and then builds
    // nothing.
    background_ = tileMap ? tileMap->layerNamed("Final_Evn") : nullptr;
    if (!background_) MessageBox::show("Background layer is null in main controller init method ", "error");
    hud_ = PLControlLayer::sharedControlLayer(true);
    if (hud_ && mainScene_ && mapLayer_) {
        mainScene_->addChild(hud_, HUD_Z, kTagHud);
        // A child of the scene and not of the hud, so that the action window can lie between the
        // two.
        mainScene_->addChild(hud_->getContainerNode(), FLOATING_Z);
        mapLayer_->setPosition(START_POSITION);
    }
}

PLMainController::~PLMainController() {
    // The request has this controller as its delegate, and no answer may reach it once it is gone.
    if (request_) request_->invalidate();
}

Scene* PLMainController::getMainScene() const { return mainScene_; }
LayerPanZoom* PLMainController::getMainLayer() const { return mapLayer_; }
PLGridController* PLMainController::getGridController() const { return grid_; }
PLExtendedGridController* PLMainController::getExtendedGridController() const { return extendedGrid_; }
TileLayer* PLMainController::getBackgroundTMXLayer() const { return background_; }
// Like getTiles, gives null when there is no controller instead of creating one.
LayerPanZoom* PLMainController::getMap() { return theMainController ? theMainController->getMainLayer() : nullptr; }
TileLayer* PLMainController::getTiles() { return theMainController ? theMainController->getBackgroundTMXLayer() : nullptr; }
PLUIRoadsideShop* PLMainController::getRoadSideShopUIInstance() const { return roadsideShop_; }
void PLMainController::setRoadSideShopUIInstance(PLUIRoadsideShop* view) { roadsideShop_ = view; }
PLUIObject* PLMainController::getSelectedObject() const { return selectedObject_; }
void PLMainController::setSelectedObject(PLUIObject* view) { selectedObject_ = view; }
PLUIObject* PLMainController::getMovingObject() const { return hand_.getObject(); }
// A view is taken as Asked, after whatever the hand held has been let go; null empties the hand
// without telling the object.
void PLMainController::setMovingObject(PLUIObject* view) { view ? hand_.ask(view) : hand_.forget(); }

PLAttributeWindow* PLMainController::getAttributeWindow() const { return attributeWindow_; }
bool PLMainController::isActionWindowVisible() const {
    return attributeWindow_ && attributeWindow_->isVisible() && !attributeWindow_->isEmpty();
}
PLShopPurchaseObjectDto* PLMainController::getPurchaseObjectInfo() const { return hand_.getPurchase(); }
void PLMainController::setPurchaseObjInfo(PLShopPurchaseObjectDto* info) { hand_.ask(info); }

// Building the farm

PLUIObject* PLMainController::place(PLObject* model) {
    const GridPoint cell = model->getLocation();
    if (cell.x < 0 || cell.y < 0 || cell.x > 2 * kFarmWidth || cell.y > 2 * kFarmHeight) {
        WTLog::log("\n LOG: %s stands on no cell of the map and is not shown", model->getClientId().c_str());
        return nullptr;
    }
    // The factory hands over a reference with its result; adopt takes it without adding another,
    // and the local Ref gives it up at the end, when the map layer has its own.
    const Ref<PLUIObject> view = Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(model, background_));
    mapLayer_->addChild(view);
    view->reOrder(mapLayer_, kFarmZBase);
    grid_->settle(view, cell, model->getSize());
    // When the grid does not give this view back for its cell, clearing the grid would not find it
    // either. beyondGrid_ remembers it so that removeFarmViews can take it away.
    if (grid_->getUIObjectAtModelPoint(cell) != view.get()) beyondGrid_.push_back(view);
    return view;
}

// Plots of land go into the extended grid and lie at order 0 instead of kFarmZBase. Being absent
// from grid_, they do not count as occupying a cell when placeObjects looks for room for
// obstacles.
void PLMainController::placeExpansions() {
    const Ref<WTArray> plots = Ref<WTArray>::adopt(game()->getFarmManager()->getCurrentFarm()->getExpanionR());
    forEach(plots, [this](PLObject* model) {
        const Ref<PLUIObject> view = Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(model, background_));
        mapLayer_->addChild(view);
        view->reOrder(mapLayer_, 0);
        extendedGrid_->settle(view, model->getLocation(), model->getSize());
        view->replaceImagewithCCbi(false);
    });
}

void PLMainController::placeBuildings() {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    forEach(farm->getDecorations(), [this](PLObject* model) { place(model); });
    // Featured items are loaded in full colours; the setting goes back right after them, for the
    // shops and producers that follow.
    useSmallTextures(false);
    forEach(farm->getFeaturedItems(), [this](PLObject* model) { place(model); });
    // The board is brought up to date once the featured items have their views, and left alone on
    // a farm without such a list.
    if (farm->getFeaturedItems()) game()->getOrdersManager()->updateOrdersBoard();
    useSmallTextures(true);
    forEach(farm->getroadsideShops(), [&](PLObject* model) {
        PLUIObject* view = place(model);
        if (!view || !isVisiting()) return;
        const kNeighborVisitFrom from = game()->getNeighborVisitFrom();
        if (from == kVisitFromRoadsideShop || from == kVisitFromNewspaper) {      // whoever came for a sale sees it at once
            view->applyBubbleEffect();
            // Acts as if the player had tapped the shop.
            view->handelClickOnObject();
        }
        game()->getRoadsideShopMananger()->showBlinkNotificationOnshop();
    });
}

void PLMainController::placeProducers() {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    // The temporary Ref lives until the whole statement ends, so the array outlasts the loop over
    // it. The same holds for the pet houses, the makers and the trees.
    forEach(Ref<WTArray>::adopt(farm->getHabitatsR()), [this](PLObject* model) {
        // place() gives null for a model outside the map, and a cast of null is null again, so one
        // test covers that case and a view of another type. The animals come after their habitat
        // has its view and its place in the grid.
        if (auto* habitat = dynamic_cast<PLUIHabitant*>(place(model))) habitat->populateAnimalsFromServer(background_);
    });
    forEach(Ref<WTArray>::adopt(farm->getPetHousesR()), [this](PLObject* model) {
        auto* house = dynamic_cast<PLUIPetHouse*>(place(model));
        if (!house) return;
        house->populatePetsFromServer(background_);
        house->populatePetBowls();
    });
    forEach(Ref<WTArray>::adopt(farm->getMakersR()), [this](PLObject* model) {
        if (auto* maker = dynamic_cast<PLUIMaker*>(place(model))) maker->populateSlotsFromServer();
    });
    forEach(farm->getPatches(), [this](PLObject* model) {
        PLUIObject* view = place(model);
        if (!view) return;
        // This applies to each patch that got a view; the crop is set afterwards, and just when
        // both view and model are of the patch types.
        view->replaceImagewithCCbi(false);
        const auto* patch = dynamic_cast<const PLPllowPatch*>(model);
        if (auto* crop = dynamic_cast<PLUIPllowPatch*>(view); crop && patch) crop->populteCropState(patch->getCropKey());
    });
}

void PLMainController::placeTruck() {
    const PLGameState* state = game();
    Node* road = Node::create();
    mapLayer_->addChild(road, 0, kTagMapTruckNode);
    PLOrderTruck* truck = PLOrderTruck::getInstance();
    if (!truck) return;
    truck->setParentNode(road);
    // The truck bears the same tag as its road but hangs one level deeper. removeFarmViews asks
    // the map layer for the tag and so takes away the road with the truck on it.
    road->addChild(truck, 0, kTagMapTruckNode);
    const auto* board = VGObject::get<VGProduct>("1_3_2");
    // All three must hold: the board is in the catalogue, the player has reached its level and the
    // lesson is done. With a board visible from level 5, a player of level 4 gets
    // kTruckNotThereYet, and one of level 5 gets kTruckLeavesSoon once the lesson is over.
    const bool delivers =
        board && state->getUser()->getLevel() >= board->getVisibleFromLevel() && state->getTutorialManager()->isDone(kStepTruckArrives);
    truck->resetTruckPosition(delivers ? kTruckLeavesSoon : kTruckNotThereYet);
}

// Puts up the whole farm, the player's own or a neighbour's. The order counts twice:
// useSmallTextures is switched around the groups that need full colours, and the obstacles come
// after everything that may claim their cells.
void PLMainController::placeObjects() {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const bool visiting = isVisiting();
    useSmallTextures(true);
    forEach(Ref<WTArray>::adopt(farm->getTreesR()), [this](PLObject* model) {
        if (PLUIObject* tree = place(model)) tree->replaceImagewithCCbi(false);
    });
    game()->getTreeRevivalManager()->displayHelpNotificationICons();
    placeExpansions();
    placeBuildings();
    placeProducers();
    useSmallTextures(false);
    // On a visit the neighbour's own lists of barns and silos are shown; both groups get full
    // colours.
    forEach(visiting ? farm->getNeighborBarns() : farm->getBarns(), [this](PLObject* model) { place(model); });
    forEach(visiting ? farm->getNeighborSilos() : farm->getSilos(), [this](PLObject* model) { place(model); });
    useSmallTextures(true);
    if (!visiting) {
        game()->getNPCVisitorManager()->loadNPCs();
        game()->getPeddlerManager()->loadPeddler();
    }
    forEach(farm->getObstacles(), [this](PLObject* model) {
        // An obstacle gives way to whatever already holds its cell, which is why this loop runs
        // after the others.
        if (!grid_->getUIObjectAtModelPoint(model->getLocation())) place(model);
    });
    if (!visiting) placeTruck();
    game()->getOrdersManager()->addOrderToMapIfAvailable(Ref<WTMap>::adopt(game()->getOrdersManager()->getFilledPosMapR()));
}

// Builds the farm and then shows it. Without a map or its background layer it returns at once and
// the scene on screen stays. The views are placed before replaceScene, so the farm appears
// complete.
void PLMainController::loadObjects() {
    if (!mapLayer_ || !background_) return;
    PLTutorialManager* tutorial = game()->getTutorialManager();
    const bool visiting = isVisiting();
    WTLog::log("\n DEBUG: building the farm on the map");
    hud_->updatePlayerHud(0);
    adjustLayerPositionOnLoad();
    placeObjects();
    TextureCache::packPrepared();

    PLGameRestartManager* restart = PLGameRestartManager::getSharedInstance(true);
    if (restart->getIsGameRestartable() < 0) restart->gameCanRestartOnResume();
    if (isAtHome() && game()->getNeighborManager()->getInternalMode() != 2) {
        game()->getUser()->updateSessionNumber();
        PLAnalyticsManager::sharedPLAnalyticsManager()->logSessionEvent("SESSIONSTART");
    }
    // The sound controller is one shared node and may still hang here from an earlier load, so it
    // is taken off before it is added again.
    mapLayer_->removeChildByTag(kTagMapSounds);
    addFarmBoundaries();
    PLEnvironmentalSoundController* sounds = PLEnvironmentalSoundController::sharedControler();
    mapLayer_->addChild(sounds, 0, kTagMapSounds);
    sounds->playEnvironmentSound();

    // A story not yet seen takes the screen in place of the farm, while this controller goes on
    // holding the farm's scene. When the step is done, or there is no story scene, the farm is
    // shown and pending lessons resume.
    if (Scene* story = tutorial->isDone(kStepStory) ? nullptr : PLStoryLayer::getStoryScene()) {
        Director::shared()->replaceScene(story);
    } else {
        Director::shared()->replaceScene(mainScene_);
        tutorial->resumeTutorialsIfPending();
    }
    // On a visit the game on screen is not the player's own farm, so nothing is posted from here.
    if (!visiting) {
        game()->startPostMechanism();
        game()->getGameStateHandler()->postGameStateToServer();       // brings what happened meanwhile
        restart->greetOnNewFarm();
    }
    startFeatures();
}

// What waits for the player on the farm: lessons, the train, the running event, presents. What opens by itself is asked for.
void PLMainController::startFeatures() {
    PLTutorialManager* tutorial = game()->getTutorialManager();
    const bool visiting = isVisiting();
    if (visiting && game()->getNeighborVisitFrom() == kVisitFromLeaderboard && !tutorial->isDone(kStepLikeNeighbour))
        tutorial->playTutorial(kStepLikeNeighbour);
    game()->getTrainOrdersManager()->loadStation();
    game()->getTrainOrdersManager()->loadUITrain(0);
    if (const PLEventManagerBase* event = PLEventManagerContainer::getConfiguredEvent()) {
        updateEventBoardImageWithImagePath(event->getConfigBase()->getEventBannerImagePath());
        scheduleEventUIUpdate(0);
    }
    if (tutorial->isDone(kStepDailyLogin) && !visiting) {
        checkToAddDailyLoginRaccon();
        addAndShowEarnFreeCurrencyBoard();
        hud_->checkAndShowAdGameButton();
    }
    if (isReskin()) addEventBoardOnGrid();
    addNotificationIconOnGiftCatalog(0);
    setVisibilityOfMailBoxBlinking();
    // What follows, from rewards to prompts, belongs to the player's own farm, so a visit ends
    // here.
    if (visiting) return;
    game()->getRewardsManager()->loadRewardsOnce();
    PLSocialQuestManager* quests = game()->getSocialQuestManager();
    Director::shared()->scheduler()->schedule(BIND(quests, checkAndShowAcheivementNotification), 1);
    PLSponsorPayOffersManager* offers = game()->getSponsorPayManager();
    offers->awardPendingGems();
    PLAdsManager::sharedInstance()->payFilms();
    game()->getPromptManager()->callFor(kPromptOpenedBox);
    game()->getPromptManager()->start();
    PLGameRestartManager::getSharedInstance(true)->watchTime();
}

// The map

void PLMainController::adjustLayerPositionOnLoad() {
    const bool reskin = isReskin();
    mapLayer_->resetDefaults();
    if (reskin) PLUtil::setMainLayerScale(mapLayer_);
    else mapLayer_->setScale(PLUtil::getScaleFactor());
    putDownMovingObject();
    const GridPoint home = PLGameConstants::sharedGameConstants(true)->getHomeLocation();
    // Has to come after the scale is set, for the move works out where the cell lies on the screen
    // at the current scale. From a home at (100, 100) the map centres on (106, 102) with the
    // reskin and on (104, 100) without it, at once and with nobody told.
    moveLayerToModelPoint(nullptr, {home.x + (reskin ? 6 : 4), home.y + (reskin ? 2 : 0)}, 0);
}

// Scrolls the map until `cell` lies at the reference point of the window, as far as Settings
// allows. The delegate is told after `seconds`; with 0 seconds the call never comes, and the
// caller has to go on by itself.
void PLMainController::moveLayerToModelPoint(PLMainLayerMoveDelegate* delegate, GridPoint cell, float seconds, bool lower) {
    const Size window = Director::shared()->getWindowSize();
    // The height cancels out for `lower`: 768 / (2 * 768 / 640) = 768 / 2.4 = 320. The other case
    // gives the middle, 384 for the same window.
    const Point reference{window.width / 2, lower ? window.height / (2 * window.height / 640) : window.height / 2};
    const Point target = Settings::getPositionAt(background_, cell);
    // The map shifts by the distance between the reference point and where the cell is on the
    // screen now. With the map at x = -1000, the cell seen at 600 and the reference at 480, the
    // new x is -1000 + 480 - 600 = -1120, so the cell moves 120 to the left. Settings may then
    // correct the result.
    const Point position =
        Settings::getValidPointToMoveAroundPoint(mapLayer_->getPosition() + reference - mapLayer_->convertToWorldSpace(target));
    mapLayer_->scrollTo(position, seconds, delegate != nullptr);
    // Told by the clock, for another scroll may take this one's place.
    if (!delegate || seconds <= 0) return;
    const Callback told{dynamic_cast<Object*>(delegate), "moveLayerCallback", [delegate] { delegate->moveLayerCallback(); }};
    // The wait is an action of the map layer, apart from the scroll itself, so a scroll that
    // replaces this one does not swallow the call.
    mapLayer_->runAction(Act::sequence({Act::delay(seconds), Act::call(told)}));
}

void PLMainController::addFarmBoundaries() {
    game()->getMoleMineManager()->loadMoleMine();
    // A farm may be loaded again on the same layer, so the old scenery goes first, even when no
    // new one is to be had.
    mapLayer_->removeChildByTag(kTagMapScenery);
    Node* scenery = PLEnvironmentNode::getInstance();
    if (!scenery) return;
    scenery->setTag(kTagMapScenery);
    scenery->setAnchorPoint({0.5f, 0.5f});
    scenery->setPosition({-820, 220});
    scenery->setScale(2);
    mapLayer_->addChild(scenery, -2, kTagMapScenery);
}

// Nobody is waiting at the roadside yet: the walkers come with their orders.
void PLMainController::loadRandomCustomers() {
    // The node with tag 2 is added once; a later call finds it and does nothing.
    if (mapLayer_ && !mapLayer_->getChildByTag(2)) mapLayer_->addChild(Node::create(), 0, 2);
}

// The shop on the map and the open shop window are told separately, and either may be missing.
void PLMainController::handleShopItemSoldNotification(WTArray* soldItems) {
    if (roadsideShop_) roadsideShop_->itemsSoldedNotification(soldItems);
    if (auto* open = hud_ ? hud_->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop) : nullptr) open->itemsSold(soldItems);
}

// Leaving

void PLMainController::removeFarmViews() {
    roadsideShop_ = nullptr;
    // The exchange empties beyondGrid_ before the loop starts, so the loop walks a list of its own
    // that nothing called from a view can change, and the views stay alive until it ends.
    for (const Ref<PLUIObject>& view : std::exchange(beyondGrid_, {})) {
        view->unscheduleAllSelectors();
        view->removeFromParent();
    }
    grid_->clearAllGridObjects();
    extendedGrid_->clearAllGridObjects();
    petsGrid_->clearAllGridObjects();
    if (!mapLayer_) return;
    // The truck's road is a single node, while pieces of cleared wood share one tag, hence the
    // loop after this.
    mapLayer_->removeChildByTag(kTagMapTruckNode);
    while (Node* wood = mapLayer_->getChildByTag(kTagMapClearedWood)) wood->removeFromParent();
}

// Whoever leaves the game finishes harvests too, and saves it afterwards, once.
void PLMainController::performGamePauseTasks() {
    if (hand_.getState() != PLHand::State::Asked) putDownMovingObject();      // else the popup still waits for its answer
    // The conditional yields a copy of the child list, with a reference to each child, so
    // finishRemoval may take views off the map while the loop runs.
    for (const Ref<Node>& view : mapLayer_ ? mapLayer_->getChildren() : std::vector<Ref<Node>>())
        if (auto* object = dynamic_cast<PLUIObject*>(view.get())) object->finishRemoval();
    removeAttributeWindow(true);
}

// Takes the farm screen down. Harvests are finished first, while their views still exist; then
// timers stop, the hand and the scene are emptied, and last the shared grids are released. Nothing
// here saves the game or puts down what is held, so performGamePauseTasks belongs before it.
void PLMainController::flushMainController() {
    // The global reference is cleared further down and may be the last one; this one keeps the
    // object alive until the method returns.
    const Ref<PLMainController> self(this);
    PLUIPllowPatch::finishHarvests(false);
    unscheduleEventSchedulers();
    Director::shared()->scheduler()->unscheduleAll(this);
    hand_.forget();                                   // whoever leaves the farm has put it down before
    removeAttributeWindow(true);
    // Another controller that has taken the place is left alone. From here on getMainController
    // gives null, so views removed below no longer reach this one through it.
    if (theMainController.get() == this) theMainController = nullptr;
    selectedObject_ = nullptr;
    beyondGrid_.clear();
    if (mainScene_) {
        mainScene_->removeChildByTag(kTagHud);
        mainScene_->removeAllChildren();              // views know this controller: none may outlive it
    }
    SoundManager::sharedSoundManager()->stopAllEffects(0.3);        // what sounds on a farm ends with it
    hud_ = nullptr;
    eventBoard_ = nullptr;
    roadsideShop_ = nullptr;
    selectionBar_ = nullptr;
    mapLayer_ = nullptr;
    background_ = nullptr;
    mainScene_ = nullptr;
    // The members let go of the grids before releaseShared gives them up, so nothing here still
    // points to them.
    grid_ = nullptr;
    extendedGrid_ = nullptr;
    petsGrid_ = nullptr;
    PLGridController::releaseShared();
    PLExtendedGridController::releaseShared();
    PLPetsGridController::releaseShared();
}

// Requests and answers

void PLMainController::checkToUpdateFacebookIdOnServer(const std::string& facebookId) {
    // A request under way is withdrawn in each case, even when the id turns out to be unchanged
    // and no new one follows.
    if (request_) request_->invalidate();
    request_ = nullptr;
    PLUser* user = game()->getUser();
    if (!user || user->getFacebookId() == facebookId) return;
    // The user carries the new id from here on, whatever the answer; a second call with the same
    // id stops at the test above.
    user->setFaceBookId(facebookId);
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("facebook_id", facebookId);
    // Kept in a member so that a later call or the destructor can withdraw it; either answer
    // clears it again.
    request_ = makeRef<VGRequestHandler>(this, "user/" + user->getUserId() + "/fb/update", 1, kWTRequestMethodPost, false);
    request_->start(body);
}

void PLMainController::vgRequestSucess(VGRequestHandler*) { request_ = nullptr; }
void PLMainController::vgRequestFailed(VGRequestHandler*, int) { request_ = nullptr; }
void PLMainController::SLSocialWrapperSuccess(VXNUser*) {}

// Neither argument is used: the call alone counts as being connected, and the mark is stored at
// once.
void PLMainController::SLSocialWrapperInstalledFriendsSuccess(const std::string&, const std::string&) {
    WTUserDefaults::sharedInstance()->setKeyValue("facebookConnected", 1);
    WTUserDefaults::sharedInstance()->persist();
}

// Marked at the start, so that coming back from the other screen does not restart the game; the
// end of the process changes nothing here.
void PLMainController::socialProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }
void PLMainController::socialProcessEnded() {}
void PLMainController::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }
void PLMainController::munerisProcessEnded() {}
