/*
 * Follows wheat from sowing to harvest and checks the field's picture, its saved record and the
 * storage against each other. Posting is paused while a harvest runs or a popup offers seeds, so
 * the tests also check that each way out ends that pause. The last test needs no farm: it hands
 * records straight to PLPllowPatch and checks what it makes of missing values and odd times.
 */
#include "FieldsWorld.h"

#include "PLCropUI.h"
#include "PLDeltaManager.h"
#include "PLPllowPatch.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"

namespace {

struct CropTest : FieldsWorld {
    // What a field shows: "base", "Crop_Stage_1", or "ripe".
    static std::string lookOf(const PLUIPllowPatch* field) {
        // The first child that fits decides, so a field counts as ripe only if no textured sprite
        // comes before its PLCropUI.
        for (const Ref<Node>& child : field->getImageNode()->getChildren()) {
            if (dynamic_cast<PLCropUI*>(child.get())) return "ripe";
            if (const auto* picture = dynamic_cast<const Sprite*>(child.get()); picture && picture->getTexture()) {
                const std::string file = picture->getTexture()->getFile();
                // For "crops/base.png" the slash is at 5 and the dot at 10, which gives substr(6,
                // 4), "base". Without a slash rfind returns npos, and npos + 1 wraps to 0, so the
                // cut is still right.
                return file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1);
            }
        }
        return "nothing";
    }
    // The saved record of a field.
    static const WTMap* recordOf(const PLUIPllowPatch* field) {
        const auto* data =
            dynamic_cast<const WTMap*>(WTMap::getValueForKey(PLDeltaManager::sharedDeltaManager(true)->getDocument(), "data"));
        const auto* objects = dynamic_cast<const WTMap*>(WTMap::getValueForKey(data, "grid_objs"));
        // The client id is looked for in each section that is a list; other sections are passed
        // over, and null means that no record has it.
        for (const auto& [section, value] : *objects)
            if (const auto* records = dynamic_cast<const WTArray*>(value.get()))
                for (const Ref<WTObject>& each : *records)
                    if (const auto* record = dynamic_cast<const WTMap*>(each.get());
                        record && WTMap::getStringValueForKey(record, "cid", "") == field->getobjectModel()->getClientId()) return record;
        return nullptr;
    }
    static int sow(PLUIPllowPatch* field) { return field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT); }
};

TEST_F(CropTest, AHarvestEndsExactlyOnce) {
    const std::vector<PLUIPllowPatch*> all = fields();
    const int before = held(WHEAT), xp = player()->getExperience();

    EXPECT_TRUE(all[0]->harvestCrop());
    EXPECT_TRUE(state()->isPostingDisabled());
    EXPECT_EQ(all[0]->handleCollisionOnObject(kPllowHarvest, nullptr, ""), kResultNothing) << "the sickle passes a second time";
    // Showing the field anew in the middle of a harvest must not start or pay a second one: the
    // counts below allow for two wheat and one experience point.
    all[0]->populteCropState();                       // as after a short absence
    pass(1);
    EXPECT_EQ(held(WHEAT), before + 2);
    EXPECT_EQ(player()->getExperience(), xp + 1);
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(lookOf(all[0]), "base");
    EXPECT_EQ(WTMap::getLongValueForKey(recordOf(all[0]), "started_at", -1), 0);

    // The player leaves for another farm while the crop is still being cut.
    EXPECT_TRUE(all[1]->harvestCrop());
    // Leaving must finish the harvest by itself: the record is already reset before the player is
    // back, and the yield of this second field brings the total to before + 4.
    state()->headFor(kModeVisiting);
    pass(1);
    EXPECT_EQ(WTMap::getLongValueForKey(recordOf(all[1]), "started_at", -1), 0) << "it would be ripe again at home";
    state()->setGameMode(kModeOwnFarm);
    EXPECT_EQ(held(WHEAT), before + 4);
    EXPECT_EQ(player()->getExperience(), xp + 2);
    EXPECT_FALSE(state()->isPostingDisabled());

    // Ripe, but the picture does not show it yet: nothing can be cut, and nothing has to be waited for.
    EXPECT_EQ(sow(all[0]), kResultDone);
    // Only the clock moves, no frame is stepped, so wheat's 120 seconds are over while the picture
    // still shows the first stage. Sowing took one wheat and the harvest gives two: 4 - 1 + 2
    // makes the 5 below, with no time passed in between.
    Clock::advance(121);
    EXPECT_EQ(lookOf(all[0]), "Crop_Stage_1");
    EXPECT_TRUE(all[0]->harvestCrop());
    EXPECT_EQ(held(WHEAT), before + 5);
    EXPECT_EQ(all[0]->getHarvestTime(), 0);
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(CropTest, GrowsByTheClock) {
    PLUIPllowPatch* field = fields()[0];
    for (PLUIPllowPatch* each : fields()) each->harvestCrop();
    pass(1);
    EXPECT_FALSE(currentFarm()->isCropInSeeding(WHEAT));
    EXPECT_EQ(sow(field), kResultDone);
    EXPECT_EQ(sow(field), kResultNothing);
    EXPECT_EQ(lookOf(field), "Crop_Stage_1");
    // Wheat takes 120 seconds, and the picture changes halfway: 58 lies before the 60, and the 4
    // seconds that follow lead past it.
    pass(58);
    EXPECT_EQ(lookOf(field), "Crop_Stage_1");
    pass(4);
    EXPECT_EQ(lookOf(field), "Crop_Stage_2");
    // The call returns true on a growing field too, so the harvest time is what tells that nothing
    // was cut.
    EXPECT_TRUE(field->harvestCrop());
    EXPECT_NE(field->getHarvestTime(), 0) << "it still grows";
    for (int i = 0; i < 3; ++i) field->populteCropState();          // each return to the game shows it anew
    // 62 + 60 seconds lie just past the 120 that wheat needs.
    pass(60);
    EXPECT_EQ(lookOf(field), "ripe");
    EXPECT_TRUE(currentFarm()->isCropInSeeding(WHEAT));
    field->harvestCrop();
    EXPECT_FALSE(currentFarm()->isCropInSeeding(WHEAT)) << "the warning about the last crops depends on it";
}

TEST_F(CropTest, WithoutRoomOrSeeds) {
    const std::vector<PLUIPllowPatch*> all = fields();
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    all[0]->harvestCrop();
    pass(1);
    // Far more than there is room for, so the harvest must be refused before it changes the field
    // or pauses posting.
    storage->addItem(WHEAT, 1000);
    EXPECT_EQ(all[1]->handleCollisionOnObject(kPllowHarvest, nullptr, ""), kResultRefused);
    EXPECT_EQ(lookOf(all[1]), "ripe");
    EXPECT_FALSE(state()->isPostingDisabled());

    // The seeds run out during the drag: no popup, no pause left behind.
    storage->consumeItemForKey(WHEAT, held(WHEAT), {});
    // With the window hidden, running short must not open a popup, as there would be no answer to
    // end the pause.
    controller()->setWindowShown(false);
    EXPECT_EQ(sow(all[0]), kResultShort);
    EXPECT_FALSE(state()->isPostingDisabled());
    controller()->setWindowShown(true);
    EXPECT_EQ(all[0]->getCurrentstate(), kPatchEmpty);

    // The game is left while a popup offers seeds: what else happened is saved.
    EXPECT_EQ(sow(all[0]), kResultShort);
    EXPECT_TRUE(state()->isPostingDisabled());
    // Ends the pause and also forgets the crop that was to be sown, so a late answer finds nothing
    // to sow.
    PLUIPllowPatch::finishHarvests(true);
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(all[0]->getCropKey(), "");

    // The popup that offered seeds answers: with them the field is sown, without them it stays empty.
    all[0]->resourceNeededCallback(true, 0);
    EXPECT_EQ(all[0]->getCropKey(), "");
    storage->addItem(WHEAT, 1);
    // Stands for the crop the popup was asked about; the single wheat added above is used up as
    // the seed.
    all[0]->setCropKey(WHEAT);
    all[0]->resourceNeededCallback(true, 0);
    EXPECT_EQ(all[0]->getCurrentstate(), kPatchPlanted);
    EXPECT_EQ(held(WHEAT), 0);
    EXPECT_FALSE(state()->isPostingDisabled());
    // One more is counted than was sown, and resetForm must clear the whole count.
    currentFarm()->updateseedCountForCrop(WHEAT, 1);
    currentFarm()->resetForm();
    EXPECT_FALSE(currentFarm()->isCropInSeeding(WHEAT));
}

// Its time is divided by the event's factor, and so is the price; what is left over counts as a whole gem.
TEST_F(CropTest, AnEventsCropIsFinishedForLess) {
    PLUIPllowPatch* field = fields()[0];
    auto* patch = dynamic_cast<PLPllowPatch*>(field->getobjectModel());
    patch->setCropKey("3_2_12");
    for (const auto& [factor, price] : std::initializer_list<std::pair<int, const char*>>{{1, "16"}, {2, "8"}, {3, "6"}}) {
        // The crop starts anew in each round, so the full growing time is left to pay for. A third
        // of 16 gems is 5.33, shown as 6.
        patch->setHarvestTime(static_cast<std::int64_t>(Clock::now()));
        patch->setEventTimeFactor(factor);
        open(field);
        EXPECT_EQ(dynamic_cast<Label*>(memberOf(window(), "speedUpPriceLabel"))->getString(), price) << "factor " << factor;
        // The next round needs a new window, which works out its price from the new factor.
        controller()->removeAttributeWindow(true);
    }
}

struct CropModelTest : GameWorld {};

TEST_F(CropModelTest, ReadsOldAndStrangeRecords) {
    ASSERT_TRUE(loadCatalogue());
    const auto record = [](std::initializer_list<std::pair<const char*, int>> more) {
        const Ref<WTMap> map = makeRef<WTMap>();
        map->setString("cid", "7_1");
        map->setString("meta_id", "1_2_1");
        map->setInt("pos_x", 3);
        map->setInt("pos_y", 4);
        for (const auto& [key, value] : more) map->setInt(key, value);
        return map;
    };
    const Ref<PLPllowPatch> patch = makeRef<PLPllowPatch>();
    EXPECT_FALSE(patch->populate(record({}))) << "without a start";
    // A start of 0 is valid, unlike a missing one, and a record without a crop is read as wheat.
    ASSERT_TRUE(patch->populate(record({{"started_at", 0}})));
    EXPECT_EQ(patch->getCropKey(), "3_2_1");
    // The growing time is divided by the factor, so 0 is read as 1; a negative event id is read as
    // no event.
    ASSERT_TRUE(
        patch->populate(record({{"started_at", static_cast<int>(START)}, {"eventProcessingTimeFactor", 0}, {"associated_event_id", -4}})));
    EXPECT_EQ(patch->getEventTimeFactor(), 1);
    EXPECT_EQ(patch->getAssociatedEventId(), 0);

    struct Case { int after; int factor; float percent; };
    // Percentages are cut, not rounded: 119 of 120 seconds are 99.17 and give 99. Factor 3 leaves
    // 40 seconds, so 39 are 97.5 and give 97. A start in the future gives 0, and a long absence
    // stays at 100.
    for (const auto& [after, factor, percent] :
        {Case{-50, 1, 0}, {0, 1, 0}, {60, 1, 50}, {119, 1, 99}, {120, 1, 100}, {900, 1, 100}, {39, 3, 97}, {40, 3, 100}}) {
        patch->setHarvestTime(START - after);
        patch->setEventTimeFactor(factor);
        EXPECT_EQ(patch->getPercentComplete(), percent) << after << " s, factor " << factor;
    }
}

}
