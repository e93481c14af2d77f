/*
 * Builds two kinds of box from two layouts and turns their buttons into answers. The layout reader
 * binds the parts and handlers first; then the texts are set and the panel is fitted to the
 * screen. Just the message box is cut to the height of its text, while the leave question keeps
 * its layout's size.
 */
#include "PLMessageBox.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"

#include <algorithm>

LAYOUT_CLASS(PLMessageBox);

PLMessageBox* PLMessageBox::create() { return createObject<PLMessageBox>(); }
PLMessageBox::PLMessageBox() = default;
PLMessageBox::~PLMessageBox() = default;

PLMessageBox* PLMessageBox::getInstance(const std::string& message, const std::string& title) {
    auto* box = LayoutReader().read<PLMessageBox>("PLMessageBox.ccbi");
    if (!box) return nullptr;
    box->ribbon_->setVisible(!title.empty());
    box->title_->setString(title);
    box->message_->setString(message);
    box->goOnText_->setString(text("NETWORK_ACTION_OK"));
    // Must follow setString(), since it measures the text.
    box->fitMessage();
    PLUtil::exactFitResolution(box->panel_);
    return box;
}

// Sets the stay button's text as well, which the plain message does without; it touches neither
// ribbon nor title.
PLMessageBox* PLMessageBox::getLeaveQuestion() {
    auto* box = LayoutReader().read<PLMessageBox>("PLLeaveQuestion.ccbi");
    if (!box) return nullptr;
    box->message_->setString(text("LEAVE_GAME_QUESTION"));
    box->stayText_->setString(text("LEAVE_GAME_STAY"));
    box->goOnText_->setString(text("LEAVE_GAME_LEAVE"));
    PLUtil::exactFitResolution(box->panel_);
    return box;
}

// The layout has room for the longest message; a short one gives back what it leaves empty, but for two lines.
void PLMessageBox::fitMessage() {
    constexpr float LEAST = 80;
    const Size room = message_->getContentSize(), panel = panel_->getContentSize();
    // With room for 300, a text 120 high leaves 180 to spare; one of 40 counts as 80 and leaves
    // 220. The layout's room must be at least LEAST, as std::clamp requires.
    const float spare = room.height - std::clamp(message_->getTextBounds().size.height, LEAST, room.height);
    message_->setDimensions({room.width, room.height - spare});
    // The panel loses height at its top. A label placed by its middle goes down by half of that to
    // keep its lower edge, and the ribbon above goes down by all of it.
    message_->setPositionY(message_->getPositionY() - spare / 2);
    ribbon_->setPositionY(ribbon_->getPositionY() - spare);
    panel_->setContentSize({panel.width, panel.height - spare});
}

// Serves both "OK" and the button that leaves the game.
void PLMessageBox::goOnPressed() {
    tapSound();
    answer(Answer::GoOn);
}

void PLMessageBox::stayPressed() {
    tapSound();
    answer(Answer::Safe);
}

bool PLMessageBox::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"panel_", panel_}, {"ribbon_", ribbon_}, {"titleLabel_", title_}, {"messageLabel_", message_}, {"stayLabel_", stayText_},
        {"goOnLabel_", goOnText_}});
}

MenuHandler PLMessageBox::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"goOnPressed:", BIND(this, goOnPressed)}, {"stayPressed:", BIND(this, stayPressed)}});
}
