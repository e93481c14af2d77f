// What calls the player back while he is away, and what the platform has been told of it.
#include "Phone.h"
#include "Zone.h"
#include "loading/SeamsWorld.h"

#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLNotificationManager.h"
#include "PLNotificationModel.h"
#include "PLTutorialStep.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "VXNSocialWrapper.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <algorithm>

namespace {

// Follows a reminder from the maker that announces it to the platform that rings it. add() hands
// it to the notification manager, which may drop it, put it off or let it displace another; the
// platform hears of it later, when a post has succeeded or the player leaves. known() shows the
// manager's side, texts() and waits() the platform's, and slots() the stored counts, so a test can
// tell how far a reminder has come. Waits are relative to now() and shrink as the clock goes on.
class RemindersTest : public SeamsWorld {
protected:
    static constexpr std::int64_t MORNING = 1'800'000'000;            // 15 January, 08:00:00
    static constexpr std::int64_t HOUR = 3600, DAY = 86400;
    static constexpr const char* SPIN = "Your free spin is waiting.";
    static constexpr const char* MAKER = "1001_37";   // the first one, which is at work

    explicit RemindersTest(bool station = false) : SeamsWorld("level10") {
        Zone::moveTo(Zone::UTC);                      // where the game begins in the morning
        // The key goes in right behind the opening brace, before start(); its trailing comma needs
        // at least one member after it.
        if (station) application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        start();
    }
    // The game ends in the destructor's body, while phone and told still exist; members are
    // destroyed only after it.
    ~RemindersTest() override { end(); }
    Books books() const override { return {}; }

    static PLNotificationManager* reminders() { return PLNotificationManager::sharedNotificationManager(true); }
    static std::int64_t now() { return Clock::now(); }
    // What a maker announces; it is ready `wait` seconds from now.
    static void add(const std::string& operation, std::int64_t wait, std::int64_t takes, const std::string& message = "Bread") {
        // The model takes the wait and the present time apart and rings at their sum. The length
        // of the work plays no part in that: by it the manager chooses when a day has too many.
        reminders()->addNotification(
            makeRef<PLNotificationModel>(operation, message, wait, now(), takes, reminders()->generateNotificationId(), kObjectMaker));
    }
    // An order that waits in a maker's queue
    static Ref<PLMakerOperationModel> queue(const char* maker, const char* product, const std::string& cid = state()->getClientId(false)) {
        const auto order = makeRef<PLMakerOperationModel>(cid, maker, product);
        state()->getMakerOperationManager()->addSlotOperation(order, false);
        PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectMakerOperation);
        return order;
    }
    static constexpr auto idOf = PLMakerOperationManager::getReminderId;
    static constexpr auto textOf = PLMakerOperationManager::getReminderText;
    // In the usual edition the keys are days of the month, after any delay by the night, and the
    // values how many reminders ring then.
    static std::string slots() { return WTUserDefaults::sharedInstance()->getStringForKey("notificationsPerDaySlot", ""); }
    static std::string known() {
        std::vector<std::string> ids;
        for (const auto& [number, reminder] : *reminders()->getNotifications())
            ids.push_back(static_cast<const PLNotificationModel*>(reminder.get())->getId());
        // Sorted, so that the result does not depend on the order of the manager's map. Characters
        // decide: 11|c comes before 1|b, because the digit 1 is less than the bar.
        std::ranges::sort(ids);
        std::string all;
        for (const std::string& id : ids) all += id + " ";
        return all;
    }
    // The result belongs to the manager's map, so it must not be kept across a change or a kill().
    // Null means that no reminder has this id.
    static const PLNotificationModel* find(const std::string& operation) {
        for (const auto& [number, reminder] : *reminders()->getNotifications())
            if (const auto* one = static_cast<const PLNotificationModel*>(reminder.get()); one->getId() == operation) return one;
        return nullptr;
    }
    // The seconds until each of them rings, in that order.
    std::string texts() const {
        std::vector<std::pair<std::int64_t, std::string>> all;
        for (const auto& [id, reminder] : told) all.push_back(reminder);
        std::ranges::sort(all);
        std::string lines;
        for (const auto& [time, message] : all) lines += message + "\n";
        return lines;
    }
    // The result is -1 if none has this text. One that is overdue gives a negative number too, so
    // a positive result means that it is still to ring.
    std::int64_t waits(const std::string& message) const {
        for (const auto& [id, reminder] : told)
            if (reminder.second == message) return reminder.first - now();
        return -1;
    }

    Phone phone;
    // Another name for the phone's own map, from id to time and text. It stays declared after
    // phone, to which it is bound.
    std::map<std::string, std::pair<std::int64_t, std::string>>& told = phone.told;
};

// The edition that counts by the hour
struct StationRemindersTest : RemindersTest { StationRemindersTest() : RemindersTest(true) {} };

TEST_F(RemindersTest, TheFarmCallsWhoLeavesItAndIsSilentWhenHeIsBack) {
    // The wheel is free a day after its last use: 24 - 6 = 18 hours. That is two in the night, yet
    // this call is not put off.
    state()->getUserStats()->setDailyLoginUseTime(now() - 6 * HOUR);
    leave();
    const std::string all = texts();
    for (const char* message : {"Crop is ready to harvest!", "tree is ready to harvest!", "is ready!",
             "Your animals are waiting for you.", "Your free spin is waiting.", "Your hens say hello."})
        EXPECT_NE(all.find(message), all.npos) << message << " in\n" << all;
    EXPECT_EQ(all.find("train"), all.npos) << "none calls at this level";
    EXPECT_EQ(waits("Crop is ready to harvest!"), 4856) << "the chillies are the last";
    EXPECT_EQ(waits("Your free spin is waiting."), 18 * HOUR);
    EXPECT_EQ(waits("Your hens say hello. The farm is waiting for you."), 7 * DAY);
    comeBack();
    EXPECT_EQ(texts(), "");

    // The spin has been free for six hours. What is due already is told for 30 seconds after the
    // departure.
    state()->getUserStats()->setDailyLoginUseTime(now() - 30 * HOUR);
    player()->setLevel(17);
    leave();
    EXPECT_EQ(waits("Your free spin is waiting."), 30);
    const std::size_t count = told.size();
    kill();                                           // by the system, while he was away
    EXPECT_EQ(texts(), "") << "he is playing";
    leave();
    // An upper bound is enough here: a call that was told twice would raise the count.
    EXPECT_LE(told.size(), count) << "nothing is announced twice";
}

TEST_F(RemindersTest, ANeighboursMakersCallNobody) {
    // Two hours are long enough for a reminder, so only the mode can be the reason that nothing is
    // kept.
    state()->setGameMode(kModeVisiting);
    add("1|2", 2 * HOUR, 2 * HOUR);
    EXPECT_EQ(known(), "");
    state()->setGameMode(kModeOwnFarm);
}

// Until the truck is on its way, fields and trees answer no tap.
TEST_F(RemindersTest, WhatALessonKeepsClosedCallsNobody) {
    player()->updateTutorialFlag(player()->getTutorialFlag() & ~(1u << kStepOrderShipped));
    leave();
    EXPECT_EQ(texts().find("harvest"), std::string::npos) << texts();
    EXPECT_NE(texts().find("is ready!"), std::string::npos) << "a maker's";
    comeBack();
    player()->updateTutorialFlag(player()->getTutorialFlag() | 1u << kStepOrderShipped);
    leave();
    EXPECT_GT(waits("Crop is ready to harvest!"), 0);
}

TEST_F(RemindersTest, NobodyIsCalledAtNight) {
    // The first number counts from 08:00 of the next day, the second is the expected delay. 08:00
    // and 22:00 themselves are allowed; a second outside adds 12 hours, so 07:59:59 becomes
    // 19:59:59 and 22:50 becomes 10:50 the morning after.
    struct { std::int64_t rings, moves; } cases[] = {
        {0, 0}, {-1, 12 * HOUR}, {14 * HOUR, 0}, {14 * HOUR + 1, 12 * HOUR}, {14 * HOUR + 50 * 60, 12 * HOUR}, {17 * HOUR, 12 * HOUR}};
    for (const auto& [rings, moves] : cases) {
        const std::int64_t time = MORNING + DAY + rings;
        const Ref<PLNotificationModel> reminder = makeRef<PLNotificationModel>(
            "1|" + std::to_string(rings), "", time - now(), now(), 9, reminders()->generateNotificationId(), kObjectMaker);
        reminders()->addNotification(reminder);
        EXPECT_EQ(reminder->getFireTime() - time, moves) << rings;
        EXPECT_EQ(reminder->getIsNightTimeIncrement(), moves > 0);
        // Taken out again, since a day has only two places and the next cases need them.
        reminders()->deleteNotificationWithOperationId(reminder->getId(), 0);
    }
    // Also in the nights in which summer time begins or ends
    for (const char* zone : {Zone::AUCKLAND, Zone::KOLKATA, Zone::LOS_ANGELES}) {
        Zone::moveTo(zone);
        // Counted from the morning in January. Days 57 and 58 lie around the change in March at
        // Los Angeles, 295 and 296 around that in November; 78 and 253 hold Auckland's in April
        // and September. Kolkata has no summer time but is half an hour off.
        for (const int day : {1, 57, 58, 78, 253, 295, 296}) {
            for (std::int64_t time = MORNING + day * DAY; time < MORNING + (day + 1) * DAY; time += HOUR) {
                const Ref<PLNotificationModel> reminder =
                    makeRef<PLNotificationModel>("1|2", "", time - now(), now(), 9, reminders()->generateNotificationId(), kObjectMaker);
                reminders()->addNotification(reminder);
                const std::tm rings = PLUtil::getLocalDate(reminder->getFireTime());
                const int minutes = 60 * rings.tm_hour + rings.tm_min;
                EXPECT_TRUE(minutes >= 8 * 60 && minutes <= 22 * 60) << zone << ", " << day << ", at " << minutes / 60;
                reminders()->deleteNotificationWithOperationId("1|2", 0);
            }
        }
    }
    // The wait must exceed 1800 seconds. The length of the work does not matter for this, as other
    // tests keep reminders of 9 seconds' work.
    add("1|short", 1800, 1800);
    add("1|long", 1801, 1801);
    EXPECT_EQ(known(), "1|long ");
    EXPECT_EQ(PLNotificationManager::getHourFromDate("today"), -1);
    EXPECT_EQ(PLNotificationManager::getDayFromDate(""), -1);
}

TEST_F(RemindersTest, TheTwoLongestOfADayReachThePlatformWithThePost) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    // Each post is answered by hand, so the checks around it show that the platform hears of
    // reminders with the answer and not with add() or a local save.
    const auto post = [this] {
        server.requests.clear();
        state()->getGameStateHandler()->postGameStateToServer();
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{}})");
    };
    add("1|a", 2 * HOUR, 600, "A");
    add("2|b", 3 * HOUR, 3600, "B");
    state()->getGameStateHandler()->saveNow();
    pass(0.2f);
    EXPECT_EQ(texts(), "") << "a save on this device alone";
    post();
    EXPECT_EQ(texts(), "A\nB\n");
    // All ring on one day, which has two places. C takes 7200 seconds and A only 600, so A goes at
    // once, but the platform keeps it until the next post.
    add("3|c", 4 * HOUR, 7200, "C");
    EXPECT_EQ(known(), "2|b 3|c ");
    EXPECT_EQ(texts(), "A\nB\n");
    post();
    EXPECT_EQ(texts(), "B\nC\n");
    // D rings last and is still turned away: its work takes 60 seconds, less than the 3600 of B.
    add("4|d", 5 * HOUR, 60, "D");
    EXPECT_EQ(known(), "2|b 3|c ");
    post();
    EXPECT_EQ(texts(), "B\nC\n");
}

TEST_F(RemindersTest, ASpedUpMakerAnnouncesTheRestOfItsQueueSooner) {
    add("1|a", 2 * HOUR, 2 * HOUR, "A");
    add("1|b", 16 * HOUR, 14 * HOUR, "B");            // in the night: put off
    // This id begins with 1 as well, so the maker must be compared up to the bar, or C would move
    // along with B.
    add("11|c", 30 * HOUR, 9 * HOUR, "C");
    reminders()->onDeltaPostSuccess();
    EXPECT_EQ(waits("B"), 28 * HOUR);
    // The second argument is the time saved, by which the rest of this maker's queue moves up. B
    // was due in 16 hours and put off to 28; the delay is taken back first, 16 - 3 = 13, and 21:00
    // needs none.
    reminders()->deleteNotificationWithOperationId("1|a", 3 * HOUR);
    EXPECT_EQ(known(), "11|c 1|b ");
    reminders()->onDeltaPostSuccess();
    EXPECT_EQ(waits("A"), -1);
    EXPECT_EQ(waits("B"), 13 * HOUR);
    EXPECT_EQ(waits("C"), 30 * HOUR) << "another maker's";
    EXPECT_EQ(slots(), R"({"15":1,"16":1})");
}

TEST_F(RemindersTest, TheyOutliveTheGameUntilTheyAreDue) {
    const Ref<PLMakerOperationModel> first = queue(MAKER, "3_1_1");
    for (int i = 0; i < 4; ++i) queue(MAKER, "3_1_4");            // an hour each
    // The apostrophe here and the punctuation in the message below must pass through storage as
    // plain text.
    const std::string soon = idOf(first), late = idOf(queue(MAKER, "3_1_3", "it's"));
    state()->getGameStateHandler()->saveNow();
    add(soon, 2 * HOUR, 9);
    add(late, 28 * HOUR, 9, "L'eau');--");
    reminders()->onDeltaPostSuccess();
    add(late, 29 * HOUR, 10, "Again");                // an operation has one row
    reminders()->onDeltaPostSuccess();
    // Written by hand to see what a start keeps. Today is the fifteenth: yesterday goes, ten days
    // ahead stays and eleven goes. The counts are taken as stored, for 25 stays although no
    // reminder rings on that day.
    WTUserDefaults::sharedInstance()->setKeyValue("notificationsPerDaySlot", R"({"14":2,"15":1,"16":2,"25":1,"26":2})");
    kill();
    EXPECT_EQ(known(), soon + " " + late + " ");
    ASSERT_TRUE(find(late));
    EXPECT_EQ(find(late)->getMessage(), "Again");
    EXPECT_EQ(find(late)->getFireTime(), find(late)->getCurrentTime() + 29 * HOUR);
    // It was added as Bread, but the platform gets the text made from the order.
    EXPECT_GT(waits(textOf(first)), 0);
    EXPECT_EQ(slots(), R"({"15":1,"16":2,"25":1})");
    Clock::advance(static_cast<double>(3 * HOUR));
    kill();
    EXPECT_EQ(known(), late + " ");
    EXPECT_EQ(waits(textOf(first)), -1);
}

TEST_F(RemindersTest, NumbersBeginAnewBeforeThoseOfTheFarm) {
    // The next number is the last plus one, modulo 2999, with a negative last taken as 0: 2998
    // gives 0, 5000 gives 5001 - 2999 = 2002 and -7 gives 1.
    for (const auto& [last, next] : std::map<int, int>{{0, 1}, {2998, 0}, {5000, 2002}, {-7, 1}}) {
        WTUserDefaults::sharedInstance()->setKeyValue("localNotificationId", last);
        EXPECT_EQ(reminders()->generateNotificationId(), next) << last;
    }
    const PLNotificationModel reminder("1|2", "Bread", 5, 6, 7, 8, kObjectMaker);
    const auto map = Ref<WTMap>::adopt(reminder.getMapR());
    PLNotificationModel read;
    ASSERT_TRUE(read.populate(map));
    EXPECT_EQ(read.getFireTime(), 11);
    EXPECT_EQ(read.getUniqueKey(), "8");
    for (const char* key : {"cid", "mo_id", "operation_type"}) {
        // A fresh map each time, so that exactly one key is missing; adopt() takes over the
        // reference that getMapR() returns.
        const auto lacking = Ref<WTMap>::adopt(reminder.getMapR());
        lacking->deleteValueForKey(key);
        EXPECT_FALSE(read.populate(lacking)) << key;
    }
}

// The platform has what a maker announces although the player left right after he had set it to work.
TEST_F(RemindersTest, WhoLeavesAtOnceIsCalledToo) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    const Ref<PLMakerOperationModel> order = queue(MAKER, "3_1_1");
    add(idOf(order), 2 * HOUR, 600);
    server.requests.clear();
    const int cards = player()->getVouchers();
    leave();
    // ASSERT and not EXPECT, because the last request is read below. The list was cleared just
    // before, so leaving itself sent this one.
    ASSERT_EQ(server.requests.size(), 1u);
    const std::string body =
        R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{"server_updates":{"vouchers":[{"amount":2,"ts":1799999999}]}}})";
    WTNetworkHandler::postFetchSuccess(server.requests.back().id, body, WTServerDigest::getDigest(body));
    // A step of no length lets the answer be handled without time passing, so the full two hours
    // are still left.
    Director::shared()->stepWithoutDrawing(0);
    EXPECT_EQ(waits(textOf(order)), 2 * HOUR);
    EXPECT_EQ(player()->getVouchers(), cards) << "what he shall see waits for him";
    comeBack();
    pass(6);
    EXPECT_EQ(player()->getVouchers(), cards + 2);
}

// The night had put it off until after breakfast, when he had taken it long ago.
TEST_F(RemindersTest, WhatIsMadeCallsNobodyWhoLeavesAgain) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    const Ref<PLMakerOperationModel> made = queue("1001_52", "3_1_1"), other = queue("1001_52", "3_1_2"), waiting = queue(MAKER, "3_1_3");
    add(idOf(made), 15 * HOUR, 9);
    add(idOf(waiting), 26 * HOUR, 9);
    reminders()->onDeltaPostSuccess();
    add(idOf(other), 50 * HOUR, 9);                   // the phone does not know of it yet
    // 15 hours after 08:00 is 23:00, so 12 more are added. Both told reminders ring on the
    // sixteenth; the one added after the post is not in the stored counts yet.
    EXPECT_EQ(waits(textOf(made)), 27 * HOUR);
    EXPECT_EQ(slots(), R"({"16":2})");
    for (int i = 0; i < 2; ++i) state()->getMakerOperationManager()->deleteOperation("1001_52");
    server.requests.clear();
    leave();
    // The reminder that the phone does not know belongs to a deleted order, so it gives no reason
    // to post, unlike the waiting one in the test above.
    EXPECT_EQ(server.requests.size(), 0u) << "nothing waits for a post";
    EXPECT_EQ(waits(textOf(made)), -1);
    EXPECT_EQ(waits(textOf(waiting)), 26 * HOUR);
    EXPECT_EQ(known(), idOf(waiting) + " ");
    EXPECT_EQ(slots(), R"({"16":1})");
    kill();
    EXPECT_EQ(known(), idOf(waiting) + " ");
}

TEST_F(RemindersTest, ThePhoneTellsOnceThatSomethingIsReady) {
    const auto* order = state()->getMakerOperationManager()->getMakerOperations(MAKER)->getValueAtIndex<PLMakerOperationModel>(0);
    const std::string id = idOf(order), message = textOf(order);
    // Far later than the work ends, so that the time shows which call was told: the farm's own for
    // this maker or the one added here.
    add(id, 26 * HOUR, 9);
    reminders()->onDeltaPostSuccess();
    const std::int64_t kept = now() + 26 * HOUR;
    leave();
    EXPECT_EQ(std::ranges::count(told, message, [](const auto& one) { return one.second.second; }), 1);
    EXPECT_GT(waits(message), 0);
    EXPECT_LT(waits(message), 25 * HOUR) << "as soon as it is ready";
    kill();
    EXPECT_EQ(now() + waits(message), kept) << "another maker may be the next one that the farm tells of";
    leave();
    comeBack();
    EXPECT_EQ(texts(), "");
}

// The system had ended the game while he was away: one has rung, the night has put off the other.
TEST_F(RemindersTest, WhatWasMadeMeanwhileCallsNobodyWhoPlays) {
    const WTArray* orders = state()->getMakerOperationManager()->getMakerOperations(MAKER);
    const std::int64_t rings[] = {HOUR, 28 * HOUR};
    // The second is still 26 hours off when the game starts again, so only the finished work can
    // be the reason that it goes.
    for (const std::size_t i : {0u, 1u}) add(idOf(orders->getValueAtIndex<PLMakerOperationModel>(i)), rings[i], 9);
    reminders()->onDeltaPostSuccess();
    leave();
    EXPECT_NE(texts().find("is ready!"), std::string::npos);
    Clock::advance(static_cast<double>(2 * HOUR));
    kill();
    EXPECT_EQ(texts(), "");
    EXPECT_EQ(known(), "");
}

TEST_F(RemindersTest, TheySpeakTheLanguageOfToday) {
    const Ref<PLMakerOperationModel> order = queue(MAKER, "3_1_1"), earlier = queue(MAKER, "3_1_3");
    add(idOf(earlier), 26 * HOUR, 9, textOf(earlier));
    reminders()->onDeltaPostSuccess();
    add(idOf(order), 2 * HOUR, 9, textOf(order));
    add("7|8", 3 * HOUR, 9, "Nobody knows this work.");
    ASSERT_TRUE(PLUtil::changeCurrentLanguageWith(kLanguageFrench));
    // The text is made from the order at the post, so the new one is French. A reminder without an
    // order keeps its words, and the one already told stays English until he leaves.
    reminders()->onDeltaPostSuccess();
    EXPECT_NE(textOf(order).find("\u00a0: c\u2019est prêt\u00a0!"), std::string::npos) << textOf(order);
    EXPECT_EQ(texts(), textOf(order) + "\nNobody knows this work.\nCake is ready!\n");
    leave();
    EXPECT_EQ(waits(textOf(earlier)), 26 * HOUR) << "the phone knew it in English";
    PLUtil::changeCurrentLanguageWith(kLanguageEnglish);
}

// Each day brings one. A call that he came back before was never heard.
TEST_F(RemindersTest, EachFreeSpinCallsOnce) {
    const auto usedAt = [](std::int64_t time) { state()->getUserStats()->setDailyLoginUseTime(time); };
    const auto callsIn = [this](double away) {
        leave();
        const std::int64_t wait = waits(SPIN);
        Clock::advance(away);
        comeBack();
        return wait;
    };
    usedAt(now() - 30 * HOUR);
    // Only an absence past the 30 seconds uses up the call: after 20 it has not rung and comes
    // again, after 35 it has, and the same spin stays silent.
    for (const auto& [away, call] : std::initializer_list<std::pair<double, std::int64_t>>{{20, 30}, {35, 30}, {20, -1}, {35, -1}})
        EXPECT_EQ(callsIn(away), call);
    kill();
    EXPECT_EQ(callsIn(DAY), -1) << "the game began anew";
    // A round lasts 1 + 1 + 22 hours, one full day, so each meets one new spin, and only its first
    // departure tells of it.
    for (int day = 0; day < 3; ++day)                 // he plays, and leaves the wheel alone
        for (const auto& [away, call] :
            std::initializer_list<std::pair<double, std::int64_t>>{{HOUR, 30}, {HOUR, -1}, {DAY - 2 * HOUR, -1}})
            EXPECT_EQ(callsIn(away), call) << day;

    usedAt(now());
    EXPECT_EQ(callsIn(HOUR), DAY);
    leave();
    EXPECT_EQ(waits(SPIN), DAY - HOUR);
    Clock::advance(DAY);                              // it rings, and the system has ended the game
    kill();
    EXPECT_EQ(callsIn(60), -1);

    // A clock that was a year ahead for a while
    usedAt(now());
    const double before = Clock::nowExact();
    // This call is heard a year ahead. Once the clock is right again, that record must not silence
    // the coming spins: an hour after the use, 24 - 1 = 23 hours are left.
    Clock::pin(before + 365 * DAY);
    EXPECT_EQ(callsIn(60), 30);
    Clock::pin(before + HOUR);
    EXPECT_EQ(callsIn(60), DAY - HOUR);
}

TEST_F(RemindersTest, NobodyIsCalledToTheWheelThatHeTurns) {
    state()->getUserStats()->setDailyLoginUseTime(now() - 30 * HOUR);
    state()->getDailyLoginManager()->noticeNewDay();
    // The spin is free and would call after 30 seconds; the open wheel is what keeps it silent.
    popUps()->open(PLDailyLoginSpin::getInstance(nullptr), kPopUpNoTag);
    leave();
    EXPECT_EQ(waits(SPIN), -1);
    comeBack();
    state()->getDailyLoginManager()->spinUsed();
    leave();
    EXPECT_EQ(waits(SPIN), DAY);
}

TEST_F(RemindersTest, NoSpinIsPromisedBeforeThereIsAWheel) {
    player()->updateTutorialFlag(player()->getTutorialFlag() & ~(1u << kStepDailyLogin));
    leave();
    EXPECT_EQ(texts().find("spin"), std::string::npos) << texts();
}

TEST_F(StationRemindersTest, AnHourHasItsTwoPlacesEveryDay) {
    for (int day = 0; day < 4; ++day) {
        SCOPED_TRACE(day);
        const std::string id = std::to_string(day);
        // The work gets a second shorter each day, so if yesterday's two still held the places of
        // this hour, today's would lose against them.
        add(id + "1|a", 2 * HOUR, 900 - day, "A" + id);
        add(id + "2|b", 2 * HOUR, 900 - day, "B" + id);
        reminders()->onDeltaPostSuccess();
        EXPECT_EQ(waits("A" + id), 2 * HOUR);
        EXPECT_EQ(waits("B" + id), 2 * HOUR);
        add(id + "3|c", 2 * HOUR, 1, "C" + id);
        reminders()->onDeltaPostSuccess();
        EXPECT_EQ(waits("C" + id), -1) << "two are enough";
        Clock::advance(static_cast<double>(DAY));
        if (day % 2 == 1) kill();
    }
}

}
