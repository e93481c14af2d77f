// Where each element of the HUD is seen and can be pressed, held against its row in PLHudElements.h.
#include "social/VisitWorld.h"

#include "PLHudElements.h"
#include "PLHudRest.h"
#include "engine/LayoutReader.h"
#include "engine/MenuItem.h"

#include <string_view>
#include <vector>

namespace {

// Holds the table of HUD rows against the HUD itself, in two ways. Three tests read
// PLControlLayer.ccbi afresh and weigh its nodes against the rows and each other. The others drive
// the shared HUD of a running game: they change farm, open panels or put buttons to rest, then
// look up elements by the name in their row. Since that HUD is one object for the whole test, each
// step starts from what the last one left, and a panel has to be closed before the next is tried.
class HudElementsTest : public VisitWorld {
protected:
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }

    // What shows only at times has its reason, as far as others can give it one.
    static void giveReasons() {
        hud()->showCountBubbleOnShop(3, false);
        hud()->showLeaderBoardButton();
        hud()->showEventTimer();
        hud()->checkAndShowTicketsButton();
        hud()->showNotificationIcons();
        hud()->showBarn();
        hud()->showSilo();
        hud()->showTrainTrophie();
    }
    // The reasons are given anew before every comparison, so an element that comes up in spite of
    // a panel or on the wrong farm is caught as well as one that stays away.
    void compare(PLHudTable::Farm farm, const char* when, unsigned covers = PLHudTable::NOTHING) const {
        giveReasons();
        for (const PLHudTable::Element* element : table.elements()) {
            const PLHudTable::Row& row = element->row();
            if (row.farms == 0) continue;
            // A row for HOME that makes room for SHOP is expected at home while covers is NOTHING,
            // but not once covers is SHOP, because the two masks then share a bit.
            const bool here = (row.farms & farm) != 0 && (row.makesRoomFor & covers) == 0;
            const bool seen = onHud(row.name) != nullptr;
            // Only one difference is forgiven: an AT_TIMES element may be missing where it is
            // allowed. Seen where it does not belong, it fails like the rest.
            EXPECT_TRUE(seen == here || (here && row.occasion == PLHudTable::AT_TIMES)) << row.name << ", " << when;
        }
    }

    // Nor does anything that stays, though this test may have no reason to show it, take the fingers for what was opened.
    void expectClear(const char* opened, unsigned cover) const {
        const Node* panel = memberOf(hud(), opened);
        for (const PLHudTable::Element* element : table.elements()) {
            const PLHudTable::Row& row = element->row();
            const Node* button = row.farms & PLHudTable::HOME ? dynamic_cast<MenuItem*>(memberOf(hud(), row.name)) : nullptr;
            // Skips rows that are not for home, members that are no buttons, and those that make
            // room for this panel, which compare has already looked at.
            if (!button || (row.makesRoomFor & cover)) continue;
            const Size size = button->getContentSize(), reach = panel->getContentSize();
            // The middle of the button goes through world space into the panel's own space, where
            // the panel reaches from 0, 0 to its content size. So position and scale of both are
            // allowed for.
            const Point at = panel->convertToNodeSpace(button->convertToWorldSpace({size.width / 2, size.height / 2}));
            EXPECT_FALSE(at.x >= 0 && at.y >= 0 && at.x <= reach.width && at.y <= reach.height) << row.name << " lies on " << opened;
        }
    }

    // Finds the row by member name. Rows with no farms count as none, so the result is null for
    // these too.
    const PLHudTable::Row* rowOf(const Node* node) const {
        for (const PLHudTable::Element* element : table.elements())
            if (element->row().farms != 0 && node->getMemberName() == std::string_view(element->row().name)) return &element->row();
        return nullptr;
    }

    static constexpr int NO_SUCH_USER = 1003;         // the game on this device will do
    const PLHudElements table;
};

// One without a row would be seen everywhere, on neighbours' farms too. What stands on another element goes with that.
TEST_F(HudElementsTest, EachHasItsRow) {
    const auto check = [this](const Node* node) {
        EXPECT_TRUE(rowOf(node)) << "no row says where \"" << node->getMemberName() << "\" at " << node->getPositionX() << ", "
                            << node->getPositionY() << " of the layout is seen";
    };
    const Ref<Node> layout = LayoutReader().read("PLControlLayer.ccbi");
    ASSERT_TRUE(layout);
    // A menu only holds buttons and needs no row itself, so its items are checked in its place,
    // one level down.
    for (const Ref<Node>& child : layout->getChildren())
        if (!dynamic_cast<Menu*>(child.get())) check(child);
        else for (const Ref<Node>& item : child->getChildren()) check(item);
}

// A finger on the middle of a button reaches this one and no other.
TEST_F(HudElementsTest, NoneLiesOnAnother) {
    const Ref<Node> layout = LayoutReader().read("PLControlLayer.ccbi");
    ASSERT_TRUE(layout);
    std::vector<const Node*> buttons;
    for (const Ref<Node>& menu : layout->getChildren())
        for (const Ref<Node>& item : menu->getChildren())
            if (dynamic_cast<MenuItem*>(item.get()) && rowOf(item)) buttons.push_back(item);
    // With too few buttons the loops below would find nothing to compare and pass.
    ASSERT_GT(buttons.size(), 10U);
    for (auto above = buttons.begin(); above != buttons.end(); ++above) {
        // Takes each pair once, with the later button as the one above. For a lower button of 80
        // by 80 the point 40, 40 is tried; if it comes out at x = -30 in the upper one, it is
        // clear.
        for (auto below = buttons.begin(); below != above; ++below) {
            // Two buttons that share no farm are not up together and may have the same place.
            if ((rowOf(*above)->farms & rowOf(*below)->farms) == 0) continue;
            const Size size = (*below)->getContentSize(), reach = (*above)->getContentSize();
            const Point at = (*above)->convertToNodeSpace((*below)->convertToWorldSpace({size.width / 2, size.height / 2}));
            const bool covers = at.x >= 0 && at.y >= 0 && at.x <= reach.width && at.y <= reach.height;
            EXPECT_FALSE(covers) << (*above)->getMemberName() << " lies on " << (*below)->getMemberName();
        }
    }
}

// On a visit, too, where the neighbour's name is longer than the player's experience.
TEST_F(HudElementsTest, WhatGoodsFlyToLiesBesideTheRest) {
    const Ref<Node> layout = LayoutReader().read("PLControlLayer.ccbi");
    ASSERT_TRUE(layout);
    std::vector<const Node*> targets, rest;
    for (const Ref<Node>& child : layout->getChildren()) {
        const std::string_view name = child->getMemberName();
        const bool target = name == "barnSprite" || name == "siloSprite" || name == "trainTrophieSprite_";
        // Only direct children of the layout with a row take part, so items inside a menu are not
        // among the rest.
        if (rowOf(child)) (target ? targets : rest).push_back(child);
    }
    // If one of the three names changed, its node would slip into the rest and no longer be tested
    // as a target.
    ASSERT_EQ(targets.size(), 3U);
    for (const Node* target : targets)
        for (const Node* other : rest)
            EXPECT_FALSE(target->getBoundingBox().intersects(other->getBoundingBox()))
                << target->getMemberName() << " lies on " << other->getMemberName();
}

TEST_F(HudElementsTest, EachIsSeenOnItsFarms) {
    compare(PLHudTable::HOME, "at home");
    goTo("2001");
    compare(PLHudTable::VISIT, "on a visit");
    // The request for home is answered with a failure, and the farm must come back all the same
    // before the HUD is compared.
    visits()->loadHome();
    fail(NO_SUCH_USER);
    pass(2);
    ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
    compare(PLHudTable::HOME, "home again");
    // This visit begins but gets no farm. Once the dialog is answered, the HUD has to be the one
    // for home again.
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    fail();
    answerDialog(1);
    ASSERT_TRUE(isOnFarm());
    compare(PLHudTable::HOME, "after a visit in vain");
}

TEST_F(HudElementsTest, EachMakesRoom) {
    hud()->openShop(kShopAnimals, "");
    compare(PLHudTable::HOME, "in the shop", PLHudTable::SHOP);
    // What is seen is compared at once, but places are measured a second later, as they depend on
    // where the panel has come to.
    pass(1);
    expectClear("tableNode", PLHudTable::SHOP);
    hud()->closeShopIfOpen(true);
    hud()->hideTopHud(true);
    compare(PLHudTable::HOME, "behind a page", PLHudTable::PAGE);
    hud()->showTopHud();
    hud()->socialClicked();
    compare(PLHudTable::HOME, "beside the friends", PLHudTable::FRIENDS);
    pass(1);
    expectClear("socialBackground", PLHudTable::FRIENDS);
    hud()->closeSocialUiIfOpen();
    pass(1);
    // No cover is named here, so whatever made room before must be back.
    compare(PLHudTable::HOME, "afterwards");
}

TEST_F(HudElementsTest, LessonsLeaveWhatTheyNeed) {
    for (const int mode : {kControlMenuNone, kControlMenuShopOnly, kControlMenuAll}) {
        hud()->controlMenuSetEnabled(mode);
        for (const PLHudTable::Element* element : table.elements()) {
            const PLHudTable::Row& row = element->row();
            // A SHOP_LESSON row works in the modes ShopOnly and All but not in None; a STAYS row
            // works in all three.
            const bool works = mode == kControlMenuAll || row.lessons == PLHudTable::STAYS ||
                               (mode == kControlMenuShopOnly && row.lessons == PLHudTable::SHOP_LESSON);
            const auto* button = dynamic_cast<MenuItem*>(onHud(row.name));
            EXPECT_TRUE(!button || button->isEnabled() == works) << row.name << ", mode " << mode;
        }
    }
}

// Whoever held the buttons may be gone, or still there, when another farm comes.
TEST_F(HudElementsTest, TheStrictestRestCountsAndNoneOutlivesTheFarm) {
    const auto works = [](const char* name) { return dynamic_cast<MenuItem*>(onHud(name))->isEnabled(); };
    const auto expect = [&](bool shop, bool settings, const char* when) {
        EXPECT_EQ(works("shopButton_"), shop) << when;
        EXPECT_EQ(works("settingsButton"), settings) << when;
    };
    PLHudRest lesson = PLHudRest::begin(kControlMenuShopOnly);
    {
        // The inner rest ends with its block. While both hold, None wins over ShopOnly, and the
        // shop sleeps too.
        const PLHudRest greeting = PLHudRest::begin(kControlMenuNone);
        expect(false, false, "both");
    }
    expect(true, false, "the lesson alone");
    // Enabling everything directly must not undo a rest that somebody still holds.
    hud()->controlMenuSetEnabled(kControlMenuAll);
    expect(true, false, "woken by another");
    // Assigning an empty rest gives up the one held before.
    lesson = {};
    expect(true, true, "nobody");
    lesson = PLHudRest::begin(kControlMenuNone);
    goTo("2001");
    EXPECT_FALSE(lesson.holds());
    EXPECT_TRUE(works("homeButton_"));
    // The lesson lost its hold when the farm changed. Ending it late must leave the new rest
    // alone, so the button still has to be asleep.
    const PLHudRest next = PLHudRest::begin(kControlMenuNone);
    lesson.end();
    EXPECT_FALSE(works("homeButton_")) << "the old one ended another's";
}

}
