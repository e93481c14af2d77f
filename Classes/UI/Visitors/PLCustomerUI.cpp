/*
 * Walks a customer along the road in two legs, from FAR_END to CROSSING and on to BOARD. The
 * constructor with an order places him, builds his figure and starts the first leg, whose last
 * action starts the second. Each leg's duration follows from the distance and the avatar's speed.
 */
#include "PLCustomerUI.h"

#include "PLCustomerAnimationUI.h"
#include "Settings.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

#include <cmath>

namespace {

constexpr GridPoint CROSSING{33, 14}, BOARD{19, 14}, FAR_END{34, 83};
constexpr int FIGURE = 101;                           // tag
constexpr const char* WALKS = "2";

float speedOf(pl_kCustomerAvatarType avatar) {        // points a second
    switch (avatar) {
    case kCustomerAvatar0: case kCustomerAvatar1: return 300;
    case kCustomerAvatar2: case kCustomerAvatar3: return 240;
    // Reached by avatar numbers outside the enum, which an order read from a map can carry.
    default: return 10;
    }
}

}

PLCustomerUI::PLCustomerUI() : holder_(Sprite::create("animal_icon_n.png")) {
    if (!holder_) return;
    holder_->setAnchorPoint({0.5f, 0});
    addChild(holder_);
}

PLCustomerUI::PLCustomerUI(PLCustomerOrderModel* order, Point)
    : order_(order), chowk_(Settings::getPositionAt(CROSSING)), shop_(Settings::getPositionAt(BOARD)),
      start_(Settings::getPositionAt(FAR_END)) {
    // Must come before the walk starts, because the duration is measured from the current
    // position. The order must not be null here, as startCCBAnimation reads its avatar.
    setPosition(start_);
    setTouchEnabled(true);
    startCCBAnimation();
    setAnimationState(WALKS);
    moveToChowkPos();
}

PLCustomerUI::~PLCustomerUI() = default;

void PLCustomerUI::setParentNode(Node* node) {
    carrier_ = node;
    if (carrier_) carrier_->setZOrder(Settings::getDrawOrder(BOARD));
}

void PLCustomerUI::startCCBAnimation() {
    holder_ = Sprite::create();
    addChild(holder_);
    // Without a layout for the avatar the holder stays empty; setAnimationState then finds no
    // figure and the walk goes on regardless.
    if (PLCustomerAnimationUI* figure = PLCustomerAnimationUI::getInstance(order_->getAvatarType())) holder_->addChild(figure, 0, FIGURE);
}

void PLCustomerUI::setAnimationState(const std::string& name) {
    if (auto* figure = holder_ ? holder_->getChildByTag<PLCustomerAnimationUI>(FIGURE) : nullptr) figure->changeState(name);
}

float PLCustomerUI::calculateRequiredTime(pl_kCustomerAvatarType avatar, Point target) const {
    // For avatar 0 a target 300 across and 400 up is 500 points away and takes 500 / 300, about
    // 1.67 seconds.
    return std::hypot(target.x - getPosition().x, target.y - getPosition().y) / speedOf(avatar);
}

Action* PLCustomerUI::walk(Point to) const {
    return Act::moveTo(calculateRequiredTime(order_ ? order_->getAvatarType() : kCustomerAvatar0, to), to);
}
void PLCustomerUI::moveToTargetPos(Point point) { runAction(walk(point)); }
// The second leg is built only on arrival. Built together with the first, it would be timed from
// the starting point instead of the crossing.
void PLCustomerUI::moveToChowkPos() { runAction(Act::sequence({walk(chowk_), Act::call(BIND(this, moveToShopPos))})); }
void PLCustomerUI::moveToShopPos() { runAction(Act::sequence({walk(shop_), Act::call(BIND(this, onReachedToShopPos))})); }
