/*
 * Fills a table cell with one message's sender and text, and opens the full message when it is
 * tapped. The layout reader binds the labels and handlers by name, so getInstance can style the
 * labels once the read has returned. updateCell keeps the message that detailClicked later hands
 * to the detail page.
 */
#include "PLMessageCell.h"

#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLMessageDetailUI.h"
#include "PLMessageModel.h"
#include "WTLog.h"
#include "engine/Label.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLMessageCell);

static constexpr int DETAIL_Z = 1000;

PLMessageCell* PLMessageCell::create() { return createObject<PLMessageCell>(); }
PLMessageCell::PLMessageCell() = default;
PLMessageCell::~PLMessageCell() = default;

PLMessageCell* PLMessageCell::getInstance() {
    auto* cell = LayoutReader().read<PLMessageCell>("PLMessageCell.ccbi");
    if (cell) for (Label* label : {cell->text_.get(), cell->from_.get()}) label->setFontName("Arial Rounded MT Bold.ttf");
    return cell;
}

// The message must not be null. A recycled cell drops its former message here, so a tap opens the
// one now shown.
void PLMessageCell::updateCell(PLMessageModel* message) {
    message_ = message;
    from_->setString(message->getFromName());
    text_->setString(message->getMessageText());
}

void PLMessageCell::detailClicked() {
    PLMainController* controller = PLMainController::getMainController();
    // This has to be asked before getInstance, which itself marks a page as open.
    if (!message_ || !controller || !PLMessageDetailUI::canShowMessageDetail()) return;
    PLMessageDetailUI* detail = PLMessageDetailUI::getInstance();
    if (!detail) return;
    controller->getMainScene()->addChild(detail, DETAIL_Z);
    detail->updateDetail(message_);
}

void PLMessageCell::replyClicked() { WTLog::log("\n LOG: a message is answered from its detail page"); }

bool PLMessageCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"backgroundImg", background_}, {"message_detail", text_}, {"fromName", from_}});
}

MenuHandler PLMessageCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"detailClicked:", BIND(this, detailClicked)}, {"replyClicked:", BIND(this, replyClicked)}});
}
