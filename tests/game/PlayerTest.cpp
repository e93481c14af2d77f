// The player's two records: balances within their bounds, and what is saved is what is loaded.
#include "farm/FarmWorld.h"

#include "PLUserState.h"
#include "WTString.h"

#include <limits>
#include <vector>

namespace {

// Checks the player's record and the per-user statistics in two ways: through their update
// methods, whose results must stay within bounds, and through a round trip of save, load and save
// again, whose JSON texts must match. Records are built from a minimal JSON text to which each
// test appends its own fields, so a test shows only the values it is about. The last test turns to
// the root state that holds both, its id counter and what its resets clear or keep.
constexpr int MOST = std::numeric_limits<int>::max();
// Left without its closing brace so that record() can append fields and close it. A field given
// again, such as level, stands twice in the text, and the tests count on the later one winning.
constexpr const char* LEAST_RECORD = R"({"cid":"u1","level":4,"obj_max_id":7,"tutorial_step":2,"tutorial_substep":1,"language":"en")";

class PlayerTest : public SavedWorld {
protected:
    static Ref<WTMap> map(const std::string& json) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json)); }
    static Ref<WTMap> record(const std::string& more) { return map(LEAST_RECORD + more + "}"); }
    static std::string text(const WTMap* record) { return WTJsonUtil::getStringFromMap(record); }
};

TEST_F(PlayerTest, BalancesNeverLeaveTheirBounds) {
    PLUser* user = player();
    // The same amounts go through coins and bucks. 10 less 40 stops at 0, and MOST plus MOST stays
    // at MOST. Subtracting -MOST - 1, whose negation does not fit an int, must also end at MOST.
    // Operation 7 is none of the known ones: the balance stays 10, yet the call still marks the
    // user changed and is logged.
    struct Case { int before; kGArithmaticOperationType operation; int amount, after; };
    for (const Case& c :
        {Case{10, kOperationAdd, 5, 15}, {10, kOperationSubtract, 4, 6}, {10, kOperationSubtract, 40, 0}, {MOST, kOperationAdd, MOST, MOST},
            {10, kOperationSubtract, -MOST - 1, MOST}, {10, static_cast<kGArithmaticOperationType>(7), 5, 10}}) {
        // Taken before the setters, so the expected count + 2 also shows that setCoins and
        // setBucks log nothing and each update logs once.
        const int count = user->getLogCount();
        user->setCoins(c.before);
        user->setBucks(c.before);
        // Cleared after the setters, so that only updateCoins can be what raises the flag checked
        // next.
        user->setIsUserChanged(false);
        user->updateCoins(c.operation, c.amount);
        EXPECT_TRUE(user->getIsUserChanged());
        user->updateBucks(c.operation, c.amount);
        EXPECT_EQ(user->getCoins(), c.after) << c.amount;
        EXPECT_EQ(user->getBucks(), c.after) << c.amount;
        EXPECT_EQ(user->getLogCount(), count + 2);
    }
    // The first call fills the balance and the second would overflow it.
    for (const int cards : {MOST, MOST}) user->updateVouchers(kOperationAdd, cards);
    EXPECT_EQ(user->getVouchers(), MOST);
    user->setExperience(-3);
    EXPECT_EQ(user->getExperience(), 0);
    PLUserState* stats = state()->getUserStats();
    stats->setTrainPoints(3);
    stats->addAndUpdateTrainPoints(5, kOperationSubtract);
    EXPECT_EQ(stats->getTrainPoints(), 0);
}

TEST_F(PlayerTest, Tickets) {
    PLUser* user = player();
    EXPECT_EQ(user->getTicketsCountForMetaId("2_11_1"), 0);      // each type of the catalogue starts with none
    EXPECT_TRUE(user->getTicketsMap() && user->getTicketsMap()->getValueForKey("2_11_1"));
    user->updateTicketsByMetaId("2_11_1", kOperationAdd, 5);
    user->updateTicketsByMetaId("2_11_1", kOperationSubtract, 2);
    user->updateTicketsByMetaId("2_11_1", kOperationAdd, 0);
    user->updateTicketsByMetaId("", kOperationAdd, 5);
    // 0 + 5 - 2 + 0 leaves 3; the update with an empty id must not count here.
    EXPECT_EQ(user->getTicketsCountForMetaId("2_11_1"), 3);
    // A user without a ticket map: subtracting from an unknown type must neither create the map
    // nor mark the user changed.
    PLUser fresh;
    fresh.updateTicketsByMetaId("x", kOperationSubtract, 1);
    EXPECT_FALSE(fresh.getTicketsMap() || fresh.getIsUserChanged());
}

TEST_F(PlayerTest, LoadsWhatItSaved) {
    PLUser* user = player();
    // The tutorial flag is an unsigned set of 32 bits stored as a signed number, so -2147483648
    // must come back as 0x80000000. The escaped quotes in the name must survive the text form as
    // well.
    ASSERT_TRUE(user->loadFromServerMap(record(
        R"(,"user_name":"A \"quoted\" name","coins":12,"bucks":3,"xp":44,"vouchers":2,"log_count":9,"created":1600000000,"multi_factor":2,
        "purchasedbucks":5,"tutorial_completion_flag":-2147483648,"double_spin":1,"tickets":{"2_11_1":4},"platform":1,"friend_incentive_rewarded":3,"jsonV":7)")));
    // The loaded platform is kept as the previous one, while the next save writes 2 in its place.
    EXPECT_EQ(user->getPreviousPlatform(), 1);
    EXPECT_EQ(user->getMulitplicatinFactor(), 2);
    EXPECT_TRUE(user->getIsPayingUser());
    EXPECT_EQ(user->getTutorialFlag(), 0x80000000u);
    const Ref<WTMap> saved = Ref<WTMap>::adopt(user->getMapR());
    EXPECT_EQ(WTMap::getLongValueForKey(saved, "updated", 0), Clock::now());
    EXPECT_EQ(WTMap::getIntValueForKey(saved, "platform", 0), 2);
    PLUser other;
    ASSERT_TRUE(other.loadFromServerMap(map(text(saved))));
    // Compares two saves rather than single getters, so a field lost on loading shows up as a
    // difference in the text. The time in "updated" is part of it, so both saves must see the same
    // clock.
    EXPECT_EQ(text(Ref<WTMap>::adopt(other.getMapR())), text(saved));
    // Parsed and written again before comparing, so the spacing of getAsJSON does not matter.
    // Several names differ from the saved record, such as multiFactor for multi_factor.
    EXPECT_EQ(text(map(user->getAsJSON())),
        R"({"bucks":3,"coins":12,"deductedBucks":0,"deductedCoins":0,"jsonV":7,"level":4,"multiFactor":2,"obj_max_id":7,)"
        R"("offerBucks":0,"offerCoins":0,"purchasedBucks":5,"purchasedCoins":0,"tool_gen_count":0,"user_id":"u1","vouchers":2,"xp":44})");
    // The level drops from 4 to 1, and the factor loaded as 2 must fall back to 1 with it.
    user->setLevel(1);
    EXPECT_EQ(user->getMulitplicatinFactor(), 1);
}

// Each saved field gets a value of its own: one that is written but not read back would return with the old one.
TEST_F(PlayerTest, EverySavedFieldIsReadBack) {
    // Walks the keys that getMapR wrote, so a newly saved field is covered without a change here.
    // Numbers start at 101 and rise with each key: a string at the third key becomes "own 103", a
    // map there {"2":{"own":103}}. The type of the old value decides the type of the new one.
    const auto filled = [](const WTMap* record) {
        Ref<WTMap> own = makeRef<WTMap>();
        int number = 100;
        for (const auto& [key, value] : *record) {
            ++number;
            if (key == "is_facebook_connected" || key == "double_spin" || key == "like_paid") own->setInt(key, 1);
            else if (dynamic_cast<const WTString*>(value.get())) own->setString(key, "own " + std::to_string(number));
            else if (dynamic_cast<const WTMap*>(value.get())) own->setKeyValue(key, map(R"({"2":{"own":)" + std::to_string(number) + "}}"));
            else own->setInt(key, number);
        }
        return own;
    };
    // Keys that a save sets afresh are removed from both sides, since their given values cannot
    // return. The lower limit on the count keeps two nearly empty records from passing as equal.
    const auto expectBack = [](WTMap* given, WTMap* back, const std::vector<const char*>& chosenAnew) {
        for (const char* key : chosenAnew) {
            given->deleteValueForKey(key);
            back->deleteValueForKey(key);
        }
        EXPECT_GT(given->count(), 20u);
        EXPECT_EQ(text(back), text(given));
    };
    state()->setGameMode(kModeVisiting);              // at home the language would have to be one
    const Ref<WTMap> user = filled(Ref<WTMap>::adopt(player()->getMapR()));
    // Replaces the nested map made by filled(), because tickets hold a plain number for each type.
    user->setKeyValue("tickets", map(R"({"2_11_1":77})"));
    PLUser other;
    ASSERT_TRUE(other.loadFromServerMap(user));
    expectBack(user, Ref<WTMap>::adopt(other.getMapR()), {"country", "game_version", "platform", "updated"});
    state()->setGameMode(kModeOwnFarm);

    PLUserState* stats = state()->getUserStats();
    // filled() can only cover keys present in the record, so the reward and probability maps get
    // some content first.
    stats->updateRewardMap("CODE");
    stats->updateItemsProbablityUsedCount("f", "a", 2);
    const Ref<WTMap> info = filled(Ref<WTMap>::adopt(stats->getMapR()));
    PLUserState again;
    ASSERT_TRUE(again.loadFromServerMap(info));
    expectBack(info, Ref<WTMap>::adopt(again.getMapR()), {"cid"});
}

TEST_F(PlayerTest, RecordsWithoutTheirCoreAreRefused) {
    EXPECT_FALSE(player()->loadFromServerMap(nullptr));
    for (const char* key : {"cid", "level", "obj_max_id", "tutorial_step", "tutorial_substep"}) {
        // Built anew for each key, so that only one is missing at a time and the refusal can be
        // laid to that key.
        const Ref<WTMap> less = record("");
        less->deleteValueForKey(key);
        EXPECT_FALSE(player()->loadFromServerMap(less)) << key;
    }
    // Numbers outside their range must not make the load fail. Bucks of -5 become 0 and a level of
    // -3 becomes 1; coins and the creation time are absent and fall back to 0 and the current
    // time.
    ASSERT_TRUE(player()->loadFromServerMap(record(R"(,"bucks":-5,"level":-3,"jsonV":1e300,"vouchers":99999999999)")));
    EXPECT_EQ(player()->getBucks(), 0);
    EXPECT_EQ(player()->getCoins(), 0);
    EXPECT_EQ(player()->getLevel(), 1);
    EXPECT_EQ(player()->getfirstLogInTime(), 0);
    EXPECT_EQ(player()->getCreatedTime(), Clock::now());
    ASSERT_TRUE(player()->loadFromServerMap(record(R"(,"level":2147483647)")));
    EXPECT_EQ(player()->getLevel(), 9999);
}

// Such a game is older than the lessons. A new player's has neither levels nor points.
TEST_F(PlayerTest, WhoHasPlayedWithoutLessonsGetsNone) {
    struct Case { const char* saved; std::uint32_t done; };
    // A level above 1 or any points mark all lessons as done, which is ~0u. A flag that was saved
    // wins over that: level 2 with flag 5 stays at 5.
    for (const auto& [saved, done] : {Case{R"(,"level":2)", ~0u}, {R"(,"level":1,"xp":3)", ~0u}, {R"(,"level":1)", 0},
             {R"(,"level":2,"tutorial_completion_flag":5)", 5}}) {
        PLUser user;
        ASSERT_TRUE(user.loadFromServerMap(record(saved)));
        EXPECT_EQ(user.getTutorialFlag(), done) << saved;
    }
}

TEST_F(PlayerTest, ThePerUserRecordLoadsWhatItSaved) {
    PLUserState* stats = state()->getUserStats();
    stats->loadFromServerMap(makeRef<WTMap>());
    EXPECT_EQ(stats->getUserMessageId(), "0");
    EXPECT_EQ(stats->getRateCount(), 0);
    // The count runs up to the given limit and then starts again at 0, so five calls with limit 3
    // leave it at 1.
    for (const int expected : {1, 2, 3, 0, 1}) {
        stats->incRateCount(3);
        EXPECT_EQ(stats->getRateCount(), expected);
    }
    stats->setRatedValue(1);
    stats->incRatePopUpCount();
    stats->incrementInappCount();
    stats->updateMaxPurchasedGems(50);
    stats->updateMaxPurchasedGems(20);
    stats->updateRewardMap("CODE");
    stats->updateUserMessageId("m5", 2);
    stats->updateUserMessageCount(6, 2);
    stats->updateItemsProbablityUsedCount("f", "a", 2);
    stats->updateItemsProbablityUsedCount("f", "b", 3);
    // Too large for 32 bits, so it also tests the width of the stored time. The later, smaller
    // stamp of 5 must not pull the like time back.
    stats->updateLatestLikeTimeStamp(9'000'000'000);
    stats->updateLikeTimeStamp();
    stats->updateLatestLikeTimeStamp(5);
    stats->updateLikeTimeStamp();
    const std::string saved = text(Ref<WTMap>::adopt(stats->getMapR()));
    PLUserState other;
    EXPECT_TRUE(other.loadFromServerMap(map(saved)));
    EXPECT_EQ(text(Ref<WTMap>::adopt(other.getMapR())), saved);
    EXPECT_TRUE(other.isRewardedAlready("CODE") && !other.isRewardedAlready("code"));
    EXPECT_EQ(other.getUserMessageId() + std::to_string(other.getUserMessageCount()), "m56");
    EXPECT_EQ(other.getItemsProbablityTotalUsedCount("f"), 5);
    EXPECT_EQ(other.getMaxGemsPurchased(), 50);
    // One each from the rated value, the pop-up count and the rate count, which had wrapped round
    // to 1.
    EXPECT_EQ(other.getRatedValue() + other.getRatePopUpCount() + other.getRateCount(), 3);
    EXPECT_EQ(other.getLikedTimeStamp(), 9'000'000'000);
}

TEST_F(PlayerTest, TheRootHandsOutIdsAndRenewsWhatAResetTook) {
    const std::string first = state()->getClientId(false), second = state()->getClientId(false);
    // Each call uses the current maximum and then raises it. Starting from 7, the ids end in _7
    // and _8 and the maximum is 9, hence the - 2 and - 1.
    EXPECT_EQ(first, player()->getUserId() + "_" + std::to_string(player()->getObjectMaxId() - 2));
    EXPECT_EQ(second, player()->getUserId() + "_" + std::to_string(player()->getObjectMaxId() - 1));
    state()->setConsumedAxeCount(-3);
    EXPECT_EQ(state()->getConsumedAxeCount(), 0);
    state()->setConsumedAxeCount(3);
    // Remembered to show that the reset keeps this very manager, while the pet manager is gone
    // until initializeManagers() makes one again.
    PLFarmManager* farms = state()->getFarmManager();
    EXPECT_TRUE(state()->resetGameState());
    EXPECT_EQ(state()->getConsumedAxeCount(), 0);
    EXPECT_EQ(state()->getPetManager(), nullptr);
    state()->initializeManagers();
    EXPECT_NE(state()->getPetManager(), nullptr);
    EXPECT_EQ(state()->getFarmManager(), farms);
    state()->setUserLevelBeforeVisitNeighbour(12);
    EXPECT_EQ(state()->getUserLevelBeforeVisitNeighbour(), 12);
    EXPECT_TRUE(state()->resetNeighborGameState());
    EXPECT_EQ(state()->getNeighborUser(), nullptr);
}

}
