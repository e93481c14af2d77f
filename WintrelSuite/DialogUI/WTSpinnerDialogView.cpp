/*
 * Lets the player choose a count in growing steps and reports it together with the pressed button.
 * updateDialog has to run before showDialog, since it sets the texts, the limit, the starting
 * count of 1 and the button tags. Plus and minus then move count_ along LADDER, and finish hands
 * the count to the delegate before the view shrinks and removes itself.
 */
#include "WTSpinnerDialogView.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <iterator>

// Must stay sorted in ascending order, because minusButtonPressed searches it with lower_bound.
static constexpr int LADDER[] = {1, 5, 10, 25, 50, 100, 250, 500, 1000};

LAYOUT_CLASS(WTSpinnerDialogView);

WTSpinnerDialogView* WTSpinnerDialogView::create() { return createObject<WTSpinnerDialogView>(); }

WTSpinnerDialogView* WTSpinnerDialogView::getInstance() {
    auto* view = LayoutReader().read<WTSpinnerDialogView>("WTSpinnerDialogView.ccbi");
    if (view) for (const Ref<Node>& child : view->getChildren()) PLUtil::exactFitResolution(child);
    return view;
}

WTSpinnerDialogView::WTSpinnerDialogView() = default;
WTSpinnerDialogView::~WTSpinnerDialogView() = default;

bool WTSpinnerDialogView::init() {
    setVisible(false);
    setTouchEnabled(true);
    return Layer::init();
}

void WTSpinnerDialogView::registerWithTouchDispatcher() {
    // Both menus come one step before the view, which accepts every touch and would otherwise keep
    // them from the buttons.
    Director::shared()->touches()->add(this, -142, true);
    if (bottomMenu_) bottomMenu_->setTouchPriority(-143);
    if (spinnerMenu_) spinnerMenu_->setTouchPriority(-143);
}

bool WTSpinnerDialogView::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"bottomMenu_", bottomMenu_}, {"spinnerMenu_", spinnerMenu_}, {"leftButtonLabel_", leftButtonLabel_},
            {"rightButtonLabel_", rightButtonLabel_}, {"countLable_", countLable_}, {"messageLable_", messageLable_},
            {"messageTitle_", messageTitle_}, {"leftButton_", leftButton_}, {"rightButton_", rightButton_}, {"minusButton_", minusButton_},
            {"plusButton_", plusButton_}});
}

MenuHandler WTSpinnerDialogView::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"leftButtonPressed", BIND(this, leftButtonPressed)}, {"rightButtonPressed", BIND(this, rightButtonPressed)},
            {"minusButtonPressed", BIND(this, minusButtonPressed)}, {"plusButtonPressed", BIND(this, plusButtonPressed)}});
}

void WTSpinnerDialogView::showCount() { countLable_->setString(std::to_string(count_)); }

void WTSpinnerDialogView::updateDialog(
    const std::string& title, const std::string& message, const std::string& left, const std::string& right, int limit) {
    // limit_ starts at 1000, the last rung, so a larger limit has no effect.
    limit_ = std::min(limit_, limit);
    count_ = 1;
    minusButton_->setEnabled(false);
    if (limit == 1) plusButton_->setEnabled(false);
    showCount();
    messageTitle_->setString(title);
    messageLable_->setString(message);
    leftButtonLabel_->setString(left);
    rightButtonLabel_->setString(right);
    leftButton_->setTag(0);
    rightButton_->setTag(1);
}

void WTSpinnerDialogView::plusButtonPressed() {
    const auto* rung = std::ranges::find(LADDER, count_);
    // Moves to the next rung, if there is one. A count that is not on the ladder is left as it is.
    if (rung != std::end(LADDER) && rung + 1 != std::end(LADDER)) count_ = rung[1];
    minusButton_->setEnabled(count_ > 1);
    if (count_ >= LADDER[std::size(LADDER) - 1] || count_ >= limit_) {
        // The step may have passed the limit. With a limit of 30 the counts are 1, 5, 10, 25 and
        // then 30 instead of 50, where plus is switched off.
        count_ = std::min(count_, limit_);
        plusButton_->setEnabled(false);
    }
    showCount();
}

void WTSpinnerDialogView::minusButtonPressed() {
    // Finds the first rung not below the count, so the one before it is always a real step down. A
    // capped 30 finds 50 and goes back to 25, and 25 finds itself and goes to 10.
    const auto* rung = std::ranges::lower_bound(LADDER, count_);
    count_ = rung == std::begin(LADDER) ? 1 : rung[-1];
    if (count_ == 1) minusButton_->setEnabled(false);
    plusButton_->setEnabled(true);
    showCount();
}

void WTSpinnerDialogView::finish(const MenuItem* button) {
    // The delegate may release the view in its answer, yet hideDialog still has to run on it.
    const Ref<WTSpinnerDialogView> self(this);
    if (delegate_) delegate_->clickButtonAtIndex(button->getTag(), count_, this);
    hideDialog();
}

void WTSpinnerDialogView::showDialog() {
    setScale(0);
    setVisible(true);
    runAction(Act::scaleTo(0.2f, 1));
}

void WTSpinnerDialogView::hideDialog() {
    // The view stays on screen for another 0.1 s while it shrinks. Without a delegate, a second
    // press in that time is not reported again.
    delegate_ = nullptr;
    // removeDialog must come last in the sequence, or the view would vanish before the shrinking
    // is seen.
    runAction(Act::sequence({Act::scaleTo(0.1f, 0), Act::call(BIND(this, removeDialog))}));
}

void WTSpinnerDialogView::removeDialog() {
    setVisible(false);
    removeFromParent();
}
