// The three store databases: the catalogue as the game reads it, column by column.
#pragma once

#include "World.h"

#include <string>
#include <variant>
#include <vector>

// A language of the game: columns of the databases end with its suffix.
struct Language {
    std::string code;     // "fr"
    std::string suffix;   // "_fr", nothing for English
};

using Value = std::variant<std::monostate, int, double, std::string>;

struct StoreTable {
    std::string name;
    std::vector<std::string> columns;
    std::vector<std::vector<Value>> rows;
};

// constants: the JSON texts of the game constants by column name.
std::vector<StoreTable> storeTables(int store, const World& world, const std::vector<Language>& languages,
                                    const std::map<std::string, std::string>& constants);
std::string storeDatabase(const std::vector<StoreTable>& tables);
