/*
 * Builds the speaking racoon from his layout and keeps his text current, placed and readable.
 * getInstance gives him a default place and size, which callers can then override by grid cell or
 * point. Turning him also turns the label, and getSpeechOnScreen reports where the text has ended
 * up.
 */
#include "PLTutorialRacoon.h"

#include "PLCustomClassLoader.h"
#include "Settings.h"

#include <algorithm>
#include <cmath>

LAYOUT_CLASS(PLTutorialRacoon);

PLTutorialRacoon* PLTutorialRacoon::create() { return createObject<PLTutorialRacoon>(); }

PLTutorialRacoon* PLTutorialRacoon::getInstance(const std::string& message) {
    auto* racoon = LayoutReader().read<PLTutorialRacoon>("PLTutorialRacoon.ccbi");
    if (!racoon) return nullptr;
    racoon->desclbl_->setFontName("Arial Rounded MT Bold.ttf");
    racoon->desclbl_->setFontSize(29);
    racoon->updateRacoonMessage(message);
    racoon->setPosition({2400, 1500});
    racoon->setScale(0.6f);
    return racoon;
}

void PLTutorialRacoon::updateRacoonMessage(const std::string& message) { desclbl_->setString(message); }

// Converts two opposite corners of the label. A turned label can swap them, hence the minimum and
// the absolute difference: corners at x 300 and 100 give a left edge of 100 and a width of 200.
Rect PLTutorialRacoon::getSpeechOnScreen() const {
    const Size size = desclbl_->getContentSize();
    const Point a = desclbl_->convertToWorldSpace({0, 0}), b = desclbl_->convertToWorldSpace({size.width, size.height});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

void PLTutorialRacoon::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

void PLTutorialRacoon::setRotationY(float angle) {
    constexpr float BESIDE_ANCHOR = 18;               // the text's middle lies left of its anchor, and right of it when turned
    Layer::setRotationY(angle);
    // The label inherits the layer's turn, so a second half turn of its own cancels the mirroring.
    desclbl_->setRotationY(angle);
    desclbl_->setPositionX(desclbl_->getPositionX() - BESIDE_ANCHOR);
}

bool PLTutorialRacoon::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"desclbl_", desclbl_}});
}
