// The model of everything that ripens. Nothing ticks here: progress follows from the server's time and the stored
// start, so time goes on while the game is closed.
#pragma once

#include "PLObject.h"

#include <cstdint>

class PLHarvestable : public PLObject {
public:
    using PLObject::PLObject;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;            // left open for the derived class
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }

    std::int64_t getHarvestTime() const { return startedAt_; }      // 0: no cycle
    void setHarvestTime(std::int64_t time) { startedAt_ = time < 0 ? 0 : time; }
    // 0 to 100 of a cycle of that many seconds; a cycle without length is done at once.
    float getPercentComplete(std::int64_t duration) const;

private:
    std::int64_t startedAt_ = 0;
    pl_kObjectOrientation orientation_ = kOrientation0;
};
