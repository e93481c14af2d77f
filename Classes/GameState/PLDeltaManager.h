// Holds the whole saved-game document of the own farm and applies every change of a model to it in place, so
// that it always equals the running game. Never holds a neighbour's document.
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

    // Records a new or changed model, or a removed one, in the section of its kind.
    void addObject(WTObject* model, pl_kObjectType kind);
    void removeObject(WTObject* model, pl_kObjectType kind);

    // The loaded document of the own farm, and its "data".
    void setgameStateData(WTMap* document);
    void setPutData(WTMap* data);
    bool hasDocument() const;
    // The document with the player's records renewed when they or anything else changed. Borrowed: the saver
    // prints it at once; posters take a shallow copy.
    WTMap* getGameStateDeltaR();
    bool isDeltaAvailable() const;
    // The bytes of the last document that was asked for are on disk.
    void markSaved();

    void updateVouchersTimeStamp(std::int64_t time);
    void deleteArrayObjectFromPutData(const std::string& category, const std::string& cid);
    WTMap* getDeleteDelatMap() const;
    void resetDeltaManager();                         // forgets removals and the shop's own record only
    void resetDelta();

private:
    void updateObject(WTObject* model, pl_kObjectType kind, bool remove);
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
