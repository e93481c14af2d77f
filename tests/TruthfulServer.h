// The game server as the game may count on it: it keeps the last game that it took and nothing else of the farm, judges a trade by
// that game and there by the place alone, and remembers who bought what, at the neighbours' stalls too. A test says what the neighbours
// do, which requests and answers get lost, and may teach it more (`on`). Made after a `Server`, it takes its place.
#pragma once

#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTNetworkHandler.h"
#include "WTServerDigest.h"
#include "engine/Clock.h"
#include "engine/Java.h"
#include "engine/MainThread.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

class TruthfulServer {
public:
    // Late: it arrives only when its answer could come, and not at all when nobody waits any more.
    enum Fate { Answered, AnswerLost, RequestLost, Late };
    struct Answer { int code = 200; std::string response = "{}"; bool takesGame = true; };
    // `user` is the id in the path, `body` what came, null without any.
    using Deed = std::function<Answer(const std::string& user, const WTMap* body)>;

    explicit TruthfulServer(std::string player = "1001") : player_(std::move(player)) {
        Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "fetch", [this](const Java::Arguments& a) {
            const auto body = std::get_if<std::string>(&a.at(1));
            receive(std::get<std::string>(a.at(0)), body ? *body : "", std::get<std::int32_t>(a.at(3)));
            return Java::Value();
        });
        on("gamestate", [this](const std::string& user, const WTMap* body) {
            if (!body)
                return Answer{200, user == player_ ? (game_ ? WTJsonUtil::getStringFromMap(game_) : "null") : farmOf(user), false};
            return Answer{};                          // what happened since follows when the game is taken
        });
        on("shop/cancel", [this](const std::string&, const WTMap* body) {
            const WTMap* sale = saleOf(WTMap::getStringValueForKey(mapIn(body, "social_data"), "cid", ""));
            return sale && isOnSale(sale) && !isBought(sale) ? Answer{} : Answer{1005, "{}", false};
        });
        on("shop/purchase", [this](const std::string&, const WTMap* body) {
            const WTMap* trade = mapIn(body, "social_data");
            const bool sold = sell(WTMap::getStringValueForKey(trade, "seller_id", ""), WTMap::getStringValueForKey(trade, "cid", ""));
            return sold ? Answer{} : Answer{1005, "{}", false};
        });
    }

    // What it does when a path ends so. A refusal takes no game.
    void on(const std::string& end, Deed deed) { deeds_[end] = std::move(deed); }
    // Decided for each request that brings something, when it leaves; questions are always answered, and so is all without it.
    std::function<Fate(const std::string& path)> fate;
    // Whether a question about a farm finds no connection
    std::function<bool()> losesFarms;
    std::function<std::string(const std::string& id)> neighbour = [](const std::string&) { return std::string("{}"); };
    // Further "server_updates" in the answer to a post
    std::function<void(WTMap& updates)> addUpdates;

    // Answers wait until the test lets them come, the first one or the one in that place; with `prompt` they come at once.
    bool prompt = true;
    std::size_t waiting() const { return answers_.size(); }
    void answerNext(std::size_t place = 0) {
        if (place >= answers_.size()) return;
        const auto next = answers_.begin() + static_cast<std::ptrdiff_t>(place);
        const std::function<void()> answer = std::move(*next);
        answers_.erase(next);
        answer();
        MainThread::runPosted();
    }
    void forgetAll() {                                // for another player's story
        answers_.clear();
        bought_.clear();
        stalls_.clear();
        paths.clear();
        game_ = nullptr;
    }

    // The last game that it took; null before.
    WTMap* game() const { return game_; }
    // What can be bought there now
    std::vector<const WTMap*> salesOpen() const {
        std::vector<const WTMap*> open;
        const WTArray* sales = listIn(mapIn(game_, "data"), "shop_items");
        for (std::size_t i = 0; sales && i < sales->count(); ++i)
            if (const auto* sale = sales->getValueAtIndex<WTMap>(i); sale && isOnSale(sale) && !isBought(sale)) open.push_back(sale);
        return open;
    }
    void buy(const WTMap* sale) { bought_.insert(nameOf(sale)); }
    bool isBought(const WTMap* sale) const { return bought_.contains(nameOf(sale)); }
    bool isBought(const std::string& cid, std::int64_t createdAt) const { return bought_.contains({cid, createdAt}); }

    // A neighbour's sale, by its place: false when it was sold before.
    bool sell(const std::string& seller, const std::string& cid) { return stalls_[seller].sold.insert(cid).second; }
    void putUpNewSales(const std::string& seller) {
        ++stalls_[seller].round;
        stalls_[seller].sold.clear();
    }

    std::vector<std::string> paths;                   // of all requests that arrived, from "user/" on

private:
    using Sale = std::pair<std::string, std::int64_t>;
    struct Stall { std::set<std::string> sold; int round = 0; };
    static Sale nameOf(const WTMap* sale) {
        return {WTMap::getStringValueForKey(sale, "cid", ""), WTMap::getLongLongValueForKey(sale, "created_at", 0)};
    }
    static bool isOnSale(const WTMap* sale) {
        const int status = WTMap::getIntValueForKey(sale, "status", 0);
        return status == 2 || status == 4;
    }
    const WTMap* saleOf(const std::string& cid) const {
        const WTArray* sales = listIn(mapIn(game_, "data"), "shop_items");
        for (std::size_t i = 0; sales && i < sales->count(); ++i)
            if (const auto* sale = sales->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(sale, "cid", "") == cid) return sale;
        return nullptr;
    }

    std::string farmOf(const std::string& id) {
        constexpr int EMPTY = 1;
        const auto stall = stalls_.find(id);
        if (stall == stalls_.end()) return neighbour(id);
        const Ref<WTMap> farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(neighbour(id)));
        const WTArray* sales = listIn(mapIn(farm, "data"), "shop_items");
        for (std::size_t i = 0; sales && i < sales->count(); ++i) {
            auto* sale = sales->getValueAtIndex<WTMap>(i);
            sale->setLong("created_at", WTMap::getLongLongValueForKey(sale, "created_at", 0) + stall->second.round);
            if (stall->second.sold.contains(WTMap::getStringValueForKey(sale, "cid", ""))) sale->setInt("status", EMPTY);
        }
        return WTJsonUtil::getStringFromMap(farm);
    }

    void receive(const std::string& url, const std::string& text, int id) {
        constexpr int OFFLINE = 3;
        const std::size_t from = url.find("/user/");
        const std::string path = from == std::string::npos ? url : url.substr(from + 1);
        const Fate outcome = fate && !text.empty() ? fate(path) : Answered;
        const bool noFarm = text.empty() && path.find("/gamestate") != std::string::npos && losesFarms && losesFarms();
        if (outcome == RequestLost || noFarm) return later([id] { WTNetworkHandler::postFailure(id, OFFLINE); });
        if (outcome != Late) return arrive(path, text, id, outcome);
        later([=, this] {
            if (WTNetworkHandler::getNetworkHandlerFromMap(id)) arrive(path, text, id, Answered);
        });
    }

    void arrive(const std::string& path, const std::string& text, int id, Fate outcome) {
        constexpr int LOST = 6;
        paths.push_back(path);
        const std::string answer = act(path, text.empty() ? nullptr : Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)));
        if (outcome == AnswerLost) return later([id] { WTNetworkHandler::postFailure(id, LOST); });
        later([id, answer] { WTNetworkHandler::postFetchSuccess(id, answer, WTServerDigest::getDigest(answer)); });
    }
    void later(std::function<void()> answer) {
        if (prompt) answer();
        else answers_.push_back(std::move(answer));
    }

    std::string act(const std::string& path, const Ref<WTMap>& body) {
        const std::string plain = path.substr(0, path.find('?'));
        const std::size_t user = plain.find('/') + 1, what = plain.find('/', user);
        const auto deed = what == std::string::npos ? deeds_.end() : deeds_.find(plain.substr(what + 1));
        Answer answer = deed == deeds_.end() ? Answer{} : deed->second(plain.substr(user, what - user), body);
        const bool own = plain.substr(user, what - user) == player_;            // what comes to a friend's address is no game of his
        if (answer.code == 200 && answer.takesGame && own && mapIn(mapIn(body, "data"), "user")) {
            game_ = body;
            if (plain.ends_with("/gamestate")) answer.response = "{\"server_updates\":" + updates() + "}";
        }
        return R"({"Required":{"status":)" + std::string(answer.code == 200 ? "true" : "false") + R"(,"statusCode":)" +
               std::to_string(answer.code) + R"(,"time":)" + std::to_string(static_cast<std::int64_t>(Clock::nowExact())) +
               R"(,"statusMsg":""},"Response":)" + answer.response + "}";
    }
    std::string updates() const {
        const Ref<WTMap> updates = makeRef<WTMap>();
        const Ref<WTArray> sold = makeRef<WTArray>();
        const WTArray* sales = listIn(mapIn(game_, "data"), "shop_items");
        for (std::size_t i = 0; sales && i < sales->count(); ++i) {
            const auto* sale = sales->getValueAtIndex<WTMap>(i);
            if (!sale || !isOnSale(sale) || !isBought(sale)) continue;
            const Ref<WTMap> entry = makeRef<WTMap>();
            for (const auto& [key, value] : *sale) entry->set(key, value);
            entry->setInt("status", 3);
            entry->setString("buyer_id", "2001");
            entry->setString("buyer_name", "Rose");
            sold->addValue(entry);
        }
        if (sold->count() > 0) updates->set("shop_items", sold);
        if (addUpdates) addUpdates(*updates);
        return WTJsonUtil::getStringFromMap(updates);
    }

    std::string player_;
    Ref<WTMap> game_;
    std::map<std::string, Deed> deeds_;
    std::deque<std::function<void()>> answers_;
    std::set<Sale> bought_;
    std::map<std::string, Stall> stalls_;             // the neighbours'
};
