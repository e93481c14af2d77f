// Holds the whole saved-game document of the own farm and applies every change of a model to it, so that it
// always equals the running game. A neighbour's document never enters it: during a visit only the player's own
// things are recorded. An entry never changes once it stands in the document, a new one takes its place, as a new list
// does once a snapshot has the former one. So a snapshot shares them all, costs next to nothing and may be read on any
// thread; whoever goes through a list while the game records holds it.
#pragma once

#include "PLTypes.h"
#include "engine/Object.h"

#include <cstdint>
#include <memory>
#include <string>

class PLRecord;
class PLShopSlotModel;
class WTArray;
class WTMap;

class PLDeltaManager : public Object {
public:
    static PLDeltaManager* sharedDeltaManager(bool create);
    static void releaseShared();
    PLDeltaManager();
    ~PLDeltaManager() override;

    // Records a new or changed model, or a removed one, in the section that the load reads for its kind.
    void addObject(const PLRecord* model, pl_kObjectType kind) { updateObject(model, kind, false); }
    void removeObject(const PLRecord* model, pl_kObjectType kind) { updateObject(model, kind, true); }

    // The own farm that was loaded; the recorder takes a copy. Null: there is none. A game that is not played stays
    // as it is: nothing is recorded in it.
    void setgameStateData(const WTMap* document, bool played = true);
    const WTMap* getDocument() const;                 // as it stands
    // A snapshot with the player's records renewed when anything changed. The caller owns it and may add to it, but changes
    // no list or record that stands there.
    WTMap* getGameStateDeltaR();
    bool isDeltaAvailable() const;                    // something changed since the last document that reached the disk
    // The state that getGameStateDeltaR last gave, whether anything changed since, and that it is on disk now.
    std::uint64_t getRevision() const;
    bool isChangedSince(std::uint64_t revision) const;
    void markSaved(std::uint64_t revision);
    // The game to go on with: the own one, unless the server's copy continues it and is later, by the player's time stamp
    // and then by the count of changes. A copy continues it with the same player, no less progress, the newest purchase and
    // all that the farm has. In place of a lost farm any whole copy of the account's with a higher level counts.
    static WTMap* newer(WTMap* own, WTMap* server);
    static bool isOfAnotherAccount(const WTMap* copy);

    // The own farm was lost with its damaged file, this is a new one, and nobody knows yet whether the server still has the
    // other. The saved game keeps the question until the server has answered it; until then no game is sent there.
    bool isFarmLost() const;
    void endSearchForFarm();
    // What waits for the server's word, a list of maps of its own beside the farm: it holds on a visit and over a restart, and
    // stands in the saved game only while something waits. Null: nothing does. It is replaced as a whole.
    static constexpr const char *SALES_TO_END = "sales_to_end", *HELP_OWED = "help_owed";
    const WTArray* getWaiting(const char* section) const;
    void replaceWaiting(const char* section, const WTArray* entries);

    // For a PLGameTrip: a snapshot, or an empty map while the farm is lost. A sale that was thrown away stands in it as if it were
    // still on its shelf, until the server is asked to end it: it refuses that for one that it misses, as for one that somebody
    // bought. What the request itself settles waits no more in it: an entry of the lists above.
    WTMap* getGameToSendR(const WTMap* settled = nullptr);
    // A game that was sent has the sales that were thrown away on the shelf and in the list. Before it is loaded: off the shelf.
    static void clearShelf(WTMap* document);
    // The sales in the game that the server took last. Null: unknown, for an answer got lost or none came since this game was loaded.
    void noteServersSales(const WTArray* sales);
    bool isOnServer(const WTMap* sale) const;
    // Not once it was put up after the last game had left the device. What was loaded counts as sent.
    bool isSent(const PLShopSlotModel* sale) const;

    // A late state without a half-done change, for an app that is closed in the midst of one: what was saved last, or
    // at most a second older than the change.
    void keepWholeState(const WTMap* saved);
    void keepWholeState();                            // before a change of several steps
    const WTMap* getWholeState() const;
    static WTMap* copyToLoadR(const WTMap* snapshot); // whoever loads it may change its lists

    void notePostedUser(const std::string& id);       // kept beside "data" once the game was posted from a visit
    void updateVouchersTimeStamp(std::int64_t time);
    void deleteArrayObjectFromPutData(const std::string& category, const std::string& cid);
    const WTMap* getDeleteDelatMap() const;           // notes of what was removed, for the server's answers
    void resetDeltaManager();                         // forgets those notes; the document stays
    void resetDelta() {}                              // there is one document and nothing to cut from it

private:
    void updateObject(const PLRecord* model, pl_kObjectType kind, bool remove);
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
