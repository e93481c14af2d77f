/*
 * Runs gifts from the catalogue to the player's storage. A chosen gift becomes a box without a
 * cell; the postman takes the first such box to a free cell, puts it down and leaves, and then the
 * next is looked for. Tapping a placed box removes it from the saved boxes and awards its content
 * at once. What was awarded is remembered in lastItem_, lastCount_ and lastGems_ until the
 * content's picture is tapped, when it flies to the HUD and the box leaves the grid.
 */
#include "PLGiftManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGiftBoxAnimation.h"
#include "PLGridController.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLPostManUI.h"
#include "PLSavePause.h"
#include "PLUIFeaturedItem.h"
#include "PLUIGiftBox.h"
#include "PLUtil.h"
#include "PLVGGiftCatalogItem.h"
#include "PLVoucherManager.h"
#include "SoundManager.h"
#include "VGCategory.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Scene.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

// Tried in this order, so the second cell is used only while something stands on the first.
constexpr GridPoint CELLS[] = {{18, 16}, {19, 16}};
constexpr GridPoint NO_CELL{PLGiftModel::NOWHERE, PLGiftModel::NOWHERE};
constexpr int SPECIAL_ITEM = 2, OVER_HUD = 4;
constexpr float FLIGHT = 2;

PLUIObject* at(GridPoint cell) { return PLGridController::sharedPLGridController()->getUIObjectAtModelPoint(cell); }

}

PLGiftManager::PLGiftManager() : newCards_(WTUserDefaults::sharedInstance()->getIntForKey(PLVoucherManager::NEW_CARDS, 0)) {}
// The scene may still hold the postman after postman_ is gone, so he is taken off it here.
PLGiftManager::~PLGiftManager() { if (postman_) postman_->removeFromParent(); }

// The catalogue

const WTArray* PLGiftManager::catalogue() {
    // An empty catalogue is not kept as an answer: it is read again at the next call.
    if (catalogue_ && catalogue_->count() > 0) return catalogue_;
    std::vector<PLVGGiftCatalogItem*> gifts;
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 9));
    const Ref<WTArray> all = Ref<WTArray>::adopt(category && category->getItems() ? category->getItems()->getAllValuesN() : nullptr);
    for (std::size_t i = 0; all && i < all->count(); ++i)
        if (auto* gift = all->getValueAtIndex<PLVGGiftCatalogItem>(i)) gifts.push_back(gift);
    // Gifts with the same display order keep the order in which the category gave them.
    std::ranges::stable_sort(gifts, {}, &PLVGGiftCatalogItem::getDisplayOrder);
    catalogue_ = makeRef<WTArray>();
    for (PLVGGiftCatalogItem* gift : gifts) catalogue_->addValue(gift);
    return catalogue_;
}

WTArray* PLGiftManager::getAvailableGiftsR() {
    const std::int64_t now = ::now();
    // The caller takes over this reference; PLGiftPaperLayer does so with adopt.
    auto* gifts = new WTArray();
    for (const auto& entry : *catalogue()) {
        const auto* gift = static_cast<const PLVGGiftCatalogItem*>(entry.get());
        // The start belongs to the sale and the end does not: a gift from 100 to 200 is on sale at
        // 100 and no longer at 200. One without a time base skips this test.
        const bool inTime = !gift->isTimeBase() || (gift->getStartTime() <= now && now < gift->getEndTime());
        if (inTime && PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), gift->getMinimumVersion(), gift->getMaximumVersion()))
            gifts->addValue(entry);
    }
    return gifts;
}

PLVGGiftCatalogItem* PLGiftManager::getGiftItemForKey(const std::string& key) { return VGObject::get<PLVGGiftCatalogItem>(key); }

// Choosing

void PLGiftManager::handleGiftPurchase(const std::string& gift) {
    // The new id is one above the highest among the unopened boxes: with 3 and 7 it is 8, and with
    // no boxes it is 1. An id that is not a number counts as 0.
    int last = 0;
    for (const Ref<PLGiftModel>& box : boxes_) last = std::max(last, std::atoi(box->getClientId().c_str()));
    boxes_.push_back(makeRef<PLGiftModel>(std::to_string(last + 1), gift));
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForGiftCatalog("GIFTCATALOGSHOP", gift, "");
    callPostManIfGiftsPending();
}

void PLGiftManager::handlePurchaseForPendingGift() {
    // Emptied before it is handled, so one pending gift cannot be ordered twice.
    if (const std::string gift = std::exchange(pending_, ""); !gift.empty()) handleGiftPurchase(gift);
}

// Delivery

bool PLGiftManager::loadFromServer(WTArray* gifts) {
    // The server's list replaces the boxes held so far, and a null list leaves none.
    boxes_.clear();
    for (std::size_t i = 0; gifts && i < gifts->count(); ++i)
        if (const auto* map = gifts->getValueAtIndex<WTMap>(i)) boxes_.push_back(makeRef<PLGiftModel>(map));
    return true;
}

void PLGiftManager::callPostManIfGiftsPending() {
    // One postman at a time, and only on the own farm. It can be called after any change, as it
    // does nothing when he has no work.
    if (postman_ || !PLMainController::getMainController() || game()->getGameMode() != kModeOwnFarm) return;
    const auto* cell = std::ranges::find_if(CELLS, [](GridPoint one) { return !at(one); });
    const auto waiting = std::ranges::find_if(boxes_, [](const Ref<PLGiftModel>& box) { return !box->isPlaced(); });
    if (cell == std::end(CELLS) || waiting == boxes_.end()) return;
    carried_ = *waiting;
    // The cell is set when he sets out, not when he arrives. If the farm is left meanwhile, the
    // box already counts as placed and is put down at the next visit.
    carried_->updateBoxLocation(*cell);
    calledAt_ = now();
    postman_ = makeRef<PLPostManUI>(*cell);
    postman_->startComingAnimation();
}

void PLGiftManager::placeGiftNearHome() {
    // carried_ is emptied first, so a second call for the same walk places nothing.
    if (const Ref<PLGiftModel> box = std::exchange(carried_, nullptr)) placeBox(box);
}

// Somebody may have built on its cell meanwhile: then the postman comes again.
void PLGiftManager::placeBox(PLGiftModel* box) {
    const PLUIObject* there = at(box->getLocation());
    // The box is already on its cell, so it is not added twice.
    if (there && there->getobjectModel() == box) return;
    // Without a cell the box counts as waiting again, and callPostManIfGiftsPending will find it.
    if (there) box->updateBoxLocation(NO_CELL);
    else PLUIGiftBox::addGiftBoxToGrid(box);
}

void PLGiftManager::handlePostManLeavingFarm() {
    postman_ = nullptr;
    carried_ = nullptr;
    callPostManIfGiftsPending();
}

// He walks frame by frame, and stood still while the game was away: by now he has brought his gift, and is gone.
void PLGiftManager::renewAfterPause() {
    constexpr int GONE_BY = 180;                      // all his way, with some time for slow frames
    if (!postman_ || now() - calledAt_ < GONE_BY) return;
    // Must come before handlePostManLeavingFarm, which forgets the carried box and may send the
    // postman out with the next one.
    placeGiftNearHome();
    postman_->removeFromParent();
    handlePostManLeavingFarm();
}

// Those that were on their way when the farm was left are there.
void PLGiftManager::placeAlreadyRecievedGiftBoxes() {
    // The carried box has a cell already but is still in the postman's hands, so it is left for
    // placeGiftNearHome.
    for (const Ref<PLGiftModel>& box : boxes_)
        if (box->isPlaced() && box != carried_) placeBox(box);
    callPostManIfGiftsPending();
}

// Opening

void PLGiftManager::handleGiftBoxTapped(const std::string& cid) {
    const auto found = std::ranges::find(boxes_, cid, [](const Ref<PLGiftModel>& box) { return box->getClientId(); });
    if (found == boxes_.end()) return;
    // Keeps the box alive after the erase below, as its content and cell are still needed.
    const Ref<PLGiftModel> box = *found;
    // Held to the end of the method, so that the loss of the box and its reward both fall within
    // the pause.
    const PLSavePause pause = PLSavePause::begin("a gift box is being opened");
    PLDeltaManager::sharedDeltaManager(true)->removeObject(box, kObjectGiftBox);
    boxes_.erase(found);
    // After an award the box stays on the grid until the picture is tapped, since the gift flies
    // from there. Without one nothing would clear the cell, so it is done here.
    if (!awardGiftItem(box)) removeGiftBoxFromGrid(box->getLocation());
}

bool PLGiftManager::awardGiftItem(const PLGiftModel* box) {
    const PLVGGiftCatalogItem* gift = getGiftItemForKey(box->getMetaId());
    if (!gift) return WTLog::warn("the catalogue no longer has the gift %s", box->getMetaId().c_str()), false;
    const Ref<WTMap> content = Ref<WTMap>::adopt(gift->getGiftItemInfoR());
    lastItem_ = WTMap::getStringValueForKey(content, "meta_id", "");
    lastCount_ = WTMap::getIntValueForKey(content, "quantity", 0);
    lastGems_ = gift->getGemsAwarded();
    if (lastGems_ > 0)
        farm()->updateAndLogCurrency(lastGems_, kOperationAdd, kPremiumGems, "GIFTREWARDS:" + lastItem_ + ":" + std::to_string(lastCount_));
    // An unknown item or a count below 1 leaves only the gems. The empty lastItem_ then makes the
    // picture show gems and stops the item's flight.
    if (!VGObject::getObjectForKey(lastItem_) || lastCount_ < 1) lastItem_.clear();
    else if (WTMap::getIntValueForKey(content, "type", 0) == SPECIAL_ITEM)
        game()->getInventoryManager()->addItemForKey(lastItem_, lastCount_, {}, true);
    else PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(lastItem_, lastCount_);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForGiftCatalog("GIFTOPEN", "", lastItem_);
    PLGiftBoxAnimation* shown = PLGiftBoxAnimation::getInstance(lastItem_, box->getLocation());
    // Without a picture or a scene nobody could tap, so the last step is taken at once; otherwise
    // the box would stay on its cell.
    if (shown && farm()->getMainScene()) farm()->getMainScene()->addChild(shown, OVER_HUD, kTagOpenPresent);
    else handleGiftAnimationTapped(box->getLocation());
    return true;
}

void PLGiftManager::handleGiftAnimationTapped(GridPoint cell) {
    SoundManager::sharedSoundManager()->playTruckCollectEffect();
    // The effects need a place to start from. The gift is already the player's, so if the cell is
    // empty only they are lost.
    if (const PLUIObject* box = at(cell)) {
        const Point from = box->getPosition();
        if (lastGems_ > 0)
            makeRef<PLBezierEffectControlLayer>()->createBezierStars(from, lastGems_, kBezierGems, "gem_icon_medium.png", FLIGHT);
        if (!lastItem_.empty()) {
            const kGStorageType storage = PLCentralStorageWrapper::getStorageType(lastItem_);
            makeRef<PLBezierEffectControlLayer>()->createBezierStars(from, lastCount_,
                storage == kStorageBarn   ? kBezierBarn
                : storage == kStorageSilo ? kBezierSilo
                                          : kBezierShop,
                PLUtil::getThumnailImagePath(lastItem_), FLIGHT);
        }
    }
    // Comes last, as the flights above start from the position of the box.
    removeGiftBoxFromGrid(cell);
}

void PLGiftManager::removeGiftBoxFromGrid(GridPoint cell) {
    // Something else may stand on the cell by now, and the cast leaves it alone.
    if (auto* box = dynamic_cast<PLUIGiftBox*>(at(cell))) box->removeGiftBoxFromGrid();
}

void PLGiftManager::showSign(bool show) {
    const PLFarmManager* farms = game()->getFarmManager();
    // Does nothing while there is no farm manager or no gift shop on the farm.
    if (auto* building = farms ? dynamic_cast<PLUIFeaturedItem*>(farms->getFeatureItemForObjectType(kObjectGiftShop)) : nullptr)
        building->showNotificationSprite(show, "blinking_sp.png");
}
