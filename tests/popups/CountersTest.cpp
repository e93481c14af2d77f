// The HUD's numbers, the flights that change them, and the box that tells about goods.
#include "farm/FarmWorld.h"

#include "LayoutChecks.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLUIStar.h"
#include "PLVGBarnProduct.h"
#include "PLVGCropProduct.h"
#include "PLVGInputInfo.h"
#include "WTArray.h"

namespace {

// Reads the HUD through its members' names and compares what a player would see with what the
// player object holds. The HUD is shared, so the helpers are static and fetch it anew on every
// call.
struct CountersTest : FarmWorld {
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }
    static Node* member(std::string_view name) { return memberOf(hud(), name); }
    // A hidden label, a missing one and a member that is no label all give "", so comparing with
    // "" means that nothing can be read there.
    static std::string textOf(std::string_view name) {
        const auto* label = dynamic_cast<Label*>(member(name));
        return label && label->isShown() ? label->getString() : "";
    }
    // Starts one flight with the player's present level and experience, then lets time pass. Tests
    // that look at things in mid-air pass a shorter wait than the 3 seconds in which a flight
    // lands.
    void fly(int type, int count, float wait = 3) {
        const auto flight = makeRef<PLBezierEffectControlLayer>();
        flight->setUserLevel(player()->getLevel());
        flight->setUserXps(player()->getExperience());
        flight->createBezierStars({0, 0}, count, type, "xpStar.png", 0.7f);
        if (wait > 0) seconds(wait);
    }
};

TEST_F(CountersTest, BarShowsTheShareAndIsFullAtTheLastLevel) {
    // The full bar has a scale of 105, so 30 of 60 gives 52.5. The end piece stays hidden until
    // the bar is full.
    hud()->updateXpProgressBar(30, 60);
    EXPECT_FLOAT_EQ(member("xpMiddleFiller_")->getScaleX(), 52.5f);
    EXPECT_FALSE(member("xpEndFiller_")->isVisible());
    hud()->updateXpProgressBar(70, 60);
    EXPECT_FLOAT_EQ(member("xpMiddleFiller_")->getScaleX(), 52.5f) << "more than all changes nothing";
    // A level that needs nothing would mean a division by zero; the bar is empty instead.
    hud()->updateXpProgressBar(0, 0);
    EXPECT_EQ(member("xpMiddleFiller_")->getScaleX(), 0);
    // More than the level needs, since the table changed
    player()->setExperience(61'257);
    // Here too much experience does fill the bar, unlike in the direct call with 70 of 60 above.
    // The label still tells the true number.
    hud()->updatePlayerHud(0);
    EXPECT_EQ(textOf("experienceLabel"), "61,257 / 15");
    EXPECT_TRUE(member("xpEndFiller_")->isVisible());
    EXPECT_FLOAT_EQ(member("xpMiddleFiller_")->getScaleX(), 105);
    // Climbs as long as a next level exists and takes the player along, so both stand on the last
    // one afterwards. The limit of 500 ends the loop even if the table never does.
    int last = 1;
    for (PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true); levels->isLevelExist(last + 1) && last < 500;
         player()->setLevel(++last)) {}
    // With no next level there is nothing to divide by: the label shows the bare number, and the
    // bar is full even at 0.
    for (const int xp : {77, 0}) {
        player()->setExperience(xp);
        hud()->updatePlayerHud(0);
        EXPECT_EQ(textOf("experienceLabel"), std::to_string(xp));
        EXPECT_TRUE(member("xpEndFiller_")->isVisible()) << xp;
    }
}

TEST_F(CountersTest, CurrencyCountsOnceItHasLanded) {
    // The texts under flying are read while this table is built, before the player's numbers
    // change below. They are therefore the old amounts, which have to stay until the flight lands.
    const struct { const char* what; int type; std::function<std::string()> shown; std::string flying, landed;
    } FLIGHTS[] = {
        {"coins", kBezierCoins, [] { return textOf("coinsCountLabel"); }, textOf("coinsCountLabel"), "5,000"},
        {"gems", kBezierGems, [] { return textOf("gemsCountLabel"); }, textOf("gemsCountLabel"), "600"},
        {"train points", kBezierTrainPoints, [] { return std::string(member("trainTrophieSprite_")->isVisible() ? "cup" : ""); }, "cup",
            ""},
    };
    // Changes the player but not the HUD, so the labels can learn the new amounts only through the
    // flights.
    player()->setCoins(5000);
    player()->setBucks(600);
    for (const auto& [what, type, shown, flying, landed] : FLIGHTS) {
        SCOPED_TRACE(what);
        // Half a second is too short to land. The 2 seconds that follow are enough, and then no
        // picture may be left in the container.
        fly(type, 100, 0.5f);
        EXPECT_EQ(shown(), flying);
        seconds(2);
        EXPECT_EQ(shown(), landed);
        EXPECT_EQ(hud()->getContainerNode()->getChildrenCount(), 0u);
    }
}

TEST_F(CountersTest, WhatGrowsHasItsSizeBackWhenTheFarmIsLeft) {
    // The layout may give the pictures a scale of their own, so it is noted before an effect
    // starts and is not taken to be 1.
    const float coin = member("coinImage")->getScaleX(), star = member("starImage_")->getScaleX();
    hud()->updateCoinsBarWithEffect(5000);
    hud()->updateXpProgressBarWithEffect(30, 60, 1, false, 0);
    seconds(0.2f);
    // Makes sure that the coin is really growing at this moment; otherwise the cleanup below would
    // have nothing to undo and the test would prove nothing.
    ASSERT_GT(member("coinImage")->getScaleX(), coin);
    hud()->cleanup();
    EXPECT_FLOAT_EQ(member("coinImage")->getScaleX(), coin);
    EXPECT_FLOAT_EQ(member("starImage_")->getScaleX(), star);
}

TEST_F(CountersTest, NumbersFollowTheLanguage) {
    player()->setCoins(123'456'789);
    hud()->updatePlayerHud(0);
    VGGameLoader::sharedInstance()->changeLanguage(kLanguageFrench);
    // The language change alone is not relied on to rewrite the labels; this call formats the
    // amounts again. French groups digits with no-break spaces, English with commas.
    hud()->performLanguageChangeTasks();
    EXPECT_EQ(textOf("coinsCountLabel"), "123\u00a0456\u00a0789");
    VGGameLoader::sharedInstance()->changeLanguage(kLanguageEnglish);
    hud()->performLanguageChangeTasks();
    EXPECT_EQ(textOf("coinsCountLabel"), "123,456,789");
}

TEST_F(CountersTest, ExperienceThatCrossesTwoLevelsShowsWhatIsLeftOver) {
    player()->setLevel(1);
    player()->setExperience(5);
    PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(60, {0, 0});    // 15 and 30 end the first two
    EXPECT_EQ(player()->getLevel(), 3);
    seconds(4);
    EXPECT_EQ(textOf("levelLabel"), "3");
    // Compared with the player's own number, so HUD and player must agree on what is left over.
    // The 60 is what the third level needs.
    EXPECT_EQ(textOf("experienceLabel"), std::to_string(player()->getExperience()) + " / 60");
}

TEST_F(CountersTest, BarnStaysUntilTheLastFlightHasLanded) {
    fly(kBezierBarn, 1, 0.6f);
    fly(kBezierBarn, 1, 1.1f);
    // By now the first flight is 1.7 seconds old and the second 1.1, so the barn is kept for the
    // second one.
    EXPECT_TRUE(member("barnSprite")->isVisible());
    seconds(2);
    EXPECT_FALSE(member("barnSprite")->isVisible());
    // A count that was set back below flying stars does not run into the negative.
    hud()->hideBarn();
    fly(kBezierBarn, 1);
    EXPECT_FALSE(member("barnSprite")->isVisible());
    // The caller keeps no reference to this flight, and its picture does not exist. The silo has
    // to appear and go away all the same.
    makeRef<PLBezierEffectControlLayer>()->createBezierStars({0, 0}, 1, kBezierSilo, "no such picture.png", 0.2f);
    EXPECT_TRUE(member("siloSprite")->isVisible());
    seconds(2);
    EXPECT_FALSE(member("siloSprite")->isVisible());
    // A type that no building or currency has. Nothing is compared afterwards; the call just has
    // to return.
    fly(99, 1);
}

// Else 2 stars and 40 coins read "240". What is earned at an edge of the screen has less room.
TEST_F(CountersTest, RewardsOfOnePlaceAreReadApart) {
    const Size window = Director::shared()->getWindowSize();
    // Collects the areas of the stars that stand still at this moment. Those in flight are left
    // out, as they may cross each other.
    const auto resting = [] {
        std::vector<Rect> areas;
        for (const Ref<Node>& child : hud()->getContainerNode()->getChildren())
            if (const auto* star = dynamic_cast<const PLUIStar*>(child.get()); star && star->isResting())
                areas.push_back(star->getRestingArea());
        return areas;
    };
    for (const float y : {window.height / 2, window.height - 60, 90.0f}) {
        // Flights start from a point of the map, so the place on the screen is converted first.
        const Point place = map()->convertToNodeSpace({window.width / 2, y});
        for (const auto& [type, picture] :
            {std::pair{kBezierXp, "xpStar.png"}, std::pair{kBezierCoins, "coin_icon.png"}, std::pair{kBezierGems, "gem_icon.png"}})
            makeRef<PLBezierEffectControlLayer>()->createBezierStars(place, 40, type, picture, 0.7f);
        // Without this the test could pass with no star ever at rest. A highest count of 3 shows
        // that all three rewards stood there together while their areas were compared.
        std::size_t most = 0;
        // 120 steps of 0.025 seconds watch the flights for 3 seconds.
        for (int frame = 0; frame < 120; ++frame) {
            seconds(0.025f);
            const std::vector<Rect> areas = resting();
            most = std::max(most, areas.size());
            for (std::size_t i = 0; i < areas.size(); ++i) {
                EXPECT_TRUE(areas[i].minY() >= 0 && areas[i].maxY() <= window.height) << "from " << y;
                for (std::size_t k = 0; k < i; ++k) EXPECT_FALSE(areas[i].intersects(areas[k])) << "from " << y;
            }
        }
        EXPECT_EQ(most, 3u);
    }
}

TEST_F(CountersTest, ShopBubbleCountsDownButNotWhatIsNew) {
    hud()->showCountBubbleOnShop(3, false);
    hud()->reduceCountBubbleOnShopBy(2);
    EXPECT_EQ(textOf("countBubbleLabel"), "1");
    // Taking 5 from the 1 that is left hides the bubble instead of showing -4.
    hud()->reduceCountBubbleOnShopBy(5);
    EXPECT_EQ(textOf("countBubbleLabel"), "");
    hud()->showCountBubbleOnShop(0, true);
    hud()->reduceCountBubbleOnShopBy(1);
    EXPECT_EQ(textOf("countBubbleLabel"), "New");
}

TEST_F(CountersTest, HiddenBarsHaveNoButtons) {
    hud()->hideTopHud(true);
    for (const char* name : {"coinStatSprite", "coinsAddButton", "gemsAddBtnSprite", "settingsButton"})
        EXPECT_FALSE(member(name)->isVisible()) << name;
    hud()->showTopHud();
    for (const char* name : {"coinStatSprite", "coinsAddButton", "gemsAddBtnSprite", "settingsButton"})
        EXPECT_TRUE(member(name)->isVisible()) << name;
}

struct InformationBoxTest : CountersTest {
    InformationBoxTest() { player()->setLevel(20); }
    static void show(const char* key, int view, int boost = 1) { hud()->showInformationBox(key, view, boost); }
};

TEST_F(InformationBoxTest, RecipeShowsWhatIsMissingAndTheTime) {
    PLCentralStorageWrapper* goods = PLCentralStorageWrapper::sharedStorageWrapper(true);
    show("3_1_1", kInformationIngredients);           // bread: 3 wheat, two minutes
    EXPECT_EQ(textOf("ingrediantItemRequiredCount1"), "/3");
    EXPECT_EQ(textOf("ingrediantItemInventoryCount1"), std::to_string(goods->getCountForKey("3_2_1")));
    EXPECT_EQ(textOf("ingrediantItemRequiredCount2"), "");
    const std::string time = textOf("timeLabel");
    // The normal colour comes from the layout, so it is noted here for the comparison after the
    // boost.
    const Color3 usual = member("timeLabel")->getColor();
    // Uses up all the wheat, so that it is certainly missing in the next box. With none in store
    // there is nothing to consume.
    if (const int held = goods->getCountForKey("3_2_1"); held > 0) goods->consumeItemForKey("3_2_1", held, {0, 0});
    show("3_1_1", kInformationIngredients, 2);
    EXPECT_EQ(member("ingrediantItemInventoryCount1")->getColor(), (Color3{255, 0, 0}));
    EXPECT_EQ(member("timeLabel")->getColor(), (Color3{255, 0, 0}));
    EXPECT_NE(textOf("timeLabel"), time);
    // A boost of 0 counts like the default of 1: the time and its colour are as they were at
    // first.
    show("3_1_1", kInformationIngredients, 0);
    EXPECT_EQ(member("timeLabel")->getColor(), usual);
    EXPECT_EQ(textOf("timeLabel"), time);
}

// One to four ingredients with large numbers, and one again after four.
TEST_F(InformationBoxTest, IngredientsStandClearOfTheirNumbersAndOfEachOther) {
    // This is the product's own list, not a copy made for the test. Changing it in place is what
    // makes the box show another recipe.
    WTArray* recipe = VGObject::get<PLVGBarnProduct>("3_1_1")->getInput();
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem("3_2_1", 12);
    const auto placeOf = [](const Node* node) { return node->nodeToWorld().apply({{}, node->getContentSize()}); };
    for (const std::size_t count : {1U, 2U, 3U, 4U, 1U}) {
        recipe->emptyVector();
        // Twelve of the item 3_2_1 each time, so the same ingredient fills every slot and the
        // required number has two digits.
        for (std::size_t i = 0; i < count; ++i) recipe->add(makeRef<PLVGInputInfo>("3,2,1,12"));
        show("3_1_1", kInformationIngredients);
        seconds(0.2f);
        const Rect box = placeOf(member("boxBG"));
        std::vector<Rect> parts;
        for (std::size_t i = 1; i <= count; ++i) {
            const std::string slot = std::to_string(i);
            const auto* picture = dynamic_cast<Sprite*>(member("ingrediantItemImage" + slot));
            Rect drawn = placeOf(picture);            // a fifth of it on each side is empty
            // A picture 100 wide counts from 20 to 80: a fifth is cut off on the left, and 0.6 of
            // the width remains.
            drawn.origin.x += drawn.size.width / 5;
            drawn.size.width *= 0.6f;
            parts.push_back(drawn);
            for (const char* name : {"ingrediantItemInventoryCount", "ingrediantItemRequiredCount"}) {
                const auto* label = dynamic_cast<Label*>(member(name + slot));
                parts.push_back(LayoutChecks::placeOf(label));
                // The drawn size has to be at least 14 / 0.74, which is about 18.9. A label that
                // was shrunk further to fit its place fails here.
                EXPECT_GE(label->getDrawnFontSize() * 0.74f, 14) << name << slot << " of " << count;
            }
        }
        for (std::size_t i = 0; i < parts.size(); ++i) {
            // Two opposite corners inside the box mean that the whole part is inside.
            EXPECT_TRUE(box.contains(parts[i].origin) && box.contains({parts[i].maxX(), parts[i].maxY()})) << i << " of " << count;
            for (std::size_t j = 0; j < i; ++j) EXPECT_FALSE(parts[i].intersects(parts[j])) << j << " and " << i << " of " << count;
        }
    }
}

TEST_F(InformationBoxTest, DescribesWhatThereIsAndStaysEmptyOtherwise) {
    show("2_2_1", kInformationDescription);
    EXPECT_NE(textOf("descLabel"), "");
    EXPECT_EQ(textOf("ingrediantItemNameLabel"), "");
    show("3_2_1", kInformationDescription);
    EXPECT_EQ(textOf("ingrediantItemNameLabel"), "Wheat");
    player()->setLevel(4);
    show("3_1_2", kInformationDescription, 2);
    EXPECT_TRUE(textOf("descLabel").ends_with(" Now only 5\u00A0min!")) << textOf("descLabel");
    // Keys that lead to nothing the box could describe, from an empty one to one without numbers.
    // Both views have to clear the texts of the item shown before.
    for (const char* key : {"", "4_1_1", "3_99_1", "x"}) {
        show(key, kInformationDescription);
        show(key, kInformationIngredients);
        EXPECT_EQ(textOf("descLabel") + textOf("ingrediantItemNameLabel"), "") << key;
    }
    // In this view the first argument is no key but the text itself.
    show("Drag it to the field.", kInformationMessage);
    EXPECT_EQ(textOf("msgLabel"), "Drag it to the field.");
    player()->setLevel(1);
    // Below the level an item needs, the recipe gives way to the level that opens it, so the
    // required count is empty as well.
    show("3_1_3", kInformationIngredients);
    EXPECT_EQ(textOf("descLabel"), "Available from level 8");
    EXPECT_EQ(textOf("ingrediantItemRequiredCount1"), "");
}

// It is read on a small phone, beside the finger that sows: a longer text would be drawn smaller.
TEST_F(InformationBoxTest, WhatASeedDoesIsWrittenLarge) {
    player()->setLevel(100);
    for (const int language : {kLanguageFrench, kLanguageEnglish}) {
        VGGameLoader::sharedInstance()->changeLanguage(language);
        // Fills the stores again after the change of language and before the walk over the
        // catalogue, whose texts are to be measured in that language.
        PLVGStores::populate(3);
        int seeds = 0;
        for (const auto& [key, object] : *VGObject::accessMap()) {
            if (!dynamic_cast<const PLVGCropProduct*>(object.get())) continue;
            ++seeds;
            show(key.c_str(), kInformationDescription);
            EXPECT_GE(dynamic_cast<const Label&>(*member("descLabel")).getDrawnFontSize(), 21) << textOf("descLabel");
        }
        // If no object were a crop product, the loop would compare nothing and still pass.
        EXPECT_GT(seeds, 10);
    }
}

// Whatever the catalogue holds fits into the box, in every language.
TEST_F(InformationBoxTest, EveryItemFits) {
    for (const auto& [key, object] : *VGObject::accessMap())
        for (const int view : {kInformationIngredients, kInformationDescription})
            for (const int level : {1, 100}) {
                // Level 1 brings up the texts of locked items, level 100 those of open ones, and
                // both have to fit.
                player()->setLevel(level);
                show(key.c_str(), view, 2);
                // The parent of the background holds the box as a whole, so its labels are looked
                // at together and not only the one that was written last.
                const Node* box = memberOf(hud(), "boxBG")->getParent();
                for (const std::string& problem : LayoutChecks::ofTexts(const_cast<Node*>(box)))
                    ADD_FAILURE() << key << ", view " << view << ": " << problem;
            }
}

}
