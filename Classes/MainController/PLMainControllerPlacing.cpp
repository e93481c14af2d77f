// Placing, moving, buying and removing objects: what a drag shows, what a place and a purchase need. The object itself
// lies in the hand (PLHand), which knows the ways out.
#include "PLMainController.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnimal.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDecorationItemSaleManager.h"
#include "PLDecorationItemSaleModel.h"
#include "PLDeltaManager.h"
#include "PLExtendedGridController.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "PLInventoryManager.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLPetManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLShopPurchaseObjectDto.h"
#include "PLStorageController.h"
#include "PLText.h"
#include "PLToolGenerationController.h"
#include "PLTutorialManager.h"
#include "PLUIAnimal.h"
#include "PLUIDecoration.h"
#include "PLUIHabitant.h"
#include "PLUIObjectFactory.h"
#include "PLUITree.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGPetProduct.h"
#include "PLVGProduct.h"
#include "Settings.h"
#include "VGBuyBucket.h"
#include "WTLog.h"
#include "engine/Particles.h"
#include "engine/Scene.h"
#include "engine/TileMap.h"

namespace {

constexpr int NO_CELL = PLHand::NO_CELL;
// Draw order that lifts things over the map: a newly added object, an animal while it is dragged,
// and the ring shown for a generated tool. Other objects lose it at their first valid drag step,
// which gives them the order of their cell.
constexpr int CARRIED_Z = 10000;
constexpr Color3 RED{255, 0, 0}, YELLOW{255, 225, 0};

// Null when the view has no model, or when the model's object is not a product. Checking a
// purchase and paying both give up on null, while moving an animal in goes on without a price.
PLVGProduct* productOf(const PLUIObject* view) {
    return view->getobjectModel() ? dynamic_cast<PLVGProduct*>(view->getobjectModel()->getVGObject()) : nullptr;
}

// What an animal is let go on. Where nothing stands it is the pen that is drawn there: its roof reaches over the cells behind it.
PLUIObject* getPlaceForAnimal(GridPoint cell) {
    // An object standing on the cell wins whatever its kind, so the result may be a tree or a
    // fence. The callers still have to pass it through habitatFor.
    const PLGridController* grid = farm()->getGridController();
    if (PLUIObject* standing = grid->getUIObjectAtModelPoint(cell)) return standing;
    const TileLayer* tiles = farm()->getBackgroundTMXLayer();
    // The test point lies half a tile height from the cell's own position, and is converted to
    // world space because the search goes by what is drawn there.
    const Point middle = Settings::getPositionAt(farm()->getBackgroundTMXLayer(), cell) + Point{0, tiles->getTileSize().height / 2};
    return dynamic_cast<PLUIHabitant*>(grid->findObjectDrawnAt(cell, tiles->convertToWorldSpace(middle)));
}

// A habitat for the animal's kind; null for any other thing.
PLUIHabitant* habitatFor(PLUIObject* animal, PLUIObject* place) {
    // The place may be null, since the cast passes null on, but the animal must not be: its model
    // is read without a check.
    auto* habitat = dynamic_cast<PLUIHabitant*>(place);
    const auto* resident = dynamic_cast<const PLAnimal*>(animal->getobjectModel());
    const auto* home = habitat ? dynamic_cast<const PLHabitant*>(habitat->getobjectModel()) : nullptr;
    return resident && home && resident->getAnimalType() == home->getHabitatType() ? habitat : nullptr;
}

// Null counts as no room, so the result of habitatFor can be passed in directly. The limit itself
// is full: with a limit of 6, five animals leave room and six do not.
bool hasRoom(const PLUIHabitant* habitat) {
    const auto* home = habitat ? dynamic_cast<const PLHabitant*>(habitat->getobjectModel()) : nullptr;
    return home && home->getAnimalCount() < habitat->getAnimalLimitCount();
}

// The bubble only says that there is no room; the log says what is in the way.
void logObstacle(const PLUIObject* view) {
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    // The cell comes from where the view is drawn, not from its stored location, which may still
    // be the one before the drag.
    const GridPoint anchor = Settings::getPointAt(view->getPosition(), tiles->getTileSize(), tiles->getLayerSize());
    const auto [width, height] = view->getObjectSize();
    // The footprint runs from the anchor towards smaller coordinates: an object of 2 by 3 anchored
    // at 10,10 covers x 10 and 9, and y 10, 9 and 8.
    for (int x = anchor.x; x > anchor.x - width; --x)
        for (int y = anchor.y; y > anchor.y - height; --y) {
            const PLUIObject* other = farm()->getExtendedGridController()->getUIObjectAtModelPoint({x, y});
            std::string found;
            if (!PLGridController::isPointInsideGridArea({x, y})) found = "the end of the map";
            else if (Settings::isModelPointOnRoadPath({x, y})) found = "the road";
            else if (other && other != view) {
                const VGObject* kind = other->getobjectModel() ? other->getobjectModel()->getVGObject() : nullptr;
                found = kind ? kind->getName() : "something that no catalogue has";
            }
            // Leaves both loops at once, so one obstacle is logged even if several cells are
            // blocked. If no cell is blocked, nothing is logged.
            if (!found.empty()) return WTLog::log("\n LOG: no room on cell %d,%d: %s", x, y, found.c_str());
        }
}

}

// A new object out of the shop

void PLMainController::createAndProposeUIObject(VGObject* product, pl_kObjectType kind, Touch* touch) {
    // The hand works with one object at a time, so what it still holds is let go before the next
    // one is made and proposed.
    putDownMovingObject();
    const GridPoint cell = Settings::getTileModelPointOnTouch(touch, background_);
    const Point point = Settings::getPixelPoint(touch, background_);
    // The temporary reference holds the new object until the call has returned. From then on it
    // lives by the references taken during the proposal.
    addAndProposeObject(Ref<PLUIObject>::adopt(PLUIObjectFactory::createObject(product, cell, point, kind)));
}

void PLMainController::addObjectToLayer(PLUIObject* view) {
    mapLayer_->addChild(view);
    mapLayer_->reorderChild(view, CARRIED_Z);
}

void PLMainController::addAndProposeObject(PLUIObject* view) { hand_.propose(view); }
void PLMainController::dropNewObject() { hand_.drop(); }

// The position is passed by value, so it stays usable when the object it was read from is dropped.
// A caller that goes on using the object needs a reference of its own.
void PLMainController::refuse(const std::string& message, Point position) {
    addStandardBubbleLabel(message, position);
    dropNewObject();
}

// The drag

// From where the object is shown: a new one has no cell of its own yet.
void PLMainController::setTouchDiffFromBaseForDrag(GridPoint cell, PLUIObject* view) {
    // The offset keeps the object from jumping to the finger. With the anchor at 12,9 and the
    // finger on 10,8 it is 2,1; when the finger reaches 15,8, the drag adds it again and the
    // object goes to 17,9.
    const GridPoint anchor = Settings::getPointAt(view->getPosition(), background_->getTileSize(), background_->getLayerSize());
    hand_.setOffset({anchor.x - cell.x, anchor.y - cell.y});
}

// True when the finger has gripped the held object and a drag begins. A touch beside it settles
// the object instead: one from the farm is let go, a new animal is handed to the pen at its
// location, and any other new object goes to confirmMove.
bool PLMainController::isObjectDraggingMode(GridPoint cell, Point touch) {
    // A counted reference, because each way of settling the object below may empty the hand while
    // it is still in use.
    const Ref<PLUIObject> moving = hand_.getObject();
    if (!moving) return false;
    if (moving->isGrippedAt(touch)) {
        setTouchDiffFromBaseForDrag(cell, moving);
        hand_.grab();
        return true;
    }
    if (!hand_.holdsNew()) hand_.letGo();
    else if (hand_.holdsAnimal()) confirmAnimalAddition(moving->getObjectLocation());
    else confirmMove();
    return false;
}

void PLMainController::applyCurrentActionOnTouchesBeganAtModelPoint(GridPoint, Point touch) {
    // A touch on the object itself is left alone here, as it may be the start of another drag.
    if (PLUIObject* moving = hand_.getObject(); moving && !moving->isGrippedAt(touch)) confirmMove();
}

void PLMainController::applyCurrentActionOnTouchesMovedAtModelPoint(GridPoint cell) {
    const Ref<PLUIObject> moving = hand_.getObject();
    if (!moving) return;
    hand_.carry();
    // The finger's cell plus the offset taken at the grip gives the anchor cell, and all checks
    // below are made for that cell, not for the one under the finger.
    const GridPoint target{cell.x + hand_.getOffset().x, cell.y + hand_.getOffset().y};
    const bool animal = moving->getObjectType() == kObjectAnimal;
    // An animal is not marked as overlapping on a bad cell, because standing on an occupied cell
    // is just what it has to do. Its border tells instead whether the pen would take it.
    if (extendedGrid_->isValidLocationToMove(target, moving, background_)) {
        moving->resetHighlight();
        // In its order among what it passes; but an animal goes into pens, and must not vanish behind their houses.
        mapLayer_->reorderChild(moving, animal ? CARRIED_Z : Settings::getDrawOrder(target, moving->getObjectSize()));
        // Several moves can fall within one cell. A fence stores the new cell when it is adjusted,
        // so the next move there finds no difference and the neighbours are not worked out again.
        if (!(target == moving->getCurrentLocation())) adjustFenceForModelPoint(target, false);
    } else if (!animal) {
        moving->highlightObjectOnOverLap();
    }
    // Yellow needs a habitat of the animal's own kind with a free place; a wrong pen, a full one
    // and open ground all give red.
    if (animal) moving->updateBorders(hasRoom(habitatFor(moving, getPlaceForAnimal(target))) ? YELLOW : RED);
    // The view follows the finger onto invalid cells too, so that the mark and a later refusal
    // appear where the player sees the object.
    moving->setLayerPosition(Settings::getPositionAt(background_, target));
    if (attributeWindow_) attributeWindow_->adjustPosition(false);
}

void PLMainController::adjustFenceForModelPoint(GridPoint cell, bool flag) {
    auto* fence = dynamic_cast<PLUIDecoration*>(hand_.getObject());
    if (!fence) return;
    const GridPoint before = fence->getCurrentLocation();
    // The new location is stored before either cell is adjusted, so the fence already belongs to
    // its new cell when the old one is worked out. The old cell is skipped when it lies off the
    // grid, as there are no neighbours to join up there.
    fence->setCurrentLocation(cell);
    if (PLGridController::isPointInsideGridArea(before)) fence->adjustFence(before, true, true, flag);
    fence->adjustFence(cell, true, true, flag);
}

// Ends a drag in a fixed order: mark a bad cell, check the purchase, place, then confirm. False
// means that nothing was held or that the purchase check did not pass; true means that the object
// was dealt with here, which includes a refusal. With skipPurchaseCheck the price is not asked
// again, but the cell still is.
bool PLMainController::applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(GridPoint cell, bool skipPurchaseCheck) {
    if (selectedObject_) {
        hideSelectionBar();
        selectedObject_ = nullptr;
    }
    hand_.setOffset({0, 0});
    const Ref<PLUIObject> moving = hand_.getObject();
    if (!moving) return false;
    // The last step of the drag may lie back: a popup asked for money meanwhile, and the farm went on.
    if (!hand_.holdsAnimal() && !extendedGrid_->isValidLocationToMove(cell, moving, background_)) moving->highlightObjectOnOverLap();
    // The object may be gone or waiting for a popup when the check fails, so neither placing nor
    // confirming may follow.
    if (hand_.holdsNew() && !skipPurchaseCheck && !checkObjectPurchased(cell)) return false;
    if (setDragTouchEndLocationOfObject(cell)) return true;
    if (!hand_.holdsNew()) {
        logObstacle(moving);
        addStandardBubbleLabel(text("NOT_ENOUGH_SPACE"), moving->getPosition());
    }
    // For a new object this is the purchase. For one from the farm it is reached after the bubble
    // above, and lets the object go.
    confirmMove();
    return true;
}

// True while the object stays proposed and waits for a confirming tap.
bool PLMainController::setDragTouchEndLocationOfObject(GridPoint cell) {
    const PLUIObject* moving = hand_.getObject();
    if (!moving) return false;
    if (hand_.holdsAnimal()) {
        confirmAnimalAddition(cell);
        return true;
    }
    // Relies on the mark left by the drag or by the caller's last check; the cell is not tested
    // again here.
    if (moving->getObjectTouchState() == kTouchOverlapping) return false;
    hand_.place(cell);
    // A new object gives false even when it was placed well, and that is what sends the caller on
    // to confirmMove to buy it.
    return !hand_.holdsNew();
}

void PLMainController::endDrag() {
    // Read before the finger is lifted, since lifting can change the state that this asks for. The
    // object is asked for afterwards, because the hand may be empty by then.
    const bool carried = isDragging();
    hand_.fingerLifted();
    if (carried && hand_.getObject() && attributeWindow_) attributeWindow_->adjustPosition(true);
}

void PLMainController::putDownMovingObject() { hand_.letGo(); }

void PLMainController::cancelDrag() {
    hideSelectionBar();
    if (selectedObject_) selectedObject_->setObjectTouchState(kTouchIdle);
    selectedObject_ = nullptr;
    // An interrupted touch does not throw away a new object: it is treated as if the finger had
    // been lifted. One that waits for the answer of a popup is left as it is, and anything else is
    // let go.
    if (hand_.holdsNew()) hand_.fingerLifted();
    else if (hand_.getState() != PLHand::State::Asked) hand_.letGo();
}

// Buying

PLMainController::Price PLMainController::getPriceOfProduct(VGProduct* product, int pieces) {
    // The pieces are the number of the piece being bought, so someone who owns three asks for the
    // price of the fourth. Later rules replace earlier ones: with 100 in the bucket, 120 as the
    // rising price and 80 in the sale, the result is 80. Without a bucket or any other rule the
    // amount stays 0.
    if (!product) return {};
    Price price{0, static_cast<kGPremiumItemType>(PLUtil::getBuyCurrencyType(product))};
    if (const VGBuyBucket* bucket = product->getBuyBucketForCurrency(price.currency)) price.amount = bucket->getAmount();
    const auto* object = dynamic_cast<const PLVGProduct*>(product);
    if (isReskin())
        if (const int rising = PLUtil::getIncrementalCostForItem(product->getKey(), pieces, price.currency); rising > 0)
            price.amount = rising;
    PLDecorationItemSaleManager* sales = game()->getDecorationItemSaleManager();
    if (object && object->getType() == kObjectDecoration && sales && sales->isDecoSaleAvailable())
        if (PLDecorationItemSaleModel* sale = sales->getPendingDecoSaleItem(); sale && sale->getMetaKey() == product->getKey())
            price.amount = sale->getDiscountedPrice();
    return price;
}

static int ownedPieces(const PLVGProduct* product) {
    return PLLevelManager::sharedPLLevelManager(true)->getStoreItemUsedCountForItemAndLevel(
        product->getKey(), static_cast<pl_kObjectType>(product->getType()));
}

// Settles whether the object may go where it is and whether it can be had, without taking money.
// False covers two cases: the object has been refused and dropped, or it is still in the hand
// while a popup asks the player.
bool PLMainController::checkObjectPurchased(GridPoint cell) {
    const Ref<PLUIObject> moving = hand_.getObject();
    PLVGProduct* product = moving ? productOf(moving) : nullptr;
    if (!product) return false;
    if (moving->getObjectType() == kObjectPet) {
        if (!game()->getPetManager()->checkPetAnimalPlacment(moving, cell)) { dropNewObject(); return false; }
    } else if (hand_.holdsAnimal()) {
        PLUIObject* place = getPlaceForAnimal(cell);
        auto* habitat = dynamic_cast<PLUIHabitant*>(place);
        PLUIHabitant* home = habitatFor(moving, place);
        // The order of the three refusals decides the message: no pen at all, then a pen for
        // another kind, then a full pen. The first is shown at the cell, as there is no pen to
        // show it at.
        if (!habitat) { refuse(text("PLACE_IN_PENS"), Settings::getPositionAt(background_, cell)); return false; }
        if (!home) {
            const auto* animal = dynamic_cast<const PLUIAnimal*>(moving.get());
            refuse(text("CAN_NOT_MANAGE") + " " + (animal ? animal->getAnimalTypeString() : ""), habitat->getPosition());
            return false;
        }
        if (!hasRoom(home)) { refuse(text("ANIMAL_MAX_LIMIT"), home->getPosition()); return false; }
    } else if (moving->getObjectTouchState() == kTouchOverlapping) {
        logObstacle(moving);
        refuse(text("NOT_ENOUGH_SPACE"), moving->getPosition());
        return false;
    }
    // A piece in the inventory needs no price, so this returns before a purchase is handed to the
    // hand. The place has been checked by then, as owning a piece does not make a bad cell good.
    if (game()->getInventoryManager()->getInventoryCountForItem(product->getKey()) >= 1) return true;
    const auto purchase = makeRef<PLShopPurchaseObjectDto>(product, moving->getObjectType(), cell);
    // The hand gets the purchase before the checker runs, because the checker may open a popup and
    // the object must already be known as waiting.
    hand_.ask(purchase.get());
    PLResourceChecker checker(purchase);
    // A ticket cost goes before any other price; a cost of 0 falls through to the ordinary one.
    if (const auto* pet = dynamic_cast<const PLVGPetProduct*>(product); pet && pet->getCostInTickets())
        return checker.canPurchaseItemWithTicketCost(pet->getCostInTickets(), true, true);
    const Price price = getPriceOfProduct(product, ownedPieces(product) + 1);
    if (checker.canPurchaseItemWithPrice(price.amount, price.currency, true, true)) return true;
    if (price.currency == kPremiumGems) dropNewObject();           // nothing stands in for gems: that popup has no answer
    return false;
}

// Gems stand in for coins and vouchers that are missing.
static bool isPayable(PLMainController::Price price) {
    // With a price of 500 and 300 coins held, the gems have to cover the missing 200 at the
    // converter's rate. An unknown currency is payable only when the price is 0.
    const PLUser* user = game()->getUser();
    switch (price.currency) {
    case kPremiumCoins: return user->getBucks() >= PLResourceChecker::getGemsForCoins(price.amount - user->getCoins());
    case kPremiumVouchers: return user->getBucks() >= PLResourceChecker::getGemsForVouchers(price.amount - user->getVouchers());
    case kPremiumGems: return user->getBucks() >= price.amount;
    default: return price.amount == 0;
    }
}

// Takes the money for the object in the hand, so it has to run before the hand forgets it. When it
// returns false, nothing has been charged.
bool PLMainController::purchaseProposedObject() {
    const Ref<PLUIObject> moving = hand_.getObject();
    PLVGProduct* product = moving ? productOf(moving) : nullptr;
    if (!product) return false;
    const std::string event = PLUtil::getPLUIObjectType(moving->getObjectType()) + "-" + product->getKey() + "-BUY";
    const Ref<PLShopPurchaseObjectDto> purchase = hand_.getPurchase();
    PLResourceChecker checker(purchase ? static_cast<PLLayer*>(purchase) : moving.get());
    const auto* pet = dynamic_cast<const PLVGPetProduct*>(product);
    if (pet && pet->getCostInTickets()) {
        checker.performPurchaseActionWithTicketCost(pet->getCostInTickets(), event, purchase != nullptr);
    } else {
        // An animal already counts among those of its habitat here.
        const Price price = getPriceOfProduct(product, ownedPieces(product) + (product->getType() == kObjectAnimal ? 0 : 1));
        if (!isPayable(price)) return false;
        // The balance before paying is the measure for the quest: if it falls from 300 to 0, 300
        // is reported, whatever the full price was.
        const int coins = game()->getUser()->getCoins();
        checker.payWithGemsForTheRest(price.amount, price.currency, event);
        // Neither what a sale saved nor what gems paid for counts as spent.
        if (const int taken = coins - game()->getUser()->getCoins(); taken > 0 && dynamic_cast<PLUIDecoration*>(moving.get()))
            game()->getQuestManager()->performQuestAction(kQuestDecorationBought, product->getKey(), taken);
        if (PLDecorationItemSaleManager* sales = game()->getDecorationItemSaleManager(); sales && sales->isDecoSaleAvailable())
            sales->invalidatePendingDecoSaleItem();
    }
    if (product->getXP() != 0)
        PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(product->getXP(), moving->getPosition());
    return true;
}

// Confirming

bool PLMainController::confirmMove() {
    const Ref<PLUIObject> moving = hand_.getObject();
    if (!moving) return false;
    if (hand_.getState() == PLHand::State::PickedUp) {             // not dragged yet: the finger that picked it up lifts
        endDrag();
        return false;
    }
    hideSelectionBar();
    if (!hand_.holdsNew()) {
        // A waiting object need not count as new for the hand, so this state is tested before
        // letting go; otherwise a tap would end the purchase while its popup is open.
        if (hand_.getState() == PLHand::State::Asked) return false;
        hand_.letGo();
        return true;
    }
    if (hand_.buy()) return true;
    if (hand_.getState() == PLHand::State::Placed) {               // the money went elsewhere meanwhile
        refuse(text("NOT_ENOUGH_GEMS"), moving->getPosition());
    } else {                                                       // nothing is wrong with the place of an interrupted drag
        if (moving->getObjectTouchState() == kTouchOverlapping && !hand_.holdsAnimal()) {
            logObstacle(moving);
            refuse(text("NOT_ENOUGH_SPACE"), moving->getPosition());
        } else {
            dropNewObject();
        }
        hud_->openShop(kShopCurrent, "");
    }
    return false;
}

void PLMainController::objectSelectTouchEventAtModelPoint(GridPoint cell, Point touch) {
    game()->getFarmManager()->getCurrentFarm()->resetGrowingCropsArray();
    // A touch that puts an object down ends there, so the same touch does not pick up the next
    // one.
    if (hand_.getObject()) return hand_.letGo();
    const Ref<PLUIObject> view = selectedObject_;
    const auto* tree = dynamic_cast<const PLUITree*>(view.get());
    if (!view || !view->getIsMovable() || (tree && tree->getCurrentState() == 3)) return;
    removeAttributeWindow(false);                     // an old window would take the object down with it
    hand_.pickUp(view);
    createAttributeWindow(mainScene_, touch);
    // From here on the object belongs to the hand. Left selected, it would be treated as a
    // selection again when the drag ends; the local reference carries it through the remaining
    // steps.
    selectedObject_ = nullptr;
    setTouchDiffFromBaseForDrag(cell, view);
    view->selectForMoving();
}

// Animals

void PLMainController::addPetObject(PLUIObject* pet, GridPoint cell) {
    // Keeps the pet alive until the end, as the caller may pass the hand's own object and the hand
    // forgets it in the last step.
    const Ref<PLUIObject> held(pet);
    game()->getPetManager()->checkAndAddPet(pet, cell);
    pet->removeBorders();
    hand_.forget();
}

// Whether the habitat still has room afterwards.
bool PLMainController::addAnimal(PLUIObject* view, GridPoint cell) {
    const Ref<PLUIObject> held(view);
    auto* animal = dynamic_cast<PLUIAnimal*>(view);
    PLUIObject* place = getPlaceForAnimal(cell);
    auto* habitat = dynamic_cast<PLUIHabitant*>(place);
    PLUIHabitant* home = habitatFor(view, place);
    PLTutorialManager* tutorial = game()->getTutorialManager();
    // The view leaves the map whatever the outcome, so a refused animal does not stay lying there.
    // The reference above keeps it usable for the rest.
    view->removeFromParent();
    bool more = false;
    if (!habitat || !animal) {
        addStandardBubbleLabel(text("PLACE_IN_PENS"), Settings::getPositionAt(background_, cell));
    } else if (!home) {
        addStandardBubbleLabel(text("CAN_NOT_MANAGE") + " " + animal->getAnimalTypeString(), habitat->getPosition());
    } else if (!hasRoom(home)) {
        addStandardBubbleLabel(text("ANIMAL_MAX_LIMIT"), home->getPosition());
    } else {
        // Lasts until the end of this branch, so that moving in and paying, or using up the owned
        // piece, fall within one pause.
        const PLSavePause pause = PLSavePause::begin("an animal moves in");
        PLVGProduct* product = productOf(view);
        PLInventoryManager* inventory = game()->getInventoryManager();
        const bool owned = product && inventory->isItemExistInInventory(product->getKey());
        // Asked before the animal moves in, because the payment comes after that step and its
        // result is not looked at. The animal is not counted yet, hence the 1 added here.
        if (product && !owned && !isPayable(getPriceOfProduct(product, ownedPieces(product) + 1))) {
            addStandardBubbleLabel(text("NOT_ENOUGH_GEMS"), home->getPosition());
        } else if (home->addAnimalToHabitant(animal)) {
            if (owned) inventory->consumeItemForKey(product->getKey(), 1);
            else purchaseProposedObject();
            // Counted again with the newcomer: with a limit of 6, a pen that held five is now full
            // and gives false.
            more = hasRoom(home);
            const auto* model = dynamic_cast<const PLAnimal*>(view->getobjectModel());
            if (game()->getUser()->getTutorialStep() == kStepBuyChicken && model->getAnimalType() == 1)
                tutorial->updateCounter(kStepBuyChicken);
        }
    }
    view->removeBorders();
    // Comes after the payment, which still reads the object from the hand.
    hand_.forget();
    return more;
}

void PLMainController::confirmAnimalAddition(GridPoint cell) {
    const Ref<PLUIObject> moving = hand_.getObject();
    if (!moving) return;
    if (moving->getObjectType() == kObjectPet) {
        addPetObject(moving, cell);
    } else {
        const bool more = addAnimal(moving, cell);
        PLTutorialManager* tutorial = game()->getTutorialManager();
        // The shop opens again so that another animal can follow while the pen has room. It stays
        // closed in a running tutorial once the chicken step is done.
        if (more && !(tutorial->isTutorialActive() && tutorial->isDone(kStepBuyChicken))) hud_->openShop(kShopCurrent, "");
    }
}

// Removing

// The farm and the saved game can let go of these kinds alone; any other would be back at the next start.
static bool canLeaveFarm(pl_kObjectType kind) {
    switch (kind) {
    case kObjectDecoration:
    case kObjectSpecialDecoration:
    case kObjectTree:
    case kObjectObstacle:
    case kObjectMysteryBox:
    case kObjectGiftBox: return true;
    default: return false;
    }
}

// The kind must be one that can leave, and the view itself must be movable to the inventory or
// deletable. False means that the farm has not been changed.
bool PLMainController::removeObject(PLUIObject* view, pl_kRemoveOperationType operation) {
    if (!view || !canLeaveFarm(view->getObjectType()) || !(view->getIsInventoryMovable() || view->getIsDeletable())) return false;
    const Ref<PLUIObject> held(view);
    // The model needs its own reference, since the farm, the grid and the delta manager are told
    // one after another and each still needs it.
    const Ref<PLObject> model = view->getobjectModel();
    if (operation == kRemoveToInventory) {
        // The inventory comes first because it can decline. The object then stays on the farm,
        // though its window is closed in both cases.
        const bool taken = game()->getInventoryManager()->addItemForKey(model->getStoreKey(), 1, view->getPosition(), false);
        removeAttributeWindow(true);
        if (!taken) return false;
    }
    game()->getFarmManager()->removeObject(model, view->getObjectType());
    grid_->removeObject(model);
    PLDeltaManager::sharedDeltaManager(true)->removeObject(model, view->getObjectType());
    return true;
}

// Works on the extended grid and leaves the delta manager out, unlike removeObject. A view that
// cannot be deleted is passed over without a message.
void PLMainController::removeExpandadObject(PLUIObject* view) {
    if (!view || !view->getIsDeletable()) return;
    const Ref<PLUIObject> held(view);
    game()->getFarmManager()->removeObject(view->getobjectModel(), view->getObjectType());
    extendedGrid_->removeObject(view->getobjectModel());
}

void PLMainController::upgradeStorage(PLUIObject* view) {
    if (view) PLStorageController::sharedPLStorageController(true)->upgradeStorage(view);
}

void PLMainController::checkAndGenerateTool(Point mapPoint) {
    const std::string key = makeRef<PLToolGenerationController>()->checkAndGenerateTool();
    // An empty key means that no tool came up this time, so there is neither an item nor an
    // effect.
    if (key.empty()) return;
    // The tool is stored before the ring is made, so a missing effect costs the player nothing but
    // the show.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, 1, mapPoint, true, 1.5f);
    if (const Ref<Particles> ring = Ref<Particles>::adopt(PLUtil::getConfettiEffectR("ExplodingRing.plist", mapPoint, true)))
        mapLayer_->addChild(ring, CARRIED_Z);
}
