// The HUD on a neighbour's farm, and the social panel.
#include "PLControlLayer.h"

#include "engine/NotBuiltYet.h"

void PLControlLayer::switchToNeighborLayout() { NOT_BUILT_YET(); }
void PLControlLayer::switchToHomeLayout() { NOT_BUILT_YET(); }
void PLControlLayer::showShopOrHomeButton() { NOT_BUILT_YET(); }
void PLControlLayer::setSelectedFollowButton(bool, bool) { NOT_BUILT_YET(); }
void PLControlLayer::setFacebookIcon(const std::string&) { NOT_BUILT_YET(); }
void PLControlLayer::updateImageTextureForId(const std::string&, const std::string&, Texture*) { NOT_BUILT_YET(); }
void PLControlLayer::setNeighborLiked(bool) { NOT_BUILT_YET(); }
void PLControlLayer::hideFollowButton() { NOT_BUILT_YET(); }
void PLControlLayer::showLikeNotificationSprite(float) { NOT_BUILT_YET(); }
void PLControlLayer::showSocialUnreadMessageCount() { NOT_BUILT_YET(); }
void PLControlLayer::closeSocialUiIfOpen() { NOT_BUILT_YET(); }
void PLControlLayer::socialClicked() { NOT_BUILT_YET(); }
void PLControlLayer::homeButtonPressed() { NOT_BUILT_YET(); }
void PLControlLayer::likeNeighborPressed() { NOT_BUILT_YET(); }
void PLControlLayer::followNeighborPressed() { NOT_BUILT_YET(); }
void PLControlLayer::completedAnimationSequenceNamed(const char*) {}
