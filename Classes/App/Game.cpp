/*
 * Looks things up afresh on each call and stores nothing itself. The managers hang on PLGameState
 * and are reached through game(), while the other singletons are asked directly. The visiting and
 * home checks compare the same loaded mode, and the time checks all start from the loader's server
 * time.
 */
#include "Game.h"

#include "BuildSettings.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLSocialMessageManager.h"
#include "PLUser.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "engine/Director.h"

#include <algorithm>

PLGameState* game() { return PLGameState::sharedGameState(true); }

PLMainController* farm() { return PLMainController::sharedMainController(true); }

PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }

PLPopUpManager* popUps() { return game()->getPopUpManager(); }

PLTutorialManager* tutorial() { return game()->getTutorialManager(); }

PLTrainOrdersManager* trainOrders() { return game()->getTrainOrdersManager(); }

PLRoadSideShopManager* stall() { return game()->getRoadsideShopMananger(); }

PLSocialMessageManager* messages() { return PLSocialMessageManager::getSharedInstance(true); }

Scheduler* timers() { return Director::shared()->scheduler(); }

PLAnalyticsManager* analytics() { return PLAnalyticsManager::sharedPLAnalyticsManager(); }

SoundManager* sounds() { return SoundManager::sharedSoundManager(); }

PLUser* player() { return game()->getUser(); }

int playerLevel() { return player()->getLevel(); }

bool isVisiting() { return game()->getLoadedMode() == kModeVisiting; }

bool isAtHome() { return game()->getLoadedMode() == kModeOwnFarm; }

// A visit without a neighbour user falls back to the own player.
PLUser* farmOwner() { return isVisiting() && game()->getNeighborUser() ? game()->getNeighborUser() : player(); }

bool isReskin() { return VGGameConfig::sharedInstance()->isDunmeadowReskin(); }

std::int64_t now() { return VGGameLoader::sharedInstance()->getServerTime(); }

// With now() at 1000 and a last answer at 1060 this gives 1060; with now() at 1100 it gives 1100.
std::int64_t latestTime() { return std::max(now(), VGRequestHandler::getLastAnswerTime()); }

bool isTimeKnown(std::int64_t time) { return time >= BuildSettings::BUILT_AT; }

// Equal times count as past: 100 at 100 does, 101 at 100 does not.
bool isPast(std::int64_t time, std::int64_t at) { return time <= at; }

void tapSound() { sounds()->playButtonTapMusic(); }
