/*
 * Covers the screen with a turning mark, a text or both while something is being waited for. show
 * is the full path: show1 puts the parts into their basic state, startAnimation sets the mark
 * turning, and waitForOutside tells the base class that a wait has begun. showWithStatus and
 * updateStatus change what is seen but start no turning themselves. dismiss stops the timer and
 * takes the view away.
 */
#include "WTIndicatorView.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/ColorLayer.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Sprite.h"
#include "engine/TouchDispatcher.h"

LAYOUT_CLASS(WTIndicatorView);

WTIndicatorView* WTIndicatorView::create() { return createObject<WTIndicatorView>(); }

WTIndicatorView* WTIndicatorView::getInstance() {
    auto* view = LayoutReader().read<WTIndicatorView>("WTIndicatorView.ccbi");
    if (view) for (const Ref<Node>& child : view->getChildren()) PLUtil::exactFitResolution(child);
    return view;
}

WTIndicatorView::WTIndicatorView() = default;
WTIndicatorView::~WTIndicatorView() = default;

bool WTIndicatorView::init() {
    setVisible(false);
    setTouchEnabled(true);
    return PLBasePopUp::init();
}

// At -150 it is asked before the loading scene's report dialog (-144) and the spinner dialog
// (-142), but after an ordinary WTDialogView (-152).
void WTIndicatorView::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, -150, true); }

bool WTIndicatorView::assignMember(Object* target, const char* name, Node* node) {
    // The names in quotes are those of the layout, and two of them differ from their members, so
    // renaming a member must leave its string alone.
    return bindMembers(this, target, name, node, {{"indicator_", indicator_}, {"indicator_bg_", indicatorBackground_},
        {"alert_bg_", alertBackground_}, {"status_", status_}, {"colorLayer_", colorLayer_}});
}

void WTIndicatorView::show1(bool withAlert) {
    const Size window = Director::shared()->getWindowSize();
    // Back to the centre, because updateStatus may have moved the mark.
    setIndicatorPosition({window.width / 2, window.height / 2});
    indicator_->setVisible(true);
    indicatorBackground_->setVisible(true);
    status_->setVisible(false);
    alertBackground_->setVisible(withAlert);
    setVisible(true);
}

void WTIndicatorView::show(bool withAlert) {
    show1(withAlert);
    startAnimation();
    waitForOutside(true);
}

void WTIndicatorView::showWaiting(bool waits) {
    // Only the end of the wait matters here; true changes nothing.
    if (!waits) dismiss();
}

void WTIndicatorView::startAnimation() {
    // Clears an earlier timer first, so that a repeated call does not leave two of them turning
    // the mark.
    unscheduleAllSelectors();
    rotateIndicator();
    // One full turn takes one second, the same as the interval, so the turns follow each other
    // without a gap.
    schedule(BIND(this, rotateIndicator), 1);
}

void WTIndicatorView::rotateIndicator() { indicator_->runAction(Act::rotateBy(1, 360)); }

// A text stands in place of the mark.
void WTIndicatorView::showWithStatus(const std::string& text, bool) {
    // Resets everything first; the lines below then show either the text with its background or,
    // for an empty text, the mark.
    show1(false);
    const bool hasText = !text.empty();
    status_->setString(text);
    status_->setVisible(hasText);
    indicator_->setVisible(!hasText);
    indicatorBackground_->setVisible(!hasText);
    alertBackground_->setVisible(hasText);
}

// A text stands below the mark.
void WTIndicatorView::updateStatus(const std::string& text) {
    const Size window = Director::shared()->getWindowSize();
    const bool hasText = !text.empty();
    status_->setString(text);
    status_->setVisible(hasText);
    alertBackground_->setVisible(hasText);
    // With a text the mark moves 50 up to make room, and an empty text brings it back to the
    // centre. Whether the mark itself is visible is not changed here.
    setIndicatorPosition({window.width / 2, window.height / 2 + (hasText ? 50.0f : 0.0f)});
    setVisible(true);
}

void WTIndicatorView::setIndicatorPosition(Point position) {
    indicatorBackground_->setPosition(position);
    indicator_->setPosition(position);
}

void WTIndicatorView::dismiss() {
    // Stops the timer before the removal, which may release the last reference to the view.
    unscheduleAllSelectors();
    removeFromParent();
}
