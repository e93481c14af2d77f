// What opens by itself, with something in its way: it is shown once, at home, over nothing, and the HUD works afterwards.
#include "Films.h"
#include "social/VisitWorld.h"

#include "KVDiscountManager.h"
#include "KVDiscountPopUp.h"
#include "PLAlertLayer.h"
#include "PLCustomItemPopUp.h"
#include "PLEventIntroPopUp.h"
#include "PLEventRewardsPopUp.h"
#include "PLFacebookManager.h"
#include "PLGameLoader.h"
#include "PLInAppOverlay.h"
#include "PLLevelOfferPopUp.h"
#include "PLLevelUpPopUp.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLOperation.h"
#include "PLOrdersPopup.h"
#include "PLPromptManager.h"
#include "PLRewardsManager.h"
#include "PLSettingLayer.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStarterPackPopUp.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLUIMaker.h"
#include "PLUIObject.h"
#include "PLUserMessageManager.h"
#include "PLUserMessagePopUp.h"
#include "PLUserState.h"
#include "Settings.h"
#include "VGGameConfig.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "engine/Array.h"
#include "engine/TileMap.h"

#include <random>
#include <set>

namespace {

// Brings about each window that opens by itself, puts something in its way, and checks when it
// opens, that it opens once, and that the HUD has its buttons back afterwards. The table of
// prompts says how each comes, how it is recognised and whether it may have to wait; most tests
// cross it with obstacles, absences or gestures. Time is played: pass() lets the game run,
// beAway() moves the clock while the game is in the background, kill() and the restart begin the
// game anew. startAnew() gives each case its own game, since counters and prompts that are due are
// kept between visits.
constexpr const char* AWARDS =
    R"([{"award_type":1,"sender_id":"1","timestamp":"1800000000","award_items":[{"item_key":"2_2_1","quantity":300}]}])";

// Places in the sample game that startAnew() loads. FIELD is also pressed in the game with which
// the fixture begins.
constexpr GridPoint FIELD{9, 19}, FREE{17, 23}, RIPE{8, 21}, EMPTY{14, 26};

class PromptsTest : public VisitWorld {
protected:
    PromptsTest() : VisitWorld("level10"), game_(Files::read(document("SampleGameState.json")).value_or("")) {
        Java::standIn(HELPER, "getIsVideoLoaded", [](const Java::Arguments&) { return true; });
    }

    // The offers' configuration has an event, which greets: the next visit is free for others.
    void startAnew(Configuration with) {
        // With the offers, a short absence follows and then a visit is begun by hand, because 100
        // seconds away are too few to make another visit.
        VisitWorld::startAnew(game_, with);
        if (with != OFFERS) return;
        beAway(100);                                  // the fields stay as they are
        PLPromptManager::beginVisit();
    }
    // The default of 1000 seconds is long enough to begin another visit, which 120 seconds are
    // not. Tests that need the same visit pass a shorter time.
    void beAway(double seconds = 1000) {
        leave();
        Clock::advance(seconds);
        comeBack();
    }
    // One thing that opens by itself. canWait is for those that hold back until the farm has been
    // in view for three seconds; overAll is for one that opens even while something is in the way.
    struct Prompt {
        const char* name;
        Configuration with;
        std::function<void()> comes;
        bool (*isIt)(const PLBasePopUp* popUp);       // null: a message
        bool canWait = false;                         // the player looks at his farm first
        bool overAll = false;
        bool isOffer = false;                         // and comes with a visit that brings nothing else
    };
    static std::vector<Prompt> prompts();

private:
    const std::string game_;
};

// What comes by itself, and how one sees it.
std::vector<PromptsTest::Prompt> PromptsTest::prompts() {
    // The order and the names are used elsewhere: one test replaces how the second entry comes,
    // others look up the news and the item for a film by name.
    return {
        {"a new level", PLAIN, reachNextLevel, is<PLLevelUpPopUp>},
        {"an event", EVENT, beginEvent, is<PLEventIntroPopUp>, true},
        {"an award", PLAIN,
            [] { state()->getRewardsManager()->populate(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(AWARDS))); },
            is<PLEventRewardsPopUp>},
        {"news", PLAIN,
            [] {
                // The number is static, so it goes on rising through all the tests, and no news
                // repeats the id of an earlier one. It is also used as the start time.
                static int last = 100;                // each has a later number
                const std::string id = std::to_string(++last);
                PLUserMessageManager* news = PLUserMessageManager::sharedInstance(true);
                news->loadMetaFromServerJson(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(R"([{"title":"News","message_id":")" +
                    id + R"(","start_time":)" + id + R"(,"end_time":4102444800,"max_target_version":9,"platform":[0,1,2,3,4,5],)" +
                    R"("appearance_count":1,"action_button_event":3}])")));
                news->checkConditionsToShowPopUp(false);
                popUps()->beginStart();
            },
            is<PLUserMessagePopUp>, true},
        {"an offer for the level", OFFERS,
            [] {
                // The count at which the offer falls due. A smaller one would merely be counted up
                // by the call that follows.
                WTUserDefaults::sharedInstance()->setKeyValue("level_session", 3);
                PLControlLayer::sharedControlLayer(true)->checkAndShowSeeionBasedPopUps();
            },
            is<PLLevelOfferPopUp>, true},             // a new level brings it too
        {"a pack", OFFERS,
            [] {
                // The call looks at the count before it adds to it: with 4 the pack falls due at
                // once, with 3 it takes a second call.
                WTUserDefaults::sharedInstance()->setKeyValue("sessionCount", 4);
                PLControlLayer::sharedControlLayer(true)->checkAndShowAllPopups();
            },
            is<PLStarterPackPopUp>, true, false, true},
        {"an item for a film", PLAIN,
            [] {
                WTUserDefaults::sharedInstance()->setKeyValue("rvad_session", 5);
                PLControlLayer::sharedControlLayer(true)->checkAndShowSeeionBasedPopUps();
            },
            is<PLCustomItemPopUp>, true, false, true},
        {"thanks for gems", PLAIN,
            [] {
                PLInAppOverlay::sharedInstance(true)->awardFreeCurrency(0, 5, "");
                pass(0.2f);
                PLSaveFile::shared().flush(); // they are saved first
            },
            is<PLAlertLayer>, false, true},
    };
}

TEST_F(PromptsTest, WaitForTheOwnFarm) {
    // Lets four seconds go by and checks that the prompt is still held back. The parameter others
    // is the number of popups that are open anyway, so that no stranger goes unnoticed; a prompt
    // that opens over everything is expected here already.
    const auto mayBeOpen = [&](const auto& prompt, int others) {
        pass(4);
        EXPECT_EQ(std::ranges::count_if(open(), prompt.isIt), prompt.overAll ? 1 : 0) << "what is in the way";
        EXPECT_EQ(static_cast<int>(open().size()), others + (prompt.overAll ? 1 : 0));
    };
    // Each way brings the prompt and clears its own obstacle before it returns. The loop below
    // then expects one popup in all cases. The first way has no obstacle, and its buttons on the
    // HUD are the measure for the others, so it has to stay first.
    const std::pair<const char*, std::function<void(const Prompt&)>> ways[] = {
        {"nothing", [](const Prompt& prompt) { prompt.comes(); }},
        {"a visit right behind it", [&](const Prompt& prompt) {
             // The prompt is due but not open when the player leaves for the neighbour. It may not
             // open there, and is not lost by the way.
             prompt.comes();
             goTo("2001");
             pass(4);
             EXPECT_TRUE(open().empty());
             goHome();
         }},
        {"a visit", [&](const Prompt& prompt) {
             goTo("2001");
             prompt.comes();
             pass(4);
             EXPECT_TRUE(open().empty());
             goHome();
         }},
        {"a visit in vain", [&](const Prompt& prompt) {
             prompt.comes();
             // The visit is begun and then fails, so the player has never left his farm; the
             // dialog about it is answered before the prompt is expected.
             ASSERT_TRUE(visits()->visitNeighbor("2001"));
             fail();
             pass(3);
             answerDialog(1);
         }},
        {"settings", [&](const Prompt& prompt) {
             popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
             prompt.comes();
             mayBeOpen(prompt, 1);
             popUps()->closePopUp(PLControlLayer::sharedControlLayer(true)->getChildByTag<PLBasePopUp>(kPopUpSettings));
             pass(2.5f);
             // Two and a half seconds after the settings have closed, what is earned is open,
             // while what can wait is not: the four seconds under the settings do not count as
             // looking at the farm.
             EXPECT_EQ(open().empty(), prompt.canWait);
         }},
        {"an open present", [&](const Prompt& prompt) {
             PLMysteryBoxUnlockAnimation::show(state()->getMysteryBoxManager()->getModel());
             prompt.comes();
             mayBeOpen(prompt, 0);
             tap(400, 300);
         }},
        {"the background", [&](const Prompt& prompt) {
             // The game goes into the background right after the prompt has fallen due, with no
             // time to open it.
             prompt.comes();
             leave();
             comeBack();
         }},
        {"a thing in the hand", [&](const Prompt& prompt) {
             if (prompt.overAll) return prompt.comes();    // it follows a save, and there is none before the thing stands
             PLMainController* farm = PLMainController::getMainController();
             farm->moveLayerToModelPoint(nullptr, FIELD, 0);
             frames(1);
             TileLayer* tiles = farm->getBackgroundTMXLayer();
             // The position of the tile is shifted by half its height to hit the thing, and is
             // taken after the map has moved there.
             const Point at = tiles->convertToWorldSpace(Settings::getPositionAt(tiles, FIELD) + Point{0, tiles->getTileSize().height / 2});
             press(at.x, at.y);
             // A second of holding picks the thing up. Without it the finger would pan the map,
             // and the case would test nothing.
             pass(1);
             ASSERT_TRUE(farm->isDragging());
             prompt.comes();
             mayBeOpen(prompt, 0);
             lift(at.x, at.y);
             mayBeOpen(prompt, 0);                         // it may be turned now, or carried on
             // The tap beside it puts the thing down and opens the window of what was tapped,
             // which is a new obstacle. The prompt has to wait for that one, too.
             tap(at.x + 300, at.y);
             EXPECT_FALSE(farm->getMovingObject());
             ASSERT_TRUE(farm->isActionWindowVisible()) << "of what was tapped";
             mayBeOpen(prompt, 0);
             farm->removeAttributeWindow(true);
         }},
        {"a tap that only fetched a good", [&](const Prompt& prompt) {
             const auto* kitchen = dynamic_cast<PLUIMaker*>(state()->getFarmManager()->getMakerForKey("1_6_4"));
             ASSERT_TRUE(kitchen);
             // Counted before the tap, to prove that the tap fetched one good. Such a tap opens no
             // window, so nothing may go on holding the prompt back.
             const std::size_t ready = kitchen->getMakerOutPuts()->count();
             lookAt(kitchen->getObjectLocation());
             const Point at = pointOf(kitchen->getObjectLocation()) + Point{0, 60};
             tap(at.x, at.y);
             pass(1);
             ASSERT_EQ(kitchen->getMakerOutPuts()->count() + 1, ready);
             prompt.comes();
         }},
        {"a lesson", [&](const Prompt& prompt) {
             // A lesson's note is open while the prompt comes; closing it has to be enough to let
             // the prompt through.
             state()->getTutorialManager()->playTutorial(kStepShop);
             prompt.comes();
             mayBeOpen(prompt, 0);
             ASSERT_TRUE(state()->getTutorialManager()->closeNote());
         }},
    };
    for (const Prompt& prompt : prompts()) {
        // Kept for each prompt by itself, since configuration and prompt may change which buttons
        // the HUD shows.
        std::string usual;
        for (const auto& [way, cross] : ways) {
            SCOPED_TRACE(std::string(prompt.name) + ", in its way " + way);
            startAnew(prompt.with);
            ASSERT_TRUE(open().empty());
            cross(prompt);
            pass(5);
            ASSERT_EQ(open().size(), 1U);
            EXPECT_TRUE(prompt.isIt(open().front()));
            popUps()->closePopUp(open().front());
            // Five seconds more with nothing in the way would bring it again if it were still
            // marked as due.
            pass(5);
            EXPECT_TRUE(open().empty()) << "once is enough";
            if (usual.empty()) usual = buttons();
            EXPECT_NE(usual.find("settingsButton"), std::string::npos);
            EXPECT_EQ(buttons(), usual);
        }
    }
}

// Who looks at it himself meanwhile has seen it.
TEST_F(PromptsTest, APackComesWithTheFourthStart) {
    for (const bool looks : {false, true}) {
        startAnew(OFFERS);
        // One short of the count that brings the pack. The first round of the inner loop only
        // counts up; the second finds 4.
        WTUserDefaults::sharedInstance()->setKeyValue("sessionCount", 3);
        for (const bool isFourth : {false, true}) {
            PLControlLayer::sharedControlLayer(true)->checkAndShowAllPopups();
            pass(4);
            EXPECT_EQ(!open().empty(), isFourth && !looks);
            // Goes on only in the first round of the case in which the player opens the pack from
            // the HUD. He has seen it then, so the fourth start brings nothing.
            if (!looks || isFourth) continue;
            static_cast<MenuItem*>(onHud("starterPackMenuItem_"))->activate();
            popUps()->closePopUp(open().front());
        }
    }
}

// Whoever was busy for long does not meet one in visit after visit.
TEST_F(PromptsTest, APackThatHadToWaitIsFollowedAfterFourStarts) {
    const auto isPackOpen = [] { return std::ranges::any_of(open(), is<PLStarterPackPopUp>); };
    const auto closeAll = [] { while (!open().empty()) popUps()->closePopUp(open().back()); };
    const auto comeAgain = [&] {                      // other offers have visits of their own
        // Setting the other two counts back in each visit keeps their offers from falling due,
        // which would take a visit from the pack.
        for (const char* other : {"level_session", "rvad_session"}) WTUserDefaults::sharedInstance()->setKeyValue(other, 0);
        beAway();
    };
    for (const int waits : {0, 1, 9}) {
        SCOPED_TRACE("it waits for " + std::to_string(waits) + " starts");
        startAnew(OFFERS);
        state()->getUserStats()->setRatedValue(1);
        WTUserDefaults::sharedInstance()->setKeyValue("sessionCount", 4);
        popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
        // The first return makes the pack due, as the count is 4, and the others pass while the
        // settings hold it back. With 9 there are ten returns in all.
        for (int i = 0; i <= waits; ++i) comeAgain();
        EXPECT_FALSE(isPackOpen());
        closeAll();
        pass(4);
        EXPECT_TRUE(isPackOpen());
        int starts = 0;
        // Counts the visits until the pack is there again. However long it had to wait, the answer
        // must be 4, so the count starts from when it was shown. The limit of 9 ends the loop if
        // it does not come at all.
        do {
            closeAll();
            comeAgain();
            pass(4);
            ++starts;
        } while (!isPackOpen() && starts < 9);
        EXPECT_EQ(starts, 4);
    }
}

// The starts that it waited do not bring the next one.
TEST_F(PromptsTest, AnOfferForTheLevelThatHadToWaitComesOnce) {
    startAnew(OFFERS);
    state()->getUserStats()->setRatedValue(1);
    WTUserDefaults::sharedInstance()->setKeyValue("level_session", 3);
    popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
    std::string visits;
    for (int visit = 0; visit < 9; ++visit) {
        for (const char* other : {"sessionCount", "rvad_session"}) WTUserDefaults::sharedInstance()->setKeyValue(other, 0);
        beAway();
        // Up to here the settings have covered the farm in each visit. Closing them in the fourth
        // lets the waiting offer out.
        if (visit == 3) popUps()->closePopUp(open().front());
        pass(5);
        const bool isOffered = std::ranges::any_of(open(), is<PLLevelOfferPopUp>);
        visits += isOffered ? '!' : '.';
        if (isOffered) popUps()->closePopUp(open().front());
    }
    // The offer is due from the first visit on but comes in the fourth, visit 3. If the visits it
    // waited had counted, the next would come sooner; it comes in visit 7 after three quiet ones.
    EXPECT_EQ(visits, "...!...!.");
}

// He was busy until the game ended, or began anew with the server's copy: the pack is due until he has seen it.
TEST_F(PromptsTest, APackThatNobodySawComesWithTheNextStart) {
    for (const bool killed : {true, false}) {
        SCOPED_TRACE(killed ? "a kill" : "a restart");
        startAnew(OFFERS);
        WTUserDefaults::sharedInstance()->setKeyValue("sessionCount", 4);
        PLControlLayer::sharedControlLayer(true)->checkAndShowAllPopups();
        // Opened at once, before the pack can appear. The five seconds that follow leave it due
        // and unseen.
        popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
        pass(5);
        // The first new beginning shows the pack. The second follows while it is still open, and
        // that is enough for it to count as seen.
        for (const std::size_t shown : {1U, 0U}) {
            if (killed) {
                kill();
            } else {
                beginRestart();
                endRestart();
            }
            pass(6);
            EXPECT_EQ(std::ranges::count_if(open(), is<PLStarterPackPopUp>), shown);
        }
    }
}

// These numbers are in the settings of phones.
TEST_F(PromptsTest, WhatAnEarlierVersionKeptComes) {
    // What is due is kept as bits of one number. Two of them, 4 and 16, bring the pack, and 128
    // brings the offer for a level. The bits have to keep these meanings, because the number is
    // read back from stored settings.
    const std::pair<int, bool (*)(const PLBasePopUp*)> KEPT[] = {
        {1 << 2, is<PLStarterPackPopUp>}, {1 << 4, is<PLStarterPackPopUp>}, {1 << 7, is<PLLevelOfferPopUp>}};
    for (const auto& [due, isIt] : KEPT) {
        startAnew(OFFERS);
        state()->getUserStats()->setRatedValue(1);
        WTUserDefaults::sharedInstance()->setKeyValue("prompts_due", due);
        pass(2);                                      // it is saved
        kill();
        pass(6);
        EXPECT_TRUE(open().size() == 1 && isIt(open().front())) << due;
        // The count of starts could bring the offer for the level by itself, which would look like
        // the kept number working twice.
        WTUserDefaults::sharedInstance()->setKeyValue("level_session", 0);
        pass(2);
        kill();
        pass(6);
        EXPECT_FALSE(std::ranges::any_of(open(), isIt)) << due << " again";
    }
}

// Also when the game ends under the window, or behind it. The same offer was due from a count of starts: that is settled.
TEST_F(PromptsTest, TheOfferOfALevelFollowsItsWindow) {
    // The first letter picks the case: 'u' kills the game while the window of the level is open,
    // 'b' after it has been closed, and 'n' does not kill it.
    for (const char* ends : {"never", "under the window", "behind it"}) {
        SCOPED_TRACE(std::string("the game ends ") + ends);
        startAnew(OFFERS);
        state()->getUserStats()->setRatedValue(1);
        // The offer is made due by the count first and then by the new level. It must come once
        // for both.
        WTUserDefaults::sharedInstance()->setKeyValue("level_session", 3);
        PLControlLayer::sharedControlLayer(true)->checkAndShowSeeionBasedPopUps();
        reachNextLevel();
        pass(15);                                     // it is saved
        ASSERT_TRUE(open().size() == 1 && is<PLLevelUpPopUp>(open().front()));
        if (*ends == 'u') kill();
        else popUps()->closePopUp(open().front());
        if (*ends == 'b') kill();
        pass(6);
        ASSERT_TRUE(open().size() == 1 && is<PLLevelOfferPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        // Another level right after he has closed the offer brings its window but no offer,
        // neither in this visit nor in the next one.
        reachNextLevel();
        pass(15);
        ASSERT_TRUE(open().size() == 1 && is<PLLevelUpPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        pass(6);
        EXPECT_TRUE(open().empty()) << "he has just declined it";
        beAway();
        pass(6);
        EXPECT_TRUE(open().empty());
    }
}

// Who left before it came has a visit behind him: from then on it needs one of its own.
TEST_F(PromptsTest, TheOfferOfAFormerVisitsLevelComesAlone) {
    const std::vector<Prompt> all = prompts();
    // A reference into the vector above, which therefore has to live as long as it is used.
    const Prompt& news = *std::ranges::find(all, std::string("news"), &Prompt::name);
    for (const bool killed : {false, true}) {
        SCOPED_TRACE(killed ? "a new start" : "some minutes");
        startAnew(OFFERS);
        state()->getUserStats()->setRatedValue(1);
        reachNextLevel();
        pass(15);                                     // it is saved
        ASSERT_TRUE(open().size() == 1 && is<PLLevelUpPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        // One second is too short for the offer, which waits until the farm has been in view for
        // three. So it is still due when the player goes.
        pass(1);
        if (killed) kill();
        else beAway();
        // In the new visit the news comes first and takes the place: an offer opens only in a
        // visit that has brought nothing else. The absence after it gives the offer a visit to
        // itself.
        news.comes();
        pass(6);
        ASSERT_TRUE(open().size() == 1 && news.isIt(open().front()));
        popUps()->closePopUp(open().front());
        pass(6);
        EXPECT_TRUE(open().empty());
        beAway();
        pass(6);
        EXPECT_TRUE(open().size() == 1 && is<PLLevelOfferPopUp>(open().front()));
    }
}

// He has reached a level before he buys or after it: its offer waits for a visit of its own, too.
TEST_F(PromptsTest, WhoComesFromTheStoreIsNotOfferedAnythingForHisNewLevel) {
    for (const bool before : {true, false}) {
        SCOPED_TRACE(before ? "before" : "after");
        startAnew(OFFERS);
        state()->getUserStats()->setRatedValue(1);
        // The call marks the coming absence as one that the game itself caused, as when the store
        // takes the screen. Returning from it does not begin another visit.
        const auto buy = [this] {
            PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
            beAway(20);
        };
        if (!before) buy();
        reachNextLevel();
        pass(5);
        ASSERT_TRUE(open().size() == 1 && is<PLLevelUpPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        pass(1);
        if (before) buy();
        pass(6);
        EXPECT_TRUE(open().empty());
        // A plain absence, long enough for a new visit: the offer was put off and not dropped.
        beAway();
        pass(6);
        EXPECT_TRUE(open().size() == 1 && is<PLLevelOfferPopUp>(open().front()));
    }
}

// An offer comes in a visit that has brought nothing else. Which absences make another one of it?
TEST_F(PromptsTest, OnlyWhoWasAwayByHimselfBeginsAnotherVisit) {
    const std::vector<Prompt> all = prompts();
    // A copy of the function that makes the item for a film due. It is used twice in each case
    // below: once to spend the visit, once to see whether a new one has begun.
    const auto film = std::ranges::find(all, std::string("an item for a film"), &Prompt::name)->comes;
    const auto close = [] {
        popUps()->closePopUp(open().front());
        pass(1);
    };
    // In each case the first visit has already brought its offer. isAnother says whether what
    // happens then begins a new visit, in which a second offer may open.
    const struct { const char* what; bool isAnother; std::function<void()> happens; } WAYS[] = {
        {"a phone that went dark until the wheat was ripe", false, [&] { close(); beAway(120); }},
        {"some minutes", true, [&] { close(); beAway(); }},
        {"some minutes, in which the window stayed open", false, [&] { beAway(); close(); }},
        {"a day", true, [&] { close(); beAway(86'400); }},
        {"a new start", true, [&] { close(); kill(); }},
        {"an hour in the store", false, [&] {
             close();
             // Marks the next absence as the game's own doing, so that even an hour does not make
             // another visit.
             PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
             beAway(3600);
         }},
        {"a moment in the store, in a visit that has brought nothing", false, [&] {
             close();
             // This absence begins a new visit that has brought nothing yet. Even so, a return
             // from the store a moment later is no time for an offer.
             beAway();
             PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
             beAway(3);
         }},
        {"a look at the store from his own window, and an hour", true, [&] {
             close();
             popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
             PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
             // The short absence uses the mark up. The hour after it is then an ordinary one and
             // counts, although the settings are open meanwhile: they are his own window and no
             // prompt.
             beAway(3);
             pass(1);
             beAway(3600);
             close();
         }},
        {"a store that refused at once, and an hour", true, [&] {
             close();
             WTInAppCWrapper::sharedInstance()->inappStartCalled();
             // The end withdraws the mark that the start has set, since no screen of the store
             // came up. A mark that remained would swallow the hour.
             WTInAppCWrapper::sharedInstance()->inappEndCalled();
             beAway(3600);
         }},
        {"a film that was not there after all, and an hour", true, [&] {
             close();
             PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
             // A film that could not be shown withdraws the mark in the same way.
             endFilm(kVideoAdNone);
             beAway(3600);
         }},
        {"a kit that had no page to show, and an hour", true, [&] {
             close();
             PLGameLoader::sharedPLGameLoader()->munerisProcessStarted();
             beAway(3600);
         }},
        {"a start that asked for his friends, and an hour", true, [&] {
             close();
             PLFacebookManager::getSharedInstance(true)->socialProcessStarted();
             beAway(3600);
         }},
        {"a store in which he was when the network named his friends", false, [&] {
             close();
             PLFacebookManager::getSharedInstance(true)->socialProcessStarted();
             PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
             // The network's end may not take away the mark that the store has set in between, so
             // the hour is still spent in the store.
             PLFacebookManager::getSharedInstance(true)->socialProcessEnded();
             beAway(3600);
         }},
        {"a visit to a neighbour", false, [&] { close(); goTo("2001"); pass(100, 1); goHome(); }},
        {"a restart that the server makes", false, [&] { close(); beginRestart(); endRestart(); }}};
    for (const auto& [what, isAnother, happens] : WAYS) {
        SCOPED_TRACE(what);
        startAnew(PLAIN);
        state()->getUserStats()->setRatedValue(1);
        film();
        pass(5);
        ASSERT_EQ(open().size(), 1U);
        happens();
        // Makes the item due once more. If this is still the old visit, it has to stay closed.
        film();
        pass(5);
        EXPECT_EQ(open().size(), isAnother ? 1U : 0U);
        while (!open().empty()) close();
        beAway();
        pass(5);
        // The counter-check in a visit that is new in every case: what was held back comes now,
        // and what has been seen does not come twice.
        EXPECT_EQ(open().size(), isAnother ? 0U : 1U) << "it stayed due";
    }
}

// The kit's own screen would lie over the orders that he has just opened.
TEST_F(PromptsTest, TheAdvertisementOfTheOrdersWaitsUntilTheyAreRead) {
    const Ref<WTMap> settings = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
    settings->setBool("kits_on", true);
    application = WTJsonUtil::getStringFromMap(settings);
    // The configuration is read once and shared, so it has to be released for the changed settings
    // to take effect.
    VGGameConfig::releaseShared();
    int shown = 0;
    Java::standIn("com/orv/analytics/SponsorPayHelper", "requestSponsorPayForActivity",
        [&shown](const Java::Arguments&) { return ++shown, Java::Value(); });
    startAnew(OFFERS);
    // The count of advertisements stays 0 through two openings. At the third it is still 0 while
    // the orders are open and 2.5 seconds after they close, and 1 after 4 seconds. The fourth and
    // fifth opening add nothing.
    for (int opened = 1; opened <= 5; ++opened) {
        popUps()->open(PLOrdersPopup::getInstance(), kPopUpOrders);
        pass(5);
        EXPECT_EQ(shown, opened > 3) << "over the orders, opened " << opened;
        popUps()->closePopUp(open().back());
        pass(2.5f);
        EXPECT_EQ(shown, opened > 3) << "right behind them, opened " << opened;
        pass(1.5f);
        EXPECT_EQ(shown, opened >= 3) << "once in a session, from the third time on, opened " << opened;
    }
    for (const int days : {0, 3}) {
        SCOPED_TRACE("who has bought gems is spared for days: " + std::to_string(days));
        shown = 0;
        startAnew(OFFERS);
        const std::string rules =
            R"({"interstitial":{"conditions":{"max_display_count":9,"days_since_last_purchase":)" + std::to_string(days) + "}}}";
        // Replaces the rules after the new start. One opening of the orders is enough under them,
        // and the number of days since the last purchase decides whether the advertisement is
        // spared.
        state()->getSponsorPayManager()->loadFromServer(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(rules)));
        popUps()->open(PLOrdersPopup::getInstance(), kPopUpOrders);
        PLPromptManager::leaveInPeace();              // he buys gems for one
        // The purchase is dated now and the absence lasts 1000 seconds, far less than a day. So
        // with 3 days the advertisement stays away, and with 0 it comes in the next visit.
        player()->setLastGemPurchased(Clock::now());
        popUps()->closePopUp(open().back());
        pass(5);
        EXPECT_EQ(shown, 0);
        beAway();
        pass(5);
        EXPECT_EQ(shown, days == 0 ? 1 : 0) << "it stayed due";
    }
}

// Who has had it open is not greeted any more, also when he left the game to be rid of it. The HUD leads back to it.
TEST_F(PromptsTest, TheDiscountGreetsOnceAndAlone) {
    startAnew(OFFERS);
    state()->getUserStats()->setRatedValue(1);
    ASSERT_TRUE(state()->getKVDiscountManager()->checkAndPersistStarterPackModel(5, 6));
    // Starts the game anew and says whether the discount has opened. The other counts are set back
    // so that no offer of theirs takes the visit. The button on the HUD has to be there in every
    // case, as it leads back to the discount.
    const auto greets = [&](bool award) {
        for (const char* starts : {"sessionCount", "level_session", "rvad_session"})
            WTUserDefaults::sharedInstance()->setKeyValue(starts, 0);
        pass(2);                                      // it is saved
        kill();
        if (award) state()->getRewardsManager()->populate(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(AWARDS)));
        pass(1);
        // The award is closed before the wait, so it is no longer in the way; the discount stays
        // closed because the visit has brought something already.
        if (award) popUps()->closePopUp(open().front());
        pass(6);
        EXPECT_NE(buttons().find("offerButton"), std::string::npos);
        return std::ranges::any_of(open(), is<KVDiscountPopUp>);
    };
    EXPECT_FALSE(greets(true)) << "with an award";
    // The discount is left open here, and the next call kills the game under it. Having been open
    // counts as seen.
    EXPECT_TRUE(greets(false));
    EXPECT_FALSE(greets(false)) << "the game was ended under it";
}

// Whatever the player does and whatever comes meanwhile: only what he has earned opens before he has looked at his farm for three
// seconds, no offer in a visit that has brought something else, and all of it opens in the end.
TEST_F(PromptsTest, WhatCanWaitLetsThePlayerLook) {
    constexpr float STEP = 0.1f;
    const std::vector<Prompt> all = prompts();
    for (const unsigned seed : {1U, 2U, 3U, 4U}) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        // A fixed seed gives the same numbers on each run, so the story in a failure can be played
        // again.
        std::mt19937 random(seed);
        const auto below = [&random](int bound) { return std::uniform_int_distribution(0, bound - 1)(random); };
        startAnew(OFFERS);
        std::string story;
        // Names of what has been made due and not yet been seen. At the end it has to be empty.
        std::set<std::string> due;
        std::vector<Ref<PLBasePopUp>> before;
        // How long the farm has been in view without anything over it. It is kept here
        // independently of the game, as the measure for what can wait.
        float free = 0;                               // seconds
        bool hadAward = false;                        // the server names each once
        bool greeted = false;                         // in this visit
        // Runs the game in steps of a tenth of a second and judges each popup in the step in which
        // it appears. The time in view is brought up to date after that, so a popup is held
        // against what the player saw before it.
        const auto watch = [&](float seconds) {
            for (; seconds > 0; seconds -= STEP) {
                pass(STEP, STEP);
                const std::vector<Ref<PLBasePopUp>> now = open();
                for (const Ref<PLBasePopUp>& popUp : now) {
                    if (std::ranges::find(before, popUp) != before.end()) continue;
                    const auto prompt = std::ranges::find_if(all, [&popUp](const Prompt& one) { return one.isIt(popUp); });
                    // Windows that the player has opened himself are not in the table and are
                    // passed over.
                    if (prompt == all.end()) continue;
                    story += std::string("; there is ") + prompt->name;
                    due.erase(prompt->name);
                    // The limit is 2.9 and not 3, which leaves a step's room for times that are
                    // added up in tenths.
                    EXPECT_TRUE(!prompt->canWait || free > 2.9f) << free << " seconds" << story;
                    EXPECT_FALSE(prompt->isOffer && greeted) << story;
                    // What opens over everything does not use the visit up; an offer may still
                    // follow it.
                    greeted |= !prompt->overAll;
                }
                before = now;
                // Any of these takes the farm from view, and the three seconds start again from
                // nothing when it has gone.
                const bool covered = !now.empty() || PLControlLayer::sharedControlLayer(true)->isPanelOpen() || state()->getGameMode() ||
                                     controller()->isActionWindowVisible() || state()->getTutorialManager()->isTeaching();
                free = covered ? 0 : free + STEP;
            }
        };
        const auto closeAll = [&] {
            while (!open().empty()) popUps()->closePopUp(open().back());
            before.clear();
        };
        const auto isAway = [&] {
            free = 0;
            greeted = false;
            beAway(3600);
        };
        const std::pair<const char*, std::function<void()>> deeds[] = {
            {"looks", [&] { watch(static_cast<float>(below(60)) / 10); }},
            {"opens the settings", [&] {
                 closeAll();
                 popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
             }},
            {"closes all", closeAll},
            {"taps a field", [&] {
                 closeAll();
                 lookAt(RIPE);
                 tap(pointOf(RIPE).x, pointOf(RIPE).y);
                 watch(1);
                 controller()->removeAttributeWindow(true);
             }},
            {"moves the map", [&] {
                 drag({300, 300}, {500, 300});
                 // A moving finger is no looking: the wait starts again after the drag, which
                 // watch() cannot see by itself.
                 free = 0;
             }},
            {"is away for an hour", isAway},
            {"visits Rose", [&] {
                 closeAll();
                 goTo("2001");
                 watch(1);
                 goHome();
                 popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
                 watch(0.5f);
                 closeAll();
             }}};
        for (int i = 0; i < 60; ++i) {
            if (below(3) == 0) {
                const Prompt& prompt = all[static_cast<std::size_t>(below(static_cast<int>(all.size())))];
                // An award comes once in a story, since the text for it is the same each time. The
                // event is left out because it needs another configuration than the one started
                // here.
                const bool again = prompt.isIt == is<PLEventRewardsPopUp> && hadAward;
                if (prompt.with != EVENT && !again) {
                    story += std::string("; due is ") + prompt.name;
                    prompt.comes();
                    due.insert(prompt.name);
                    hadAward |= prompt.isIt == is<PLEventRewardsPopUp>;
                }
            }
            const auto& [name, play] = deeds[below(static_cast<int>(std::size(deeds)))];
            story += std::string("; ") + name;
            play();
            watch(static_cast<float>(below(20)) / 10);
            // Stops at the first failure; later steps would only build on a story that has already
            // gone wrong.
            ASSERT_FALSE(HasFailure());
        }
        // What has been put off needs visits of its own, so up to twenty follow, each with six
        // undisturbed seconds.
        for (int i = 0; i < 20 && !due.empty(); ++i) {
            closeAll();
            isAway();
            watch(6);
        }
        // The message is put together on failure alone, when the set has a first element to name.
        EXPECT_TRUE(due.empty()) << *due.begin() << " is lost" << story;
    }
}

// Whatever comes while a hand is at work lets it finish, and is seen when it has gone.
TEST_F(PromptsTest, WaitForTheHand) {
    const auto farm = [] { return PLMainController::getMainController(); };
    const auto rounded = [](Point point) {
        return std::to_string(std::lround(point.x)) + "," + std::to_string(std::lround(point.y));
    };
    const auto fields = [](int state) {
        const Ref<Array> left = Ref<Array>::adopt(PLGameState::sharedGameState(true)->getFarmManager()->getPlowPatchesByStateR(state));
        // A null array stands for no field in that state and counts as 0.
        return std::to_string(left ? left->count() : 0);
    };
    // From the window's first tool that can be used over these cells.
    const auto over = [&](std::initializer_list<GridPoint> cells) {
        // The comma sees to the order: the map is moved first, and then the point is taken from
        // where it has come to rest.
        const Point first = (lookAt(*cells.begin()), pointOf(*cells.begin()));
        tap(first.x, first.y);
        pass(1);
        std::vector<Point> way;
        if (farm()->isActionWindowVisible())
            for (const Ref<Node>& child : farm()->getAttributeWindow()->getChildren())
                if (const auto* tool = dynamic_cast<const PLOperation*>(child.get()); way.empty() && tool && tool->isEnabled())
                    way.push_back(tool->getParent()->convertToWorldSpace(tool->getPosition()));
        for (const GridPoint cell : cells) way.push_back(pointOf(cell));
        return way;
    };
    // One gesture of a hand. Its way needs at least two points, because the play below moves
    // between neighbours; the result is a text that shows what the gesture has done.
    const struct {
        const char* name;
        std::function<std::vector<Point>()> begin;    // the way of the finger
        std::function<std::string()> result;
        float rests = 0;                              // seconds before it sets out
        bool twoFingers = false;
    } gestures[] = {
        {"a pan",
            [&] {
                lookAt(FIELD);
                return std::vector<Point>{{700, 400}, {420, 300}};
            },
            [&] { return rounded(farm()->getMainLayer()->getPosition()); }},
        {"a pinch",
            [&] {
                lookAt(FIELD);
                // The second finger mirrors the first about 480: while one goes from 560 to 760,
                // the other goes from 400 to 200, so their distance grows from 160 to 560.
                return std::vector<Point>{{560, 320}, {760, 320}};
            },
            [&] { return std::to_string(std::lround(farm()->getMainLayer()->getScale() * 100)); }, 0, true},
        {"carrying",
            [&] {
                // The cell halfway between the two ends of the way, so that both are in view when
                // their points are taken.
                lookAt({13, 21});
                return std::vector<Point>{pointOf(FIELD), pointOf(FREE)};
            },
            [&] { return farm()->getMovingObject() ? rounded(farm()->getMovingObject()->getPosition()) : "nothing"; }, 1},
        {"a harvest", [&] { return over({RIPE, {10, 21}, {12, 21}, {14, 21}}); }, [&] { return fields(PLFarmManager::FIELDS_RIPE); }},
        {"sowing", [&] { return over({EMPTY}); }, [&] { return fields(PLFarmManager::FIELDS_EMPTY); }},
    };
    std::vector<Prompt> all = prompts();
    // Changes the second entry of the table, the event. Pinning the clock lets it begin while the
    // finger is down.
    all[1].comes = [] { Clock::pin(LEFT); };          // its second is noticed within the next one
    all.push_back({"thanks for a film", PLAIN, [] {
        WTOwedRewards::promiseFilm(GEMS_KEY, 2, false);
        endFilm(kVideoAdWatched);
    }, nullptr});
    std::mt19937 random(7);
    for (const auto& gesture : gestures) for (const int rate : {25, 60}) {
            constexpr float MOVES = 1, HOLDS = 4;     // seconds; thanks come two after the save
            const float frame = 1 / static_cast<float>(rate);
            // For a message this takes what has been recorded, so asking a second time finds
            // nothing. That is why the records are also emptied before each gesture.
            const auto isThere = [](const Prompt& prompt) {
                return prompt.isIt ? std::ranges::any_of(open(), prompt.isIt) : !MessageBox::takeRecorded().empty();
            };
            // Plays the whole gesture and returns its result. Without a prompt it gives the
            // undisturbed result with which the others are compared.
            const auto play = [&](const Prompt* prompt) {
                const std::vector<Point> way = gesture.begin();
                const auto inject = [&](TouchPhase phase, Point at) {
                    Director::shared()->touches()->inject(phase, 0, at.x, at.y);
                    if (gesture.twoFingers) Director::shared()->touches()->inject(phase, 1, 960 - at.x, at.y);
                    Director::shared()->stepWithoutDrawing(frame);
                };
                const float whole = gesture.rests + MOVES;
                // The prompt comes at a random moment between the first touch and the end of the
                // movement, and so meets different stages of the gestures.
                float comes = std::uniform_real_distribution<float>(0, whole)(random);
                inject(TouchPhase::Began, way.front());
                for (float time = 0; time < whole + HOLDS; time += frame) {
                    // The time is then set far beyond the end of the loop, so that the prompt
                    // comes once.
                    if (prompt && comes <= time) prompt->comes(), comes = 1000;
                    // The place on the way in units of its sections. With three points there are
                    // two sections: halfway through the movement part is 1, the start of the
                    // second one. The clamp keeps the finger at the first point while it rests and
                    // at the last while it holds.
                    const float part = std::clamp((time - gesture.rests) / MOVES, 0.0f, 1.0f) * static_cast<float>(way.size() - 1);
                    // Keeps the index on the last section at the very end: part is 2 there, but
                    // from stays 1, and the finger stands on the third point instead of reading
                    // past it.
                    const std::size_t from = std::min(static_cast<std::size_t>(part), way.size() - 2);
                    inject(TouchPhase::Moved, way[from] + (way[from + 1] - way[from]) * (part - static_cast<float>(from)));
                }
                if (prompt) { EXPECT_FALSE(isThere(*prompt)) << "under the finger"; }
                inject(TouchPhase::Ended, way.back());
                return gesture.result();
            };
            startAnew(PLAIN);
            const std::string untouched = gesture.result(), usual = play(nullptr);
            // A gesture that does nothing would make the comparisons below worthless.
            ASSERT_NE(usual, untouched) << gesture.name;
            for (const Prompt& prompt : all) {
                SCOPED_TRACE(std::string(prompt.name) + " during " + gesture.name + " at " + std::to_string(rate) + " frames a second");
                startAnew(prompt.with);
                MessageBox::takeRecorded();
                EXPECT_EQ(play(&prompt), usual);
                // Clears away what the gesture may have left, a thing carried or a window of
                // tools, because the prompt rightly waits for those.
                farm()->putDownMovingObject();
                farm()->removeAttributeWindow(true);
                for (const Ref<PLBasePopUp>& popUp : open())          // the silo is full now
                    if (!prompt.isIt || !prompt.isIt(popUp)) popUps()->closePopUp(popUp);
                pass(1);
                // The thanks follow a save, so it is brought about here instead of waiting for the
                // next one.
                PLSaveFile::shared().flush();
                pass(6);
                EXPECT_TRUE(isThere(prompt));
            }
        }
}

// The finger came down before it opened.
TEST_F(PromptsTest, NoFingerReachesTheFarmThroughAPopup) {
    PLMainController* farm = PLMainController::getMainController();
    lookAt(FIELD);
    const Point at = pointOf(FIELD);
    // Held briefly, the finger would have been a tap on the field; held for two seconds, it would
    // have picked it up. With the popup over the farm it may do neither.
    for (const float held : {0.1f, 2.0f}) {
        press(at.x, at.y);
        pass(0.1f);
        popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
        pass(held);
        EXPECT_FALSE(farm->getMovingObject());
        lift(at.x, at.y);
        EXPECT_FALSE(farm->getSelectedObject()) << held;
        popUps()->closePopUp(open().front());
        pass(1);
    }
    // The counter-check: the same point does select something when nothing lies over it.
    tap(at.x, at.y);
    EXPECT_TRUE(farm->getSelectedObject());
}

// He has paid for it, and watches it come.
TEST_F(PromptsTest, AFilmIsOfferedThreeSecondsAfterATrainHasStopped) {
    startAnew(PLAIN);
    PLTrainOrdersManager* train = state()->getTrainOrdersManager();
    // While the train moves the item is due but held back, here for ten seconds. The three seconds
    // of looking start when it stops: nothing at 2.7, the item by 3.7.
    train->setTrainMoving(true);
    WTUserDefaults::sharedInstance()->setKeyValue("rvad_session", 5);
    PLControlLayer::sharedControlLayer(true)->checkAndShowSeeionBasedPopUps();
    pass(10);
    train->setTrainMoving(false);
    pass(2.7f);
    EXPECT_TRUE(open().empty());
    pass(1);
    EXPECT_EQ(std::ranges::count_if(open(), is<PLCustomItemPopUp>), 1);
}

// The level that brings the trains, in the week of the train: each has its turn.
TEST_F(PromptsTest, TheFirstTrainComesBetweenItsLevelAndItsEvent) {
    for (const bool leaves : {false, true}) {
        SCOPED_TRACE(leaves ? "the player leaves before it is there" : "the player watches it");
        startAnew(TRAIN_EVENT);
        // One level below the one that unlocks the trains, so the next level brings them.
        player()->setLevel(state()->getTrainOrdersManager()->getTrainUnlockLevel() - 1);
        // Steps from 32 on are kept in the second word of flags. Clearing this bit makes the
        // introduction of the train count as not yet seen.
        player()->updateTutorialFlag2(player()->getTutorialFlag2() & ~(1U << (kStepTrainIntro - 32)));
        // The event begins before the level is reached, so both are waiting at once. The level's
        // window has to come first and the event's last.
        beginEvent();
        reachNextLevel();
        pass(3);
        ASSERT_EQ(open().size(), 1U);
        ASSERT_TRUE(is<PLLevelUpPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        pass(12);
        EXPECT_TRUE(open().empty());
        EXPECT_EQ(buttons().find("settingsButton"), std::string::npos) << "the train is being introduced";
        if (leaves) {
            // Leaving in the middle of the introduction must show the HUD of a visit, and the
            // train has to go on after the return without the event pushing in front of it.
            goTo("2001");
            EXPECT_NE(buttons().find("homeButton_"), std::string::npos);
            goHome();
        }
        // Counted from the closing of the level's window, nothing is open after 12 and after 26
        // seconds, and the event is there by 35. A visit in between adds its own time.
        pass(14);
        EXPECT_TRUE(open().empty()) << "the train comes in";
        pass(9);
        ASSERT_EQ(open().size(), 1U);
        EXPECT_TRUE(is<PLEventIntroPopUp>(open().front()));
        popUps()->closePopUp(open().front());
        pass(1);
        EXPECT_TRUE(open().empty());
        EXPECT_NE(buttons().find("settingsButton"), std::string::npos);
    }
}

}
