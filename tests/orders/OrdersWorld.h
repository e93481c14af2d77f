// A farm whose order board holds two orders that the tests know: wheat, which is there, and bread, which is not.
#pragma once

#include "storage/StorageWorld.h"

#include "PLDeltaManager.h"
#include "PLOrderItemModel.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"

// Starts each test with a player of level 2, coins, six wheat and no bread, enough of the one for
// its order and nothing of the other. The board is parsed from JSON and put into the game's data
// by the change hook, while level, purse and goods are set after StorageWorld is constructed. The
// static helpers reach the manager, the truck and the popup of that farm.
class OrdersWorld : public StorageWorld {
protected:
    static constexpr const char* ORDERS = R"([
        {"cid":"1","meta_id":"2_7_1","time":0,"coins":40,"xp":5,"speedup_cost":0,"position":1,"order_name":"a","order_items":[{"meta_id":"3_2_1","count":2}]},
        {"cid":"2","meta_id":"2_7_2","time":0,"coins":30,"xp":4,"speedup_cost":0,"position":2,"order_name":"b","order_items":[{"meta_id":"3_1_1","count":3}]}])";

    explicit OrdersWorld(bool window = false)
        : StorageWorld(
              {.change = [](WTMap& data) { data.setKeyValue("orders", Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(ORDERS))); },
                  .window = window}) {
        player()->setLevel(2);
        purse(100, 50);
        holdOnly(WHEAT, 6);
        holdOnly(BREAD, 0);
    }

    static PLOrdersManager* orders() { return state()->getOrdersManager(); }
    static PLOrderTruck* truck() { return PLOrderTruck::sharedInstance(); }
    static PLOrdersPopup* open() { return popUp<PLOrdersPopup>(kPopUpOrders); }
    // Takes out all there is before adding, so the result is exactly count whatever was held; zero
    // just empties it.
    static void holdOnly(const char* key, int count) {
        goods()->consumeItemForKey(key, goods()->getCountForKey(key), {0, 0});
        if (count > 0) goods()->addItem(key, count);
    }
    // Opens the board at an order.
    void choose(int page) {
        if (!open()) popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        frames(12);
        ASSERT_TRUE(open());
        open()->refreshViews(page);
    }
    // The eight legs add up to 25.2.
    static constexpr float TRIP = 0.75f + 2.25f + 0.6f + 8.25f + 2.25f + 8.25f + 0.6f + 2.25f;
};
