// Gifts, purchases and films: wherever the game ends, and whichever file could not be written, each is there once, or the
// player still gets it.
#include "Films.h"
#include "PurchaseWorld.h"

#include "OperationStatusDelegate.h"
#include "PLAdsCurrency.h"
#include "PLAdsManager.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLInviteFriendsPopUp.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLNewsPanelManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "marketingSdksX.h"

namespace {

// A promise is something the game owes the player. The tests bring one to the moment at which it
// is due, end the game at a bad time, start it again and compare the books with what they were
// plus the gift. Less means that it was lost, more that it was given twice.
class OwedTest : public PurchaseWorld, public OperationStatusDelegate {
protected:
    // This has to be in place before start(): the kits are switched on, a film is said to be
    // loaded, and the saved farm gets a mystery box with 7 of "2_1_1", the 7 gems that the
    // promises about boxes expect.
    OwedTest() {
        const auto kits = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
        kits->setBool("kits_on", true);
        application = WTJsonUtil::getStringFromMap(kits);
        Java::standIn(HELPER, "getIsVideoLoaded", [](const Java::Arguments&) { return true; });
        const auto farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(gameFile()).value_or("")));
        farm->getValueForKey<WTMap>("data")->setKeyValue("mystery_box",
            Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
                R"({"type":0,"meta_id":"2_1_1","item_count":7,"open_count":1,"time_to_spawn":1})")));
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(farm), gameFile());
    }
    void onOperationSuccessfull(const std::string&) override {}
    void onOperationFailed(const std::string&) override {}

    // The items "3_5_1" to "3_5_11" are added up, so a film that gives one of them counts as one,
    // whichever it is.
    Books books() const override {
        Books owned{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}};
        for (int i = 1; i <= 11; ++i)
            owned["items"] += PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey("3_5_" + std::to_string(i));
        return owned;
    }

    // The greetings of the day go first.
    static PLMysteryBoxOpenConfirmationPopUp* question() {
        // Closes up to ten pop-ups on the way to the question about the box, so what lay before it
        // is gone afterwards. Null means that no box asks to be opened, and openBox() then does
        // nothing.
        for (int popUp = 0; popUp < 10; ++popUp) {
            for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
                if (auto* found = dynamic_cast<PLMysteryBoxOpenConfirmationPopUp*>(child.get())) return found;
            popUps()->removeCurrentPopUp();
            pass(0.5f);
        }
        return nullptr;
    }
    static EditBox* fieldIn(Node* node) {
        if (auto* field = dynamic_cast<EditBox*>(node)) return field;
        for (const Ref<Node>& child : node->getChildren())
            if (EditBox* found = fieldIn(child)) return found;
        return nullptr;
    }
    static void openBox() {
        if (PLMysteryBoxOpenConfirmationPopUp* popUp = question()) popUp->resolveMenu(popUp, "openNowPressed:").call(nullptr, 0);
    }
    void watchFilmForBox() {
        const Ref<PLMysteryBoxUnlockPopUP> offer(PLMysteryBoxUnlockPopUP::getInstance(state()->getMysteryBoxManager()->getModel()));
        popUps()->open(offer, kPopUpNoTag);
        offer->resolveMenu(offer.get(), "watchVideoPressed:").call(nullptr, 0);
        WTUserDefaults::sharedInstance()->flush();    // a film is longer than the writer waits
        // The film ends when a test calls this. Until then the function holds the page, so it has
        // to be emptied before the game is ended, or a page of the old game would live on into the
        // next.
        endFilm_ = [offer] {
            offer->onSponsorPayActivityResponse(kPLSponsorPayRewardedVideo, PLSponsorPayOffersManager::WATCHED);
            pass(0.2f);
        };
    }

    void typeCode() {
        state()->getNewsPanelmanager()->populateUserRewardsData(
            Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(R"([{"code":"HAY","des":{"des_en":"A gift"},"2_1_1":10}])")));
        state()->getNewsPanelmanager()->checkAndRewardUserWithCode(this, "HAY");
    }
    static void tapLike() { state()->getNewsPanelmanager()->cellClickCallBack(kNewsCellFacebook); }

    // A page that closed when its film had begun.
    struct Page : PLAdsCurrency {
        explicit Page(kGPremiumItemType currency) { currencyType_ = currency; }
    };
    // The page is gone when this returns and the film has still to end, so the reward must be
    // found without it.
    static void askAndClose(kGPremiumItemType currency) {
        Page page(currency);
        PLAdsManager::sharedInstance()->showRewardedVideoAdsWithDelegate(&page);
    }
    static void filmWatched() { endFilm(kVideoAdWatched); }

    void buy(const std::string& product) {
        overlay()->buyItem(product, nullptr, false);
        pay();
    }
    // The feed that lists it is gone at the next start.
    void buyListedOffer() {
        PLCustomOfferManager* offers = state()->getCustomOfferManager();
        offers->populateOffersData(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"bundleId": "listed", "price": 1, "itemKeys": ["2_1_1", "3_5_5"], "gems": 50, "itemCount": 3}])")), 1);
        offers->handleCellTap(offers->getOffersData()->getValueAtIndex<PLCustomOfferModel>(0));
        pay();
    }
    void storeReports() {
        WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
        consume();
    }

    std::function<void()> endFilm_;

    // What leads to it, the moment at which it is due, and what the player or a kit does again later.
    struct Promise {
        const char* name;
        Books gives;
        // What prepare does is saved before the trouble starts, happen is the part that may be cut
        // off, and again runs after later starts and must not give anything twice. The default
        // belongs to again alone, so the other two have to be filled in.
        std::function<void(OwedTest&)> prepare, happen, again = [](OwedTest&) {};
        friend std::ostream& operator<<(std::ostream& out, const Promise& promise) { return out << promise.name; }
    };
    static std::vector<Promise> promises();
};

class EachPromise : public OwedTest, public testing::WithParamInterface<int> {
public:
    static std::vector<Promise> all() { return promises(); }
};

std::vector<OwedTest::Promise> OwedTest::promises() {
    using T = OwedTest&;
    const auto nothing = [](T) {};
    const auto watched = [](T) { filmWatched(); };
    const auto wall = [](T) { Page(kPremiumGems).onOfferWallAdResponse(40, 40); };
    const auto reports = [](T t) { t.storeReports(); };
    // The gift is the total over all three steps. A like is tapped in each of them and brings 5
    // gems once. FilmForABox leaves the box closed in happen and opens it in again, while
    // BoxThatWasOpened opens it at once and tries once more later. Both end with 7.
    return {{"Code", {{"gems", 10}}, nothing, [](T t) { t.typeCode(); }, [](T t) { t.typeCode(); }},
        {"Like", {{"gems", 5}}, [](T) { tapLike(); }, [](T) { tapLike(); }, [](T) { tapLike(); }},
        {"OfferWall", {{"gems", 40}}, nothing, wall, wall},
        {"GemsOfAKit", {{"gems", 5}}, [](T) { marketingSdksX::sharedInstance()->awardFreeCurrency(5); },
            [](T) { state()->getSponsorPayManager()->awardPendingGems(); }},
        {"FilmForGems", {{"gems", 2}}, [](T) { askAndClose(kPremiumGems); }, watched},
        {"FilmForCoins", {{"coins", 25}}, [](T) { askAndClose(kPremiumCoins); }, watched},
        {"FilmOnTheBoard", {{"gems", 2}}, [](T) { PLAdsManager::sharedInstance()->showRewardedVideo(kRewardedVideoGems); }, watched},
        {"FilmForAnItem", {{"items", 1}},
            [](T) {
                popUps()->removeAllPopUps();
                EXPECT_TRUE(PLAdsManager::sharedInstance()->showSpcialItemPopUp());
                PLAdsManager::sharedInstance()->btnBuyOfferPressed();
            }, watched},
        {"FilmForABox", {{"gems", 7}}, [](T t) { t.watchFilmForBox(); }, [](T t) { t.endFilm_(); }, [](T) { openBox(); }},
        {"BoxThatWasOpened", {{"gems", 7}}, [](T t) { t.watchFilmForBox(); }, [](T t) { t.endFilm_(); openBox(); }, [](T) { openBox(); }},
        {"Gems", {{"gems", 50}}, [](T t) { t.buy("gems_a"); }, reports},
        {"CoinsWithABonus", {{"coins", 2250}}, [](T t) { t.buy("coins_b"); }, reports},
        {"ListedOffer", {{"gems", 50}, {"items", 3}}, [](T t) { t.buyListedOffer(); }, reports}};
}

TEST_P(EachPromise, IsKeptOnceWhateverCouldNotBeWritten) {
    const Promise promise = all()[static_cast<std::size_t>(GetParam())];
    const std::string first = Files::read(gameFile()).value_or(""), settings = WTUserDefaults::getPersistedPath();
    // First nothing is refused and the game is killed right after the event, then the settings
    // cannot be written, then the saved game. Each round begins with the same farm and no
    // settings, so it cannot live on what an earlier one left.
    for (const std::string& refused : {std::string(), settings, gameFile()}) {
        SCOPED_TRACE(refused.empty() ? "a kill right after" : "not written: " + refused);
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(first, gameFile());
        std::filesystem::remove(settings);
        start();
        settleStore();
        Books expected = books();
        for (const auto& [thing, count] : promise.gives) expected[thing] += count;
        promise.prepare(*this);
        // What led to the promise is on disk before a file is refused, so the failure hits what
        // happen writes and not the preparation.
        WTUserDefaults::sharedInstance()->flush();
        state()->getGameStateHandler()->saveNow();
        if (!refused.empty()) refuse(refused);
        promise.happen(*this);
        if (!refused.empty()) {
            pass(1);
            settleStore();
            WTUserDefaults::sharedInstance()->flush();
        }
        endFilm_ = nullptr;
        killNow();
        question();                                   // and once more, while he looks at what the game says
        WTUserDefaults::sharedInstance()->flush();
        // The first start may still give what was owed. The second shows whether that was noted,
        // as otherwise it would be given again.
        for (int start = 0; start < 2; ++start) {
            killNow();
            promise.again(*this);
            settleStore();
            EXPECT_EQ(listed(books()), listed(expected)) << "start " << start + 1;
        }
        // The single brace is no complete JSON, and purge() drops the copy in memory, so the next
        // start has no settings to go by. The saved game alone must then tell what was given.
        WTFileUtil::writeStringToFile("{", settings);
        WTUserDefaults::purge();
        killNow();
        promise.again(*this);
        settleStore();
        EXPECT_EQ(listed(books()), listed(expected)) << "after the settings were damaged";
        EXPECT_TRUE(paid.empty());
        end();
    }
}

// It falls due while he is away, or when he is back, and by then the game may have begun anew.
TEST_P(EachPromise, IsKeptOnceAfterDaysAway) {
    const Promise promise = all()[static_cast<std::size_t>(GetParam())];
    const std::string first = Files::read(gameFile()).value_or("");
    for (const bool meanwhile : {true, false}) {
        SCOPED_TRACE(meanwhile ? "due while he is away" : "due when he is back");
        Clock::pin(LEFT);
        WTFileUtil::writeStringToFile(first, gameFile());
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        start();
        settleStore();
        Books expected = books();
        for (const auto& [thing, count] : promise.gives) expected[thing] += count;
        promise.prepare(*this);
        leave();
        // Posted and not called, so it runs when the main thread gets to it, while the clock goes
        // on by 3 * 86'400 = 259'200 seconds.
        if (meanwhile) MainThread::post([&] { promise.happen(*this); });
        Clock::advance(3 * 86'400);
        comeBack();
        if (!meanwhile) promise.happen(*this);
        settleStore();
        endFilm_ = nullptr;
        promise.again(*this);
        // The books must be right after the return and again after a start from disk. A repeated
        // tap or report comes before each look, so it is part of what is compared.
        for (const char* time : {"back", "after a kill"}) {
            settleStore();
            EXPECT_EQ(listed(books()), listed(expected)) << time;
            killNow();
            promise.again(*this);
        }
        EXPECT_TRUE(paid.empty());
        end();
    }
}

// The parameter is an index, and the list is built anew wherever it is needed. The name of a
// promise becomes part of the test's name, so it must be unique and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(Store, EachPromise, testing::Range(0, static_cast<int>(EachPromise::all().size())),
    [](const auto& test) { return EachPromise::all()[static_cast<std::size_t>(test.param)].name; });

// What holds more than the catalogue says must be noted before the store takes the money. The rest is sold on a full disk too.
TEST_F(OwedTest, NothingIsBoughtThatCouldNotBeNoted) {
    start();
    refuse(WTUserDefaults::getPersistedPath());
    // Returns the product that reached the store, or an empty text if the game refused. A refusal
    // has to reach both the buyer and the screen. Otherwise the buyer has heard nothing yet, and
    // the failure reported here frees the store before the local buyer is gone.
    const auto buys = [&](const std::string& product) {
        Buyer buyer;
        asked.clear();
        popUps()->removeAllPopUps();
        overlay()->buyItem(product, &buyer, false);
        const bool warned = find(text("SAVE_FAILED_MESSAGE"));
        EXPECT_EQ(buyer.heard, asked.empty() ? std::vector<std::string>{"failed"} : std::vector<std::string>());
        EXPECT_EQ(warned, asked.empty());
        if (!asked.empty()) WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);
        return asked;
    };
    // This one brings a bonus, so it is refused while the settings cannot be written, and gems_a
    // is not. Once the note is on disk, it can be sold even when the settings are refused again.
    EXPECT_EQ(buys("coins_b"), "");
    EXPECT_EQ(buys("gems_a"), "gems_a");
    accept(WTUserDefaults::getPersistedPath());
    EXPECT_EQ(buys("coins_b"), "coins_b");
    refuse(WTUserDefaults::getPersistedPath());
    EXPECT_EQ(buys("coins_b"), "coins_b") << "its bonus was noted at the last try";
    accept(WTUserDefaults::getPersistedPath());
}

// The answer of the disk comes when the player's record is a new one, which says that nothing was given.
TEST_F(OwedTest, GemsOfAKitAreNotGivenAgainByARestart) {
    start();
    settleStore();
    const int gems = player()->getBucks();
    marketingSdksX::sharedInstance()->awardFreeCurrency(5);
    state()->getSponsorPayManager()->awardPendingGems();
    for (int round = 0; round < 2; ++round) {
        WTInAppCWrapper::didAddGems(1);               // is saved as the game restarts
        beginRestart();
        endRestart();
    }
    settleStore();
    // 5 from the kit and 1 in each of the two rounds make 7. With 12 a restart would have given
    // the kit's gems once more.
    EXPECT_EQ(player()->getBucks(), gems + 7);
}

// The next friend's code would bring them, if there is one.
TEST_F(OwedTest, GemsForAnInvitedFriendAreSavedBeforeTheScreenSaysSo) {
    start();
    settleStore();
    const int gems = player()->getBucks();
    auto* page = PLInviteFriendsPopUp::getInstance(false);
    popUps()->open(page, kPopUpNoTag);
    fieldIn(page)->setText("MIA401");
    page->resolveMenu(page, "acceptButtonPressed:").call(nullptr, 0);
    ASSERT_TRUE(server.requests.back().url.ends_with("/social/invite"));
    // The count of 3 reaches the threshold of 3, so the reward of 5 gems is due with this answer.
    // No time passes before the first kill, so they must be saved by then. The second start shows
    // that they come once.
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)"
                  R"({"user_name":"Mia","user_current_invite_count":3,"config_invite_threshold":3,"config_invite_reward":5}})");
    for (int start = 0; start < 2; ++start) {
        killNow();
        EXPECT_EQ(player()->getBucks(), gems + 5);
        EXPECT_EQ(player()->getFriendInviteIncentivesRewarded(), 1);
    }
}

// A neighbour's box is lost when the visit ends with the game. The film opens the next one.
TEST_F(OwedTest, AFilmForABoxThatWasLostOpensTheNextOne) {
    start();
    watchFilmForBox();
    state()->getMysteryBoxManager()->getModel()->updateValues("2_1_1", 7, kMysteryBoxLocked, 1, kMysteryBoxLostAtNeighbour);
    state()->getGameStateHandler()->saveNow();
    // Dropped without a call, so nobody reports the end of this film. The next start has to go by
    // what was noted when it began, and as the box is lost by then, another one must ask to be
    // opened.
    endFilm_ = nullptr;
    killNow();
    EXPECT_TRUE(question());
}

}
