/*
 * Keeps a badge over the shop building and links the building to the shop's manager, its popup and
 * its unlock steps. The badge pulses or hides as updateBlinksoldNotificationIcon is told. The
 * unlock getters join two sources: the product holds the lists of steps, the shop model holds the
 * index reached in each. The matching increment methods ask those getters first and move an index
 * on only from a step that exists.
 */
#include "PLUIRoadsideShop.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadsideShop.h"
#include "PLUtil.h"
#include "PLVGRoadsideShopProduct.h"
#include "PLVGUnlockInfo.h"
#include "WTArray.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

namespace {

constexpr Point BADGE{0, 180};
constexpr int BADGE_Z = 20000;
constexpr float SMALL = 0.7f;

}

PLUIRoadsideShop::PLUIRoadsideShop(PLObject* model, Point position, int extraZ) : PLUIPanelBuilding(model, position, extraZ) {
    const std::string folder = PLUtil::getResourceFolderPath(model->getVGObject(), 2);
    badge_ = Sprite::create(folder.empty() ? "base.png" : folder + "2.png");
    if (badge_) {
        badge_->setPosition(BADGE);
        addChild(badge_, BADGE_Z);
    }
    // The badge is made and the shop is known to the farm before the manager is asked, so a call
    // back to this object finds both in place.
    farm()->setRoadSideShopUIInstance(this);
    game()->getRoadsideShopMananger()->showBlinkNotificationOnshop();
}

PLUIRoadsideShop::~PLUIRoadsideShop() = default;

void PLUIRoadsideShop::openPanel() {
    if (!game()->getPopUpManager()->canAdd()) return;
    game()->getPopUpManager()->open(PLRoadSideShopLayer::getInstance(this, 0), kPopUpRoadsideShop);
    if (!isVisiting()) PLAnalyticsManager::sharedPLAnalyticsManager()->logUIOpenEventId("ROADSIDEUIOPEN");
}

void PLUIRoadsideShop::itemsSoldedNotification(WTArray* soldItems) {
    game()->getRoadsideShopMananger()->updateFromServer(soldItems);
    game()->getRoadsideShopMananger()->showBlinkNotificationOnshop();
}

void PLUIRoadsideShop::updateBlinksoldNotificationIcon(bool on) {
    if (!badge_) return;
    // Without this a second call with true would stack another endless pulse on the first. The
    // scale then starts at 0.7, so a beat runs to 1 and back in half a second.
    badge_->stopAllActions();
    badge_->setVisible(on);
    badge_->setScale(SMALL);
    if (on) badge_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.25f, 1), Act::scaleTo(0.25f, SMALL)})));
}

// Further places

WTArray* PLUIRoadsideShop::getPremiumSlotsUnlockInfo() const {
    const auto* product = dynamic_cast<const PLVGRoadsideShopProduct*>(getobjectModel()->getVGObject());
    return product ? product->getSlotsUnlockInfo() : nullptr;
}

PLVGUnlockInfo* PLUIRoadsideShop::getCurrentUnlockPremiumCostInfo() const {
    const auto* shop = dynamic_cast<const PLRoadsideShop*>(getobjectModel());
    const WTArray* steps = getPremiumSlotsUnlockInfo();
    // A negative index has to stop here, as the cast to size_t would turn it into a huge one.
    return shop && steps && shop->getPremiumUnlockIndex() >= 0
               ? steps->getValueAtIndex<PLVGUnlockInfo>(static_cast<std::size_t>(shop->getPremiumUnlockIndex()))
               : nullptr;
}

// Behind the last step there is none: a list need not end with a step that costs nothing.
void PLUIRoadsideShop::increamentPremiumInfoIndex() {
    auto* shop = dynamic_cast<PLRoadsideShop*>(getobjectModel());
    if (shop && getCurrentUnlockPremiumCostInfo()) shop->setPremiumUnlockIndex(shop->getPremiumUnlockIndex() + 1);
}

// Gives 0 without a list and -1 without a shop or with an index outside the list. With steps 3 and
// 5, index 1 gives 5 and index 2 gives -1.
int PLUIRoadsideShop::getCurrentUnlockFriendCount() const {
    const auto* shop = dynamic_cast<const PLRoadsideShop*>(getobjectModel());
    const auto* product = dynamic_cast<const PLVGRoadsideShopProduct*>(getobjectModel()->getVGObject());
    const WTArray* steps = product ? product->getSlotsSocialUnlockInfo() : nullptr;
    if (!steps) return 0;
    const int step = shop ? shop->getSocialUnlockIndex() : -1;
    return step >= 0 && step < static_cast<int>(steps->count()) ? steps->getIntValueAtIndex(static_cast<std::size_t>(step), 0) : -1;
}

void PLUIRoadsideShop::increamentSocialInfoIndex() {
    auto* shop = dynamic_cast<PLRoadsideShop*>(getobjectModel());
    // Both 0 and -1 leave the index where it is.
    if (shop && getCurrentUnlockFriendCount() > 0) shop->setSocialUnlockIndex(shop->getSocialUnlockIndex() + 1);
}

void PLUIRoadsideShop::increamentAvaliableSlotCount() {
    if (auto* shop = dynamic_cast<PLRoadsideShop*>(getobjectModel())) shop->setAvaliableSlotCount(shop->getAvaliableSlotsCount() + 1);
}
