/*
 * Reads a bowl from its saved map and writes it back under the same three keys; one without a
 * saved state counts as empty.
 */
#include "PLPetBowl.h"

#include "WTMap.h"

bool PLPetBowl::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    house_ = WTMap::getStringValueForKey(map, "habitat_id", "");
    state_ = static_cast<pl_kPetBowlStatus>(WTMap::getIntValueForKey(map, "state", kPetBowlEmpty));
    return !cid_.empty();
}

WTMap* PLPetBowl::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("state", state_);
    map->setString("cid", cid_);
    map->setString("habitat_id", house_);
    return map.detach();
}
