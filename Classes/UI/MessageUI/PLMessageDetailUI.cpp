/*
 * Shows one message over the list and takes a reply to it. getInstance builds the page and marks
 * it as the open one, and updateDetail then supplies the message and, the first time, the reply
 * field. Sending passes the text to the message controller and closes the page if that succeeds.
 */
#include "PLMessageDetailUI.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMessageController.h"
#include "PLMessageModel.h"
#include "PLUtil.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/TouchDispatcher.h"

#include <string_view>

LAYOUT_CLASS(PLMessageDetailUI);

namespace {

constexpr int OVER_LIST = -136, REPLY_Z = 10;
constexpr Size REPLY{750, 47};
constexpr Point REPLY_PLACE{465, 380};
constexpr std::size_t LONGEST_REPLY = 99;

// Only marks which page is open and owns nothing. getInstance sets it, and closing or destroying
// that page clears it.
const PLMessageDetailUI* open = nullptr;

}

PLMessageDetailUI* PLMessageDetailUI::create() { return createObject<PLMessageDetailUI>(); }
PLMessageDetailUI::PLMessageDetailUI() = default;

PLMessageDetailUI::~PLMessageDetailUI() {
    // The field holds this page as its delegate and could outlive it if something else still
    // refers to it.
    if (reply_) reply_->setDelegate(nullptr);
    if (open == this) open = nullptr;                 // the farm was left under it
}

PLMessageDetailUI* PLMessageDetailUI::getInstance() {
    auto* detail = LayoutReader().read<PLMessageDetailUI>("PLMessageDetail.ccbi");
    if (!detail) return nullptr;
    open = detail;
    detail->setTouchEnabled(true);
    Node* body = detail->text_->getParent();
    PLUtil::exactFitResolution(body);
    // Menus directly under the body get -137, one before the page's own -136. Otherwise the page,
    // which claims touches while it is shown, would take the taps meant for its buttons.
    for (const Ref<Node>& child : body->getChildren())
        if (auto* menu = dynamic_cast<Menu*>(child.get())) menu->setTouchPriority(OVER_LIST - 1);
    return detail;
}

bool PLMessageDetailUI::canShowMessageDetail() { return !open; }

void PLMessageDetailUI::updateDetail(PLMessageModel* message) {
    message_ = message;
    // A later update keeps the field, and with it what was typed.
    if (!reply_) createReplyField();
    text_->setString(message->getMessageText());
    from_->setString(message->getFromName());
}

// The reply

void PLMessageDetailUI::createReplyField() {
    reply_ = TextField::create("<Your Reply Goes Here ... >", REPLY, Align::Start, "Arial Rounded MT Bold.ttf", 20);
    reply_->setAnchorPoint({0.5f, 0.5f});
    reply_->setContentSize(REPLY);
    reply_->setPosition(REPLY_PLACE);
    reply_->setTextColor({0, 0, 0});
    reply_->setColorSpaceHolder({166, 166, 166});
    reply_->setDelegate(this);
    text_->getParent()->addChild(reply_, REPLY_Z);
}

void PLMessageDetailUI::replyTextFieldSelected() { if (reply_) reply_->attachWithIME(); }

bool PLMessageDetailUI::onTextFieldInsertText(TextField* field, const char* text, int) {
    // A newline closes the keyboard.
    if (std::string_view(text) != "\n") return field->getText().size() > LONGEST_REPLY;
    field->detachWithIME();
    return true;
}

void PLMessageDetailUI::replyButtonClicked() {
    const std::string reply = reply_ ? reply_->getText() : "";
    if (reply.empty()) return WTLog::log("\n LOG: an empty reply is not sent");
    if (game()->getMessageController()->replyMessage(message_, reply)) closeButtonPressed();
}

void PLMessageDetailUI::closeButtonPressed() {
    // Cleared here and not left to the destructor, since another reference may keep the page alive
    // after it has left its parent.
    open = nullptr;
    removeFromParent();
}

// It covers the list.
void PLMessageDetailUI::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, OVER_LIST, true); }
// A claimed touch is swallowed, so the list, at -135, does not get it.
bool PLMessageDetailUI::ccTouchBegan(Touch*, Event*) { return isShown(); }

bool PLMessageDetailUI::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"detailLabel", text_}, {"fromName", from_}});
}

MenuHandler PLMessageDetailUI::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"replyButtonClicked:", BIND(this, replyButtonClicked)},
            {"replyTextFieldSelected:", BIND(this, replyTextFieldSelected)}});
}
