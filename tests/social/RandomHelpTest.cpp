// Friends' help in games that are played at random: trees and wagons of theirs, and thanks for the player's own trees, with
// purchases, requests and answers that get lost, visits, some in vain, restarts and kills in between. In the end each friend has got
// what was given, once, and the player has paid and was paid for that and for the goods that he holds. FARM_HELP_SEEDS=5000 plays more of them,
// FARM_HELP_SEED=17 begins with that one, and is alone without the other.
#include "StallWorld.h"

#include "PLHelpModel.h"
#include "PLHelpRequestQueue.h"
#include "PLObject.h"
#include "PLShopGameStateManager.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUITree.h"

#include <cstdlib>
#include <random>
#include <set>

namespace {

// Plays seeded random games against a simulated server and compares what both sides hold at the
// end. The server's side lives in helpers_, refused_, cards_ and revivers_, which its handlers
// fill; the player's side is played_, one entry for each deed. play resets both, takes 90 random
// steps while traffic gets lost, then turns calm so that everything arrives, and check adds it all
// up. Every choice is drawn from one generator, so an added, removed or reordered call of dice
// changes what a seed plays.
class RandomHelpTest : public StallWorld {
protected:
    static constexpr int COINS = 100'000, GOODS = 400;
    static constexpr const char *PLAYER = "1001", *TREE_OWNER = "2001", *TRAIN_OWNER = "3001";
    // What a friend asked for: a tree or an order of his, in the questions that he asks together
    struct Question {
        std::string owner, cid;
        // Part of the key because the same cid comes back with each new session: order 0 of
        // session 2 is another question than order 0 of session 1.
        int session;
        auto operator<=>(const Question&) const = default;
    };
    // What the player has done as far as one game knows. Each deed stores a whole copy, so going
    // back to an older game also goes back to its shorter list.
    struct Deeds {
        std::set<Question> given;
        std::set<std::string> thanked;                // each helper helps once
    };
    // What he buys from them, for so many coins each
    static constexpr std::pair<const char*, int> BOUGHT[] = {{"3_1_1", 8}, {"3_1_3", 44}, {"3_1_13", 46}};

    RandomHelpTest() : StallWorld("level14") {
        truth_.neighbour = [this](const std::string& id) { return WTJsonUtil::getStringFromMap(farmOf(id)); };
        truth_.fate = [this](const std::string& path) {
            if (calm_ || path.find("user/1001/") == std::string::npos) return TruthfulServer::Answered;
            if (offline_) return TruthfulServer::RequestLost;
            // Of ten throws, 4 to 9 are answered, 2 and 3 lose the answer, 0 and 1 the request.
            // Nothing is thrown while calm, offline or for other paths.
            const int chance = dice(10);
            return chance > 3 ? TruthfulServer::Answered : chance > 1 ? TruthfulServer::AnswerLost : TruthfulServer::RequestLost;
        };
        truth_.losesFarms = [this] { return !calm_ && offline_; };
        truth_.on("revive/help", [this](const std::string&, const WTMap* body) { return help(body, "tree_revival", 1013); });
        truth_.on("train/help", [this](const std::string&, const WTMap* body) { return help(body, "train_orders", 1015); });
        truth_.on("voucher/send", [this](const std::string&, const WTMap* body) {
            const std::string friendId = WTMap::getStringValueForKey(mapIn(body, "voucher"), "receiver_id", "");
            // The insertion fails for a friend who already has his card, so a repeated one is
            // refused with 1014 and cards_ stays at one per friend.
            return cards_.insert(friendId).second ? TruthfulServer::Answer{} : TruthfulServer::Answer{1014, "{}", false};
        });
        truth_.addUpdates = [this](WTMap& updates) { tellOfHelp(updates); };
    }
    int dice(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }

    // The friends

    static std::string textOf(const WTMap* entry, const char* key) { return WTMap::getStringValueForKey(entry, key, ""); }
    // Lays the present session and the help given in it over the neighbour's fixed farm. An entry
    // counts as filled only if helpers_ has it under that same session: after a change from
    // session 1 to 2 the help of session 1 no longer shows, and the friend asks anew.
    Ref<WTMap> farmOf(const std::string& id) {
        const Ref<WTMap> farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(neighbour(id)));
        WTMap* data = mapIn(farm, "data");
        if (WTMap* train = mapIn(data, "train")) train->setInt("session_num", sessions_[id]);
        // Trees and orders keep their state under different keys, with different values for done:
        // 2 for a tree, 4 for an order.
        for (const auto& [section, state, filled] : {std::tuple{"tree_revival", "help_status", 2}, {"train_orders", "state", 4}}) {
            WTArray* entries = listIn(data, section);
            for (std::size_t i = 0; entries && i < entries->count(); ++i) {
                auto* entry = entries->getValueAtIndex<WTMap>(i);
                entry->setInt("session_num", sessions_[id]);
                const auto helper = helpers_.find({id, textOf(entry, "cid"), sessions_[id]});
                if (helper == helpers_.end()) continue;
                entry->setInt(state, filled);
                entry->setString("helper_id", helper->second);
            }
        }
        return farm;
    }
    // Accepts a question that is still open and belongs to the owner's present session. One that
    // has a helper gets the code tooLate, an outdated one 1014. A body without session_num counts
    // as session -1, which is never the present one.
    TruthfulServer::Answer help(const WTMap* body, const char* section, int tooLate) {
        const WTMap* given = mapIn(body, section);
        const Question question{textOf(body, "helped_uid"), textOf(given, "cid"), WTMap::getIntValueForKey(given, "session_num", -1)};
        const auto helper = helpers_.find(question);
        if (helper == helpers_.end() && question.session == sessions_[question.owner]) {
            helpers_[question] = PLAYER;
            return {};
        }
        // This also takes in the player's own repeats: if the answer to his help was lost and he
        // sends it again, he is found as the helper himself and refused. Such a question is then
        // in helpers_ and in refused_.
        refused_.insert(question);
        if (helper == helpers_.end()) return {1014, "{}", false};                 // he asks no more
        const std::string info = R"({"helped_info":{"helper_id":")" + helper->second + R"(","cid":")" + question.cid +
                                 R"(","state":4,"meta_id":"3_4_1","count":4,"reward_xps":12,"reward_coins":40,"reward_train_points":1,)" +
                                 R"("session_num":)" + std::to_string(question.session) + "}}";
        return {tooLate, tooLate == 1015 ? info : "{}", false};
    }
    void somebodyIsFaster() {
        const std::string owner = dice(2) ? TREE_OWNER : TRAIN_OWNER;
        // An existing helper stays, so help that the server has accepted from the player is never
        // handed to somebody else.
        helpers_.try_emplace({owner, owner == TREE_OWNER ? "2001_29" : std::to_string(dice(2)), sessions_[owner]}, "4001");
    }

    // Who helps the player: the answer to a post tells it as long as his game asks.
    void tellOfHelp(WTMap& updates) {
        // Works from the last game that the server took, not from the one being played, so a
        // request for a tree is answered only after a post that contains it has arrived.
        const Ref<WTArray> helped = makeRef<WTArray>();
        const WTArray* asked = listIn(mapIn(truth_.game(), "data"), "tree_revival");
        for (std::size_t i = 0; asked && i < asked->count(); ++i) {
            const auto* question = asked->getValueAtIndex<WTMap>(i);
            const std::string cid = textOf(question, "cid");
            if (WTMap::getIntValueForKey(question, "help_status", 0) != 1) continue;
            // A tree keeps its helper until his card has arrived, so answers repeated in between
            // name the same friend. Afterwards the next request gets another name, as cards_ has
            // grown. The right side is evaluated first: the first helper is friend0.
            if (!revivers_.contains(cid) || cards_.contains(revivers_[cid]))
                revivers_[cid] = "friend" + std::to_string(revivers_.size() + cards_.size());
            const Ref<WTMap> entry = makeRef<WTMap>();
            // Copied entry by entry, because the question belongs to the server's game and must
            // still read as asked there.
            for (const auto& [key, value] : *question) entry->set(key, value);
            entry->setInt("help_status", 2);
            entry->setString("helper_id", revivers_[cid]);
            helped->addValue(entry);
        }
        if (helped->count() > 0) updates.set("tree_revival", helped);
    }

    // The player. His farm's name tells which of his deeds a game holds.

    Deeds& known() { return played_.at(static_cast<std::size_t>(std::stoi(player()->getFarmName()))); }
    // Starts from the deeds of the current game, not from the last entry: after a return to game 2
    // the new entry goes to the end but continues entry 2. The reference holds until the next deed
    // is noted, as the vector may move.
    Deeds& noteDeed() {
        const Deeds before = played_.empty() ? Deeds() : known();
        played_.push_back(before);
        player()->setFarmName(std::to_string(played_.size() - 1));
        return played_.back();
    }
    static bool isFarmShown() { return controller() && isOnFarm(); }
    static std::vector<PLUITree*> trees() {
        std::vector<PLUITree*> all;
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* tree = dynamic_cast<PLUITree*>(child.get())) all.push_back(tree);
        return all;
    }
    static PLHelpModel* requestOf(const PLUITree* tree) {
        return state()->getTreeRevivalManager()->getTreeRevivalModelByTreeObject(tree->getobjectModel());
    }

    void helpFriend() {
        if (!isVisiting()) return;
        const std::string owner = farmOwner()->getUserId();
        // Runs before the help itself, so that a game sent or saved by the deed already carries
        // the name that includes it. It also catches a friend's question being offered again after
        // it was answered.
        const auto note = [&](const std::string& cid, int session) {
            const Question question{owner, cid, session};
            EXPECT_FALSE(known().given.contains(question)) << "he is asked again for " << cid << " of train " << session;
            noteDeed().given.insert(question);
        };
        for (PLUITree* tree : trees())
            if (tree->doNeedHelpFromNeighbor()) {
                note(tree->getobjectModel()->getClientId(), requestOf(tree)->getSessionNum());
                tree->handelClickOnObject();
            }
        PLTrainOrderModel* order = trainOrders()->getTrainOrderForId(std::to_string(dice(2)));
        if (!order || order->getOrderState() != kTrainOrderHelpAsked) return;
        note(order->getOrderId(), order->getTrainSessionNum());
        EXPECT_TRUE(trainOrders()->checkAndFillOrderForOrderId(order->getOrderId(), nullptr));
    }
    // The barn is full of what the friends ask for, so he does without its room.
    void buySomething() {
        if (!isVisiting()) return;
        const std::string owner = farmOwner()->getUserId();
        PLShopSlotModel* sale = slot(owner == TRAIN_OWNER ? dice(2) : 0);
        if (!sale || !sale->isOnSale()) return;
        // The server sells it to another while the player's farm still shows it on sale, so his
        // purchase will be refused.
        if (dice(3) == 0) truth_.sell(owner, sale->getClientId());       // somebody was faster
        // The copy has to be taken before the slot is emptied below, since the purchase is posted
        // with what was on sale. Coins and goods change hands at once, ahead of the server's
        // answer.
        const Ref<PLShopSlotModel> before = makeRef<PLShopSlotModel>();
        before->populate(sale);
        farm()->updateAndLogCurrency(static_cast<int>(sale->getPrice()), kOperationSubtract, kPremiumCoins, "ROADSIDEPURCHASEITEM");
        storage()->addItem(sale->getMetaId(), sale->getQuantity());
        sale->setStatus(kShopSlotEmpty);
        ++purchases_;
        state()->getShopStateManager()->postShopData(before);
        // Half of the time he leaves at once, so the answer finds him on the way or at home.
        if (dice(2)) visits()->loadHome();
    }
    void lookAfterTree() {
        const std::vector<PLUITree*> all = trees();
        if (!isAtHome() || all.empty()) return;
        PLUITree* tree = all[static_cast<std::size_t>(dice(2))];
        const PLHelpModel* request = requestOf(tree);
        if (!request) {
            state()->getTreeRevivalManager()->askForHelpForTree(tree->getobjectModel());
            return;
        }
        // Thanks are due only once the help was used, and are noted before the click that sends
        // them. With any other status the click is no deed.
        if (request->getHelpStatus() == kHelpUsed) noteDeed().thanked.insert(request->getHelperID());
        tree->handelClickOnObject();
    }

    // Whom he finds may have asked for more since.
    void travel() {
        if (isVisiting() && dice(2)) return visits()->loadHome();
        const std::string friendId = dice(3) ? TRAIN_OWNER : TREE_OWNER;
        if (dice(2)) {
            // A new session closes the questions of the one before. Help that is still under way
            // for it will be refused, while what was accepted stays in helpers_ and counts in
            // check.
            ++sessions_[friendId];
            truth_.putUpNewSales(friendId);
        }
        visits()->visitNeighbor(friendId);
    }
    void step() {
        // Going offline has a chance of 1 in 12 a step, coming back 1 in 6, so most of the play is
        // online.
        if (dice(offline_ ? 6 : 12) == 0) offline_ = !offline_;
        if (answerDialog()) return;
        // Of twenty throws, 0 to 8 act on the farm shown, 9 to 12 travel, 13 to 15 post the game;
        // 16 to 19 are a faster helper, a kill, a restart and a time in the background.
        const int chance = dice(20);
        if (chance < 9) {
            if (isVisiting() && dice(5) == 0) buySomething();
            else if (isVisiting()) helpFriend();
            else lookAfterTree();
        } else if (chance < 13) {
            travel();
        } else if (chance < 16) {
            if (isAtHome()) state()->getGameStateHandler()->postGameStateToServer();
            else state()->getGameStateHandler()->postGameStateOnNeighbor();
        } else if (chance == 16) {
            somebodyIsFaster();
        } else if (chance == 17) {
            const bool before = std::exchange(offline_, true);        // what was killed sends nothing more
            kill();
            offline_ = before;
            logIn();
        } else if (chance == 18) {
            PLGameRestartManager::getSharedInstance(true)->restartGame(0);
        } else {
            leave();
            comeBack();
        }
    }
    // A purchase that failed twice, or a farm that did not come: the player reads about it.
    bool answerDialog() {
        const bool told = pressInDialog(dice(2));
        dialogs_ += told;
        return told;
    }
    void wait(float time) {
        for (; time > 0; time -= 0.2f) {
            pass(0.2f);
            // While not calm, about every second slice of 0.2 seconds lets one answer through, so
            // several can pile up and arrive after the player has moved on.
            if (calm_ || dice(2) == 0) truth_.answerNext();
        }
    }

    // Stands in for step while no farm is on the screen. The connection has to be able to change
    // here too, or a farm that cannot load offline would hold up the rest of the game.
    void waitForFarm() {
        if (dice(4) == 0) offline_ = !offline_;
        answerDialog();
        wait(2);
    }

    void play(unsigned seed) {
        random_.seed(seed);
        // Calm comes first, so that ending the old game and starting the new one lose nothing. The
        // old game ends before the server's memory and the saved file are replaced.
        calm_ = truth_.prompt = true;
        end();
        truth_.forgetAll();
        helpers_.clear();
        refused_.clear();
        cards_.clear();
        revivers_.clear();
        played_.clear();
        sessions_ = {{TREE_OWNER, 1}, {TRAIN_OWNER, 1}};
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(first_, document("SampleGameState.json"));
        start();
        logIn();
        player()->setCoins(COINS);
        player()->setExperience(0);
        // Tops both goods up to 400 whatever the sample holds. The goods for sale start at none
        // instead, so what is held of them at the end was bought.
        for (const char* good : {"3_4_1", "3_4_2"}) storage()->addItem(good, GOODS - held(good));
        for (const auto& [good, price] : BOUGHT) empty(good);
        // Entry 0, without deeds, names the farm 0. It is saved before the losses begin, so even a
        // kill in the first step finds a game whose name is a valid index.
        noteDeed();
        state()->getGameStateHandler()->saveNow();
        truth_.prompt = calm_ = offline_ = false;
        for (int i = 0; i < 90; ++i) {
            if (isFarmShown()) step();
            else waitForFarm();
            wait(0.2f * static_cast<float>(dice(8)));
        }
        calm_ = true;                                 // everything arrives
        wait(5);
        // Dialogs go first, and each gets time for what its button sets off. The attempts are
        // limited, so a game that is stuck fails in check instead of running forever.
        for (int attempt = 0; attempt < 5 && answerDialog(); ++attempt) wait(8);
        for (int attempt = 0; !(isFarmShown() && isAtHome()) && attempt < 5; ++attempt) {
            visits()->loadHome();
            wait(4);
        }
        for (int round = 0; round < 3; ++round) {
            state()->getGameStateHandler()->postGameStateToServer();
            wait(4);
        }
        check();
    }
    // Compares both ways: what the server accepted must be known to the player's game, and what
    // that game knows must have been accepted or refused.
    void check() {
        const Ref<WTMap> train = farmOf(TRAIN_OWNER);
        int coins = COINS, milk = GOODS, eggs = GOODS;
        for (const auto& [question, helper] : helpers_) {
            if (helper != PLAYER) continue;
            // A kill may take the player back, but not to before a help that the server has
            // already accepted.
            EXPECT_TRUE(known().given.contains(question)) << question.owner << " got what nobody gave";
            if (question.cid != "0" && question.cid != "1") continue;          // a tree
            // Order 0 pays 40 coins for 4 of 3_4_1, order 1 pays 15 for 3 of 3_4_2. With one of
            // each the player ends with 55 coins more, 396 and 397 goods. Trees, with a cid such
            // as 2001_29, change neither.
            coins += question.cid == "0" ? 40 : 15;
            (question.cid == "0" ? milk : eggs) -= question.cid == "0" ? 4 : 3;
        }
        for (const Question& question : known().given) {
            const auto helper = helpers_.find(question);
            EXPECT_TRUE((helper != helpers_.end() && helper->second == PLAYER) || refused_.contains(question))
                << question.owner << " never got help with " << question.cid;
        }
        EXPECT_EQ(cards_, known().thanked);
        // Only goods still held are charged: two of 3_1_3 cost 88. A refused purchase must have
        // returned both the goods and the coins, or the sum is off.
        for (const auto& [good, price] : BOUGHT) coins -= price * held(good);
        EXPECT_EQ(player()->getCoins(), coins);
        EXPECT_EQ(held("3_4_1"), milk);
        EXPECT_EQ(held("3_4_2"), eggs);
        EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(true)->getWaiting(PLDeltaManager::HELP_OWED));
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
        EXPECT_FALSE(state()->getSocialPostInProgress());
        gifts_ += known().given.size();
        thanks_ += cards_.size();
        refusals_ += refused_.size();
    }

    // Read once when the fixture is built, so each seed starts from the same game although play
    // overwrites the file.
    const std::string first_ = Files::read(document("SampleGameState.json")).value_or("");
    std::mt19937 random_;
    bool calm_ = true, offline_ = false;
    std::map<std::string, int> sessions_;             // each friend's present questions
    std::map<Question, std::string> helpers_;
    std::set<Question> refused_;
    std::set<std::string> cards_;                     // whom the player's thanks have reached
    std::map<std::string, std::string> revivers_;     // by the player's trees
    std::vector<Deeds> played_;
    // Totals over all seeds; play does not reset them, as the test judges them together at its
    // end.
    std::size_t gifts_ = 0, thanks_ = 0, refusals_ = 0, purchases_ = 0, dialogs_ = 0;
};

TEST_F(RandomHelpTest, EachFriendGetsWhatWasGivenOnce) {
    const char *from = std::getenv("FARM_HELP_SEED"), *many = std::getenv("FARM_HELP_SEEDS");
    const unsigned first = from ? static_cast<unsigned>(std::atoi(from)) : 1;
    // Without either variable the seeds 1 to 20 are played. A given first seed alone plays one
    // game; with a number as well, 17 and 3 play 17, 18 and 19.
    const unsigned count = many ? static_cast<unsigned>(std::atoi(many)) : from ? 1 : 20;
    for (unsigned seed = first; seed < first + count; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        play(seed);
        if (HasFatalFailure()) return;
    }
    // A run from a chosen seed may be a single game in which little happens, so the totals are
    // judged only for runs from seed 1. With 20 games they ask for more than 40 gifts and more
    // than 10 of each other kind, which shows that the random play reached these cases.
    if (from) return;
    EXPECT_GT(gifts_, 2 * count) << "the players hardly helped";
    EXPECT_GT(thanks_, count / 2);
    EXPECT_GT(refusals_, count / 2);
    EXPECT_GT(purchases_, count / 2);
    EXPECT_GT(dialogs_, count / 2);
}

}
