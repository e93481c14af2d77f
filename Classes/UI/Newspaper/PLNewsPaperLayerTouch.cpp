/*
 * Turns a finger on the open newspaper into a page turn, a click on a native advertisement, the
 * purchase dialog or a visit to a seller's farm. While the finger moves, the layer takes the touch
 * over once it has gone far enough; on lifting, the touch is sorted into a swipe or a tap. A tap
 * is mapped to a cell, the cell and the page to a row counted over all pages, and the row to an
 * index into the news, which is one lower while the sale holds row 0.
 */
#include "Game.h"
#include "PLNewsPaperLayer.h"

#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLGameState.h"
#include "PLItemSaleConfirmPopUp.h"
#include "PLMailBoxManager.h"
#include "PLMainController.h"
#include "PLNativeAdCell.h"
#include "PLNeighborVisitManager.h"
#include "PLNewsCell.h"
#include "PLNewsModel.h"
#include "PLPageTouch.h"
#include "PLPopUpManager.h"
#include "PLSocialManagerTwo.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

namespace {

constexpr float FLIGHT = 2;                           // seconds

}

void PLNewsPaperLayer::ccTouchMoved(Touch* touch, Event*) {
    if (touch->getWay().length() >= Touch::ROLLS) Director::shared()->touches()->takeOver(this, touch);
}

void PLNewsPaperLayer::ccTouchEnded(Touch* touch, Event* event) {
    ccTouchMoved(touch, event);                       // a quick finger may lift further on than it was last seen
    if (Director::shared()->touches()->isShared(this, touch)) return;          // tapped on an advertisement's button
    const PageTouch page = pageTouchOf(touch);
    if (page == PageTouch::NextPage || page == PageTouch::PageBefore) {
        // A swipe does nothing until ready_ is set.
        if (ready_) page == PageTouch::NextPage ? nextButtonPressed() : backButtonPressed();
    } else if (const int cell = page == PageTouch::Tap ? cellAt(touch->getLocation()) : -1;
               cell >= 0 && touch->hasSeen(cells_[static_cast<std::size_t>(cell)])) {
        // A native advertisement handles its own tap. Otherwise the row is worked out with pages
        // counted from 1 and cells from 0: cell 2 on page 3 is row (3 - 1) * 4 + 2 = 10.
        if (PLNativeAdCell* ad = cells_[static_cast<std::size_t>(cell)]->getNativeAd()) {
            WTLog::log("\n LOG: nativeAd Cell Clicked");
            ad->onClickAdd();
        } else openRow((page_ - 1) * CELLS + cell);
    }
}

int PLNewsPaperLayer::cellAt(Point world) const {
    // The point is converted into the space of each cell, so the test holds wherever the page
    // stands. Hidden cells are passed over and cannot be hit.
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        const Size size = cells_[i]->getContentSize();
        if (cells_[i]->isVisible() && Rect{{0, 0}, size}.contains(cells_[i]->convertToNodeSpace(world))) return static_cast<int>(i);
    }
    return -1;
}

void PLNewsPaperLayer::openRow(int row) {
    tapSound();
    // With a sale shown, row 10 is news 9, and row 0 falls through to the purchase; without one,
    // row and news index are the same.
    if (!saleShown_ || row > 0) return visitSeller(row - (saleShown_ ? 1 : 0));
    game()->getPopUpManager()->open(PLItemSaleConfirmPopUp::getInstance(this), kPopUpNoTag);
}

void PLNewsPaperLayer::visitSeller(int newsIndex) {
    // Closing the popup may drop the last other reference to this layer while the method still
    // runs. The entry is held too, as it is read after the closing.
    const Ref<PLNewsPaperLayer> alive(this);
    const Ref<PLNewsModel> entry(game()->getNewsPaperManager()->getNewsAtIndex(newsIndex));
    game()->getPopUpManager()->closePopUp(this);
    game()->setNeighborVisitFrom(kVisitFromNewspaper);
    // Without an entry the paper is closed all the same, but no visit begins.
    if (!entry) return;
    const std::string& seller = entry->getUserId();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logNewsPaperClick(
        "NEWSPAPERCLICK", seller, entry->getMetaId(), entry->getQuantity(), entry->getPrice());
    game()->setFriendNeighborIndex(PLSocialManagerTwo::getSharedInstance(true)->getFriendIndex(seller));
    game()->getNeighborManager()->setIsFBFriend(false);
    game()->getNeighborManager()->visitNeighbor(seller);
}

void PLNewsPaperLayer::playAnimationEffect(const std::string& item, int count) {
    SoundManager::sharedSoundManager()->playTruckCollectEffect();
    const PLMainController* controller = PLMainController::getMainController();
    // The sound has played by now; only the flight is left out.
    if (cells_.empty() || !controller || !controller->getMainLayer()) return;
    // The flight starts from the middle of the first cell, the place of the offer of the day, and
    // goes through world space into the main layer's own coordinates.
    const Size cell = cells_[0]->getContentSize();
    const Point from = cells_[0]->convertToWorldSpace({cell.width / 2, cell.height / 2});
    const int storage = PLCentralStorageWrapper::getStorageType(item) == kStorageSilo ? kBezierSilo : kBezierBarn;
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(controller->getMainLayer()->convertToNodeSpace(from), count, storage,
                                                             PLUtil::getThumnailImagePath(item), FLIGHT);
}
