// A person needs 0.3 s from seeing to touching. What a popup takes, throws away or leaves is safe from fingers that came down
// earlier, wherever they do, and hears all others.
#include "farm/FieldsWorld.h"

#include "PLBarnManager.h"
#include "PLDeleteObjectConfirm.h"
#include "PLDeltaManager.h"
#include "PLGiftConfirmationPopUp.h"
#include "PLGiftPaperLayer.h"
#include "PLInAppPopUp.h"
#include "PLMoleMinePopUp.h"
#include "PLMysteryBoxModel.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLPeddlerPopUp.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPopUpManager.h"
#include "PLRateUsPopUp.h"
#include "PLResourceChecker.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLShopSlotModel.h"
#include "PLStorageController.h"
#include "PLStoragePopUp.h"
#include "PLStorageUpgradePopUp.h"
#include "PLTicketsPopUp.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLVGGiftCatalogItem.h"
#include "WTInAppCWrapper.h"
#include "engine/Menu.h"
#include "engine/TextureCache.h"

#include <map>

namespace {

class SeenTest : public FieldsWorld {
protected:
    static constexpr const char* BREAD = "3_1_1";
    static constexpr int PLACE = 1;

    SeenTest() : FieldsWorld({.game = sourceFolder() + "/build/deployment/farms/level14.json"}) {
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments&) {
            ++left;
            return Java::Value();
        });
        for (const char* key : {BREAD, WHEAT}) PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, 12);
        player()->setBucks(500);
        // A finger in the corner opens whatever is to be tried.
        const auto corner = makeRef<Menu>();
        MenuItem* item = MenuItem::create({8, 8}, {corner, "open", [this](Object*, unsigned) { opens(); }});
        item->setPosition({4, 4});
        corner->addChild(item);
        corner->setTouchPriority(-1000);
        Director::shared()->getRunningScene()->addChild(corner, 100000);
        pass(2);
    }

    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static void show(PLBasePopUp* popUp) { popUps()->open(popUp, kPopUpNoTag); }
    static PLBasePopUp* top() {
        const std::vector<Ref<Node>> children = PLControlLayer::sharedControlLayer(true)->getChildren();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (auto* popUp = dynamic_cast<PLBasePopUp*>(child->get())) return popUp;
        return nullptr;
    }
    static void finger(TouchPhase phase, Point at) {
        Director::shared()->touches()->inject(phase, 0, at.x, at.y);
        Director::shared()->stepWithoutDrawing(0);
    }
    static void closeAll() {
        Director::shared()->touches()->cancelAll();
        popUps()->removeAllPopUps();
        while (popUps()->shouldRemoveStartUpPopUp()) popUps()->removeStartUpPopUp();
        pass(1);
    }
    // So long after the first frame that shows it
    PLBasePopUp* open(const std::function<void()>& what, float later) {
        closeAll();
        opens = what;
        finger(TouchPhase::Began, {4, 4});
        finger(TouchPhase::Ended, {4, 4});
        pass(later, later / 5);
        return top();
    }

    // All that the player can lose
    std::map<std::string, int> belongings() const {
        std::map<std::string, int> all{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"cards", player()->getVouchers()},
            {"still here", -left}, {"at home", state()->getGameMode() == kModeOwnFarm}};
        for (const char* store : {"3_1_", "3_2_", "3_3_", "3_4_"})
            for (int i = 1; i <= 40; ++i) all["goods"] += std::max(0, held((store + std::to_string(i)).c_str()));
        for (const auto& [key, order] : *state()->getOrdersManager()->getOrdersMap())
            all["orders"] += !static_cast<const PLOrdersModel*>(order.get())->getIsOrderDeleted();
        const PLShopSlotModel* sale = state()->getRoadsideShopMananger()->getSlotAtIndex(PLACE);
        all["sales"] = sale && sale->isOnSale();             // also with a free advertisement
        all["boxes"] = -lostBoxes;
        return all;
    }

    static void collect(Node* node, std::vector<MenuItem*>& items) {
        if (!node->isVisible()) return;
        if (auto* item = dynamic_cast<MenuItem*>(node); item && item->isEnabled()) items.push_back(item);
        for (const Ref<Node>& child : node->getChildren()) collect(child, items);
    }
    static Point middle(const Node* node) {
        return node->nodeToWorld().apply(Point{node->getContentSize().width, node->getContentSize().height} * 0.5f);
    }
    static std::vector<Point> places(PLBasePopUp* popUp) {
        std::vector<Point> all;
        std::vector<MenuItem*> items;
        collect(popUp, items);
        for (const MenuItem* item : items) all.push_back(middle(item));
        for (float x = 80; x < 960; x += 80) for (float y = 80; y < 640; y += 80) all.push_back({x, y});
        return all;
    }

    std::function<void()> opens;
    int left = 0, lostBoxes = 0;
};

}

TEST_F(SeenTest, WhatJustOpenedTakesNothing) {
    const auto stall = [] { return PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0); };
    PLRoadSideShopManager* sales = state()->getRoadsideShopMananger();
    sales->updateSlotAtIndex(PLACE, makeRef<PLShopSlotModel>("2", BREAD, PLACE, 3, 30, kShopSlotOnSale, START, ""));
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
    };
    for (const auto& [what, opener, costly] : POPUPS) {
        for (const float later : {0.05f, 0.15f, 0.25f}) {
            SCOPED_TRACE(::testing::Message() << what << " after " << later << " s");
            PLBasePopUp* shown = open(opener, later);
            ASSERT_TRUE(shown);
            const auto before = belongings();
            for (const Point at : places(shown)) {
                finger(TouchPhase::Began, at);
                finger(TouchPhase::Ended, at);
                for (const auto& [name, count] : belongings())
                    ASSERT_GE(count, before.at(name)) << name << ", by a tap at " << at.x << ", " << at.y;
                if (top() != shown) shown = open(opener, later);          // a cross, or a page
            }
        }
        SCOPED_TRACE(what);
        int heard = 0;
        for (const float later : {0.25f, 0.35f}) {
            std::vector<MenuItem*> items;
            PLBasePopUp* shown = open(opener, later);
            collect(shown, items);
            for (MenuItem* item : items) {
                if (item->getCare() != Care::Deliberate || !item->isTouchable(middle(item))) continue;
                finger(TouchPhase::Began, middle(item));
                EXPECT_EQ(item->isPressed(), later > 0.3f) << item->getMemberName();
                heard += item->isPressed();
                Director::shared()->touches()->cancelAll();
            }
        }
        EXPECT_GE(heard, costly);
    }
    closeAll();
}
