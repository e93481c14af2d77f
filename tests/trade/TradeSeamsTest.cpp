// Each trade with the truck, the peddler and a visitor, broken off at each step: refused, closed, by the back key, the
// background, a restart or a kill. Goods and money change hands together or not at all.
#include "loading/SeamsWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLNpcVisitorManager.h"
#include "PLNpcVisitorUI.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerPopUp.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPeddlerUI.h"
#include "PLUtil.h"
#include "PLVisitorLayer.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

namespace {

// The three trades differ in their coins: the order pays 40, the visitor 60, and the peddler asks
// 70. A wrong sum therefore points to the trade that was cut in half.
constexpr const char* TRADERS = R"({
    "orders":[{"cid":"1","meta_id":"2_7_1","time":0,"coins":40,"xp":5,"speedup_cost":0,"position":1,"order_name":"a","order_items":[{"meta_id":"3_1_1","count":2}]}],
    "npc_visitors":[{"cid":"1","meta_id":"2_8_1","pos_x":18,"pos_y":16,"item_meta_id":"3_1_1","coins":60,"quantity":3,"status":1,"arrival_time":1799999400}],
    "peddler":{"cid":"1","item_meta_id":"3_1_1","coins":70,"quantity":2,"arrival_time":1799999400,"free_special_order_consumed":1}})";
constexpr const char* BREAD = "3_1_1";

// Puts the three traders into the sample game's file, so that a start from that file finds them
// all. Each scene below then opens one of them through its own popup and leaves the rest alone.
class TradeSeamsTest : public SeamsWorld {
protected:
    TradeSeamsTest() : SeamsWorld("level10") {
        const std::string file = document("SampleGameState.json");
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
        const auto traders = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(TRADERS));
        auto* data = game->getValueForKey<WTMap>("data");
        // Replaces these three entries whole and keeps everything else of the sample, so no other
        // order or visitor from it can get in between.
        for (const char* key : {"orders", "npc_visitors", "peddler"}) data->set(key, traders->getValueForKey(key));
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(game), file);
    }

    static PLCentralStorageWrapper* goods() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    // Sets exact amounts, whatever the sample or an earlier scene left: the barn is emptied of
    // bread first, and adding is skipped for 0.
    static void hold(int bread, int coins) {
        goods()->consumeItemForKey(BREAD, goods()->getCountForKey(BREAD), {});
        if (bread > 0) goods()->addItem(BREAD, bread);
        player()->setCoins(coins);
    }
    // Only for popups that must open. A missing one is recorded as a failure here, and the null
    // that follows does not end the test by itself.
    template <class T> static T* open() {
        pass(0.4f);
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<T*>(child.get())) return popUp;
        ADD_FAILURE() << "the popup did not open";
        return nullptr;
    }
    static PLOrdersPopup* orders() {
        popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        auto* popUp = open<PLOrdersPopup>();
        if (popUp) popUp->refreshViews(1);
        return popUp;
    }
    static PLPeddlerPopUp* peddler() {
        state()->getPeddlerManager()->getPeddler()->handleTouch();
        return open<PLPeddlerPopUp>();
    }
    // Goes by way of the peddler's own popup and stops with a good selected, so that a scene can
    // either leave it there or pay.
    static PLPeddlerSpecialOrderPopUp* catalogue() {
        if (auto* popUp = peddler()) popUp->specialOrderButtonPressed();
        auto* popUp = open<PLPeddlerSpecialOrderPopUp>();
        if (popUp) popUp->setSelectedItemIcon(PLUtil::getThumnailImagePath("3_1_3"), "3_1_3");
        return popUp;
    }
    static PLVisitorLayer* visitor() {
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* view = dynamic_cast<PLNpcVisitorUI*>(child.get())) {
                view->handleTouch();
                return open<PLVisitorLayer>();
            }
        return nullptr;
    }

    // What the truck brings back belongs to the player already.
    Books books() const override {
        // Shipping takes the bread at once, while the coins are still on the truck. Counted
        // without the load, 5 loaves would become 3 for nothing; with it, 500 coins become 540 in
        // the same moment.
        const PLOrdersTruckModel* load = state()->getOrdersManager()->getTruckOrder();
        return {{"coins", player()->getCoins() + (load ? load->getCoins() : 0)}, {"gems", player()->getBucks()},
            {"bread", goods()->getCountForKey(BREAD)},
            {"special order", state()->getPeddlerManager()->getPeddlerModel()->getIsSpecialOrder()}};
    }
};

// Plays each scene with each of the interruptions. The first flag is true where the trade goes
// through: buying bread turns 5 loaves and 500 coins into 7 and 430, the visitor turns them into 2
// and 560. The scenes ending in a further true are those where goods or coins are lacking.
TEST_F(TradeSeamsTest, AllOrNothing) {
    const auto rich = [] { hold(5, 500); };
    const auto withoutBread = [] { hold(0, 500); };
    // Ten coins against a price of 70, with bread enough, so that only the money stands in the
    // way.
    const auto poor = [] { hold(5, 10); };
    playAll({
        {"the orders are open", [] { orders(); }, false, rich},
        {"an order is shipped", [] { orders()->shipButtonPressed(); }, true, rich},
        {"an order lacks goods", [] { orders()->shipButtonPressed(); }, false, withoutBread, true},
        {"the peddler offers bread", [] { peddler(); }, false, rich},
        {"bread is bought", [] { peddler()->buyButtonPressed(); }, true, rich},
        {"coins for the bread are missing", [] { peddler()->buyButtonPressed(); }, false, poor, true},
        {"a special order is chosen", [] { catalogue(); }, false, rich},
        {"a special order is paid", [] { catalogue()->purchaseButtonPressed(); }, true, rich},
        {"a visitor asks", [] { visitor(); }, false, rich},
        {"a visitor is refused", [] { visitor()->noButtonPressed(); }, false, rich},
        {"a visitor gets his bread", [] { visitor()->yesButtonPressed(); }, true, rich},
        {"a visitor's bread is missing", [] { visitor()->yesButtonPressed(); }, false, withoutBread, true},
    }, interruptions());
}

}
