/*
 * Opens the web page of the current event in a popup. getInstance reads the event's configuration,
 * fills in the title and the hint that the page is opening, and hands the address to the inherited
 * showPage together with the background and the menu.
 */
#include "PLEventDetailPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLEventDetailPopUp);

PLEventDetailPopUp* PLEventDetailPopUp::create() { return createObject<PLEventDetailPopUp>(); }
PLEventDetailPopUp::PLEventDetailPopUp() = default;
PLEventDetailPopUp::~PLEventDetailPopUp() = default;

PLEventDetailPopUp* PLEventDetailPopUp::getInstance() {
    const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    const PLEventConfigBase* config = event ? event->getConfigBase() : nullptr;
    // The layout is read just when there is a configuration, since the title and the address come
    // from it.
    auto* popUp = config ? LayoutReader().read<PLEventDetailPopUp>("PLEventDetailPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->title_->setString(config->getEventName());
    popUp->hint_->setString(text("TEXT_PAGE_OPENS"));
    PLUtil::adjustLabelFontSize(popUp->title_, 10, 34);
    // The language goes before the ending: "intro.html" becomes "intro_de.html" for the code "de".
    // Without that ending find returns npos, and the whole address is kept in front.
    const std::string page = config->getInfoUrl().substr(0, config->getInfoUrl().find(".html"));
    popUp->addWebView(page + "_" + game()->getUser()->getLanguageCode() + ".html");
    return popUp;
}

void PLEventDetailPopUp::addWebView(const std::string& url) { showPage(url, background_, menu_); }

bool PLEventDetailPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"crossMenu", menu_}, {"titleLbl_", title_}, {"pageHintLbl_", hint_}, {"backgroundSprite_", background_}});
}

MenuHandler PLEventDetailPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closePopUpClicked:", BIND(this, closeByCross)}});
}
