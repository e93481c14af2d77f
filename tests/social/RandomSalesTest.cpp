// Sales at the own stall in games that are played at random: put up, bought, thrown away and paid, with requests and answers that get
// lost, visits, restarts and kills in between. In the end each sale that somebody bought has paid once, and each other one that was
// thrown away has cost its gem. FARM_SALES_SEEDS=5000 plays more of them, FARM_SALES_SEED=17 one of them.
#include "TruthfulServer.h"
#include "VisitWorld.h"

#include "Game.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLShopSlotModel.h"
#include "PLUIRoadsideShop.h"
#include "VXNSocialWrapper.h"

#include <cstdlib>
#include <random>

namespace {

class RandomSalesTest : public VisitWorld {
protected:
    static constexpr int PLACES = 3, COINS = 1000, GEMS = 500;
    struct Sale { int place; std::int64_t created; int price; bool thrownAway; };
    using Sales = std::vector<Sale>;

    RandomSalesTest() : VisitWorld("level10") {
        truth_.neighbour = neighbour;
        truth_.fate = [this](const std::string& path) {
            const bool own = path.find("1001/gamestate") != std::string::npos || path.find("/shop/") != std::string::npos;
            const int chance = own ? dice(10) : 9;
            return calm_ || chance > 3 ? TruthfulServer::Answered : chance > 1 ? TruthfulServer::AnswerLost : TruthfulServer::RequestLost;
        };
        truth_.losesFarms = [this] { return !truth_.prompt && !calm_ && dice(4) == 0; };
    }
    int dice(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }

    // The farm's name tells which of the player's deeds a game holds.
    void noteDeed() {
        played_.push_back(sales_);
        player()->setFarmName(std::to_string(played_.size() - 1));
    }
    void resume() {
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
        sales_ = played_.at(static_cast<std::size_t>(std::stoi(player()->getFarmName())));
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
    static PLShopSlotModel* slot(int place) { return stall()->getSlotAtIndex(place); }
    static bool isFarmShown() { return controller() && isOnFarm(); }

    void putUp(int place) {
        pass(1);                                      // nobody is faster
        if (!isFarmShown() || !isAtHome() || slot(place)->getStatus() != kShopSlotEmpty) return;
        const int price = 10 + dice(30);
        slot(place)->populate(makeRef<PLShopSlotModel>(std::to_string(place + 1), "3_1_1", place, 1, price, kShopSlotOnSale, now(), ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(slot(place), kObjectShopSlot);
        sales_.push_back({place, now(), price, false});
        noteDeed();
    }
    void throwAway(int place) {
        if (!isAtHome() || !slot(place)->isOnSale()) return;
        for (Sale& sale : sales_)
            if (sale.place == place && sale.created == slot(place)->getcreatedAtTime()) sale.thrownAway = true;
        auto* board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
        popUps()->open(board, kPopUpRoadsideShop);
        auto* editor = PLRssItemDeleteLayer::getInstance(slot(place), board);
        popUps()->open(editor, kPopUpNoTag);
        editor->trashButtonPressed();
        noteDeed();
        popUps()->closePopUp(board);
    }
    void collect(int place) {
        if (!isAtHome() || slot(place)->getStatus() != kShopSlotSold) return;
        const Ref<PLShopSlotModel> sold = makeRef<PLShopSlotModel>();
        sold->populate(slot(place));
        PLDeltaManager::sharedDeltaManager(true)->removeObject(slot(place), kObjectShopSlot);
        slot(place)->setStatus(kShopSlotEmpty);
        stall()->CollectSoldItemReward(sold);
    }

    void step() {
        if (pressInDialog(dice(2)) || !isFarmShown()) return;
        const int place = dice(PLACES);
        switch (dice(16)) {
            case 0: case 1: case 2: putUp(place); break;
            case 3: case 4: case 5: throwAway(place); break;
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
            default:
                leave();
                if (dice(2)) truth_.answerNext();
                comeBack();
        }
    }
    void wait(float time) {
        for (; time > 0; time -= 0.2f) {
            pass(0.2f);
            if (calm_ || dice(3) == 0) truth_.answerNext();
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
        truth_.prompt = true;
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(first_, document("SampleGameState.json"));
        start();
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
        for (int place = 0; place < PLACES; ++place) {
            PLDeltaManager::sharedDeltaManager(true)->removeObject(slot(place), kObjectShopSlot);
            slot(place)->setStatus(kShopSlotEmpty);
        }
        player()->setCoins(COINS);
        player()->setBucks(GEMS);
        sales_.clear();
        played_.clear();
        noteDeed();
        state()->getGameStateHandler()->saveNow();
        truth_.forgetAll();                           // the game of before
        truth_.prompt = calm_ = false;
        for (int i = 0; i < 60 && !HasFatalFailure(); ++i) {
            step();
            wait(0.2f * static_cast<float>(dice(6)));
        }
        settle();
        int coins = COINS, gems = GEMS;
        for (const Sale& sale : sales_) {
            const bool bought = truth_.isBought(std::to_string(sale.place + 1), sale.created);
            if (bought) coins += sale.price;
            else if (sale.thrownAway) --gems;
        }
        EXPECT_FALSE(VGGameLoader::sharedInstance()->isClockMoved());
        EXPECT_EQ(player()->getCoins(), coins);
        EXPECT_EQ(player()->getBucks(), gems);
        EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(true)->getWaiting(PLDeltaManager::SALES_TO_END));
        EXPECT_FALSE(state()->getSocialPostInProgress());
    }

    const std::string first_ = Files::read(document("SampleGameState.json")).value_or("");
    TruthfulServer truth_;
    std::mt19937 random_;
    bool calm_ = true;
    Sales sales_;                                     // as the player knows them
    std::vector<Sales> played_;                       // after each deed
};

TEST_F(RandomSalesTest, WhatWasBoughtPaysOnceAndWhatWasNotCostsItsGem) {
    const char *one = std::getenv("FARM_SALES_SEED"), *many = std::getenv("FARM_SALES_SEEDS");
    const unsigned first = one ? static_cast<unsigned>(std::atoi(one)) : 1, count = one    ? 1
                                                                                    : many ? static_cast<unsigned>(std::atoi(many))
                                                                                           : 15;
    for (unsigned seed = first; seed < first + count; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        play(seed);
        if (HasFatalFailure()) return;
    }
}

}
