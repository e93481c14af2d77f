// A neighbour's farm on the map: seen, but not touched; and the days on which a bonus waits at home.
#include "FarmWorld.h"
#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLStorage.h"
#include "PLUIObjectFactory.h"
#include "PLUserState.h"
#include "WTUserDefaults.h"

#include <map>
#include <typeinfo>

namespace {

// The constructor runs the whole visit, so each test starts on the neighbour's farm with the own
// barn and the record from before the visit kept for comparison.
struct Visit : FarmWorld {
    Visit() {
        const auto reply = Ref<WTMap>::adopt(
            WTJsonUtil::createWTMapFromString(Files::read(source() + "/build/deployment/farms/level14.json").value_or("")));
        // Taken before the farm is emptied below; the Ref keeps the barn alive, so its address can
        // still be compared in the test.
        own = currentFarm()->getBarns()->getValueAtIndex<PLObject>(0);
        // Saving comes before the snapshot, so a later difference in the record stems from the
        // visit and not from this save.
        state()->getGameStateHandler()->saveNow();
        before = recorded();
        state()->setGameMode(kModeVisiting);
        state()->getFarmManager()->removeAllFarmObjects();
        EXPECT_TRUE(state()->loadGameStateFromServer(reply));
        controller()->loadObjects();
        frames(2);
    }
    // Runs before the FarmWorld destructor, so the base tears down in own-farm mode.
    ~Visit() override { state()->setGameMode(kModeOwnFarm); }

    // The delta document as text, so two moments can be compared by content.
    static std::string recorded() { return WTJsonUtil::getStringFromMap(PLDeltaManager::sharedDeltaManager(true)->getDocument()); }
    static std::map<pl_kObjectType, Ref<PLUIObject>> oneOfEachKind() {
        std::map<pl_kObjectType, Ref<PLUIObject>> views;
        // try_emplace keeps the first view of a kind and passes over later ones; children that are
        // not PLUIObject are skipped.
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* view = dynamic_cast<PLUIObject*>(child.get())) views.try_emplace(view->getObjectType(), view);
        return views;
    }
    Ref<PLObject> own;
    std::string before;
};

TEST_F(Visit, NothingOfANeighbourIsTouchedOrRecorded) {
    const auto views = oneOfEachKind();
    for (const auto& [kind, view] : views) {
        SCOPED_TRACE(kind);
        // These two still answer on a neighbour's farm, so they are left out of the tap and press
        // checks.
        if (kind == kObjectRoadsideShop || kind == kObjectMailBox) {
            EXPECT_FALSE(controller()->ignoreObjectOnNeighbor(view));
            continue;
        }
        EXPECT_TRUE(controller()->ignoreObjectOnNeighbor(view));
        const GridPoint cell = view->getObjectLocation();
        lookAt(cell);
        tapCell(cell);
        EXPECT_FALSE(controller()->getSelectedObject());
        EXPECT_FALSE(controller()->getAttributeWindow());
        // The press is held for 0.7 seconds and checked before the lift, while an object being
        // carried would still be set.
        press(pointOf(cell));                         // nor carried away
        seconds(0.7f);
        EXPECT_FALSE(controller()->getMovingObject());
        lift(pointOf(cell));
    }
    // The loop above checks just the kinds it finds, so a kind missing from the map would
    // otherwise pass unnoticed.
    for (const pl_kObjectType kind : {kObjectCrop, kObjectTree, kObjectMaker, kObjectHabitat, kObjectObstacle, kObjectExpansion,
             kObjectDecoration, kObjectPetHouse, kObjectRoadsideShop, kObjectMailBox})
        EXPECT_TRUE(views.contains(kind)) << kind;
    EXPECT_NE(views.at(kObjectBarn)->getobjectModel(), own.get());
    EXPECT_EQ(currentFarm()->getBarns()->getValueAtIndex<PLObject>(0), own.get()) << "the own barn waits at home";
    EXPECT_EQ(recorded(), before);
}

// Data chooses record and view apart from each other: an animal's record may name a field.
TEST_F(Visit, AViewIsMadeForARecordOfItsOwnKindAlone) {
    for (const pl_kObjectType kind : {kObjectCrop, kObjectMaker, kObjectDecoration, kObjectSpecialDecoration, kObjectHabitat, kObjectAnimal,
             kObjectTree, kObjectObstacle, kObjectPetHouse, kObjectPet}) {
        // The record is a barn's throughout, while the kind asked for differs from it each time.
        const auto foreign = makeRef<PLStorage>("1", GridPoint{5, 5}, "1_8_1", kObjectBarn);
        const auto view = Ref<PLUIObject>::adopt(PLUIObjectFactory::getUIObjectFromModelR(foreign, kind, {}));
        const PLUIObject& made = *view;
        // typeid gives the dynamic type, so a view of a derived class fails here; the plain base
        // is expected.
        EXPECT_EQ(typeid(made), typeid(PLUIObject)) << kind;
    }
}

// The daily bonus: each part of the date counts for itself.
struct Bonus : FarmWorld {
    // Local time in seconds: tm counts years from 1900 and months from 0, so January 2026 becomes
    // 126 and 0. With tm_isdst at -1, mktime settles summer time itself.
    static std::int64_t at(int year, int month, int day, int hour) {
        std::tm date{};
        date.tm_year = year - 1900;
        date.tm_mon = month - 1;
        date.tm_mday = day;
        date.tm_hour = hour;
        date.tm_isdst = -1;
        return std::mktime(&date);
    }
};

TEST_F(Bonus, TheDaysOfTheBonus) {
    // From 31 January 10:00 to 1 February 9:00 is 23 hours and the day falls from 31 to 1, yet the
    // bonus is due. On one day, a set reminder is used up after nine hours but not after seven,
    // and without one even thirteen hours change nothing.
    struct { std::int64_t last, now; int reminder, after; } cases[] = {
        {at(2026, 1, 31, 10), at(2026, 2, 1, 9), 0, 1},       // the month is greater: free
        {at(2026, 3, 15, 10), at(2026, 4, 10, 9), 0, 1},
        {at(2026, 3, 15, 10), at(2026, 3, 15, 19), 1, 0},     // nine hours later, the delayed one
        {at(2026, 3, 15, 10), at(2026, 3, 15, 17), 1, 1},     // too early: the reminder stays
        {at(2026, 3, 15, 10), at(2026, 3, 15, 23), 0, 0}};
    for (const auto& c : cases) {
        // Last use, reminder and clock are all set anew, so no case leans on the one before.
        state()->getUserStats()->setDailyLoginUseTime(c.last);
        controller()->setShowDelayedLoginSpin(c.reminder != 0);
        Clock::pin(static_cast<double>(c.now));
        controller()->checkToAddDailyLoginRaccon();
        // c is a reference into the array, so the pointer difference prints the index of the
        // failing case.
        EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("isReminderShown", 0), c.after) << (&c - cases);
    }
}

}
