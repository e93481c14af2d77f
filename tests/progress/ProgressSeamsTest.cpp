// The wheel, the mole mine, pets and tickets, broken off at each step by the back key, the background, a restart or a kill:
// a price is paid when the player has what it buys, and a prize is his once.
#include "loading/SeamsWorld.h"

#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLMoleMineManager.h"
#include "PLMoleMinePopUp.h"
#include "PLPetBowlManager.h"
#include "PLPetHouse.h"
#include "PLTicketsPopUp.h"
#include "PLUIMoleMine.h"
#include "PLUIPetHouse.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Touch.h"

namespace {

// Runs trades with the mole mine, the pet house, the ticket shop and the wheel as lists of steps,
// which playAll gets together with interruptions(). A step has a name and an action, and where the
// outcome depends on stock, a setup that first brings the goods or the mine to a known state.
// books() turns what the player has into named numbers, so that a price without its goods, or
// goods without their price, shows as a difference. The wheel tests reuse the helpers but keep
// simpler books, because a drawn prize has no fixed amount.
constexpr const char *DYNAMITE_ITEM = "3_5_1", *MILK_ITEM = "3_4_1", *GEMS = "2_1_1";
constexpr GridPoint BESIDE_STABLE{24, 42};

class ProgressSeamsTest : public SeamsWorld {
protected:
    // All pets have eaten: none takes a bowl while the test looks.
    ProgressSeamsTest() : SeamsWorld("level14") {
        const std::string file = document("SampleGameState.json");
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
        const auto* pets = game->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("pets");
        for (std::size_t i = 0; i < pets->count(); ++i)
            pets->getValueAtIndex<WTMap>(i)->setLong("last_feed_time", static_cast<std::int64_t>(LEFT));
        // The map is only a parsed copy, so the new feeding times count once it is written back to
        // the same document.
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(game), file);
    }

    static PLCentralStorageWrapper* goods() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    // Sets an exact count whatever was there before: with 7 held and 3 wanted, 7 are consumed and
    // 3 added. For 0 nothing is added, which is how the "missing" steps get their empty store.
    static void hold(const char* key, int count) {
        goods()->consumeItemForKey(key, goods()->getCountForKey(key), {});
        if (count > 0) goods()->addItem(key, count);
    }
    // Returns the popup once 0.4 s have passed after opening, so that a press can be chained to
    // it.
    template <class T> static T* shown(T* popUp) {
        popUps()->open(popUp, kPopUpNoTag);
        pass(0.4f);
        return popUp;
    }
    // Calls the handler by its selector, without a touch, so a step does not depend on where the
    // button is drawn.
    template <class T> static void press(T* popUp, const char* selector) { popUp->resolveMenu(popUp, selector).call(nullptr, 0); }

    static PLMoleMineManager* mine() { return state()->getMoleMineManager(); }
    // Both mine steps start from the same reward, dynamite and start time; only the state differs.
    // The model goes to the delta manager last, when all its fields are set.
    static void mineHolds(kMoleMineState what) {
        PLMoleMineModel* model = mine()->getMineModelObject();
        model->addReward(GEMS, 3);
        model->setDynamiteCount(1);
        model->setStartTime(static_cast<std::int64_t>(LEFT));
        model->setState(what);
        PLDeltaManager::sharedDeltaManager(true)->addObject(model, kObjectMoleMine);
    }
    // The order matters: the mine is selected, then touched, and the attribute window is asked for
    // only after 0.4 s, when the touch has had time to bring it up.
    static void hurryTheMoles() {
        controller()->setSelectedObject(controller()->getMainLayer()->getChildByTag<PLUIMoleMine>(kTagMapMoleMine));
        mine()->handleTouchOnMoleMine({480, 300});
        pass(0.4f);
        press(controller()->getAttributeWindow(), "speedUpButtonPressed:");
    }

    static PLUIPetHouse* catHouse() { return dynamic_cast<PLUIPetHouse*>(viewAt({14, 39})); }
    // Stops after the move and before the end of the touch, so the horse is still in hand when the
    // step is over.
    void bringHorse() {
        lookAt(BESIDE_STABLE);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey("1_12_3"), kObjectPet, makeRef<Touch>(0, pointOf(BESIDE_STABLE)));
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(BESIDE_STABLE);
    }
    // Ends the touch on the point where bringHorse left it; this is the part that can cost
    // tickets.
    void dropHorse() {
        bringHorse();
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(BESIDE_STABLE, false);
    }
    // All four kinds go into one sum, so the books show a change whichever kind is bought or
    // spent.
    static int tickets() {
        int all = 0;
        for (const char* key : {"2_11_1", "2_11_2", "2_11_3", "2_11_4"}) all += player()->getTicketsCountForMetaId(key);
        return all;
    }

    Books books() const override {
        Books all{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"tickets", tickets()},
            {"dynamite", goods()->getCountForKey(DYNAMITE_ITEM)}, {"milk", goods()->getCountForKey(MILK_ITEM)}};
        all["mine"] = mine()->getMineModelObject()->getState();
        // Counts the entries, not the amounts in them.
        all["found"] = static_cast<int>(mine()->getMineModelObject()->getRewards()->count());
        const Ref<WTArray> houses = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getPetHousesR());
        // Without a list of houses the keys for pets and bowls are left out of the books
        // altogether.
        for (std::size_t i = 0; houses && i < houses->count(); ++i) {
            const auto* house = houses->getValueAtIndex<PLPetHouse>(i);
            all["pets"] += house->getAnimalCount();
            for (const Ref<PLPetBowl>& bowl : state()->getPetBowlManager()->getBowlsForPetHouse(house->getClientId())) {
                ++all["bowls"];
                // The comparison adds 1 or 0: three bowls of which one is full give "bowls" 3 and
                // "filled" 1.
                all["filled"] += bowl->getState() == kPetBowlFilled;
            }
        }
        return all;
    }
};

// Steps with goods and steps without them run the same action, so the setup alone decides whether
// the trade can go through.
TEST_F(ProgressSeamsTest, AllOrNothing) {
    playAll(
        {
            {"dynamite is chosen", [] { shown(PLMoleMinePopUp::getInstance()); }, false, [] { hold(DYNAMITE_ITEM, 3); }},
            {"the moles get dynamite", [] { press(shown(PLMoleMinePopUp::getInstance()), "confirmButtonPressed:"); }, true,
                [] { hold(DYNAMITE_ITEM, 3); }},
            {"dynamite is missing", [] { press(shown(PLMoleMinePopUp::getInstance()), "confirmButtonPressed:"); }, false,
                [] { hold(DYNAMITE_ITEM, 0); }, true},
            {"the moles are hurried", [] { hurryTheMoles(); }, true, [] { mineHolds(kMineDigging); }},
            {"a find is taken", [] { mine()->handleTouchOnMoleMine({}); }, true, [] { mineHolds(kMineRewardsReady); }},
            {"a bowl is filled", [] { catHouse()->foodDragAction(); }, true, [] { hold(MILK_ITEM, 2); }},
            {"milk is missing", [] { catHouse()->foodDragAction(); }, false, [] { hold(MILK_ITEM, 0); }, true},
            {"a horse is carried", [this] { bringHorse(); }, false},
            {"a horse moves in", [this] { dropHorse(); }},
            {"tickets for the horse are missing", [this] { dropHorse(); }, false,
                [] { player()->updateTicketsByMetaId("2_11_3", kOperationSubtract, 4); }, true},
            {"a ticket is bought", [] { press(shown(PLTicketsPopUp::getInstance()), "buyTicket2Pressed:"); }},
        },
        interruptions());
}

// A prize is drawn: what counts is that there is one for each spin.
class WheelSeamsTest : public ProgressSeamsTest {
protected:
    // Adds coins, gems and the 360 item keys from 3_1_1 to 3_6_60. A negative count is taken as 0,
    // so it cannot hide a gain elsewhere.
    static int possessions() {
        int all = player()->getCoins() + player()->getBucks();
        for (int category = 1; category <= 6; ++category)
            for (int id = 1; id <= 60; ++id)
                all += std::max(0, goods()->getCountForKey("3_" + std::to_string(category) + "_" + std::to_string(id)));
        return all;
    }
    // The time decides where the step ends: after 0.3 s the wheel still turns, after 5 s it has
    // stopped.
    static void spin(float time) {
        press(shown(PLDailyLoginSpin::getInstance(nullptr)), "startAction:");
        pass(time);
    }
    // Both entries are 0 or 1. With 500 counted before and a prize of 5, the books go from one
    // free spin and no prize to no free spin and one prize.
    Books books() const override {
        return {{"free spins", !state()->getDailyLoginManager()->GetIsFreeBonusAvailed()}, {"prizes", possessions() > before_}};
    }
    int before_ = 0;
};

TEST_F(WheelSeamsTest, APrizeForEachSpin) {
    // Has to run as the setup of each step: with before_ left at 0, whatever the player owns would
    // pass for a prize.
    const auto count = [this] { before_ = possessions(); };
    playAll({
        {"the wheel is open", [] { shown(PLDailyLoginSpin::getInstance(nullptr)); }, false, count},
        {"the wheel turns", [] { spin(0.3f); }, false, count},
        {"the wheel has stopped", [] { spin(5); }, true, count},
    }, interruptions());
}

}
