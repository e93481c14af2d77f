// Taps as people do them: they last 0.12 s, a thumb rolls by up to 10 points meanwhile, and quick fingers come again before
// anybody has looked. What was meant happens, once.
#include "farm/FieldsWorld.h"

#include "PLAlertLayer.h"
#include "PLAwardsPopup.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLEventBoard.h"
#include "PLLevelUpPopUp.h"
#include "PLPeddlerPopUp.h"
#include "PLPopUpManager.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopLayer.h"
#include "PLStoragePopUp.h"
#include "PLTicketsPopUp.h"
#include "PLTutorialManager.h"
#include "PLTutorialMessageLayer.h"
#include "WTInAppCWrapper.h"
#include "engine/Label.h"
#include "engine/Menu.h"

namespace {

class TapsTest : public FieldsWorld {
protected:
    static constexpr float TAP = 0.12f;
    static constexpr GridPoint BAKERY{21, 20}, STALL{31, 26};
    static constexpr const char* BREAD = "3_1_1";

    TapsTest() : FieldsWorld({.game = sourceFolder() + "/build/deployment/farms/level14.json"}) {
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments&) {
            ++purchases;
            return Java::Value();
        });
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(BREAD, 12);
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(WHEAT, 5);
        // offer() takes index 0 of this list, so the entry has to be there before an offer is
        // played.
        state()->getCustomOfferManager()->populateOffersData(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"bundleId": "b", "price": 1, "offer_type": 2, "gems": 5}])")), 1);
        pass(2);
    }

    void wait(float time) { pass(time, FRAME); }
    // The finger moves halfway through and lifts where it has rolled to, so press and lift are at
    // different points unless roll is left out. With TAP and a roll of {0, 10} it waits 0.06 s,
    // moves 10 points along y, waits another 0.06 s and lifts there.
    void tapFor(float time, Point at, Point roll = {}) {
        press(at);
        wait(time / 2);
        move(at + roll);
        wait(time / 2);
        lift(at + roll);
    }
    // Of a button, or of the last one in a menu
    static Point middle(const Node* node) {
        // A menu is replaced by its last child, so it must have at least one.
        if (dynamic_cast<const Menu*>(node)) node = node->getChildren().back();
        // Half the size is a point in the node's own coordinates, and the transform then takes the
        // scale and place of its parents into account. A node of 80 by 40 gives (40, 20) before
        // the transform.
        return node->nodeToWorld().apply(Point{node->getContentSize().width, node->getContentSize().height} * 0.5f);
    }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }

    // How much a button of a popup adds, to a number that may have something before it.
    std::string steps(Node* popUp, const char* button, const char* label, float held) {
        // The label is read anew with each call. Text before the first digit is cut off, so "x12"
        // gives 12; a label without any digit makes substr() throw.
        const auto number = [&] {
            const std::string text = static_cast<const Label*>(memberOf(popUp, label))->getString();
            return std::stoi(text.substr(text.find_first_of("0123456789")));
        };
        const int before = number();
        tapFor(held, middle(memberOf(popUp, button)));
        // The direction is dropped so that plus and minus buttons are judged alike: from 6 to 5
        // and from 6 to 7 are both one step, from 6 to 2 is many.
        const int change = std::abs(number() - before);
        return change == 0 ? "nothing" : change == 1 ? "one step" : "many";
    }
    // Picks the first item with a thumb that rolls by 10 points and hands back the barn's popup,
    // in which steps() then looks up the count's button and label by their member names.
    Node* sellFromBarn() {
        PLStoragePopUp* barn = show(PLStoragePopUp::getInstance(kStorageBarn, false));
        tapFor(TAP, middle(memberOf(barn, "item1_image")), {0, 10});
        return barn;
    }
    // The board is opened first because the panel is built from it. The panel is what comes back,
    // since steps() looks for the count and price buttons there.
    Node* putOnSale() {
        auto* board = show(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0));
        auto* panel = show(PLRoadSideItemSelectionPanel::getInstance(board, 4));
        tapFor(TAP, middle(memberOf(panel, "item1_image")), {0, 10});
        wait(0.5f);
        return panel;
    }
    // The wait of 0.7 s is longer than the 0.4 s after which the table expects a popup to take a
    // tap. Plays that open something this way therefore test the tap itself and not the pause
    // after opening.
    template <class T> T* show(T* popUp) {
        popUps()->open(popUp, kPopUpNoTag);
        wait(0.7f);
        return popUp;
    }

    // Answers with the tickets gained and not with the total, so it does not matter how many the
    // farm holds already.
    std::string buyTickets(int taps, float every) {
        const auto count = [] { return player()->getTicketsCountForMetaId("2_11_1"); };
        const int before = count();
        Node* popUp = show(PLTicketsPopUp::getInstance());
        for (int i = 0; i < taps; ++i) {
            tapFor(TAP, middle(memberOf(popUp, "ticket1Price_")->getParent()), {4, 5});
            // The interval is counted from press to press, and the tap is part of it: 0.35 s
            // leaves 0.23 s between lift and next press, 0.15 s leaves 0.03 s. It must not be
            // shorter than TAP.
            wait(every - TAP);
        }
        return std::to_string(count() - before);
    }

    static void offer() {
        // Unlike show(), this does not wait, because the time until the finger comes is what the
        // rows vary through answer().
        PLCustomOfferManager* offers = state()->getCustomOfferManager();
        offers->handleCellTap(offers->getOffersData()->getValueAtIndex<PLCustomOfferModel>(0));
    }

    // What lies over all else
    static Node* cover() {
        // The last match is kept, so a later child wins over an earlier one, and a match in the
        // main scene wins over one in the control layer. Null means that neither a popup nor a
        // tutorial message is there.
        Node* found = nullptr;
        for (const Node* place : {static_cast<const Node*>(hud()), static_cast<const Node*>(controller()->getMainScene())})
            for (const Ref<Node>& child : place->getChildren())
                if (dynamic_cast<PLBasePopUp*>(child.get()) || dynamic_cast<PLTutorialMessageLayer*>(child.get())) found = child;
        return found;
    }
    // A finger that comes a moment after something has opened
    std::string answer(float later, const char* member, Point at = {}) {
        // The reference keeps the popup alive after it has closed, so that its parent can still be
        // asked for below.
        const Ref<Node> opened = cover();
        if (!opened) return "nothing has opened";
        wait(later);
        tapFor(TAP, member ? middle(memberOf(opened, member)) : at);
        // The order of the questions matters. A purchase counts before anything else; then the
        // same cover means that the tap did nothing; a popup that still has a parent but is no
        // longer the cover has something new over it; one without a parent has closed.
        return purchases > 0 ? "buys" : cover() == opened ? "stays" : opened->getParent() ? "opens more" : "closes";
    }
    // The same as soon as what a tap on the map opens is seen; without a member where that tap was
    std::string answerToTap(Point at, const char* member) {
        tapFor(TAP, at);
        // Looks after each frame, 60 at most, so that the delay which follows runs from the moment
        // something is there and not from the tap.
        for (int i = 0; i < 60 && !cover(); ++i) wait(FRAME);
        // A finger aimed at a button comes 0.05 s after the opening, and the table expects it to
        // be obeyed. One that merely repeats its tap on the same place comes after 0.2 s and is
        // expected to change nothing.
        return answer(member ? 0.05f : 0.2f, member, at);
    }

    std::string sowAfterHarvest() {
        PLUIPllowPatch* field = fields()[4];
        lookAt(field->getObjectLocation());
        open(field);
        swipe(operation(SICKLE), {field});
        wait(0.05f);
        tapFor(TAP, middleOf(field));
        swipe(operation(WHEAT), {field});
        // Both have to hold: the crop's key and a harvest time above 0. One without the other
        // counts as refused.
        return field->getCropKey() == WHEAT && field->getHarvestTime() > 0 ? "sown" : "refused";
    }

    // A tap closes the first one, and the second one follows.
    static void queue(PLBasePopUp* popUp, float place) { popUps()->addStartUpPopUp(popUp, place); }
    // Both are queued before the first is shown, so that the second can follow by itself. The
    // method returns straight after the closing tap, so the delay given to answer() runs from
    // there and not from a settled screen.
    void greetTwice() {
        queue(PLAlertLayer::getInstance("A", "B", nullptr), 1);
        queue(PLAwardsPopup::getInstance(), 2);
        popUps()->showStartUpPopUpIfAvailable();
        wait(0.7f);
        tapFor(TAP, middle(memberOf(cover(), "closeButton_")));
    }

    // Its window scrolls the map, and the order board comes under the finger.
    std::string tapBakeryTwice(float later) {
        lookAt({21, 24});
        // The screen point is worked out once and used for both taps. When the map scrolls in
        // between, the second tap meets whatever has moved there: after 0.08 s that must still do
        // no harm, after 1 s it opens the orders.
        const Point at = pointOf({BAKERY.x - 1, BAKERY.y - 1});
        tapFor(TAP, at);
        wait(later);
        tapFor(TAP, at);
        wait(1);
        return cover() ? "the orders" : controller()->getSelectedObject() == viewAt(BAKERY) ? "the bakery" : "nothing";
    }

    // A finger tosses the map, and a moment later another one comes down where the bakery or the event's board then is.
    void toss(GridPoint seen, float later) {
        lookAt(seen);
        press({500, 200});
        // Steps of 20, 40, 40 and 40 points with no wait between them give the map the speed with
        // which it goes on after the lift.
        for (const float x : {520.0f, 560.0f, 600.0f, 640.0f}) move({x, 200});
        lift({640, 200});
        wait(later);
    }
    std::string catchBakery(float later) {
        toss({21, 24}, later);
        tapFor(TAP, pointOf({BAKERY.x - 1, BAKERY.y - 1}));
        wait(0.5f);
        return controller()->getSelectedObject() == viewAt(BAKERY) ? "the bakery" : "nothing";
    }
    std::string catchEvent(float later) {
        toss({36, 16}, later);
        tapFor(TAP, middle(memberOf(controller()->getEventBoard(), "eventBoardMenuItem_")));
        // Taken right after the tap: if the map is still here a second later, the finger has
        // stopped it, otherwise the tap did not even do that.
        const Point held = map()->getPosition();
        wait(1);
        return cover() ? "the event" : map()->getPosition() == held ? "nothing" : "flies on";
    }
    // The same with the shop's list, whose picture the finger then pulls out.
    std::string pullFromShop() {
        hud()->openShop(kShopDecorations, "");
        wait(1);
        const Node* list = memberOf(hud(), "tableNode");
        const Point at = middle(list) - Point{120, 0};
        press(at);
        // The first drag goes 100 points along y and sets the list moving; the second press, 0.05
        // s after the lift, comes down while it still runs.
        for (const float y : {20.0f, 60.0f, 100.0f}) move(at + Point{0, y});
        lift(at + Point{0, 100});
        wait(0.05f);
        press(at);
        wait(0.2f);
        // Ten steps of 40 points along x, 400 in all, across the direction in which the list was
        // pushed.
        for (int i = 1; i <= 10; ++i) move(at + Point{40.0f * static_cast<float>(i), 0});
        // Asked before the lift, while the drag is still going on, since the lift ends it.
        const bool carries = controller()->getMovingObject();
        lift(at + Point{400, 0});
        return carries ? "carried" : "nothing";
    }

    void closeAll() {
        // The count is read and set to 0 in one step. Left above 0, it would make answer() say
        // "buys" in the rows that follow.
        if (std::exchange(purchases, 0) > 0) WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);
        wait(1);                                      // it says so
        // Popups that wait in the start-up queue are taken out separately in the loop below, so
        // that none of them comes up in the middle of a later row.
        popUps()->removeAllPopUps();
        while (popUps()->shouldRemoveStartUpPopUp()) popUps()->removeStartUpPopUp();
        hud()->removeChildByTag(kPopUpAlert);
        hud()->closeShopIfOpen(true);
        tutorial()->closeNote();
        controller()->removeAttributeWindow(true);
        wait(1);
    }
    static PLTutorialManager* tutorial() { return state()->getTutorialManager(); }
    int purchases = 0;
};

}

// Many rows come in pairs on either side of a limit. A button held for 0.3 s makes one step and
// one held for 0.6 s makes many; a popup that came by itself ignores a tap after 0.2 s and obeys
// one after 0.4 s.
TEST_F(TapsTest, WhatIsMeantHappens) {
    const struct { const char* what; std::function<std::string()> play; const char* comes; } TAPS[] = {
        // One tap is one step.
        {"+ in the barn", [&] { return steps(sellFromBarn(), "btnIncreaseCount", "lblQuantity", TAP); }, "one step"},
        {"- in the barn, slowly", [&] { return steps(sellFromBarn(), "btnDecreaseCount", "lblQuantity", 0.3f); }, "one step"},
        {"- in the barn, held", [&] { return steps(sellFromBarn(), "btnDecreaseCount", "lblQuantity", 0.6f); }, "many"},
        {"- at the stall", [&] { return steps(putOnSale(), "decreaseCountButton", "itemCountLabel", TAP); }, "one step"},
        {"a price at the stall", [&] { return steps(putOnSale(), "decreasePriceButton", "itemPriceLabel", 0.3f); }, "one step"},
        {"a price at the stall, held", [&] { return steps(putOnSale(), "decreasePriceButton", "itemPriceLabel", 0.6f); }, "many"},

        // What opens by itself was not meant, what a tap opened is.
        {"an offer", [&] { return offer(), answer(0.15f, "buyNowLbl"); }, "stays"},
        {"an offer, read", [&] { return offer(), answer(0.4f, "buyNowLbl"); }, "buys"},
        {"a level", [&] { return popUps()->open(PLLevelUpPopUp::getInstance(15, 14), kPopUpLevelUp), answer(0.2f, "crossMenu"); }, "stays"},
        {"an alert", [&] { return PLAlertLayer::getInstance("A", "B", nullptr)->show(), answer(0.2f, "closeButton_"); }, "stays"},
        {"an alert, read", [&] { return PLAlertLayer::getInstance("A", "B", nullptr)->show(), answer(0.4f, "closeButton_"); }, "closes"},
        {"a note", [&] { return tutorial()->playTutorial(kStepShop), answer(0.2f, "desclbl_"); }, "stays"},
        {"a note, read", [&] { return tutorial()->playTutorial(kStepShop), answer(0.4f, "desclbl_"); }, "closes"},
        {"the peddler", [&] { return popUps()->open(PLPeddlerPopUp::getInstance(), kPopUpNoTag), answer(0.2f, "dialoglbl_"); }, "stays"},
        {"the next greeting", [&] { return greetTwice(), answer(0.1f, "awardsMenu_"); }, "stays"},
        {"the next greeting, read", [&] { return greetTwice(), answer(0.4f, "awardsMenu_"); }, "closes"},
        {"the stall", [&] { return lookAt(STALL), answerToTap(pointOf(STALL), "crossButtonMenu_"); }, "closes"},
        {"the stall at the end of a journey", [&] {
            // The effect opens the stall without a finger on it. That is why the closing tap is
            // ignored here, although it is obeyed in the row where a tap opened the stall.
            viewAt(STALL)->applyBubbleEffect();
            wait(0.25f);
            return answer(0.1f, "crossButtonMenu_");
        }, "stays"},
        {"the stall twice", [&] { return lookAt(STALL), answerToTap(pointOf(STALL), nullptr); }, "stays"},
        {"the event", [&] {
            lookAt({36, 16});
            return answerToTap(middle(memberOf(controller()->getEventBoard(), "eventBoardMenuItem_")), "closeButton_");
        }, "closes"},

        // The same again for gems, each time
        {"five tickets", [&] { return buyTickets(5, 0.35f); }, "5"},
        {"a ticket, by a finger that taps twice", [&] { return buyTickets(2, 0.15f); }, "1"},

        {"a seed on a field that was just cut", [&] { return sowAfterHarvest(); }, "sown"},

        // Lists
        {"a place of the stall, by a thumb that rolls", [&] {
            // The reference keeps the board comparable after the tap, whatever has become of it.
            const Ref<Node> board = show(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0));
            tapFor(TAP, middle(memberOf(board, "CreateNewSaleLabel_")), {10, 0});
            // If the board is still the last child of the control layer, the rolling tap was taken
            // for scrolling and nothing came up over it.
            return hud()->getChildren().back() == board ? "lost" : "opens";
        }, "opens"},

        {"a picture of the shop, pulled out by the finger that stopped the list", [&] { return pullFromShop(); }, "carried"},

        // The map moves on.
        {"the bakery, while the map flies", [&] { return catchBakery(0.05f); }, "nothing"},
        {"the bakery, while the map creeps", [&] { return catchBakery(0.6f); }, "the bakery"},
        {"the event, while the map flies", [&] { return catchEvent(0.05f); }, "nothing"},
        {"the event, while the map creeps", [&] { return catchEvent(0.6f); }, "the event"},
        {"the bakery twice", [&] { return tapBakeryTwice(0.08f); }, "the bakery"},
        {"the bakery, and then what came there", [&] { return tapBakeryTwice(1); }, "the orders"},
    };
    // Each play leaves its popups behind, so closeAll() has to run whatever the comparison says.
    // EXPECT_EQ lets the loop go on after a mismatch, where an ASSERT would skip the clearing and
    // the rows left.
    for (const auto& [what, play, comes] : TAPS) {
        EXPECT_EQ(play(), comes) << what;
        closeAll();
    }
}

// The event's tent is built anew, or a visitor comes, while a panel lies over the place: he stands behind it.
TEST_F(TapsTest, AnOpenPanelComesBeforeWhoComesOntoTheMapLater) {
    const auto tent = [] { return middle(memberOf(controller()->getEventBoard(), "eventBoardMenuItem_")); };
    // Moves the map by the way the tent still has to go: with the tent at (300, 200), the place
    // (60, 250) shifts the map by (-240, 50). The frame afterwards lets the move take effect
    // before a tap.
    const auto putTentAt = [&](Point place) { map()->setPosition(map()->getPosition() + (place - tent())), frames(1); };
    // The last value of a row is a point that its open panel covers; the tent is moved there
    // before the panel opens.
    const struct { const char* what; std::function<void()> open; std::function<Node*()> panel; Point under; } PANELS[] = {
        {"the shop", [] { hud()->shopClicked(); }, [] { return hud()->getChildByTag(kPopUpBuildShop); }, {60, 250}},
        {"the friends", [] { hud()->socialClicked(); }, [] { return findMember(hud(), "socialBackground"); }, {480, 100}},
    };
    for (const auto& [what, open, panel, under] : PANELS) {
        SCOPED_TRACE(what);
        lookAt({36, 16});
        putTentAt(under);
        open();
        wait(1);
        // Both references are needed, since the board is taken out of its parent and must survive
        // until it is put back.
        const Ref<Node> board = controller()->getEventBoard(), parent = board->getParent();
        board->removeFromParent(false);
        // The z order stays the same, but the board has now been added later than the panel was
        // opened. A tap on it must still go to the panel.
        parent->addChild(board, board->getZOrder());
        tapFor(TAP, tent());
        wait(1);
        EXPECT_FALSE(cover());
        EXPECT_TRUE(panel());
        // The same tent is now moved to where neither panel reaches, which shows that the tap
        // before was stopped by the panel and not by the tent being built anew.
        putTentAt({820, 420});
        tapFor(TAP, tent());
        wait(1);
        EXPECT_TRUE(cover()) << "a finger beside the panel means the tent";
        EXPECT_FALSE(panel());
        closeAll();
    }
}
