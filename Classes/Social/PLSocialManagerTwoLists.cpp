// The table of linked users, and the lists and counts that are read from it.
#include "PLSocialManagerTwo.h"

#include "Game.h"
#include "PLFacebookManager.h"
#include "PLGameDBManager.h"
#include "PLGameState.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTSqliteDbManager.h"
#include "WTString.h"

#include <algorithm>
#include <limits>
#include <set>

namespace {

constexpr int NEEDY_LIST = 1;                              // tag of the request

PLGameDBManager* database() { return PLGameDBManager::sharedInstance(true); }
bool isConnected() { return PLFacebookManager::getSharedInstance(true)->getIsFacebookConnected(); }
// The value is cut to 16 bits before it becomes text, so levels, relations and help counts have to
// lie between -32768 and 32767: 70000 would be written as 4464.
std::string shortNumber(int value) { return std::to_string(static_cast<std::int16_t>(value)); }

// The condition becomes part of the SQL text itself, so it is put together from constants of this
// file; values that come from elsewhere are bound with a question mark in the other queries. The
// result can be null, and callers have to test it.
Ref<WTArray> rowsWhere(const std::string& condition) {
    std::string query = PLSocialModelTwo::SELECT;
    query += condition;
    return Ref<WTArray>::adopt(database()->fetchAllDataInArrayR<PLSocialModelTwo>(query));
}

// All of them, or none when one fails.
template <class Store> bool storeEach(const char* what, const WTArray* maps, Store store) {
    // The first entry whose store returns false ends the loop and undoes the whole batch, so a
    // store returns true for an entry that it merely skips. Entries that are no map are passed
    // over without counting as a failure, and an empty array counts as stored. The array itself
    // must not be null.
    const bool stored = database()->executeTogether([&](WTSqliteDbManager* connection) {
        for (std::size_t i = 0; i < maps->count(); ++i)
            if (const auto* map = maps->getValueAtIndex<WTMap>(i); map && !store(connection, map)) return false;
        return true;
    });
    if (!stored) WTLog::warn("the %s could not be stored: %s", what, database()->getStatus().getMessage().c_str());
    return stored;
}

// Somebody may be linked in two ways: the first row of each player stays.
Ref<WTArray> unique(const Ref<WTArray>& rows) {
    if (!rows) return nullptr;
    Ref<WTArray> players = makeRef<WTArray>();
    std::set<std::string> seen;
    for (std::size_t i = 0; i < rows->count(); ++i) {
        auto* row = rows->getValueAtIndex<PLSocialModelTwo>(i);
        // The insert reports true just for an id not met before, so the order of the rows decides
        // which link represents a player. Rows with an empty id are dropped, which means that the
        // fan page and connect rows also need ids of their own to stay in a list.
        if (!row->getUserId().empty() && seen.insert(row->getUserId()).second) players->addValue(row);
    }
    return players;
}

// Asks the table instead of the model, because a list carries one link per player and may hide the
// others. The relations go into the SQL as text and must be constants; the id is bound.
bool isLinked(const PLSocialModelTwo* who, const char* relations) {
    return database()->getNumber(
        std::string("SELECT count(*) FROM social_linked_users WHERE relation IN (") + relations + ") AND cid = ?", {who->getUserId()}) > 0;
}

// A follower dated exactly at the parsed time is no longer new.
bool isNew(const PLSocialModelTwo* follower) { return follower->getUpdatedTime() > game()->getUserStats()->getFollowerParsedTime(); }
bool hasUnreadLetters(const PLSocialModelTwo* who) { return messages()->getUnReadMessageCount(who->getUserId()) > 0; }

// Each true adds 1. A null list counts as 0, so the getters can be passed straight in. canFollow
// uses it as a plain loop, with a test that returns false.
template <class Test> int countIf(const WTArray* rows, Test test) {
    int count = 0;
    for (std::size_t i = 0; rows && i < rows->count(); ++i) count += test(rows->getValueAtIndex<PLSocialModelTwo>(i));
    return count;
}

}

// The table

// Who is dated later than now would hide all that come after him. By a clock that says nothing the mark stays as it was.
std::int64_t PLSocialManagerTwo::getLastestTimeStamp() {
    // While the time is unknown the limit is the largest number and excludes nothing, but the
    // query then runs just when no mark has been read yet. With rows dated 100, 200 and 900 and a
    // clock at 500 the mark is 200. The limit is bound as text, and the CAST makes the comparison
    // one of numbers.
    const std::int64_t until = isTimeKnown() ? now() : std::numeric_limits<std::int64_t>::max();
    if (isTimeKnown() || latest_ < 0)
        latest_ = database()->getNumber(
            "SELECT max(updated_time) FROM social_linked_users WHERE updated_time <= CAST(? AS INTEGER)", {std::to_string(until)});
    return latest_;
}

// Has to follow a change to rows that a list may hold, since the getters read the table again only
// when their list is null. A plain pointer from a getter may dangle afterwards; whoever keeps a
// list needs a Ref. The helpers are not read from the table and stay.
void PLSocialManagerTwo::dropLists() {
    needy_ = friends_ = followers_ = nullptr;
    closeFriends_ = -1;
}

bool PLSocialManagerTwo::populateSocialTable(const WTArray* users) {
    dropLists();
    const bool stored = storeEach("linked users", users, [](WTSqliteDbManager* connection, const WTMap* user) {
        WTSqliteStatus status;
        const auto words = [user](const char* key) { return WTMap::getStringValueForKey(user, key, ""); };
        const std::string level = shortNumber(WTMap::getIntValueForKey(user, "level", 0)),
                          relation = shortNumber(WTMap::getIntValueForKey(user, "relation", 0)),
                          id = std::to_string(WTMap::getLongLongValueForKey(user, "social_id", 0)),
                          time = std::to_string(WTMap::getLongLongValueForKey(user, "timestamp", 0));
        // For a link that is already stored the insert is skipped without an error, and the update
        // then brings its time, level and relation up to date: level 10 in the table and 12 in the
        // answer ends as 12. Name and Facebook id are written by the insert alone, so later
        // changes to them do not arrive here.
        return connection->executeWithValues(
                   "INSERT OR IGNORE INTO social_linked_users (cid, user_name, facebook_id, user_level, relation, social_id, updated_time) VALUES(?, ?, ?, ?, ?, ?, ?)",
                   {words("cid"), words("user_name"), words("facebook_id"), level, relation, id, time}, status) &&
               connection->executeWithValues(
                   "UPDATE social_linked_users SET updated_time = ?, user_level = ?, relation = ? WHERE social_id = ?",
                   {time, level, relation, id}, status);
    });
    // Read after the batch is complete, so that the mark covers the new rows. When storing failed
    // it stays, and does not move past users who are not in the table.
    if (stored) game()->getUserStats()->setSocialUpdateTS(getLastestTimeStamp());
    return stored;
}

// The rows for the fan page (-2) and for connecting (-1) survive, since they are no players. Being
// static, this leaves the cached lists alone.
bool PLSocialManagerTwo::deleteAllSocialUsers() { return database()->execute("DELETE FROM social_linked_users WHERE relation > -1"); }

void PLSocialManagerTwo::updateRelation(const std::string& userId, kSocialRelationType relation) {
    std::string change = "UPDATE social_linked_users SET relation = ? WHERE cid = ?";
    // Unfriending touches just the links by invitation. A player with rows 3 and 8 ends with 3 and
    // 502: he is still listed as followed, while 502 is in none of the conditions that build the
    // lists. Other relations are written to every row of the player.
    if (relation == kRelationUnfriended) change += " AND relation IN (7, 8)";
    database()->execute(change, {shortNumber(relation), userId});
    dropLists();
    PLSocialMessageManager::getSharedInstance(true)->loadUnreadMsgCount();           // those of a stranger do not count
}

void PLSocialManagerTwo::updateLevel(int level, const std::string& userId) {
    database()->execute("UPDATE social_linked_users SET user_level = ? WHERE cid = ?", {shortNumber(level), userId});
    dropLists();
}

// Who needs help

void PLSocialManagerTwo::getNeedyFromServer(float) {
    // Bots, unfriended players and the rows that are no players are not asked about. Facebook
    // friends are, even while Facebook is not connected; getNeedy decides later whether to show
    // them. The rows are not made unique, so an id can be sent twice.
    const Ref<WTArray> known = rowsWhere("relation IN (1, 3, 4, 7, 8)"), ids = makeRef<WTArray>();
    for (std::size_t i = 0; known && i < known->count(); ++i)
        ids->addValue(makeRef<WTString>(known->getValueAtIndex<PLSocialModelTwo>(i)->getUserId()));
    const Ref<WTMap> body = makeRef<WTMap>();
    body->set("user_ids", ids);
    send(needyRequest_, "/social/needy", NEEDY_LIST, body);
}

// Goes before updateNeedyFlagInDB, which sets flags but clears none: without this, somebody who no
// longer needs help would stay in the list. It also drops the cached list, which the update does
// not.
void PLSocialManagerTwo::resetNeedyFlag() {
    flushNeedyArray();
    database()->execute("UPDATE social_linked_users SET is_needy = 0, tree_helpR_count = 0, train_helpR_count = 0");
}

void PLSocialManagerTwo::updateNeedyFlagInDB(const WTArray* needy) {
    storeEach("friends in need", needy, [](WTSqliteDbManager* connection, const WTMap* one) {
        WTSqliteStatus status;
        const int trees = WTMap::getIntValueForKey(one, "Tree_Help_Count", 0), train = WTMap::getIntValueForKey(one, "Train_Help_Count", 0);
        // Somebody with nothing to help with is skipped as a success, because false would undo the
        // flags of all the others.
        return (trees <= 0 && train <= 0) ||
               connection->executeWithValues(
                   "UPDATE social_linked_users SET is_needy = 1, tree_helpR_count = ?, train_helpR_count = ? WHERE cid = ?",
                   {shortNumber(trees), shortNumber(train), WTMap::getStringValueForKey(one, "cid", "")}, status);
    });
}

// The caller owns the new map and has to release it. It is empty, not null, when no rows could be
// read. Friends without a Facebook id are left out, as they would have no key.
WTMap* PLSocialManagerTwo::getFacebookIdsOfFbFriendsR() {
    const Ref<WTArray> rows = rowsWhere("relation = " + std::to_string(kRelationFacebookFriend));
    auto* ids = new WTMap();
    for (std::size_t i = 0; rows && i < rows->count(); ++i) {
        const auto* row = rows->getValueAtIndex<PLSocialModelTwo>(i);
        if (!row->getFacebookId().empty()) ids->setLong(row->getFacebookId(), row->getSocialId());
    }
    return ids;
}

// Removes single links: a player who is both followed and a follower keeps the row whose social id
// is not in the array.
void PLSocialManagerTwo::deleteData(const WTArray* socialIds) {
    for (std::size_t i = 0; socialIds && i < socialIds->count(); ++i)
        database()->execute("DELETE FROM social_linked_users WHERE social_id = CAST(? AS INTEGER)",
            {std::to_string(socialIds->getLongLongValueAtIndex(i, 0))});
    dropLists();
}

void PLSocialManagerTwo::decrementNeedyCount(const std::string& userId, int train, int trees) {
    if (train < 0 || trees < 0) return;
    // What remains of one count, not below zero: 3 trees needed and 5 done leaves 0.
    const auto left = [&userId](const char* column, int done) {
        return std::max<std::int64_t>(
            0, database()->getNumber(std::string("SELECT ") + column + " FROM social_linked_users WHERE cid = ?", {userId}) - done);
    };
    const std::int64_t trainLeft = left("train_helpR_count", train), treesLeft = left("tree_helpR_count", trees);
    flushNeedyArray();
    // The flag falls only when both counts are used up: with 2 for the train and 1 tree, helping
    // the train twice leaves 0 and 1, and he is still in need. The values are bound in the order
    // of the SQL, trees before train, which is the reverse of the parameters.
    database()->execute("UPDATE social_linked_users SET is_needy = ?, tree_helpR_count = ?, train_helpR_count = ? WHERE cid = ?",
                        {trainLeft + treesLeft > 0 ? "1" : "0", std::to_string(treesLeft), std::to_string(trainLeft), userId});
}

// Lists

WTArray* PLSocialManagerTwo::getFriends() {
    if (friends_) return friends_;
    closeFriends_ = -1;
    // Facebook friends (1) are in the list while connected; otherwise the connect row (-1) takes
    // their place. The order by relation puts the rows that are no players first, as the index
    // arithmetic below relies on, and makes unique keep the lowest link: 3 wins over 8.
    friends_ = unique(rowsWhere(std::string("relation IN (-2, 0, 3, 7, 8, ") + (isConnected() ? "1" : "-1") + ") ORDER BY relation"));
    return friends_;
}

WTArray* PLSocialManagerTwo::getNeedy() {
    if (!needy_) needy_ = unique(rowsWhere(std::string("is_needy = 1 AND relation IN (3, 4, 7, 8") + (isConnected() ? ", 1)" : ")")));
    return needy_;
}

WTArray* PLSocialManagerTwo::getFollowers() {
    // Oldest first, and not passed through unique.
    if (!followers_) followers_ = rowsWhere("relation = 4 ORDER BY updated_time");
    return followers_;
}

void PLSocialManagerTwo::resetFriends() {
    // These two lists depend on whether Facebook is connected, so they must be dropped when that
    // changes; the followers do not.
    friends_ = needy_ = nullptr;
    closeFriends_ = -1;
}

// Counts

int PLSocialManagerTwo::getSocialIndexDisplacementCount() const { return isConnected() ? 1 : 2; }

// The rows that are no players, and the bot whom everybody knows, do not count.
int PLSocialManagerTwo::getFriendsCount() {
    const WTArray* friends = getFriends();
    // Ten rows make 10 - 1 - 1 = 8 friends while connected and 10 - 2 - 1 = 7 otherwise. The lower
    // bound keeps an almost empty table from giving a negative count.
    return friends ? std::max(0, static_cast<int>(friends->count()) - getSocialIndexDisplacementCount() - 1) : 0;
}

int PLSocialManagerTwo::getFBAndInviteFriendsCount() {
    // Fetched before closeFriends_ is tested, because building the list anew resets that count.
    const WTArray* friends = getFriends();
    if (closeFriends_ < 0)
        closeFriends_ = countIf(
            friends, [](const PLSocialModelTwo* row) { return row->isGameFriend() || row->getRelationType() == kRelationFacebookFriend; });
    return closeFriends_;
}

// What is left are the followed ones: 8 friends of whom 3 are close makes 5. A friend by
// invitation who is also followed is listed as followed and counts here.
int PLSocialManagerTwo::getFolloweCount() { return getFriendsCount() - getFBAndInviteFriendsCount(); }
int PLSocialManagerTwo::getFollowersCount() { return getFollowers() ? static_cast<int>(getFollowers()->count()) : 0; }

int PLSocialManagerTwo::getNewFollowerCount() { return countIf(getFollowers(), isNew); }

int PLSocialManagerTwo::getFollowersWithNewsCount() {
    // A new follower with unread letters counts once.
    return countIf(getFollowers(), [](const PLSocialModelTwo* row) { return isNew(row) || hasUnreadLetters(row); });
}

int PLSocialManagerTwo::getFriendsWithLettersCount() { return countIf(getFriends(), hasUnreadLetters); }

int PLSocialManagerTwo::getFriendIndex(const std::string& userId) {
    const WTArray* friends = getFriends();
    const int first = getSocialIndexDisplacementCount();
    // The index starts after the rows that are no players: row 4 has index 3 while connected and 2
    // otherwise. PLSocialScene subtracts the same number when a card is tapped.
    for (int i = first; friends && i < static_cast<int>(friends->count()); ++i)
        if (friends->getValueAtIndex<PLSocialModelTwo>(static_cast<std::size_t>(i))->getUserId() == userId) return i - first;
    return -1;
}

// The row in hand may show him as followed, so the table is asked whether there is an invitation
// as well.
bool PLSocialManagerTwo::isFriend(const PLSocialModelTwo* who) { return who->isGameFriend() || isLinked(who, "7, 8"); }

bool PLSocialManagerTwo::isCloseFriend(const PLSocialModelTwo* who) {
    // A Facebook link found in the table counts only while connected; a row that is itself a
    // Facebook friend counts at once.
    return who->getRelationType() == kRelationFacebookFriend || isFriend(who) || (isConnected() && isLinked(who, "1"));
}

int PLSocialManagerTwo::canFollow(const std::string& userId) {
    constexpr int NOT = 1, IS_FOLLOWED = 2, CAN = 3, BOT = 2;
    // For the neighbour on screen the state of the visit decides, not the table.
    if (isVisiting() && game()->getNeighborUser() && game()->getNeighborUser()->getUserId() == userId)
        return game()->getIsFollowing() == BOT ? NOT : game()->getIsFollowing() == 1 ? IS_FOLLOWED : CAN;
    const Ref<WTArray> rows = rowsWhere("relation IN (0, 3)");
    // Followed players and bots are the rows that matter. Who is not among them, or whose rows
    // could not be read, can be followed.
    int answer = CAN;
    countIf(rows, [&](const PLSocialModelTwo* row) {
        if (row->getUserId() == userId) answer = row->getIsBot() ? NOT : IS_FOLLOWED;
        return false;
    });
    return answer;
}
