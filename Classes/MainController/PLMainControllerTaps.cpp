// The road of a tap: to the object under the finger, its window, the special places beside the farm; and the
// labels with which the farm answers.
#include "PLMainController.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLAttributeWindow.h"
#include "PLControlLayer.h"
#include "PLEarnCurrencyBoard.h"
#include "PLEventBoard.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLGiftPaperLayer.h"
#include "PLGiftReceivedPopUp.h"
#include "PLHelpModel.h"
#include "PLMoleMineManager.h"
#include "PLNewsPaperLayer.h"
#include "PLObject.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLOrdersPopup.h"
#include "PLPetsGridController.h"
#include "PLPlayerLog.h"
#include "PLPopUpManager.h"
#include "PLQuestsPopUp.h"
#include "PLRacoon.h"
#include "PLText.h"
#include "PLTimerWindow.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLTutorialArrow.h"
#include "PLTutorialManager.h"
#include "PLUIGiftBox.h"
#include "PLUIHabitant.h"
#include "PLUIMoleMine.h"
#include "PLUIMysteryBox.h"
#include "PLUIObstacle.h"
#include "PLUIPet.h"
#include "PLUIPetHouse.h"
#include "PLUITree.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLWalkCharacterUI.h"
#include "Settings.h"
#include "VGProduct.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/KindOf.h"
#include "engine/NineSlice.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"

#include <algorithm>
#include <ranges>
#include <vector>

namespace {

constexpr const char* FONT = "Arial Rounded MT Bold.ttf";
// The three arrows of the bar carry the tags 997, 998 and 999, by which updateSelectionBar finds
// them again on later calls.
constexpr int FIRST_ARROW = 997, BAR_Z = 1100;

}

// Who stands on the map beside the objects of its cells. Walkers, arrows and the raccoon of the lessons are looked through.
static bool answersTaps(const Node& child) {
    // A walker counts only while it stands as a visitor; in its other states the finger goes
    // through to whatever is drawn behind it.
    if (const auto* person = dynamic_cast<const PLWalkCharacterUI*>(&child)) return person->getNpcVisitorState() == kVisitorStanding;
    switch (child.getTag()) {
    case kTagMapTruckNode: case kTagMapDailyBonus: case kTagMapDailyBubble: case kTagMapEarnBoard: return true;
    default: return false;
    }
}

Node* PLMainController::getFrontAt(Point touch) const { return getFrontAt(touch, *petsGrid_); }

// Whose animal is so close to the finger that it was meant, and not what is seen beside it: nothing, or the fence behind.
static Node* findPenMeantAt(const Node& map, Point touch, const Node* behind) {
    // The walk is reversed because later children are drawn over earlier ones, so it goes from
    // front to back. It stops at the node already found, so a pen farther back than that node
    // cannot win. If that node is null, nothing stops the walk early.
    const std::vector<Ref<Node>> children = map.getChildren();
    for (const Ref<Node>& child : std::views::reverse(children)) {
        if (child == behind) break;
        if (const auto* pen = dynamic_cast<PLUIHabitant*>(child.get()); pen && pen->getAnimalMeantAt(touch)) return child;
    }
    return nullptr;
}

// Settles which node a touch belongs to. An object that the lesson points at wins outright, even
// if something is drawn over it. Next comes what is really drawn there, and last a pen whose
// animal was only narrowly missed.
Node* PLMainController::getFrontAt(Point touch, PLGridController& grid) const {
    const GridPoint cell = Settings::getTileModelPointUnderFinger(touch, background_);
    PLUIObject* asked = grid.findObjectInGridTouchWindowNearModelPointAndTouchPoint(cell, touch);
    if (asked && asked->isInTutorialMode()) return asked;
    Node* front = getDrawnAt(cell, touch, grid);
    const auto* pen = dynamic_cast<PLUIHabitant*>(front);
    // Only nothing at all, or a pen touched beside its animals, leaves doubt. Then a pen in front
    // may claim the finger through findPenMeantAt; if none does, the first find stands, and that
    // can still be null.
    if (front && (!pen || pen->getAnimalDrawnAt(touch))) return front;
    Node* meant = findPenMeantAt(*mapLayer_, touch, front);
    return meant ? meant : front;
}

// Walks the map's children from front to back and returns the first that claims the point. The
// grid's own find is returned only when the walk reaches it, so a walker or a bubble drawn over it
// comes first.
Node* PLMainController::getDrawnAt(GridPoint cell, Point touch, const PLGridController& grid) const {
    PLUIObject* standing = grid.findObjectDrawnAt(cell, touch);
    // A touch between the plants of a field does not settle on the field at once. The walk goes
    // on, so something behind that shows through the gap can answer, and the field is the last
    // resort.
    PLUIObject* field = PLGridController::isBetweenPlants(standing, touch) ? standing : nullptr;
    // The truck has to be in its proper place among the children before the list is copied, since
    // the order of that copy decides who is in front.
    if (PLOrderTruck* truck = PLOrderTruck::sharedInstance()) truck->keepDrawOrder();
    const std::vector<Ref<Node>> children = mapLayer_->getChildren();
    for (const Ref<Node>& child : std::views::reverse(children)) {
        auto* view = dynamic_cast<PLUIObject*>(child.get());
        if (!view && answersTaps(*child) && child->isDrawnAt(touch)) return child;
        if (!view) continue;
        // Cells know nothing of what is carried or floats over them, nor of the tent beside them.
        if (view == standing && !field) return view;
        if (view->hasBubbleAt(touch) || (view == hand_.getObject() && view->isGrippedAt(touch))) return view;
        // The grid object of the event board only marks the place. The caller gets eventBoard_
        // instead, and singleTouchEventAtModelPoint compares with that pointer.
        if (view->getObjectType() == kObjectEventBoard && view->isDrawnAt(touch)) return eventBoard_;
    }
    return field;
}

// Lays a lattice of 11 by 11 points over the node, both edges included, and asks getDrawnAt at
// each. A node 100 wide is probed at 0, 10, 20 and so on up to 100. The first hit ends the search;
// a clear node costs all 121 questions.
bool PLMainController::hidesSomebody(const Node* node) const {
    constexpr int STEPS = 10;                         // of a tile: a lamp post is thin
    const Size size = node->getContentSize();
    for (int x = 0; x <= STEPS; ++x)
        for (int y = 0; y <= STEPS; ++y) {
            const Point point = node->convertToWorldSpace(
                {size.width * static_cast<float>(x) / STEPS, size.height * static_cast<float>(y) / STEPS});
            if (getDrawnAt(Settings::getTileModelPointUnderFinger(point, background_), point, *petsGrid_)) return true;
        }
    return false;
}

// The grid's wider touch window is asked only if nothing is drawn under the finger. If something
// is drawn there that is no PLUIObject, such as the truck's node, the result is null and not the
// object behind it.
PLUIObject* PLMainController::getObjectUnder(GridPoint cell, Point touch, PLGridController& grid) const {
    Node* front = getFrontAt(touch, grid);
    return front ? dynamic_cast<PLUIObject*>(front) : grid.findObjectInGridTouchWindowNearModelPointAndTouchPoint(cell, touch);
}

// Returns true if something took the tap. The order of the checks is the order of precedence: a
// moving train of the lesson and an object in the hand come first, then the figures and boards
// beside the cells, then the grid, and at last the special places.
bool PLMainController::singleTouchEventAtModelPoint(GridPoint cell, Point touch) {
    PLGameState* state = game();
    state->getFarmManager()->getCurrentFarm()->resetGrowingCropsArray();
    // The old selection goes before anything else is asked, so a tap that hits nothing also ends
    // it.
    if (selectedObject_) {
        hideSelectionBar();
        selectedObject_ = nullptr;
    }
    if (state->getTrainOrdersManager()->isTrainMovingDuringTutorial()) return false;
    // While something is carried, a tap means only "put it here". It is never passed on to what
    // lies under the finger.
    if (const PLUIObject* moving = hand_.getObject()) {
        if (hand_.holdsAnimal()) confirmAnimalAddition(moving->getObjectLocation());
        else confirmMove();
        return false;
    }
    // The reference keeps the node alive while its own answer runs, which may take it off the map.
    const Ref<Node> front = getFrontAt(touch);
    // The raccoon and the board also test the touch themselves, and that test knows nothing of
    // what covers them. So they are asked only if they are in front or nothing is.
    const auto mayAnswer = [&front](const Node* who) { return who && (!front || front == who); };
    if (auto* person = dynamic_cast<PLWalkCharacterUI*>(front.get())) return person->answerTap(), true;
    if (front && front == eventBoard_) return eventBoard_->pressAt(touch), true;
    auto* character = mapLayer_->getChildByTag<PLRacoon>(kTagMapDailyBonus);
    if (character && front && front->getTag() == kTagMapDailyBubble) {           // what he says is an offer too
        PLPlayerLog::tap(cell, "raccoon");
        return character->menuPressed(), true;
    }
    if (mayAnswer(character) && character->handleSingleTouchEvent(cell, touch)) return true;
    auto* board = mapLayer_->getChildByTag<PLEarnCurrencyBoard>(kTagMapEarnBoard);
    if (mayAnswer(board) && board->handleSingleTouchEvent(cell, touch)) return PLPlayerLog::tap(cell, "board of free gems"), true;

    const Ref<PLUIObject> view = getObjectUnder(cell, touch, *petsGrid_);
    const VGObject* kind = view && view->getobjectModel() ? view->getobjectModel()->getVGObject() : nullptr;
    if (!view) {
        // Some special places write their own line for the tap. If the count was 7 before and is 8
        // after, the line is there already; if it is still 7, "no object" is written, so that no
        // tap on empty ground goes unrecorded.
        const unsigned before = PLPlayerLog::getTapCount();
        const bool hit = handleSpecialObjsSingleTouchEvent(cell, touch);
        if (PLPlayerLog::getTapCount() == before) PLPlayerLog::tap(cell, "no object");
        return hit;
    }
    // The line is written before the refusals below, so a tap that is then ignored is still found
    // in the log.
    PLPlayerLog::tap(cell, kind ? kind->getName() : kindOf(*view));
    if (ignoreObjectOnNeighbor(view)) return false;
    if (const auto* obstacle = dynamic_cast<const PLUIObstacle*>(view.get()); obstacle && obstacle->getCurrentState() == 2) return false;
    if (const auto* tree = dynamic_cast<const PLUITree*>(view.get()); tree && tree->getCurrentState() == 3) return false;
    if (auto* box = dynamic_cast<PLUIMysteryBox*>(view.get())) return box->handleTouch(), true;
    if (auto* gift = dynamic_cast<PLUIGiftBox*>(view.get())) return gift->handleTouch(), true;
    // During a lesson only the object it points at gets past here. The mystery box and the gift
    // box have answered above and are not held back by this check.
    if (!view->isInTutorialMode() && state->getTutorialManager()->refusesTap()) return false;
    // The result is not used: even if the object declines the click, for instance because its
    // bubble effect still runs, its window or pet reaction follows.
    handelClickOnObjects(view);
    if (auto* pet = dynamic_cast<PLUIPet*>(view.get())) pet->handleSingleTouchEvent(cell, touch);
    else openWindowFor(view, touch);
    return true;
}

// The action window, or the shop for a pen without animals.
void PLMainController::openWindowFor(PLUIObject* view, Point touch) {
    // Selecting comes before the window is made. createAttributeWindow clears away the old window
    // with removeAttributeWindow(false), which leaves this new selection in place.
    const auto select = [&] {
        view->setObjectTouchState(kTouchTapped);
        selectedObject_ = view;
    };
    const auto openWindowOrShop = [&](bool window) {
        select();
        if (window) createAttributeWindow(mainScene_, touch);
        else hud_->openShop(kShopAnimals, "");
    };
    switch (view->getObjectType()) {
    case kObjectCrop: case kObjectMaker: case kObjectAnimal: case kObjectObstacle: openWindowOrShop(true); break;
    case kObjectHabitat: {
        const auto* habitat = dynamic_cast<const PLUIHabitant*>(view);
        PLTutorialManager* tutorial = game()->getTutorialManager();
        // Until the lesson's step of buying a chicken is done, a tap on a pen leads to the shop
        // even if its state is not 0.
        const bool free = !tutorial->isTutorialActive() || tutorial->isDone(kStepBuyChicken);
        openWindowOrShop(habitat && habitat->getCurrentstate() != 0 && free);
        break;
    }
    case kObjectPetHouse: {
        auto* house = dynamic_cast<PLUIPetHouse*>(view);
        openWindowOrShop(house && house->getCurrentstate() != 0);
        break;
    }
    case kObjectTree: {
        // The tree is selected in any case, but the window opens only at home, and only if there
        // is no help model for the tree or its status is 1.
        select();
        PLHelpModel* help = game()->getTreeRevivalManager()->getTreeRevivalModelByTreeObject(view->getobjectModel());
        if (help && help->getHelpStatus() != 1) break;
        if (isAtHome()) createAttributeWindow(mainScene_, touch);
        break;
    }
    default: break;                                   // its own reaction was all
    }
}

// Reached when no grid object was found. On a valid cell only the truck is asked after the event
// board; the train, the mine and the coming soon places are tried only for cells beyond the grid.
bool PLMainController::handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch) {
    if (game()->getTutorialManager()->refusesTap()) return PLPlayerLog::tap(cell, "nothing that the lesson asks for"), false;
    if (eventBoard_ && eventBoard_->handleSingleTouchEvent(cell, touch)) return PLPlayerLog::tap(cell, "event board"), true;
    if (Settings::isModelPointValid(cell, background_)) {
        const Node* road = mapLayer_->getChildByTag(kTagMapTruckNode);
        auto* truck = road ? road->getChildByTag<PLOrderTruck>(kTagMapTruckNode) : nullptr;
        return truck && truck->handleSingleTouchEvent(cell, touch);       // it is higher than the road is wide
    }
    if (game()->getTrainOrdersManager()->handleSpecialObjsSingleTouchEvent(cell, touch)) return true;
    // The train is also asked on a visit, but the mine and the places after it belong to the
    // player's own farm.
    if (!isAtHome()) return false;
    auto* mine = mapLayer_->getChildByTag<PLUIMoleMine>(kTagMapMoleMine);
    if (mine && mine->confirmToucheOnMine(cell, touch)) {
        PLPlayerLog::tap(cell, "mine");
        // The mine stands outside openWindowFor, so it is made the selection here, before its
        // manager reacts to the touch.
        selectedObject_ = mine;
        game()->getMoleMineManager()->handleTouchOnMoleMine(touch);
        return true;
    }
    comingSoonClicks(cell, touch);
    return false;
}

void PLMainController::comingSoonClicks(GridPoint cell, Point) {
    // The two ranges form an angle of ten cells: a row of six at y 33 and a block two wide and
    // three high that shares two cells with it. So 45,33 and 48,35 are inside, while 45,34 is not.
    const bool there = (cell.x >= 44 && cell.x <= 49 && cell.y == 33) || (cell.x >= 48 && cell.x <= 49 && cell.y >= 33 && cell.y <= 35);
    if (there && !isVisiting())
        addStandardBubbleLabel(text("MESSAGE_COMING_SOON"), Settings::getPositionAt(background_, cell));
}

// True means that the tap is dropped. At home nothing is ignored. On a visit a tree answers only
// if it needs help, the shop, the mailbox and the mystery box always answer, and all other kinds
// stay silent.
bool PLMainController::ignoreObjectOnNeighbor(PLUIObject* view) const {
    if (!view || !isVisiting()) return false;
    switch (view->getObjectType()) {
    case kObjectTree: {
        auto* tree = dynamic_cast<PLUITree*>(view);
        return !(tree && tree->doNeedHelpFromNeighbor());
    }
    case kObjectRoadsideShop: case kObjectMailBox: case kObjectMysteryBox: return false;
    default: return true;
    }
}

bool PLMainController::handelClickOnObjects(PLUIObject* view) {
    // A running bubble effect shows that the last click is still being answered, so a quick second
    // tap does not start the reaction twice.
    if (!view || view->isBubbleEffectRunning()) return false;
    // The order board stays shut until the truck's reward step is done, unless the lesson itself
    // points at the board.
    const bool boardWaits = view->getObjectType() == kObjectOrderBoard && !game()->getTutorialManager()->isDone(kStepTruckReward);
    if (boardWaits && !view->isInTutorialMode()) return false;
    view->applyBubbleEffect();
    return view->handelClickOnObject();
}

// Featured buildings

void PLMainController::showFeaturePopUp(PLUIObject* view, const std::function<void()>& show) {
    // An object without a product gets no answer at all. Otherwise maintenance is checked before
    // the level: with level 5 and a building visible from 8, the label ends in 8. The given
    // function runs before this method returns, so callers may capture their locals by reference.
    const auto* product = view->getobjectModel() ? dynamic_cast<const VGProduct*>(view->getobjectModel()->getVGObject()) : nullptr;
    if (!product) return;
    if (!product->isActive()) addStandardBubbleLabel(text("FEATURE_UNDER_MAINTAINANCE"), view->getPosition());
    else if (game()->getUser()->getLevel() < product->getVisibleFromLevel())
        addUrgentBubbleLabel(text("FEATURE_UNLOCK_AT_LEVEL") + std::to_string(product->getVisibleFromLevel()), view->getPosition());
    else if (game()->getPopUpManager()->canAdd()) show();
}

void PLMainController::featureObjectsBubbleEffectCallback(pl_kObjectType kind, PLUIObject* view) {
    PLPopUpManager* popUps = game()->getPopUpManager();
    switch (kind) {
    case kObjectAwardBoard:
        showFeaturePopUp(view, [&] { popUps->open(PLQuestsPopUp::getInstance(), kPopUpQuests); });
        hud_->closeSocialUiIfOpen();
        break;
    case kObjectOrderBoard: {
        // The flag blocks further taps while the popup is open. Below it takes the result of
        // opening, so if the popup could not open it stays false and the next tap can try again.
        if (ignoreObjectClick_) break;
        PLOrdersManager* orders = game()->getOrdersManager();
        orders->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders->getFilledPosMapR()));
        // The popup lets clicks through again when it closes.
        ignoreObjectClick_ =
            popUps->canAdd() && !hud_->getChildByTag(kPopUpOrders) && popUps->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        if (ignoreObjectClick_) orders->updateOrdersBoard();
        break;
    }
    case kObjectMailBox:
        showFeaturePopUp(view, [&] {
            hud_->removeChildByTag(kPopUpNewspaper);
            // If the popup is refused, the method stops here, so that no opening is counted and
            // the upper HUD is not hidden for a newspaper nobody sees.
            if (!popUps->open(PLNewsPaperLayer::getInstance(), kPopUpNewspaper)) return;
            PLAnalyticsManager::sharedPLAnalyticsManager()->logUIOpenEventId("NEWSPAPERUIOPEN");
            hud_->hideTopHud(true);
        });
        break;
    case kObjectGiftShop:
        showFeaturePopUp(view, [&] {
            PLGiftManager* gifts = game()->getGiftManager();
            // New gift cards come first; the catalogue opens only when none are waiting.
            if (gifts->isAnyNewGiftCard()) {
                popUps->open(PLGiftReceivedPopUp::getInstance(gifts->getNewGiftCardCount()), kPopUpNoTag);
                return;
            }
            hud_->removeChildByTag(kPopUpGiftCatalogue);
            PLGiftPaperLayer::openFromFarm();
            PLAnalyticsManager::sharedPLAnalyticsManager()->logForGiftCatalog("GIFTCATALOGOPEN", "", "");
        });
        break;
    default: break;
    }
}

// Windows

void PLMainController::createAttributeWindow(Node* parent, Point point) {
    // The old operation and window go even if the popup manager then refuses a new one, so after a
    // refusal there is no action window. Set selectedObject_ before calling; it is kept.
    activeOperation_ = nullptr;
    removeAttributeWindow(false);
    if (!game()->getPopUpManager()->canAdd()) return;
    attributeWindow_ = PLAttributeWindow::getInstance(point);
    if (!attributeWindow_) return;
    windowShown_ = true;
    parent->addChild(attributeWindow_, attributeWindow_->getZOrder());
    adjustTutorialArrowPositionOnAttributWindow();
}

// Clears the timer window, the information box and the borders even if no action window is open.
// With false the selection survives, which createAttributeWindow relies on.
void PLMainController::removeAttributeWindow(bool forgetSelection) {
    removeTimerWindow(false);
    if (hud_) hud_->hideInformationBox(false);
    if (selectedObject_) {
        selectedObject_->removeBorders();
        if (forgetSelection) selectedObject_ = nullptr;
    }
    // The member is emptied first and the local reference holds the window until the end. A call
    // that comes back here during the removal finds null and stops.
    const Ref<PLAttributeWindow> window = std::exchange(attributeWindow_, nullptr);
    if (!window) return;
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (tutorial && tutorial->isTutorialActive()) tutorial->placeArrowOnGrid();
    window->removeFromParent();
    // Reached only if a window was really open; without one, a carried object stays in the hand.
    putDownMovingObject();
}

// Unlike removeAttributeWindow this keeps both the window and the selection, so
// refreshAttributeWindow still has a window to fill.
void PLMainController::hideAttributeWindow() {
    if (hud_) hud_->hideInformationBox(false);
    if (!attributeWindow_) return;
    for (PLUIObject* view : {selectedObject_.get(), hand_.getObject()})
        if (view) view->removeBorders();
    attributeWindow_->setVisible(false);
}

void PLMainController::refreshAttributeWindow() {
    if (!attributeWindow_) return;
    windowShown_ = true;
    attributeWindow_->populateUI({0, 0}, true);
    adjustTutorialArrowPositionOnAttributWindow();
}

void PLMainController::adjustTutorialArrowPositionOnAttributWindow() { tutorial()->pointIntoWindow(); }

// The position has to be set before getWayOntoScreen is asked, because the way is measured from
// where the window lies.
void PLMainController::createTimerWindow(Node* parent, Point point, Point windowPosition, pl_kObjectType kind) {
    removeTimerWindow(false);
    if (!game()->getPopUpManager()->canAdd()) return;
    timerWindow_ = PLTimerWindow::getInstance(point, nullptr, kind);
    if (!timerWindow_) return;
    windowShown_ = true;
    parent->addChild(timerWindow_, timerWindow_->getZOrder());
    timerWindow_->setWindowPosition(windowPosition);
    Director::shared()->taps()->opensByItself();      // any finger closes it: it has to be seen first
    const Point shift = timerWindow_->getWayOntoScreen();
    // Scrolling helps only a window that hangs on the map and moves with it. A shift of zero means
    // it is already in view, and the map stays still.
    if (parent == mapLayer_ && !(shift == Point{}))
        mapLayer_->scrollTo(Settings::getMainLayerMovablePos(mapLayer_->getPosition() + shift), 0.4f);
}

void PLMainController::removeTimerWindow(bool) {
    if (hud_) hud_->hideInformationBox(false);
    if (const Ref<PLTimerWindow> window = std::exchange(timerWindow_, nullptr)) window->removeFromParent();
}

// The bar of a long press

void PLMainController::updateSelectionBar(float percent, Point point) {
    // The bar is built on the first long press and then reused; hideSelectionBar only makes it
    // invisible. An arrow whose picture fails to load is left out, so the loop below must expect
    // gaps.
    if (!selectionBar_) {
        selectionBar_ = Node::create();
        for (int i = 0; i < 3; ++i) {
            Sprite* arrow = Sprite::create("Loading_Arrow.png");
            if (!arrow) continue;
            arrow->setPosition({0, 30.0f * static_cast<float>(i + 1)});
            selectionBar_->addChild(arrow, BAR_Z, FIRST_ARROW + i);
        }
        PLUtil::exactFitResolution(selectionBar_);
        mainScene_->addChild(selectionBar_, BAR_Z);
    }
    selectionBar_->setPosition(point + Point{0, 60 * PLUtil::getScaleFactor()});      // above the finger
    // The arrows light up above 25, 50 and 75 percent. At 60 the first two are lit; at exactly 25
    // none is yet.
    for (int i = 0; i < 3; ++i)
        if (auto* arrow = selectionBar_->getChildByTag<Sprite>(FIRST_ARROW + i))
            arrow->setPicture(percent > 25 * static_cast<float>(i + 1) ? "Loading_Arrow_F.png" : "Loading_Arrow.png");
    selectionBar_->setVisible(true);
}

void PLMainController::hideSelectionBar() {
    if (selectionBar_) selectionBar_->setVisible(false);
}

// Labels

static constexpr float BUBBLE_LETTERS = 30;         // on the design's screen

// A message may lie on other words: those of a popup or of the action window, which often opens only after it.
static void addPlate(Label* label) {
    // The stroke decides the picture, so addBubbleLabel has to set it before the plate is added.
    NineSlice* plate = NineSlice::create(label->hasStroke() ? "ui_hud_pill.png" : "ui_bubble.png");
    if (!plate) return;
    const Rect text = label->getTextBounds();
    const float margin = label->getDrawnFontSize(), scale = margin / BUBBLE_LETTERS;  // its edge and corners grow with the letters
    plate->setScale(scale);
    // The size is divided by the scale because setScale multiplies it again. With letters of 36
    // and text of 200 by 40 the scale is 1.2, and the plate covers 272 by 76: one letter's height
    // of margin left and right, half of it above and below.
    plate->setContentSize({(text.size.width + 2 * margin) / scale, (text.size.height + margin) / scale});
    plate->setPosition({text.minX() + text.size.width / 2, text.minY() + text.size.height / 2});
    // Without this the label would fade out and leave its plate standing at full strength.
    label->setCascadeOpacity(true);
    label->addChild(plate, -1);
}

void PLMainController::addBubbleLabel(
    const std::string& message, Point point, float dx, float dy, bool worldSpace, Color3 color, bool replace) {
    Node* container = hud_ ? hud_->getContainerNode() : nullptr;
    if (!container) return;
    // There is one floating label at a time. A visible one makes the new message drop out unless
    // replace is set; a hidden one is always cleared away.
    if (const Ref<Node> before = container->getChildByTag(kTagFloatingLabel)) {
        if (before->isVisible() && !replace) return;
        before->removeFromParent();                   // one that a popup hides would come back beneath the new one
    }
    const Size window = Director::shared()->getWindowSize();
    // From a width of 1000 the letters grow with the window and are cut to whole numbers: 1960
    // gives 60, 1024 gives 31. Narrower windows keep 30.
    const float size = window.width >= 1000 ? static_cast<float>(static_cast<int>(window.width * BUBBLE_LETTERS / 980)) : BUBBLE_LETTERS;
    Label* label = Label::create(message, FONT, size, {window.width / 1.2f, window.height / 5}, Align::Center, Align::Center);
    label->setAnchorPoint({0.5f, 0.5f});
    if (color == WHITE) label->enableStroke({90, 52, 20}, size / 10);
    label->setColor(color);
    // Whole on the screen, above the HUD's lower buttons and a lesson's arrow on them, and low enough to be read while it rises
    const Rect drawn = label->getTextBounds();
    // On a window of 1000 by 600 a text of 300 by 40 gets a side of 200, so its middle stays
    // between 200 and 800. The min calls keep each lower bound from passing its upper one, which
    // std::clamp requires, even for a very large text.
    const float highest = 0.7f * window.height, side = std::min(drawn.size.width / 2 + 0.05f * window.width, window.width / 2),
                below = std::max(0.18f * window.height, tutorial()->getTopOverShopButton() + size),
                foot = std::min(drawn.size.height / 2 + below, highest);
    const Point wanted = worldSpace ? point : mapLayer_->convertToWorldSpace(point);
    Point place{std::clamp(wanted.x, side, window.width - side), std::clamp(wanted.y, foot, highest)};
    // What a lesson says stays readable: the message ends its way below.
    const Rect speech = tutorial()->getSpeechOnScreen();
    // Say the speech begins at height 400, the text is 40 high and the letters are 30: top is 350.
    // A label starting at 300 may then rise only 50. One wanted at 380 starts at 350 and does not
    // rise. If top lies under foot there is no room, and the label keeps its place.
    const float top = speech.minY() - drawn.size.height / 2 - size, half = drawn.size.width / 2 + 2 * size;
    if (top >= foot && speech.minX() < place.x + half && speech.maxX() > place.x - half) {
        place.y = std::min(place.y, top);
        dy = std::min(dy, top - place.y);
    }
    // All limits above were reckoned on the screen, so the place is turned into the container's
    // own coordinates only now.
    label->setPosition(container->convertToNodeSpace(place));
    container->addChild(label, 8, kTagFloatingLabel);
    addPlate(label);
    constexpr float SHOWN = 3.5f;
    // Both actions run side by side: the label moves for 3.5 seconds, stays fully visible for the
    // first 1.75, fades during the rest and is then removed.
    label->runAction(Act::moveBy(SHOWN, {dx, dy}));
    label->runAction(
        Act::sequence({Act::delay(SHOWN / 2), Act::fadeOut(SHOWN / 2),
            Act::call({this, "removeBubbleLabel", [this, label] { removeBubbleLabel(label); }})}));
}

// The polite form: it gives way to a label that is still visible.
void PLMainController::addStandardBubbleLabel(const std::string& message, Point mapPoint) {
    WTLog::log("\n LOG: a bubble says: %s", message.c_str());
    addBubbleLabel(message, mapPoint, 0, 350, false, WHITE, false);
}

void PLMainController::addUrgentBubbleLabel(const std::string& message, Point mapPoint) {
    const Node* container = hud_ ? hud_->getContainerNode() : nullptr;
    const auto* before = container ? container->getChildByTag<Label>(kTagFloatingLabel) : nullptr;
    // Tapping again and again with the same result leaves the running label alone; replacing it
    // would start its rise anew each time. A different message does replace it.
    if (before && before->isVisible() && before->getString() == message) return;
    WTLog::log("\n LOG: a bubble says: %s", message.c_str());
    addBubbleLabel(message, mapPoint, 0, 350, false, WHITE, true);
}

// The point is already on the screen, hence worldSpace is true and the map's position plays no
// part.
void PLMainController::addMessageLabel(const std::string& message, Color3 color) {
    const Size window = Director::shared()->getWindowSize();
    addBubbleLabel(message, {window.width / 2, window.height / 2}, 0, 150, true, color, false);
}

void PLMainController::addComingSoonLabel() { addMessageLabel(text("MESSAGE_COMING_SOON")); }

void PLMainController::removeBubbleLabel(Node* label) { label->removeFromParent(); }
