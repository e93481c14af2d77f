/*
 * Brings the friends' messages from the server into the social_messages table, counts them per
 * sender and sends the player's own. request_ holds the one request that runs, and its tag tells a
 * fetch from a send. A send goes first: it drops a running fetch, and fetchWaits_ has it made up
 * for afterwards. fetchedUntil_ is where the next fetch starts, and newest_ decides which arrivals
 * are unread. The result of a send goes once to delegate_. requestServerForMessages begins the
 * regular fetches, and unscheduleSelector must end them before the manager goes.
 */
#include "PLSocialMessageManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameDBManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLSocialMessagesManagerDelegate.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTSqliteDbManager.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

constexpr int FETCH = 1, SEND = 2;                    // tags of requests
constexpr std::int64_t DAY = 86400;

Ref<PLSocialMessageManager> theSocialMessageManager;
PLGameDBManager* database() { return PLGameDBManager::sharedInstance(true); }
PLGameConstants* rules() { return PLGameConstants::sharedGameConstants(true); }
const std::string& playerId() { return game()->getUser()->getUserId(); }

// Counts can change while no control layer is open, and then there is nothing to update.
void showCounts() { if (PLControlLayer* open = PLControlLayer::sharedControlLayer(false)) open->showSocialUnreadMessageCount(); }

// Of one sender's letters. The database counts them, for there may be hundreds.
struct LetterCount : WTSqliteDbObject {
    std::string sender;
    int all = 0, unread = 0;
    void populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&, void* list, void*) override {
        // Takes over the reference that the row object was made with; from here on the list keeps
        // it alive.
        const Ref<LetterCount> self = Ref<LetterCount>::adopt(this);
        // The columns follow the order of the SELECT in loadUnreadMsgCount: sender, all, unread.
        sender = getStringVal(row, 0, "");
        all = getIntVal(row, 1, 0);
        unread = getIntVal(row, 2, 0);
        static_cast<WTArray*>(list)->addValue(self);
    }
};

// A free text travels with its quotes doubled.
std::string withSingleQuotes(std::string text) {
    // Removes one quote of a pair and steps past the other, so "it''s" becomes "it's" and four
    // quotes become two, not one.
    for (std::size_t at = 0; (at = text.find("''", at)) != std::string::npos; ++at) text.erase(at, 1);
    return text;
}

}

PLSocialMessageManager* PLSocialMessageManager::getSharedInstance(bool create) {
    if (!theSocialMessageManager && create) theSocialMessageManager = makeRef<PLSocialMessageManager>();
    return theSocialMessageManager;
}

void PLSocialMessageManager::releaseShared() {
    // The scheduler still holds a call bound to this object, so it is taken off before the
    // reference goes.
    if (theSocialMessageManager) theSocialMessageManager->unscheduleSelector();
    theSocialMessageManager = nullptr;
}

// Puts the fetch mark at the newest message stored for this player and forgets when he last wrote
// to whom. It changes just the database: a manager that exists already keeps the mark it read in
// its constructor.
bool PLSocialMessageManager::startFor(const std::string& playerId) {
    const std::int64_t newest = database()->getNumber("SELECT max(msg_time) FROM social_messages WHERE receiver_id = ?", {playerId});
    return database()->updateConstantInDb(getSocialMsgTsConstantName(), newest) && database()->execute("DELETE FROM social_msg_sent_time");
}

PLSocialMessageManager::PLSocialMessageManager()
    : fetchedUntil_(database()->getValueOfConstantFormDb(getSocialMsgTsConstantName())),
      newest_(game()->getUserStats()->getSocialtMsgTS()) {}
// A delegate that still waits for its message hears here that it failed.
PLSocialMessageManager::~PLSocialMessageManager() { dropRequest(); }

// Requests

void PLSocialMessageManager::dropRequest() {
    // Emptied before anyone is told, so that a delegate called from sent finds no old request. A
    // dropped send counts as failed, while a dropped fetch goes silently.
    const Ref<VGRequestHandler> gone = std::exchange(request_, nullptr);
    if (gone) gone->invalidate();
    if (gone && gone->getTag() == SEND) sent(false);
}

void PLSocialMessageManager::requestServerForMessages() {
    // Comes before the counting, which would otherwise include messages that are about to go.
    deleteOldMsg();
    loadUnreadMsgCount();
    getMessagesFromServer();
    Director::shared()->scheduler()->schedule(
        BIND(this, scheduleSocialMessagingServerCall), static_cast<float>(rules()->getSocialMsgFetchInterval()));
}

void PLSocialMessageManager::unscheduleSelector() { Director::shared()->scheduler()->unscheduleAll(this); }

// A mark that lies later than now would hide all that comes: the newest stored time that does not takes its place. The
// marks follow the server's time, so the clock of a phone that is behind says nothing before an answer has told it.
void PLSocialMessageManager::limitMarks() {
    const std::int64_t latest = latestTime();
    // Nothing changes while the time is unknown, before the first answer, or when both marks are
    // in order. If the latest time is 1000, a mark of 5000 falls back to the newest stored time up
    // to 1000, say 900, and a mark of 950 stays.
    if (!isTimeKnown() || VGRequestHandler::getLastAnswerTime() == 0 || (isPast(fetchedUntil_, latest) && isPast(newest_, latest))) return;
    const std::int64_t stored =
        database()->getNumber("SELECT max(msg_time) FROM social_messages WHERE msg_time <= CAST(? AS INTEGER)", {std::to_string(latest)});
    for (std::int64_t* mark : {&fetchedUntil_, &newest_})
        if (!isPast(*mark, latest)) *mark = stored;
}

// Never in place of a message that is on its way: it may have arrived, and whoever hears that it failed sends it again.
void PLSocialMessageManager::getMessagesFromServer() {
    // Written either way: a fetch that can start now also clears an earlier wait.
    fetchWaits_ = request_ && request_->getTag() == SEND;
    if (fetchWaits_) return;
    // With sends ruled out above, this can drop nothing but an older fetch, so no delegate is told
    // of a failure.
    dropRequest();
    if (playerId().empty()) return;
    limitMarks();
    askedSince_ = fetchedUntil_;
    request_ = makeRef<VGRequestHandler>(
        this, "user/" + VGLoadUtil::encodeURLComponent(playerId()) + "/messages?timestamp=" + std::to_string(fetchedUntil_), FETCH);
    request_->start(nullptr);
}

void PLSocialMessageManager::postMessageToServer(WTMap* message) {
    // Replaces request_ without looking at it, so the caller must have dropped the earlier one.
    request_ = makeRef<VGRequestHandler>(
        this, "user/" + VGLoadUtil::encodeURLComponent(playerId()) + "/messages/send", SEND, kWTRequestMethodPost);
    request_->start(message);
}

// The next page is asked for only when this one led on, or a server that repeats itself would be asked for ever.
void PLSocialMessageManager::vgRequestSucess(VGRequestHandler* request) {
    // Keeps the handler alive to the end of the method and leaves request_ free, for a delegate or
    // the next page may start a new request from here.
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    if (request->getTag() == SEND) return sendingEnded(true);
    const WTMap* answer = request->getResponseMap();
    if (!answer) return;
    if (const auto* messages = answer->getValueForKey<WTArray>("messages"); messages && messages->count() > 0)
        populateSocialMessagesTable(messages);
    // Asked from 500, a page that reaches 560 leads to a request from 560. A page that leaves the
    // mark at 500 ends the chain, and so does one that could not be stored, because its mark is
    // put back.
    if (WTMap::getBoolValueForKey(answer, "has_more", false) && fetchedUntil_ > askedSince_) getMessagesFromServer();
}

void PLSocialMessageManager::vgRequestFailed(VGRequestHandler* request, int) {
    // The marks stay as they were, so the next fetch asks for the same messages again.
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    if (request->getTag() == SEND) sendingEnded(false);
}

// The next regular fetch may lie beyond the player's visit: one that waited comes now.
void PLSocialMessageManager::sendingEnded(bool success) {
    // What the delegate does on its call may release the shared manager, and fetchWaits_ is read
    // after it.
    const Ref<PLSocialMessageManager> alive(this);
    sent(success);
    if (std::exchange(fetchWaits_, false)) getMessagesFromServer();
}

void PLSocialMessageManager::sent(bool success) {
    // Cleared before the call, so a delegate hears one result for each message, and if it sends
    // again from within the call its new entry is not wiped out.
    PLSocialMessagesManagerDelegate* delegate = std::exchange(delegate_, nullptr);
    if (!delegate) return;
    if (success) delegate->plMessageSendingSucess();
    else delegate->plMessageSendingFailed();
}

void PLSocialMessageManager::forgetDelegate(const PLSocialMessagesManagerDelegate* delegate) {
    // Whoever has been replaced by a later sender must not take that one's place away.
    if (delegate_ == delegate) delegate_ = nullptr;
}

// The table

// What cannot be stored is asked for again: then the times stay as they were.
void PLSocialMessageManager::populateSocialMessagesTable(const WTArray* messages) {
    // inserMessage moves both marks while the batch is still being written; these copies undo that
    // if it fails.
    const std::int64_t fetchedBefore = fetchedUntil_, newestBefore = newest_;
    const bool stored = database()->executeTogether([&](WTSqliteDbManager* connection) {
        // A row that cannot be written fails the whole batch, while an entry that yields no map is
        // passed over.
        for (std::size_t i = 0; i < messages->count(); ++i)
            if (const auto* message = messages->getValueAtIndex<WTMap>(i); message && !inserMessage(connection, message)) return false;
        // Written along with the rows, for a mark that got ahead of them would skip messages that
        // were not stored.
        return database()->updateConstantInDb(connection, getSocialMsgTsConstantName(), fetchedUntil_);
    });
    if (!stored) {
        fetchedUntil_ = fetchedBefore;
        newest_ = newestBefore;
        return WTLog::warn("the friends' messages could not be stored: %s", database()->getStatus().getMessage().c_str());
    }
    game()->getUserStats()->setSocialMsgTS(newest_);
    loadUnreadMsgCount();
}

bool PLSocialMessageManager::inserMessage(WTSqliteDbManager* connection, const WTMap* message) {
    const std::int64_t sentAt = WTMap::getLongLongValueForKey(message, "sent_at", 0);
    // Taken before newest_ moves below, or no message would be later than the mark it has just
    // set.
    const bool unread = sentAt > newest_;
    // A message dated later than now is stored but moves neither mark, since that would hide those
    // sent before its date.
    if (isTimeKnown(latestTime()) && isPast(sentAt, latestTime())) {
        newest_ = std::max(newest_, sentAt);
        fetchedUntil_ = std::max(fetchedUntil_, sentAt);
    }
    const auto words = [message](const char* key) { return WTMap::getStringValueForKey(message, key, ""); };
    const auto* info = message->getValueForKey<WTMap>("info");
    WTSqliteStatus status;
    // OR IGNORE leaves a message that is already stored as it is, so one that comes again keeps
    // its read and reply state.
    return connection->executeWithValues(
        "INSERT OR IGNORE INTO social_messages (msg_id, sender_id, receiver_id, msg_text, is_read, msg_time, item_id, message_type, is_reply) VALUES(?, ?, ?, ?, ?, ?, ?, ?, 0)",
        {std::to_string(WTMap::getLongLongValueForKey(message, "cid", 0)), words("sender_id"), words("receiver_id"),
            withSingleQuotes(words("message")), unread ? "0" : "1", std::to_string(sentAt),
            info ? WTMap::getStringValueForKey(info, "item_key", "") : "",
            std::to_string(WTMap::getIntValueForKey(message, "message_type", 0))},
        status);
}

// Read messages go after a month, but only many at a time.
void PLSocialMessageManager::deleteOldMsg() {
    const std::string until = std::to_string(now() - rules()->getSocialMsgExpireDays() * DAY);
    // With a delete count of 50, 49 expired read messages all stay and 50 go together. The values
    // are passed as strings: count(*) carries no column type, and SQLite ranks any number below
    // any text, so without the CAST the condition would not hold.
    database()->execute(
        "DELETE FROM social_messages WHERE is_read = 1 AND msg_time <= ? AND (SELECT count(*) FROM social_messages WHERE is_read = 1 AND msg_time <= ?) >= CAST(? AS INTEGER)",
        {until, until, std::to_string(rules()->getSocialMsgDeleteCount())});
}

WTArray* PLSocialMessageManager::getSocialMessageModelsR(const std::string& senderId) {
    // RECEIVED has to end with the column that the sender is compared to, as the text goes on with
    // "= ?". Unread messages come first, then type 7, for which the comparison gives 0, then the
    // latest. The caller takes over the array, as loadUnreadMsgCount does with its own.
    std::string query = PLSocialMessageModel::RECEIVED;
    query += "= ? ORDER BY is_read, message_type <> 7, msg_time DESC";
    return database()->fetchAllDataInArrayR<PLSocialMessageModel>(query, {playerId(), senderId});
}

bool PLSocialMessageManager::handleSocialMessageReading(std::int64_t id, const std::string& senderId) {
    if (!database()->execute("UPDATE social_messages SET is_read = 1 WHERE msg_id = ?", {std::to_string(id)})) return false;
    // The count follows the table without a new query and does not fall below 0.
    if (const auto found = counts_.find(senderId); found != counts_.end() && found->second.unread > 0) --found->second.unread;
    showCounts();
    return true;
}

bool PLSocialMessageManager::handleSocialMessageReplying(std::int64_t id, kMessageType answer) {
    // The request's own row takes the type of the answer. is_reply then tells it from an answer
    // that the friend sent, which has the same type, and the reading popup relies on that.
    return database()->execute(
        "UPDATE social_messages SET message_type = ?, is_reply = 1 WHERE msg_id = ?", {std::to_string(answer), std::to_string(id)});
}

// A date ahead of now does not move the fetch mark, so the server sends that message again. Its
// row stays with an empty receiver: the insert then ignores the newcomer, and the counts by
// receiver pass over the row.
bool PLSocialMessageManager::handleSocialMessageDeletion(const PLSocialMessageModel* message) {
    // One that is dated later than now comes with each answer until then: it stays, but for nobody.
    const char* gone = isPast(message->getMsgTime()) ? "DELETE FROM social_messages WHERE msg_id = ?"
                                                     : "UPDATE social_messages SET receiver_id = '' WHERE msg_id = ?";
    if (!database()->execute(gone, {std::to_string(message->getMsgId())})) return false;
    if (const auto found = counts_.find(message->getSenderId()); found != counts_.end() && found->second.all > 0) --found->second.all;
    return true;
}

// Counts

void PLSocialMessageManager::loadUnreadMsgCount() {
    // Built anew, so a sender who has no messages left or is no longer linked has no entry, and
    // the getters give 0 for him.
    counts_.clear();
    const bool connected = PLFacebookManager::getSharedInstance(true)->getIsFacebookConnected();
    // is_read = 0 yields 1 for an unread row, so the sum counts them: rows with 0, 1 and 0 give 2.
    std::string query = "SELECT sender_id, count(*), sum(is_read = 0) FROM social_messages WHERE receiver_id = ? AND sender_id IN ";
    // Relation 1 counts just while Facebook is connected, so the totals can change with the
    // connection alone.
    query += connected ? "(SELECT cid FROM social_linked_users WHERE relation IN (3, 4, 7, 8, 1)) GROUP BY sender_id"
                       : "(SELECT cid FROM social_linked_users WHERE relation IN (3, 4, 7, 8)) GROUP BY sender_id";
    const Ref<WTArray> senders = Ref<WTArray>::adopt(database()->fetchAllDataInArrayR<LetterCount>(query, {playerId()}));
    for (std::size_t i = 0; senders && i < senders->count(); ++i) {
        const auto* sender = senders->getValueAtIndex<LetterCount>(i);
        counts_[sender->sender] = {sender->all, sender->unread};
    }
    showCounts();
}

int PLSocialMessageManager::getUnreadMessageCount() const {
    int unread = 0;
    for (const auto& [sender, count] : counts_) unread += count.unread;
    return unread;
}

int PLSocialMessageManager::getUnReadMessageCount(const std::string& senderId) const {
    const auto found = counts_.find(senderId);
    return found == counts_.end() ? 0 : found->second.unread;
}

int PLSocialMessageManager::getTotalMessagesAgainstUserId(const std::string& senderId) const {
    const auto found = counts_.find(senderId);
    return found == counts_.end() ? 0 : found->second.all;
}

// Sending

bool PLSocialMessageManager::canSendMsgToUser(const std::string& userId, const std::string& userName) {
    const std::int64_t last = database()->getNumber("SELECT last_msg_time FROM social_msg_sent_time WHERE user_id = ?", {userId});
    // With the last message at 1000 and an interval of 300, now = 1210 leaves 90 seconds, shown as
    // 1 minute because the division rounds down. At 1240 the 60 left are shown as seconds, and
    // from 1300 on he may write again.
    const std::int64_t left = last + rules()->getSocialMsgSentInterval() - now();
    // A last time that lies ahead, as after the clock was set back, does not block the player.
    if (!isPast(last) || left <= 0) return true;
    const bool minutes = left > 60;
    const std::string message = WTLocaleManager::sharedInstance()->getValueForKey(
        minutes ? "SOCIAL_MSG_RESEND_MSG_TEXT" : "SOCIAL_MSG_RESEND_MSG_TEXT_SEC", {std::to_string(minutes ? left / 60 : left), userName});
    // In place of what may still float there: that his last one is on its way.
    const Size window = Director::shared()->getWindowSize();
    if (PLMainController* farm = PLMainController::getMainController())
        farm->addBubbleLabel(message, {window.width / 2, window.height / 2}, 0, 150, true, {255, 0, 0}, true);
    return false;
}

bool PLSocialMessageManager::handleSocialMessageSending(
    const std::string& receiverId, const std::string& text, PLSocialMessagesManagerDelegate* delegate, kMessageType type, WTMap* info) {
    // The fetch that is dropped on the next line is made up for in sendingEnded.
    if (request_ && request_->getTag() == FETCH) fetchWaits_ = true;
    // Must come before delegate_ is set: dropping a send that still runs reports a failure, and
    // that belongs to the earlier delegate, not to the new one.
    dropRequest();
    delegate_ = delegate;
    // Noted when the message sets out, not when it arrives; a failure does not take it back.
    database()->execute(
        "INSERT OR REPLACE INTO social_msg_sent_time (user_id, last_msg_time) VALUES(?, ?)", {receiverId, std::to_string(now())});
    const Ref<WTMap> message = makeRef<WTMap>();
    message->setString("message", text);
    message->setString("sender_name", game()->getUser()->getUserName());
    message->setString("receiver_id", receiverId);
    // A sorry goes out with notify 0, the other types with 1.
    message->setInt("notify", type != kMessageAnswerSorry);
    message->setInt("notification_enum", type);
    message->setInt("message_type", type);
    if (info) message->set("info", info);
    postMessageToServer(message);
    // Says just that the message was handed over. Whether it arrived is told to the delegate.
    return true;
}
