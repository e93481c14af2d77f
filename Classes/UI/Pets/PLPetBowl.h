// A food bowl before a pet house.
#pragma once

#include "PLRecord.h"

#include <string>

enum pl_kPetBowlStatus : int { kPetBowlEmpty = 1, kPetBowlFilled = 2 };

class PLPetBowl : public PLRecord {
public:
    PLPetBowl() = default;
    PLPetBowl(std::string cid, std::string house) : cid_(std::move(cid)), house_(std::move(house)) {}
    bool populate(const WTMap* map);                  // false without an id
    WTMap* getMapR() const override;
    const std::string& getClientId() const { return cid_; }
    pl_kPetBowlStatus getState() const { return state_; }
    void setState(pl_kPetBowlStatus state) { state_ = state; }

private:
    std::string cid_;                                 // that of the house, "_", and the bowl's place from 1 to 3
    std::string house_;
    pl_kPetBowlStatus state_ = kPetBowlEmpty;
};
