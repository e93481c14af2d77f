/*
 * Loads all source tables and links them into one world of goods, levels, limits and items. Every
 * catalogue row gets a key of its category and its number, such as "3_1_12", and most categories
 * also enter their names, by which the tables refer to each other. The constructor therefore loads
 * every file before it resolves a single name, then builds goods, levels and items from the rows.
 * Goods, items and entries refer back to rows of the loaded tables, and the remaining methods
 * answer questions by key from these maps.
 */
#include "World.h"

#include <algorithm>

namespace {

// Categories of the catalogue and the file of each; "0_1" and "0_2" are the stores and categories themselves.
constexpr std::pair<const char*, const char*> categoryFiles[]{
    {"0_1", "stores"}, {"0_2", "categories"}, {"2_5", "constants"},
    {"1_1", "decorations"}, {"1_2", "habitats"}, {"1_3", "featured"}, {"1_4", "animals"}, {"1_5", "trees"},
    {"1_6", "makers"}, {"1_7", "storage"}, {"1_8", "obstacles"}, {"1_9", "shop"}, {"1_10", "land"},
    {"1_11", "pet_houses"}, {"1_12", "pets"}, {"2_1", "gem_packs"}, {"2_2", "coin_packs"}, {"2_3", "quests"},
    {"2_4", "data_files"}, {"2_7", "clients"}, {"2_8", "visitors"}, {"2_9", "gifts"}, {"2_10", "daily_bonus"},
    {"2_11", "tickets"}, {"3_1", "made_goods"}, {"3_2", "crops"}, {"3_3", "fruit"}, {"3_4", "animal_goods"},
    {"3_5", "tools"}};
constexpr const char* otherFiles[] = {"levels", "limits", "preset_orders"};

// Cuts off the number behind the last "_": "3_1_12" gives "3_1".
std::string categoryOf(const std::string& key)
{
    return key.substr(0, key.rfind('_'));
}

// The first sign of a text of emoji, with what belongs to it.
std::string takeSign(std::string& text)
{
    // The first byte of a UTF-8 sign tells its length: from 0xf0 on four bytes, from 0xe0 three,
    // from 0xc0 two, otherwise one. An empty text gives an empty sign.
    const auto byte = text.empty() ? 0 : static_cast<unsigned char>(text[0]);
    std::size_t end = byte >= 0xf0 ? 4 : byte >= 0xe0 ? 3 : byte >= 0xc0 ? 2 : byte ? 1 : 0;
    if (text.compare(end, 3, "\xef\xb8\x8f") == 0)   // "show in colour"
        end += 3;
    const std::string sign = text.substr(0, end);
    text.erase(0, end);
    return sign;
}

} // namespace

// Puts the time in place of the first "_" and breaks the line after the first sentence that ends
// behind it. A text without "_" comes back unchanged.
std::string withTime(std::string text, int seconds)
{
    // Rounded up to whole minutes: 5400 seconds give "1 h 30 min", 3600 give "1 h", 30 give "1
    // min" and 0 gives "0 min".
    const int all = (seconds + 59) / 60, hours = all / 60, minutes = all % 60;
    std::string time = hours ? std::to_string(hours) + " h" : "";
    if (minutes || !hours)
        time += (hours ? " " : "") + std::to_string(minutes) + " min";
    const auto at = text.find('_');
    if (at == text.npos)
        return text;
    text.replace(at, 1, time);
    // The blank after the full stop is overwritten, so the length stays the same.
    if (const auto end = text.find(". ", at); end != text.npos)
        text[end + 1] = '\n';
    return text;
}

World::World(const std::filesystem::path& source)
{
    // Rows are referred to by pointer from here on, so a table must stay where it was put as later
    // ones are added.
    const auto load = [&](const char* file) {
        return byFile_[file] = &tables_.emplace_back(source / "tables" / (std::string(file) + ".txt"));
    };
    for (const auto& [id, file] : categoryFiles) {
        auto& entries = categories_[id];
        for (const auto& row : load(file)->rows()) {
            const int number = row.number("no", 1);
            const auto key = std::string(id) + "_" + std::to_string(number);
            // The key is unique in its category because a number may occur only once there.
            if (!rows_.emplace(key, &row).second)
                row.fail("number " + std::to_string(number) + " is taken twice");
            entries.push_back({key, number, &row});
            // Names are shared by all categories that enter them, so that a name alone leads to
            // one key. Stores, categories, quests, data files and constants stay out: their names
            // may repeat, and keyOf() does not find them.
            if (id[0] != '0' && std::string_view("2_3 2_4 2_5").find(id) == std::string_view::npos
                && !names_.emplace(row.filled("name"), key).second)
                row.fail("the name is taken by " + rows_.at(names_.at(row.text("name")))->where());
        }
    }
    for (const auto* file : otherFiles)
        load(file);
    // These steps look up names and need all categories loaded: a made good of "3_1" may consist
    // of crops from "3_2", which is read later.
    readGoods();
    readLevels();
    makeItems();
}

// The row given is the one that uses the name, so the complaint points to the place with the wrong
// reference.
std::string World::keyOf(const Row& user, const std::string& name) const
{
    const auto found = names_.find(name);
    if (found == names_.end())
        user.fail("there is no \"" + name + "\"");
    return found->second;
}

// keyOf() finds any named object, an animal or a tree too; the search in goods_ narrows it to the
// four categories of goods.
const Good& World::good(const Row& user, const std::string& name) const
{
    const auto found = goods_.find(keyOf(user, name));
    if (found == goods_.end())
        user.fail("\"" + name + "\" is no crop, fruit or other good");
    return found->second;
}

// Only the first blank divides, so names may contain blanks: "3 Corn Flour" is 3 of "Corn Flour".
Amount World::amount(const Row& user, const std::string& text) const
{
    const auto blank = text.find(' ');
    if (blank == text.npos)
        user.fail("\"" + text + "\" must be a number and a name");
    // split() serves only to trim the name here; a cell holds no "|", so there is just one piece.
    return {keyOf(user, split(text.substr(blank), '|')[0]), user.parse("count", text.substr(0, blank), 1, 1000)};
}

std::vector<Amount> World::amounts(const Row& user, std::string_view column) const
{
    std::vector<Amount> result;
    for (const auto& piece : user.list(column, '+'))
        result.push_back(amount(user, piece));
    return result;
}

void World::readGoods()
{
    for (const char* id : {"3_1", "3_2", "3_3", "3_4"})
        for (const auto& [key, number, row] : categories_.at(id)) {
            // The sign at index 2 is the digit behind "_" and tells the four categories apart.
            const bool made = id[2] == '1', crop = id[2] == '2';
            Good good;
            good.key = key;
            good.name = row->text("name");
            good.group = row->text("train");
            good.row = row;
            if (good.group == "-")
                good.group.clear();
            else if (good.group != "A" && good.group != "B" && good.group != "C")
                row->fail("\"train\" must be A, B, C or -");
            good.level = row->number("level", 1);
            good.xp = row->number("xp");
            good.coins = row->number("coins", 1);
            // In seconds, at most ten days. Fruit and animal goods get 0, and their tables need no
            // such column.
            good.time = made || crop ? row->number("time", 1, 864000) : 0;
            good.yield = crop ? 2 : made && !good.ordered() ? 5 : 1;
            // A first choice by category; made goods replace it below, once their maker is known.
            good.car = id[2] == '4' ? 4 : 3;
            if (made) {
                good.maker = keyOf(*row, row->text("maker"));
                good.from = amounts(*row, "from");
                // The name of the maker may lead to any object, so the key must show that it is
                // one of category "1_6".
                if (!good.maker.starts_with("1_6_") || good.from.empty())
                    row->fail("a made good needs a maker and something to make it from");
                good.car = good.maker == "1_6_1" || row->text("maker") == "Kitchen" ? 1 : 2;
            }
            goods_.emplace(key, std::move(good));
        }
}

void World::readLevels()
{
    for (const auto& row : table("levels").rows()) {
        Level level{row.number("level"), row.number("xps", 1), row.number("orders", 1, 9), row.number("coins"),
                    row.number("gems"), row.number("speedup"), row.number("delete_time")};
        // Without gaps or repeats, level n stands at index n - 1 of levels_.
        if (level.number != static_cast<int>(levels_.size()) + 1)
            row.fail("levels must follow each other from 1 on");
        levels_.push_back(level);
    }
    for (const auto& row : table("limits").rows()) {
        // Several rows for one object add to the same list of steps.
        auto& steps = limits_[keyOf(row, row.text("object"))];
        for (const auto& step : split(row.text("limits"), ' ')) {
            const auto pair = split(step, ':');
            if (pair.size() != 2)
                row.fail("\"" + step + "\" must be level:limit");
            steps.emplace_back(row.parse("level", pair[0], 1, 1000), row.parse("limit", pair[1], 1, 1000));
        }
    }
}

// The last step whose level is reached wins, so steps are to be written with rising levels. With
// "1:2 5:4 10:6" level 7 gives 4. Before the first step, or for an object without limits, the
// result is 0.
int World::limit(const std::string& key, int level) const
{
    int count = 0;
    if (const auto found = limits_.find(key); found != limits_.end())
        for (const auto& [from, limit] : found->second)
            if (from <= level)
                count = limit;
    return count;
}

const Table& World::table(const std::string& file) const
{
    // Only files loaded by the constructor are known; at() throws std::out_of_range for others.
    return *byFile_.at(file);
}

// Goods come in the order of their table. The pointers lead into goods_, so they must not outlive
// this World.
std::vector<const Good*> World::madeBy(const std::string& maker) const
{
    std::vector<const Good*> result;
    for (const auto& entry : categories_.at("3_1"))
        if (const auto& good = goods_.at(entry.key); good.maker == maker)
            result.push_back(&good);
    return result;
}

int World::levelOf(const std::string& key) const
{
    // Goods have had their level checked and stored already, so this comes before the look at
    // categories.
    if (const auto good = goods_.find(key); good != goods_.end())
        return good->second.level;
    const auto id = categoryOf(key);
    // Objects of these categories count as available from level 1, and no "level" column is read
    // for them.
    if (id == "3_5" || id == "1_7" || id == "1_8" || id.starts_with("2_"))
        return 1;
    return row(key).number("level", -1);
}

// Width and height in that order. Trees and buildings have a fixed size, land gives both sides, as
// in "4x6", and other sized objects give one number for a square. What has no size of its own
// takes up 1 x 1.
std::pair<int, int> World::footprint(const std::string& key) const
{
    const auto id = categoryOf(key);
    if (id == "1_5")
        return {2, 2};
    if (id == "1_6" || id == "1_11")
        return {3, 3};
    if (id == "1_10") {
        const auto& land = row(key);
        const auto size = split(land.text("size"), 'x');
        if (size.size() != 2)
            land.fail("\"size\" must be width x height");
        return {land.parse("size", size[0], 1, 38), land.parse("size", size[1], 1, 68)};
    }
    if (id == "1_1" || id == "1_2" || id == "1_3" || id == "1_7" || id == "1_9") {
        const int size = row(key).number("size", 1, 8);
        return {size, size};
    }
    return {1, 1};
}

int World::kindOf(const std::string& key) const
{
    static const std::map<std::string, int, std::less<>> kinds{{"1_1", 3}, {"1_2", 4}, {"1_4", 5}, {"1_5", 8},
        {"1_6", 2}, {"1_8", 10}, {"1_9", 16}, {"1_10", 22}, {"1_11", 45}, {"1_12", 46}};
    const auto id = categoryOf(key);
    // The cases up to the table must be tested first: an empty habitat would otherwise get 4
    // instead of 1, and a reward decoration 3 instead of 27. A category in neither place gives 0.
    if (id == "1_3" || id == "1_7")
        return row(key).number("kind", 1, 46);
    if (id == "1_1" && row(key).text("price") == "reward")
        return 27;   // a special decoration: never offered in the shop, only held in the inventory
    if (id == "1_2" && row(key).text("animal") == "-")
        return 1;
    const auto kind = kinds.find(id);
    return kind == kinds.end() ? 0 : kind->second;
}

const Item& World::item(const std::string& key) const
{
    // The key must belong to an item, since the result of the search is used without a test.
    // Categories that makeItems() leaves out have none.
    return *std::find_if(items_.begin(), items_.end(), [&](const Item& item) { return item.key == key; });
}

void World::makeItems()
{
    // Categories with one kind of art for all rows. The others name it in their own "art" column,
    // which may not be empty then.
    static const std::map<std::string, const char*> arts{{"1_4", "animal"}, {"1_5", "tree"}, {"1_6", "building"},
        {"1_9", "shop"}, {"1_10", "land"}, {"1_11", "pethouse"}, {"1_12", "pet"}, {"2_1", "currency"},
        {"2_2", "currency"}, {"2_3", "thing"}, {"2_7", "person"}, {"2_8", "person"}, {"2_9", "thing"},
        {"2_11", "ticket"}, {"3_1", "good"}, {"3_2", "crop"}, {"3_3", "good"}, {"3_4", "good"}, {"3_5", "tool"}};
    for (const auto& [id, entries] : categories_) {
        if (id[0] == '0' || id == "2_4" || id == "2_5" || id == "2_10")
            continue;
        for (const auto& [key, number, entry] : entries) {
            const Row& row = *entry;
            // Land gets a fixed picture, so its table needs no "picture" column.
            Item item{.key = key, .name = row.text("name"), .row = row.where(),
                      .emoji = id == "1_10" ? "🏞" : row.text("picture"), .emoji2 = {},
                      .art = arts.contains(id) ? arts.at(id) : row.filled("art"), .more = {}};
            std::string signs = std::move(item.emoji);
            // takeSign() removes what it returns, so the second call gets the next sign, or
            // nothing if the picture has only one.
            item.emoji = takeSign(signs);
            item.emoji2 = takeSign(signs);
            // The first word is the art itself and the rest go to more: "a b c" gives "a" with "b"
            // and "c". split() returns at least one piece, so front() is valid.
            auto words = split(item.art, ' ');
            item.art = words.front();
            item.more.assign(words.begin() + 1, words.end());
            item.kind = kindOf(key);
            std::tie(item.width, item.height) = footprint(key);
            item.stages = id == "3_2" ? 3 : id == "1_5" ? 4 : 0;
            if (id == "1_4")
                item.animalType = row.number("no", 1, 5);        // the game can move no others: they would stay unseen
            else if (id == "1_11" || id == "1_12")
                item.animalType = row.number("animal_type", 11, 13);
            else if (id == "1_2" && row.text("animal") != "-")
                item.animalType = rows_.at(keyOf(row, row.text("animal")))->number("no");
            items_.push_back(std::move(item));
        }
    }
}
