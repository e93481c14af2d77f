#include "PLControlLayer.h"

#include "engine/NotBuiltYet.h"

PLControlLayer* PLControlLayer::sharedControlLayer(bool) {
    static Ref<PLControlLayer> shared = makeRef<PLControlLayer>();
    return shared;
}
void PLControlLayer::postDeltaSuccess() { NOT_BUILT_YET(); }
void PLControlLayer::reduceCountBubbleOnShopBy(int) { NOT_BUILT_YET(); }
void PLControlLayer::removeAllPopups() { NOT_BUILT_YET(); }
void PLControlLayer::showCountBubbleOnShop(int, int) { NOT_BUILT_YET(); }
void PLControlLayer::updateBucksBarWithEffect(int) { NOT_BUILT_YET(); }
void PLControlLayer::updateCoinsBarWithEffect(int) { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowAllPopups() { NOT_BUILT_YET(); }
void PLControlLayer::controlMenuSetEnabled(bool) { NOT_BUILT_YET(); }
void PLControlLayer::setSelectedFollowButton(bool, bool) { NOT_BUILT_YET(); }
void PLControlLayer::showOfferBanner() { NOT_BUILT_YET(); }
void PLControlLayer::showSocialUnreadMessageCount() { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowAdGameButton() { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowLeaderBoardButton() { NOT_BUILT_YET(); }
void PLControlLayer::hideLeaderBoardButton() { NOT_BUILT_YET(); }
void PLControlLayer::closeSocialUiIfOpen() { NOT_BUILT_YET(); }
Node* PLControlLayer::getContainerNode() { NOT_BUILT_YET(); return nullptr; }
void PLControlLayer::showInformationBox(const std::string&, int, int) { NOT_BUILT_YET(); }
void PLControlLayer::hideInformationBox(bool) { NOT_BUILT_YET(); }
void PLControlLayer::hideTopHud(bool) { NOT_BUILT_YET(); }
void PLControlLayer::openShop(int, const std::string&) { NOT_BUILT_YET(); }
void PLControlLayer::updatePlayerHud(float) { NOT_BUILT_YET(); }
void PLControlLayer::openStoragePanel(int, bool) { NOT_BUILT_YET(); }
void PLControlLayer::showLikeNotificationSprite(float) { NOT_BUILT_YET(); }
void PLControlLayer::openStorageFullPanel(int) { NOT_BUILT_YET(); }
