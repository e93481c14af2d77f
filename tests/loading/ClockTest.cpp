// A device's clock that was wrong, and is right again, takes nothing away, whether the game was open all the time, begins
// anew, or the player comes home from a neighbour. After one that was ahead nobody waits longer than usual.
#include "Unsaved.h"
#include "social/VisitWorld.h"

#include "BuildSettings.h"
#include "KVDiscountManager.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLCustomOfferManager.h"
#include "PLHarvestable.h"
#include "PLLevelManager.h"
#include "PLMaker.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPetManager.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "WTMap.h"

namespace {

// A fixture that lets things begin under one clock, sets another and brings the game back.
// Clock::pin sets the time, leave() comes before the jump so that the old times are saved, and
// comeBack() or kill() then continues the game or starts it again. Two measures judge the result:
// tooLong() tells how far a wait exceeds its usual length, and times() gives moments relative to
// now, which can be compared across a jump.
class ClockTest : public VisitWorld {
protected:
    // Seconds, as everywhere here. 2,700,000,000 is beyond 2,147,483,647, the largest signed
    // 32-bit value, so a time cut to 32 bits on its way to disk or back would show.
    static constexpr double A_DAY = 86400, IN_2055 = 2'700'000'000;
    ClockTest() : VisitWorld("level14") {}
    // BUILT_AT is shared by the whole program and some tests move it, so it is put back even when
    // a test stops early at an ASSERT.
    ~ClockTest() override { BuildSettings::BUILT_AT = built_; }

    // Gives all models of a list the present time through the given setter. A null list is passed
    // over, and a temporary Ref handed in by a caller lives until the call is over.
    template <class T> static void changeAll(const WTArray* models, void (T::*set)(std::int64_t)) {
        for (std::size_t i = 0; models && i < models->count(); ++i) {
            auto* model = models->getValueAtIndex<T>(i);
            (model->*set)(Clock::now());
            // The setter is not relied on to record the change: the model is handed to the delta
            // manager under its own kind, so that saving knows of it.
            PLDeltaManager::sharedDeltaManager(true)->addObject(model, model->getStoredKind());
        }
    }
    // Flattens the map from pen to list into one new array. It serves the pets too, whose manager
    // is passed in the same way.
    static Ref<WTArray> animals(const PLAnimalManager* pens) {
        auto all = makeRef<WTArray>();
        for (const auto& [pen, list] : *pens->getAnimalsMap())
            for (const Ref<WTObject>& animal : *static_cast<const WTArray*>(list.get())) all->addValue(animal);
        return all;
    }
    static const PLFarm* currentFarm() { return state()->getFarmManager()->getCurrentFarm(); }
    // Starts one of everything at the present clock, so that tooLong() is 0 for all kinds right
    // afterwards. The train and the mystery box must exist, since their models are used without a
    // check.
    static void beginEverything() {
        changeAll(currentFarm()->getPatches(), &PLHarvestable::setHarvestTime);
        // The lists of trees and makers come with a reference that the caller has to release,
        // hence adopt; the patches are merely borrowed.
        changeAll(Ref<WTArray>::adopt(currentFarm()->getTreesR()), &PLHarvestable::setHarvestTime);
        changeAll(Ref<WTArray>::adopt(currentFarm()->getMakersR()), &PLMaker::setStartTime);
        // tooLong() takes the later of the two times of a maker, so both are set.
        changeAll(Ref<WTArray>::adopt(currentFarm()->getMakersR()), &PLMaker::setCreationTime);
        changeAll(animals(state()->getAnimalManager()), &PLAnimal::setFeedTime);
        changeAll(animals(state()->getPetManager()), &PLAnimal::setFeedTime);
        // The first order is replaced by one that still has to wait; play() leaves it like that
        // and publishes the others.
        state()->getOrdersManager()->deletePrevAndGenerateNew(state()->getOrdersManager()->getOrdersMap()->begin()->first, nullptr, false);
        state()->getTrainOrdersManager()->generateNewTrainOrders(0, true, true, false);
        state()->getTrainOrdersManager()->getTrainObject()->setTrainRepairStartTime(Clock::now());
        // The box comes in 1800 seconds, which is just the usual wait that tooLong() takes off:
        // 1800 - 1800 = 0.
        state()->getMysteryBoxManager()->getModel()->updateValues("2_1_1", 2, kMysteryBoxUnlocked, Clock::now() + 1800, kMysteryBoxFirst);
        for (const Ref<WTObject>& each : *state()->getNPCVisitorManager()->getNPCVisitors()) {
            auto* visitor = static_cast<PLNpcVisitorModel*>(each.get());
            visitor->setArrivalTime(Clock::now());
            PLDeltaManager::sharedDeltaManager(true)->addObject(visitor, kObjectNpcVisitor);
        }
    }
    // How long the slowest of each kind still takes beyond its whole time.
    static std::map<std::string, std::int64_t> tooLong() {
        std::map<std::string, std::int64_t> all;
        // Keeps the largest excess of a kind and never less than 0. An order due in 500 seconds
        // with a usual wait of 600 gives 0, one due in 900 gives 300. A kind without any object
        // gets no entry, and the loops over the result do not check it.
        const auto note = [&](const char* what, std::int64_t latest, std::int64_t usual = 0) {
            all[what] = std::max({all[what], std::int64_t{0}, latest - Clock::now() - usual});
        };
        for (const Ref<WTObject>& field : *currentFarm()->getPatches())
            note("crops", static_cast<PLHarvestable*>(field.get())->getHarvestTime());
        const Ref<WTArray> trees = Ref<WTArray>::adopt(currentFarm()->getTreesR()),
                           makers = Ref<WTArray>::adopt(currentFarm()->getMakersR());
        for (const Ref<WTObject>& tree : *trees) note("trees", static_cast<PLHarvestable*>(tree.get())->getHarvestTime());
        for (const Ref<WTObject>& each : *makers) {
            const auto* maker = static_cast<PLMaker*>(each.get());
            // A maker counts as late if either time lies ahead, so the later one decides.
            note("makers", std::max(maker->getStartTime(), maker->getCreationTime()));
        }
        const Ref<WTArray> hens = animals(state()->getAnimalManager()), pets = animals(state()->getPetManager());
        for (const Ref<WTObject>& hen : *hens) note("animals", static_cast<PLAnimal*>(hen.get())->getFeedTime());
        for (const Ref<WTObject>& pet : *pets) note("pets", static_cast<PLAnimal*>(pet.get())->getFeedTime());
        // A new order may lie ahead by the time that the player's level sets for a deleted one;
        // what goes beyond that is too long.
        for (const auto& [key, order] : *state()->getOrdersManager()->getOrdersMap())
            note("orders", static_cast<PLOrdersModel*>(order.get())->getPublishTime(),
                PLLevelManager::sharedPLLevelManager(true)->getOrderDeleteTimeForLevel(player()->getLevel()));
        const PLTrainOrdersManager* trains = state()->getTrainOrdersManager();
        note("the train", trains->getTrainObject()->getTrainArrivedAt(), trains->getTrainArrivalInterval());
        note("the station's repair", trains->getTrainObject()->getTrainRepairStartTime());
        for (const Ref<WTObject>& visitor : *state()->getNPCVisitorManager()->getNPCVisitors())
            note("visitors", static_cast<PLNpcVisitorModel*>(visitor.get())->getArrivalTime(), 3600);
        note("the mystery box", state()->getMysteryBoxManager()->getModel()->getSpawnTime(), 1800);
        return all;
    }
    // Begins everything with the clock a day ahead, leaves, sets the clock right and lets next
    // bring the game back. It returns nothing because ASSERT needs a void function, and a failed
    // ASSERT leaves this function alone, not the test that called it.
    void setRight(const std::function<void()>& next) {
        ASSERT_TRUE(state()->getTrainOrdersManager()->getTrainObject());
        ASSERT_TRUE(state()->getMysteryBoxManager()->getModel());
        Clock::pin(LEFT + A_DAY);
        beginEverything();
        // The starting point: under the clock they began with, no wait is longer than usual.
        for (const auto& [what, seconds] : tooLong()) EXPECT_EQ(seconds, 0) << what << ", while the clock is ahead";
        leave();
        Clock::pin(LEFT + 60);
        // Proves that there is something to set right. What began at LEFT + 86400 now lies 86340
        // seconds ahead; for the visitors, less their usual 3600, 82740 remain, still above 80000.
        for (const auto& [what, seconds] : tooLong()) EXPECT_GT(seconds, 80000) << what << ": the test changes nothing";
        next();
        for (const auto& [what, seconds] : tooLong()) EXPECT_EQ(seconds, 0) << what;
    }

    // When each thing began or comes, from now on. The first order waits after it was refused, the others are there.
    static std::map<std::string, std::int64_t> times() {
        std::map<std::string, std::int64_t> all;
        // Stored relative to now, so a thing begun ten minutes ago gives -600 under whatever clock
        // it is read.
        const auto note = [&all](const std::string& what, std::int64_t time) { all[what] = time - Clock::now(); };
        // The first patch, maker and hen stand for their kind, since changeAll gives the same time
        // to all. Orders and visitors are noted one by one under their own names.
        note("a crop", currentFarm()->getPatches()->getValueAtIndex<PLHarvestable>(0)->getHarvestTime());
        const Ref<WTArray> makers = Ref<WTArray>::adopt(currentFarm()->getMakersR()), hens = animals(state()->getAnimalManager());
        note("a paid boost", makers->getValueAtIndex<PLMaker>(0)->getBoostUpStartTime());
        note("a hen", hens->getValueAtIndex<PLAnimal>(0)->getFeedTime());
        for (const auto& [key, order] : *state()->getOrdersManager()->getOrdersMap())
            note("order " + key, static_cast<PLOrdersModel*>(order.get())->getPublishTime());
        note("the train", state()->getTrainOrdersManager()->getTrainObject()->getTrainArrivedAt());
        note("the peddler", state()->getPeddlerManager()->getPeddlerModel()->getArrivalTime());
        for (const Ref<WTObject>& each : *state()->getNPCVisitorManager()->getNPCVisitors()) {
            const auto* visitor = static_cast<PLNpcVisitorModel*>(each.get());
            note("visitor " + visitor->getClientId(), visitor->getArrivalTime());
        }
        note("the mystery box", state()->getMysteryBoxManager()->getModel()->getSpawnTime());
        note("the mole mine", state()->getMoleMineManager()->getMineModelObject()->getStartTime());
        return all;
    }
    // Much begins, and ten minutes pass.
    static void play() {
        // For single models whose kind is named by the caller; like changeAll it sets the time and
        // then reports the model.
        const auto change = [](auto* model, auto set, pl_kObjectType kind) {
            (model->*set)(Clock::now());
            PLDeltaManager::sharedDeltaManager(true)->addObject(model, kind);
        };
        beginEverything();
        changeAll(Ref<WTArray>::adopt(currentFarm()->getMakersR()), &PLMaker::setBoostUpStartTime);
        const WTMap* orders = state()->getOrdersManager()->getOrdersMap();
        // The first order is left out: it was made anew by beginEverything, and its waiting time
        // should stay.
        for (const auto& [key, order] : *orders)
            if (key != orders->begin()->first)
                change(static_cast<PLOrdersModel*>(order.get()), &PLOrdersModel::setPublishTime, kObjectOrderBoard);
        change(state()->getTrainOrdersManager()->getTrainObject(), &PLTrainModel::setTrainArrivedAt, kObjectTrain);
        change(state()->getPeddlerManager()->getPeddlerModel(), &PLPeddlerModel::setArrivalTime, kObjectPeddler);
        PLMoleMineModel* mine = state()->getMoleMineManager()->getMineModelObject();
        // State, dynamite and reward are filled in before the start time, because the call of
        // change at the end is what reports the mine with all of them.
        mine->setState(kMineDigging);
        mine->setDynamiteCount(1);
        mine->addReward("3_2_2", 1);
        change(mine, &PLMoleMineModel::setStartTime, kObjectMoleMine);
        // Ten minutes on, so that the starts read -600. A start that was wrongly moved to the
        // present would read 0 and stand out.
        Clock::pin(Clock::nowExact() + 600);
    }
    // Goes through the expected names: one that is missing ends the comparison, while additional
    // ones in the game are ignored.
    void expectTimes(const std::map<std::string, std::int64_t>& expected) {
        const auto found = times();
        for (const auto& [what, time] : expected) {
            ASSERT_TRUE(found.contains(what)) << what;
            EXPECT_NEAR(static_cast<double>(found.at(what)), static_cast<double>(time), 8) << what;     // a start takes seconds
        }
    }

    // Read when the fixture is built, before a test can move BUILT_AT.
    const std::int64_t built_ = BuildSettings::BUILT_AT;
};

}

TEST_F(ClockTest, AWrongClockTakesNothingAway) {
    // played is the clock during play, wrong that of the first return and right that of the
    // second. In the first case the clock falls back after play; in the next two it was ahead from
    // the start, and right lies before the moment he left. In the last it never jumps, which
    // leaves the large numbers as the thing tested.
    struct { const char* name; double played, wrong, right; } cases[] = {
        {"an empty battery", LEFT, 946'684'800, LEFT + 600}, {"two hours ahead", LEFT + 7200, LEFT + 7800, LEFT + 300},
        {"a day ahead", LEFT + A_DAY, LEFT + A_DAY + 600, LEFT + 300},
        {"none, and times no longer fit into 32 bits", IN_2055, IN_2055 + 600, IN_2055 + 600}};
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the game was open", [this] { comeBack(); }}, {"it begins anew", [this] { kill(); }}};
    for (const auto& [name, played, wrong, right] : cases)
        for (const auto& [way, next] : ways) {
            SCOPED_TRACE(std::string(name) + ", " + way);
            Clock::pin(played);
            play();
            const auto had = times();
            leave();
            // Two returns, each followed by leave(): what the game made of the times under the
            // wrong clock is saved as well, and the second return has to cope with it.
            for (const double clock : {wrong, right}) {
                Clock::pin(clock);
                next();
                leave();
            }
            expectTimes(had);
            // The next round begins with pin and play, so the game must be open again.
            comeBack();
            // The comparison of doubles is exact, as both come from the same constant.
            if (played == IN_2055) {
                EXPECT_EQ(unsaved(), "");
            }
        }
}

TEST_F(ClockTest, ABoostThatWasPaidForWhileTheClockWasYearsBackGoesOn) {
    enum Way { UNDER_HIS_EYES, AWAY, UPDATED };
    for (const auto& [way, name] :
        {std::pair{UNDER_HIS_EYES, "while he plays"}, {AWAY, "while he is away"}, {UPDATED, "by the next version"}}) {
        SCOPED_TRACE(name);
        // Left before the clock goes back, so that the game meets the old time on its return and
        // not in the middle of play.
        leave();
        Clock::pin(946'684'800);
        comeBack();
        play();
        // While he plays nobody leaves or returns, so the game is made to look at the clock once
        // before the jump and once after it.
        if (way == UNDER_HIS_EYES) PLGameRestartManager::getSharedInstance(true)->lookAtTime();
        else leave();
        Clock::pin(LEFT + 3600);
        // The build lies between the years-old time in the saved game and the present: half an
        // hour before the clock that the new version starts with.
        if (way == UPDATED) BuildSettings::BUILT_AT = LEFT + 1800;
        if (way == UNDER_HIS_EYES) PLGameRestartManager::getSharedInstance(true)->lookAtTime();
        else way == UPDATED ? kill() : comeBack();
        // The boost began ten minutes before the jump, and those are all that may have passed,
        // although the clock leapt over years.
        EXPECT_NEAR(static_cast<double>(times().at("a paid boost")), -600, 8);
    }
}

// A call comes while the game loads, or while he is with a neighbour, and the phone ends the process: by then the clock is
// right, but what stands in the saved game still goes by the wrong one.
TEST_F(ClockTest, WhoLeavesBeforeHisFarmIsSetRightLosesNothing) {
    const double yearsBack = 946'684'800;
    const std::pair<const char*, std::function<void(double)>> ways[] = {
        {"while the game loads",
            [this](double right) {
                leave();
                end();
                Clock::pin(right);
                launch();
                // Comes straight after launch, with no frame in between, so the call catches the
                // game while it is still loading.
                app->applicationDidEnterBackground();
            }},
        {"on a visit",
            [this](double right) {
                // He leaves and returns while at the neighbour's, so the right clock is met with
                // his own farm not on show, and he goes again before coming home.
                goTo("2001");
                leave();
                Clock::pin(right);
                comeBack();
                leave();
            }}};
    for (const auto& [clock, played] : {std::pair{"years back", yearsBack}, {"two hours ahead", LEFT + 7200}})
        for (const auto& [way, leaveEarly] : ways) {
            SCOPED_TRACE(std::string(clock) + ", " + way);
            leave();
            Clock::pin(played);
            comeBack();
            play();
            const std::int64_t boost = times().at("a paid boost"), crop = times().at("a crop");
            leaveEarly(LEFT + 300);
            // A fresh start from what was saved, still at LEFT + 300; this is where the old times
            // have to be set right.
            kill();
            EXPECT_NEAR(static_cast<double>(times().at("a paid boost")), static_cast<double>(boost), 8);
            if (played > LEFT) {                      // after a clock that was back everything is ready
                // With the clock two hours ahead the crop began at LEFT + 7200 and was 600 seconds
                // old at LEFT + 7800. Now, at LEFT + 300, its start must read about LEFT - 300 to
                // be as old as before.
                EXPECT_NEAR(static_cast<double>(times().at("a crop")), static_cast<double>(crop), 8);
            }
        }
}

// The next version is built after the farm was left, and versions before this one noted no more than the time.
TEST_F(ClockTest, AnUpdateBringsNoOfferBack) {
    const std::string game = Files::read(document("SampleGameState.json")).value_or("");
    const auto offered = [] {
        return std::pair(
            state()->getKVDiscountManager()->getPackageRemainingTime(), state()->getCustomOfferManager()->getPackageRemainingTime());
    };
    for (const bool noted : {true, false}) {
        SCOPED_TRACE(noted ? "from this version" : "from an older one");
        // The first round moves the build time on, so the second has to put it back before it
        // starts.
        BuildSettings::BUILT_AT = built_;
        startAnew(game, OFFERS);
        state()->getKVDiscountManager()->checkAndPersistStarterPackModel(5, 6);
        state()->getCustomOfferManager()->checkAndPersistSalePackModel();
        // Both offers must be running here, or the zeros at the end would prove nothing.
        ASSERT_TRUE(offered().first > 0 && offered().second > 0);
        leave();
        end();
        if (!noted) {
            // The values in memory and the file both have to go before the one time is written, or
            // notes of this version could come back from either.
            WTUserDefaults::purge();
            std::filesystem::remove(WTUserDefaults::getPersistedPath());
            WTUserDefaults::sharedInstance()->setKeyValue(PLWaitLimits::LEFT_AT, Clock::now());
        }
        // Built one day after he left and started four days after that. A build later than the
        // time he left must not be taken for a clock that was behind, which would spare the offers
        // those five days.
        BuildSettings::BUILT_AT = static_cast<std::int64_t>(LEFT + A_DAY);
        Clock::pin(LEFT + 5 * A_DAY);
        start();
        EXPECT_EQ(offered(), std::pair(std::int64_t{0}, std::int64_t{0}));
    }
}

TEST_F(ClockTest, NothingTakesLongerAfterAPause) { setRight([this] { comeBack(); }); }
TEST_F(ClockTest, NothingTakesLongerAfterAStart) { setRight([this] { kill(); }); }

// On the way home the recorder does not take every change: what is set right then must be saved all the same.
TEST_F(ClockTest, NothingTakesLongerAfterAVisit) {
    Clock::pin(LEFT + A_DAY);
    beginEverything();
    goTo("2001");
    Clock::pin(LEFT + 60);
    visits()->loadHome();
    answerFarm("{}");
    // Needed before measuring, since the farm that tooLong() reads is the current one and could
    // still be the neighbour's.
    ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
    for (const auto& [what, seconds] : tooLong()) EXPECT_EQ(seconds, 0) << what;
    // Leaving and starting an hour later shows whether the corrected times reached the disk or
    // were right in memory alone.
    leave();
    Clock::pin(LEFT + 3600);
    kill();
    const Ref<WTArray> hens = animals(state()->getAnimalManager());
    // Without a hen the loop below would pass unseen.
    ASSERT_GT(hens->count(), 0u);
    // The exact value tells when the correction was made: LEFT + 60 is the way home. Had it not
    // been saved, the start would have had to make it again, at LEFT + 3600.
    for (const Ref<WTObject>& hen : *hens)
        EXPECT_EQ(static_cast<PLAnimal*>(hen.get())->getFeedTime(), static_cast<std::int64_t>(LEFT + 60));
}
