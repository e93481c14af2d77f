// Whom the advertising kits are offered to, and that the gems they earn are there exactly once.
#include "loading/SeamsWorld.h"

#include "PLCustomOfferManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStarterPackModel.h"
#include "PLVideoOfferingCharacterLayer.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "marketingSdksX.h"

#include <utility>

namespace {

constexpr int DAY = 86400;

// Two calls of the kit's helper are replaced: hasFilm decides whether a film is at hand, and
// fetched counts the requests for one. A test calls start() itself, because some rewrite the saved
// files first and start several times. What the player has earned is followed in two places: the
// purse, and the amount that the settings keep under "rewarded_gems" until a save holds it.
class AdvertisingTest : public SeamsWorld {
protected:
    static constexpr const char* KIT = "com/orv/analytics/SponsorPayHelper";
    // The film has three sets of limits, told apart by their endings, one for each place that
    // offers it. The limits on gems, level and days are equal in all three, so one player can be
    // checked against every place. Only the visitor's set also has display counts and a
    // probability, and only the visitor and the daily bonus name a reward here, 2 and 3 gems.
    static constexpr const char* RULES = R"({
        "offer_wall": {"conditions": {"days_since_last_purchase": 2, "max_gem": 20, "days_since_registration": 3, "min_level": 4}},
        "interstitial": {"conditions": {"days_since_last_purchase": 2, "min_level": 4, "max_display_count": 2, "truck_ui_open_count": 1}},
        "rewarded_video": {"conditions": {
            "days_since_last_purchase_npc": 2, "max_gem_npc": 20, "days_since_registration_npc": 3, "min_level_npc": 4,
            "max_display_count_day_npc": 2, "max_display_count_session_npc": 2, "display_probability_npc": 100, "rewarded_gems_npc": 2,
            "days_since_last_purchase_dl": 2, "max_gem_dl": 20, "days_since_registration_dl": 3, "min_level_dl": 4, "rewarded_gems_dailybonus": 3,
            "days_since_last_purchase_mb": 2, "max_gem_mb": 20, "days_since_registration_mb": 3, "min_level_mb": 4}}})";

    AdvertisingTest() : SeamsWorld("level5") {
        Java::standIn(KIT, "isSponsorPayVideoAvailable", [this](const Java::Arguments&) { return hasFilm; });
        Java::standIn(KIT, "getSponsorPayVideo", [this](const Java::Arguments&) {
            ++fetched;
            return Java::Value();
        });
    }
    ~AdvertisingTest() override { end(); }

    // The rules go to the manager that belongs to the game state, so the game has to be started
    // first. A new start needs them loaded again, which is why both steps are kept together.
    void start() {
        SeamsWorld::start();
        offers()->loadFromServer(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(RULES)));
    }
    static PLSponsorPayOffersManager* offers() { return state()->getSponsorPayManager(); }
    static marketingSdksX* bridge() { return marketingSdksX::sharedInstance(); }
    // Of the codes used here, 101 is a film watched to its end and pays, while 100 is one that
    // failed and takes the promised gems back.
    static void endFilm(int code) { bridge()->onSponsorPayActivityResponse("rewarded_video_request", code); }
    // A result of -1 means that the entry was never written, and 0 that it was written and has
    // since been cleared. The tests tell the two apart.
    static int waiting() { return WTUserDefaults::sharedInstance()->getIntForKey("rewarded_gems", -1); }
    Books books() const override { return {{"gems", player()->getBucks()}}; }

    // What of the settings was not written yet is gone, or had just been written.
    void killAll(bool settingsWritten) {
        if (settingsWritten) WTUserDefaults::sharedInstance()->flush();
        kill(true);
        settleSaves();
    }
    // Time and flushing take turns for two seconds in all. A save has to be written before the
    // gems it holds may be cleared from the settings, and that clearing needs time of its own
    // afterwards.
    static void settleSaves() {
        for (int round = 0; round < 4; ++round) {
            pass(0.5f);
            PLSaveFile::shared().flush();
        }
    }

    bool hasFilm = true;
    int fetched = 0;
};

// The defaults stand exactly on the limits of RULES: 20 gems, level 4, three days since
// registration, no purchase. A case therefore changes a single field to cross a single limit.
struct Player {
    int gems = 20, level = 4;
    std::int64_t registeredAgo = 3 * DAY, boughtAgo = -1;       // -1: never
};

// Takes the present user's map, changes four values and loads it back, so everything else about
// the player stays. Times are counted back from the server's time, and a negative age lies in the
// future. Since -1 is taken for "never" and stored as 0, a purchase one second ahead cannot be
// expressed. A failed ASSERT leaves only this function; the calling test goes on.
void become(const Player& who) {
    PLUser* user = PLGameState::sharedGameState(true)->getUser();
    const std::int64_t now = VGGameLoader::sharedInstance()->getServerTime();
    const auto map = Ref<WTMap>::adopt(user->getMapR());
    map->setInt("bucks", who.gems);
    map->setInt("level", who.level);
    map->setLong("created", now - who.registeredAgo);
    map->setLong("last_gem_purchase", who.boughtAgo == -1 ? 0 : now - who.boughtAgo);
    ASSERT_TRUE(user->loadFromServerMap(map));
}

}

TEST_F(AdvertisingTest, OffersGoByGemsLevelAndDays) {
    start();
    // The interstitial wants the truck board opened once in the session. Without this line it
    // would be refused in every case below, whatever the player is like.
    offers()->incrementTruckUiOpenCountSession();
    struct Case {
        const char* name;
        Player player;
        bool forGems, interstitial;
    };
    // Added to LEFT, this age no longer fits into 32 bits and puts the time stored far below zero.
    // Offers for gems are then refused, while the interstitial is still allowed.
    constexpr std::int64_t EVER = std::numeric_limits<std::int32_t>::max();
    // The limits themselves are let in: 20 gems pass and 21 do not; a purchase 172800 seconds ago
    // passes and one of 172799 does not. The interstitial has no rule for gems or registration, so
    // it stays open for the player with 21 gems and for the one registered a second too late.
    for (const auto& [name, who, forGems, interstitial] :
        {Case{"at each limit", {}, true, true}, {"a gem too many", {.gems = 21}, false, true},
            {"a level too few", {.level = 3}, false, false}, {"a second too young", {.registeredAgo = 3 * DAY - 1}, false, true},
            {"bought a day ago", {.boughtAgo = 2 * DAY - 1}, false, false}, {"bought two days ago", {.boughtAgo = 2 * DAY}, true, true},
            {"registered by a clock that was ahead", {.registeredAgo = -DAY}, true, true},
            {"bought by such a clock", {.boughtAgo = -DAY}, true, true},
            {"never registered", {.registeredAgo = static_cast<std::int64_t>(LEFT) + EVER}, false, true},
            {"a purchase before all time", {.boughtAgo = static_cast<std::int64_t>(LEFT) + EVER}, false, true}}) {
        SCOPED_TRACE(name);
        become(who);
        EXPECT_EQ(offers()->shouldShowOfferWallOffer(), forGems);
        EXPECT_EQ(offers()->shouldShowInterstitialOffer(), interstitial);
        for (const kSponsorPayCallFrom from : {kSponsorPayVisitor, kSponsorPayDailyBonus, kSponsorPayMysteryBox})
            EXPECT_EQ(offers()->shouldShowRewardedVideoOffer(from), forGems) << from;
    }
    become({});
    // A place that is none of the three above has no rules, and is refused even for a player who
    // meets all the limits.
    EXPECT_FALSE(offers()->shouldShowRewardedVideoOffer(static_cast<kSponsorPayCallFrom>(4)));
    // As long as a film is at hand, asking does not fetch another.
    EXPECT_EQ(fetched, 0);
    hasFilm = false;
    EXPECT_FALSE(offers()->shouldShowRewardedVideoOffer(kSponsorPayMysteryBox));
    EXPECT_EQ(fetched, 1);                                        // for the next time
    hasFilm = true;

    // A maximum that is missing lets nobody in, and so do rules without conditions.
    offers()->loadFromServer(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
        R"({"offer_wall": {"conditions": {"min_level": 1}}, "interstitial": {"conditions": {"min_level": 1}},
        "rewarded_video": {"conditions": {"max_gem_npc": 99, "max_display_count_day_npc": 9, "max_display_count_session_npc": 9, "display_probability_npc": 0}}})")));
    // The visitor's rules do have their maxima here, but a probability of 0, which must not let a
    // film through by any draw.
    EXPECT_FALSE(offers()->shouldShowOfferWallOffer() || offers()->shouldShowInterstitialOffer() ||
                 offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor));
    offers()->loadFromServer(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"rewarded_video": {}})")));
    EXPECT_FALSE(offers()->shouldShowOfferWallOffer() || offers()->shouldShowInterstitialOffer() ||
                 offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor));
    // Loading replaces the earlier rules entirely: the 2 gems of RULES are gone and not kept as a
    // default.
    EXPECT_EQ(offers()->getVideoRewardedGems(kSponsorPayVisitor), 0);
}

// He has paid for gems, though something else came with them.
TEST_F(AdvertisingTest, WhoHasBoughtAPackSeesNoFilms) {
    start();
    constexpr const char* PACK = R"({"cid":"starter_pack_1","starter_pack_gems":5,"starter_pack_coins":9,
        "starter_pack_deco_item_key":"1_1_4","starter_pack_price":2,"starter_pack_bundle_id":"a","starter_pack_discount_rate":50,
        "starter_pack_discounted_price":1,"starter_pack_start_at":1800000000,"starter_pack_expire_after":9})";
    constexpr const char* OFFER = R"({"CustomConfig":{"level_offers":{"level_10":{"offer_id":"level_offer_10","offer_price":"$1.99",
        "orignal_price":"$3.99","itemKeys":["2_1_1"],"2_1_1":5,"details":{"title_en":"a","detail_en":"b","discount_en":"c"}}}}})";
    const auto parse = [](const char* text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); };
    PLGameConstants::sharedGameConstants(true)->populateCustomObj(parse(OFFER));
    // The two ways by which gems are bought along with other things. Each has to record the
    // purchase time itself, and the loop puts both to the same test.
    const std::function<void()> purchases[] = {
        [&] {
            const Ref<PLStarterPackModel> pack = makeRef<PLStarterPackModel>();
            ASSERT_TRUE(pack->populate(parse(PACK)));
            pack->give();
        },
        [] { ASSERT_TRUE(state()->getCustomOfferManager()->awardProduct("level_offer_10")); }};
    for (const auto& buy : purchases) {
        // Also sets the last purchase back to "never", so the second way does not profit from the
        // first. Five gems are well below the limit of 20; what refuses the film afterwards is the
        // purchase.
        become({.gems = 0});
        ASSERT_TRUE(offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor));
        buy();
        EXPECT_EQ(player()->getBucks(), 5);
        EXPECT_FALSE(offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor));
    }
}

TEST_F(AdvertisingTest, OffersEndForTheSessionAndForTheDay) {
    start();
    become({});
    const auto now = static_cast<std::int64_t>(LEFT);
    EXPECT_FALSE(offers()->shouldShowInterstitialOffer());        // the board was not opened yet
    offers()->incrementTruckUiOpenCountSession();
    EXPECT_TRUE(offers()->shouldShowInterstitialOffer());
    // In the first round the interstitial is refused only because it was shown in this session,
    // and comes back when the session's marks are reset. In the second the day's count has reached
    // 2, so the reset no longer helps.
    for (const int shown : {1, 2}) {
        offers()->setIsInterstitialDisplayedSession(true);
        offers()->incrementInterstitialDisplayedCountDay(now);
        offers()->incrementVideoDisplayCountSessionAndDay(now);
        EXPECT_FALSE(offers()->shouldShowInterstitialOffer());
        EXPECT_EQ(offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor), shown < 2);
        // The mystery box has no display counts in its rules, so films shown elsewhere do not use
        // it up.
        EXPECT_TRUE(offers()->shouldShowRewardedVideoOffer(kSponsorPayMysteryBox));
        offers()->invalidateInterstitialSessionDependencies();
        // The board is opened again so that a missing opening cannot be the reason for a refusal
        // in the next check.
        offers()->incrementTruckUiOpenCountSession();
        EXPECT_EQ(offers()->shouldShowInterstitialOffer(), shown < 2);
        EXPECT_EQ(offers()->shouldShowRewardedVideoOffer(kSponsorPayVisitor), shown < 2);
    }
    // A count still holds exactly 86400 seconds after the last showing and is 0 one second later.
    EXPECT_EQ(offers()->getInterstitialDisplayedCountDay(now + DAY), 2);
    EXPECT_EQ(offers()->getVideoDisplayedCountPerDay(now + DAY), 2);
    EXPECT_EQ(offers()->getInterstitialDisplayedCountDay(now + DAY + 1), 0);
    EXPECT_EQ(offers()->getVideoDisplayedCountPerDay(now + DAY + 1), 0);
    // A showing dated a year ahead must not block films until that year has passed; seen from the
    // present it counts as 0.
    offers()->incrementVideoDisplayCountSessionAndDay(now + 365 * DAY);       // by a clock that was ahead
    EXPECT_EQ(offers()->getVideoDisplayedCountPerDay(now), 0);
    EXPECT_TRUE(offers()->shouldShowInterstitialOffer());
}

TEST_F(AdvertisingTest, GemsAreGivenOnceWhereverTheGameEnds) {
    const auto earn = [](int gems) { bridge()->awardFreeCurrency(gems); };
    const auto save = [] { state()->getGameStateHandler()->saveNow(); };
    const auto give = [] { offers()->awardPendingGems(); };
    // The steps before the game is killed, and how many gems the player must have more than
    // before, no matter at which step the settings were last written.
    struct Ending {
        const char* name;
        std::function<void()> happen;
        int gems;
    };
    // The hard case is a save that holds the gems while the settings still list them as waiting:
    // paying them again would make 10 out of 5. The opposite danger is in the first line: with the
    // settings not flushed by the test, 5 gems must still survive, so earning has to write them at
    // once.
    const Ending endings[] = {
        {"earned", [&] { earn(5); }, 5},
        {"given", [&] { earn(5); give(); }, 5},
        {"saved, but nobody heard of it", [&] { earn(5); give(); save(); }, 5},
        {"saved, and more was earned", [&] { earn(5); give(); save(); earn(3); }, 8},
        {"all saved and cleared", [&] { earn(5); give(); settleSaves(); EXPECT_EQ(waiting(), 0); }, 5},
        {"cleared, and more was given", [&] { earn(5); give(); settleSaves(); earn(3); give(); }, 8},
        {"more was given before the clear", [&] { earn(5); give(); earn(3); give(); save(); }, 8},
        {"asked for twice", [&] { earn(5); give(); give(); settleSaves(); give(); }, 5}};
    // Kept in memory, so that each of the sixteen runs, eight endings with two states of the
    // settings, can begin from the same saved game.
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    for (const auto& [name, happen, gems] : endings)
        for (const bool settingsWritten : {false, true}) {
            SCOPED_TRACE(std::string(name) + (settingsWritten ? ", settings written" : ""));
            // Clock, save and settings are put back before start(), which reads them. Gems left
            // waiting by the run before would otherwise be paid in this one.
            Clock::pin(LEFT);
            WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
            std::filesystem::remove(WTUserDefaults::getPersistedPath());
            start();
            settleSaves();
            const int before = player()->getBucks();
            happen();
            // One restart is not enough: gems paid but not cleared would only be paid again by a
            // later one.
            for (int restart = 0; restart < 3; ++restart) {
                killAll(settingsWritten);
                EXPECT_EQ(player()->getBucks(), before + gems) << "start " << restart + 1;
            }
            end();
        }
}

// A clear speaks only for what a save holds; what was earned since stays.
TEST_F(AdvertisingTest, ALateClearTakesOnlyWhatWasGiven) {
    start();
    settleSaves();
    const int before = player()->getBucks();
    // With nothing earned, a clear does not even create the entry.
    offers()->clearPendingGems();
    EXPECT_EQ(waiting(), -1);
    bridge()->awardFreeCurrency(5);
    offers()->clearPendingGems();
    EXPECT_EQ(waiting(), 5);
    offers()->awardPendingGems();
    // The 5 gems are in the purse now but in no finished save. Were they cleared here and the game
    // killed, they would be lost.
    offers()->clearPendingGems();                                 // of a save that began before
    EXPECT_EQ(waiting(), 5);
    bridge()->awardFreeCurrency(3);
    // The save holds the 5 given and not the 3 earned after them, so 8 less 5 leaves 3 waiting.
    settleSaves();
    EXPECT_EQ(waiting(), 3);
    offers()->awardPendingGems();
    settleSaves();
    EXPECT_EQ(waiting(), 0);
    EXPECT_EQ(player()->getBucks(), before + 8);
}

TEST_F(AdvertisingTest, AFilmPaysWhenItWasWatchedToItsEnd) {
    start();
    settleSaves();
    bridge()->awardFreeCurrency(5);                               // of the offer wall, not given yet
    const int before = player()->getBucks();
    const auto offer = [] {
        Ref<PLVideoOfferingCharacterLayer> popUp(PLVideoOfferingCharacterLayer::getInstance(kSponsorPayDailyBonus, "", ""));
        popUps()->open(popUp, kPopUpNoTag);
        return popUp;
    };
    // The film fails; or there is no answer and the player refuses after all.
    for (const bool answers : {true, false}) {
        const Ref<PLVideoOfferingCharacterLayer> popUp = offer();
        popUp->yesButtonPressed();
        popUp->yesButtonPressed();
        // The 3 gems of the daily bonus are noted as soon as the film is started, on top of the 5
        // from the offer wall. The second press adds nothing.
        EXPECT_EQ(waiting(), 8);
        if (answers) endFilm(100);
        else popUp->closeByButton();
        EXPECT_FALSE(popUp->getParent());
        EXPECT_EQ(waiting(), 5);
        // The promise was taken back, so a late report of a watched film finds nothing to pay.
        endFilm(101);
        EXPECT_EQ(player()->getBucks(), before);
    }
    const Ref<PLVideoOfferingCharacterLayer> popUp = offer();
    endFilm(101);                                                 // somebody else's
    EXPECT_TRUE(popUp->getParent());
    // A film sends the game into the background. The permission to restart on return is given here
    // on purpose, and agreeing to the film must withdraw it, or the game would restart before the
    // film's result is in.
    PLGameRestartManager::getSharedInstance(true)->gameCanRestartOnResume();
    popUp->yesButtonPressed();
    PLGameRestartManager::getSharedInstance(true)->gamePaused();
    EXPECT_EQ(PLGameRestartManager::getSharedInstance(true)->getIsGameRestartable(), -1);
    // Paying also hands over what was waiting from the offer wall: 5 and 3 make 8, and the second
    // report adds nothing.
    endFilm(101);
    endFilm(101);
    EXPECT_FALSE(popUp->getParent());
    settleSaves();
    EXPECT_EQ(player()->getBucks(), before + 8);
    EXPECT_EQ(waiting(), 0);

    // The game does not survive the film: the next start pays it.
    offer()->yesButtonPressed();
    // The settings already hold the 3 gems when the game dies, since agreeing had noted them: 8
    // and 3 make 11.
    killAll(true);
    EXPECT_EQ(player()->getBucks(), before + 11);
}
