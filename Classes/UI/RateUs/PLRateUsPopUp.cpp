/*
 * Asks for a rating and leads its three buttons to two outcomes. Agreeing stores the rated value,
 * closes the popup and opens the store; the later button and the closing cross share later(),
 * after which the ads popup is requested on removal. getInstance() has to read the layout before
 * anything else, since the labels, menu and background used right after it are bound during the
 * reading.
 */
#include "PLRateUsPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLRateUsManager.h"
#include "PLText.h"
#include "PLUserState.h"
#include "SoundManager.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <utility>

LAYOUT_CLASS(PLRateUsPopUp);

namespace {

void log(const char* event) { PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId(event); }

}

PLRateUsPopUp* PLRateUsPopUp::create() { return createObject<PLRateUsPopUp>(); }
PLRateUsPopUp::PLRateUsPopUp() = default;
PLRateUsPopUp::~PLRateUsPopUp() = default;

PLRateUsPopUp* PLRateUsPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLRateUsPopUp>("PLRateUsPopUp.ccbi");
    if (!popUp) return nullptr;
    log("RATE_US");
    popUp->setText();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLRateUsPopUp::setText() {
    body_->setString(text("TEXT_RATE_US_BODY") + text("TEXT_GOOGLE_PLAY") + ".");
    title_->setString(text("RATE_US"));
    rateNow_->setString(text("RATE_NOW"));
    rateLater_->setString(text("RATE_LATER"));
}

// Nothing after closePopUp() touches a member, so it does no harm if closing releases the popup.
// The rated value is stored before the player leaves for the store.
void PLRateUsPopUp::rateNowButtonPressed() {
    tapSound();
    log("RATE_NOW");
    game()->getUserStats()->setRatedValue(1);
    popUps()->closePopUp(this);
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    WTUtil::openAppStore();
}

void PLRateUsPopUp::rateLaterButtonPressed() {
    tapSound();
    later();
}

void PLRateUsPopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    later();
}

void PLRateUsPopUp::later() {
    log("RATE_LATER");
    // removePopUp() reads this flag, so it has to be set before the closing starts.
    adFollows_ = true;
    popUps()->closePopUp(this);
}

void PLRateUsPopUp::onEnter() {
    PLBasePopUp::onEnter();
    // exchange() returns the old value: the first entry finds false and reports to the manager, a
    // later entry of the same popup finds true and does not.
    if (!std::exchange(shown_, true)) game()->getRateUsManager()->noteShown();
}

void PLRateUsPopUp::removePopUp() {
    // Read while the popup is still in its parent, as the removal below can drop the last
    // reference. A popup removed without later() requests no ad.
    if (adFollows_) popUps()->showAdsPopUp();
    removeFromParent();
}

bool PLRateUsPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"rateUsMenu", menu_}, {"bodyLabel", body_}, {"titleLabel", title_}, {"rateNowLabel", rateNow_}, {"rateLaterLabel", rateLater_},
            {"backgroundImage", background_}});
}

MenuHandler PLRateUsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"rateNowButtonPressed:", deliberate(BIND(this, rateNowButtonPressed))},
            {"rateLaterButtonPressed:", BIND(this, rateLaterButtonPressed)}, {"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
