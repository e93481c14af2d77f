// A visit that comes to nothing: the farm that is shown again works as it did, and what was under way on it ends.
#include "VisitWorld.h"

#include "PLGiftBox.h"
#include "PLGiftManager.h"
#include "PLMoleMine.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLOperation.h"
#include "PLPostMan.h"
#include "PLPostManUI.h"
#include "PLUIGiftBox.h"
#include "PLUIMoleMine.h"
#include "PLUIMysteryBox.h"
#include "PLUIObstacle.h"
#include "PLVGGiftCatalogItem.h"

namespace {

// A failed ASSERT inside a helper leaves only that helper, and the test runs on, so the first
// message in the output is the one to read.
class VisitInVainTest : public VisitWorld {
protected:
    static constexpr int NO_SUCH_USER = 1003;
    // The refusal code matters: after it button 0 leads back to the farm that was shown, while
    // after the default code of fail() the same button asks the server again. The check in between
    // makes sure that the farm had really left the screen, without which the tests would prove
    // nothing.
    void visitInVain(const std::string& id = "3001") {
        ASSERT_TRUE(visits()->visitNeighbor(id));
        pass(0.2f);
        fail(NO_SUCH_USER);
        ASSERT_FALSE(isOnFarm());
        answerDialog(0);
        ASSERT_TRUE(isOnFarm());
    }
    // Searches depth first: a child, then everything below it, then its next sibling. The root
    // itself is not tested, and without a match the result is null.
    template <class T> static T* below(Node* node) {
        for (const Ref<Node>& child : node->getChildren()) {
            if (auto* found = dynamic_cast<T*>(child.get())) return found;
            if (T* found = below<T>(child)) return found;
        }
        return nullptr;
    }
    template <class T> static T* onMap() { return below<T>(controller()->getMainLayer()); }
    // Null both when the name is not found and when the node is no MenuItem, so tests use it to
    // check that a button is absent too.
    static MenuItem* button(std::string_view name) { return dynamic_cast<MenuItem*>(onHud(name)); }
    static void pressButton(std::string_view name) {
        MenuItem* item = button(name);
        ASSERT_TRUE(item) << name << " cannot be pressed";
        item->activate();
        pass(1);
    }
};

TEST_F(VisitInVainTest, ThePanelClosesAndTheFarmsButtonIsBack) {
    pressButton("socialButton_");
    ASSERT_FALSE(button("shopButton_"));
    visitInVain();
    pass(1);
    EXPECT_FALSE(find("Friends")) << "the panel is still there";
    EXPECT_FALSE(button("homeButton_"));
    pressButton("shopButton_");
    EXPECT_TRUE(find("Shop"));
}

TEST_F(VisitInVainTest, TheShopsOpenTabIsStillLit) {
    pressButton("shopButton_");
    // The address is kept so that the later comparison can tell this very button from one that was
    // built anew during the visit.
    const auto* tab = dynamic_cast<MenuItem*>(onHud("containerTabButton"));
    ASSERT_TRUE(tab && tab->isSelected());
    PLControlLayer::sharedControlLayer(true)->closeShopIfOpen(false);           // as when something is pulled out
    pass(1);
    visitInVain();
    pass(1);
    pressButton("shopButton_");
    EXPECT_EQ(onHud("containerTabButton"), tab);
    EXPECT_TRUE(tab->isSelected());
}

// A dialog of the loading scene looks the same, but its left button sends the saved game to the makers.
TEST_F(VisitInVainTest, AnotherTryAsksAgainAndReportsNothing) {
    int reports = 0;
    // Stands in for the Java call that opens the mail and counts it. The comma expression raises
    // the counter first and then returns an empty value.
    Java::standIn("com/orv/wintrel/modules/WTEmailController", "openEmailDialogWithAttachment",
        [&](const Java::Arguments&) { return ++reports, Java::Value(); });
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    pass(0.2f);
    fail();
    const std::size_t asked = server.requests.size();
    // The button is sought inside the dialog and activated itself. answerDialog would call the
    // visit manager directly and so could not show where the press really leads.
    auto* again = dynamic_cast<MenuItem*>(onHud("leftButtonImage_", dialog()));
    ASSERT_TRUE(again);
    again->activate();
    pass(0.5f);
    EXPECT_EQ(server.requests.size(), asked + 1);
    EXPECT_EQ(reports, 0);
}

TEST_F(VisitInVainTest, TheWayHomeFromANeighbourIsStillThere) {
    goTo("2001");
    pressButton("socialButton_");
    visitInVain();
    pass(1);
    // The failed trip to 3001 began at 2001, so the player is back at 2001, where the shop button
    // has no place.
    EXPECT_FALSE(button("shopButton_"));
    pressButton("homeButton_");
    // The way home is refused as well, but no dialog is answered here: the own farm has to appear
    // by itself within two seconds.
    fail(NO_SUCH_USER);
    pass(2);
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_TRUE(button("shopButton_"));
    EXPECT_TRUE(button("ticketButton_")) << "as before the visit";
}

TEST_F(VisitInVainTest, AnOpenedMysteryBoxLeavesTheMap) {
    pass(1900, 1);
    const Ref<PLUIMysteryBox> box = PLMysteryBoxManager::getViewOnMap();
    ASSERT_TRUE(box);
    // The removal has only begun when the visit interrupts it. The box must still be gone three
    // seconds after the farm is back.
    box->removeMysteryBoxFromGrid(kMysteryBoxOpened);
    visitInVain();
    pass(3);
    EXPECT_FALSE(PLMysteryBoxManager::getViewOnMap());
}

TEST_F(VisitInVainTest, AMysteryBoxThatWasDueMeanwhileStandsOnTheOwnFarm) {
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    fail(NO_SUCH_USER);
    // The time runs while the dialog is open and no farm is on the screen, so the box falls due
    // with no map to stand on.
    pass(1900, 1);
    answerDialog(0);
    pass(1);
    EXPECT_TRUE(PLMysteryBoxManager::getViewOnMap());
    EXPECT_EQ(state()->getMysteryBoxManager()->getModel()->getPlacement(), kMysteryBoxOnOwnFarm);
}

TEST_F(VisitInVainTest, AMysteryBoxOnANeighboursFarmIsNotLost) {
    goTo("2001");
    pass(1900, 1);
    const Ref<PLUIMysteryBox> box = PLMysteryBoxManager::getViewOnMap();
    ASSERT_TRUE(box);
    visitInVain();
    pass(1);
    // Compares addresses: the same view must still be on the map, not a second one made for the
    // same box.
    EXPECT_EQ(PLMysteryBoxManager::getViewOnMap(), box.get());
    EXPECT_EQ(state()->getMysteryBoxManager()->getModel()->getPlacement(), kMysteryBoxOnNeighbourFarm);
}

TEST_F(VisitInVainTest, ThePostmanPutsHisGiftDownAndAnOpenedOneGoes) {
    const auto gift = Ref<WTArray>::adopt(state()->getGiftManager()->getAvailableGiftsR());
    state()->getGiftManager()->handleGiftPurchase(gift->getValueAtIndex<PLVGGiftCatalogItem>(0)->getKey());
    // True only while the animation of putting the parcel down runs; without a postman on the map
    // it is false. The loop below stops at the first such moment, so the visit cuts the animation
    // short.
    const auto stoops = [] {
        const auto* postman = onMap<PLPostMan>();
        return postman && postman->getAnimationManager()->getRunningName() == "PutPackageDown";
    };
    for (int i = 0; i < 400 && !stoops(); ++i) pass(0.1f);
    ASSERT_TRUE(stoops()) << "what was paid for comes within 40 seconds";
    visitInVain();
    pass(3);
    auto* box = dynamic_cast<PLUIGiftBox*>(viewAt({18, 16}));
    ASSERT_TRUE(box) << "the gift";
    pass(100);
    EXPECT_FALSE(onMap<PLPostMan>()) << "and he goes";

    // The second half opens the gift and starts its removal effect, then leaves at once, so the
    // effect is cut off before it can take the box from the cell.
    PLGiftBox* picture = PLGiftBox::getInstance(box);
    box->addChild(picture);
    pass(1);
    picture->playRemovalEffect();
    visitInVain();
    pass(1);
    EXPECT_FALSE(viewAt({18, 16})) << "opened, it goes";
}

// The player answers when they are long done.
TEST_F(VisitInVainTest, TheMolesFinishTheirWork) {
    constexpr const char* DYNAMITE = "3_5_1";
    PLMoleMineManager* mine = state()->getMoleMineManager();
    ASSERT_TRUE(mine->startProcessing(DYNAMITE, 1));
    const auto digging = static_cast<float>(mine->getWaitTime(1));
    // Sets the pinned clock ahead in one jump and then lets as many seconds of frames pass, so
    // that both what reads the clock and what counts frames move on.
    const auto wait = [](float seconds) {
        Clock::pin(Clock::nowExact() + static_cast<double>(seconds));
        pass(seconds, 1);
    };
    // Half the digging time passes on the farm and a whole one behind the dialog. With 60 seconds
    // of digging that makes 90, so the work ends 30 seconds into the second wait, while the farm
    // is away.
    wait(digging / 2);
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    fail(NO_SUCH_USER);
    wait(digging);
    answerDialog(0);
    pass(10);
    EXPECT_EQ(mine->getMineModelObject()->getState(), kMineRewardsReady);
    const std::string shown = onMap<PLMoleMine>()->getAnimationManager()->getRunningName();
    EXPECT_TRUE(shown.starts_with("idle")) << "they come out and stay: " << shown;
}

TEST_F(VisitInVainTest, WhatIsBeingClearedGoes) {
    PLUIObstacle* found = nullptr;
    // The collision call itself starts the clearing, so it is tried on one obstacle after another
    // until one accepts. Because !found is tested before the call, no second obstacle is started.
    for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
        if (auto* each = dynamic_cast<PLUIObstacle*>(child.get()); each && !found && each->handleCollisionOnObject(nullptr) == kResultDone)
            found = each;
    ASSERT_TRUE(found) << "no tool for any";
    // Read now, because the object is expected to be gone when the cell is looked at again.
    const GridPoint cell = found->getObjectLocation();
    pass(0.1f);
    visitInVain();
    pass(5);
    EXPECT_FALSE(viewAt(cell));
}

}
