// Everything the game reads besides the databases, as name -> bytes, below the asset root.
#pragma once

#include "Json.h"
#include "World.h"

#include <filesystem>
#include <map>
#include <string>

using Files = std::map<std::string, std::string>;

// Levels, orders and trade (the data files of the configuration store).
void addLevelFiles(const World& world, const std::filesystem::path& source, Files& files);
// The tile map with the road.
void addMap(Files& files);
bool isRoad(int x, int y);
constexpr int mapWidth = 38, mapHeight = 68;

// A saved game from farms/<name>.txt and farms/<name>.json (its "user"). Refuses overlaps.
std::string savedGame(const World& world, const std::filesystem::path& source, const std::string& name);

// A text as it is printed: French has curved apostrophes, and blanks beside its signs at which no line breaks: "Prêt !",
// "Prix : 5", "« Merci »", and before the sign of per cent that ends a text.
std::string typeset(std::string text, std::string_view language);
// JSON source text without blanks and comments, its French texts typeset; refuses what does not parse.
std::string readJson(const std::filesystem::path& file);
std::string replaced(std::string text, std::string_view what, std::string_view by);
std::string base64(std::string_view bytes);
