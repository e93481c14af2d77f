/*
 * Shows the racoon's speech and turns a tap into the end of the current tutorial step. The layout
 * supplies the label and the figure through assignMember, and getInstance then fills them. Touches
 * are counted in ccTouchBegan and counted out in ccTouchEnded, which also serves cancelled ones;
 * the last finger to lift leads to callSetDone.
 */
#include "PLTutorialMessageLayer.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

#include <utility>

LAYOUT_CLASS(PLTutorialMessageLayer);

PLTutorialMessageLayer* PLTutorialMessageLayer::create() { return createObject<PLTutorialMessageLayer>(); }

// Gives null when the layout cannot be read. A value of 0 leaves the text as it stands, so a zero
// cannot be filled in.
PLTutorialMessageLayer* PLTutorialMessageLayer::getInstance(const std::string& text, int value) {
    auto* layer = LayoutReader().read<PLTutorialMessageLayer>("PLTutorialMessageLayer.ccbi");
    if (!layer) return nullptr;
    layer->desclbl_->setFontName("Arial Rounded MT Bold.ttf");
    layer->desclbl_->setString(value ? WTLocaleManager::fill(text, {value}) : text);
    PLUtil::exactFitResolution(layer->racoon_);
    layer->setTouchEnabled(true);
    return layer;
}

void PLTutorialMessageLayer::standAtUpperEdge() {
    racoon_->setAnchorPoint({0.5f, 1});
    racoon_->setPositionY(Director::shared()->getWindowSize().height);
}

void PLTutorialMessageLayer::callSetDone() {
    // Further calls do nothing once a step is being completed; only the truck introduction below
    // opens the layer for another tap.
    if (std::exchange(done_, true)) return;
    PLTutorialManager* tutorial = game()->getTutorialManager();
    const auto step = static_cast<kTutorialStep>(game()->getUser()->getTutorialStep());
    if (step != kStepTruckIntro) {
        tutorial->setDone(step);
        return;
    }
    // The racoon goes on speaking: the layer stays for the next step
    done_ = false;
    desclbl_->setString(text("TUTORIAL_ORDER_BOARD_INFO_NOTE"));
    game()->getUser()->updateTutorialStep(kStepOrderBoardIntro);
    tutorial->embedTutorialBit(kStepTruckIntro);
}

void PLTutorialMessageLayer::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, true); }

bool PLTutorialMessageLayer::ccTouchBegan(Touch* touch, Event*) {
    ++fingersDown_;
    meant_ = meant_ || !touch->isHasty();
    return true;
}

void PLTutorialMessageLayer::ccTouchEnded(Touch* touch, Event*) {
    // The order of the tests matters: meant_ is cleared only when the last finger lifts. With a
    // hasty first finger and a deliberate second, lifting either one first still leaves the tap
    // valid.
    if (--fingersDown_ > 0 || !std::exchange(meant_, false)) return;
    Director::shared()->taps()->pressed(touch, nullptr);             // the layer may go on with another text
    callSetDone();
}

bool PLTutorialMessageLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"desclbl_", desclbl_}, {"racoon_", racoon_}});
}
