// Sales in games that are played at random: put up at the own stall, bought, thrown away and paid, and bought at the neighbours', with
// requests and answers that get lost, hang or overtake others, visits, restarts, kills and days in the background in between. In the end
// each sale that somebody bought has paid once, each other one that was thrown away has cost its gem, and the player holds what he paid
// for. FARM_SALES_SEEDS=5000 plays more of them, FARM_SALES_SEED=17 begins with that one, and is alone without the other.
#include "StallWorld.h"

#include "PLQuestManager.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersManager.h"

#include <cstdlib>
#include <random>

namespace {

class RandomSalesTest : public StallWorld {
protected:
    static constexpr int PLACES = 3, COINS = 1000, GEMS = 500;
    static constexpr const char* GOOD = "3_4_2";     // all that the neighbours sell, in lots of 1, 2 and 4
    static constexpr int EACH = 5;                    // coins
    struct Sale { int place; std::int64_t created; int price; bool thrownAway; };
    struct Purchase {
        std::string seller, cid;
        auto operator<=>(const Purchase&) const = default;
    };
    struct Deeds {
        std::vector<Sale> sales;
        std::vector<Purchase> purchases;
    };

    RandomSalesTest() : StallWorld("level10") {
        truth_.neighbour = [this](const std::string& id) { return withSales(neighbour(id)); };
        truth_.on("shop/purchase", [this](const std::string&, const WTMap* body) {
            const WTMap* trade = mapIn(body, "social_data");
            const Purchase wanted{WTMap::getStringValueForKey(trade, "seller_id", ""), WTMap::getStringValueForKey(trade, "cid", "")};
            if (!truth_.sell(wanted.seller, wanted.cid)) return TruthfulServer::Answer{1005, "{}", false};
            accepted_.insert(wanted);
            return TruthfulServer::Answer{};
        });
        truth_.fate = [this](const std::string& path) {
            using enum TruthfulServer::Fate;
            static constexpr TruthfulServer::Fate FATES[] = {
                RequestLost, RequestLost, AnswerLost, AnswerLost, Late, Late, Answered, Answered, Answered, Answered};
            const bool own = path.find("1001/gamestate") != std::string::npos || path.find("/shop/") != std::string::npos;
            return own && !calm_ ? FATES[dice(10)] : Answered;
        };
        truth_.losesFarms = [this] { return !truth_.prompt && !calm_ && dice(4) == 0; };
    }
    int dice(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }

    static int lot(const std::string& cid) { return 1 << (cid[0] - '1'); }
    static std::string withSales(const std::string& farm) {
        const Ref<WTMap> map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(farm));
        const Ref<WTArray> sales = makeRef<WTArray>();
        for (int place = 0; place < PLACES; ++place) {
            const std::string cid = std::to_string(place + 1);
            sales->addValue(Ref<WTMap>::adopt(
                makeRef<PLShopSlotModel>(cid, GOOD, place, lot(cid), EACH * lot(cid), kShopSlotAdvertised, 1, "")->getMapR()));
        }
        mapIn(map, "data")->set("shop_items", sales);
        return WTJsonUtil::getStringFromMap(map);
    }

    // The farm's name tells which of the player's deeds a game holds. It comes first: the deed may send the game at once.
    void noteDeed() {
        played_.push_back(deeds_);
        player()->setFarmName(std::to_string(played_.size() - 1));
    }
    void resume() {
        logIn();
        deeds_ = played_.at(static_cast<std::size_t>(std::stoi(player()->getFarmName())));
    }
    // Its files are damaged: the player goes on with the last game that the server took.
    void loseFarm() {
        end();
        for (const char* name : {"SampleGameState.json", "SampleGameState.json.before"}) WTFileUtil::writeStringToFile("{", document(name));
        truth_.prompt = true;
        start();
        pass(4);
        truth_.prompt = false;
        ASSERT_EQ(player()->getLevel(), 10);
        resume();
    }
    static bool isFarmShown() { return controller() && isOnFarm(); }

    void sell(int place) {
        pass(1);                                      // nobody is faster
        if (!isFarmShown() || !isAtHome() || slot(place)->getStatus() != kShopSlotEmpty) return;
        const int price = 10 + dice(30);
        putUp(place, price);
        deeds_.sales.push_back({place, now(), price, false});
        noteDeed();
    }
    void discard(int place) {
        if (!isAtHome() || !slot(place)->isOnSale()) return;
        for (Sale& sale : deeds_.sales)
            if (sale.place == place && sale.created == slot(place)->getcreatedAtTime()) sale.thrownAway = true;
        noteDeed();
        throwAway(place);
    }
    // Often he does not wait for the answer.
    void buyAtNeighbours(int place) {
        if (!isVisiting() || !slot(place) || !slot(place)->isOnSale()) return;
        const Purchase wanted{farmOwner()->getUserId(), slot(place)->getClientId()};
        const int before = held(GOOD);
        if (dice(3) == 0) truth_.sell(wanted.seller, wanted.cid);        // somebody was faster
        deeds_.purchases.push_back(wanted);
        noteDeed();
        buy(place);
        ASSERT_EQ(held(GOOD), before + lot(wanted.cid));
        ++purchases_;
        if (dice(2)) visits()->loadHome();
    }
    // A friend's train leaves while the player is there.
    static void seeTrainLeave() {
        if (!isVisiting()) return;
        const Ref<WTArray> asked = Ref<WTArray>::adopt(trainOrders()->getHelpRequiredOrdersR());
        trainOrders()->getHelpManager()->cancelAllHelpsOnOrders(asked, 1);
    }
    void collect(int place) {
        if (!isAtHome() || slot(place)->getStatus() != kShopSlotSold) return;
        const Ref<PLShopSlotModel> sold = makeRef<PLShopSlotModel>();
        sold->populate(slot(place));
        clear(place);
        stall()->CollectSoldItemReward(sold);
    }

    // Some overtake others.
    void answerAny() { truth_.answerNext(static_cast<std::size_t>(dice(3))); }
    void beAway() {
        constexpr double A_DAY = 86400;
        leave();
        if (dice(2)) answerAny();
        if (dice(4) == 0) Clock::advance(A_DAY);
        comeBack();
    }
    // On the way to another farm, or while the game restarts
    void comeBetween() {
        const int chance = dice(12);
        if (chance == 0) {
            kill();
            resume();
        } else if (chance < 3) {
            beAway();
        }
    }
    void step() {
        toldAtHome_ += isFarmShown() && isAtHome() && find("Somebody was faster. You have your coins back.");
        hangs_ = dice(hangs_ ? 5 : 25) == 0 ? !hangs_ : hangs_;
        if (pressInDialog(dice(2))) return;
        if (!isFarmShown()) return comeBetween();
        const int place = dice(PLACES);
        if (isVisiting() && dice(2)) return buyAtNeighbours(place);
        switch (dice(17)) {
            case 0: case 1: case 2: sell(place); break;
            case 3: case 4: case 5: discard(place); break;
            case 6: case 7:
                if (const auto open = truth_.salesOpen(); !open.empty())
                    truth_.buy(open[static_cast<std::size_t>(dice(static_cast<int>(open.size())))]);
                break;
            case 8: collect(place); break;
            case 9: case 10: state()->getGameStateHandler()->postGameStateToServer(); break;
            case 11: state()->getGameStateHandler()->saveNow(); break;
            case 12:
                if (dice(4) == 0) {
                    kill();
                    resume();
                } else if (dice(8) == 0 && truth_.game()) {
                    loseFarm();
                }
                break;
            case 13:
                if (isAtHome()) visits()->visitNeighbor(dice(2) ? "2001" : "3001");
                else visits()->loadHome();
                break;
            case 14:
                if (dice(4) == 0) PLGameRestartManager::getSharedInstance(true)->restartGame(0);
                break;
            case 15: seeTrainLeave(); break;
            default: beAway();
        }
    }
    void wait(float time) {
        for (; time > 0; time -= 0.2f) {
            pass(0.2f);
            if (calm_) truth_.answerNext();
            else if (!hangs_ && dice(3) == 0) answerAny();
        }
    }
    // Everything arrives, and all that was sold is collected.
    void settle() {
        calm_ = true;
        wait(5);
        for (int attempt = 0; attempt < 5 && pressInDialog(0); ++attempt) wait(8);
        for (int attempt = 0; !isAtHome() && attempt < 5; ++attempt) {
            visits()->loadHome();
            wait(4);
        }
        for (int round = 0; round < 2 * PLACES + 2; ++round) {
            state()->getGameStateHandler()->postGameStateToServer();
            wait(1.5f);
            for (int place = 0; place < PLACES; ++place) collect(place);
        }
    }

    void play(unsigned seed) {
        random_.seed(seed);
        calm_ = true;
        end();
        truth_.forgetAll();
        accepted_.clear();
        truth_.prompt = true;
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(first_, document("SampleGameState.json"));
        start();
        logIn();
        for (int place = 0; place < PLACES; ++place) clear(place);
        for (const char* good : {GOOD, "3_1_1", "3_1_5", "3_1_6", "3_4_1", "3_5_1"}) empty(good);        // there is room in the barn
        player()->setCoins(COINS);
        player()->setBucks(GEMS);
        deeds_ = {};
        played_.clear();
        noteDeed();
        state()->getGameStateHandler()->saveNow();
        truth_.forgetAll();                           // the game of before
        truth_.prompt = calm_ = hangs_ = false;
        for (int i = 0; i < 60 && !HasFatalFailure(); ++i) {
            step();
            wait(0.2f * static_cast<float>(dice(hangs_ ? 60 : 6)));
        }
        settle();
        int income = 0, gems = GEMS;
        for (const Sale& sale : deeds_.sales) {
            const bool bought = truth_.isBought(std::to_string(sale.place + 1), sale.created);
            if (bought) income += sale.price;
            else if (sale.thrownAway) --gems;
        }
        // What a neighbour sold him he has; what he was refused he may have after a kill, when nobody remembers that.
        int most = 0, least = 0;
        for (const Purchase& one : deeds_.purchases) most += lot(one.cid);
        for (const Purchase& one : accepted_)
            least += std::ranges::find(deeds_.purchases, one) != deeds_.purchases.end() ? lot(one.cid) : 0;
        EXPECT_LE(held(GOOD), most);
        EXPECT_GE(held(GOOD), least);
        const PLQuestModel* goal = state()->getQuestManager()->getModelForKey("2_3_8");
        EXPECT_EQ(goal ? goal->getCount() : 0, income);
        EXPECT_FALSE(VGGameLoader::sharedInstance()->isClockMoved());
        EXPECT_EQ(player()->getCoins(), COINS + income - EACH * held(GOOD));
        EXPECT_EQ(player()->getBucks(), gems);
        EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(true)->getWaiting(PLDeltaManager::SALES_TO_END));
        EXPECT_FALSE(state()->getSocialPostInProgress());
    }

    const std::string first_ = Files::read(document("SampleGameState.json")).value_or("");
    std::mt19937 random_;
    bool calm_ = true, hangs_ = false;
    Deeds deeds_;                                     // as the player knows them
    std::vector<Deeds> played_;                       // after each deed
    std::set<Purchase> accepted_;                     // by the server
    unsigned purchases_ = 0, toldAtHome_ = 0;
};

TEST_F(RandomSalesTest, WhatWasBoughtPaysOnceAndWhatWasNotCostsItsGem) {
    const char *from = std::getenv("FARM_SALES_SEED"), *many = std::getenv("FARM_SALES_SEEDS");
    const unsigned first = from ? static_cast<unsigned>(std::atoi(from)) : 1;
    const unsigned count = many ? static_cast<unsigned>(std::atoi(many)) : from ? 1 : 15;
    // Now and then somebody hears only at home that he was refused: they play on until one has.
    const auto last = [&] { return first + (from || toldAtHome_ > 0 ? count : std::max(count, 100u)); };
    for (unsigned seed = first; seed < last(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        play(seed);
        if (HasFatalFailure()) return;
    }
    if (from) return;
    EXPECT_GT(purchases_, count / 2) << "the players hardly bought";
    EXPECT_GT(toldAtHome_, 0u) << "and heard of refusals only where they had bought";
}

}
