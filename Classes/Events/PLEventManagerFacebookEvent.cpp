#include "PLEventManagerFacebookEvent.h"

#include "PLEventConfigFacebookEvent.h"
#include "PLEventModel.h"
#include "PLGameState.h"

void PLEventManagerFacebookEvent::playIntro() {
    if (getCurrentEventType() == kEventFacebook && PLGameState::sharedGameState(true)->getGameMode() == kModeOwnFarm && userMeetsEventEntryRequirement())
        getEventModel()->setEventStatus(kEventRunning);
}

std::string PLEventManagerFacebookEvent::getFacebookHtmlUrl() const {
    const auto* config = dynamic_cast<const PLEventConfigFacebookEvent*>(getConfigBase());
    return config ? config->getHtmlPathURL() : "";
}
