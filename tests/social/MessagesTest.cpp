// Messages between friends: each is stored once, counted until it is read, and kept for a month; nobody is flooded.
#include "farm/FarmWorld.h"

#include "PLFacebookManager.h"
#include "PLGameDBManager.h"
#include "PLGameRestartManager.h"
#include "PLHudRest.h"
#include "PLPopUpManager.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "PLSocialModelTwo.h"
#include "PLUserState.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "PLWriteCustomMessagePopUp.h"
#include "catalogue/Server.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"

#include <functional>

namespace {

// These tests play the game server by hand: a test lets the store send a request, answers it with
// letters, and then checks the unread count, the local database or the windows that show them. The
// store, the friends and the database are shared instances, so what one step leaves behind is what
// the next one meets. A letter counts here because its sender has a row in social_linked_users,
// and the fixture puts Rose there for that reason.
class MessagesTest : public FarmWorld {
protected:
    MessagesTest() {
        PLGameDBManager::sharedInstance(true)->populateGameDB();
        PLGameDBManager::sharedInstance(true)->execute(
            "INSERT INTO social_linked_users (cid, user_name, user_level, relation, social_id) VALUES('2001', 'Rose', 5, 7, 2)");
    }
    // The shared instances outlive the test object, so they are released here; otherwise letters,
    // friends and marks would leak into the next test.
    ~MessagesTest() override {
        PLFacebookManager::releaseShared();
        PLSocialMessageManager::releaseShared();
        PLSocialManagerTwo::releaseShared();
        PLGameDBManager::releaseShared();
    }
    // Asked for anew at each use and never kept in a variable, because some tests release the
    // manager halfway to imitate a restart, and a kept pointer would then dangle.
    static PLSocialMessageManager* store() { return PLSocialMessageManager::getSharedInstance(true); }
    // The text goes into the JSON as it stands, so a double quote or a backslash in it would break
    // the answer. The receiver is the current player, and the sender is Rose unless a test names
    // somebody else.
    static std::string message(int id, std::int64_t at, const std::string& text = "hello", const std::string& sender = "2001") {
        return R"({"cid":)" + std::to_string(id) + R"(,"sent_at":)" + std::to_string(at) + R"(,"message":")" + text + R"(","sender_id":")" +
               sender + R"(","receiver_id":")" + player()->getUserId() + R"(","message_type":6})";
    }
    // Wraps the letters, joined by commas, in the envelope of a successful answer; an empty string
    // gives an empty list. With more set, the store is told that another page exists, and it asks
    // for that page at once if this one brought something new.
    void answer(const std::string& messages, bool more = false) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{"messages":[)" +
                      messages + R"(],"has_more":)" + (more ? "true" : "false") + "}}");
    }
    static Ref<WTArray> lettersFromRose() { return Ref<WTArray>::adopt(store()->getSocialMessageModelsR("2001")); }
    // Rose is built from JSON here and not read from the database, and letters may be null. The
    // pointer that comes back is not owned, so a test that looks at the window after it has closed
    // must hold it in a Ref, as the test about the end of a friendship does.
    static PLReadSocialMessagePopUp* open(const Ref<WTArray>& letters) {
        const Ref<PLSocialModelTwo> rose = makeRef<PLSocialModelTwo>();
        rose->populate(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"cid":"2001","user_name":"Rose","relation":7})")));
        auto* popUp = PLReadSocialMessagePopUp::getInstance(letters, rose, kSocialTabFriends);
        state()->getPopUpManager()->open(popUp, kPopUpNoTag);
        return popUp;
    }
    Server server;
};

// Their number calls to a button that the first lessons do not let anybody press.
TEST_F(MessagesTest, TheirNumberWaitsForTheLessons) {
    store()->requestServerForMessages();
    answer(message(1, 100));
    // With no menu allowed the bubble must stay away although one letter is unread. Ending the
    // lesson has to bring it back without another fetch.
    PLHudRest lesson = PLHudRest::begin(kControlMenuNone);
    EXPECT_FALSE(onHud("socialCountBubbleIcon"));
    lesson.end();
    EXPECT_TRUE(onHud("socialCountBubbleIcon"));
}

// The time from one fetch to the next is longer than many a visit.
TEST_F(MessagesTest, WhoComesBackSeesAtOnceWhatHasCome) {
    store()->requestServerForMessages();
    answer("");
    // Remembered so that the search below skips the first fetch, whose address looks the same.
    const std::size_t asked = server.requests.size();
    PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
    // The time sync may send other requests as well, so the fetch is looked for by its address and
    // not taken from the end of the list.
    const auto fetch = std::find_if(server.requests.begin() + static_cast<std::ptrdiff_t>(asked), server.requests.end(),
        [](const auto& one) { return one.url.find("/messages?") != std::string::npos; });
    ASSERT_NE(fetch, server.requests.end());
    // Written out by hand because this answer goes to one particular request by its id, which
    // answer() cannot choose.
    const std::string letter =
        R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{"messages":[)" + message(1, 100) +
        "]}}";
    // The digest is computed over exactly the text that is delivered. The frame that follows lets
    // the posted answer be worked through before anything is checked.
    WTNetworkHandler::postFetchSuccess(fetch->id, letter, WTServerDigest::getDigest(letter));
    frames(1);
    EXPECT_TRUE(onHud("socialCountBubbleIcon"));
    EXPECT_TRUE(store()->handleSocialMessageReading(1, "2001"));
    EXPECT_FALSE(onHud("socialCountBubbleIcon")) << "the last one was read";
}

// He wrote one, left before it had arrived, and comes back; or he writes while others are being fetched.
TEST_F(MessagesTest, WhatTheOwnLetterHeldUpIsFetchedWhenItHasArrived) {
    const std::string arrived = R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})";
    int id = 0;
    // Four rounds: the fetch is wanted before or after the sending starts, and the sending
    // succeeds or fails. In each of them a fetch must follow when the sending has ended.
    for (const bool fetching : {false, true})
        for (const bool lost : {false, true}) {
            if (fetching) store()->getMessagesFromServer();
            store()->handleSocialMessageSending("2001", "hello", nullptr, kMessageFreeText, nullptr);
            if (!fetching) store()->getMessagesFromServer();
            // In both orders the sending is the newest request at this point. A fetch that was
            // asked for after it has not gone out yet.
            ASSERT_TRUE(server.requests.back().url.ends_with("/messages/send")) << server.requests.back().url;
            if (lost) server.fail(3);
            else server.answer(arrived);
            ASSERT_NE(server.requests.back().url.find("/messages?"), std::string::npos) << fetching << lost;
            // A new id and a later time in each round make the letter new to the store. Nothing is
            // read in between, so the unread count equals the id: 1, 2, 3, 4.
            ++id;
            answer(message(id, 100 + id));
            EXPECT_EQ(store()->getUnreadMessageCount(), id);
        }
    // The counterpart: with no fetch wanted, the sending itself is the one request that is added,
    // and its answer sets off none.
    const std::size_t asked = server.requests.size();
    store()->handleSocialMessageSending("2001", "hello", nullptr, kMessageFreeText, nullptr);
    server.answer(arrived);
    EXPECT_EQ(server.requests.size(), asked + 1) << "nothing waited";
}

// Each letter that the button counts is on a card of the open tab or behind one with a number, also when that was open before.
// They come while a new follower is being looked at, whose card says so only once.
TEST_F(MessagesTest, EachIsFoundBehindATabThatSaysSo) {
    PLGameDBManager::sharedInstance(true)->execute(
        "INSERT INTO social_linked_users (cid, user_name, user_level, relation, social_id, updated_time) VALUES('4001', 'Mia', 5, 4, 3, 9), ('3001', 'Joe', 5, 3, 4, 0)");
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    // The tab is chosen before the panel opens, so the letters arrive while the followers are
    // already on display and the open cards have to change.
    PLSocialManagerTwo::getSharedInstance(true)->setSelectedTab(kSocialTabFollowers);
    hud->socialClicked();
    seconds(1);
    store()->requestServerForMessages();
    // Five letters arrive and four count: two from Rose, one from Joe and one from Mia. The sender
    // 666 has no row among the linked users.
    answer(message(1, 100) + "," + message(2, 101) + "," + message(3, 102, "hello", "3001") + "," + message(4, 103, "hello", "4001") + "," +
           message(5, 104, "who?", "666"));
    EXPECT_EQ(store()->getUnreadMessageCount(), 4);
    // A hidden badge reads as an empty string, so one comparison covers both whether it shows and
    // what it says. The number is the text of the badge's last child; a child of another type
    // makes the cast throw.
    const auto read = [](Node* badge) {
        return badge->isVisible() ? dynamic_cast<Label&>(*badge->getChildren().back()).getString() : "";
    };
    Node* cards = memberOf(hud, "tableNode_");
    EXPECT_EQ(read(memberOf(cards, "socialCountBubbleIcon")), "1");
    EXPECT_TRUE(memberOf(cards, "notificationSp_")->isVisible());
    // Looks only at the direct children of the panel's background. The cards have a member called
    // notificationSp_ too, so a search through the whole panel could find the wrong one. A missing
    // badge throws its name and does not pass for a hidden one.
    const auto tabBadge = [hud](const char* name) -> Node* {
        for (const Ref<Node>& part : memberOf(hud, "socialBackground")->getChildren())
            if (std::string_view(part->getMemberName()) == name) return part.get();
        throw std::runtime_error(name);
    };
    // The first row, without a tab, is the panel as it was opened, on the followers. An open tab
    // carries no number itself, since its cards show the letters. The two numbers add up to 3, as
    // many as there are senders, and not to the 4 letters, because Rose wrote two.
    const struct { const char *tab, *friends, *followers; } TABS[] = {
        {nullptr, "2", ""}, {"latestHelpersMenuItem_", "2", "1"}, {"friendsMenuItem_", "", "1"}, {"followersMenuItem_", "2", ""}};
    for (const auto& [tab, friends, followers] : TABS) {
        if (tab) dynamic_cast<MenuItem*>(memberOf(hud, tab))->activate();
        EXPECT_EQ(read(tabBadge("friendNotificationSp_")), friends) << (tab ? tab : "at first");
        EXPECT_EQ(read(tabBadge("notificationSp_")), followers) << (tab ? tab : "at first");
    }
}

// Somebody becomes a friend while their tab is open, another one is none any more: the cards are of those whose letters count.
TEST_F(MessagesTest, WhoseLettersCountIsOnTheOpenTab) {
    store()->requestServerForMessages();
    // Nobody with the id 5001 is known yet, so of these three letters only Rose's counts for now.
    // The other two are stored all the same and start to count when their sender becomes a friend.
    answer(message(1, 100) + "," + message(2, 101, "hello", "5001") + "," + message(3, 102, "hello", "5001"));
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    social->setSelectedTab(kSocialTabFriends);
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    hud->socialClicked();
    seconds(1);
    // Collects the text of each userLabel_ below a node, each followed by a space. It is a
    // std::function because the lambda calls itself for the children.
    const std::function<std::string(Node*)> names = [&](Node* below) {
        std::string all;
        if (below->getMemberName() == std::string_view("userLabel_")) all = dynamic_cast<Label*>(below)->getString() + " ";
        for (const Ref<Node>& child : below->getChildren()) all += names(child);
        return all;
    };
    EXPECT_NE(names(hud).find("Rose"), std::string::npos) << names(hud);
    EXPECT_EQ(store()->getUnreadMessageCount(), 1);
    social->requestServerForSocialUpdate();
    // One answer changes both relations: Rose leaves the friends and Mia joins them. The unread
    // count goes from Rose's 1 to Mia's 2 without a new fetch of letters, while the panel stays
    // open.
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{"social_users":[)"
                  R"({"cid":"2001","user_name":"Rose","facebook_id":"","level":5,"relation":502,"social_id":2,"timestamp":30},)"
                  R"({"cid":"5001","user_name":"Mia","facebook_id":"","level":5,"relation":7,"social_id":5,"timestamp":31}]}})");
    frames(1);
    EXPECT_EQ(names(hud).find("Rose"), std::string::npos) << names(hud);
    EXPECT_NE(names(hud).find("Mia"), std::string::npos) << names(hud);
    EXPECT_EQ(store()->getUnreadMessageCount(), 2);
    PLGameDBManager::sharedInstance(true)->execute(
        "INSERT INTO social_linked_users (cid, user_name, user_level, relation, social_id) VALUES('6001', 'Ann', 5, 1, 6)");
    // Ann's row is added while the panel is open. Connecting must bring her card and disconnecting
    // must take it away again, so the order covers both directions.
    for (const bool connected : {true, false}) {
        PLFacebookManager::getSharedInstance(true)->setIsFacebookConnected(connected);
        EXPECT_EQ(names(hud).find("Ann") != std::string::npos, connected) << names(hud) << "of the network";
    }
}

TEST_F(MessagesTest, ArriveOnceAndAreUnreadUntilTheyAreRead) {
    store()->requestServerForMessages();
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=0")) << server.requests.back().url;
    // The doubled quote is read back as a single one further down. The stranger's letter is the
    // latest of the page and still moves the mark to 102, though it does not count.
    answer(message(1, 100, "it''s here") + "," + message(2, 101) + "," + message(3, 102, "who?", "666"), true);
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=102")) << server.requests.back().url;
    const std::size_t asked = server.requests.size();
    // The page holds nothing but a letter that is already stored, yet promises more. The store
    // must stop here, or it would ask for the same page without end.
    answer(message(1, 100, "again"), true);
    EXPECT_EQ(server.requests.size(), asked) << "the server repeats itself";
    EXPECT_EQ(store()->getUnreadMessageCount(), 2) << "a stranger does not count";
    const Ref<WTArray> list = Ref<WTArray>::adopt(store()->getSocialMessageModelsR("2001"));
    ASSERT_EQ(list->count(), 2u);
    EXPECT_EQ(list->getValueAtIndex<PLSocialMessageModel>(1)->getMessageStr(), "it's here");
    EXPECT_TRUE(store()->handleSocialMessageReading(2, "2001"));
    EXPECT_EQ(store()->getUnReadMessageCount("2001"), 1);
    // The newest letter comes first, so index 0 is letter 2, which has just been read. Letter 1
    // remains, still unread, which gives a total of 1 here and a count of 1 after the restart.
    EXPECT_TRUE(store()->handleSocialMessageDeletion(list->getValueAtIndex<PLSocialMessageModel>(0)));
    EXPECT_EQ(store()->getTotalMessagesAgainstUserId("2001"), 1);
    // Releasing the manager imitates a new start: the next one knows nothing and has to take its
    // count from the database.
    PLSocialMessageManager::releaseShared();
    store()->loadUnreadMsgCount();
    EXPECT_EQ(store()->getUnreadMessageCount(), 1) << "after a start";
}

// One message of the future would let all others arrive as read.
TEST_F(MessagesTest, OneThatIsDatedLaterHidesNoOther) {
    const std::int64_t year = 365 * 86'400;
    // Sends a fetch and checks from which time on it asks. That time is the store's mark, so each
    // call shows how far the mark has moved.
    const auto asksSince = [this](std::int64_t time) {
        store()->getMessagesFromServer();
        EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=" + std::to_string(time))) << server.requests.back().url;
    };
    asksSince(0);
    // The mark goes to START - 50 and not to the letter dated a year ahead. With the later one,
    // letter 3 at START - 40 would lie before the mark and never be asked for.
    answer(message(1, START - 50) + "," + message(2, START + year));
    asksSince(START - 50);
    answer(message(2, START + year) + "," + message(3, START - 40));
    EXPECT_EQ(store()->getUnreadMessageCount(), 3);
    Ref<WTArray> list = Ref<WTArray>::adopt(store()->getSocialMessageModelsR("2001"));
    // Index 0 is the letter with the latest date, so the one from the future is thrown away. It
    // lies after the mark and the server keeps sending it, so the store has to know that it was
    // deleted.
    EXPECT_TRUE(store()->handleSocialMessageDeletion(list->getValueAtIndex<PLSocialMessageModel>(0)));
    asksSince(START - 40);
    answer(message(2, START + year));
    EXPECT_EQ(store()->getUnreadMessageCount(), 2) << "what was thrown away does not come back";
    // Marks that an earlier version left in the future
    PLGameDBManager::sharedInstance(true)->updateConstantInDb(store()->getSocialMsgTsConstantName(), START + year);
    state()->getUserStats()->setSocialMsgTS(START + year);
    PLSocialMessageManager::releaseShared();
    Clock::pin(946'684'800);                          // an empty battery: no mark falls, none rises
    asksSince(START + year);
    // Once the clock is right again the mark lies in the future and must fall. It falls to START -
    // 40, the time of letter 3, the latest one left. Letters 1 and 3 are still unread, and letter
    // 4 makes three.
    Clock::pin(static_cast<double>(START));
    asksSince(START - 40);
    answer(message(4, START - 30));
    EXPECT_EQ(store()->getUnreadMessageCount(), 3);
}

// They carry the server's time: a phone that is a day behind gets them at once, and does not ask for the same page for ever.
TEST_F(MessagesTest, AClockThatIsBehindKeepsNoneBack) {
    // By this clock both letters below are dated almost a day ahead. Even so they have to be
    // counted and have to move the mark.
    Clock::pin(static_cast<double>(START) - 86'400);
    store()->getMessagesFromServer();
    answer(message(1, START - 50), true);
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=" + std::to_string(START - 50))) << server.requests.back().url;
    answer(message(2, START - 40), true);
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=" + std::to_string(START - 40))) << server.requests.back().url;
    // The same page comes once more and promises more. It brings nothing new, so it stays at three
    // requests: the first one and one after each of the two new pages.
    answer(message(2, START - 40), true);
    EXPECT_EQ(server.requests.size(), 3u);
    EXPECT_EQ(store()->getUnreadMessageCount(), 2);
}

// Nor does it fetch what was thrown away, after a start and before the server has told the time.
TEST_F(MessagesTest, AClockThatIsBehindBringsNoneBack) {
    PLGameDBManager* database = PLGameDBManager::sharedInstance(true);
    // Both places hold a mark but the table of letters is empty, as after everything was read and
    // thrown away. The mark is later than the phone's own time and must not be lowered for that.
    database->updateConstantInDb(PLSocialMessageManager::getSocialMsgTsConstantName(), START - 50);
    state()->getUserStats()->setSocialMsgTS(START - 50);
    PLSocialMessageManager::releaseShared();
    Clock::pin(static_cast<double>(START) - 86'400);
    store()->getMessagesFromServer();
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=" + std::to_string(START - 50))) << server.requests.back().url;
    // Letter 1 is far older than the mark and must not be stored, although the phone's clock would
    // not call it a letter of the future. Letter 2 is newer than the mark, counts, and moves it to
    // START - 40.
    answer(message(1, START - 200'000) + "," + message(2, START - 40));
    EXPECT_EQ(store()->getUnreadMessageCount(), 1);
    store()->getMessagesFromServer();
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=" + std::to_string(START - 40))) << server.requests.back().url;
}

TEST_F(MessagesTest, WhatCannotBeStoredIsAskedForAgain) {
    PLGameDBManager* database = PLGameDBManager::sharedInstance(true);
    const std::string both = message(1, 100) + "," + message(2, 101);
    // The trigger refuses letter 2 alone; letter 1 could be stored. That no row is left afterwards
    // shows that a page is stored as a whole or not at all.
    database->execute(
        "CREATE TRIGGER full BEFORE INSERT ON social_messages WHEN NEW.msg_id = 2 BEGIN SELECT RAISE(FAIL, 'the disk is full'); END");
    store()->getMessagesFromServer();
    answer(both, true);
    EXPECT_EQ(server.requests.size(), 1u) << "the next page waits too";
    EXPECT_EQ(database->getNumber("SELECT count(*) FROM social_messages"), 0);
    // The mark must not move past letters that were not stored, or the next fetch would ask for
    // later ones only and these would be lost.
    EXPECT_EQ(state()->getUserStats()->getSocialtMsgTS(), 0);
    database->execute("DROP TRIGGER full");
    store()->getMessagesFromServer();
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=0")) << server.requests.back().url;
    answer(both);
    EXPECT_EQ(store()->getUnreadMessageCount(), 2);
}

TEST_F(MessagesTest, WhoIsNoFriendAnyMoreDoesNotCount) {
    store()->getMessagesFromServer();
    answer(message(1, 100));
    EXPECT_EQ(store()->getUnreadMessageCount(), 1);
    // The letter stays where it is and only the relation changes. The count has to follow without
    // a fetch or a restart.
    PLSocialManagerTwo::getSharedInstance(true)->updateRelation("2001", kRelationUnfriended);
    EXPECT_EQ(store()->getUnreadMessageCount(), 0);
}

// Nobody waits for the end of a friendship: the letter can be closed, and the answer counts all the same.
TEST_F(MessagesTest, ALetterDoesNotWaitForTheEndOfTheFriendship) {
    const auto relation = [] {
        return PLGameDBManager::sharedInstance(true)->getNumber("SELECT relation FROM social_linked_users WHERE cid = '2001'");
    };
    // Opens a letter window without letters and asks at once for the end of the friendship. The
    // Ref keeps the window alive after it has closed, so that its parent can still be checked.
    const auto unfriend = [&] {
        const Ref<PLReadSocialMessagePopUp> letter(open(nullptr));
        letter->requestServerForUnFriendUser();
        return letter;
    };
    const auto requests = [this] {
        return std::ranges::count_if(server.requests, [](const auto& one) { return one.url.ends_with("/invite_unfriend"); });
    };
    Ref<PLReadSocialMessagePopUp> letter = unfriend();
    // After a failure the window closes and the relation stays as it was, so the player can try
    // again.
    server.fail(3);
    EXPECT_FALSE(letter->getParent()) << "it closes with the answer";
    EXPECT_EQ(relation(), kRelationInvited);
    // The first round sends a second request, which is left without an answer. The second round
    // opens a new window while that one runs and must not send a third, so the number stays at 2,
    // the failed one included.
    for (int again = 0; again < 2; ++again) {
        letter = unfriend();
        EXPECT_EQ(requests(), 2) << "the first one still runs";
        EXPECT_FALSE(dynamic_cast<MenuItem*>(memberOf(letter, "unFriendButton"))->isEnabled());
        letter->resolveMenu(letter, "closePressed").call(nullptr, 0);
        EXPECT_FALSE(letter->getParent());
        // Lets go of the last reference the test holds, so the answer further down arrives when
        // the window that asked is closed and nobody here keeps it.
        letter = nullptr;
        seconds(1);
    }
    // Searched from the end, because the first request of this kind has already failed and others
    // may have been sent since. The answer is then posted to this request by its id.
    const auto asked = std::ranges::find_if(server.requests.rbegin(), server.requests.rend(),
        [](const auto& one) { return one.url.ends_with("/invite_unfriend"); });
    EXPECT_EQ(asked->body, R"({"friend_id":"2001"})");
    const std::string done = R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})";
    WTNetworkHandler::postFetchSuccess(asked->id, done, WTServerDigest::getDigest(done));
    frames(1);
    EXPECT_EQ(relation(), kRelationUnfriended);
}

// One that takes another's place has not been read yet, whether its reader turned to it or threw the last one away.
TEST_F(MessagesTest, TheBinTakesOnlyWhatWasSeen) {
    store()->requestServerForMessages();
    std::string all = message(1, 100);
    for (int id = 2; id < 9; ++id) all += "," + message(id, 100 + id);
    answer(all);
    const Ref<WTArray> letters = lettersFromRose();
    PLBasePopUp* popUp = open(letters);
    // Each row gives a button, the pause before it is pressed and the number of letters left.
    // Pauses of 0.2 s and 0.23 s after a letter has appeared are too short for the bin, 0.4 s is
    // enough. Turning the page starts the wait anew: a tap 0.05 s after it takes nothing. Eight
    // letters become four.
    const struct { const char* button; float after; std::size_t left; } TAPS[] = {
        {"deleteMsgMenuItem_", 0.2f, 8}, {"deleteMsgMenuItem_", 0.4f, 7},
        {"deleteMsgMenuItem_", 0.23f, 7},             // the second of two that are 0.35 s apart
        {"deleteMsgMenuItem_", 0.4f, 6},
        {"nextMsgMenuItem_", 0.4f, 6}, {"deleteMsgMenuItem_", 0.05f, 6}, {"deleteMsgMenuItem_", 0.4f, 5},
        {"prvMsgMenuItem_", 0.05f, 5}, {"deleteMsgMenuItem_", 0.2f, 5}, {"deleteMsgMenuItem_", 0.4f, 4},
    };
    for (const auto& [button, after, left] : TAPS) {
        seconds(after);
        const Node* target = memberOf(popUp, button);
        // The middle of the button: half its size in its own coordinates, carried over to those of
        // the screen.
        const Point at = target->nodeToWorld().apply(Point{target->getContentSize().width, target->getContentSize().height} * 0.5f);
        press(at);
        seconds(0.1f);
        lift(at);
        // The window removes letters from the very list it was given, so the test can count them
        // there.
        EXPECT_EQ(letters->count(), left) << button << " after " << after << " s";
    }
}

// The friends' panel comes back when the last of its windows closes.
TEST_F(MessagesTest, WhoWritesInPlaceOfAnEmptyLetterBoxFindsThePanelAgain) {
    store()->getMessagesFromServer();
    answer(message(1, 100));
    PLPopUpManager* popUps = state()->getPopUpManager();
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    // In the first round the letter stays open below the writing window, so two windows have to
    // close. In the second the only letter is thrown away first and the writing window takes the
    // empty one's place, so one is left to close.
    for (const bool emptied : {false, true}) {
        auto* letters = open(lettersFromRose());
        if (emptied) letters->resolveMenu(letters, "deleteMsgPressed").call(nullptr, 0);
        letters->resolveMenu(letters, "replyMsgPressed").call(nullptr, 0);
        for (int windows = emptied ? 1 : 2; windows > 0; --windows) {
            // Checked before each closing: the panel may not come back while a window is still
            // open.
            EXPECT_FALSE(hud->isPanelOpen());
            popUps->removeCurrentPopUp();
        }
        EXPECT_TRUE(hud->isPanelOpen()) << emptied;
        hud->closeSocialUiIfOpen();
        seconds(1);
    }
}

// He is writing his answer, or was asked whether he means it, when the server has ended the friendship.
TEST_F(MessagesTest, ThePanelWaitsForTheLetterThatIsBeingWritten) {
    store()->getMessagesFromServer();
    answer(message(1, 100));
    PLPopUpManager* popUps = state()->getPopUpManager();
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    auto* letters = open(lettersFromRose());
    // The request is on its way before the answer is begun, so the success below arrives with the
    // writing window on top of the letters.
    letters->requestServerForUnFriendUser();
    letters->resolveMenu(letters, "replyMsgPressed").call(nullptr, 0);
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})");
    seconds(1);
    EXPECT_FALSE(hud->isPanelOpen());
    // Closing the writing window is what brings the panel back. The letter window of the ended
    // friendship goes with it and does not show up again in between.
    popUps->removeCurrentPopUp();
    seconds(1);
    EXPECT_TRUE(hud->isPanelOpen());
    EXPECT_FALSE(popUps->isAnyOpen()) << "with it go his letters";
}

TEST_F(MessagesTest, OldOnesGoTogetherAndOnlyWhenTheyWereRead) {
    const auto rows = [] { return PLGameDBManager::sharedInstance(true)->getNumber("SELECT count(*) FROM social_messages"); };
    for (int id = 1; id <= 50; ++id)
        PLGameDBManager::sharedInstance(true)->execute(
            "INSERT INTO social_messages (msg_id, is_read, msg_time) VALUES(?, 1, 10)", {std::to_string(id)});
    // This leaves 49 read letters and one unread, and nothing is deleted yet. The row added below
    // makes 50 read ones among 51; now those 50 go at once and the unread one stays, however old
    // it is.
    PLGameDBManager::sharedInstance(true)->execute("UPDATE social_messages SET is_read = 0 WHERE msg_id = 1");
    store()->deleteOldMsg();
    EXPECT_EQ(rows(), 50);
    PLGameDBManager::sharedInstance(true)->execute("INSERT INTO social_messages (msg_id, is_read, msg_time) VALUES(51, 1, 10)");
    store()->deleteOldMsg();
    EXPECT_EQ(rows(), 1);
}

// Counts both outcomes, so that the sum shows whether a sending was reported once, twice or not at
// all.
struct Sender : PLSocialMessagesManagerDelegate {
    int sent = 0, failed = 0;
    void plMessageSendingSucess() override { ++sent; }
    void plMessageSendingFailed() override { ++failed; }
};

TEST_F(MessagesTest, EverySendingEndsOnceAndTheNextOneWaits) {
    Sender sender, gone;
    EXPECT_TRUE(store()->canSendMsgToUser("2001", "Rose"));
    store()->handleSocialMessageSending("2001", "hello", &sender, kMessageFreeText, nullptr);
    // The wait holds for the one who was written to: Rose is blocked while Joe can still be
    // written to.
    EXPECT_FALSE(store()->canSendMsgToUser("2001", "Rose"));
    EXPECT_TRUE(store()->canSendMsgToUser("3001", "Joe"));
    store()->requestServerForMessages();              // falls due while the message is on its way
    // The fetch stays back for as long as the sending has no answer, even for 75 seconds. The one
    // request is the sending itself.
    seconds(75);
    EXPECT_EQ(server.requests.size(), 1u);
    answer("");
    EXPECT_EQ(sender.sent, 1);
    EXPECT_EQ(server.requests.size(), 2u) << "it has waited";
    // The fetch that had waited gets no answer from the test, and the next one comes within 70
    // seconds all the same.
    seconds(70);
    EXPECT_EQ(server.requests.size(), 3u) << "the next one comes in time";
    store()->handleSocialMessageSending("2001", "hello", &gone, kMessageFreeText, nullptr);
    // A delegate that goes away has to be taken out first, since the answer comes later and would
    // otherwise call it. The sending itself goes on, and its end is not reported to the earlier
    // sender either.
    store()->forgetDelegate(&gone);
    answer("");
    EXPECT_EQ(gone.sent + gone.failed, 0);
    EXPECT_EQ(sender.sent + sender.failed, 1);
}

TEST_F(MessagesTest, OnesOwnWordsAreWholeLettersWithoutLineBreaks) {
    PLSocialModelTwo* rose = PLSocialManagerTwo::getSharedInstance(true)->getFriends()->getValueAtIndex<PLSocialModelTwo>(0);
    const Ref<PLBasePopUp> ask(PLWriteCannedSocialMessagePopUp::getInstance(rose, false)),
        write(PLWriteCustomMessagePopUp::getInstance(rose, ask));
    state()->getPopUpManager()->open(write, kPopUpNoTag);
    auto *place = dynamic_cast<MenuItem*>(memberOf(write, "textFieldBgMenuItem_")),
         *send = dynamic_cast<MenuItem*>(memberOf(write, "sendMenuItem_"));
    place->activate();
    // Held in a Ref because the input ends further down, when there is no current field any more
    // and its text is still to be read.
    const Ref<TextField> field(dynamic_cast<TextField*>(TextInput::current()));
    ASSERT_TRUE(field);
    EXPECT_FALSE(send->isEnabled());
    // A line break inside inserted text becomes a space, so these are 11 bytes.
    TextInput::current()->insertText("Hello\nRose ");
    EXPECT_TRUE(send->isEnabled());
    std::string paste;
    // Each of these letters takes two bytes. Of the 150 bytes 139 are left, which holds 69 whole
    // letters or 138 bytes; a 70th would be cut in half. The text ends at 149 bytes and the word
    // that follows is left out.
    for (int i = 0; i < 100; ++i) paste += "\u00e9";
    TextInput::current()->insertText(paste);
    TextInput::current()->insertText("more");
    // A line break on its own ends the input, unlike one within a longer text.
    TextInput::current()->insertText("\n");
    EXPECT_FALSE(TextInput::current());
    EXPECT_EQ(field->getText(), "Hello Rose " + paste.substr(0, 138)) << "up to 150 bytes";
    // Once everything has been deleted the button must be off again, as it was before the first
    // letter.
    place->activate();
    while (!field->getText().empty()) field->deleteBackward();
    EXPECT_FALSE(send->isEnabled());
}

}
