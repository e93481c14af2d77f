// Place, look and spaces of a node; what concerns its tree stands in NodeTree.cpp.
#include "engine/Node.h"

#include "engine/Frames.h"
#include "engine/Touch.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

}

Node* Node::create() { return createObject<Node>(); }

Node::Node() = default;

void Node::setPosition(Point position) {
    if (position == position_) return;
    position_ = position;
    invalidateTransform();
}

void Node::setScale(float scale) {
    if (scale == scaleX_ && scale == scaleY_) return;
    scaleX_ = scaleY_ = scale;
    invalidateTransform();
}

void Node::setScaleX(float scale) {
    if (scale == scaleX_) return;
    scaleX_ = scale;
    invalidateTransform();
}

void Node::setScaleY(float scale) {
    if (scale == scaleY_) return;
    scaleY_ = scale;
    invalidateTransform();
}

void Node::setRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    invalidateTransform();
}

void Node::setRotationY(float degrees) {
    if (degrees == rotationY_) return;
    rotationY_ = degrees;
    invalidateTransform();
}

void Node::setAnchorPoint(Point anchor) {
    if (anchor == anchor_) return;
    anchor_ = anchor;
    invalidateTransform();
}

void Node::setIgnoreAnchor(bool ignore) {
    if (ignore == ignoreAnchor_) return;
    ignoreAnchor_ = ignore;
    invalidateTransform();
}

void Node::setContentSize(Size size) {
    if (size == size_) return;
    size_ = size;
    invalidateTransform();
}

// Maps only the rectangle from the origin to size_; children that stand out beyond it do not
// count.
Rect Node::getBoundingBox() const { return nodeToParent().apply(Rect({}, size_)); }

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->parent_) if (!node->visible_) return false;
    return true;
}

// Who hides it and shows it again at once has only looked whether it is due.
void Node::setVisible(bool visible) {
    if (visible == visible_) return;
    visible_ = visible;
    if (!visible) hiddenIn_ = Frames::next();
    else if (hiddenIn_ != Frames::next()) setNew();
}

// 0 is never above a frame number, so wasShownIn then passes this node for whatever frame is
// asked.
void Node::setNew(bool isNew) { newIn_ = isNew ? Frames::next() : 0; }

// With newIn_ at 8, frame 7 gives false and frame 8 true. One newer ancestor is enough for false,
// as the node came into sight with it.
bool Node::wasShownIn(unsigned frame) const {
    for (const Node* node = this; node; node = node->parent_) if (node->newIn_ > frame) return false;
    return true;
}

// Clamped before the cast: 300 becomes 255, where the bare cast would wrap to 44.
void Node::setOpacity(int opacity) { opacity_ = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255)); }

float Node::getDisplayedOpacity() const {
    float opacity = static_cast<float>(opacity_) / 255;
    // alone_ ends the climb before the parent is read. An ancestor without the cascade flag is
    // skipped, but those above it still count. An own 51 below a cascading 102 gives 0.2 * 0.4 =
    // 0.08.
    for (const Node* node = this; !node->alone_ && (node = node->parent_);)
        if (node->cascadeOpacity_) opacity *= static_cast<float>(node->opacity_) / 255;
    return opacity;
}

Transform Node::nodeToParent() const {
    if (!localDirty_) return local_;
    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
        cosine = std::cos(radians(rotation_));
        sine = std::sin(radians(rotation_));
    }
    const float scaleX = rotationY_ == 0 ? scaleX_ : scaleX_ * std::cos(radians(rotationY_));
    local_ = {cosine * scaleX, -sine * scaleX, sine * scaleY_, cosine * scaleY_, 0, 0};
    const Point anchor = getAnchorPointInPoints();
    // Chosen so that the anchor lands on position_. At position (100, 50), size 40 x 20, anchor
    // (0.5, 0.5) and scale 2, the anchor point (20, 10) maps to (40, 20) and the origin becomes
    // (60, 30); with ignoreAnchor_ it is (80, 40). The translation must still be 0 here, or it
    // would count too.
    Point origin = position_ - local_.apply(anchor);
    if (ignoreAnchor_) origin = origin + anchor;
    local_.tx = origin.x;
    local_.ty = origin.y;
    localDirty_ = false;
    return local_;
}

Transform Node::nodeToWorld() const {
    if (!worldDirty_) return world_;
    // Climbs only to the first clean ancestor, which returns its world_ at once. alone_ makes this
    // node the root.
    world_ = parent_ && !alone_ ? parent_->nodeToWorld() * nodeToParent() : nodeToParent();
    worldDirty_ = false;
    return world_;
}

void Node::invalidateTransform() {
    // Set apart from setWorldDirty, which returns early when the world place is dirty already,
    // though nodeToParent alone may have made local_ clean since.
    localDirty_ = true;
    setWorldDirty();
}

// Below a dirty node all are dirty, for working out a node's place works out those of its ancestors first.
void Node::setWorldDirty() {
    if (worldDirty_) return;
    worldDirty_ = true;
    if (children_) for (Node* child : *children_) child->setWorldDirty();
}

Point Node::convertTouchToNodeSpace(const Touch* touch) const { return convertToNodeSpace(touch->getLocation()); }

Point Node::convertTouchToNodeSpaceAR(const Touch* touch) const { return convertToNodeSpaceAR(touch->getLocation()); }

bool Node::isTouchMuted() const { return touchMuted_ || (parent_ && parent_->isTouchMuted()); }

bool Node::isTouchable(Point world) const {
    // The node's own clipsAt is left out, for it speaks of its children's points.
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_ || node->touchMuted_ || (node != this && node->clipsAt(world))) return false;
    return true;
}
