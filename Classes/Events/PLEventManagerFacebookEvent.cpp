/*
 * Takes the player into a web-page event at home by setting his record straight to Running, and
 * gives the page's address, empty for other kinds.
 */
#include "PLEventManagerFacebookEvent.h"

#include "Game.h"
#include "PLEventConfigFacebookEvent.h"
#include "PLEventModel.h"

void PLEventManagerFacebookEvent::playIntro() {
    if (getCurrentEventType() == kEventFacebook && isAtHome() && userMeetsEventEntryRequirement())
        getEventModel()->setEventStatus(kEventRunning);
}

std::string PLEventManagerFacebookEvent::getFacebookHtmlUrl() const {
    const auto* config = dynamic_cast<const PLEventConfigFacebookEvent*>(getConfigBase());
    return config ? config->getHtmlPathURL() : "";
}
