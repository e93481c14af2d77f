/*
 * Shows a modal message and passes the pressed button on to a delegate. getInstance reads the view
 * from its layout, setTitle fills it and decides between one and two buttons, and showDialog makes
 * it visible. A press goes through tellDelegate first, and only then is the view hidden or
 * replaced. The loading_ flag turns the same view into the report dialog of the loading scene,
 * with another touch priority and other actions behind the left and right buttons.
 */
#include "WTDialogView.h"

#include "PLCustomClassLoader.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLRateUsManager.h"
#include "PLRecoverGamePopUp.h"
#include "PLUtil.h"
#include "WTDialogDelegate.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <tuple>

LAYOUT_CLASS(WTDialogView);

WTDialogView* WTDialogView::create() { return createObject<WTDialogView>(); }

WTDialogView* WTDialogView::getInstance(bool loading) {
    auto* view = LayoutReader().read<WTDialogView>("WTDialogView.ccbi");
    // Null goes on to the caller when the layout cannot be read, so the result needs a test before
    // use.
    if (!view) return nullptr;
    view->loading_ = loading;
    PLUtil::exactFitResolution(view->alertBox_);
    return view;
}

WTDialogView::WTDialogView() = default;
WTDialogView::~WTDialogView() = default;

bool WTDialogView::init() {
    setVisible(false);
    setTouchEnabled(true);
    return PLBasePopUp::init();
}

// It lies over all popups and alerts, and is asked before their buttons. On the loading scene what says "wait" lies over it.
void WTDialogView::registerWithTouchDispatcher() {
    const int priority = loading_ ? -144 : -152;
    Director::shared()->touches()->add(this, priority, true);
    // The menu is registered one step before the view (-153 or -145). The view accepts every touch
    // in ccTouchBegan, so it has to come after its own buttons.
    if (bottomMenu_) bottomMenu_->setTouchPriority(priority - 1);
}

bool WTDialogView::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"title_", title_}, {"message_", message_}, {"bottomMenu_", bottomMenu_}, {"alertBox_", alertBox_},
            {"leftButtonLabel_", leftButtonLabel_}, {"centerButtonLabel_", centerButtonLabel_}, {"rightButtonLabel_", rightButtonLabel_},
            {"leftButtonImage_", leftButtonImage_}, {"centerButtonImage_", centerButtonImage_}, {"rightButtonImage_", rightButtonImage_}});
}

MenuHandler WTDialogView::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"leftButtonPressed", deliberate(BIND(this, leftButtonPressed))},
            {"centerButtonPressed", deliberate(BIND(this, centerButtonPressed))},
            {"rightButtonPressed", deliberate(BIND(this, rightButtonPressed))}});
}

void WTDialogView::setTitle(const std::string& title, const std::string& message, const std::string& button1, const std::string& button2) {
    const auto show = [](Label* label, const std::string& text) {
        if (!label) return;
        label->setVisible(!text.empty());
        label->setString(text);
    };
    show(title_, title);
    if (!title.empty()) PLUtil::adjustLabelFontSize(title_, 30, 42);
    show(message_, message);
    // Two buttons need two texts. With only one, whichever it is, the centre button takes it: ""
    // and "OK" show a single "OK".
    const bool two = !button1.empty() && !button2.empty();
    show(leftButtonLabel_, two ? button1 : "");
    show(rightButtonLabel_, two ? button2 : "");
    show(centerButtonLabel_, two ? "" : button1.empty() ? button2 : button1);
    // The tag is the index the delegate hears. The centre button shares 0 with the left one, so a
    // single button reports 0 even if its text came in as button2.
    for (const auto& [button, shown, tag] :
        {std::tuple{leftButtonImage_.get(), two, 0}, {rightButtonImage_.get(), two, 1}, {centerButtonImage_.get(), !two, 0}}) {
        if (!button) continue;
        button->setVisible(shown);
        button->setTag(tag);
    }
}

void WTDialogView::showDialog() {
    Director::shared()->taps()->opens();
    setScale(0);
    setVisible(true);
    runAction(Act::scaleTo(0.1f, 1));
}

void WTDialogView::hideDialog() {
    // Cleared before the removal, so the owner hears nothing more from this view.
    delegate_ = nullptr;
    removeDialog();
}

void WTDialogView::removeDialog() {
    setVisible(false);
    removeFromParent();
}

bool WTDialogView::isOpen() {
    const Scene* scene = Director::shared()->getRunningScene();
    // Only direct children of the running scene are looked at, and a dialog that was created but
    // not yet shown does not count.
    return scene && std::ranges::any_of(scene->getChildren(),
                        [](const Ref<Node>& child) { return child->isVisible() && dynamic_cast<const WTDialogView*>(child.get()); });
}

// Buttons. The owner may let go of the view in its answer.

void WTDialogView::tellDelegate(const MenuItem* button) {
    if (delegate_) delegate_->clickButtonAtIndex(button ? button->getTag() : 0, this);
}

void WTDialogView::leftButtonPressed() {
    // Keeps the view alive to the end of the method; without it the members read after
    // tellDelegate could already be gone.
    const Ref<WTDialogView> self(this);
    tellDelegate(leftButtonImage_);
    // The view passes itself along for the mail's outcome, which emailSendSuccessfully and
    // emailSendFailed hand back to the same manager.
    if (loading_) PLGameState::sharedGameState(true)->getRateUsManager()->sendReportIssueEmail(this);
}

void WTDialogView::centerButtonPressed() {
    const Ref<WTDialogView> self(this);
    tellDelegate(centerButtonImage_);
    hideDialog();
}

void WTDialogView::rightButtonPressed() {
    const Ref<WTDialogView> self(this);
    tellDelegate(rightButtonImage_);
    // An ordinary dialog ends here. On the loading scene the loader takes its current popup away
    // before it gets the recovery one, and self still holds this view meanwhile.
    if (!loading_) return hideDialog();
    PLGameLoader* loader = PLGameLoader::sharedPLGameLoader();
    loader->removePopUp(false);
    loader->addPopUp(PLRecoverGamePopUp::getInstance(true), false);
}

// Success passes true for both arguments; a failure passes on the showMessage it was given.
void WTDialogView::emailSendSuccessfully() { PLGameState::sharedGameState(true)->getRateUsManager()->reportAnswered(true, true); }
void WTDialogView::emailSendFailed(bool showMessage) {
    PLGameState::sharedGameState(true)->getRateUsManager()->reportAnswered(false, showMessage);
}
