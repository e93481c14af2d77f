// Where each element of the HUD is seen and can be pressed, held against its row in PLHudElements.h.
#include "social/VisitWorld.h"

#include "PLHudElements.h"
#include "engine/LayoutReader.h"

namespace {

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
    void compare(PLHudTable::Farm farm, const char* when, unsigned covers = PLHudTable::NOTHING) const {
        giveReasons();
        for (const PLHudTable::Element* element : table.elements()) {
            const PLHudTable::Row& row = element->row();
            if (row.farms == 0) continue;
            const bool here = (row.farms & farm) != 0 && (row.makesRoomFor & covers) == 0;
            const bool seen = onHud(row.name) != nullptr;
            EXPECT_TRUE(seen == here || (here && row.occasion == PLHudTable::AT_TIMES)) << row.name << ", " << when;
        }
    }

    static constexpr int NO_SUCH_USER = 1003;         // the game on this device will do
    const PLHudElements table;
};

// One without a row would be seen everywhere, on neighbours' farms too. What stands on another element goes with that.
TEST_F(HudElementsTest, EachHasItsRow) {
    const auto check = [this](const Node* node) {
        const std::string name(node->getMemberName());
        const bool listed = std::ranges::any_of(table.elements(), [&](const PLHudTable::Element* element) {
            return element->row().name == name && element->row().farms != 0;
        });
        EXPECT_TRUE(listed) << "no row says where \"" << name << "\" at " << node->getPositionX() << ", "
                            << node->getPositionY() << " of the layout is seen";
    };
    const Ref<Node> layout = LayoutReader().read("PLControlLayer.ccbi");
    ASSERT_TRUE(layout);
    for (const Ref<Node>& child : layout->getChildren())
        if (!dynamic_cast<Menu*>(child.get())) check(child);
        else for (const Ref<Node>& item : child->getChildren()) check(item);
}

TEST_F(HudElementsTest, EachIsSeenOnItsFarms) {
    compare(PLHudTable::HOME, "at home");
    goTo("2001");
    compare(PLHudTable::VISIT, "on a visit");
    visits()->loadHome();
    fail(NO_SUCH_USER);
    pass(2);
    ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
    compare(PLHudTable::HOME, "home again");
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    fail();
    answerDialog(1);
    ASSERT_TRUE(isOnFarm());
    compare(PLHudTable::HOME, "after a visit in vain");
}

TEST_F(HudElementsTest, EachMakesRoom) {
    hud()->openShop(kShopAnimals, "");
    compare(PLHudTable::HOME, "in the shop", PLHudTable::SHOP);
    hud()->closeShopIfOpen(true);
    hud()->hideTopHud(true);
    compare(PLHudTable::HOME, "behind a page", PLHudTable::PAGE);
    hud()->showTopHud();
    hud()->socialClicked();
    compare(PLHudTable::HOME, "beside the friends", PLHudTable::FRIENDS);
    hud()->closeSocialUiIfOpen();
    pass(1);
    compare(PLHudTable::HOME, "afterwards");
}

TEST_F(HudElementsTest, LessonsLeaveWhatTheyNeed) {
    for (const int mode : {kControlMenuNone, kControlMenuShopOnly, kControlMenuAll}) {
        hud()->controlMenuSetEnabled(mode);
        for (const PLHudTable::Element* element : table.elements()) {
            const PLHudTable::Row& row = element->row();
            const bool works = mode == kControlMenuAll || row.lessons == PLHudTable::STAYS ||
                               (mode == kControlMenuShopOnly && row.lessons == PLHudTable::SHOP_LESSON);
            const auto* button = dynamic_cast<MenuItem*>(onHud(row.name));
            EXPECT_TRUE(!button || button->isEnabled() == works) << row.name << ", mode " << mode;
        }
    }
}

}
