/*
 * Builds a newspaper row from a layout file and fills it with one advertisement. While getInstance
 * reads the layout, assignMember binds the child nodes and resolveMenu the button's tap. Then
 * updateCell writes into those nodes, so it needs a cell that came from getInstance. It also keeps
 * the index and link that onClickAdd later hands to InMobiManager.
 */
#include "PLNativeAdCell.h"

#include "InMobiManager.h"
#include "PLBasePopUp.h"
#include "PLCustomClassLoader.h"
#include "PLPageTouch.h"
#include "PLURLSprite.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLNativeAdCell);

namespace {

constexpr Size ICON{75, 75};
constexpr int STARS = 5, SMALLEST = 14, TITLE = 28, ACTION = 26;

}

PLNativeAdCell* PLNativeAdCell::create() { return createObject<PLNativeAdCell>(); }
PLNativeAdCell::PLNativeAdCell() = default;
PLNativeAdCell::~PLNativeAdCell() = default;

PLNativeAdCell* PLNativeAdCell::getInstance() {
    auto* cell = LayoutReader().read<PLNativeAdCell>("PLNativeAdCell.ccbi");
    if (!cell) return nullptr;
    cell->menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);
    cell->menu_->shareFrom(Touch::ROLLS);
    return cell;
}

// The picture and stars are added as new children and replace nothing, so a second call would lay
// them over the first ones.
void PLNativeAdCell::updateCell(int adIndex, WTMap* ad) {
    adIndex_ = adIndex;
    landingLink_ = WTMap::getStringValueForKey(ad, "landing_url", "");
    title_->setString(WTMap::getStringValueForKey(ad, "title", ""));
    PLUtil::adjustLabelFontSize(title_, SMALLEST, TITLE);
    action_->setString(WTMap::getStringValueForKey(ad, "cta", "Install"));
    PLUtil::adjustLabelFontSize(action_, SMALLEST, ACTION);
    showRating(WTMap::getRealValue(ad, "rating", 0));
    const auto* icon = ad->getValueForKey<WTMap>("icon");
    PLURLSprite* picture = PLURLSprite::create(icon ? WTMap::getStringValueForKey(icon, "url", "") : "", ICON);
    picture->setAnchorPoint({0, 0});
    picture->setPosition(iconPlace_->getPosition());
    // The picture becomes a sibling of the placeholder, because the copied position is valid only
    // within the same parent.
    iconPlace_->getParent()->addChild(picture);
}

void PLNativeAdCell::showRating(double rating) {
    for (int i = 0; i < STARS; ++i) {
        // A fraction lights a whole star: a rating of 3.5 is above 0, 1, 2 and 3, which gives four
        // bright stars and one dim.
        Sprite* star = Sprite::create(i < rating ? "nativeAdStar.png" : "nativeAdStarDim.png");
        if (!star) return;
        star->setPosition({static_cast<float>(i) * star->getContentSize().width, 0});
        rating_->addChild(star);
    }
}

void PLNativeAdCell::onClickAdd() { InMobiManager::sharedInstance()->nativeAdHandleClick(adIndex_, landingLink_); }

bool PLNativeAdCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"appTitleLabel", title_}, {"appIconBg", iconPlace_}, {"appIcon", icon_}, {"ratingNode", rating_}, {"actionLabel", action_},
        {"actionButtonBg", button_}, {"actionButtonMenu", menu_}});
}

MenuHandler PLNativeAdCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"actionButtonClicked:", deliberate(BIND(this, onClickAdd))}});
}
