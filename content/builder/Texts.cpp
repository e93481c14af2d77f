/*
 * Loads the texts of each language into one map per language, checks them against each other and
 * gives them out as JSON. The constructor reads the files first and checks last, since the
 * comparison needs all languages complete. After it every language has the same keys with the same
 * placeholders, and missing() relies on that when it looks up keys in one language only.
 */
#include "Texts.h"

#include "Files.h"
#include "Json.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace {

// "%s %d" of "%s eggs in %d days". A sign of per cent is one that ends its text.
std::string placeholders(const std::string& text)
{
    std::string found;
    // Only the sign after "%" is taken, so "%02d" counts as "%0". Going on at + 2 steps over the
    // pair, which makes "%%" one find and not two.
    for (std::size_t at = text.find('%'); at != text.npos && at + 1 < text.size(); at = text.find('%', at + 2))
        (found += found.empty() ? "" : " ") += text.substr(at, 2);
    return found;
}

} // namespace

Texts::Texts(const fs::path& source, const std::vector<Language>& languages)
{
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(source / "texts"))
        files.push_back(entry.path());
    // A directory is listed in no fixed order; sorting makes the same mistake give the same
    // complaint on each run.
    std::sort(files.begin(), files.end());
    for (const auto& language : languages) {
        // Creates the map even when no file matches, so that check() notices a language without
        // texts.
        texts_[language.code];
        for (const auto& file : files)
            if (file.stem().extension() == "." + language.code)
                read(file, language.code);
    }
    check(source / "texts" / "formats.txt");
}

void Texts::read(const fs::path& file, const std::string& language)
{
    const auto name = file.filename().string();
    int number = 0;
    for (auto line : split(readFile(file), '\n')) {
        ++number;
        if (line.empty() || line[0] == '#')
            continue;
        const auto where = name + ", line " + std::to_string(number);
        // The first " = " divides, later ones belong to the text. split() has trimmed the line, so
        // "KEY =" with nothing behind it is refused; an empty text is written KEY = "".
        const auto equals = line.find(" = ");
        if (equals == line.npos)
            throw ContentError(where + " must be KEY = text");
        auto key = line.substr(0, equals), text = line.substr(equals + 3);
        for (auto* part : {&key, &text})   // quoted where a blank at the end matters
            if (part->size() > 1 && part->front() == '"' && part->back() == '"')
                *part = part->substr(1, part->size() - 2);
            else if (part->starts_with('"') && std::count(part->begin(), part->end(), '"') == 1)
                throw ContentError(where + ": the quote is not closed");
        // The two signs backslash and n become a real line break.
        for (std::size_t at = 0; (at = text.find("\\n", at)) != text.npos;)
            text.replace(at, 2, "\n");
        // The map covers all files of the language, so a key may not be repeated in another file
        // either.
        if (!texts_[language].emplace(key, typeset(text, language)).second)
            throw ContentError(where + ": " + key + " has a text already");
    }
}

void Texts::check(const fs::path& formats) const
{
    std::map<std::string, std::string> expected;
    const Table table(formats);
    for (const auto& row : table.rows())
        expected[row.filled("key")] = row.filled("filled");
    for (const auto& [language, texts] : texts_)
        for (const auto& [key, text] : texts) {
            // Run for each language against all others, this finds a gap on either side and leaves
            // one common set of keys.
            for (const auto& [other, others] : texts_)
                if (!others.contains(key))
                    throw ContentError(key + " has a text in " + language + " but none in " + other);
            const auto wanted = expected.contains(key) ? expected.at(key) : "";
            const auto found = placeholders(text);
            if (!found.empty() && wanted.empty())
                throw ContentError(key + " (" + language + ") holds \"" + found + "\", but has no row in formats.txt");
            // Order counts as well: with "%s %d" in formats.txt, a translation holding "%d %s" is
            // refused. So is a text that lacks a placeholder its row names.
            if (found != wanted)
                throw ContentError(key + " (" + language + ") must be filled with \"" + wanted + "\", but holds \"" + found + "\"");
        }
}

std::string Texts::file(const std::string& language) const
{
    auto all = Json::object();
    for (const auto& [key, text] : texts_.at(language))
        all.set(key, text);
    return all.dump();
}

// Records are asked in the same way, by names in small letters.
static bool isTextKey(const std::string& key)
{
    return key.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_ ") == key.npos;
}

std::set<std::string> Texts::missing(const fs::path& sources) const
{
    std::set<std::string> keys;
    // Any language would do, as check() made their keys equal, but there must be at least one.
    const auto& known = texts_.begin()->second;
    for (const char* folder : {"WintrelSuite", "Catalogue", "Classes"}) {
        if (!fs::exists(sources / folder))
            continue;
        for (const auto& entry : fs::recursive_directory_iterator(sources / folder)) {
            if (entry.path().extension() != ".cpp")
                continue;
            const auto code = readFile(entry.path());
            // The opening quote is part of the search, so only keys written out in the call are
            // found, not those passed in a variable.
            for (const std::string_view call : {"getValueForKey(\"", "getLocalizedStringForReskin(\"", "text(\""})
                for (std::size_t at = code.find(call); at != code.npos; at = code.find(call, at + 1)) {
                    const auto from = at + call.size();
                    auto key = code.substr(from, code.find('"', from) - from);
                    // This must come before the test for "_": "NAME_%s" is cut to "NAME_" and then
                    // treated as the start of a key.
                    if (key.ends_with("%s"))   // the edition's code, empty in the plain one
                        key.resize(key.size() - 2);
                    if (key.ends_with('_')) {   // goes on with a number
                        // lower_bound gives the first key not less than "QUEST_", so if any key
                        // starts that way, this one does. If none does, the start itself is
                        // reported as missing.
                        const auto next = known.lower_bound(key);
                        if (next != known.end() && next->first.starts_with(key))
                            continue;
                    }
                    if (!key.empty() && isTextKey(key) && !known.contains(key))
                        keys.insert(key);
                }
        }
    }
    return keys;
}
