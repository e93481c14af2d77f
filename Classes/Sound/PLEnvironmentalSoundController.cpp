/*
 * Plays background sounds on two repeating timers: one picks a bird call, the other a habitat of
 * the current farm that has animals. The controller is a shared node, but the file keeps only a
 * plain pointer to it.
 */
#include "PLEnvironmentalSoundController.h"

#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "engine/Random.h"

#include <vector>

static PLEnvironmentalSoundController* current = nullptr;      // the screen holds it

PLEnvironmentalSoundController* PLEnvironmentalSoundController::sharedControler() {
    if (!current) current = createObject<PLEnvironmentalSoundController>();
    return current;
}

PLEnvironmentalSoundController::~PLEnvironmentalSoundController() {
    // The next sharedControler call then makes a new one instead of returning a dangling pointer.
    if (current == this) current = nullptr;
}

void PLEnvironmentalSoundController::playEnvironmentSound() {
    schedule(BIND(this, playHabitatSound), 7);
    schedule(BIND(this, playBirdSound), 3);
}

void PLEnvironmentalSoundController::stopEnvironmentSound() {
    // Timers are removed by method name, so renaming a method means changing the string too.
    unschedule("playHabitatSound");
    unschedule("playBirdSound");
}

void PLEnvironmentalSoundController::playBirdSound() {
    // Gives the names "1" to "6".
    SoundManager::sharedSoundManager()->playAmbientSound(std::to_string(Random::below(6) + 1));
}

void PLEnvironmentalSoundController::playHabitatSound() {
    const PLGameState* state = PLGameState::sharedGameState(false);
    const PLFarm* farm = state && state->getFarmManager() ? state->getFarmManager()->getCurrentFarm() : nullptr;
    // Without a state, manager or farm this holds null, and the loop does not run.
    const Ref<WTArray> habitats = Ref<WTArray>::adopt(farm ? farm->getHabitatsR() : nullptr);
    std::vector<const PLHabitant*> inhabited;
    for (std::size_t i = 0; habitats && i < habitats->count(); ++i)
        if (const auto* habitat = dynamic_cast<const PLHabitant*>(habitats->at(i)); habitat && habitat->getAnimalCount() > 0)
            inhabited.push_back(habitat);
    if (inhabited.empty()) return;
    // Each inhabited habitat has the same chance, so a kind with two of three is heard twice as
    // often as the other.
    const PLHabitant* habitat = inhabited[Random::below(static_cast<std::uint32_t>(inhabited.size()))];
    SoundManager::sharedSoundManager()->playEnvironmentEffect(habitat->getStoreKey(), "Ambient");
}
