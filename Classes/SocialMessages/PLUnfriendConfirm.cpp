/*
 * Shows a warning with the friend's name and, on confirmation, has the messages popup below send
 * the request to the server. The layout is read before anything else, since assignMember binds the
 * labels during that reading and they are filled right after it; resolveMenu gives the buttons
 * their handlers.
 */
#include "PLUnfriendConfirm.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLUnfriendConfirm);

PLUnfriendConfirm* PLUnfriendConfirm::create() { return createObject<PLUnfriendConfirm>(); }
PLUnfriendConfirm::PLUnfriendConfirm() = default;
PLUnfriendConfirm::~PLUnfriendConfirm() = default;

PLUnfriendConfirm* PLUnfriendConfirm::getInstance(PLReadSocialMessagePopUp* below, const std::string& userName) {
    auto* popUp = LayoutReader().read<PLUnfriendConfirm>("PLUnfriendConfirm.ccbi");
    if (!popUp) return nullptr;
    popUp->below_ = below;
    popUp->title_->setString(text("WARNING_LABEL"));
    popUp->message_->setString(WTLocaleManager::sharedInstance()->getValueForKey("SOCIAL_MSG_UNFRIEND_BODY_TEXT", {userName}));
    popUp->cancel_->setString(text("CANCEL_BUTTON_LABEL"));
    popUp->confirm_->setString(text("SOCIAL_MSG_UNFRIEND_BUTTON_TEXT"));
    PLUtil::adjustLabelFontSize(popUp->confirm_, 16, 28);
    popUp->setUp(popUp->background_, {popUp->menu_});
    tapSound();
    return popUp;
}

void PLUnfriendConfirm::confirmButtonPressed() {
    // Closing may drop the last other reference to this popup, and below_ is still read after it.
    const Ref<PLUnfriendConfirm> alive(this);
    closeByButton();
    // The question is closed before the request starts; without a popup below, confirming just
    // closes.
    if (below_) below_->requestServerForUnFriendUser();
}

bool PLUnfriendConfirm::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"backgroundSprite_", background_}, {"buttonsMenu", menu_}, {"titleLabel", title_}, {"descLabel", message_},
            {"cancelButtonLabel", cancel_}, {"confirmButtonLabel", confirm_}});
}

MenuHandler PLUnfriendConfirm::resolveMenu(Object* target, const char* name) {
    // Cross and cancel button share one handler, so neither leads to the request.
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"cancelButtonPressed:", BIND(this, closeByCross)},
            {"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))}});
}
