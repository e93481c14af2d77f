#include "Offers.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>

namespace {

constexpr int GEMS = 1, COINS = 2, COINS_FOR_A_GEM = 20;

// How the game's offers spell what they hold. Those with a list give what it names: as many as a member of the thing's own
// name says, or else of gems, coins and the rest as the pack's own members say.
struct Kind {
    const char *price, *product, *gems, *coins;
    const char* thing;              // what the names of its things begin with
    int ofEach;
    const char* gives = "3_";       // what else the game gives with it: goods and tools, or decorations
};
constexpr Kind kinds[]{
    {"starter_pack_price", "starter_pack_bundle_id", "starter_pack_gems", "starter_pack_coins", "starter_pack_deco_item_key", 1, "1_1_"},
    {"offer_pack_price", "offer_pack_bundle_id", "offer_pack_gems", "offer_pack_coins", "offer_pack_item_", 5},
    {"orignal_price", "offer_id", "gems", "coins", nullptr, 0},
    {"price_orig", "bundleId", "gems", "coins", nullptr, 0},
    {"price", "bundleId", "gems", "coins", "item_", 10}};
constexpr const char* LIST = "itemKeys";

int numberOf(const cJSON* pack, const char* name)
{
    const cJSON* number = cJSON_GetObjectItemCaseSensitive(pack, name);
    return cJSON_IsNumber(number) ? std::max(0, number->valueint) : 0;
}

std::string textOf(const cJSON* value)
{
    const char* text = cJSON_GetStringValue(value);
    return text ? text : "";
}

int centsOf(const cJSON* price)                         // 3.99 or "$3.99"
{
    const char* text = cJSON_GetStringValue(price);
    return static_cast<int>(std::lround(100 * (text ? std::strtod(text + (*text == '$'), nullptr) : price->valuedouble)));
}

std::string dollars(int cents)
{
    const auto part = std::to_string(cents % 100);
    return "$" + std::to_string(cents / 100) + "." + (part.size() < 2 ? "0" : "") + part;
}

// What one of a thing costs in the game.
Price priceOf(const World& world, const std::string& key)
{
    if (key == "2_1_1" || key == "2_2_1")
        return {key == "2_1_1" ? GEMS : COINS, 1};
    if (const auto good = world.goods().find(key); good != world.goods().end())
        return {GEMS, good->second.gems()};
    const Row& row = world.row(key);
    if (key.starts_with("1_1_"))
        return row.text("price") == "reward" ? Price{} : row.price("price");
    return {GEMS, row.number("gems")};
}

// For each number up to the amount, what the cheapest packs of the category that hold so many cost in cents.
std::vector<int> cheapest(const World& world, const char* category, int amount)
{
    std::vector<int> costs(static_cast<std::size_t>(amount) + 1, std::numeric_limits<int>::max());
    costs[0] = 0;
    for (int count = 1; count <= amount; ++count)
        for (const auto& [key, number, row] : world.category(category))
            if (const bool listed = category == std::string_view("2_2") || row->text("product").empty(); listed) {
                const int rest = std::max(0, count - row->number("points", 1));
                costs[count] = std::min(costs[count], costs[rest] + static_cast<int>(std::lround(100 * row->real("price"))));
            }
    return costs;
}

int worthOf(const World& world, int gems, int coins)
{
    const int most = gems + (coins + COINS_FOR_A_GEM - 1) / COINS_FOR_A_GEM;
    const auto forGems = cheapest(world, "2_1", most), forCoins = cheapest(world, "2_2", coins);
    int worth = std::numeric_limits<int>::max();
    for (int bought = gems; bought <= most; ++bought)
        worth = std::min(worth, forGems[bought] + forCoins[std::max(0, coins - (bought - gems) * COINS_FOR_A_GEM)]);
    return worth;
}

void checkPack(const World& world, const std::string& file, const cJSON* pack, const Kind& kind)
{
    const std::string product = textOf(cJSON_GetObjectItemCaseSensitive(pack, kind.product));
    int gems = 0, coins = 0;
    const auto add = [&](const std::string& key, int count) {
        if (key.empty())
            return;
        if (key != "2_1_1" && key != "2_2_1" && !key.starts_with(kind.gives))
            throw ContentError(file + ": " + product + " holds " + key + ", which the game would not give");
        const auto [currency, amount] = priceOf(world, key);
        (currency == GEMS ? gems : coins) += amount * count;
    };
    const cJSON* entry = nullptr;
    if (const cJSON* list = cJSON_GetObjectItemCaseSensitive(pack, LIST)) {
        cJSON_ArrayForEach(entry, list) {
            const std::string key = textOf(entry);
            const char* currency = key == "2_1_1" ? kind.gems : key == "2_2_1" ? kind.coins : "itemCount";
            add(key, numberOf(pack, cJSON_HasObjectItem(pack, key.c_str()) ? key.c_str() : currency));
        }
    } else {
        add("2_1_1", numberOf(pack, kind.gems));
        add("2_2_1", numberOf(pack, kind.coins));
        cJSON_ArrayForEach(entry, pack)
            if (kind.thing && std::string_view(entry->string).starts_with(kind.thing))
                add(textOf(entry), kind.ofEach);
    }
    const int worth = worthOf(world, gems, coins), price = centsOf(cJSON_GetObjectItemCaseSensitive(pack, kind.price));
    if (worth < price)
        throw ContentError(file + ": " + product + " calls itself worth " + dollars(price) + ", but the store sells as much for " +
                           dollars(worth));
}

// The shop takes off whole coins and gems only, and rather one too few.
void checkSale(const World& world, const std::string& file, const std::string& key, int percent)
{
    if (const int price = priceOf(world, key).amount; price * percent % 100 != 0)
        throw ContentError(file + ": " + key + " cannot be " + std::to_string(percent) + " % cheaper than " + std::to_string(price));
}

} // namespace

void checkOffers(const World& world, const std::string& file, const cJSON* json)
{
    const auto kind = std::find_if(std::begin(kinds), std::end(kinds), [json](const Kind& one) {
        return cJSON_GetObjectItemCaseSensitive(json, one.price) && cJSON_GetObjectItemCaseSensitive(json, one.product);
    });
    // What costs money and holds nothing of these sells something else, such as another turn of the wheel.
    if (kind != std::end(kinds) && (cJSON_HasObjectItem(json, LIST) || cJSON_HasObjectItem(json, kind->gems)))
        checkPack(world, file, json, *kind);
    const cJSON* child = nullptr;
    cJSON_ArrayForEach(child, cJSON_GetObjectItemCaseSensitive(json, "items_meta_key"))
        checkSale(world, file, textOf(child), numberOf(json, "discount_rate"));
    cJSON_ArrayForEach(child, json)
        checkOffers(world, file, child);
}
