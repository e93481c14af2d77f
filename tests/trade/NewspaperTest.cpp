// The newspaper: whoever has it open gets the news, its pages show every sale once, and the offer of the day is bought
// once or not at all.
#include "WalkersWorld.h"
#include "catalogue/Server.h"

#include "PLItemSaleConfirmPopUp.h"
#include "PLMailBoxManager.h"
#include "PLNewsCell.h"
#include "PLNewsModel.h"
#include "PLNewsPaperLayer.h"
#include "PLSpecialItemsSaleManager.h"
#include "VGGameConfig.h"
#include "WTIndicatorView.h"
#include "engine/Label.h"

#include <ctime>

namespace {

// Starts with a special offer in the game's data and a server that waits for the test. Most tests
// open the paper, answer the fetch with numbered news and read the page back as a list of prices.
class NewspaperTest : public WalkersWorld {
protected:
    NewspaperTest() : WalkersWorld([](WTMap& data) {
        const auto sales = makeRef<WTArray>();
        // Two offers that differ only in their cid, so the figures are the same whichever of them
        // the game takes: 5 pieces of bread for an offer time of 3600 seconds.
        for (const char* platform : {"2", "3"}) {
            const auto sale = makeRef<WTMap>();
            sale->setString("cid", platform);
            sale->setString("item_meta_id", BREAD);
            for (const auto& [key, value] : {std::pair{"quantity", 5}, {"discount", 30}, {"offer_duration", 3600}})
                sale->setInt(key, value);
            sale->setLong("master_expire_time", START + 86'400);
            sales->addValue(sale);
        }
        data.set("special_item_list", sales);
    }) {}

    static PLMailBoxManager* mailBox() { return state()->getNewsPaperManager(); }
    static PLSpecialItemsSaleManager* offers() { return state()->getSpecialItemsSaleManager(); }
    // An answer with the given number of sales, priced 1, 2, 3 and so on, so that a price tells
    // which sale is meant.
    static std::string news(int count) {
        std::string entries;
        for (int i = 0; i < count; ++i)
            entries += std::string(i ? "," : "") + R"({"meta_id":"3_1_1","user_id":"2001","user_name":"Rose","quantity":2,"price":)" +
                       std::to_string(i + 1) + "}";
        return R"({"Required":{"status":true,"statusCode":200,"time":1700000000},"Response":{"newspaper":[)" + entries + "]}}";
    }
    // An open paper is removed first, so this gives a new layer even when the last one was never
    // closed. The wait lets it finish opening.
    PLNewsPaperLayer* openPaper() {
        PLControlLayer::sharedControlLayer(true)->removeChildByTag(kPopUpNewspaper);
        popUps()->open(PLNewsPaperLayer::getInstance(), kPopUpNewspaper);
        seconds(0.4f);
        return popUp<PLNewsPaperLayer>(kPopUpNewspaper);
    }
    // For a paper whose opening asks the server; with fresh news there would be no request to
    // answer.
    PLNewsPaperLayer* openPaper(int count) {
        openPaper();
        server.answer(news(count));
        seconds(0.1f);
        return popUp<PLNewsPaperLayer>(kPopUpNewspaper);
    }
    static bool isBusy() { return popUp<WTIndicatorView>(kPopUpBusy); }
    // Gives "-" when the label is missing or hidden, which keeps it apart from a label that shows
    // an empty text.
    static std::string textOf(Node* root, const char* member) {
        auto* label = dynamic_cast<Label*>(memberOf(root, member));
        return label && label->isShown() ? label->getString() : "-";
    }
    // What the advertisements on the page cost; the offer of the day is 0.
    static std::vector<int> prices(PLNewsPaperLayer* paper) {
        std::vector<int> all;
        for (const Ref<Node>& child : memberOf(paper, "pageSp")->getChildren())
            if (auto* cell = dynamic_cast<PLNewsCell*>(child.get()); cell && cell->isVisible())
                all.push_back(cell->isShowingSell() ? 0 : std::atoi(textOf(cell, "itemPriceLabel").c_str()));
        return all;
    }
    static void endOffer() { offers()->expireCorrespondingOffers(); }
    Server server;
};

TEST_F(NewspaperTest, IsFetchedAnewAfterAWhileAndAfterAClockThatWasAhead) {
    openPaper(1);
    auto start = static_cast<std::time_t>(START);
    std::tm day = *std::localtime(&start);
    // mktime turns hour 24 into 0:00 of the next day, so midnight becomes the number of seconds
    // from START to the next local midnight.
    day.tm_hour = 24, day.tm_min = day.tm_sec = 0;
    const int midnight = static_cast<int>(std::mktime(&day) - start);          // yesterday's news is old at once
    // Each pair is a time relative to START and the number of fetches expected there. The order
    // matters, as each step is measured against the last fetch. The step to -86'400 puts the clock
    // behind the news it holds. Then midnight - 1 is only 59 seconds after a fetch and needs none,
    // while midnight, one second later, does.
    for (const auto& [time, fetches] : {std::pair{1, 0}, {86'400, 1}, {-86'400, 1}, {midnight - 60, 1}, {midnight - 1, 0}, {midnight, 1},
             {midnight + 1, 0}}) {
        const std::size_t before = server.requests.size();
        Clock::pin(static_cast<double>(START + time));
        openPaper();
        EXPECT_EQ(server.requests.size(), before + static_cast<std::size_t>(fetches)) << time;
        // Answered only when something was asked; the answer is the news whose age the next step
        // judges.
        if (fetches) server.answer(news(1));
    }
}

// A game that was left with the paper open comes back to that paper.
TEST_F(NewspaperTest, AnOpenPaperBecomesThatOfTheNextDay) {
    PLNewsPaperLayer* paper = openPaper(3);
    const std::string yesterday = textOf(paper, "dateLabel_");
    // Two seconds on the same day must not start another fetch.
    seconds(2);
    ASSERT_EQ(server.requests.size(), 1U);
    // Without the offer, the prices below are those of the news alone.
    endOffer();
    Clock::advance(86'400);
    seconds(2);
    EXPECT_NE(textOf(paper, "dateLabel_"), yesterday);
    ASSERT_EQ(server.requests.size(), 2U);
    server.answer(news(2));
    seconds(2);
    EXPECT_EQ(prices(paper), (std::vector<int>{1, 2}));
    // The change of day is noticed once: the fresh news does not set off a further fetch.
    EXPECT_EQ(server.requests.size(), 2U);
    EXPECT_FALSE(isBusy());
}

TEST_F(NewspaperTest, PagesShowEverySaleOnce) {
    // Nine sales and the offer make ten entries, at four a page: 0 to 3, 4 to 7, then 8 and 9.
    PLNewsPaperLayer* paper = openPaper(9);
    ASSERT_TRUE(paper);
    EXPECT_EQ(textOf(paper, "pageNoLabel_"), "-1/3-");
    EXPECT_EQ(prices(paper), (std::vector<int>{0, 1, 2, 3}));
    struct Swipe { Point way; const char* page; };
    // The pages follow one another, so the order counts. 101 points sideways turn the page and 60
    // do not; 199 points up or down are tolerated and 210 are not. A swipe to the right goes back,
    // and from the first page it leads to the last.
    for (const auto& [way, page] : {Swipe{{-200, 20}, "-2/3-"}, {{-200, 210}, "-2/3-"}, {{-60, 10}, "-2/3-"}, {{0, 60}, "-2/3-"},
             {{-101, -199}, "-3/3-"}, {{200, 20}, "-2/3-"}, {{200, 0}, "-1/3-"}, {{200, 20}, "-3/3-"}}) {
        drag({480, 300}, Point{480, 300} + way);
        EXPECT_EQ(textOf(paper, "pageNoLabel_"), page) << way.x << "," << way.y;
    }
    EXPECT_EQ(prices(paper), (std::vector<int>{8, 9}));
    // From the last page it goes on to the first.
    paper->nextButtonPressed();
    EXPECT_EQ(prices(paper), (std::vector<int>{0, 1, 2, 3}));
    endOffer();                                       // the pages close up
    seconds(1);
    EXPECT_EQ(prices(paper), (std::vector<int>{1, 2, 3, 4}));
}

TEST_F(NewspaperTest, ATapOnASaleLeadsToItsSeller) {
    PLNewsPaperLayer* paper = openPaper(9);
    // The offer is on the first page, so on the second one the price label found below belongs to
    // a player's sale.
    paper->nextButtonPressed();
    tap(480, 20);                                     // between the advertisements
    ASSERT_TRUE(popUp<PLNewsPaperLayer>(kPopUpNewspaper));
    tapOn(paper, "itemPriceLabel");
    EXPECT_FALSE(popUp<PLNewsPaperLayer>(kPopUpNewspaper));
    EXPECT_EQ(state()->getNeighborVisitFrom(), kVisitFromNewspaper);
    EXPECT_EQ(state()->getFriendNeighborIndex(), -1);
}

TEST_F(NewspaperTest, TheOpenPaperGetsTheAnswerAndNoSignStays) {
    PLNewsPaperLayer* paper = openPaper();
    EXPECT_TRUE(isBusy());
    EXPECT_EQ(textOf(paper, "loadingLabel_"), "The newspaper is being printed…");
    // Closing the paper takes the busy sign away although the fetch goes on.
    popUps()->closePopUp(paper);
    EXPECT_FALSE(isBusy());
    paper = openPaper();                              // the first fetch still runs
    // The new paper joins the running fetch instead of starting a second one, and the answer has
    // to reach it and not the closed one.
    EXPECT_EQ(server.requests.size(), 1U);
    EXPECT_TRUE(isBusy());
    server.answer(news(2));
    seconds(0.1f);
    EXPECT_FALSE(isBusy());
    EXPECT_EQ(prices(paper), (std::vector<int>{0, 1, 2}));
    // The second step comes on top of the first: after 599 seconds the news is still fresh, after
    // 600 it is fetched anew.
    for (const int later : {599, 1}) {                // fresh news is shown again, old news fetched anew
        Clock::advance(later);
        paper = openPaper();
        EXPECT_EQ(server.requests.size(), later == 1 ? 2U : 1U);
    }
}

TEST_F(NewspaperTest, WithoutNewsThereIsNothingToTurnOrTap) {
    PLNewsPaperLayer* paper = openPaper();
    // Three failures in a row end the fetch; there is no fourth attempt.
    for (int attempt = 0; attempt < 3; ++attempt) server.fail(3);
    seconds(0.1f);
    EXPECT_EQ(server.requests.size(), 3U);
    EXPECT_EQ(mailBox()->getIsServerSuccess(), PLMailBoxManager::NOT_FETCHED);
    EXPECT_FALSE(isBusy());
    EXPECT_EQ(textOf(paper, "noRecordLabel_"), "Disconnected");
    // Even the offer of the day is held back, so there is one empty page and no button to turn it.
    EXPECT_EQ(textOf(paper, "pageNoLabel_"), "-1/1-");
    EXPECT_FALSE(memberOf(paper, "nextButton_")->isVisible());
    drag({600, 300}, {300, 320});
    tap(300, 400);
    EXPECT_TRUE(popUp<PLNewsPaperLayer>(kPopUpNewspaper));
    // The offer's time must not start running on a page that never showed it.
    EXPECT_EQ(offers()->checkAndGetActiveSaleItemData(true)->getLastSeenAt(), PLItemSaleModel::NOT_SEEN);     // nobody has seen it
}

TEST_F(NewspaperTest, EntriesThatNameNoSellerGoodOrPriceAreLeftOut) {
    openPaper();
    // Left out are the entries without seller, good or price and the bare 7. The first entry stays
    // although it has no user_name, and the game's own name takes its place. The last one stays as
    // well: it names all three, however odd its figures.
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000},"Response":{"newspaper":[
        {"meta_id":"3_1_1","user_id":"2001","quantity":2,"price":7},{"meta_id":"3_1_1","quantity":2,"price":7},{"user_id":"2001","quantity":2,"price":7},
        {"meta_id":"3_1_1","user_id":"2001","quantity":2},7,{"meta_id":"9_9_9","user_id":"50","user_name":"Bea","quantity":70000,"price":-5}]}})");
    seconds(0.1f);
    ASSERT_EQ(mailBox()->getTotalNewsCount(), 2);
    EXPECT_EQ(mailBox()->getNewsAtIndex(0)->getUserName(), VGGameConfig::sharedInstance()->getGameName());
    // With two entries, 2 is the first index past the end; it gives null, as does -1.
    EXPECT_FALSE(mailBox()->getNewsAtIndex(2));
    EXPECT_FALSE(mailBox()->getNewsAtIndex(-1));
}

TEST_F(NewspaperTest, TheOfferOfTheDayIsBoughtOnceOrNotAtAll) {
    PLNewsPaperLayer* paper = openPaper(3);
    const int bread = goods()->getCountForKey(BREAD);
    const PLItemSaleModel::Price price = offers()->checkAndGetActiveSaleItemData(true)->getPrice();
    ASSERT_GT(price.reduced, 0);
    EXPECT_LT(price.reduced, price.regular);
    // The offer may cost coins or gems, so the right purse is read; both are filled with the same
    // amount below.
    const auto worth = [&] { return price.currency == kPremiumCoins ? player()->getCoins() : player()->getBucks(); };
    // First one short of the price, which must change nothing, then plenty.
    for (const int money : {price.reduced - 1, 1000}) {
        purse(money, money);
        seconds(0.4f);                                // a question that nobody tapped for has just gone
        tapOn(paper, "itemImageIconS_");
        seconds(0.4f);
        // The reference keeps the question alive for the second press, even if the first one
        // closes it.
        const Ref<PLItemSaleConfirmPopUp> question = open<PLItemSaleConfirmPopUp>();
        ASSERT_TRUE(question);
        question->purchaseButtonPressed();
        // A double tap must pay once and deliver 5 pieces, not 10.
        question->purchaseButtonPressed();
        const bool paid = money == 1000;
        EXPECT_EQ(worth(), paid ? money - price.reduced : money);
        EXPECT_EQ(goods()->getCountForKey(BREAD), paid ? bread + 5 : bread);
        EXPECT_EQ(offers()->checkAndGetActiveSaleItemData(true)->isActive(), !paid);
        EXPECT_FALSE(state()->isPostingDisabled());
        while (popUps()->shouldRemovePopUp() && open<PLItemSaleConfirmPopUp>()) popUps()->removeCurrentPopUp();
    }
    // Both offers of the fixture must have been seen longer ago than their 3600 seconds in what is
    // left of the game, or the one under the other cid could still be bought.
    const Left left = killed();
    for (const auto& sale : *left.data->getValueForKey<WTArray>("special_item_list"))         // over on every device
        EXPECT_LT(WTMap::getLongValueForKey(static_cast<const WTMap*>(sale.get()), "last_seen_at", 0), START - 3600);
}

TEST_F(NewspaperTest, TheQuestionClosesWithTheOffer) {
    PLNewsPaperLayer* paper = openPaper(3);
    tapOn(paper, "itemImageIconS_");
    seconds(0.4f);
    ASSERT_TRUE(open<PLItemSaleConfirmPopUp>());
    // This is the whole offer_duration. The open question must go by itself, without a tap, and
    // the offer must leave the page behind it.
    Clock::advance(3600);
    seconds(1);
    EXPECT_FALSE(open<PLItemSaleConfirmPopUp>());
    EXPECT_EQ(prices(paper), (std::vector<int>{1, 2, 3}));
}

}
