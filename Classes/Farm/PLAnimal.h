// One animal. Fed, it produces until the habitat's time has passed; then its product waits to be collected.
#pragma once

#include "PLObject.h"

#include <cstdint>

class PLAnimal : public PLObject {
public:
    enum State { PRODUCING = 0, HUNGRY = 1, READY = 2 };
    PLAnimal() : PLObject(kObjectAnimal) {}
    using PLObject::PLObject;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;

    int getCurrentstate(const std::string& habitatKey) const;
    std::string getStatusTextForCurrentState(const std::string& habitatKey) const;
    virtual std::int64_t getFeedTime() const { return fedAt_; }       // 0: hungry
    virtual void setFeedTime(std::int64_t time) { fedAt_ = time; }
    virtual int getAnimalType() const;
    const std::string& getHabitateCid() const { return habitat_; }
    void setHabitateCid(const std::string& cid) { habitat_ = cid; }

private:
    std::int64_t fedAt_ = 0;
    std::string habitat_;
};
