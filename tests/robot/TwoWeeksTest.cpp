// Two weeks of short visits, with all that the store and the films offer: whoever declines is left in peace, and yet sees each
// offer. FARM_ROBOT_DAYS=14 prints what each visit brought, FARM_ROBOT_SEED=17 beside it plays another game.
#include "Farmer.h"

#include "engine/Random.h"

#include <cstdio>
#include <cstdlib>
#include <set>
#include <sstream>

namespace {

constexpr const char *PACK = "PLStarterPackPopUp", *LEVEL_OFFER = "PLLevelOfferPopUp", *LEVEL = "PLLevelUpPopUp";
const std::set<std::string> OFFERS{PACK, "PLOfferPopUp", "PLMutliplierOfferPopUp", "KVDiscountPopUp", LEVEL_OFFER, "PLCustomItemPopUp"},
    OTHERS{LEVEL, "PLRateUsPopUp", "PLUserMessagePopUp", "PLEventIntroPopUp", "PLEventRewardsPopUp", "PLAwardsPopup"};

class Guest : public Farmer {
public:
    using Farmer::Farmer;
    // What opened by itself, visit by visit: the log has it all.
    std::vector<std::vector<std::string>> getVisits() const {
        constexpr std::int64_t AWAY = 3600;
        std::vector<std::vector<std::string>> visits;
        std::istringstream log(getLog());
        std::int64_t before = 0;
        for (std::string line; std::getline(log, line);) {
            std::istringstream words(line);
            std::int64_t time = 0;
            std::string mark, window, opens;
            words >> time >> mark >> window >> opens;
            if (time - before > AWAY) visits.emplace_back();
            before = time;
            if (opens == "opens" && (OFFERS.contains(window) || OTHERS.contains(window))) visits.back().push_back(window);
        }
        return visits;
    }
};

struct Life {
    const char* name;
    int visits;                                       // a day
    const char* farm;
    std::set<std::string> offers;                     // those of its levels
    friend void PrintTo(const Life& life, std::ostream* out) { *out << life.name; }
};

class TwoWeeksTest : public testing::TestWithParam<Life> {};

TEST_P(TwoWeeksTest, EachOfferHasAVisitOfItsOwn) {
    constexpr float A_MINUTE = 60;
    constexpr double THREE_HOURS = 3 * 3600;          // the phone keeps the game by day
    Guest guest({GetParam().name, GetParam().visits, false, 14, GetParam().farm, true, A_MINUTE, THREE_HOURS});
    const char* seed = std::getenv("FARM_ROBOT_SEED");
    Random::pin(seed ? std::strtoull(seed, nullptr, 10) : 2);         // a game in which a discount of two days is over too soon
    guest.reaches(100);
    std::set<std::string> missing = GetParam().offers;
    std::string diary;
    for (const std::vector<std::string>& visit : guest.getVisits()) {
        diary += "\n";
        std::string before, offer;                    // the last window, and one that belongs to no new level
        std::set<std::string> declined;
        for (const std::string& window : visit) {
            diary += window + " ";
            missing.erase(window);
            const bool ofLevel = window == LEVEL || (before == LEVEL && (window == PACK || window == LEVEL_OFFER));
            EXPECT_TRUE(ofLevel || offer.empty()) << offer << " and " << window << " in one visit:" << diary;
            EXPECT_TRUE(ofLevel || before.empty() || !OFFERS.contains(window)) << before << " and " << window << " in one visit:" << diary;
            EXPECT_TRUE(!OFFERS.contains(window) || declined.insert(window).second) << window << " twice in one visit:" << diary;
            if (!ofLevel && OFFERS.contains(window)) offer = window;
            before = window;
        }
    }
    EXPECT_TRUE(missing.empty()) << *missing.begin() << " never came:" << diary;
    if (std::getenv("FARM_ROBOT_DAYS")) std::printf("%s\n%s", diary.c_str(), guest.report().c_str());
}

INSTANTIATE_TEST_SUITE_P(Farm, TwoWeeksTest,
    testing::Values(
        Life{"ThreeTimesADay", 3, "played", {PACK, "PLOfferPopUp", "PLMutliplierOfferPopUp", "KVDiscountPopUp", "PLCustomItemPopUp"}},
        Life{"FromLevelTen", 3, "level10", {PACK, "PLOfferPopUp", "PLMutliplierOfferPopUp", LEVEL_OFFER, "PLCustomItemPopUp"}},
        Life{"OnceADay", 1, "played", {PACK, "KVDiscountPopUp", "PLCustomItemPopUp"}}),
    [](const auto& life) { return std::string(life.param.name); });

}
