/*
 * Loads the arrow from its layout and plays one of its two animations, pointing or holding down.
 * On the map it is placed by grid cell; elsewhere its picture is scaled to the screen.
 */
#include "PLTutorialArrow.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "Settings.h"

LAYOUT_CLASS(PLTutorialArrow);

PLTutorialArrow* PLTutorialArrow::create() { return createObject<PLTutorialArrow>(); }

PLTutorialArrow* PLTutorialArrow::getInstance() {
    auto* arrow = LayoutReader().read<PLTutorialArrow>("PLTutorialArrow.ccbi");
    if (arrow) arrow->takeAnimationManager();
    return arrow;
}

void PLTutorialArrow::playAnimation(kArrowAnimationType type) {
    AnimationNode::playAnimation(type == kArrowPointing ? "pointing" : type == kArrowHoldDown ? "holdDown" : "");
}

void PLTutorialArrow::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

void PLTutorialArrow::applyResolutionScale() { PLUtil::exactFitResolution(pointingArrowSp_); }
// Undoes applyResolutionScale, which has to happen before the arrow goes back to the map.
void PLTutorialArrow::clearResolutionScale() { pointingArrowSp_->setScale(1); }

float PLTutorialArrow::getReach() const {
    // The swing is added unscaled: a picture 100 high at a scale factor of 0.5 reaches 50 + 16 =
    // 66.
    constexpr float SWING = 16;                       // as far as its layout moves it
    return pointingArrowSp_->getContentSize().height * PLUtil::getScaleFactor() + SWING;
}

bool PLTutorialArrow::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"pointingArrowSp", pointingArrowSp_}});
}
