/*
 * Compares the tables with each other and with the JSON texts, and ends with a ContentError at the
 * first contradiction. checkWorld looks at the tables alone and should run first: it makes sure of
 * rows such as 3_2_1 and 1_4_1, which checkTutorial and the crop check then look up without
 * asking. The other checks set parsed texts against the same read-only World, and
 * checkRisingPrices passes its text through checkJson before reading it. filesOf judges nothing;
 * it turns an item into the list of files that belong to it.
 */
#include "Checks.h"

#include "Offers.h"
#include "Parsed.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

namespace {

// Rows that the game itself asks for, and the object kind that it expects.
constexpr std::pair<const char*, int> fixedKeys[] = {
    {"1_2_1", 1}, {"1_2_2", 4}, {"1_3_1", 9}, {"1_3_2", 11}, {"1_3_3", 17}, {"1_3_4", 31}, {"1_3_5", 44}, {"1_4_1", 5},
    {"1_4_2", 5}, {"1_4_3", 5}, {"1_4_4", 5}, {"1_4_5", 5}, {"1_5_1", 8}, {"1_6_1", 2}, {"1_7_1", 6}, {"1_7_2", 7},
    {"1_9_1", 16}, {"1_12_1", 46}, {"1_12_2", 46}, {"1_12_3", 46}, {"2_1_1", 0}, {"2_2_1", 0}, {"2_3_16", 0},
    {"2_3_18", 0}, {"2_3_21", 0}, {"2_5_1", 0}, {"2_8_2", 0}, {"2_10_1", 0}, {"2_11_1", 0}, {"2_11_2", 0}, {"2_11_3", 0},
    {"2_11_4", 0}, {"3_1_2", 0}, {"3_2_1", 0}, {"3_2_2", 0}, {"3_2_3", 0}, {"3_4_2", 0}, {"3_5_1", 0}, {"3_5_2", 0},
    {"3_5_3", 0}, {"3_5_4", 0}, {"3_5_5", 0}, {"3_5_6", 0}, {"3_5_7", 0}, {"3_5_8", 0}, {"3_5_9", 0}, {"3_5_10", 0},
    {"3_5_11", 0}};

void checkGood(const World& world, const Good& good)
{
    // A good without a maker skips this. Unlocking at the same level as the maker is allowed.
    if (!good.maker.empty() && world.levelOf(good.maker) > good.level)
        good.row->fail("unlocks before its maker, at level " + std::to_string(good.level));
    int worth = 0;
    for (const auto& [key, count] : good.from) {
        // The lines after this one use the entry that was found, so they rely on fail to throw and
        // not to return.
        const auto input = world.goods().find(key);
        if (input == world.goods().end())
            good.row->fail("cannot be made from " + key);
        if (input->second.level > good.level)
            good.row->fail("unlocks before " + input->second.name + ", which it is made from");
        worth += input->second.coins * count;
    }
    // Making something must pay. From two goods of 10 coins and one of 5 the worth is 25, so 25
    // coins still fail and 26 pass. Goods that nobody orders, and those made from nothing, are not
    // held to this.
    if (good.ordered() && !good.from.empty() && good.coins <= worth)
        good.row->fail("is worth " + std::to_string(good.coins) + " coins, but what it is made from "
                       + std::to_string(worth));
    if (good.level > static_cast<int>(world.levels().size()))
        good.row->fail("unlocks after the last level");
}

// The board takes a level's orders one after the other: a gap in the numbers ends them, and with fewer than it has places
// the same order would stand there twice.
void checkPresetOrders(const World& world)
{
    std::map<int, std::pair<int, const Row*>> levels;      // how many a level has, and the last of them
    for (const auto& row : world.table("preset_orders").rows()) {
        // The first row of a level creates its entry with a count of 0 and no last row. Rows of
        // different levels may be mixed, since each level counts for itself.
        auto& [count, last] = levels[row.number("level", 2, static_cast<int>(world.levels().size()))];
        // The count goes up inside the comparison, so it is then the number this row should have.
        // Rows 1, 2 and 4 of one level fail at the third, which must be 3.
        if (row.number("no", 1) != ++count)
            row.fail("must have the number " + std::to_string(count) + ", for a level's orders are counted from 1");
        last = &row;
    }
    // A level without a single preset order has no entry here and passes. Level 1 stands at index
    // 0 of the levels, hence the minus one.
    for (const auto& [level, orders] : levels)
        if (const int places = world.levels().at(level - 1).orders; orders.first < places)
            orders.second->fail("is the last of " + std::to_string(orders.first) + " orders at level " + std::to_string(level)
                                + ", where the board has " + std::to_string(places) + " places");
}

// A field offers what can be sown, and a maker what it makes, on three pages: what came after them could never be chosen.
void checkMenu(const Row& last, std::size_t count)
{
    constexpr std::size_t PLACES = 15;
    // Fifteen goods pass and sixteen fail. The blame goes to the row given as the last, for it is
    // the one to move or drop.
    if (count > PLACES)
        last.fail("is one of " + std::to_string(count) + " in its menu, which has " + std::to_string(PLACES) + " places");
}

// A crop's box has two lines for this sentence, which says how long it grows.
void checkCrops(const World& world)
{
    constexpr int MOST = 30;
    // Taking the last crop needs a category that is not empty; checkWorld has already made sure of
    // 3_2_1.
    checkMenu(*world.category("3_2").back().row, world.category("3_2").size());
    const Good& wheat = world.goods().at("3_2_1");
    for (const auto& [key, number, row] : world.category("3_2")) {
        const Good& crop = world.goods().at(key);
        // Coins per time are compared by multiplying crosswise, since whole-number division would
        // lose the difference. If wheat gave 1 coin in 120 seconds, a crop of 3 coins in 300 would
        // fail (360 > 300) and one of 2 coins would pass (240). Equal earnings pass.
        if (crop.coins * wheat.time > wheat.coins * crop.time) row->fail("earns more in an hour than " + wheat.name);
        for (const char* column : {"about", "about_fr"}) {
            if (row->text(column).find('_') == std::string::npos)
                row->fail(std::string("needs a \"_\" in \"") + column + "\", where it says how long it grows");
            // The lines are measured with the time filled in, because that is the text which has
            // to fit.
            const std::string about = withTime(row->text(column), crop.time);
            for (const auto& line : split(about, '\n')) {
                // Letters are counted, not bytes: in UTF-8 the bytes after a letter's first one
                // have the form 10xxxxxx and are passed over. An "é" takes two bytes and counts
                // once.
                const auto letters = std::count_if(line.begin(), line.end(), [](char byte) { return (byte & 0xC0) != 0x80; });
                if (letters > MOST)
                    row->fail("has a line of " + std::to_string(letters) + " letters in \"" + column + "\", where "
                              + std::to_string(MOST) + " fit");
            }
        }
    }
}

// How long each maker is busy with so many of a good and with all they are made from, down to the feed of the animals.
void addWork(const World& world, const Good& good, int count, std::map<std::string, int>& seconds)
{
    // Rounded up, for a maker cannot run part of a round: 7 pieces at a yield of 3 take 3 rounds.
    const int rounds = (count + good.yield - 1) / good.yield;
    // The map is handed down through the calls, so a maker that is needed at several steps gathers
    // all its seconds in one entry.
    if (!good.maker.empty())
        seconds[good.maker] += rounds * good.time;
    // Ingredients are used up by the round and not by the piece: 3 rounds with 2 of something ask
    // for 6, even if only 7 of the 9 pieces are wanted.
    for (const auto& [key, each] : good.from)
        addWork(world, world.goods().at(key), each * rounds, seconds);
    // Such goods come from animals, and the tie to them stands in the rows of the homes. The one
    // that gives this good is found there, and one feed is counted for each piece.
    if (good.category() == 4)
        for (const auto& [key, number, row] : world.category("1_2"))
            if (world.kindOf(key) == 4 && world.good(*row, row->text("gives")).key == good.key)
                addWork(world, world.good(*row, row->text("feed")), count, seconds);
}

int length(const cJSON* list)
{
    return cJSON_GetArraySize(list);
}

} // namespace

void checkWorld(const World& world)
{
    // These go first, because later checks take some of the same rows for granted.
    for (const auto& [key, kind] : fixedKeys) {
        if (!world.has(key))
            throw ContentError(std::string("the game needs a row ") + key);
        if (world.kindOf(key) != kind)
            world.row(key).fail("must be of the object kind " + std::to_string(kind));
    }
    if (world.levelOf("1_3_2") != 1)
        world.row("1_3_2").fail("must be there from level 1: at another one the truck would start its first drive there");
    // All three groups start at zero, so that one without any goods is still looked at below and
    // fails. A good with another group name would add its own entry, which then needs three goods
    // as well.
    std::map<std::string, int> groups{{"A", 0}, {"B", 0}, {"C", 0}};
    for (const auto& [key, good] : world.goods()) {
        checkGood(world, good);
        if (good.ordered() && good.level <= 11)
            ++groups[good.group];
    }
    for (const auto& [group, count] : groups)
        if (count < 3)
            throw ContentError("train group " + group + " has only " + std::to_string(count) + " goods at level 11, needs 3");
    checkPresetOrders(world);
    checkCrops(world);
    for (const auto& [key, number, row] : world.category("1_2"))
        if (world.kindOf(key) == 4) {
            // Feed that unlocks at the same level as the home is early enough.
            const auto& feed = world.good(*row, row->text("feed"));
            if (feed.level > world.levelOf(key))
                row->fail("needs " + feed.name + " before it is unlocked");
        }
    for (const auto& [key, number, row] : world.category("1_6")) {
        const auto made = world.madeBy(key);
        // With an empty list none_of is true, so a building that makes nothing at all fails here
        // as well. That is what lets the next check take the last good of the list.
        if (std::none_of(made.begin(), made.end(), [&](const Good* good) { return good->level <= world.levelOf(key); }))
            row->fail("has nothing to make at its level: made_goods.txt names no good for it");
        checkMenu(*made.back()->row, made.size());
    }
    // Only decorations and trees are free of limits: whatever else has none can never be bought.
    for (const char* id : {"1_2", "1_4", "1_6", "1_11", "1_12"})
        for (const auto& [key, number, row] : world.category(id)) {
            // The column "active" is read for 1_4 alone; a row there with 0 is not sold and needs
            // no limit. Rows of the other categories count as sold.
            const bool sold = std::string_view(id) != "1_4" || row->number("active", 0, 1);
            // A level below 1 is looked up as level 1.
            if (sold && !world.limit(key, std::max(1, world.levelOf(key))))
                row->fail("has no limit in limits.txt at its level, so nobody could buy it");
        }
}

// Both ends belong to the band, and the first one that fits wins. Between "1_7" and "8_20", level
// 7 gets the first and level 8 the second. Names that are not two parts are passed over, and a
// null list gives null.
const cJSON* findBand(const cJSON* bands, int level)
{
    for (const cJSON* entry = bands ? bands->child : nullptr; entry; entry = entry->next)
        if (const auto ends = split(entry->string, '_');
            ends.size() == 2 && std::atoi(ends[0].c_str()) <= level && level <= std::atoi(ends[1].c_str()))
            return entry;
    return nullptr;
}

void checkBands(
    const World& world, const std::map<std::string, std::string>& constants, const std::string& peddler, const std::string& server) {
    // These four own their trees. The pointers taken from them below stay valid until the function
    // returns.
    const Parsed visits = parse(constants.at("npc_constants")), travels = parse(constants.at("peddler_constants"));
    const Parsed prices = parse(peddler), config = parse(server);
    // Walks down the path name by name and throws at the first one that is absent, so the callers
    // may use the result without a test.
    const auto need = [](const cJSON* map, std::initializer_list<const char*> path) {
        for (const char* name : path)
            if (map = cJSON_GetObjectItem(map, name); !map)
                throw ContentError(std::string("the levels need \"") + name + "\" in the configuration");
        return map;
    };
    const cJSON* custom = need(config.get(), {"Response", "CustomConfig"});
    const cJSON *coins = need(custom, {"level_coins_map"}), *gems = need(custom, {"level_gems_map"});
    const cJSON* visitors = need(visits.get(), {"coins_awarded"});
    const int visitorsFrom = need(visits.get(), {"unlock_level"})->valueint;
    const int peddlerFrom = need(travels.get(), {"unlock_level"})->valueint;
    for (const auto& row : world.table("levels").rows()) {
        const int level = row.number("level");
        // Below the starting level null is an ordinary answer; from that level on, a missing band
        // is an error. The caller therefore has to test for null only because of the early levels.
        const auto band = [&](const cJSON* bands, int from, const char* what) -> const cJSON* {
            const cJSON* entry = level < from ? nullptr : findBand(bands, level);
            if (!entry && level >= from)
                row.fail("level " + std::to_string(level) + " lies in no band of " + what);
            return entry;
        };
        band(visitors, visitorsFrom, "visitors: \"coins_awarded\" in constants.json");
        band(prices.get(), peddlerFrom, "the peddler: peddler.json");
        // Level 1 is left out, since this reward begins with level 2. Paying exactly what the band
        // allows passes.
        for (const auto& [bands, column] : {std::pair{coins, "coins"}, {gems, "gems"}})
            if (const cJSON* most = band(bands, 2, "what a level pays: \"level_coins_map\" and \"level_gems_map\" in server.json");
                most && row.number(column) > most->valueint)
                row.fail("level " + std::to_string(level) + " pays " + row.text(column) + " " + column + ", where server.json allows " +
                         std::to_string(most->valueint));
    }
}

void checkTrains(const World& world, const std::string& constants, const std::string& coins)
{
    const Parsed rules = parse(constants), levels = parse(coins);
    const auto number = [](const cJSON* map, const char* name) {
        const cJSON* value = cJSON_GetObjectItem(map, name);
        // An absent name and a value that is no number both end here, so a level without an entry
        // in the coins text is reported too.
        if (!cJSON_IsNumber(value))
            throw ContentError(std::string("the train needs a number \"") + name + "\"");
        return value->valueint;
    };
    const int most = number(rules.get(), "item_max_quantity"), stay = number(rules.get(), "train_on_station_interval");
    constexpr int CARS = 3, ORDERS = 3;       // a car's orders all ask for the same good
    for (int level = number(rules.get(), "train_unlockLevel"); level <= static_cast<int>(world.levels().size()); ++level) {
        const int worth = number(cJSON_GetObjectItem(levels.get(), std::to_string(level).c_str()), "max_coins");
        // What one car can ask of a maker, by the train's group. The three dearest may come together.
        std::map<std::pair<std::string, std::string>, std::vector<std::pair<int, const Good*>>> cars;
        for (const auto& [key, good] : world.goods()) {
            // A good counts only from the level after the one that unlocks it.
            if (!good.ordered() || good.level >= level)
                continue;
            std::map<std::string, int> work;
            // The pieces follow from the coins a level allows, with at least one and at most the
            // largest quantity. With 100 coins and a limit of 10, a good of 30 coins is asked for
            // 3 times and one of 5 coins 10 times (not 20); three orders make that 9 and 30.
            addWork(world, good, ORDERS * std::min(most, std::max(1, worth / good.coins)), work);
            for (const auto& [maker, seconds] : work)
                cars[{good.group, maker}].emplace_back(seconds, &good);
        }
        for (auto& [who, loads] : cars) {
            // The longest work comes first, so the sum below takes the three worst cars. If fewer
            // goods need this maker, it takes those there are.
            std::sort(loads.begin(), loads.end(), std::greater<>());
            int seconds = 0;
            for (std::size_t i = 0; i < loads.size() && i < CARS; ++i)
                seconds += loads[i].first;
            // Makers of one kind share the work: two of them have twice the stay. Where the limit
            // says none, one is still assumed. Each list has at least one load, because an entry
            // is created by adding one, so the heaviest can be named.
            if (seconds > stay * std::max(1, world.limit(who.second, level)))
                loads[0].second->row->fail("is asked for by trains of group " + who.first + " that keep the " + world.item(who.second).name
                    + " busy for " + std::to_string(seconds) + " seconds at level " + std::to_string(level)
                    + ", but a train stays for " + std::to_string(stay));
        }
    }
}

void checkRisingPrices(const World& world, const std::string& prices)
{
    // This comes before the parsing below, which does not ask whether it succeeded.
    checkJson(world, "rising_prices.json", prices);
    const Parsed all = parse(prices);
    for (const cJSON* item = all->child; item; item = item->next) {
        const Row& row = world.row(item->string);
        // The limit at the last level stands for the most pieces a farm can have.
        const int most = world.limit(item->string, static_cast<int>(world.levels().size()));
        if (most == 0)
            row.fail("has no limit in limits.txt, so no list in rising_prices.json is long enough");
        for (const cJSON* list = item->child; list; list = list->next)
            for (int piece = 1; piece <= most; ++piece)
                if (const cJSON* price = cJSON_GetObjectItem(list, std::to_string(piece).c_str()); !price || price->valueint <= 0)
                    row.fail("needs a price for number " + std::to_string(piece) + " in rising_prices.json: a farm may have "
                             + std::to_string(most));
    }
}

void checkTutorial(const World& world, const std::string& firstFarm)
{
    cJSON* farm = cJSON_Parse(firstFarm.c_str());
    const auto* data = cJSON_GetObjectItem(farm, "data");
    const auto* placed = cJSON_GetObjectItem(data, "grid_objs");
    const int patches = length(cJSON_GetObjectItem(placed, "patches"));
    const int coins = cJSON_GetObjectItem(cJSON_GetObjectItem(data, "user"), "coins")->valueint;
    // The tree goes here, so whatever is needed from it has been copied into numbers before.
    cJSON_Delete(farm);
    const int hens = 3, hen = world.row("1_4_1").number("coins"), bakery = world.row("1_6_1").number("coins");
    // One harvest of each patch, the purchase of three hens and one egg from each of them. With 1
    // point for wheat, 3 for a hen and 2 for an egg that would be 6 + 9 + 6 = 21, and level 1
    // would have to end at exactly 21.
    const int xp = patches * world.goods().at("3_2_1").xp + hens * world.row("1_4_1").number("xp")
        + hens * world.goods().at("3_4_2").xp;
    const auto& first = world.levels().at(0);
    if (patches != 6)
        throw ContentError("first.txt: the tutorial harvests 6 patches, not " + std::to_string(patches));
    if (xp != first.xps)
        throw ContentError("levels.txt: level 1 must end with " + std::to_string(xp)
                           + " points, when the tutorial collects its third egg, not " + std::to_string(first.xps));
    if (world.limit("1_4_1", 1) != hens)
        throw ContentError("limits.txt: the tutorial buys 3 hens at level 1");
    // The hens are paid from the first coins alone; the reward of level 2 comes in before the
    // bakery. With 100 coins and hens at 20, 40 are left, and a reward of 10 would allow a bakery
    // of at most 50.
    if (coins < hens * hen || coins - hens * hen + world.levels().at(1).coins < bakery)
        throw ContentError("first.json: " + std::to_string(coins) + " coins do not last until the bakery is built");
}

void checkJson(const World& world, const std::string& name, const std::string& text)
{
    // The last argument makes the parser refuse anything but white space after the JSON value.
    const Parsed parsed(cJSON_ParseWithOpts(text.c_str(), nullptr, 1), cJSON_Delete);
    if (!parsed)
        throw ContentError(name + " is no JSON");
    // Keys of the catalogue are three numbers; a fourth is an amount.
    for (const auto& piece : split(text, '"')) {
        // Splitting at the quotes gives the strings and also what stands between them. Only digits
        // and underscores can form a key, so the rest is passed over.
        if (piece.empty() || piece.find_first_not_of("0123456789_") != piece.npos || piece.back() == '_')
            continue;
        const auto numbers = split(piece, '_');
        // "1_6_1_5" is looked up as 1_6_1. "7_10" has two numbers, like a band of levels, and is
        // left alone.
        const auto key = numbers.size() < 3 ? std::string() : numbers[0] + "_" + numbers[1] + "_" + numbers[2];
        if (!key.empty() && key != "0_0_0" && key != "99_99_99" && !world.has(key))
            throw ContentError(name + " names " + key + ", which is in no table");
    }
    checkOffers(world, name, parsed.get());
}

std::vector<std::string> filesOf(const Item& item)
{
    // Chosen by the item's art; these names are the same for each item with that art. Files that
    // depend on the kind, the key or a flag are added further down.
    static const std::map<std::string, std::vector<const char*>> files{
        {"crop", {"Crop_Stage_1.png", "Crop_Stage_2.png", "1.ccbi"}},
        {"fence", {"0.png", "1.png", "2.png", "3.png"}},
        {"habitat", {"1.png", "2.png"}},
        {"shop", {"1.png", "2.png"}},
        {"barn", {"1/1.png", "3/1.png", "6/1.png", "10/1.png"}},
        {"silo", {"1/1.png", "3/1.png", "6/1.png", "10/1.png"}},
        {"tree", {"weithered_state.png", "tree.ccbi"}},
        {"building", {"1.ccbi"}}, {"pet", {"1.ccbi"}}, {"pethouse", {"1.png", "1.ccbi"}}, {"box", {"1.png"}},
        {"rock", {"obstacle.ccbi"}}, {"cactus", {"obstacle.ccbi"}}};
    // The thumbnail belongs to each item, and an art that is not known here gets nothing else.
    std::vector<std::string> names{item.thumbnail()};
    if (const auto found = files.find(item.art); found != files.end())
        for (const char* file : found->second)
            names.push_back(item.folder() + file);
    if (item.art == "decoration") {
        // A decoration that moves has a layout in place of the picture, not besides it.
        const bool moves = std::count(item.more.begin(), item.more.end(), "animated") > 0;
        names.push_back(item.folder() + (moves ? "decoration1.ccbi" : "1.png"));
    } else if (item.art == "board" && item.kind == 9) {
        for (const char* file : {"1.png", "2.png", "3.png"})
            names.push_back(item.folder() + file);
    } else if (item.key.starts_with("3_4_")) {
        names.push_back(item.folder() + "Collect.png");
    } else if (item.art == "animal") {
        // These two carry the key in their names: 1_4_1 would need "1_4_1_1.plist" and
        // "sound/1_4_1_Select.ogg".
        names.push_back(item.folder() + item.key + "_1.plist");
        names.push_back(item.folder() + "sound/" + item.key + "_Select.ogg");
    }
    return names;
}
