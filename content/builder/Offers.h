// Packs for real money: what each holds, and what that is worth in the store.
#pragma once

#include "World.h"

#include <cjson/cJSON.h>

// Refuses a pack, wherever in the JSON it stands, whose price, or the one that it strikes out, is more than the store's
// cheapest listed packs that hold as much. Things count at their price, and coins may also be had for gems, as in the game.
// Refuses, too, what a player would pay for and not get, and a sale that takes off less than it says.
void checkOffers(const World& world, const std::string& file, const cJSON* json);
