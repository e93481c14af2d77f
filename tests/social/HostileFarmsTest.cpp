// Farms of others that no game wrote: each is shown or refused, and none of it gets into the player's own game.
#include "VisitWorld.h"

#include "PLUIObject.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTString.h"

#include <random>

namespace {

// Spoils a document at random places, the same ones in each run.
class Spoiler {
public:
    // The seed fixes the whole sequence, so a round that fails can be repeated by its number.
    explicit Spoiler(unsigned seed) : random_(seed) {}
    // Takes a remainder, so count must not be 0. The callers below ask for an element only after
    // they have seen that there is one.
    std::size_t below(std::size_t count) { return random_() % count; }

    // Every change starts at the root again and goes down at random, so one may land inside what
    // an earlier one has put in. The root itself is never replaced, and an empty map or list ends
    // the walk without a change.
    void spoil(WTMap& map, int changes) {
        for (int i = 0; i < changes; ++i) {
            WTObject* node = &map;
            for (;;) {                                // down to some value
                auto* owner = dynamic_cast<WTMap*>(node);
                auto* list = dynamic_cast<WTArray*>(node);
                if (owner && owner->count() > 0) {
                    auto entry = owner->begin();
                    std::advance(entry, static_cast<std::ptrdiff_t>(below(owner->count())));
                    // A copy, because deleting the entry would destroy the key that is still in
                    // use for it.
                    const std::string key = entry->first;
                    WTObject* value = owner->getValueForKey(key);
                    // An inner map or list is entered in 11 of 12 cases and otherwise spoiled as a
                    // whole. That way most changes land deep down, but whole branches go missing
                    // too.
                    if (isInner(value) && below(12) != 0) { node = value; continue; }
                    if (below(8) == 0) owner->deleteValueForKey(key);
                    else owner->setKeyValue(key, odd());
                } else if (list && list->count() > 0) {
                    const std::size_t at = below(list->count());
                    if (isInner(list->at(at)) && below(12) != 0) { node = list->at(at); continue; }
                    // Adds the same object a second time and not a copy of it: a later change
                    // inside it shows at both places.
                    if (below(4) == 0) list->addValue(Ref<WTObject>(list->at(at)));
                    else list->replaceValueAtIndex(at, odd());
                }
                break;
            }
        }
    }

private:
    static bool isInner(const WTObject* value) { return dynamic_cast<const WTMap*>(value) || dynamic_cast<const WTArray*>(value); }
    // Picks a value that does not fit: numbers at and beyond the integer limits, texts with
    // quotes, paths or format signs, keys in the game's own pattern, and wrong kinds of container.
    // The list is parsed anew at each call, so a later change inside an inserted value does not
    // alter the choice. One time in twenty it is a text of 100,000 letters.
    Ref<WTObject> odd() {
        const Ref<WTMap> values = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"x({"all":[
            0, -1, 1, 2, 3, 7, 47, 2147483647, -2147483648, 4294967296, 9223372036854775807, -9223372036854775808, 1e300, -0.5, true,
            "", "'", "\"); DROP TABLE social_linked_users; --", "../../../document/SampleGameState", "/etc/passwd", "%s%n%d%99999999d", "1001", "-1", "99999999999999999999", "é\u0000\ud83d\ude00",
            "1_1_1", "1_3_2", "1_8_1", "2_1_1", "3_2_1", "9_9_9", "3_2", "_", "1_2_3_4_5", [], {}, [[[]]], {"cid":{}}, [7, "x", null], null]})x"));
        auto* all = values->getValueForKey<WTArray>("all");
        if (below(20) == 0) return makeRef<WTString>(std::string(100'000, 'W'));
        return Ref<WTObject>(all->at(below(all->count())));
    }
    std::mt19937 random_;
};

class HostileFarmsTest : public VisitWorld {
protected:
    static Ref<WTMap> game(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }
    // Everything that is saved, but for the time, and for the water that a friend's tree got.
    static std::string own() {
        // The state is compared as text, so whatever a visit leaves behind shows, wherever it is.
        // The two entries that may rightly differ are taken out first.
        const auto whole = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        whole->getValueForKey<WTMap>("data")->deleteValueForKey("help_owed");
        whole->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user")->setLong("updated", 0);
        return WTJsonUtil::getStringFromMap(whole);
    }
    void tapEverything() {
        // The cells are gathered before the first tap, since a tap may add or remove views and the
        // loop over the children would not survive that.
        std::vector<GridPoint> cells;
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* view = dynamic_cast<PLUIObject*>(child.get())) cells.push_back(view->getObjectLocation());
        for (const GridPoint cell : cells) {
            controller()->singleTouchEventAtModelPoint(cell, pointOf(cell));
            while (popUps()->shouldRemovePopUp()) popUps()->removeCurrentPopUp();
        }
        pass(0.5f);
    }
};

// FARM_SEED and FARM_ROUNDS try others, and more of them.
TEST_F(HostileFarmsTest, AreShownOrRefusedAndLeaveNothing) {
    const int rounds = std::getenv("FARM_ROUNDS") ? std::atoi(std::getenv("FARM_ROUNDS")) : 60;
    const unsigned first = std::getenv("FARM_SEED") ? static_cast<unsigned>(std::atoi(std::getenv("FARM_SEED"))) : 1;
    leave();
    Clock::pin(LEFT + 200);
    // The game is started anew before the state is taken down, so "before" already is what comes
    // back from the save at this time of the clock.
    kill();
    const std::string before = own();
    const std::vector<std::string> farms{
        neighbour("50"), neighbour("2001"), neighbour("3001"), Files::read(source() + "/build/deployment/farms/level14.json").value_or("")};
    int shown = 0, refused = 0;
    for (unsigned seed = first; seed < first + static_cast<unsigned>(rounds); ++seed) {
        SCOPED_TRACE(seed);
        // Set back in each round: the half second of tapEverything and the waiting would otherwise
        // add up and change the player's own farm.
        Clock::pin(LEFT + 200);
        Spoiler spoiler(seed);
        // The seed also chooses the farm, in turn among the four, and the line below makes 1 to 12
        // changes to it.
        const Ref<WTMap> farm = game(farms[seed % farms.size()]);
        spoiler.spoil(*farm, 1 + static_cast<int>(spoiler.below(12)));
        ASSERT_TRUE(visits()->visitNeighbor("2001"));
        answerFarm(WTJsonUtil::getStringFromMap(farm));
        if (isOnFarm()) {
            ++shown;
            tapEverything();
            // Checked during the visit as well as after the return, so that a leak is found even
            // if coming home would cover it up.
            EXPECT_EQ(own(), before);
            visits()->loadHome();
            answerFarm("{}");
        } else {
            // A refused farm ends in a dialog. Its first answer leads through a restart, after
            // which the own farm has to stand unchanged like after a visit.
            ++refused;
            answerDialog(0);
            endRestart();
        }
        ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
        ASSERT_TRUE(isOnFarm());
        ASSERT_EQ(own(), before);
    }
    // With 60 rounds more than 15 have to go each way. Without this the test would pass even if
    // every farm were refused, or none were looked at closely.
    EXPECT_GT(shown, rounds / 4);
    EXPECT_GT(refused, rounds / 4);
}

}
