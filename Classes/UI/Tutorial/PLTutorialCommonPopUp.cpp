/*
 * Gives the full-screen lessons their common base. getInstance reads a layout and calls setUp,
 * which needs the members that the reading has bound; derived lessons do the same and then fill in
 * their own labels.
 */
#include "PLTutorialCommonPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

LAYOUT_CLASS(PLTutorialCommonPopUp);

PLTutorialCommonPopUp* PLTutorialCommonPopUp::create() { return createObject<PLTutorialCommonPopUp>(); }

PLTutorialCommonPopUp* PLTutorialCommonPopUp::getInstance(const std::string& layoutFile, const std::string& title) {
    auto* popUp = LayoutReader().read<PLTutorialCommonPopUp>(layoutFile);
    if (popUp) popUp->setUp(title);
    return popUp;
}

void PLTutorialCommonPopUp::setUp(const std::string& title) {
    setTouchEnabled(true);
    title_->setString(title);
    PLUtil::adjustLabelFontSize(title_, 30, 45);
    // The layer takes every touch that reaches it, so a menu that came after it in priority would
    // never be pressed.
    confirmMenu_->setTouchPriority(PRIORITY);
    PLUtil::exactFitResolution(background_);
}

void PLTutorialCommonPopUp::confirmButtonPressed() {
    tapSound();
    // The popup does not know its own step: it ends the one in the player's record, which
    // therefore must be the one it was shown for.
    game()->getTutorialManager()->setDone(static_cast<kTutorialStep>(game()->getUser()->getTutorialStep()));
}

void PLTutorialCommonPopUp::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, true); }

bool PLTutorialCommonPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(
        this, target, name, node, {{"confirmMenu", confirmMenu_}, {"titleLable_", title_}, {"backgroundSprite_", background_}});
}

MenuHandler PLTutorialCommonPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"confirmButtonPressed:", BIND(this, confirmButtonPressed)}});
}
