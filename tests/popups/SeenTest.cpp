// A person needs 0.3 s from seeing to touching. What a popup takes, throws away or leaves is safe from fingers that came down
// earlier, wherever they do, and hears all others.
#include "farm/FieldsWorld.h"

#include "PLBarnManager.h"
#include "PLDailyLoginSpin.h"
#include "PLDeleteObjectConfirm.h"
#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGiftConfirmationPopUp.h"
#include "PLGiftManager.h"
#include "PLGiftPaperLayer.h"
#include "PLInAppPopUp.h"
#include "PLLeaderBoardPopUp.h"
#include "PLMoleMinePopUp.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxModel.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLNewsPaperLayer.h"
#include "PLNpcVisitorManager.h"
#include "PLNpcVisitorModel.h"
#include "PLNpcVisitorUI.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLPeddlerPopUp.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPopUpManager.h"
#include "PLRateUsPopUp.h"
#include "PLRecoverGamePopUp.h"
#include "PLResourceChecker.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSettingLayer.h"
#include "PLShopSlotModel.h"
#include "PLStorageController.h"
#include "PLStoragePopUp.h"
#include "PLStorageUpgradePopUp.h"
#include "PLTicketsPopUp.h"
#include "PLTrainCastConfirmPopUp.h"
#include "PLTrainNextOrdersPopUp.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLUseLastCrop.h"
#include "PLVGGiftCatalogItem.h"
#include "WTInAppCWrapper.h"
#include "engine/Frames.h"
#include "engine/Menu.h"
#include "engine/TextureCache.h"

#include <map>

namespace {

// Checks that a popup ignores fingers that come too soon after it appears and hears those that
// come later. The constructor gives the player things to lose and puts a menu item into the
// corner, which calls whatever opens holds. open() clears the screen, taps that corner and waits,
// so each popup is opened by a finger, as in play. The test then taps all over it and compares
// belongings() before and after. A second round presses the deliberate items just before and just
// after 0.3 s.
class SeenTest : public FieldsWorld {
protected:
    static constexpr const char* BREAD = "3_1_1";
    // The stall's slot with the sale that belongings() watches; the slot after it serves for
    // putting something new on sale.
    static constexpr int PLACE = 1;

    SeenTest() : FieldsWorld({.change = [](WTMap& data) {
        const auto visitor = makeRef<WTMap>();
        visitor->setString("cid", "1");
        visitor->setString("meta_id", "2_8_1");
        visitor->setString("item_meta_id", BREAD);
        visitor->setInt("coins", 100);
        visitor->setInt("quantity", 2);
        // The player gets 12 of the bread and the visitor wants 2, so a tap that came through
        // could really close the deal.
        visitor->setInt("status", kVisitorOrderFillable);
        visitor->setLong("arrival_time", START - 600);
        visitor->setInt("pos_x", 18);
        visitor->setInt("pos_y", 16);
        const auto visitors = makeRef<WTArray>();
        visitors->addValue(visitor);
        data.set("npc_visitors", visitors);
    }, .game = sourceFolder() + "/build/deployment/farms/level14.json"}) {
        // Stands in for the platform's purchase and counts it. belongings() holds the count
        // negated, so a purchase shows up as a loss.
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments&) {
            ++left;
            return Java::Value();
        });
        for (const char* key : {BREAD, WHEAT}) PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, 12);
        // Enough gems to pay with, since a price that cannot be paid would hide a tap that got
        // through.
        player()->setBucks(500);
        // A finger in the corner opens whatever is to be tried.
        const auto corner = makeRef<Menu>();
        // The callback reads opens at the moment of the tap, so open() can exchange it without
        // building a new item.
        MenuItem* item = MenuItem::create({8, 8}, {corner, "open", [this](Object*, unsigned) { opens(); }});
        item->setPosition({4, 4});
        corner->addChild(item);
        corner->setTouchPriority(-1000);
        Director::shared()->getRunningScene()->addChild(corner, 100000);
        pass(2);
    }

    static PLMysteryBoxManager* boxes() { return state()->getMysteryBoxManager(); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static void show(PLBasePopUp* popUp) { popUps()->open(popUp, kPopUpNoTag); }
    // The popup on top, or else an object's window
    static Node* top() {
        // Goes through the children from the last to the first, so of several popups the one added
        // last is found.
        const std::vector<Ref<Node>> children = PLControlLayer::sharedControlLayer(true)->getChildren();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (auto* popUp = dynamic_cast<PLBasePopUp*>(child->get())) return popUp;
        return window();
    }
    static void finger(TouchPhase phase, Point at) {
        Director::shared()->touches()->inject(phase, 0, at.x, at.y);
        // A step of no length handles the touch while the clock stands still, so a tap uses up
        // nothing of the waiting time.
        Director::shared()->stepWithoutDrawing(0);
    }
    static void closeAll() {
        // Touches go first, so no finger is still down on a popup that is being removed. The
        // second at the end leaves time for whatever closes slowly.
        Director::shared()->touches()->cancelAll();
        popUps()->removeAllPopUps();
        while (popUps()->shouldRemoveStartUpPopUp()) popUps()->removeStartUpPopUp();
        controller()->removeAttributeWindow(true);
        pass(1);
    }
    // So long after the first frame that shows it
    Node* open(const std::function<void()>& what, float later) {
        closeAll();
        // Set before the finger comes down, because the corner calls what stands here at that
        // moment.
        opens = what;
        finger(TouchPhase::Began, {4, 4});
        finger(TouchPhase::Ended, {4, 4});
        // Gives it up to 50 rounds of 0.02 s, one second together. If nothing has come by then,
        // top() returns null below and the caller has to notice.
        for (int i = 0; i < 50 && !top(); ++i) pass(0.02f, 0.02f);          // a building bounces first
        pass(later, later / 5);
        return top();
    }

    // All that the player can lose
    std::map<std::string, int> belongings() const {
        // Each number is built to fall when something is lost, so one comparison serves them all.
        // A first purchase turns "still here" from 0 into -1, and leaving the own farm turns "at
        // home" from 1 into 0.
        std::map<std::string, int> all{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"cards", player()->getVouchers()},
            {"still here", -left}, {"at home", state()->getGameMode() == kModeOwnFarm}};
        // Adds up the goods with the numbers 1 to 40 under four prefixes; a negative answer from
        // held() counts as none.
        for (const char* store : {"3_1_", "3_2_", "3_3_", "3_4_"})
            for (int i = 1; i <= 40; ++i) all["goods"] += std::max(0, held((store + std::to_string(i)).c_str()));
        // A deleted order can still be in the map with its mark set, so the size of the map would
        // not show the loss.
        for (const auto& [key, order] : *state()->getOrdersManager()->getOrdersMap())
            all["orders"] += !static_cast<const PLOrdersModel*>(order.get())->getIsOrderDeleted();
        // A slot that does not exist counts as no sale.
        const PLShopSlotModel* sale = state()->getRoadsideShopMananger()->getSlotAtIndex(PLACE);
        all["sales"] = sale && sale->isOnSale();             // also with a free advertisement
        // A later spawn time gives a smaller number: START gives 0, and 100 later gives -100.
        all["boxes"] = static_cast<int>(START - boxes()->getModel()->getSpawnTime());         // a lost one comes again, but later
        // Counts the visitor from the constructor by its key, so others who come or go make no
        // difference.
        const WTArray* visitors = state()->getNPCVisitorManager()->getNPCVisitors();
        for (std::size_t i = 0; i < visitors->count(); ++i)
            all["visitors"] += visitors->getValueAtIndex<PLNpcVisitorModel>(i)->getStoreKey() == "2_8_1";
        return all;
    }

    // A hidden node takes its whole branch out of the list. A disabled item is left out itself,
    // but its children are still looked at.
    static void collect(Node* node, std::vector<MenuItem*>& items) {
        if (!node->isVisible()) return;
        if (auto* item = dynamic_cast<MenuItem*>(node); item && item->isEnabled()) items.push_back(item);
        for (const Ref<Node>& child : node->getChildren()) collect(child, items);
    }
    static Point middle(const Node* node) {
        return node->nodeToWorld().apply(Point{node->getContentSize().width, node->getContentSize().height} * 0.5f);
    }
    // The middle of each enabled item, and for a popup also a grid of 11 x 7 points: x from 80 to
    // 880 and y from 80 to 560. The grid catches what reacts to touches without being a menu item.
    static std::vector<Point> places(Node* shown) {
        std::vector<Point> all;
        std::vector<MenuItem*> items;
        collect(shown, items);
        for (const MenuItem* item : items) all.push_back(middle(item));
        if (shown == window()) return all;            // the farm lies around it
        for (float x = 80; x < 960; x += 80) for (float y = 80; y < 640; y += 80) all.push_back({x, y});
        return all;
    }

    // Throws instead of returning null, as the caller uses the result at once.
    static PLNpcVisitorUI* visitor() {
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* found = dynamic_cast<PLNpcVisitorUI*>(child.get())) return found;
        throw std::runtime_error("no visitor is here");
    }

    std::function<void()> opens;
    int left = 0;
};

}

// Each entry of the table goes through three checks: early taps at many points must cost nothing,
// deliberate items must hear a finger after 0.3 s but not before, and for three more seconds no
// deliberate item may become new again.
TEST_F(SeenTest, WhatJustOpenedTakesNothing) {
    const auto stall = [] { return PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0); };
    PLRoadSideShopManager* sales = state()->getRoadsideShopMananger();
    // Without something on sale there would be nothing to lose in that slot, and the popup about a
    // sale would have no subject.
    sales->updateSlotAtIndex(PLACE, makeRef<PLShopSlotModel>("2", BREAD, PLACE, 3, 30, kShopSlotOnSale, START, ""));
    // The point to tap lies one cell back from the maker's own location on both axes.
    const GridPoint front = state()->getFarmManager()->getMakerForKey("1_6_1")->getObjectLocation(), bakery{front.x - 1, front.y - 1};
    const auto tapBakery = [=] { controller()->singleTouchEventAtModelPoint(bakery, pointOf(bakery)); };
    lookAt(bakery);
    for (int i = 0; i < 4; ++i) open(tapBakery, 0);                // what is ready goes into the barn
    // Kept for the whole test, since the opener of the gift takes the first entry again each time
    // it runs.
    const Ref<WTArray> gifts = Ref<WTArray>::adopt(state()->getGiftManager()->getAvailableGiftsR());
    // costly is the least number of deliberate items that must hear a late finger. With 0 the
    // popup need not have any.
    const struct { const char* what; std::function<void()> open; int costly;
    } POPUPS[] = {
        {"the barn", [] { show(PLStoragePopUp::getInstance(kStorageBarn, false)); }, 0},
        {"a larger barn",
            [] {
                PLStorageUpgradePopUp::openForStorage(
                    PLStorageController::sharedPLStorageController(true)->getStorageUIObject(kStorageBarn));
            },
            1},
        {"the orders", [] { show(PLOrdersPopup::getInstance()); }, 1},
        {"gems for money", [] { show(PLInAppPopUp::getInstance(kPremiumGems)); }, 0},
        {"gems for coins", [] { PLResourceChecker(nullptr).canPurchaseItemWithPrice(player()->getCoins() + 9, kPremiumCoins, true, true); },
            1},
        {"tickets", [] { show(PLTicketsPopUp::getInstance()); }, 1},
        {"what is thrown away", [] { show(PLDeleteObjectConfirm::getInstance(TextureCache::add(PLUtil::getThumnailImagePath("1_5_1")))); },
            1},
        {"the stall", [=] { show(stall()); }, 0},
        {"a sale",
            [=] {
                // The stall goes up first and is handed to the question about the sale, which then
                // lies on top, where top() finds it.
                PLRoadSideShopLayer* board = stall();
                show(board);
                show(PLRssItemDeleteLayer::getInstance(state()->getRoadsideShopMananger()->getSlotAtIndex(PLACE), board));
            },
            1},
        {"the peddler", [] { show(PLPeddlerPopUp::getInstance()); }, 1},
        {"the gifts", [] { show(PLGiftPaperLayer::getInstance()); }, 0},
        {"the mine", [] { show(PLMoleMinePopUp::getInstance()); }, 1},
        {"the train", [] { show(PLTrainOrdersPopUp::getInstance()); }, 0},
        {"a rating", [] { show(PLRateUsPopUp::getInstance()); }, 1},
        {"a box", [] { show(PLMysteryBoxUnlockPopUP::getInstance(boxes()->getModel())); }, 2},
        {"a box that a film paid for", [] { show(PLMysteryBoxOpenConfirmationPopUp::getInstance(boxes()->getModel(), nullptr)); }, 1},
        {"a visitor", [] { visitor()->showAnew(); }, 2},
        {"the wheel", [] { show(PLDailyLoginSpin::getInstance(nullptr)); }, 1},
        {"a gift",
            [=] {
                PLGiftPaperLayer* book = PLGiftPaperLayer::getInstance();
                show(book);
                show(PLGiftConfirmationPopUp::getInstance(gifts->getValueAtIndex<PLVGGiftCatalogItem>(0), 0, book));
            },
            1},
        {"the newspaper", [] { show(PLNewsPaperLayer::getInstance()); }, 0},
        {"what is put on sale",
            [=] {
                PLRoadSideShopLayer* board = stall();
                show(board);
                show(PLRoadSideItemSelectionPanel::getInstance(board, PLACE + 1));
            },
            0},
        {"the peddler's order", [] { show(PLPeddlerSpecialOrderPopUp::getInstance()); }, 0},
        {"the last wheat", [] { show(PLUseLastCrop::getInstance(makeRef<WTArray>(), nullptr, nullptr, "")); }, 1},
        {"another farm", [] { show(PLRecoverGamePopUp::getInstance(false)); }, 0},
        {"the settings", [] { show(PLSettingLayer::getInstance()); }, 0},
        {"the ranks", [] { show(PLLeaderBoardPopUp::getInstance()); }, 0},
        {"the next train", [] { show(PLTrainNextOrdersPopUp::getInstance()); }, 0},
        {"a train that is sent away", [] { show(PLTrainCastConfirmPopUp::getInstance()); }, 1},
        {"the bakery", tapBakery, 1},
    };
    for (const auto& [what, opener, costly] : POPUPS) {
        for (const float later : {0.05f, 0.15f, 0.25f}) {
            SCOPED_TRACE(::testing::Message() << what << " after " << later << " s");
            Node* shown = open(opener, later);
            ASSERT_TRUE(shown);
            // Taken once the popup is open, so what the opening itself changes does not count as a
            // loss.
            const auto before = belongings();
            // The points are worked out once and are plain coordinates, so they stay usable when
            // the popup is opened anew and its nodes are others.
            for (const Point at : places(shown)) {
                // Neither phase lets time pass, so the popup is no older at the last point than at
                // the first.
                finger(TouchPhase::Began, at);
                finger(TouchPhase::Ended, at);
                for (const auto& [name, count] : belongings())
                    ASSERT_GE(count, before.at(name)) << name << ", by a tap at " << at.x << ", " << at.y;
                // Opened again with the same delay, so the next finger is as early as this one
                // was.
                if (top() != shown) shown = open(opener, later);          // a cross, or a page
            }
        }
        SCOPED_TRACE(what);
        int heard = 0;
        // One moment on each side of 0.3 s: the same item has to ignore the first finger and take
        // the second.
        for (const float later : {0.25f, 0.35f}) {
            std::vector<MenuItem*> items;
            Node* shown = open(opener, later);
            collect(shown, items);
            for (MenuItem* item : items) {
                if (item->getCare() != Care::Deliberate || !item->isTouchable(middle(item))) continue;
                // The finger comes down but is cancelled instead of lifted, so the item is not
                // activated and the popup stays for the next one.
                finger(TouchPhase::Began, middle(item));
                EXPECT_EQ(item->isPressed(), later > 0.3f) << item->getMemberName();
                heard += item->isPressed();
                Director::shared()->touches()->cancelAll();
            }
        }
        // Without this a popup whose items had lost their mark as deliberate would pass with
        // nothing checked.
        EXPECT_GE(heard, costly);
        // It stays so, whatever ticks in it.
        for (int i = 0; i < 60; ++i) {
            pass(0.05f, 0.05f);
            std::vector<MenuItem*> items;
            if (Node* shown = top()) collect(shown, items);
            // A page that rebuilds its buttons on a timer would start their waiting time afresh
            // with each tick, and they might not answer at all. The items are collected anew in
            // each round to catch such replacements.
            for (const MenuItem* item : items)
                ASSERT_TRUE(item->getCare() != Care::Deliberate || item->wasShownIn(Frames::answerable()))
                    << item->getMemberName() << " is new again after " << i * 0.05f << " s";
        }
    }
    closeAll();
}
