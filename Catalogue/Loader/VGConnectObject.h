// What the last step of the start takes from the saved game: invite code, scores, and through the game's
// subclass everything else.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

class VGConnectObject : public WTObject {
public:
    VGConnectObject();
    ~VGConnectObject() override;
    bool populate(WTMap* gameState);
    virtual bool populateCustomObj(WTMap*) { return true; }
    virtual void updateCustomScores() {}
    void updateScores(WTMap* map);
    const std::string& getInviteCode() const { return inviteCode_; }
    std::int64_t getScoresForScoreType(int type, std::int64_t fallback) const { return score(type, "score", fallback); }
    std::int64_t getMaxValueForScoreType(int type, std::int64_t fallback) const { return score(type, "max", fallback); }
    void freeMe();

private:
    std::int64_t score(int type, const char* member, std::int64_t fallback) const;
    std::string inviteCode_;
    Ref<WTMap> scores_;
};
