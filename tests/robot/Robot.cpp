#include "Robot.h"

#include "Unsaved.h"

#include "PLInAppOfferModel.h"
#include "PLInAppOffersManager.h"
#include "PLStarterPackManager.h"
#include "PLStarterPackModel.h"
#include "PLUtil.h"
#include "PLVGInAppItem.h"
#include "VXNSocialWrapper.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Label.h"

#include <algorithm>
#include <iterator>
#include <malloc.h>
#include <typeinfo>

namespace {

constexpr const char *NETWORK = "com/orv/wintrel/network/WTJNetworkHelper", *STORE = "com/orv/wintrel/modules/InAppHelper";
// The seed also chooses the farm by its remainder: seed 7 leaves 2 of five and gives "level10".
constexpr const char* FARMS[] = {"played", "level5", "level10", "level14", "level29"};

const WTMap* dataOf(const WTMap* game) { return game ? game->getValueForKey<WTMap>("data") : nullptr; }

}

Robot::Robot(unsigned seed, const std::string& steps) : SeamsWorld(FARMS[seed % std::size(FARMS)]), random_(seed), steps_(steps) {
    if (!std::getenv("FARM_ROBOT_DRAWS")) Window::close();        // nobody looks: that halves the time
    // The robot's own draws come from random_, so this second source has to be pinned as well for
    // a seed to repeat a run.
    Random::pin(seed);
    WTFileUtil::writeStringToFile(
        Files::read(source() + "/build/deployment/gameConfigWithOffers.json").value_or(""), document("gameConfig.json"));
    Java::standIn(NETWORK, "fetch", [this](const Java::Arguments& a) {
        answer(a);
        return Java::Value();
    });
    Java::standIn(STORE, "buyProduct", [this](const Java::Arguments& a) {
        asked_ = std::get<std::string>(a.at(0));
        // Noted when the store is asked and not when it sells, because the offer may have changed
        // by then.
        notePromise();
        note("  the store is asked for " + asked_);
        return Java::Value();
    });
    Java::standIn(STORE, "removeBuyPending", [this](const Java::Arguments&) {
        paid_.clear();
        return Java::Value();
    });
    Java::standIn(STORE, "consumePendingItems", [this](const Java::Arguments&) {
        MainThread::post([this] {
            // Runs over a copy: a confirmation may lead to removeBuyPending, which empties paid_
            // in the middle of the loop.
            for (const std::string& transaction : std::vector(paid_))
                WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(transaction));
        });
        return Java::Value();
    });
}

void Robot::note(const std::string& step) {
    // endl writes each step out at once, so the list is complete up to the last step even if the
    // process crashes.
    steps_ << step << std::endl;
    if (std::getenv("FARM_ROBOT_SEED")) std::printf("%s\n", step.c_str());
}

void Robot::login() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }

// The servers. The log is always there, for it has the reason for each change of money.
void Robot::answer(const Java::Arguments& request) {
    const std::string url = std::get<std::string>(request[0]);
    const int id = std::get<std::int32_t>(request[3]);
    const auto reply = [id](const std::string& response) {
        const std::string body =
            R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + response + "}";
        // The digest covers the whole body with its envelope, so it is made after the two are
        // joined.
        WTNetworkHandler::postFetchSuccess(id, body, WTServerDigest::getDigest(body));
    };
    // Some come late, and some come twice.
    const auto replySometime = [this, reply](const std::string& response) {
        // Of eight draws 0 comes late, 1 comes now and once more late, and 2 to 7 come now. The
        // late ones keep copies of the answer, as they outlive this call.
        const int luck = below(8);
        if (luck < 2) late_.emplace_back([reply, response] { reply(response); });
        if (luck > 0) reply(response);
    };
    // Stands before the look at reachable_, and answers at once and once only. Otherwise a server
    // that is gone would make honest changes of money look as if they had no reason.
    if (url.ends_with("logBatchJson")) {
        const auto body = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(std::get<std::string>(request[1])));
        const std::string subject = WTMap::getStringValueForKey(body, "subject", "");
        const auto* change = body->getValueForKey<WTMap>("log_batch");
        const int amount = WTMap::getIntValueForKey(change, "amount", 0);
        if (subject == "COINS_UPDATE") logged_[0] += amount;
        if (subject == "GEMS_UPDATE") logged_[1] += amount;
        note("  " + subject + " " + std::to_string(amount) + " " + WTMap::getStringValueForKey(change, "action_performed", ""));
        return reply("{}");
    }
    note("  " + url.substr(0, url.find('?')) + (reachable_ ? "" : " fails"));
    if (!reachable_) return WTNetworkHandler::postFailure(id, 3);
    // Before the general case below, whose pattern these addresses match too; a neighbour would
    // otherwise get the player's own farm.
    for (const char* neighbour : {"2001", "3001", "4001"})
        if (url.find("user/" + std::string(neighbour) + "/gamestate") != std::string::npos)
            return replySometime(Files::read(source() + "/build/deployment/neighbours/" + neighbour + ".json").value_or(""));
    // The own save goes back only if the last flag read here is false. With it set, the request
    // gets the empty answer at the end.
    if (url.find("/gamestate") != std::string::npos && !std::get<bool>(request[7]))
        return replySometime(Files::read(document("SampleGameState.json")).value_or("{}"));
    replySometime("{}");
}

void Robot::lateAnswers() {
    if (!late_.empty()) note("late answers");
    // The list is emptied before the first answer runs. An answer can cause a new request, and if
    // that one comes late too, it joins the new list and waits for the next call.
    for (const auto& answer : std::exchange(late_, {})) answer();
}

// Fingers

Point Robot::anywhere() {
    const Size window = Director::shared()->getWindowSize();
    // x is drawn before y in a fixed order, so the same seed gives the same point. Both stay below
    // the size of the window.
    const int x = below(static_cast<int>(window.width)), y = below(static_cast<int>(window.height));
    return {static_cast<float>(x), static_cast<float>(y)};
}

// Each kind as often as the others, be there one of it or a hundred.
Point Robot::anyObject() {
    // Sorted by name, so the draw of a kind does not hang on the order of the children.
    std::map<std::string, std::vector<Ref<Node>>> kinds;
    for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
        if (const auto* object = dynamic_cast<PLUIObject*>(child.get())) {
            std::string kind = typeid(*object).name();
            // Featured items share one class, so the store key tells them apart as kinds of their
            // own.
            if (object->getObjectType() == kObjectFeaturedItem && object->getobjectModel())
                kind += " " + object->getobjectModel()->getStoreKey();
            kinds[kind].push_back(child);
        } else if (const auto* walker = dynamic_cast<PLWalkCharacterUI*>(child.get())) kinds[typeid(*walker).name()].push_back(child);
    if (kinds.empty()) return anywhere();
    auto& [kind, things] = *std::next(kinds.begin(), below(static_cast<int>(kinds.size())));
    const Ref<Node> thing = any(things);
    note("  at " + kind);
    if (const auto* object = dynamic_cast<PLUIObject*>(thing.get())) {
        // Three times in four the view moves there first. The place on the screen is worked out
        // afterwards, since it changes with the view; without the move it may lie outside the
        // window.
        if (below(4)) lookAt(object->getObjectLocation());
        return object->convertToWorldSpace({0, object->getObjContentSize().height / 2});
    }
    return thing->convertToWorldSpace({0, 30});
}

void Robot::tapAt(Point at) {
    // A finger still down from a former step must come up first, or it would begin twice.
    raise();
    finger(TouchPhase::Began, at);
    finger(TouchPhase::Ended, at);
}

void Robot::carry(Point to) {
    // With no finger down it begins at the goal itself, and the moves below stay on the spot. So
    // two calls make a drag: the first sets its start, the second pulls.
    if (!down_) finger(TouchPhase::Began, finger_ = to);
    down_ = true;
    // finger_ stays at the start until the loop ends, so the quarters are even: from 100 to 300
    // they are 150, 200, 250 and 300.
    for (int i = 1; i <= 4; ++i) finger(TouchPhase::Moved, finger_ + (to - finger_) * (static_cast<float>(i) / 4));
    finger_ = to;
}

void Robot::raise() {
    // The flag is cleared along with the test, so a second call in a row does nothing.
    if (std::exchange(down_, false)) finger(TouchPhase::Ended, finger_);
}

// What lies on top: the popup, the dialog; null when the farm is free.
Node* Robot::topmost() {
    if (Node* box = Director::shared()->getBox()) return box;
    Node* found = nullptr;
    for (Node* parent :
        {static_cast<Node*>(PLControlLayer::sharedControlLayer(false)), static_cast<Node*>(Director::shared()->getRunningScene())})
        if (parent)
            for (const Ref<Node>& child : parent->getChildren())
                if (dynamic_cast<PLBasePopUp*>(child.get()) && child->isShown()) found = child.get();
    return found;
}

void Robot::pressButton(Node* top) {
    std::vector<Ref<MenuItem>> items;
    collect(top, items);
    const auto middleOf = [](const Ref<MenuItem>& item) {
        return item->convertToWorldSpace({item->getContentSize().width / 2, item->getContentSize().height / 2});
    };
    // Kept are the buttons that a finger on their middle would reach: enabled, touchable there and
    // within the window.
    std::erase_if(items, [&](const Ref<MenuItem>& item) {
        return !item->isEnabled() || !item->isTouchable(middleOf(item)) ||
               !Rect{{0, 0}, Director::shared()->getWindowSize()}.contains(middleOf(item));
    });
    if (items.empty()) return tapAt(anywhere());
    const Ref<MenuItem> item = any(items);
    note(std::string("press ") + item->getMemberName() + " of " + typeid(*top).name());
    // A button somewhere inside a sale layer may bring coins, so the parents are searched up to
    // the root. check() then lets a surplus of coins pass.
    for (const Node* above = item.get(); above; above = above->getParent()) sold_ |= dynamic_cast<const PLItemSaleLayer*>(above) != nullptr;
    tapAt(middleOf(item));
}

void Robot::tapObject() {
    note("tap an object");
    tapAt(anyObject());
}

// What the action window offers, over some objects
void Robot::useOperation() {
    std::vector<Ref<PLOperation>> operations;
    if (Node* window = controller()->getAttributeWindow()) collect(window, operations);
    // Without an open action window he taps an object, which may open one for a later step.
    if (operations.empty()) return tapObject();
    const Ref<PLOperation> operation = any(operations);
    note("use " + operation->getKey());
    raise();
    carry(operation->convertToWorldSpaceAR({0, 0}));
    for (int i = 0; i < 4 && isOnFarm(); ++i) {       // a request for help that fails restarts the game
        std::vector<Ref<PLUIObject>> objects;
        collect(controller()->getMainLayer(), objects);
        // With something selected, only objects of its type are kept as goals.
        if (const Ref<PLUIObject> selected = controller()->getSelectedObject())
            std::erase_if(objects, [&](const Ref<PLUIObject>& object) { return object->getObjectType() != selected->getObjectType(); });
        if (!objects.empty()) carry(any(objects)->convertToWorldSpace({0, 10}));
    }
    raise();
}

void Robot::buy() {
    static constexpr const char* PRODUCTS[] = {"gems_a", "gems_b", "coins_a", "coins_b"};
    const char* product = PRODUCTS[below(4)];
    note(std::string("buy ") + product);
    // This only asks. The answer of the store waits for a storeAnswers() in some later step, and
    // the game may be left or killed before it.
    PLInAppOverlay::sharedInstance(true)->buyItem(product, nullptr, false);
}

// Coins and gems: those of the starter pack, or with the bonus that the shop offers now
void Robot::notePromise() {
    // Cleared first, so a product that the shop does not know promises nothing.
    promised_[0] = promised_[1] = 0;
    const PLVGInAppItem* item = PLInAppOverlay::sharedInstance(true)->getInAppItem(asked_);
    if (!item) return;
    if (item->getPremiumItemType() == kPremiumStarterPack) {
        const Ref<PLStarterPackModel> pack = state()->getStarterPackManager()->getPackToGive(asked_);
        promised_[0] = pack ? pack->getCoins() : 0;
        promised_[1] = pack ? pack->getGems() : 0;
        return;
    }
    const Ref<PLInAppOfferModel> offer =
        Ref<PLInAppOfferModel>::adopt(PLInAppOffersManager::sharedInstance()->getOfferDataForInAppItemR(item));
    const bool more = offer->getOfferType() == kInAppOfferBonus && offer->getOfferRate() > 0;
    // The comparison is the index: 0 for coins, 1 for gems.
    promised_[item->getPremiumItemType() == kPremiumGems] =
        more ? PLUtil::getInAppBonusAmount(item->getPoints(), offer->getOfferRate()) : item->getPoints();
}

void Robot::storeAnswers() {
    if (asked_.empty()) return;
    // Taken out at once, so one request gets one answer, be it a sale or a refusal.
    const std::string product = std::exchange(asked_, "");
    if (below(4) == 0) {
        note("the store refuses " + product);
        return WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(below(2));
    }
    note("the store sells " + product);
    const std::string order = std::to_string(++orders_);
    // Counted from here on as owed, whether or not the game is told of it below. checkPurchases()
    // wants it in the end.
    for (const int which : {0, 1}) bought_[which] += promised_[which];
    // The record goes into paid_ before the game hears of the sale, because consumePendingItems
    // reads the list from there.
    paid_.push_back(
        R"({"amount":"1","currency":"0","currencyType":"","orderId":"order)" + order + R"(","requestId":"r","productId":")" + product +
        R"(","transactionId":"t)" + order +
        R"(","exceptionTrace":"","paymentGateway":"g","transactionTimeStamp":"1","awardCurrencyType":"","displaySuccessMsg":"","security":""})");
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(product);
    // A draw of 0 confirms nothing, 1 and 2 confirm once, and 3 twice. What was not confirmed
    // stays in paid_ until the game asks for its pending items.
    for (int i = below(4); i > 0; i -= 2)             // some are told twice
        WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(paid_.back()));
}

void Robot::visit() {
    static constexpr const char* NEIGHBOURS[] = {"2001", "3001", "4001"};
    if (Node* top = topmost()) return pressButton(top);           // no finger reaches the way out beneath it
    // From the own farm he goes to a neighbour. From a neighbour's he goes on to one in a third of
    // the cases, and otherwise home.
    if (state()->getGameMode() == kModeOwnFarm || below(3) == 0) {
        const char* neighbour = NEIGHBOURS[below(3)];
        note(std::string("visit ") + neighbour);
        state()->getNeighborManager()->visitNeighbor(neighbour);
    } else {
        note("go home");
        state()->getNeighborManager()->loadHome();
    }
    // Without this wait, the next step falls into the loading.
    if (below(3)) pass(3);
}

// What the system does at any moment
void Robot::happen() {
    static constexpr std::pair<int, int> SURFACES[] = {{960, 640}, {640, 960}, {1600, 720}};
    // Of ten draws three are memory warnings, one a new surface, two a message, and the other four
    // a time away.
    const int what = below(10);
    if (what < 3) return note("memory warning"), app->applicationDidReceiveMemoryWarning();
    if (what < 4) {
        const auto [width, height] = SURFACES[below(3)];
        note("surface " + std::to_string(width) + "x" + std::to_string(height));
        return renewSurface(static_cast<float>(width), static_cast<float>(height));
    }
    if (what < 6) return note("message"), openMessage();
    stayAway();
}

// For some time, or until the phone calls him.
void Robot::stayAway() {
    static constexpr int AWAY[] = {1, 1, 3600, 170'000};        // the train that came meanwhile is still there
    // The result is dropped on purpose: these reminders rang before he left, and what they spoke
    // of may be harvested by now.
    phone_.hear();                                    // what rang while he played
    raise();
    leave();
    // Store and servers may answer while the game is in the background.
    if (below(2)) storeAnswers();
    if (below(2)) lateAnswers();
    std::int64_t away = AWAY[below(4)];
    if (below(2) && !phone_.told.empty())
        away = std::next(phone_.told.begin(), below(static_cast<int>(phone_.told.size())))->second.first - Clock::now() + 1;
    note("background for " + std::to_string(away) + " s");
    Clock::advance(static_cast<double>(std::max<std::int64_t>(away, 1)));
    // Heard before the game runs again, for then it may set its reminders anew.
    const std::vector<std::string> promises = phone_.hear();
    if (below(4)) returnTo(state());
    else dieNow();                                    // the system has ended it meanwhile
    // isThere() looks at the own farm, so elsewhere the promises are left unchecked.
    if (!isOnFarm() || state()->getGameMode() != kModeOwnFarm) return;
    for (const std::string& promise : promises) {
        note("  the phone said: " + promise);
        EXPECT_TRUE(Promises::isThere(promise)) << promise;
    }
}

// After hours the game begins anew, and what the log had still to hear of ended with the former one.
void Robot::returnTo(const Ref<PLGameState>& left) {
    const Books had = books();
    comeBack();
    // With the same state still there, last_ and logged_ go on as before and check() covers the
    // time away too.
    if (state() == left || !isOnFarm()) return;
    pass(1);
    last_ = books();
    logged_[0] = logged_[1] = 0;
    // More than before is allowed here, less is not.
    for (const char* money : {"coins", "gems"}) EXPECT_GE(last_.at(money), had.at(money)) << money << " were lost";
}

void Robot::restart() {
    note("restart");
    PLGameRestartManager::getSharedInstance(true)->restartGame(0);
    pass(static_cast<float>(below(4)));
}

// The books

Robot::Books Robot::books() const {
    Books owned{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"vouchers", player()->getVouchers()},
        {"level", player()->getLevel()}};
    const auto add = [&](const PLStorageBaseManager* manager, const char* storage) {
        const auto items = Ref<WTArray>::adopt(manager->getAllStorageItemsForStorageIdR(storage));
        for (std::size_t i = 0; items && i < items->count(); ++i) {
            const auto* item = items->getValueAtIndex<PLStorageItemModel>(i);
            // Items with a count of zero are left out, here and in booksOf(), so an empty entry
            // and a missing one compare as equal. The sum joins entries of the same item from both
            // stores.
            if (item->getCount() != 0) owned[item->getMetaId()] += item->getCount();
        }
    };
    add(PLBarnManager::sharedBarnManager(true), PLCentralStorageWrapper::BARN_ID);
    add(PLStorageManager::sharedStorageManager(true), PLCentralStorageWrapper::SILO_ID);
    return owned;
}

// The same books, read from a save instead of the running game. The names have to match those of
// books(), so what the save calls "bucks" is entered as "gems". A save without data gives empty
// books.
Robot::Books Robot::booksOf(const WTMap* game) {
    const WTMap* data = dataOf(game);
    if (!data) return {};
    const auto* user = data->getValueForKey<WTMap>("user");
    Books owned;
    for (const auto& [name, key] : {std::pair{"coins", "coins"}, {"gems", "bucks"}, {"vouchers", "vouchers"}, {"level", "level"}})
        owned[name] = WTMap::getIntValueForKey(user, key, 0);
    for (const char* section : {"barn_items", "silo_items"}) {
        const auto* items = data->getValueForKey<WTArray>(section);
        for (std::size_t i = 0; items && i < items->count(); ++i) {
            const auto* item = items->getValueAtIndex<WTMap>(i);
            if (const int count = WTMap::getIntValueForKey(item, "count", 0))
                owned[WTMap::getStringValueForKey(item, "meta_id", "")] += count;
        }
    }
    return owned;
}

// What stands where on the own farm
std::string Robot::map() {
    const PLFarm* farm = state()->getFarmManager()->getCurrentFarm();
    std::vector<std::string> lines;
    const auto add = [&](const char* kind, const WTArray* models) {
        for (std::size_t i = 0; models && i < models->count(); ++i) {
            const auto* model = models->getValueAtIndex<PLObject>(i);
            lines.push_back(kind + model->getClientId() + "@" + std::to_string(model->getLocation().x) + "," +
                            std::to_string(model->getLocation().y) + " ");
        }
    };
    add("field ", farm->getPatches());
    add("decoration ", farm->getDecorations());
    add("obstacle ", farm->getObstacles());
    add("tree ", Ref<WTArray>::adopt(farm->getTreesR()));
    add("maker ", Ref<WTArray>::adopt(farm->getMakersR()));
    add("pen ", Ref<WTArray>::adopt(farm->getHabitatsR()));
    // Sorted, so two maps are equal if the same things stand on the same tiles, in whatever order
    // the lists hold them.
    std::ranges::sort(lines);
    std::string all;
    for (const std::string& line : lines) all += line;
    return all;
}

bool Robot::isOnFarm() {
    return PLMainController::getMainController() && Director::shared()->getRunningScene() == controller()->getMainScene();
}

// Fingers up, and everything that was begun comes to its end: then the game can be saved, and the log has heard of all money.
bool Robot::calm() {
    raise();
    // A server that is gone would keep requests from ending, so it comes back for good here.
    reachable_ = true;
    lateAnswers();
    // What was in a box waits for a finger that has seen it and does not just tap on, and maybe below a popup.
    for (int tries = 0; tries < 5; ++tries) {
        std::vector<Ref<PLMysteryBoxUnlockAnimation>> boxes;
        collect(Director::shared()->getRunningScene(), boxes);
        if (boxes.empty()) break;
        // From the second try on, a popup that may cover the box is taken away first.
        if (tries > 0) popUps()->removeCurrentPopUp();
        pass(1.5f);
        tapAt(anywhere());
    }
    // At most 60 rounds of 0.3 s, some 18 s of play. A box or a dialog is answered by one button
    // per round.
    for (int i = 0; i < 60; ++i) {
        pass(0.3f);
        lateAnswers();
        if (Node* box = Director::shared()->getBox()) {
            pressButton(box);
            continue;
        }
        if (!isOnFarm()) {
            if (Node* dialog = topmost()) pressButton(dialog);
            continue;
        }
        // Saving is allowed again, which is what the caller waits for.
        if (!state()->isPostingDisabled()) return true;
        // After some nine seconds of waiting he no longer hopes that the popup goes by itself.
        if (i > 30) popUps()->removeCurrentPopUp();
    }
    return false;
}

void Robot::check() {
    Books now;
    int coins = 0, gems = 0;
    // The log hears of one change after the other, the next when the last was answered.
    for (int waits = 0; waits == 0 || ((coins != 0 || gems != 0) && waits <= 10); ++waits) {
        if (waits > 0) pass(0.1f);
        // Leaves last_ and logged_ as they are, so the next check covers this step as well.
        if (!isOnFarm() || Director::shared()->getBox()) return;          // the log waits too
        now = books();
        coins = now.at("coins") - last_["coins"] - logged_[0];
        gems = now.at("gems") - last_["gems"] - logged_[1];
    }
    // While saving is held back, something is being moved or a neighbour is visited, the game and
    // its save may rightly differ.
    if (!state()->isPostingDisabled() && !controller()->getMovingObject() && state()->getGameMode() == kModeOwnFarm) {
        EXPECT_EQ(unsaved(), "");
    }
    for (const auto& [what, count] : now) EXPECT_GE(count, 0) << what;
    // Missing coins are an error in any case, a surplus only without a sale. Gems have to match
    // exactly.
    EXPECT_TRUE(coins == 0 || (coins > 0 && sold_)) << coins << " coins without a reason";
    EXPECT_EQ(gems, 0) << "gems without a reason";
    last_ = now;
    logged_[0] = logged_[1] = 0;
    sold_ = false;
}

// What was saved last is all that is left.
void Robot::dieNow() {
    note("kill");
    // What was handed over for saving reaches the file first, and then last_ is read from that
    // file, for the next game starts with it.
    PLSaveFile::shared().flush();
    last_ = booksOf(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(document("SampleGameState.json")).value_or(""))));
    raise();
    // The open request ends with the process. paid_ and bought_ stay, because the store still
    // remembers what was paid.
    asked_.clear();
    logged_[0] = logged_[1] = 0;
    kill();
    login();
}

// The game had time to save: all that was shown is there again.
void Robot::leaveAndDie() {
    note("background and kill");
    ASSERT_TRUE(calm()) << "saving is held back";
    check();
    // At a neighbour's neither the counters nor the map are compared.
    if (state()->getGameMode() != kModeOwnFarm) return dieNow();
    pass(3);                                          // what flies to the counters arrives
    // Takes up what arrived in the meantime, so the books noted next are settled.
    check();
    const Books shown = books();
    const std::string farm = map();
    for (const auto& [counter, count] : {std::pair{"coinsCountLabel", shown.at("coins")}, {"gemsCountLabel", shown.at("gems")}}) {
        std::vector<Ref<Label>> labels;
        collect(PLControlLayer::sharedControlLayer(true), labels);
        // Compared as a string view, so by its letters and not by its address.
        std::erase_if(labels, [&](const Ref<Label>& label) { return label->getMemberName() != std::string_view(counter); });
        for (const Ref<Label>& label : labels) {
            std::string digits = label->getString();          // what groups them follows the language
            // "1,250" becomes "1250" and can be compared with the plain number.
            std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
            EXPECT_EQ(digits, std::to_string(count)) << counter;
        }
    }
    leave();
    dieNow();
    // dieNow() has filled last_ from the file, while the map below comes from the game that was
    // started from it.
    EXPECT_EQ(listed(last_), listed(shown)) << "what was saved is not what was shown";
    EXPECT_EQ(map(), farm);
}

// All that was paid for is there, and nothing twice.
void Robot::checkPurchases() {
    ASSERT_TRUE(calm());
    // Five more seconds for purchases that were confirmed just now.
    pass(5);
    EXPECT_EQ(player()->purchasedCoins(), bought_[0]);
    EXPECT_EQ(player()->purchasedBucks(), bought_[1]);
}

void Robot::step() {
    const int what = below(100);
    // Below a popup half of the draws press one of its buttons and a quarter tap somewhere. The
    // last quarter goes on to the cases from 75 up, so time, store and system go on there too.
    if (Node* top = topmost(); top && what < 75) {
        if (what < 50) return pressButton(top);
        note("tap");                                  // a row of a list, or what lies beside the popup
        std::vector<Ref<PLItemSaleLayer>> sales;
        collect(top, sales);
        // The tap may hit a sale in this list, so coins may come in.
        sold_ |= !sales.empty();
        return tapAt(anywhere());
    }
    // While the game loads, he mostly waits, and in one of four cases the system steps in.
    if (!isOnFarm()) return below(4) ? pass(1) : happen();
    if (what < 23) return tapObject();
    if (what < 51) return useOperation();
    if (what < 58) return pressButton(PLControlLayer::sharedControlLayer(true));
    if (what < 60) return note("tap"), tapAt(anywhere());
    // The finger stays down at the end, so the next step may begin in the middle of a drag.
    if (what < 64) return note("drag"), raise(), carry(anywhere()), carry(anywhere());
    if (what < 71) {
        note("long press");
        raise();
        carry(anyObject());
        pass(0.7f);
        carry(anywhere());
        // Half the time what he took stays in his hand for the steps that follow.
        return below(2) ? raise() : void();
    }
    if (what < 74) return note("back key"), controller()->getMainLayer()->keyBackClicked();
    if (what < 78) {
        const int time = below(2) ? below(600) : below(20'000);
        note("after " + std::to_string(time) + " s");
        // Only the clock jumps here; the game finds out in the time that play() lets pass after
        // the step.
        return Clock::advance(time);
    }
    if (what < 81) return buy();
    if (what < 85) return storeAnswers();
    if (what < 88) return visit();
    if (what < 90) {
        reachable_ = !reachable_;
        return note(reachable_ ? "the server is back" : "the server is gone");
    }
    if (what < 91) return lateAnswers();
    if (what < 97) return happen();
    if (what < 98) return restart();
    if (what < 99) return dieNow();
    leaveAndDie();
}

void Robot::play(int steps) {
    start();
    login();
    // The books begin once the game is running, so what the save already held needs no reason.
    last_ = books();
    logged_[0] = logged_[1] = 0;
    // Purchases from before this run count as a start, and storeAnswers() adds to them.
    bought_[0] = player()->purchasedCoins();
    bought_[1] = player()->purchasedBucks();
    for (int i = 0; i < steps && !HasFailure(); ++i) {
        step();
        pass(0.3f);
        if (Window::shared()) Director::shared()->step(FRAME);
        if (quits) {                                  // by the back key
            quits = false;
            leaveAndDie();
        }
        check();
    }
    if (!HasFailure()) leaveAndDie();
    if (!HasFailure()) checkPurchases();
}

// The same game again and again: once the caches are full, the memory in use stays the same.
std::vector<std::size_t> Robot::repeat(int rounds, int steps) {
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    const std::mt19937 begin = random_;
    std::vector<std::size_t> used;
    for (int round = 0; round < rounds && !HasFailure(); ++round) {
        note("round " + std::to_string(round));
        // The generator goes back to where it stood before the first round, so each round draws
        // the same steps. Clock, save, open purchases and late answers are set back too, for a
        // leftover would lead the round elsewhere.
        random_ = begin;
        Random::pin(1);
        Clock::pin(LEFT);
        reachable_ = true;
        asked_.clear();
        paid_.clear();
        late_.clear();
        WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        play(steps);
        end();
        // Drained after the end of the game, or objects that only wait for their release would
        // count as memory in use.
        AutoreleasePool::drain();
        const struct mallinfo2 heap = mallinfo2();
        // Bytes given out from the heap, plus the large blocks that malloc maps separately.
        used.push_back(heap.uordblks + heap.hblkhd);
        note("  " + std::to_string(used.back()) + " bytes");
    }
    return used;
}
