// What changes from level to level: limits, orders, wishes of visitors, prices of the peddler.
#include "Checks.h"
#include "Files.h"
#include "Parsed.h"

#include <algorithm>

namespace {

// The game reads what orders may ask for from one file for each of these bands of levels, and the visitors' wishes from others.
// Both go on after their last number, with bands of four and fifteen levels.
int bandOf(int level, std::initializer_list<int> lastLevels, int further)
{
    int band = 1;
    for (const int last : lastLevels) {
        if (level <= last)
            return band;
        ++band;
    }
    return band + (level - *(lastLevels.end() - 1) - 1) / further;
}
int orderBandOf(int level) { return bandOf(level, {16, 24, 30, 36, 42}, 4); }
int visitorBandOf(int level) { return std::min(6, bandOf(level, {35}, 15)); }

// Nobody asks for more pieces of one good.
constexpr int MOST_PIECES = 10;

// What an order brings at least, in coins: to who has come far it is worth the truck's way.
constexpr int FAR = 16;
int worthOfOrders(int level) { return level >= FAR ? 50 : 1; }

// Of what a farm has few of the truck takes fewer: animals give one each between two visits, and later on many crops share the fields.
// What is too cheap to be worth the way even then is not asked for any more.
int mostPieces(const Good& good, int level)
{
    return good.category() == 4 ? 4 : good.category() == 2 && level >= FAR ? 6 : MOST_PIECES;
}
bool isOrderedAt(const Good& good, int level) { return mostPieces(good, level) * good.coins >= worthOfOrders(level); }

// An order asks for fewer of what is dear, and for fewer of each when it asks for several kinds.
Json countRange(const Good& good, int level)
{
    const int most = std::min(mostPieces(good, level), good.coins <= 5 ? 8 : good.coins <= 15 ? 6 : good.coins <= 30 ? 3 : 2);
    const int worth = worthOfOrders(level);
    auto range = Json::object();
    for (int kinds = 1; kinds <= 3; ++kinds) {
        const int least = (worth + kinds * good.coins - 1) / (kinds * good.coins);
        range.set(std::to_string(kinds), Json::object().set("min", least).set("max", std::max(least, most / kinds)));
    }
    return range;
}

// What a visitor pays at most, by bands of levels. For that he asks for as much as the stall sells at its highest price.
class Purses {
public:
    explicit Purses(const std::string& constants) : json_(parse(constants)) {}
    bool buyFew(const Good& good, int level) const
    {
        const cJSON* bands = cJSON_GetObjectItem(cJSON_GetObjectItem(json_.get(), "npc_constants"), "coins_awarded");
        const cJSON* most = cJSON_GetObjectItem(findBand(bands, level), "max_coins");
        return !most || most->valueint / highestPrice(good.coins) <= MOST_PIECES;
    }

private:
    Parsed json_;
};

Json levelEntry(const World& world, const Level& level)
{
    auto store = Json::object(), silo = Json::object(), feed = Json::object(), tools = Json::object();
    auto fruit = Json::object(), made = Json::object();
    for (const auto& [key, steps] : world.limits())
        if (const int limit = world.limit(key, level.number))
            store.set(key, limit);
    // Nothing limits decorations and trees, but what stands here is announced: by the new level's window and the shop's marks.
    for (const char* unlimited : {"1_1", "1_5"})
        for (const auto& [key, number, row] : world.category(unlimited))
            if (const int kind = world.kindOf(key); (kind == 3 || kind == 8) && world.levelOf(key) <= level.number)
                store.set(key, 1);
    // What a crop or feed gains over the level below is given to the player, so new ones can be used at once.
    for (const auto& [key, good] : world.goods()) {
        if (good.level > level.number)
            continue;
        if (good.category() == 2)
            silo.set(key, 4);
        else if (good.category() == 3)
            fruit.set(key, 1);
        else if (good.category() == 1)
            good.ordered() ? made.set(key, 1) : feed.set(key, 3);
    }
    // Dynamite comes with the levels: harvests bring it only together with axes, which would fill the barn.
    if (level.number > 1)
        tools.set("3_5_1", 3 * level.number / 2 - 1).set("3_5_2", level.number / 2);
    // The first crops fill the silo, and the parts for more room are rare: one of each comes with these levels.
    const auto parts = world.row("1_7_2").list("parts", '+');
    for (std::size_t i = 0; i < parts.size(); ++i)
        if (level.number >= 3 + static_cast<int>(i))
            tools.set(world.keyOf(world.row("1_7_2"), parts[i]), 1);
    return Json::object().set("xps", level.xps).set("coins", level.coins).set("bucks", level.gems)
        .set("orders", level.orders).set("max_impossible_orders", 0).set("Speedup_cost", level.speedup)
        .set("Delete_Order_Time", level.deleteTime).set("storeItems", store).set("siloItems", silo)
        .set("Animalfeed", feed).set("obstacles", tools).set("Treeoutputs", fruit).set("makeroutputs", made);
}

Json presetOrders(const World& world)
{
    std::map<std::string, Json> levels;
    for (const auto& row : world.table("preset_orders").rows()) {
        const int level = row.number("level", 2, 100);
        int xp = 0, coins = 0;
        auto items = Json::object();
        for (const auto& [key, count] : world.amounts(row, "goods")) {
            const auto good = world.goods().find(key);
            if (good == world.goods().end() || !good->second.ordered() || good->second.level > level)
                row.fail("nobody can have " + key + " at level " + std::to_string(level));
            xp += good->second.xp * count;
            coins += good->second.coins * count;
            items.set(key, count);
        }
        auto& entry = levels.emplace(std::to_string(level), Json::object()).first->second;
        entry.set(std::to_string(row.number("no", 1)), Json::object()
            .set("client", world.keyOf(row, row.text("client"))).set("xp", xp).set("coins", coins).set("order_items", items));
    }
    auto all = Json::object();
    for (auto& [level, orders] : levels)
        all.set(level, orders);
    return all;
}

} // namespace

void addLevelFiles(const World& world, const std::filesystem::path& source, Files& files)
{
    const Purses visitorsPay(readJson(source / "configuration" / "constants.json"));
    auto levels = Json::object(), train = Json::object();
    std::map<int, Json> sizes, kinds, products, visitors;       // by band
    const auto add = [](std::map<int, Json>& bands, int band, const std::string& level, Json entry) {
        bands.emplace(band, Json::object()).first->second.set(level, std::move(entry));
    };
    for (const auto& level : world.levels()) {
        const int number = level.number;
        const auto name = std::to_string(number);
        levels.set(name, levelEntry(world, level));
        const int band = orderBandOf(number);
        add(sizes, band, name, number < 4 ? Json::object().set("1", 60).set("2", 40)
                                          : Json::object().set("1", 60).set("2", 35).set("3", 5));

        std::map<std::string, Json> groups;
        auto wishes = Json::object();
        for (const auto& [key, good] : world.goods())
            if (good.ordered() && good.level <= number) {
                static constexpr const char* names[] = {"", "", "CROPS", "TREES", "ANIMALS"};
                auto& group = groups.emplace(good.maker.empty() ? names[good.category()] : good.maker, Json::object()).first->second;
                if (isOrderedAt(good, number))
                    group.set(key, Json::object().set("prob", 10).set("count_range", countRange(good, number)));
                if (visitorsPay.buyFew(good, number))
                    wishes.set(key, 10);
            }
        add(visitors, visitorBandOf(number), name, wishes);
        // A kind is used once in an order, so two crops in one order need two kinds of crops.
        auto kind = Json::object().set("CROPS_1", 30).set("ANIMALS_1", 20), makers = Json::object(), goods = Json::object();
        if (number >= 3)
            kind.set("CROPS_2", 20).set("TREES_1", 10);
        for (const auto& [group, entry] : groups) {
            goods.set(group, entry);
            if (group.starts_with("1_6_"))
                makers.set(group + "_1", 20);
        }
        if (!makers.empty())
            kind.set("MAKERS_1", makers);
        add(kinds, band, name, kind);
        add(products, band, name, goods);

        auto excluded = Json::array();
        if (number >= 8)
            excluded.add("3_2_1").add("3_2_2");
        // What an order is worth decides how many goods it asks for, and so whether the makers can keep up.
        train.set(name, Json::object().set("min_coins", 20 + number).set("max_coins", 30 + 2 * number)
                            .set("excluded_items", excluded));
    }
    // Boxes appear anywhere but on the road and where the visitors stand.
    auto road = Json::object();
    for (int x = 0; x < mapWidth; ++x)
        for (int y = 0; y < mapHeight; ++y)
            if (isRoad(x, y) || (x == 17 && y >= 14 && y <= 16))
                road.set(std::to_string(x) + "_" + std::to_string(y), true);

    const auto put = [&](int number, const std::string& name, const std::string& text) {
        const auto key = "2_4_" + std::to_string(number);
        if (!world.has(key))
            throw ContentError("data_files.txt lacks number " + std::to_string(number));
        files["server_resources/2/4/" + std::to_string(number) + "/2/" + name] = text;
    };
    const auto putBands = [&](int number, const std::string& name, const std::map<int, Json>& bands) {
        for (const auto& [band, entries] : bands)
            put(number, name + std::to_string(band) + ".json", entries.dump());
    };
    const auto folder = source / "configuration";
    put(1, "level.json", levels.dump());
    putBands(2, "itemCountProb_", sizes);
    putBands(3, "itemTypeProb_", kinds);
    putBands(4, "productProb_", products);
    put(6, "mysteryBox.json", replaced(readJson(folder / "mystery_box.json"), "\"@road\"", road.dump()));
    put(7, "coinsInfo.json", train.dump());
    putBands(8, "NPC_", visitors);
    put(10, "peddlerLevelInfo.json", readJson(folder / "peddler.json"));
    put(11, "presetOrders.json", presetOrders(world).dump());
    const auto rising = readJson(folder / "rising_prices.json");
    checkRisingPrices(world, rising);
    put(12, "incremental_cost.json", base64(rising));
}
