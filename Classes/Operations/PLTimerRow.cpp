/*
 * Fills and arranges the timer row for the owners that derive from it. They bind the nodes through
 * assignTimerMember first, since the other methods use them unchecked, and then pass in time,
 * price and progress.
 */
#include "PLTimerRow.h"

#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutBinding.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"


namespace {

constexpr Color3 BROWN{102, 53, 0};

}

PLTimerRow::PLTimerRow() = default;
PLTimerRow::~PLTimerRow() = default;

// Both must be visible: shouldHideTimerComponents hides the menu alone, and the owner may hide the
// whole row.
bool PLTimerRow::isSpeedUpOptionAvailable() const { return speedUpTimerBg_->isVisible() && speedUpMenu_->isVisible(); }

bool PLTimerRow::covers(const Node* node, const Touch* touch) {
    return node->isShown() && Rect({}, node->getContentSize()).contains(node->convertTouchToNodeSpace(touch));
}

void PLTimerRow::showRemainingTime(std::int64_t remaining, int price) {
    const std::string text = PLUtil::getFormattedTime(remaining);
    // A time that formats to nothing would leave the label blank, so it reads "0 Sec".
    speedUpRemainingTimeLabel_->setString(text.empty() ? "0 Sec" : text);
    showPrice(price);
}

void PLTimerRow::updateProgressBar(float percent) {
    PLUtil::fillPiecedBar(speedUpGrowbarStart_, speedUpGrowbarMid_, speedUpGrowbarEnd_, percent);
}

void PLTimerRow::shouldHideTimerComponents(bool hide) {
    for (Node* part : {static_cast<Node*>(speedUpMenu_), static_cast<Node*>(speedUpTimerIcon_), static_cast<Node*>(speedUpPriceIcon_),
                       static_cast<Node*>(speedUpPriceLabel_), static_cast<Node*>(speedUpRemainingTimeLabel_)}) part->setVisible(!hide);
    // Kept from the first call, before anything shrinks. A height of 100 goes to 70 and back to
    // 100; taking the current height each time would make 49 of it on a second hiding.
    if (fullHeight_ <= 0) fullHeight_ = speedUpTimerBGImg_->getContentSize().height;
    speedUpTimerBGImg_->setContentSize({speedUpTimerBGImg_->getContentSize().width, fullHeight_ * (hide ? 0.7f : 1)});
    speedUpTimerBGImg_->setPosition({0, hide ? 55.0f : 0.0f});
    speedUpButtonTextLabel_->setFontSize(hide ? 26 : 36);
    PLUtil::colorLetters(speedUpButtonTextLabel_, hide ? BROWN : WHITE);      // on the bubble, or on the button
    speedUpButtonTextLabel_->setPosition(hide ? Point{300, 88} : Point{183, 48});
    // The state's own point lies right of the bar's middle, whatever its length.
    const Rect bar = speedUpGrowbarBg_->getBoundingBox();
    // Read after the font size and position are set, as both change the result. If the label's
    // point lies 60 right of the bar's middle and the text is 120 wide, the anchor becomes 0.5 +
    // 60 / 120 = 1: the text ends at its point and its middle falls on the bar's. An empty text
    // has no width to divide by and keeps 0.5.
    const float width = speedUpButtonTextLabel_->getContentSize().width,
                aside = speedUpButtonTextLabel_->getPositionX() - (bar.minX() + bar.maxX()) / 2;
    speedUpButtonTextLabel_->setAnchorPoint({hide && width > 0 ? 0.5f + aside / width : 0.5f, 0.5f});
}

bool PLTimerRow::assignTimerMember(const Object* self, const Object* target, const char* name, Node* node) {
    return bindMembers(self, target, name, node, {
        {"speedUpMenu", speedUpMenu_}, {"speedUpButton", speedUpButton_}, {"speedUpTimerBg", speedUpTimerBg_},
        {"speedUpTimerIcon", speedUpTimerIcon_}, {"speedUpPriceIcon", speedUpPriceIcon_}, {"speedUpItemImage", speedUpItemImage_},
        {"speedUpGrowbarBg", speedUpGrowbarBg_}, {"speedUpGrowbarStart", speedUpGrowbarStart_}, {"speedUpGrowbarMid", speedUpGrowbarMid_},
        {"speedUpGrowbarEnd", speedUpGrowbarEnd_}, {"speedUpTimerBGImg", speedUpTimerBGImg_},
        {"speedUpTimerTransparentBg", speedUpTimerTransparentBg_}, {"speedUpPriceLabel", speedUpPriceLabel_},
        {"speedUpTitleLabel", speedUpTitleLabel_}, {"speedUpButtonTextLabel", speedUpButtonTextLabel_},
        {"speedUpRemainingTimeLabel", speedUpRemainingTimeLabel_}});
}
