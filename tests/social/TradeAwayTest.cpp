// Something bought at a neighbour's stall, and then whatever can come before the server's answer: the player has the goods
// and has paid, or neither, and no other stall is touched.
#include "VisitWorld.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLConnectionDialog.h"
#include "PLDeltaManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLShopSlotModel.h"
#include "PLUIRoadsideShop.h"
#include "engine/KindOf.h"

namespace {

// Buys two sales at a neighbour's stall and then disturbs the first purchase before it is
// answered. The server here answers nothing by itself: a test finds the purchase among the
// recorded requests and sends a success or a failure for it. Coins, goods and the player's own
// stall are compared right afterwards and once more after a restart, so both the running game and
// the saved one have to agree.
class TradeAwayTest : public VisitWorld {
protected:
    static constexpr const char *BREAD = "3_1_1", *EGGS = "3_4_2";
    static constexpr int COUNT = 5, PRICE = 40 + 20;      // Rose's first sale; with the second one, which waits behind it
    static PLCentralStorageWrapper* storage() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    static int bread() { return storage()->getCountForKey(BREAD); }
    static bool isPurchase(const Server::Request& request) { return request.url.ends_with("/shop/purchase"); }
    std::size_t purchases() const { return static_cast<std::size_t>(std::ranges::count_if(server.requests, isPurchase)); }

    // The purchase on its way is the last one, whatever was asked since.
    void answerPurchase(int code = 0) {
        // Searched from the back. The second sale is requested only after the first is settled, so
        // a second call after a success answers the second sale, while other requests in between
        // are passed over.
        const auto purchase = std::ranges::find_if(server.requests.rbegin(), server.requests.rend(), isPurchase);
        ASSERT_NE(purchase, server.requests.rend());
        const std::string answer = R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{}})";
        // Code 0 means success. In the cases below 1005 stands for a refusal and 3 for no answer.
        // A success needs the digest of exactly the text that is sent.
        if (code) WTNetworkHandler::postFailure(purchase->id, code);
        else WTNetworkHandler::postFetchSuccess(purchase->id, answer, WTServerDigest::getDigest(answer));
        // The answer was only posted to the main thread; it takes effect here, before the caller
        // goes on.
        MainThread::runPosted();
        pass(0.5f);
    }
    // One entry of id and status for each slot, so that two states of a stall can be compared as
    // text.
    static std::string shelf() {
        std::string all;
        for (int i = 0; i < stall()->getAvaliableSlotsCount(); ++i) {
            const PLShopSlotModel* place = stall()->getSlotAtIndex(i);
            all += place->getMetaId() + ' ' + std::to_string(place->getStatus()) + ", ";
        }
        return all;
    }
    // The assertion ends only this helper, and the case that called it goes on.
    void home() {
        visits()->loadHome();
        pass(0.5f);
        answerFarm("{}");
        ASSERT_TRUE(::isAtHome() && isOnFarm()) << "the way home waits for a trade";
    }
};

TEST_F(TradeAwayTest, PaidAndHeldOrNeither) {
    constexpr const char *GONE = "Somebody was faster. This is sold already.", *BACK = "Somebody was faster. You have your coins back.";
    // The flag covers both sales together: both paid for, or neither. The last member is the one
    // message that must be on the screen, and null means that none of them may be.
    struct Case {
        const char* name;
        std::function<void()> happens;
        bool bought;
        const char* told = nullptr;
    };
    // Only a refusal gives the coins back. After no answer nobody can tell whether the server made
    // the trade, so the goods stay paid and held. Where the game is killed after a refusal no
    // message is expected, since the dialog is gone with it.
    const std::vector<Case> cases{
        {"answers", [&] { answerPurchase(); answerPurchase(); }, true},
        {"a refusal", [&] { answerPurchase(1005); }, false, BACK},
        {"no answer twice", [&] { answerPurchase(3); answerPurchase(3); }, true, "Disconnected"},
        {"a kill", [&] { leave(); kill(); }, true},
        {"a restart", [&] { beginRestart(); endRestart(); }, true},
        {"home before the answers", [&] { home(); answerPurchase(); answerPurchase(); }, true},
        {"a refusal on the way home", [&] { visits()->loadHome(); answerPurchase(1005); home(); }, false, BACK},
        {"a refusal on the way home, and he stays", [&] {
            // The farm at home fails to load, and the refusal arrives while he is still on his
            // way. The dialog is then answered so that he remains at the neighbour's.
            visits()->loadHome();
            fail();
            answerPurchase(1005);
            answerDialog(1);
            pass(0.5f);
        }, false, BACK},
        {"home before a refusal", [&] { home(); answerPurchase(1005); }, false, BACK},
        {"home before a refusal in the background", [&] { home(); leave(); answerPurchase(1005); comeBack(); pass(0.5f); }, false, BACK},
        {"home before a refusal and a kill", [&] { home(); answerPurchase(1005); leave(); kill(); }, false},
        {"home, and then no answer", [&] {
            home();
            // However often the answer is missing, the trade must not be undone.
            for (int i = 0; i < 4; ++i) answerPurchase(3);
        }, true},
        {"home, and a kill before the answer", [&] { home(); kill(); }, true},
        {"another farm before a refusal", [&] { goTo("3001"); answerPurchase(1005); }, false, BACK},
        {"home and back to that farm before a refusal", [&] {
            home();
            goTo("2001");
            EXPECT_FALSE(stall()->getSlotAtIndex(0)->isOnSale() || stall()->getSlotAtIndex(1)->isOnSale()) << "he has bought them";
            answerPurchase(1005);
        }, false, BACK}};
    PLDeltaManager::sharedDeltaManager(true)->removeObject(stall()->getSlotAtIndex(1), kObjectShopSlot);       // room for an error
    leave();
    kill();
    // Taken after the restart, so that it shows the stall as it is loaded from the saved game.
    // Every case has to leave it like this.
    const std::string own = shelf();
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        goTo("2001");
        storage()->consumeItemForKey(BREAD, bread(), {});       // or the barn gets full
        storage()->consumeItemForKey(EGGS, storage()->getCountForKey(EGGS), {});
        player()->setCoins(1000);
        // Otherwise purchases() would count those of the cases before.
        server.requests.clear();
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(0.5f);
        // Both sales are pressed while the first has no answer yet. The second must wait, which
        // the count of one request proves.
        for (const int place : {0, 1}) {
            PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop)->cellPressed(
                place, {300, 300});
            pass(0.5f);
        }
        ASSERT_EQ(purchases(), 1U) << "one at a time";
        one.happens();
        // This message says nothing about coins, so it would be wrong here, where the purchase has
        // been paid for already.
        EXPECT_EQ(find(GONE), nullptr);
        for (const char* words : {BACK, "Disconnected"})
            EXPECT_EQ(find(words) != nullptr, one.told && std::string_view(words) == one.told) << words;
        // Either 1000 - 60 = 940 coins and 5 loaves, or 1000 coins and none.
        const auto check = [&] {
            EXPECT_EQ(player()->getCoins(), 1000 - (one.bought ? PRICE : 0));
            EXPECT_EQ(bread(), one.bought ? COUNT : 0);
        };
        check();
        // During a visit stall() is the neighbour's, so the own shelf can be compared only at
        // home. After the restart below he is there in every case.
        if (::isAtHome()) { EXPECT_EQ(shelf(), own); }
        EXPECT_FALSE(state()->isPostingDisabled());
        leave();
        kill();
        check();
        EXPECT_EQ(shelf(), own);
    }
}

// Or he would leave for a friend's farm beneath it, and no trade would ever reach the server again.
TEST_F(TradeAwayTest, ADialogCoversWhateverIsOpen) {
    goTo("2001");
    // Goes through the tree and touches the middle of each visible button. These are real touches,
    // unlike activate(), so whatever lies above a button catches them. The lambda takes itself as
    // an argument in order to recurse.
    const auto tapAll = [&](const auto& self, const Ref<Node>& root) -> void {
        if (const auto* item = dynamic_cast<const MenuItem*>(root.get()); item && item->isShown()) {
            const Size size = item->getContentSize();
            const Point at = item->convertToWorldSpace({size.width / 2, size.height / 2});
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) finger(phase, at);
            pass(0.5f);
        }
        for (const Ref<Node>& child : root->getChildren()) self(self, child);
    };
    // The references keep both popups alive after they close, so that isRunning() can still be
    // asked.
    const Ref<PLBasePopUp> board(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0)),
        alert(PLAlertLayer::getInstance("News", "The raccoon was here.", nullptr));
    for (const Ref<PLBasePopUp>& popUp : {board, alert}) {
        SCOPED_TRACE(kindOf(*popUp));
        popUps()->open(popUp, kPopUpNoTag);
        pass(1);
        PLConnectionDialog::tell("NETWORK_INFORMATION", "RSSHOP_ITEM_SOLD");
        pass(1);
        // The board's buttons lie under the dialog now, and touching them must not close it.
        if (popUp == board) tapAll(tapAll, popUp);
        EXPECT_TRUE(popUp->isRunning());
        // The dialog's own buttons close the dialog and leave the popup beneath it open.
        tapAll(tapAll, Ref<Node>(dialog()));
        EXPECT_FALSE(WTDialogView::isOpen());
        EXPECT_TRUE(popUp->isRunning());
        // The counter-check: with the dialog gone the same touches do close the popup, so it was
        // the dialog that held them off before.
        tapAll(tapAll, popUp);
        EXPECT_FALSE(popUp->isRunning()) << "what closes it was not among the buttons";
    }
}

}
