// The texts of the game: texts/<topic>.<language>.txt with lines "KEY = text", one set of keys for all
// languages. texts/formats.txt names the texts that are filled in, and what goes into them.
#pragma once

#include "Stores.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>

class Texts {
public:
    Texts(const std::filesystem::path& source, const std::vector<Language>& languages);
    std::string file(const std::string& language) const;      // as the game reads it
    // Keys that the sources ask for and no text file has.
    std::set<std::string> missing(const std::filesystem::path& sources) const;

private:
    void read(const std::filesystem::path& file, const std::string& language);
    void check(const std::filesystem::path& formats) const;
    std::map<std::string, std::map<std::string, std::string>> texts_;   // language, key
};
