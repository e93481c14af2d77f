// What an event, an award, a code or a like pays, with a kill, the background, a restart or the back key right behind it:
// the payment and the note that it was made are kept together.
#include "loading/SeamsWorld.h"

#include "OperationStatusDelegate.h"
#include "PLCentralStorageWrapper.h"
#include "PLEventLayer.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLEventModel.h"
#include "PLNewsPanelManager.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLRewardsManager.h"
#include "PLRewardsModel.h"
#include "PLUserState.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

namespace {

// Puts a saved farm and a configuration with a running event on disk, then makes one payment at a
// time with an interruption right behind it. The constructor has to write both files before the
// game reads them. prepare() waits for the start, clears the popups and lays in what the payments
// need; after that one of the actions pays. books() sets money and goods beside the marks that say
// a payment was made, so that one kept without the other shows in the figures.
constexpr const char* BREAD = "3_1_1";
// Asks for two of BREAD, which is the number that prepare() adds to the stock.
constexpr const char* ORDER =
    R"([{"cid":"1","meta_id":"2_7_1","time":0,"coins":40,"xp":5,"speedup_cost":0,"position":1,"order_name":"a","order_items":[{"meta_id":"3_1_1","count":2}]}])";
constexpr const char* CODES = R"([{"code":"ABC123","des":{"des_en":"A gift"},"2_1_1":10}])";
// The timestamp is the one with which books() tells whether the award was taken, so both have to
// change together.
constexpr const char* AWARDS =
    R"([{"award_type":1,"sender_id":"1","timestamp":"1800000000","award_items":[{"item_key":"2_2_1","quantity":300}]}])";

// It is its own delegate because redeem() has to hand one over. The two answers stay empty, since
// the result is read from the books.
struct EventSeamsTest : SeamsWorld, OperationStatusDelegate {
    EventSeamsTest() : SeamsWorld("level10") {
        const auto read = [](const std::string& file) {
            return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
        };
        const Ref<WTMap> game = read(document("SampleGameState.json"));
        game->getValueForKey<WTMap>("data")->set("orders", list(ORDER));
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(game), document("SampleGameState.json"));
        const Ref<WTMap> event = read(source() + "/build/deployment/events.json")->getValueForKey<WTMap>("orders");
        event->setString("event_id", "12");
        // The days count from LEFT: the start is 86,400 s before it and the end 345,600 s after
        // it, so the event is running at that moment.
        for (const auto& [key, day] : {std::pair{"announcement_start_time", -2}, {"start_ts", -1}, {"end_ts", 4},
                 {"rank_calculation_end_ts", 5}, {"rank_display_end_ts", 6}})
            event->setLong(key, static_cast<std::int64_t>(LEFT) + day * 86400);
        std::string config = Files::read("gameConfig.json").value_or(""), section = "\"EventConfig\":";
        section += WTJsonUtil::getStringFromMap(event);
        section += ',';
        // The section goes in as text in front of an existing key, and the comma added behind it
        // keeps the JSON valid. The key must be there, as insert() throws when find() has found
        // nothing.
        config.insert(config.find("\"GlobalConfig\""), section);
        WTFileUtil::writeStringToFile(config, document("gameConfig.json"));
    }

    static Ref<WTArray> list(const char* text) { return Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(text)); }
    static PLEventManagerBase* event() { return PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager(); }
    static PLNewsPanelManager* panel() { return state()->getNewsPanelmanager(); }
    void onOperationSuccessfull(const std::string&) override {}
    void onOperationFailed(const std::string&) override {}

    // The greeting, which lets him look at his farm first, is read; the fan page was opened before.
    static void prepare() {
        pass(4);
        ASSERT_TRUE(event() && event()->getEventModel());
        popUps()->removeAllPopUps();
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(BREAD, 2);
        panel()->setLikeStatus(2);
    }
    static void ship() {
        popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        pass(0.4f);
        auto* board = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLOrdersPopup>(kPopUpOrders);
        ASSERT_TRUE(board);
        board->refreshViews(1);
        board->shipButtonPressed();
    }
    // The success callback is called directly, so nothing is posted to a wall.
    static void share() {
        PLEventLayer* layer = PLEventLayer::getInstance(event());
        popUps()->addAndShowPopUp(layer);
        layer->onSocialPostOnWallSuccess();
        frame();
    }
    static void accept() {
        PLRewardsManager* rewards = state()->getRewardsManager();
        rewards->populate(list(AWARDS));
        // The reference keeps the model alive while the manager awards it and may drop it from its
        // own list.
        rewards->awardRewardsToUserForModel(Ref<PLRewardsModel>(rewards->getRewardsModelToAward()), {}, {});
    }
    void redeem() {
        panel()->populateUserRewardsData(list(CODES));
        panel()->checkAndRewardUserWithCode(this, "ABC123");
    }

    Books books() const override {
        const PLOrdersTruckModel* load = state()->getOrdersManager()->getTruckOrder();
        // Without an event there is no record, and its figures become -1, which cannot be mistaken
        // for 0 points or 0 orders.
        const PLEventModel* record = event() ? event()->getEventModel() : nullptr;
        // Coins still on the truck count as the player's. With 100 coins and a load of 40 the sum
        // is 140 both before and after the truck is emptied, so an interruption between the two is
        // no difference.
        return {{"coins", player()->getCoins() + (load ? load->getCoins() : 0)}, {"gems", player()->getBucks()},
                {"bread", PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(BREAD)},
                {"event points", record ? static_cast<int>(record->getEventPoints()) : -1},
                {"orders counted", record ? record->getEventActionsCount() : -1}, {"shared", record ? record->getEventRewardStatus() : -1},
                {"award taken", state()->getUserStats()->getLastRewardsTimeStamp() == "1800000000"},
                {"code used", state()->getUserStats()->isRewardedAlready("ABC123")},
                {"liked", panel()->getLikeStatus()}};
    }
};

}

TEST_F(EventSeamsTest, PaidAndNotedTogether) {
    // Each payment has prepare() run for it, so that the bread, the like's status and an empty
    // screen are there whichever row is played.
    playAll({{"an order is shipped in its week", ship, true, prepare},
             {"the event was shared", share, true, prepare},
             {"an award is accepted", accept, true, prepare},
             {"a code is redeemed", [this] { redeem(); }, true, prepare},
             {"a like is thanked for", [] { panel()->cellClickCallBack(3); }, true, prepare}}, interruptions());
}
