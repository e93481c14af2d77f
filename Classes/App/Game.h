// Short names for what nearly every feature asks for: the one running game, what it shows, and the time.
// Managers and views change with each load: ask each time and keep no pointer.
#pragma once

#include <cstdint>

class PLAnalyticsManager;
class PLControlLayer;
class PLGameState;
class PLMainController;
class PLPopUpManager;
class PLRoadSideShopManager;
class PLSocialMessageManager;
class PLTrainOrdersManager;
class PLTutorialManager;
class PLUser;
class Scheduler;
class SoundManager;

PLGameState* game();
PLMainController* farm();
PLControlLayer* hud();
PLPopUpManager* popUps();
PLTutorialManager* tutorial();
PLTrainOrdersManager* trainOrders();
PLRoadSideShopManager* stall();
PLSocialMessageManager* messages();
PLAnalyticsManager* analytics();
SoundManager* sounds();
Scheduler* timers();

// The own player, also on a visit.
PLUser* player();
int playerLevel();

// Whose farm is loaded, and so whose things the managers hold, from the first to the last moment. PLGameState::getGameMode
// changes earlier, when a visit or the way home begins. Neither holds while the own farm is read on the way home.
bool isVisiting();
bool isAtHome();
PLUser* farmOwner();
// The newer edition of the game, with events and the station in ruins.
bool isReskin();

// Seconds since 1970, by which everything on the farm is timed. It is the device's clock: whoever moves that one moves the farm's
// time too. Nothing is posted then, and the player is sent to the start, which asks the server anew (VGGameLoader::isClockMoved).
std::int64_t now();
// An empty battery sets the device's clock back by years. A time before the app was built is none to go by: nothing ends,
// is limited or forgotten because of it.
bool isTimeKnown(std::int64_t time = now());
// What other players send is dated by the server, and this device's clock may be behind it: the later one of now() and the
// server's last answer. Nothing that runs on the farm goes by it.
std::int64_t latestTime();
// Whether a remembered time counts: one that lies later than now, from a clock that was ahead, counts as none.
bool isPast(std::int64_t time, std::int64_t at = now());

// What each button plays when it is tapped.
void tapSound();
