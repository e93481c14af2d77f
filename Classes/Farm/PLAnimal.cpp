/*
 * Keeps an animal's habitat and last feeding time on top of what PLObject stores, and works out
 * its state from that time at each call, so the state itself is never saved.
 */
#include "PLAnimal.h"

#include "Game.h"
#include "PLVGAnimalProduct.h"
#include "PLVGHabitantProduct.h"
#include "WTJsonUtil.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "engine/Clock.h"

#include <algorithm>

bool PLAnimal::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    habitat_ = WTMap::getStringValueForKey(map, "habitat_id", "");
    // A negative time becomes 0, which getCurrentstate takes as hungry.
    fedAt_ = std::clamp<std::int64_t>(WTMap::getLongValueForKey(map, "last_feed_time", 0), 0, Clock::LATEST);
    return !habitat_.empty();
}

WTMap* PLAnimal::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setLong("last_feed_time", fedAt_);
    map->setString("habitat_id", habitat_);
    return map;
}

std::string PLAnimal::getAsJSON() const {
    // The base's text has to come without its closing brace, which is added here.
    return PLObject::getAsJSON() + ",\"last_feed_time\":" + std::to_string(fedAt_) + ",\"habitat_id\":" + WTJsonUtil::quoted(habitat_) +
           "}";
}

int PLAnimal::getCurrentstate(const std::string& habitatKey) const {
    if (getFeedTime() == 0) return HUNGRY;
    const auto* habitat = dynamic_cast<const PLVGHabitantProduct*>(VGObject::getObjectForKey(habitatKey));
    // Fed at 1000 with a production time of 60, it is PRODUCING up to 1059 and READY from 1060; a
    // key that finds no habitat gives READY at once.
    return habitat && now() - getFeedTime() < habitat->getProductionTime() ? PRODUCING : READY;
}

std::string PLAnimal::getStatusTextForCurrentState(const std::string& habitatKey) const {
    const int state = getCurrentstate(habitatKey);
    return WTLocaleManager::sharedInstance()->getValueForKey(state == HUNGRY  ? "HUNGRY"
                                                             : state == READY ? "KEY_READY_TO_COLLECT"
                                                                              : "FINISH_NOW");
}

int PLAnimal::getAnimalType() const {
    const auto* animal = dynamic_cast<const PLVGAnimalProduct*>(getVGObject());
    // 0 when the object is missing or no animal product.
    return animal ? animal->getAnimalType() : 0;
}
