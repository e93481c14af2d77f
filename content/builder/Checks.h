// What must hold between the tables, so that the game can be played through.
#pragma once

#include "Files.h"
#include "World.h"

#include <cjson/cJSON.h>

// Throws ContentError with a sentence that names the row.
void checkWorld(const World& world);
// Every level has its visitors, its peddler and its reward: the game knows them by bands of levels, and pays no more than those say.
void checkBands(
    const World& world, const std::map<std::string, std::string>& constants, const std::string& peddler, const std::string& server);
// What such bands ("7_10") say for a level; null when it lies in none.
const cJSON* findBand(const cJSON* bands, int level);
// No train asks for more than one maker of each kind can make while it stands at the station.
void checkTrains(const World& world, const std::string& constants, const std::string& coins);
// A price that rises with each piece is there for every piece that a farm may have: beyond its list the plain one would hold again.
void checkRisingPrices(const World& world, const std::string& prices);
// The tutorial depends on the first farm to the single point of experience.
void checkTutorial(const World& world, const std::string& firstFarm);
// Every JSON text parses, every catalogue key in it exists, and its packs for real money are worth what they say.
void checkJson(const World& world, const std::string& name, const std::string& text);
// Pictures, layouts and sounds that belong to a catalogue row.
std::vector<std::string> filesOf(const Item& item);
