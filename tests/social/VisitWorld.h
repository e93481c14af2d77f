// The farm at level 10 and the way to the neighbours, with a test in the server's place; what is open, can be pressed and is
// saved afterwards.
#pragma once

#include "loading/SeamsWorld.h"

#include "PLBasePopUp.h"
#include "PLEventConfigManager.h"
#include "PLEventManagerContainer.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLNeighborVisitManager.h"
#include "PLStarterPackManager.h"
#include "PLWaitLimits.h"
#include "WTArray.h"
#include "WTDialogView.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>

// The fixture for tests of visits. A request stays open until the test answers or fails it and
// lets time pass, so a test can stop at any point of the way. The helpers with ASSERT in them end
// only themselves when they fail.
class VisitWorld : public SeamsWorld {
protected:
    explicit VisitWorld(const std::string& farm = "level10") : SeamsWorld(farm) { start(); }
    Books books() const override {
        return {{"coins", player()->getCoins()}, {"mode", state()->getGameMode()}, {"level", player()->getLevel()}};
    }
    static PLNeighborVisitManager* visits() { return state()->getNeighborManager(); }
    // True on a neighbour's farm as well as on the own one, as both are shown in the main scene.
    // Tests look at the game mode to tell them apart.
    static bool isOnFarm() { return Director::shared()->getRunningScene() == controller()->getMainScene(); }
    static std::size_t patches() { return state()->getFarmManager()->getCurrentFarm()->getPatches()->count(); }

    // The request for a farm is the last one, but a post of the game may run beside it.
    void answerFarm(const std::string& farm) {
        // The server's time is taken from the game's clock in whole seconds, so the two agree even
        // when a test has moved the clock.
        const std::string time = std::to_string(static_cast<std::int64_t>(Clock::nowExact()));
        // The farm is put in as it is and must be valid JSON. An empty text, as from a file that
        // could not be read, would spoil the whole answer.
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":)" + time + R"(,"statusMsg":"OK"},"Response":)" + farm + "}");
        // Loading takes a fixed second, so two are enough for the farm to be on the screen.
        pass(2);
    }
    static std::string neighbour(const std::string& id) {
        return Files::read(source() + "/build/deployment/neighbours/" + id + ".json").value_or("");
    }
    void goTo(const std::string& id) {
        ASSERT_TRUE(visits()->visitNeighbor(id));
        answerFarm(neighbour(id));
        ASSERT_EQ(state()->getGameMode(), kModeVisiting);
        ASSERT_EQ(state()->getNeighborUser()->getUserId(), id);
        ASSERT_TRUE(isOnFarm());
    }
    void goHome() {
        visits()->loadHome();
        // An empty answer will do, because the own game comes from the phone and not from the
        // server.
        answerFarm("{}");
        ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
        ASSERT_TRUE(isOnFarm());
    }

    // A new process with this game, in a week without an event, or a minute before one begins, or with offers.
    enum Configuration { PLAIN, OFFERS, EVENT, TRAIN_EVENT };
    static constexpr double UNTIL_EVENT = 60;         // it begins at the time that the server answers with
    void startAnew(const std::string& game, Configuration with, double at = LEFT - UNTIL_EVENT);
    static void beginEvent() {
        Clock::pin(LEFT);
        pass(0.6f);                                   // the map moves to its place
    }
    static void reachNextLevel() {
        const int need = PLLevelManager::sharedPLLevelManager(true)->getRequiredXpsForLevel(player()->getLevel());
        PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(need, {0, 0});
    }

    // In the order of the control layer's children, so back() is the one added last. The list
    // holds references, so a pop-up in it stays valid while the caller closes it.
    static std::vector<Ref<PLBasePopUp>> open() {
        std::vector<Ref<PLBasePopUp>> all;
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PLBasePopUp*>(child.get())) all.emplace_back(popUp);
        return all;
    }
    template <class PopUp> static bool is(const PLBasePopUp* popUp) { return dynamic_cast<const PopUp*>(popUp); }
    // What the player can press, by name.
    static std::string buttons(Node* root = PLControlLayer::sharedControlLayer(true)) {
        std::string all;
        if (const auto* item = dynamic_cast<const MenuItem*>(root); item && item->isShown() && item->isEnabled())
            all = std::string(item->getMemberName()) + ' ';
        for (const Ref<Node>& child : root->getChildren()) all += buttons(child);
        return all;
    }
    // All that is saved, by its name, but for what changes by itself.
    using Sections = std::map<std::string, std::string>;
    // One entry for each key of the data, and one for each key inside grid_objs, which is itself
    // left out so that its content is not compared twice. Without data or a user the result is
    // empty. The map that is passed in is changed.
    static Sections sections(const Ref<WTMap>& game) {
        Sections all;
        WTMap* data = mapIn(game, "data");
        if (!data || !mapIn(data, "user")) return all;
        // The time of saving differs between two saves of the same game, so it is made equal.
        mapIn(data, "user")->setLong("updated", 0);
        if (WTMap* info = mapIn(data, "user_info")) info->deleteValueForKey("rate_us_map");       // counts the starts
        for (const WTMap* place : {data, mapIn(data, "grid_objs")})
            if (place)
                for (const auto& [name, content] : *place) {
                    // Wrapped in a map of its own, because the writer takes a map and the content
                    // may be of another type.
                    const Ref<WTMap> one = makeRef<WTMap>();
                    one->set(name, content);
                    if (name != "grid_objs") all[name] = WTJsonUtil::getStringFromMap(one);
                }
        return all;
    }
    static Sections onDisk() {
        // Whatever is still waiting to be written must be in the file before it is read.
        PLSaveFile::shared().flush();
        return sections(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(document("SampleGameState.json")).value_or(""))));
    }
    // Sends the game to the background and back to have it saved. That is more than a look: what
    // happens on coming back happens here too.
    Sections saved() {
        leave();
        comeBack();
        return onDisk();
    }
    static void same(Sections now, Sections before) {
        // Two games that could not be read would both be empty and equal, so an empty one counts
        // as a failure.
        EXPECT_FALSE(before.empty());
        // Gives a section that has disappeared an empty text, so that the loop below reports it. A
        // section that is new gets its empty counterpart from before[name].
        for (const auto& [name, content] : Sections(before)) now.try_emplace(name);
        for (const auto& [name, content] : now) {
            const std::string& was = before[name];
            // The place of the first difference, or the end of the shorter text. It lies within
            // both, so the cut below cannot start beyond either of them.
            const auto differs = std::ranges::mismatch(content, was).in1 - content.begin();
            const auto around = [&](const std::string& text) {
                // Shows 300 characters from 150 before the difference: one at 400 gives 250 to
                // 549, and one at 20 starts at 0.
                return text.substr(static_cast<std::size_t>(std::max<std::ptrdiff_t>(0, differs - 150)), 300);
            };
            EXPECT_TRUE(content == was) << name << "\nnow    " << around(content) << "\nbefore " << around(was);
        }
    }

    static WTDialogView* dialog() {
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (auto* found = dynamic_cast<WTDialogView*>(child.get())) return found;
        ADD_FAILURE() << "the player is not told";
        return nullptr;
    }
    void answerDialog(int button) {
        // Calls the visit manager as the dialog would, without a press. It suits only the dialogs
        // of a visit; for others there is pressInDialog.
        visits()->clickButtonAtIndex(button, dialog());
        pass(0.2f);
    }
    // Any dialog, whoever opened it: false without one.
    static bool pressInDialog(int button) {
        std::vector<MenuItem*> buttons;
        // A lambda cannot call itself by name, so it is handed to itself as an argument.
        const auto collect = [&buttons](const auto& self, Node* root) -> void {
            if (auto* item = dynamic_cast<MenuItem*>(root); item && item->isShown() && item->isEnabled()) buttons.push_back(item);
            for (const Ref<Node>& child : root->getChildren()) self(self, child);
        };
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (dynamic_cast<WTDialogView*>(child.get())) collect(collect, child);
        // Also keeps the remainder below from dividing by zero. With the remainder a number too
        // high still finds a button: 1 in a dialog with a single button presses that one.
        if (buttons.empty()) return false;
        // The reference keeps the item alive while its own action may take the dialog away.
        Ref<MenuItem>(buttons[static_cast<std::size_t>(button) % buttons.size()])->activate();
        return true;
    }
    void fail(int code = 3) {
        server.fail(code);
        pass(0.2f);
    }
};

inline void VisitWorld::startAnew(const std::string& game, Configuration with, double at) {
    end();
    // The shared event objects are given up while no game runs, so that the next one builds them
    // from the new configuration.
    PLEventManagerContainer::releaseShared();
    PLEventConfigManager::releaseShared();
    Clock::pin(at);
    PLWaitLimits::noteTime();                         // the clock was right
    // The game, the configuration and the stored counters are all written before start(), which is
    // to find them as a new process would.
    WTFileUtil::writeStringToFile(game, document("SampleGameState.json"));
    std::string config =
        Files::read(with == OFFERS ? source() + "/build/deployment/gameConfigWithOffers.json" : "gameConfig.json").value_or("");
    if (with == EVENT || with == TRAIN_EVENT) {
        const Ref<WTMap> all =
            Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(source() + "/build/deployment/events.json").value_or("")));
        const Ref<WTMap> event = all->getValueForKey<WTMap>(with == EVENT ? "orders" : "train");
        event->setString("event_id", "12");
        const auto begin = static_cast<std::int64_t>(LEFT);
        // Seconds from LEFT. With the default start at LEFT - 60 the event has been announced for
        // 40 seconds and begins in 60; it lasts 90000 seconds, which is 25 hours.
        for (const auto& [key, time] : {std::pair{"announcement_start_time", -100}, {"start_ts", 0}, {"end_ts", 90000},
                 {"rank_calculation_end_ts", 90001}, {"rank_display_end_ts", 90002}})
            event->setLong(key, begin + time);
        // Put in as text just before another key, with a comma behind it, so that the JSON stays
        // valid. If that key is not in the configuration, insert throws.
        config.insert(config.find("\"GlobalConfig\""), "\"EventConfig\":" + WTJsonUtil::getStringFromMap(event) + ",");
    }
    WTFileUtil::writeStringToFile(config, document("gameConfig.json"));
    for (const auto& [key, value] : {std::pair{"sessionCount", 1}, {"level_session", 0}, {"rvad_session", 0}, {"preNeighborLevel", 0}})
        WTUserDefaults::sharedInstance()->setKeyValue(key, value);
    start();
    pass(6);
    // Closes the last one first and gives the next six seconds to appear, until none is left.
    while (!open().empty()) {                         // the offers' configuration has an event, which greets
        popUps()->closePopUp(open().back());
        pass(6);
    }
    if (with != OFFERS) return;
    // Comes after the loop, which would otherwise close the offer that is to stay open here.
    state()->getStarterPackManager()->checkAndPersistStarterPackModel(3, 5);
    PLControlLayer::sharedControlLayer(true)->checkAndShowStarterPackOffer(false);
}
