// Whoever is asked outside the game may never answer: the store, a film, mail, a recovery. The player gets his game back,
// and an answer that comes late still does what is right by then.
#include "loading/SeamsWorld.h"
#include "support/Shop.h"

#include "PLCustomItemPopUp.h"
#include "PLDailyLoginSpin.h"
#include "PLInAppOverlay.h"
#include "PLInAppPopUp.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxModel.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLRateUsManager.h"
#include "PLRecoverGamePopUp.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "WTInAppCWrapper.h"
#include "WTIndicatorView.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

namespace {

// Nobody outside answers here unless a test does it: purchases and mails are just noted in asked,
// and downloads wait for answerDownload(). Time moves with pass(), so a test can go beyond the
// minute after which the game stops waiting and send the answer then.
class OutsideTest : public SeamsWorld {
protected:
    OutsideTest() : SeamsWorld("level10") {
        const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
        map->setBool("kits_on", true);
        application = WTJsonUtil::getStringFromMap(map);
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct",
            [this](const Java::Arguments& a) { return asked.push_back(std::get<std::string>(a.at(0))), Java::Value(); });
        Java::standIn("com/orv/wintrel/modules/WTEmailController", "openEmailDialogWithAttachment",
            [this](const Java::Arguments&) { return asked.push_back("mail"), Java::Value(); });
        start();
        // The request of the launch is settled first, so that it does not mix with the downloads a
        // test is about. The greetings go as well, or they could lie before the pop-ups that the
        // tests open.
        answerDownload("");                           // the feed of the launch
        state()->getPopUpManager()->abandonPopUps();  // the day's greetings
    }
    Books books() const override { return {}; }

    // Searches depth first and takes a node only if it is shown. A hidden match is passed over,
    // but its children are still searched.
    template <class T> static T* descendant(Node* node) {
        if (auto* found = dynamic_cast<T*>(node); found && found->isShown()) return found;
        for (const Ref<Node>& child : node->getChildren()) if (T* found = descendant<T>(child)) return found;
        return nullptr;
    }
    template <class T> static T* shown() { return descendant<T>(Director::shared()->getRunningScene()); }
    static void call(SelectorResolver* page, const char* handler) {
        page->resolveMenu(dynamic_cast<Object*>(page), handler).call(nullptr, 0);
    }
    template <class T> static T* open(T* popUp) {
        popUps()->open(popUp, kPopUpNoTag);
        pass(0.5f);
        return popUp;
    }
    static PLMysteryBoxUnlockPopUP* watchFilm() {
        auto* popUp = open(PLMysteryBoxUnlockPopUP::getInstance(state()->getMysteryBoxManager()->getModel()));
        call(popUp, "watchVideoPressed:");
        return popUp;
    }
    static PLRecoverGamePopUp* recover() {
        auto* popUp = open(PLRecoverGamePopUp::getInstance(false));
        auto* field = descendant<EditBox>(popUp);
        field->setText("");
        field->insertText("SAMPLE01");
        call(popUp, "changeButtonClicked:");
        return popUp;
    }
    void buy() {
        const Label* pack = find("Handful of gems");
        ASSERT_TRUE(pack);
        const Point at = pack->convertToWorldSpace({pack->getContentSize().width / 2, pack->getContentSize().height / 2});
        finger(TouchPhase::Began, at);
        finger(TouchPhase::Ended, at);
    }
    // The order number tells purchases apart: the same number twice is one purchase reported
    // again. The time that passes next is given by after, and 0 lets a test look or tap before the
    // game has moved on.
    void reportPurchase(const std::string& order = "A1", float after = 1) const {
        const Ref<WTMap> purchase = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(purchaseJson(order, "T" + order)));
        purchase->setString("productId", asked.back());
        WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(
            WTInAppCTransaction::fromJson(WTJsonUtil::getStringFromMap(purchase)));
        pass(after);
    }
    std::vector<std::string> asked;
};

TEST_F(OutsideTest, WithoutAnAnswerThePlayerGetsHisGameBack) {
    struct Question { const char* name; std::function<PLBasePopUp*()> ask; };
    const Question questions[] = {
        {"gems", [&] { auto* store = open(PLInAppPopUp::getInstance(kPremiumGems)); buy(); return store; }},
        {"a spin", [&] { auto* wheel = open(PLDailyLoginSpin::getInstance(nullptr)); wheel->btnBuyOfferPressed(); return wheel; }},
        {"a film for a box", [&] { return watchFilm(); }},
        {"another game", [&] { return recover(); }},
        {"the store's own sign", [&]() -> PLBasePopUp* { PLInAppOverlay::sharedInstance(true)->inAppShowProgress(); return nullptr; }},
        {"mail", [&]() -> PLBasePopUp* { state()->getRateUsManager()->sendReportIssueEmail(nullptr); return nullptr; }}};
    for (const Question& question : questions)
        for (const bool leaves : {true, false}) {
            SCOPED_TRACE(std::string(question.name) + (leaves ? ", back in the game" : ", without leaving it"));
            const Ref<PLBasePopUp> popUp = question.ask();
            // A pop-up that waits cannot be removed. The last two questions have no pop-up, so
            // there the indicator on the screen is the sign.
            const auto waits = [&] { return popUp ? !popUp->canBeRemoved() : shown<WTIndicatorView>() != nullptr; };
            EXPECT_TRUE(waits());
            if (leaves) {
                // Without leaving, the game still waits at 58 seconds and has stopped by 61. Here
                // 55 seconds before and 9 after the absence make 64, and it must still wait,
                // because the return begins a shorter wait that is over by 12 seconds. The hour
                // away does not end it.
                pass(55, 0.5f);
                leave();
                pass(3600, 60);
                comeBack();
            }
            pass(leaves ? 9 : 58, 0.5f);
            EXPECT_TRUE(waits());
            pass(3, 0.5f);
            EXPECT_FALSE(waits());
            EXPECT_FALSE(shown<WTIndicatorView>());
            EXPECT_TRUE(!popUp || popUp->isShown());
            if (popUp) popUps()->closePopUp(popUp);
            WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);       // until then the store is busy
            pass(1);
            popUps()->removeAllPopUps();
        }
    EXPECT_EQ(std::ranges::count(asked, "mail"), 2) << "the second report is sent too";
}

// The store stays busy, and what it reports is there once.
TEST_F(OutsideTest, ALatePurchaseIsCreditedWithoutItsPopUp) {
    const int gems = player()->getBucks();
    PLInAppPopUp* store = open(PLInAppPopUp::getInstance(kPremiumGems));
    buy();
    pass(61, 0.5f);
    // The pop-up has given up but the store has not answered, so this tap must not ask again. Two
    // reports of one order follow, and the gems may come once.
    buy();
    EXPECT_EQ(asked.size(), 1u);
    EXPECT_TRUE(store->canBeRemoved());
    popUps()->closePopUp(store);
    for (int report = 0; report < 2; ++report) {
        reportPurchase();
    }
    EXPECT_GT(player()->getBucks(), gems);
    EXPECT_LT(player()->getBucks(), gems + 100);
}

TEST_F(OutsideTest, AWheelThatGaveUpStillGetsWhatWasPaid) {
    for (const bool tapsAtOnce : {false, true}) {
        SCOPED_TRACE(tapsAtOnce);
        // Both rounds run in one game, so the bonus of the first has to be taken away before the
        // second can show anything.
        player()->setShowDoubleBonus(false);
        const Ref<PLDailyLoginSpin> wheel = open(PLDailyLoginSpin::getInstance(nullptr));
        wheel->resolveMenu(wheel, "doubleBonusClicked:").call(nullptr, 0);
        wheel->btnBuyOfferPressed();
        pass(61, 0.5f);
        EXPECT_TRUE(wheel->canBeRemoved());
        EXPECT_TRUE(shown<PLCustomItemPopUp>());
        const std::size_t bought = asked.size();
        // Each round needs its own order number, since a repeated one would be a purchase already
        // credited. With 0 seconds the tap below comes at once, before the wheel had time to
        // change.
        reportPurchase(tapsAtOnce ? "A1" : "A2", tapsAtOnce ? 0 : 1.5f);
        EXPECT_TRUE(player()->getShowDoubleBonus());
        if (tapsAtOnce) wheel->btnBuyOfferPressed();
        EXPECT_EQ(asked.size(), bought) << "it was sold twice";
        EXPECT_FALSE(shown<PLCustomItemPopUp>()) << "it would be sold once more";
        EXPECT_FALSE(memberOf(wheel, "btnDoubleBonus_")->isShown()) << "it leads to the offer";
        popUps()->removeAllPopUps();
    }
}

// It gives up between the store's report and the save, and has nothing to say any more.
TEST_F(OutsideTest, WhatAWheelDoesNotShowComesWithThanks) {
    for (const bool isLate : {true, false}) {
        SCOPED_TRACE(isLate);
        player()->setShowDoubleBonus(false);
        open(PLDailyLoginSpin::getInstance(nullptr))->btnBuyOfferPressed();
        // 59.5 seconds and one step of 0.6 make 60.1, so the wheel gives up after the report but
        // before flush() has finished the save. In the other round it is still waiting at 30.6 and
        // shows the bonus itself.
        pass(isLate ? 59.5f : 30, 0.5f);
        reportPurchase(isLate ? "A1" : "A2", 0);
        pass(0.6f, 0.6f);
        PLSaveFile::shared().flush();
        pass(3);
        EXPECT_TRUE(player()->getShowDoubleBonus());
        EXPECT_EQ(find(text("TEXT_SMALL_OFFER_PURCHASED")) != nullptr, isLate);
        EXPECT_EQ(find(text("TEXT_DAILY_SPIN_DOUBLE_DETAILS")) != nullptr, !isLate);
        popUps()->removeAllPopUps();
    }
}

TEST_F(OutsideTest, ALateFilmCountsWhileItsPopUpIsOpen) {
    const auto watched = [](PLMysteryBoxUnlockPopUP* popUp) {
        popUp->onSponsorPayActivityResponse(kPLSponsorPayRewardedVideo, PLSponsorPayOffersManager::WATCHED);
        pass(1);
        return shown<PLMysteryBoxOpenConfirmationPopUp>() != nullptr;
    };
    const Ref<PLMysteryBoxUnlockPopUP> open = watchFilm();
    EXPECT_FALSE(open->isShown());
    pass(61, 0.5f);
    EXPECT_TRUE(watched(open));
    popUps()->removeAllPopUps();
    const Ref<PLMysteryBoxUnlockPopUP> closed = watchFilm();
    pass(61, 0.5f);
    // The Ref keeps the closed page alive, so the late result can still be delivered to it. That
    // must neither open the box now nor leave a note to do so at the next start.
    popUps()->closePopUp(closed);
    EXPECT_FALSE(watched(closed));
    EXPECT_FALSE(state()->getSponsorPayManager()->shouldOpenLockedItem()) << "the next start gives the box";
}

TEST_F(OutsideTest, ARecoveryThatNobodyWaitsForReplacesNoGame) {
    const std::string file = Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or("");
    for (const float between : {0.5f, 5.0f}) {        // the answer is shown after a moment
        SCOPED_TRACE(between);
        const Ref<PLRecoverGamePopUp> popUp = recover();
        ASSERT_EQ(downloads.back(), "SAMPLE01");
        pass(61, 0.5f);
        // Both answers come after the page gave up, one while it is still open and one when it is
        // closed. The numbers in between just choose the order.
        if (between < 1) answerDownload(file);
        popUps()->closePopUp(popUp);
        if (between > 1) answerDownload(file);
        pass(5);
        // A recovery that goes through switches saving off, as the next test shows, so false means
        // that his own game goes on.
        EXPECT_FALSE(PLGameState::isSavingSwitchedOff());
        PLSaveFile::shared().flush();
        // Dividing by 1000 leaves the few minutes of the test out of the comparison, as long as
        // they cross no full 1000 seconds.
        EXPECT_EQ(PLSaveFile::getTime(Ref<WTMap>::adopt(
                      WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(document("SampleGameState.json"))))) /
                      1000,
            static_cast<std::int64_t>(LEFT) / 1000);
    }
}

// Neither the feed of the last return nor the first try was answered.
TEST_F(OutsideTest, ARecoveryDoesNotWaitForAnswersThatWereLost) {
    leave();
    comeBack();
    EXPECT_EQ(downloads.back(), "");
    // The feed, which is noted as an empty name, stays unanswered for more than a minute. A lost
    // request must not keep the next one from being sent.
    pass(61, 0.5f);
    const Ref<PLRecoverGamePopUp> popUp = recover();
    EXPECT_EQ(downloads.back(), "SAMPLE01");
    pass(61, 0.5f);
    const std::size_t before = downloads.size();
    call(popUp, "changeButtonClicked:");
    EXPECT_EQ(downloads.size(), before + 1);
    // This is not what the page waits for, so it has to go on waiting until the game itself
    // arrives.
    answerDownload(R"({"version":1})");               // the feed after all
    EXPECT_FALSE(popUp->canBeRemoved());
    answerDownload(Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or(""));
    pass(4);
    EXPECT_TRUE(PLGameState::isSavingSwitchedOff());
}

}
