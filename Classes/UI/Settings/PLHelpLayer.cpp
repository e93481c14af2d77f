/*
 * Shows the help page in a popup. Reading the layout binds the nodes through assignMember and the
 * cross through resolveMenu; the page itself is left to the base class.
 */
#include "PLHelpLayer.h"

#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLText.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLHelpLayer);

PLHelpLayer* PLHelpLayer::create() { return createObject<PLHelpLayer>(); }
PLHelpLayer::PLHelpLayer() = default;
PLHelpLayer::~PLHelpLayer() = default;

PLHelpLayer* PLHelpLayer::getInstance() {
    auto* popUp = LayoutReader().read<PLHelpLayer>("PLHelpLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("SETTING_HELP_LABEL"));
    popUp->hint_->setString(text("TEXT_PAGE_OPENS"));
    // Comes after the read, as it needs the background and the menu bound there. The address is
    // fetched anew for each popup.
    popUp->showPage(PLGameConstants::sharedGameConstants(true)->getHelpURL(), popUp->background_, popUp->menu_);
    return popUp;
}

bool PLHelpLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"crossMenu", menu_}, {"helpTitleLbl_", title_}, {"pageHintLbl_", hint_}, {"backgroundSprite_", background_}});
}

MenuHandler PLHelpLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closePopUpClicked:", BIND(this, closeByCross)}});
}
