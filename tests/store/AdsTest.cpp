// A film is paid once, to whoever asked for it; and the newspaper shows of the marketing kit's advertisements what can
// be shown, in the rows that were drawn for them.
#include "Films.h"
#include "catalogue/Server.h"
#include "storage/StorageWorld.h"

#include "InMobiManager.h"
#include "PLAdsManager.h"
#include "PLCustomItemPopUp.h"
#include "PLGameConstants.h"
#include "PLNewsPaperLayer.h"
#include "PLURLSprite.h"
#include "VGGameConfig.h"
#include "engine/Random.h"
#include "engine/Texture.h"
#include "engine/WebClient.h"

#include <set>

namespace {

// The helper's two Java calls are replaced: one answers from hasVideo, the other merely counts in
// videos that a film was started. A started film therefore has no outcome of its own; a test
// brings it about with endFilm, as often and with whatever result it likes, and then looks at the
// gems, the items and the messages.
class VideoTest : public StorageWorld {
protected:
    VideoTest() {
        purse(0, 10);
        // hadItems is still 0 at this point, so items() returns the plain stock here. From then on
        // the same sum has that stock taken off, and items() tells only what the test itself has
        // brought in.
        hadItems = items();
        Java::standIn(HELPER, "getIsVideoLoaded", [this](const Java::Arguments&) { return hasVideo; });
        Java::standIn(HELPER, "showSuperSonicRewardVideo", [this](const Java::Arguments&) {
            ++videos;
            return Java::Value();
        });
    }
    // The shared manager outlives the fixture unless it is released, and the next test would then
    // begin with a request or a delegate left over from this one.
    ~VideoTest() override { PLAdsManager::releaseShared(); }

    static PLAdsManager* ads() { return PLAdsManager::sharedInstance(); }
    int items() const {
        int all = -hadItems;
        for (int i = 1; i <= 11; ++i) all += goods()->getCountForKey("3_5_" + std::to_string(i));
        return all;
    }
    // Gives the first child of the control layer that is such a pop-up, or null when there is
    // none. With two of them open it tells which comes first, not how many there are.
    static PLCustomItemPopUp* offer() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PLCustomItemPopUp*>(child.get())) return popUp;
        return nullptr;
    }
    // One frame runs first, so that a message put off to the next frame is counted too. Title and
    // text are joined by a space in that order, and what has been taken is not returned by the
    // next call.
    std::vector<std::string> messages() {
        frames(1);
        std::vector<std::string> all;
        for (const auto& [message, title] : MessageBox::takeRecorded()) all.push_back(title + " " + message);
        return all;
    }
    bool hasVideo = true;
    int videos = 0, hadItems = 0;
};

// Both kinds of answer go into one list, so that their order can be checked as well. Of the offer
// wall only the first number is kept.
struct Asker : PLAdsDelegate {
    std::vector<int> heard;
    void onVideoAdResponse(int result) override { heard.push_back(result); }
    void onOfferWallAdResponse(int total, int) override { heard.push_back(total); }
};

TEST_F(VideoTest, GemsArePaidOnceAndOnlyForAWatchedFilmThatWasAskedFor) {
    endFilm(kVideoAdWatched);
    EXPECT_EQ(player()->getBucks(), 10);
    ads()->showRewardedVideo(kRewardedVideoGems);
    EXPECT_EQ(videos, 1);
    // A result of "none" ends a request for gems: the film reported as watched straight after it
    // pays nothing, and the purse stays at 10 until the player asks again.
    endFilm(kVideoAdNone);
    endFilm(kVideoAdWatched);
    EXPECT_EQ(player()->getBucks(), 10);
    EXPECT_EQ(messages(), std::vector<std::string>{"No advert today Please look again later."});
    ads()->showRewardedVideo(kRewardedVideoGems);
    // The same end is reported twice for one request. Only the first may pay, so 10 gems become 12
    // and not 14, and a single message is shown.
    for (int report = 0; report < 2; ++report) endFilm(kVideoAdWatched);
    EXPECT_EQ(player()->getBucks(), 12);
    EXPECT_EQ(items(), 0);
    EXPECT_EQ(messages(), std::vector<std::string>{"Congratulations! 2 gems for you!"});
}

TEST_F(VideoTest, AFilmThatEndsWhileTheFarmIsLoadedIsPaidWhenItStands) {
    ads()->showRewardedVideo(kRewardedVideoGems);
    // With the main controller gone there is no farm to pay into. The result has to be kept
    // meanwhile: two seconds later there are still 10 gems, and the 2 arrive once loadObjects has
    // built the farm again.
    controller()->flushMainController();
    ASSERT_FALSE(PLMainController::getMainController());
    endFilm(kVideoAdWatched);
    seconds(2);
    EXPECT_EQ(player()->getBucks(), 10);
    controller()->loadObjects();
    seconds(2);
    EXPECT_EQ(player()->getBucks(), 12);
}

TEST_F(VideoTest, AnItemIsOfferedWhenAFilmIsThereAndPaidOnce) {
    // The item offered is drawn at random. With the generator pinned the draws are the same in
    // each run, so the check for more than one picture below cannot fail by chance.
    Random::pin(1);
    hasVideo = false;
    EXPECT_FALSE(ads()->showSpcialItemPopUp());
    hasVideo = true;
    // A pop-up waiting in the start-up queue holds the offer back although a film is there.
    // Abandoning the pop-ups empties that queue too, which is why the loop below can show its
    // offers.
    popUps()->addStartUpPopUp(PLCustomItemPopUp::getInstance(kCustomItemForVideo, nullptr, "3_5_1"), 1);
    EXPECT_FALSE(ads()->showSpcialItemPopUp());
    popUps()->abandonPopUps();
    EXPECT_FALSE(offer());
    std::set<std::string> offered;
    for (int i = 0; i < 5; ++i) {
        ASSERT_TRUE(ads()->showSpcialItemPopUp());
        // The picture's file name stands for the item. Being a set, offered grows only when a
        // different one comes up, so a size above 1 proves that the choice varies.
        offered.insert(dynamic_cast<Sprite&>(*memberOf(offer(), "spItemIcon")).getTexture()->getFile());
        popUps()->abandonPopUps();
    }
    EXPECT_GT(offered.size(), 1u);

    ASSERT_TRUE(ads()->showSpcialItemPopUp());
    const Ref<PLCustomItemPopUp> above(PLCustomItemPopUp::getInstance(kCustomItemDoubleBonus, nullptr, ""));
    popUps()->addAndShowPopUp(above);                 // something else came to lie upon it
    // The button belongs to the lower pop-up. Paying has to close that one and not whatever lies
    // on top, hence the check that the upper one is what offer() still finds. The item takes the
    // place of gems, so the purse stays at 10.
    ads()->btnBuyOfferPressed();
    for (int report = 0; report < 2; ++report) endFilm(kVideoAdWatched);
    EXPECT_EQ(items(), 1);
    EXPECT_EQ(player()->getBucks(), 10);
    EXPECT_EQ(offer(), above);
    EXPECT_EQ(messages().size(), 1U);
}

TEST_F(VideoTest, WhoeverAskedHearsTheResultUnlessHeIsGone) {
    {
        // The block ends the asker's life while its last request is still open. The two reports
        // after it must neither reach the dead object nor fall back to paying the player.
        Asker popUp;
        ads()->showRewardedVideoAdsWithDelegate(&popUp);
        // For a delegate "none" does not close the request, so the first "watched" is still heard;
        // the third report comes after the close and is dropped.
        for (const int result : {kVideoAdNone, kVideoAdWatched, kVideoAdWatched}) endFilm(result); // another kit had one
        // No delegate is passed here, yet popUp hears the 40: a null leaves the earlier asker in
        // place.
        ads()->showOfferWallWithDelegate(nullptr, "GemsOfferWall");
        ads()->onOfferWallResponse(40, 40);
        EXPECT_EQ(popUp.heard, (std::vector<int>{kVideoAdNone, kVideoAdWatched, 40}));
        ads()->showRewardedVideoAdsWithDelegate(&popUp);
    }
    endFilm(kVideoAdWatched);
    ads()->onOfferWallResponse(50, 50);
    EXPECT_EQ(player()->getBucks(), 10);
    EXPECT_EQ(items(), 0);
}

// Each of the kit's five calls is written down in heard instead of being carried out, as its name,
// its first number if it has arguments, and a semicolon, for example "getNativeAdds 3; ".
// Comparing that text checks the calls, their numbers and their order at once.
class NativeAdsTest : public StorageWorld {
protected:
    static constexpr const char* KIT = "com/orv/analytics/InMobiHelper";

    NativeAdsTest() {
        for (const char* call : {"getNativeAdds", "nativeAdAtached", "nativeAdDetached", "nativeAdHandleClick", "clearNativeAdsData"})
            Java::standIn(KIT, call, [this, call](const Java::Arguments& a) {
                heard += std::string(call) + (a.empty() ? "" : " " + std::to_string(std::get<std::int32_t>(a.at(0)))) + "; ";
                return Java::Value();
            });
    }
    ~NativeAdsTest() override {
        InMobiManager::releaseShared();
        VGGameConfig::releaseShared();
    }

    // Every other row gets one.
    void switchOn() {
        // The application's settings are changed first and the shared objects released afterwards,
        // so that they are built anew from the changed text. In the other order they could still
        // hold the old one.
        const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
        map->setBool("kits_on", true);
        application = WTJsonUtil::getStringFromMap(map);
        VGGameConfig::releaseShared();
        InMobiManager::releaseShared();
        const char* server = R"({"CustomConfig":{"marketing_sdks":{"inmobi":{"enabled":1}},"inmobi_native_ads_prob":[1.0,-1.0]}})";
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(server)));
    }
    static InMobiManager* ads() { return InMobiManager::sharedInstance(); }
    // Hands over the record and empties it, so each check sees only the calls made since the one
    // before.
    std::string said() { return std::exchange(heard, ""); }
    std::string heard;
};

TEST_F(NativeAdsTest, NothingHappensWhileTheKitIsOff) {
    ads()->reloadNativeAds(100);
    for (int row = 0; row < 100; ++row) EXPECT_FALSE(ads()->isNativeAdLocation(row));
    ads()->removeAllAds();
    EXPECT_EQ(said(), "");
}

TEST_F(NativeAdsTest, RowsAreDrawnAndFilledWithWhatCanBeRead) {
    switchOn();
    ads()->reloadNativeAds(6);
    // Of six rows, 0, 2 and 4 become advertisements, so three are asked for, after the old ones
    // have been cleared.
    EXPECT_EQ(said(), "clearNativeAdsData; getNativeAdds 3; ");
    std::vector<int> rows;
    // Runs one row past either end of 0 to 5. Rows 0, 2 and 4 map to 0, 1 and 2; the rows between
    // and outside give -1.
    for (int row = -1; row < 7; ++row) rows.push_back(ads()->covertAdLocationToIndex(row));
    EXPECT_EQ(rows, (std::vector<int>{-1, 0, -1, 1, -1, 2, -1, -1}));
    EXPECT_EQ(ads()->covertIndexToAdLocation(2), 4);

    ads()->onAdLoaded(1, R"({"title":"Bees"})");
    for (const char* damaged : {"", "{", "[]", "{}", "null"}) ads()->onAdLoaded(2, damaged);
    // The valid numbers are 0 to 2, so 3 is the first one too many. Numbers from the kit are not
    // to be used as an index unchecked.
    for (const int index : {-1, 3, 1'000'000}) {
        ads()->onAdLoaded(index, R"({"title":"Late"})");
        ads()->nativeAdAtached(index);
        EXPECT_FALSE(ads()->getNativeAdforIndex(index));
        EXPECT_EQ(ads()->covertIndexToAdLocation(index), -1);
    }
    EXPECT_EQ(WTMap::getStringValueForKey(ads()->getNativeAdforLocation(2), "title", ""), "Bees");
    EXPECT_FALSE(ads()->isNativeAdLoaded(4));

    // Attaching twice is told to the kit once. Removing then detaches what was attached before it
    // clears, and an answer that comes later finds no row.
    for (int page = 0; page < 2; ++page) ads()->nativeAdAtached(1);
    EXPECT_EQ(said(), "nativeAdAtached 1; ");
    ads()->removeAllAds();
    EXPECT_EQ(said(), "nativeAdDetached 1; clearNativeAdsData; ");
    ads()->onAdLoaded(1, R"({"title":"Late"})");
    EXPECT_FALSE(ads()->isNativeAdLocation(2));
}

// It takes a seller's place when it has loaded: who was about to visit him does not leave the game instead.
TEST_F(NativeAdsTest, ARowThatHasJustBecomeOneHearsNoTap) {
    switchOn();
    Server server;
    popUps()->open(PLNewsPaperLayer::getInstance(), kPopUpNewspaper);
    seconds(0.4f);
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000},"Response":{"newspaper":[)"
                  R"({"meta_id":"3_1_1","user_id":"2001","user_name":"Rose","quantity":2,"price":9}]}})");
    seconds(1);
    const Ref<PLNewsPaperLayer> paper = popUp<PLNewsPaperLayer>(kPopUpNewspaper);
    for (const char* place : {"appTitleLabel", "actionLabel"}) {
        // A freshly loaded row ignores taps for a time that lies between 0.2 and 0.4 seconds. Each
        // load starts that time anew, so the short wait fails again for the second label although
        // the row was already an advertisement.
        for (const float later : {0.2f, 0.4f}) {
            SCOPED_TRACE(::testing::Message() << place << " after " << later << " s");
            said();
            ads()->onAdLoaded(0, R"({"title":"Bees"})");
            seconds(later);
            const Node* target = memberOf(paper, place);
            // A node's position is given in its parent's space, so it is the parent that converts
            // it to the place on the screen.
            const Point at = target->getParent()->convertToWorldSpace(target->getPosition());
            tap(at.x, at.y);
            EXPECT_EQ(said().find("nativeAdHandleClick") != std::string::npos, later > 0.3f);
            EXPECT_TRUE(paper->getParent());
        }
    }
}

TEST_F(NativeAdsTest, AnIconKeepsItsSizeAndStaysBlankWhenItCannotBeRead) {
    std::vector<int> requests;
    Java::standIn("com/orv/wintrel/core/HostBridge", "httpGet", [&](const Java::Arguments& a) {
        requests.push_back(std::get<std::int32_t>(a.at(1)));
        return Java::Value();
    });
    const std::string picture = Files::read("truck.png").value_or("");
    // The address is the same throughout. A body that is no picture, no answer at all, and a
    // picture sent with 404 leave the icon blank and are not remembered, so each new icon asks
    // again. After the good answer the fifth icon needs no request, which leaves four.
    for (const auto& [status, body, shows] :
        {std::tuple{200, std::string("no picture"), false}, {0, std::string(), false}, {404, picture, false}, {200, picture, true}}) {
        const Ref<PLURLSprite> icon(PLURLSprite::create("https://ads.example/icon.png", {75, 75}));
        WebClient::answer(requests.back(), status, body);
        ASSERT_EQ(icon->getTexture() != nullptr, shows) << status;
        if (!shows) continue;
        EXPECT_FLOAT_EQ(icon->getContentSize().width * icon->getScaleX(), 75);
        EXPECT_FLOAT_EQ(icon->getContentSize().height * icon->getScaleY(), 75);
    }
    EXPECT_TRUE(PLURLSprite::create("https://ads.example/icon.png", {75, 75})->getTexture());
    EXPECT_EQ(requests.size(), 4U);                   // known by now
}

}
