/*
 * Prepares texts for the game and builds its tile map. readJson strips a source file, makes sure
 * that it parses and only then lets typesetFrench edit the text, which hands the French values one
 * at a time to typeset. The parsed tree serves as a check and is thrown away. addMap writes its
 * result into the Files it is given, while the other helpers return new strings.
 */
#include "Files.h"
#include "art/Tiles.h"

#include <cjson/cJSON.h>

std::string typeset(std::string text, std::string_view language)
{
    if (language != "fr")
        return text;
    for (auto at = text.find(' '); at != text.npos; at = text.find(' ', at + 1)) {
        // Both views point into text, so they are cut anew on each turn: replace may move the
        // bytes.
        const auto before = std::string_view(text).substr(0, at), after = std::string_view(text).substr(at + 1);
        const bool isBeforeSign = after.find_first_of("!?:;") == 0 || after.starts_with("»") || after == "%";
        if (isBeforeSign || before.ends_with("«"))
            text.replace(at, 1, "\u00a0");
    }
    // The curved sign contains no straight one, so the search can go on from the same place.
    for (auto at = text.find('\''); at != text.npos; at = text.find('\'', at))
        text.replace(at, 1, "\u2019");
    return text;
}

// What stands under "fr" and ".._fr", one text or a list of them.
static std::string typesetFrench(std::string json)
{
    // Matches the end of a key, so "name_fr": is found too. The value must follow the colon
    // directly, as it does in minified text.
    constexpr std::string_view name = "fr\":";
    for (auto at = json.find(name); at != json.npos; at = json.find(name, at)) {
        at += name.size();
        if (json[at] != '"' && json[at] != '[')
            continue;
        const char closing = json[at] == '[' ? ']' : '"';
        auto end = at + 1;
        // The text has parsed, so a closing sign will come. One after a backslash belongs to the
        // text.
        while (json[end] != closing || json[end - 1] == '\\')
            ++end;
        // The closing sign stays outside, so a per cent sign ending a single text also ends what
        // typeset sees.
        const auto text = typeset(json.substr(at, end - at), "fr");
        json.replace(at, end - at, text);
        at += text.size();
    }
    return json;
}

std::string readJson(const std::filesystem::path& file)
{
    auto text = readFile(file);
    // Minified, not printed anew: the game tells 1.0 from 1.
    cJSON_Minify(text.data());
    text.resize(std::char_traits<char>::length(text.data()));
    const char* end = nullptr;
    // The 1 refuses anything that follows the first complete value.
    cJSON* parsed = cJSON_ParseWithOpts(text.c_str(), &end, 1);
    if (!parsed)
        throw ContentError(file.filename().string() + " is no JSON, from here on: " + std::string(end ? end : "").substr(0, 60));
    cJSON_Delete(parsed);
    return typesetFrench(std::move(text));
}

std::string replaced(std::string text, std::string_view what, std::string_view by)
{
    const auto at = text.find(what);
    if (at == text.npos)
        throw ContentError("the configuration lacks its " + std::string(what));
    return text.replace(at, what.size(), by);
}

std::string base64(std::string_view bytes)
{
    static constexpr char signs[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string out;
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        unsigned group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        // Missing bytes count as zero bits, and signs made of them alone become "=": the single
        // byte "M" gives "TQ==".
        for (std::size_t k = 0; k < 4; ++k)
            out += i + k <= bytes.size() ? signs[group >> (18 - 6 * k) & 63] : '=';
    }
    return out;
}

bool isRoad(int x, int y)
{
    return x >= 32 || (x >= 18 && y >= 14 && y <= 16);
}

void addMap(Files& files)
{
    std::string cells;
    for (int y = 0; y < mapHeight; ++y) {
        for (int x = 0; x < mapWidth; ++x)
            (cells += std::to_string(tilePicture(x, y))) += x + 1 < mapWidth || y + 1 < mapHeight ? "," : "";
        cells += '\n';
    }
    const auto size = "width=\"" + std::to_string(mapWidth) + "\" height=\"" + std::to_string(mapHeight) + "\"";
    files["final_Env.tmx"] = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"
        "<map version=\"1.0\" orientation=\"isometric\" " + size + " tilewidth=\"128\" tileheight=\"40\">\n"
        " <tileset firstgid=\"1\" name=\"ground\" tilewidth=\"128\" tileheight=\"40\">\n"
        "  <image source=\"final_Env.png\" width=\"" + std::to_string(TILE_COLUMNS * 128) + "\" height=\""
        + std::to_string(TILE_ROWS * 40) + "\"/>\n </tileset>\n"
        " <layer name=\"Final_Evn\" " + size + ">\n  <data encoding=\"csv\">\n" + cells + "</data>\n </layer>\n</map>\n";
}
