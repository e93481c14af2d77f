// Holds the whole saved-game document of the own farm and applies every change of a model to it in place, so
// that it always equals the running game. A neighbour's document never enters it: during a visit only the
// player's own things are recorded.
#pragma once

#include "PLTypes.h"
#include "engine/Object.h"

#include <cstdint>
#include <memory>
#include <string>

class WTArray;
class WTMap;
class WTObject;

class PLDeltaManager : public Object {
public:
    static PLDeltaManager* sharedDeltaManager(bool create);
    static void releaseShared();
    PLDeltaManager();
    ~PLDeltaManager() override;

    // Records a new or changed model, or a removed one, in the section that the load reads for its kind.
    void addObject(WTObject* model, pl_kObjectType kind) { updateObject(model, kind, false); }
    void removeObject(WTObject* model, pl_kObjectType kind) { updateObject(model, kind, true); }

    // The loaded document of the own farm, and its "data".
    void setgameStateData(WTMap* document);
    void setPutData(WTMap* data);
    WTMap* getDocument() const;                       // as it stands; null before a game was loaded
    // The document with the player's records renewed when anything changed. Borrowed: print it at once, or take
    // a copy of its outer map before adding to it.
    WTMap* getGameStateDeltaR();
    bool isDeltaAvailable() const;                    // something changed since the last document that reached the disk
    // The state that getGameStateDeltaR last gave, and that it is on disk now.
    std::uint64_t getRevision() const;
    void markSaved(std::uint64_t revision);
    // Of two documents the later one, by the player's time stamp and then by the count of changes; `a` on a tie.
    static WTMap* newer(WTMap* a, WTMap* b);

    void updateVouchersTimeStamp(std::int64_t time);
    void deleteArrayObjectFromPutData(const std::string& category, const std::string& cid);
    WTMap* getDeleteDelatMap() const;                 // what was removed, for the server
    void resetDeltaManager();                         // forgets those removals; the document stays
    void resetDelta() {}

private:
    void updateObject(WTObject* model, pl_kObjectType kind, bool remove);
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
