/*
 * Shows the about page in a popup, with a button for more games where the build has somewhere to
 * lead. The button goes through Muneris if that is integrated, otherwise to the Amazon store page.
 * Both ways share buttonsEnabled_, which blocks the buttons from the tap until a delayed
 * enableButtons frees them.
 */
#include "PLAboutusLayer.h"

#include "MunerisX.h"
#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLText.h"
#include "VGGameConfig.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <utility>

LAYOUT_CLASS(PLAboutusLayer);

PLAboutusLayer* PLAboutusLayer::create() { return createObject<PLAboutusLayer>(); }
PLAboutusLayer::PLAboutusLayer() = default;
PLAboutusLayer::~PLAboutusLayer() = default;

PLAboutusLayer* PLAboutusLayer::getInstance() {
    auto* popUp = LayoutReader().read<PLAboutusLayer>("PLAboutusLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("SETTING_ABOUT_US"));
    popUp->hint_->setString(text("TEXT_PAGE_OPENS"));
    popUp->checkMoreAppsButtonFeature();
    popUp->showPage(PLGameConstants::sharedGameConstants(true)->getAboutUsURL(), popUp->background_, popUp->menu_);
    return popUp;
}

void PLAboutusLayer::closePopUpClicked() {
    if (!buttonsEnabled_) return;
    closeByButton();
}

// More games

void PLAboutusLayer::checkMoreAppsButtonFeature() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    // Passes with Muneris, or with an Amazon build that has a store address; otherwise the button
    // and its text are left as the layout set them.
    if (!config->isMunerisIntegrated() && !(config->isAmazonBuild() && !config->getAmazonAppStoreUrl().empty())) return;
    moreApps_->setVisible(true);
    moreAppsText_->setVisible(true);
    moreAppsText_->setString(text("MORE_APPS"));
}

void PLAboutusLayer::moreAppsBtnPressed() {
    // Reads the flag and clears it in one step, so a second tap ends here.
    if (!std::exchange(buttonsEnabled_, false)) return;
    if (VGGameConfig::sharedInstance()->isMunerisIntegrated()) {
        // The delegate is set before the event is logged, so that a process started by it can
        // report here. This branch sets no timer: munerisProcessEnded does that.
        MunerisX::sharedInstance()->setDelegate(this);
        return MunerisX::sharedInstance()->logEvent("moreapps");
    }
    // Nothing reports back from the store page, so the buttons return after a second by
    // themselves.
    scheduleOnce(BIND(this, enableButtons), 1);
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    WTUtil::openURL(VGGameConfig::sharedInstance()->getAmazonAppStoreUrl());
}

void PLAboutusLayer::munerisProcessStarted() {
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    buttonsEnabled_ = false;
}

void PLAboutusLayer::munerisProcessEnded() { scheduleOnce(BIND(this, enableButtons), 1); }

bool PLAboutusLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"closeMenu", menu_}, {"titleLbl_", title_}, {"moreAppBtn", moreApps_}, {"moreAppBtnLbl_", moreAppsText_}, {"pageHintLbl_", hint_},
            {"backgroundSprite_", background_}});
}

MenuHandler PLAboutusLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closePopUpClicked:", BIND(this, closePopUpClicked)}, {"moreAppsBtnPressed:", BIND(this, moreAppsBtnPressed)}});
}
