/*
 * Keeps a pet's saved state and works out its energy and next action from the catalogue and the
 * clock. Energy is not stored: each call derives it from the last meal, and both the hunger checks
 * and the draw of an action start from it. Without a catalogue entry the numbers are 0, the checks
 * false.
 */
#include "PLPet.h"

#include "Game.h"
#include "PLUtil.h"
#include "PLVGPetProduct.h"
#include "VGUtil.h"
#include "WTMap.h"

#include <algorithm>
#include <limits>

static int numberOf(std::string_view text) { return VGUtil::getIntField(text); }

PLPet::PLPet(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
    : PLAnimal(std::move(cid), location, std::move(metaId), kind), experienceAt_(now()) {}

bool PLPet::populate(const WTMap* map) {
    if (!PLAnimal::populate(map)) return false;
    experienceAt_ = std::max<std::int64_t>(0, WTMap::getLongValueForKey(map, "last_xp_collection_time", 0));
    // A loaded pet has no earlier cell, so both start out the same.
    previous_ = location_;
    eats_ = false;
    return true;
}

WTMap* PLPet::getMapR() const {
    WTMap* map = PLAnimal::getMapR();
    map->setLong("last_xp_collection_time", experienceAt_);
    return map;
}

void PLPet::setLocation(GridPoint location) {
    // Must come before the base call, which replaces location_.
    previous_ = location_;
    PLAnimal::setLocation(location);
}

// The catalogue

const PLVGPetProduct* PLPet::getPetProduct() const { return dynamic_cast<const PLVGPetProduct*>(getVGObject()); }
int PLPet::getAnimalType() const { return getPetProduct() ? getPetProduct()->getAnimalType() : 0; }
int PLPet::getRequiredXpCoolingTime() const { return getPetProduct() ? getPetProduct()->getXpCoolingTime() : 0; }
int PLPet::getXpCoolingTimeRewardXps() const { return getPetProduct() ? getPetProduct()->getXpCoolingTimeRewardXps() : 0; }

// Energy

int PLPet::getEnergy() const {
    const int duration = getPetProduct() ? getPetProduct()->getEnergyLastDurationTime() : 0;
    if (getFeedTime() <= 0 || duration <= 0) return 0;
    // With a duration of 3600 and 900 passed, the energy is 100 - 900 / 3600 * 100 = 75. The
    // double keeps the fraction that a whole division would lose.
    const auto passed = static_cast<double>(now() - getFeedTime());
    return static_cast<int>(std::clamp(100 - passed / duration * 100, 0.0, 100.0));      // the clock may have been set back
}

// Both thresholds are exclusive: at a threshold of 30, an energy of 30 is not low, 29 is.
bool PLPet::isEnergyLow() const { return getPetProduct() && getPetProduct()->getLowEnergyThreshold() > static_cast<float>(getEnergy()); }
bool PLPet::canEatFood() const { return getPetProduct() && getPetProduct()->getHighEnergyThreshold() > static_cast<float>(getEnergy()); }

int PLPet::drawAction() const {
    const WTMap* table = getPetProduct() ? getPetProduct()->getActionTable() : nullptr;
    const WTMap* weights = nullptr;
    // The keys of the table are upper bounds, in whatever order. With 30, 60 and 100 and an energy
    // of 45, 30 is too low and 60 wins over 100.
    int bound = std::numeric_limits<int>::max();      // the lowest that the energy does not pass
    if (table)
        for (const auto& [key, value] : *table)
            if (const int upTo = numberOf(key); upTo >= getEnergy() && upTo < bound) {
                bound = upTo;
                weights = dynamic_cast<const WTMap*>(value.get());
            }
    const int action = numberOf(PLUtil::getByProbability(weights));
    // A draw outside the known actions, 1 to 8, becomes standing.
    return action >= kPetWalk && action <= kPetEat ? action : kPetStand;
}
