// The social network: one fetch for each friend's picture, and a list of friends that follows the network's and loses
// nobody when an answer is damaged.
#include "farm/FarmWorld.h"

#include "PLCannedMessageReplyPopUp.h"
#include "PLFacebookManager.h"
#include "PLGameDBManager.h"
#include "PLProfileImageDelegate.h"
#include "PLProfileImageManager.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLSocialManagerDelegate.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "PLWriteCustomMessagePopUp.h"
#include "VXNSocialWrapper.h"
#include "catalogue/Server.h"

namespace {

class NetworkTest : public FarmWorld {
protected:
    NetworkTest() {
        // The first argument of the call is the number under which the picture is asked for. The
        // tests give it back with the picture, so that the manager can tell which request has been
        // answered.
        Java::standIn("com/orv/wintrel/modules/UtilHelper", "getPictureForFacebookId",
            [this](const Java::Arguments& a) { return asked.push_back(std::get<std::int32_t>(a[0])), Java::Value(); });
        PLGameDBManager::sharedInstance(true)->populateGameDB();
    }
    ~NetworkTest() override {
        PLFacebookManager::releaseShared();
        PLProfileImageManager::releaseShared();
        PLSocialMessageManager::releaseShared();
        PLSocialManagerTwo::releaseShared();
        PLGameDBManager::releaseShared();
    }
    // The response is raw JSON and must be complete in itself; "{}" stands for a success that says
    // nothing more.
    void answer(const std::string& response) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":)" + response + "}");
    }
    std::vector<int> asked;
    Server server;
};

// Writes down each call as id, info and "!" for a picture or "?" for none. One string thus shows
// who was called, in what order and how often.
struct View : PLProfileImageDelegate {
    std::string got;
    void updateImageTextureForId(const std::string& id, const std::string& info, Texture* picture) override {
        got += id + info + (picture ? "! " : "? ");
    }
};

TEST_F(NetworkTest, APictureIsFetchedOnceForAllWhoWait) {
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    View one, other;
    // Registers the view together with its info and asks with the tag this gives. The result is
    // null as long as the picture has not arrived.
    const auto ask = [&](View& view, const char* info) {
        return pictures->getTextureForId("901", pictures->setDelegateAndGetTag(&view, info));
    };
    {
        // This view is destroyed while its request still runs. The picture must not be delivered
        // to it, yet the request serves the next one who asks, so only one has been sent.
        View gone;
        EXPECT_EQ(ask(gone, "x"), nullptr);
    }
    EXPECT_EQ(ask(one, "a"), nullptr);
    EXPECT_EQ(asked.size(), 1u);
    // A file that cannot be read calls nobody and ends the request, so that the next question
    // starts a new one.
    VXNSocialWrapper::sharedInstance()->onSocialProffileImageDownload("nothing.png", asked.back(), "901");
    EXPECT_EQ(one.got, "");
    // The same view asks again with another info, and the later one replaces the first: it is
    // called with "b" and no longer with "a".
    ask(one, "b");
    ask(other, "c");
    ASSERT_EQ(asked.size(), 2u) << "an unreadable picture is fetched again";
    VXNSocialWrapper::sharedInstance()->onSocialProffileImageDownload("userDefaultDP.png", asked.back(), "901");
    EXPECT_EQ(one.got + other.got, "901b! 901c! ");
    // From now on the picture is there at once, without a call to the view and without a third
    // request.
    EXPECT_TRUE(ask(one, "d"));
    EXPECT_EQ(asked.size(), 2u);
}

// Opened before the picture is there, they get it when it comes.
TEST_F(NetworkTest, MessagesShowTheirFriendsPicture) {
    const Ref<WTMap> map =
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"cid":"3001","user_name":"Joe","facebook_id":"901","level":5})"));
    const Ref<PLSocialModelTwo> joe = makeRef<PLSocialModelTwo>();
    joe->populate(map);
    const Ref<PLSocialMessageModel> request = makeRef<PLSocialMessageModel>();
    // Four windows show the same friend. All are built before the picture arrives and together set
    // off one request.
    const Ref<PLBasePopUp> read(PLReadSocialMessagePopUp::getInstance(nullptr, joe, kSocialTabFriends)),
        ask(PLWriteCannedSocialMessagePopUp::getInstance(joe, false)), write(PLWriteCustomMessagePopUp::getInstance(joe, ask)),
        answer(PLCannedMessageReplyPopUp::getInstance(joe, request, kMessageAnswerOk, static_cast<PLReadSocialMessagePopUp*>(read.get())));
    ASSERT_EQ(asked.size(), 1u);
    VXNSocialWrapper::sharedInstance()->onSocialProffileImageDownload("bot50.png", asked.back(), "901");
    // Asked with -1 in place of a tag, as no delegate is to be called. The windows must show this
    // same texture and not a copy of it.
    const Texture* picture = PLProfileImageManager::getSharedInstance(true)->getTextureForId("901", -1);
    ASSERT_TRUE(picture);
    for (PLBasePopUp* popUp : {read.get(), ask.get(), write.get(), answer.get()})
        EXPECT_EQ(dynamic_cast<Sprite*>(memberOf(popUp, "profilePicSp_"))->getTexture(), picture);
}

// Keeps the outcomes in the order in which they were heard, so a repeated or missing call shows in
// the string.
struct Caller : PLSocialManagerDelegate {
    std::string heard;
    void onFacebookConnectSuccess() override { heard += "connected "; }
    void onFacebookConnectFailed() override { heard += "failed "; }
};

TEST_F(NetworkTest, FriendsFollowTheNetwork) {
    // The social_id is too large for 32 bits and has to appear whole in the request that removes
    // her.
    PLGameDBManager::sharedInstance(true)->execute(
        "INSERT INTO social_linked_users (cid, user_name, facebook_id, user_level, relation, social_id) VALUES('2001', 'Rose', '902', 5, 1, 5000000000)");
    const auto friends = [] {
        return PLGameDBManager::sharedInstance(true)->getNumber("SELECT count(*) FROM social_linked_users WHERE relation > -1");
    };
    PLFacebookManager* network = PLFacebookManager::getSharedInstance(true);
    Caller caller;
    network->facebookConnectWithDelegate(&caller);
    // A profile without an id means that nobody is logged in. The caller stays registered after
    // the failure and hears of the success later without asking again.
    network->SLSocialWrapperInstalledFriendsSuccess("{}", "{}");
    EXPECT_EQ(caller.heard, "failed ") << "nobody is logged in";
    // The steps follow one another: the account is registered first, and the answer to that
    // reports the connection and sends the difference between the two lists of friends.
    network->SLSocialWrapperInstalledFriendsSuccess("{}", R"({"id":"900","name":"Ann"})");
    EXPECT_TRUE(server.requests.back().url.ends_with("/register_fb")) << server.requests.back().url;
    answer("{}");
    EXPECT_EQ(caller.heard, "failed connected ");
    EXPECT_EQ(player()->getFacebookId(), "900");
    EXPECT_TRUE(server.requests.back().url.ends_with("/social/fbdelta")) << server.requests.back().url;
    EXPECT_NE(server.requests.back().body.find(R"("del":[])"), std::string::npos)
        << "an answer without a list takes nobody away: " << server.requests.back().body;
    answer("{}");
    EXPECT_EQ(friends(), 1);
    // The first friend has a uid; the second has uid 0, so the id "903" is taken for him. Rose's
    // 902 is not on the list, so she is sent as one to be removed, under her social_id.
    network->SLSocialWrapperInstalledFriendsSuccess(R"({"data":[{"uid":901},{"uid":0,"id":"903"}]})", R"({"id":"900"})");
    const std::string& body = server.requests.back().body;
    for (const char* part : {"5000000000", R"("facebook_id":"901")", R"("facebook_id":"903")"})
        EXPECT_NE(body.find(part), std::string::npos) << part << " in " << body;
    // She leaves the local list once the server has confirmed it.
    answer("{}");
    EXPECT_EQ(friends(), 0);
}

// Their letters count as long as there is a tab that has them, also while the game server says nothing about them.
TEST_F(NetworkTest, LettersOfTheNetworksFriendsCountWhileItIsConnected) {
    PLGameDBManager* database = PLGameDBManager::sharedInstance(true);
    database->execute(
        "INSERT INTO social_linked_users (cid, user_name, facebook_id, user_level, relation, social_id, is_needy) VALUES('2001', 'Rose', '902', 5, 1, 7, 1)");
    // Written straight into the table, past the store, so the count has to be loaded by hand
    // below.
    database->execute(
        "INSERT INTO social_messages (msg_id, sender_id, receiver_id, msg_time) VALUES(1, '2001', ?, 100)", {player()->getUserId()});
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    PLSocialMessageManager* letters = PLSocialMessageManager::getSharedInstance(true);
    letters->loadUnreadMsgCount();
    PLFacebookManager* network = PLFacebookManager::getSharedInstance(true);
    // The flag is compared with the numbers directly: connected means exactly one letter, one
    // friend with letters and one needy friend, and otherwise none of them.
    const auto expectHer = [&](bool connected) {
        EXPECT_EQ(letters->getUnreadMessageCount(), connected);
        EXPECT_EQ(social->getFriendsWithLettersCount(), connected);
        EXPECT_EQ(social->getNeedy()->count(), connected);
    };
    // Goes both ways twice, so that nothing left over from the last change can pass for a correct
    // count.
    for (const bool connected : {false, true, false, true}) {
        network->setIsFacebookConnected(connected);
        expectHer(connected);
    }
    // The loop ends connected, so a failed connection has something to take away and must do the
    // same as disconnecting.
    network->facebookConnectionFailed("");
    expectHer(false);
}

TEST_F(NetworkTest, AForeignAccountDoesNotTakeTheFarm) {
    // The farm already belongs to account 900. When the network reports 666, the id must stay,
    // nothing may reach the server, and the caller hears nothing yet.
    player()->setIsFacebookConnected(true);
    player()->setFaceBookId("900");
    Caller caller;
    PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(&caller);
    PLFacebookManager::getSharedInstance(true)->SLSocialWrapperInstalledFriendsSuccess("{}", R"({"id":"666"})");
    EXPECT_EQ(player()->getFacebookId(), "900");
    EXPECT_TRUE(server.requests.empty());
    EXPECT_EQ(caller.heard, "") << "it hears when the player has read why";
}

}
