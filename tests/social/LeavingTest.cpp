// Whatever the player is in the midst of, and however he leaves his farm and comes back to it: some seconds later he has the
// farm that a fresh start of the same saved game shows, and was greeted with what is due, once and over nothing.
#include "VisitWorld.h"
#include "support/Shop.h"

#include "PLAlertLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLDailyLoginSpin.h"
#include "PLEventIntroPopUp.h"
#include "PLEventRewardsPopUp.h"
#include "PLInAppPopUp.h"
#include "PLLevelUpPopUp.h"
#include "PLMakerOperation.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLOrderItemModel.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLPllowPatchOperation.h"
#include "PLRewardsManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLUIMaker.h"
#include "PLUIObstacle.h"
#include "PLUIPllowPatch.h"
#include "VGGameConfig.h"
#include "VGObject.h"
#include "WTInAppCWrapper.h"
#include "engine/Touch.h"

#include <set>

namespace {

// Runs one test for each named moment of play. A saved game is prepared once, and from it each way
// of leaving starts anew: the moment begins, the way is gone, half a minute passes at home, and
// the saved sections, the popups seen and the buttons are checked. The first way, which leaves
// nothing, sets the farm that the others must match, except where a day has passed or a new game
// has lost the moment. Each new outcome is then killed and started again, and must come back
// alike. The popups are gathered in seen_ by look(), so it has to run before a popup is closed.
constexpr double A_DAY = 86400, YEAR_2000 = 946'684'800;
constexpr const char* AWARD =
    R"([{"award_type":1,"sender_id":"1","timestamp":"1800000000","award_items":[{"item_key":"2_2_1","quantity":300}]}])";
constexpr const char* IN_RUINS = "TheStationIsFoundInRuins";         // in the other edition

class LeavingTest : public VisitWorld, public ::testing::WithParamInterface<const char*> {
protected:
    // The settings are changed in the text of the application's JSON, before a game is started
    // with them. The reskin is on for the one moment named by IN_RUINS and is set to false for the
    // others, so introduceTrain runs in both editions.
    LeavingTest() {
        const auto settings = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
        settings->setBool("kits_on", true);
        settings->setBool("is_Dunmeadow_Reskin", std::string_view(GetParam()) == IN_RUINS);
        application = WTJsonUtil::getStringFromMap(settings);
        VGGameConfig::releaseShared();
        Java::standIn(HELPER, "getIsVideoLoaded", [](const Java::Arguments&) { return true; });
        // The store sells nothing here: it only notes which product the tap asked for, and buyGems
        // delivers that one itself.
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct",
            [this](const Java::Arguments& a) { return pack_ = std::get<std::string>(a.at(0)), Java::Value(); });
    }

    // What the player is in the midst of, and what may differ because of it. Only begin is
    // required; the defaults describe a plain level10 farm where no popup is due and chance has no
    // part.
    struct Doing {
        std::function<void()> begin;
        bool (*due)(const PLBasePopUp* popUp) = nullptr;          // what opens by itself
        bool dueAfterStart = false;                   // the saved game owes it too
        Configuration with = PLAIN;
        const char* farm = "level10";
        std::vector<std::string> drawn = {};          // sections in which chance has its part
        bool endsWithFarm = false;                    // undone by a visit that begins before it is complete
    };
    std::map<std::string, Doing> moments();

    enum Leaves { SAME, LATER, NEW };                 // the game that runs, the same a day later, a new one
    // The go function must end with the player on his own farm, or on the way there with the
    // answer given, for the test settles right after it.
    struct Way { const char* name; Leaves leaves; std::function<void()> go; };
    std::vector<Way> ways() {
        // The answer to a loadHome() that was interrupted. The ways that kill the game on the way
        // home don't use it, because the new game begins at home.
        const auto beHome = [this] { answerFarm("{}"); };
        const auto aDay = [this] {
            leave();
            // The clock jumps between leaving and coming back, so the running game finds the 86400
            // seconds gone at once, on its return.
            Clock::pin(LEFT + A_DAY);
            comeBack();
        };
        // "no way" has to stay first: the test takes the first result as the farm that the other
        // ways are measured against.
        return {
            {"no way", SAME, [] {}},
            {"a visit", SAME, [=, this] { goTo("2001"); goHome(); }},
            {"a visit in vain", SAME, [=, this] { ASSERT_TRUE(visits()->visitNeighbor("2001")); fail(); pass(3); answerDialog(1); }},
            {"the background", SAME, [=, this] { leave(); comeBack(); }},
            {"the background on the way home", SAME, [=, this] { goTo("2001"); visits()->loadHome(); leave(); comeBack(); beHome(); }},
            {"a day in the background", LATER, aDay},
            {"a day on the way home", LATER, [=, this] { goTo("2001"); visits()->loadHome(); aDay(); beHome(); }},
            {"an empty battery", SAME, [=, this] { emptyBattery(); }},
            {"a restart", NEW, [=, this] { beginRestart(); endRestart(); }},
            {"a kill", NEW, [=, this] { kill(); }},
            {"a kill on the way home", NEW, [=, this] { goTo("2001"); visits()->loadHome(); kill(); }},
        };
    }

    // It sets the device's clock back by years, until somebody sets it right.
    void emptyBattery() {
        leave();
        Clock::pin(YEAR_2000);
        comeBack();
        pass(1);
        // The clock is set right in the background too, so the game meets the second jump, forward
        // by years, on a return just as it met the first one back.
        leave();
        Clock::pin(LEFT);
        comeBack();
    }

    // The views of the fields in the order of their models, found by location. Callers use each
    // entry unchecked, so every field must have its view on the farm by then.
    static std::vector<PLUIPllowPatch*> fields() {
        std::vector<PLUIPllowPatch*> views;
        for (const Ref<WTObject>& model : *state()->getFarmManager()->getCurrentFarm()->getPatches())
            views.push_back(dynamic_cast<PLUIPllowPatch*>(viewAt(static_cast<PLObject*>(model.get())->getLocation())));
        return views;
    }
    // Hands back the popup it was given, so that a call can be passed straight on to press().
    template <class PopUp> static PopUp* show(PopUp* popUp) {
        popUps()->open(popUp, kPopUpNoTag);
        pass(0.5f);
        return popUp;
    }
    // Calls the handler by its name, as the menu would, without a touch and with no sender. The
    // popup must be one that resolves selectors, and the name is written with its colon, as in
    // "startAction:".
    static void press(PLBasePopUp* popUp, const char* handler) {
        dynamic_cast<SelectorResolver*>(popUp)->resolveMenu(popUp, handler).call(nullptr, 0);
        pass(0.3f);
    }
    void buyGems();
    static void introduceTrain();

    // What comes with time is there already: a building gets ready, and the order board is full.
    std::string settled(const std::string& farm) {
        // The farm begins 300 seconds before LEFT and is started a second time at LEFT -
        // UNTIL_EVENT, so that what the elapsed time brings is already in the file from which each
        // way starts.
        startAnew(Files::read(source() + "/build/deployment/farms/" + farm + ".json").value_or(""), PLAIN, LEFT - 300);
        leave();
        Clock::pin(LEFT - UNTIL_EVENT);
        kill();
        leave();
        // The file is written by a thread of its own. Read before the flush, it could still be the
        // one from before the last leave().
        PLSaveFile::shared().flush();
        return Files::read(document("SampleGameState.json")).value_or("");
    }

    // Half a minute at home, in which the player puts down and closes what he has.
    void settle() {
        // Some moments end in the middle of a gesture. Both fingers are lifted where they last
        // were, before the carried object is put down and the shop and the social popups are
        // closed.
        for (int id = 0; id < 2; ++id) Director::shared()->touches()->inject(TouchPhase::Ended, id, at_.x, at_.y);
        controller()->putDownMovingObject();
        PLControlLayer::sharedControlLayer(true)->closeShopIfOpen(true);
        PLControlLayer::sharedControlLayer(true)->closeSocialUiIfOpen();
        for (int i = 0; i < 60; ++i) {
            // Looking comes before closing, or a popup closed in this round would be missing from
            // seen_. Only the topmost one is closed per round, so a pile is taken down one by one,
            // half a second apart.
            look();
            if (!open().empty()) popUps()->closePopUp(open().back());
            pass(0.5f, 0.25f);
            PLSaveFile::shared().flush();             // who is thanked waits for it, and its thread knows no pinned time
        }
        // This fails also when popups keep coming: 60 rounds close at most 60 of them, and one
        // that opens in the last half second is still there.
        EXPECT_TRUE(open().empty());
    }
    void look() {
        const std::vector<Ref<PLBasePopUp>> all = open();
        // At most one popup may be open, or as many as the player had opened himself. With opened_
        // 0 or 1 a second one fails, unless the topmost is an alert, which may lie over anything.
        // With none open the first comparison holds, so back() isn't reached.
        EXPECT_TRUE(all.size() <= std::max(1UL, opened_) || is<PLAlertLayer>(all.back()))
            << typeid(*all.back()).name() << " lies on " << typeid(*all.front()).name();
        // A popup that stays open over several rounds is entered once. The reference keeps it
        // alive after closing, so that a later popup can't get its address and be taken for it.
        for (const Ref<PLBasePopUp>& popUp : all)
            if (std::ranges::find(seen_, popUp) == seen_.end()) seen_.push_back(popUp);
    }
    // Each entry of that name whose value is a text or a number.
    static void eraseEach(std::string& json, const std::string& key) {
        // Works on the bare text and expects compact JSON: no space after the colon, and no
        // escaped quote within a text.
        const std::string name = '"' + key + "\":";
        for (std::size_t at = 0; (at = json.find(name, at)) != json.npos;) {
            const std::size_t value = at + name.size();
            const std::size_t end = json[value] == '"' ? json.find('"', value + 1) + 1 : json.find_first_not_of("-0123456789", value);
            // The comma behind the value goes with it: {"pos_x":12,"pos_y":3} becomes {"pos_y":3}.
            // After a last entry the comma before it remains, which does no harm, since both sides
            // are cut alike and only compared. The search goes on at the same place, where the
            // rest has moved up.
            json.erase(at, end - at + (json[end] == ','));
        }
    }
    // Where somebody walks to, and what he wishes for, is drawn anew.
    static Sections withoutChance(Sections game, const std::vector<std::string>& drawn = {}) {
        // Only these sections lose single entries, and the rest of each is still compared. The
        // game comes in by value, so the caller's sections stay whole.
        for (const char* name : {"0", "mystery_box", "pets", "npc_visitors"})
            if (const auto found = game.find(name); found != game.end())
                for (const char* key : {"pos_x", "pos_y", "coins", "quantity", "item_meta_id"}) eraseEach(found->second, key);
        // Here the whole section goes, for the moments after which chance decides more than single
        // entries.
        for (const std::string& name : drawn) game.erase(name);
        return game;
    }

    std::string pack_;
    int purchases_ = 0;                               // the store names each anew
    // Cleared for each way, before its moment begins.
    std::vector<Ref<PLBasePopUp>> seen_;
    std::size_t opened_ = 0;                          // by the player
};

// Buys as the player does: a tap on the middle of the pack's label makes the game ask the store,
// which fills pack_. The purchase is then built with that product and reported as consumed.
void LeavingTest::buyGems() {
    show(PLInAppPopUp::getInstance(kPremiumGems));
    const Label* pack = find("Handful of gems");
    ASSERT_TRUE(pack);
    const Point at = pack->convertToWorldSpace({pack->getContentSize().width / 2, pack->getContentSize().height / 2});
    finger(TouchPhase::Began, at);
    finger(TouchPhase::Ended, at);
    const Ref<WTMap> purchase =
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(purchaseJson("A1", "T" + std::to_string(++purchases_))));
    // Only after the tap is the product known, so the tap has to come first.
    purchase->setString("productId", pack_);
    WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(WTJsonUtil::getStringFromMap(purchase)));
}

// With the level that brings it.
void LeavingTest::introduceTrain() {
    // One level below the one that unlocks the train, so that the single step of reachNextLevel()
    // crosses it.
    player()->setLevel(state()->getTrainOrdersManager()->getTrainUnlockLevel() - 1);
    // These steps have their bits in the second flag word, which begins with step 32: step 33 is
    // bit 1. With the bits cleared, the lessons count as not yet given.
    for (const int step : {kStepTrainIntro, kStepStationGuide, kStepStationRepair, kStepStationSeen})
        player()->updateTutorialFlag2(player()->getTutorialFlag2() & ~(1U << (step - 32)));
    reachNextLevel();
    pass(3);
    // Exactly one popup must have come with the level. The introduction gets its time only after
    // that one is closed.
    ASSERT_EQ(open().size(), 1U);
    popUps()->closePopUp(open().front());
    pass(3);
    // While a lesson runs the settings button is missing. Were it there, the ways would be tried
    // from an ordinary farm and prove nothing about the introduction.
    ASSERT_EQ(buttons().find("settingsButton"), std::string::npos);
}

// The moments by name. Each begin leaves the game in the midst of the matter and doesn't tidy up;
// that is left to settle().
std::map<std::string, LeavingTest::Doing> LeavingTest::moments() {
    return {
        {"TheFriendsAreOpen", {[] { PLControlLayer::sharedControlLayer(true)->socialClicked(); }}},
        {"AHarvestRuns", {[] {
             // Goes over the fields in turn and ends with the first that refuses.
             for (PLUIPllowPatch* field : fields())
                 if (field->handleCollisionOnObject(kPllowHarvest, nullptr, "") == kResultRefused) return;
         }}},
        {"AMakerBegins", {[] {
             constexpr const char *BAKERY = "1_6_1", *BREAD = "3_1_1";
             auto* bakery = dynamic_cast<PLUIMaker*>(state()->getFarmManager()->getMakerForKey(BAKERY));
             const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
             recipe->setKey(BREAD);
             bakery->speedUpCurrentProcess();          // makes room
             // Counted after the speeding up, so that the difference of one comes from the new
             // recipe alone.
             const int places = bakery->getEmptySlots();
             bakery->handleInputOperation(recipe);
             ASSERT_EQ(bakery->getEmptySlots(), places - 1);
         }}},
        {"AnObstacleIsBeingClearedAway", {[] {
                                              // Tries the obstacles one after the other and stops
                                              // at the first that accepts. If none does, the
                                              // moment fails rather than pass with nothing begun.
                                              for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
                                                  if (auto* each = dynamic_cast<PLUIObstacle*>(child.get());
                                                      each && each->handleCollisionOnObject(nullptr) == kResultDone)
                                                      return;
                                              FAIL() << "no tool for any";
                                          },
                                             nullptr, false, PLAIN, "level10", {}, true}},
        {"AFenceIsCarried", {[this] {
             constexpr GridPoint FREE{17, 24};
             lookAt(FREE);
             // The touch that carries the fence is never ended here, so the fence is still in the
             // air when the player leaves.
             controller()->createAndProposeUIObject(
                 VGObject::getObjectForKey("1_1_1"), kObjectDecoration, makeRef<Touch>(0, pointOf(FREE)));
             controller()->applyCurrentActionOnTouchesMovedAtModelPoint(FREE);
         }}},
        {"AnOrderIsShipped", {[] {
                                  popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
                                  pass(0.4f);
                                  auto* board = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLOrdersPopup>(kPopUpOrders);
                                  // Stocks the goods of all orders, whichever of them the board
                                  // has chosen to ship.
                                  for (const auto& [key, order] : *state()->getOrdersManager()->getOrdersMap())
                                      for (const Ref<WTObject>& item : *static_cast<PLOrdersModel*>(order.get())->getOrderItems())
                                          PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(
                                              static_cast<PLOrderItemModel*>(item.get())->getMetaId(), 5);
                                  // The board was opened before the goods came, so it is refreshed
                                  // before its button is pressed.
                                  board->refreshViews(1);
                                  board->shipButtonPressed();
                              },
                                 nullptr, false, PLAIN, "level10", {"orders"}}},
        {"ATrainComesIn", {[] {
                               state()->getTrainOrdersManager()->generateNewTrainOrders(0, true, false, false);
                               state()->getTrainOrdersManager()->loadUITrain();
                               pass(3);
                           },
                              nullptr, false, PLAIN, "level14", {"train", "train_orders"}}},
        {"TheFirstTrainIsIntroduced", {introduceTrain, nullptr, false, PLAIN, "level10", {"train", "train_orders", "orders"}}},
        {IN_RUINS, {introduceTrain, nullptr, false, PLAIN, "level10", {"train", "train_orders", "orders"}}},
        {"AnEventBegins", {beginEvent, is<PLEventIntroPopUp>, true, EVENT}},
        {"AnAwardComes", {[] { state()->getRewardsManager()->populate(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(AWARD))); },
                             is<PLEventRewardsPopUp>}},
        {"ALevelIsReached", {reachNextLevel, is<PLLevelUpPopUp>}},
        {"ALevelBringsVisitors",
            {[] {
                 // Set directly, so that of all the levels since the saved one only the step
                 // beyond 6 is reached by playing.
                 player()->setLevel(6);
                 reachNextLevel();
             },
                is<PLLevelUpPopUp>, false, PLAIN, "level5", {"npc_visitors", "peddler", "0", "mystery_box", "orders"}}},
        {"ANewLevelIsCelebrated", {[] {
                                       reachNextLevel();
                                       // Here the popup has three seconds to open before the
                                       // player leaves, while in ALevelIsReached he is gone at
                                       // once and it is still to come.
                                       pass(3);
                                   },
                                      is<PLLevelUpPopUp>}},
        {"GemsAreBought", {[this] { buyGems(); }, is<PLAlertLayer>}},
        {"AFilmPaidForABox", {[] {
                                  auto* popUp = show(PLMysteryBoxUnlockPopUP::getInstance(state()->getMysteryBoxManager()->getModel()));
                                  press(popUp, "watchVideoPressed:");
                                  // No film is played: the popup is told directly that one was
                                  // watched. Since the saved game owes the box as well, its
                                  // confirmation must come even after a new start.
                                  popUp->onSponsorPayActivityResponse(kPLSponsorPayRewardedVideo, PLSponsorPayOffersManager::WATCHED);
                                  pass(0.3f);
                              },
                                 is<PLMysteryBoxOpenConfirmationPopUp>, true, PLAIN, "level10", {"0", "mystery_box"}}},
        {"TheWheelTurns", {[] { press(show(PLDailyLoginSpin::getInstance(nullptr)), "startAction:"); }}},
        {"ALesson", {[] {
             // Clears the step's bit before playing it, so that a farm which has had this lesson
             // gets it again.
             player()->updateTutorialFlag(player()->getTutorialFlag() & ~(1U << kStepThanks));
             state()->getTutorialManager()->playTutorial(kStepThanks);
             pass(2);
             ASSERT_EQ(buttons().find("settingsButton"), std::string::npos);
         }}},
    };
}

TEST_P(LeavingTest, EachWayEndsOnTheSameFarm) {
    // A copy, because the map that moments() returns is gone at the end of this line.
    const Doing moment = moments().at(GetParam());
    const std::string farm = settled(moment.farm);
    Sections untouched, stayed;
    // Outcomes that had their fresh start already. Several ways mostly end alike, and an equal one
    // isn't started again.
    std::set<std::pair<Sections, std::string>> compared;          // with a fresh start
    for (const Way& way : ways()) {
        SCOPED_TRACE(way.name);
        startAnew(farm, moment.with);
        Clock::pin(LEFT);
        // The saved game before anything was begun, taken once; it is what a moment that was
        // undone must have gone back to.
        if (untouched.empty()) untouched = saved();
        seen_.clear();
        moment.begin();
        // Counted after the moment began and before the way is gone: what is open now may lie
        // together, what comes later may not.
        opened_ = open().size();
        look();
        way.go();
        settle();
        ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
        ASSERT_TRUE(isOnFarm());
        const auto came = moment.due ? std::ranges::count_if(seen_, moment.due) : 0;
        EXPECT_LE(came, 1);
        // Something due may be missing only in a new game that doesn't owe it. An award that came
        // just before a kill may be lost; the intro of an event may not.
        EXPECT_TRUE(came == 1 || !moment.due || (way.leaves == NEW && !moment.dueAfterStart)) << "what was due did not come";
        const Sections now = saved();
        if (!open().empty()) settle();                // the return greeted him, for the lessons are over only now
        const std::string pressed = buttons();
        if (stayed.empty()) stayed = now;
        // After a start all of it happened, or nothing.
        const bool undone = (way.leaves == NEW || moment.endsWithFarm) && withoutChance(now) == withoutChance(untouched);
        // A day changes the farm by itself, so those ways are compared only with their own fresh
        // start below.
        if (way.leaves != LATER && !undone) same(withoutChance(now, moment.drawn), withoutChance(stayed, moment.drawn));
        if (!compared.emplace(withoutChance(now), pressed).second) continue;
        kill();
        settle();
        EXPECT_EQ(buttons(), pressed) << "after a fresh start";
        // The drawn sections are compared here too: the new game reads what was drawn from the
        // file and doesn't draw it again.
        same(withoutChance(saved()), withoutChance(now));
    }
}

// Each name must be a key of moments(), whose at() throws otherwise. As it is also the name of the
// test, it may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(While, LeavingTest,
    ::testing::Values("TheFriendsAreOpen", "AHarvestRuns", "AMakerBegins", "AnObstacleIsBeingClearedAway", "AFenceIsCarried",
        "AnOrderIsShipped", "ATrainComesIn", "TheFirstTrainIsIntroduced", IN_RUINS, "AnEventBegins", "AnAwardComes", "ALevelIsReached",
        "ALevelBringsVisitors", "ANewLevelIsCelebrated", "GemsAreBought", "AFilmPaidForABox", "TheWheelTurns", "ALesson"),
    [](const auto& moment) { return std::string(moment.param); });
}
