// The columns of every catalogue category. The game selects them by name and reads them by place, so a
// name that differs here is a store that does not load.
#include "Stores.h"

#include "Files.h"

#include <algorithm>
#include <array>

namespace {

// No pieces give an empty text. The separator depends on the text so far, not on the position, so
// empty pieces at the front leave no separator behind.
std::string join(const std::vector<std::string>& pieces, const char* between)
{
    std::string text;
    for (const auto& piece : pieces)
        (text += text.empty() ? "" : between) += piece;
    return text;
}

std::string commas(std::string key)
{
    std::replace(key.begin(), key.end(), '_', ',');
    return key;
}

// A key with its amount as one list of numbers: "3_5_9" and 2 become "3,5,9,2".
std::string counted(const std::string& key, int count)
{
    return commas(key) + "," + std::to_string(count);
}

// Currency first, 1 for gems and 2 for coins: 2500 coins become "2,2500".
std::string priced(const Price& price)
{
    return std::to_string(price.currency) + "," + std::to_string(price.amount);
}

// One database row in the making, built in the order of its columns.
class Record {
public:
    // Keeps references only, so the row and the languages must outlive the record while columns
    // are still being added.
    Record(const Row& row, const std::vector<Language>& languages) : row_(row), languages_(languages) {}

    // Names and values grow together and so stay equally long. An empty Value, written {}, ends as
    // NULL in the database.
    Record& add(const char* column, Value value)
    {
        columns.emplace_back(column);
        values.push_back(std::move(value));
        return *this;
    }
    // One column for each language, from the source columns name, name_fr and so on. With a time that is filled in.
    Record& local(const std::string& column, const std::string& source, int seconds = 0)
    {
        for (const auto& language : languages_) {
            columns.push_back(column + language.suffix);
            const std::string& text = row_.filled(source + language.suffix);
            // Zero seconds stand for a text that has no time to fill in.
            values.emplace_back(typeset(seconds ? withTime(text, seconds) : text, language.code));
        }
        return *this;
    }
    // The head that the rows of all tables share. _id has to come first, because storeDatabase()
    // makes the first column the primary key.
    Record& base(int number)
    {
        add("_id", number);
        local("_name", "name");
        return add("_resource_info", "1,1,1,1|2,1,1,1");
    }
    // Adds to base() what a thing with a price and a level needs. A price of 500 coins is stored
    // as "2,500,0,0". The versions are written as 1.0 and -1.0 so that their columns become REAL
    // and not INTEGER.
    Record& product(int number, const Price& price, int level, bool active = true)
    {
        base(number);
        add("_buy_buckets", priced(price) + ",0,0").add("_sell_buckets", {}).add("_min_version", 1.0);
        add("_max_version", -1.0).add("_visible_to", {}).add("_is_new", 0).add("_is_active", int(active));
        return add("_visible_from_level", level);
    }
    // Continues product() with description, picture size and place in the shop. Level 12 and
    // number 7 give a display order of 1207; numbers have to stay below 100, or a row would sort
    // among those of the next level.
    Record& shown(const Item& item, int number, const Price& price, int level, int xp, bool active = true)
    {
        product(number, price, level, active).local("description_", "about");
        // A page of the shop goes by level, whatever categories it shows and whenever a row was appended.
        add("xp_", xp).add("type_", item.kind).add("price_rate_", 0.0).add("display_order_", level * 100 + number);
        return add("content_width_", item.pictureWidth()).add("content_height_", item.pictureHeight());
    }
    // Continues shown() for things that stand on a tile footprint. Whether one can be rotated
    // comes from the word "turns" in the item's list, while states, animation and deletion are up
    // to the caller.
    Record& placed(const Item& item, int number, const Price& price, int level, int xp, int states = 1,
                   bool animated = false, bool deletable = false)
    {
        shown(item, number, price, level, xp).footprint(item);
        const bool turns = std::count(item.more.begin(), item.more.end(), "turns") > 0;
        add("is_rotatable", int(turns)).add("is_animatable", int(animated)).add("is_movable", 1);
        return add("is_deletable", int(deletable)).add("total_states", states);
    }
    // The short form for obstacles and land, which have no price columns. It writes "type" where
    // shown() writes "type_", so the two cannot stand in for each other.
    Record& plain(const Item& item, int number)
    {
        base(number).add("type", item.kind).footprint(item);
        return add("content_width_", item.pictureWidth()).add("content_height_", item.pictureHeight());
    }
    // For goods and tools, which are bought for gems and sold for coins. The selling range is half
    // the coins but at least 1, then the coins, then highestPrice(): 10 coins begin "5,10,". The
    // seconds go into the description alone.
    Record& stored(int number, int gems, int level, int storage, int coins, int xp, int seconds = 0)
    {
        product(number, {1, gems}, level).add("storage_type_", storage).add("sell_price_type_", 2);
        add("sell_price_range_", join({std::to_string(std::max(1, coins / 2)), std::to_string(coins),
                                       std::to_string(highestPrice(coins))}, ","));
        return add("sell_price_count_factor_", 2).local("description_", "about", seconds).add("completion_xp_", xp);
    }

    std::vector<std::string> columns;
    std::vector<Value> values;

private:
    Record& footprint(const Item& item)
    {
        add("width", item.width).add("height", item.height).add("pos_x", 0).add("pos_y", 0);
        return add("anchor_x", 0.5).add("anchor_y", 0.0);
    }
    const Row& row_;
    const std::vector<Language>& languages_;
};

// Makes one Record from one catalogue entry. record() picks the method by category, and that
// method adds the columns in the order in which the game reads them. It holds only references, so
// a Builder may not outlive what it was given.
class Builder {
public:
    Builder(const World& given, const std::vector<Language>& offered, const std::map<std::string, std::string>& texts)
        : world(given), languages(offered), constants(texts) {}

    Record record(const std::string& category, const World::Entry& entry) const;

private:
    using Entry = World::Entry;
    void placeable(Record& record, const std::string& category, const Entry& entry) const;
    void habitat(Record& record, const Entry& entry, const Item& item) const;
    void configuration(Record& record, const std::string& category, const Entry& entry) const;
    void good(Record& record, const Good& good, int number) const;
    // One piece of the good that the column names, so a good with the key 3_2_1 gives "3,2,1,1".
    std::string feed(const Row& row, const char* column) const
    {
        return counted(world.good(row, row.text(column)).key, 1);
    }

    const World& world;
    const std::vector<Language>& languages;
    const std::map<std::string, std::string>& constants;
};

// The first digit of the category chooses the method. Tools, 3_5, are built straight from their
// row with a fixed level of 1 and 10 coins; whatever else is left must be among world.goods(),
// since at() throws for an unknown key.
Record Builder::record(const std::string& category, const Entry& entry) const
{
    const Row& row = *entry.row;
    Record record(row, languages);
    if (category[0] == '1')
        placeable(record, category, entry);
    else if (category[0] == '2')
        configuration(record, category, entry);
    else if (category == "3_5")
        record.stored(entry.number, row.number("gems", 1), 1, 1, 10, row.number("xp")).add("type", entry.number);
    else
        good(record, world.goods().at(entry.key), entry.number);
    return record;
}

// One branch for each category. Within a branch the columns may not depend on the row, because
// storeTables() keeps the names of a table's first record only and takes just the values of the
// others.
void Builder::placeable(Record& r, const std::string& category, const Entry& entry) const
{
    const auto& [key, number, source] = entry;
    const Row& row = *source;
    const Item& item = world.item(key);
    // 1_7 is there from level 1 without asking levelOf(). Decorations, 1_1, ignore this level and
    // use the one in their own row.
    const int level = category == "1_7" ? 1 : world.levelOf(key);
    // A function, so that "coins" is read only in the branches that charge coins.
    const auto coins = [&] { return Price{2, row.number("coins")}; };
    const auto is = [&](const char* word) { return std::count(item.more.begin(), item.more.end(), word) > 0; };

    if (category == "1_1") {
        // "reward" is a word in the place of a price, so it must be caught before row.price()
        // reads the column. Offers.cpp treats it the same way and counts such a thing as an empty
        // price.
        const bool reward = row.text("price") == "reward";
        r.placed(item, number, reward ? Price{} : row.price("price"), row.number("level", 1), 0, 1, is("animated"), true);
        r.add("movable_to_inventory", 1).add("is_fence", int(item.art == "fence"));
    } else if (category == "1_2") {
        r.placed(item, number, coins(), level, 0);
        habitat(r, entry, item);
    } else if (category == "1_3") {
        r.placed(item, number, {}, level, 0);
    } else if (category == "1_4") {
        r.shown(item, number, coins(), level, row.number("xp"), row.number("active", 0, 1));
        r.add("animal_type", number).add("animal_velocity", 24);
    } else if (category == "1_5") {
        // The tree's experience and output come from the fruit it names, not from its own row. A
        // harvest gives three: the fruit 3_4_2 is written as "3,4,2,3".
        const Good& fruit = world.good(row, row.text("fruit"));
        r.placed(item, number, coins(), level, 0, item.stages);
        r.add("growing_time", row.number("time", 1, 864000));
        r.add("speedup_cost", "1," + std::to_string(row.number("speedup", 0, 32767)));
        r.add("growing_xp", fruit.xp).add("harvest_frequency", row.number("harvests", 1));
        r.add("output", counted(fruit.key, 3)).add("withered_operation", "3,5,2");
        r.add("poly_points", "180,140|40,60").add("tree_type", number);
    } else if (category == "1_6") {
        // What a maker can make is not listed in its row but gathered from the goods that name it,
        // one entry of the form "3,1,4,1" for each.
        std::vector<std::string> operations;
        for (const auto* made : world.madeBy(key))
            operations.push_back(counted(made->key, 1));
        // A mill has to feed every animal, so it begins with more places than the others. What the next one costs does not depend
        // on that.
        constexpr std::array FURTHER{2500, 8000, 25000};
        constexpr int MOST = 5;
        // The lower bound is 5 - 3 = 2, so that each place still to be bought has its price in
        // FURTHER. With 3 places the slots are "2,2500,1|2,8000,1"; with 5 the list is empty.
        const int places = row.number("places", MOST - static_cast<int>(FURTHER.size()), MOST);
        std::vector<std::string> slots;
        for (int i = 0; i < MOST - places; ++i)
            slots.push_back(priced({2, FURTHER[i]}) + ",1");
        r.placed(item, number, coins(), level, row.number("xp"));
        r.add("total_slots", MOST).add("available_slots", places).add("operations", join(operations, "|"));
        r.add("construction_time", buildingTime(level)).add("construction_speedup_cost", "1,1").add("makers_type", number);
        r.add("slots_info", join(slots, "|")).add("max_count", 1);
        r.add("_boostUpDuration", 3600).add("_boostUpPrice", 5).add("_boostUpFactor", 2);
    } else if (category == "1_7") {
        const auto parts = row.list("parts", '+');
        // Each upgrade below lists the parts one after the other, so their number fixes how many
        // fields an entry has.
        if (parts.size() != 3)
            row.fail("\"parts\" must name three tools");
        constexpr int MOST = 5;                              // of a part: they come at random, and more would take weeks
        std::vector<std::string> upgrades;
        // "upgrades" is the last step, not how many there are: 10 gives the nine steps 2 to 10,
        // since step 1 is the initial capacity. Step 7 asks for min(6, 5) = 5 of each part. An
        // entry holds step, capacity, three pairs of key and count, and the flag for a new look.
        // Here the keys keep their underscores.
        for (int step = 2; step <= row.number("upgrades", 2, 20); ++step) {
            std::vector<std::string> fields{std::to_string(step), std::to_string(capacityAt(row, step))};
            for (const auto& part : parts)
                fields.push_back(world.keyOf(row, part) + "," + std::to_string(std::min(step - 1, MOST)));
            fields.emplace_back(looksNewFrom(step) ? "1" : "0");
            upgrades.push_back(join(fields, ","));
        }
        r.placed(item, number, {}, level, 0).add("initial_storage_capacity", row.number("capacity", 1));
        r.add("storage_upgrade_info", join(upgrades, "|"));
    } else if (category == "1_8") {
        r.plain(item, number).add("operations", commas(world.keyOf(row, row.text("tool")))).add("obstacle_type", number);
        r.add("is_animatable", row.number("animated", 0, 1)).add("poly_points", "-60,0|60,0|60,90|-60,90");
    } else if (category == "1_9") {
        // Both lists of steps end with a free one, which means that there is no more.
        std::vector<std::string> slots;
        // These are the prices of further slots, in the order of the row. A single one of 500
        // coins gives "2,500|1,0".
        for (const auto& price : row.prices("slots"))
            slots.push_back(priced(price));
        slots.emplace_back("1,0");
        auto friends = row.list("friends", '+');
        friends.emplace_back("0");
        r.placed(item, number, {}, level, 0).add("slot_unlock_info", join(slots, "|"));
        r.add("slot_social_unlock_info", join(friends, "|")).add("sale_delete_cost", 1);
        r.add("free_ad_time_interval", 3600).add("free_ad_cost", 2);
    } else if (category == "1_10") {
        // One count serves all three tools: a cost of 2 gives "3_5_9,2|3_5_10,2|3_5_11,2".
        const auto cost = "," + std::to_string(row.number("cost", 1));
        r.plain(item, number).add("min_version", 1);
        r.add("unlock_info", "3_5_9" + cost + "|3_5_10" + cost + "|3_5_11" + cost).add("unlock_level", level);
        r.local("description", "about").add("xp", row.number("xp"));
    } else if (category == "1_11") {
        r.placed(item, number, coins(), level, 0).add("animal_count", 2).add("animal_type", item.animalType);
        r.add("is_fenced", 0).add("resting_area", 2).add("playing_area", 4);
        r.add("feed_info", feed(row, "feed")).add("feeding_bowl_info", "{}");
    } else {
        // Every category 1 entry without a branch above ends up here, so a new category needs its
        // own branch before this one. The tickets become the members of a JSON object, such as
        // {"3_5_20":2}.
        std::vector<std::string> tickets;
        for (const auto& [ticket, count] : world.amounts(row, "tickets"))
            tickets.push_back("\"" + ticket + "\":" + std::to_string(count));
        r.shown(item, number, {}, level, 0).add("animal_type", item.animalType).add("animal_sub_type", 1);
        r.add("energy_last_duration", 3600).add("walking_speed", 0.6).add("running_speed", 1.5);
        r.add("min_action_loop", 1).add("max_action_loop", 2).add("high_energy_threshold", 70.0);
        r.add("low_energy_threshold", 30.0).add("min_distance", 2);
        // Tired pets sleep, fresh ones run: by the upper bound of the energy, actions and their weights.
        r.add("action_table", R"({"30":{"6":70,"3":30},"70":{"3":40,"4":30,"1":30},"100":{"1":50,"2":30,"7":20}})");
        r.add("purchase_ticket_cost", "{" + join(tickets, ",") + "}").add("autonomy_states", "1|3");
        r.add("xp_cooling_time", 7200).add("xp_cooling_time_reward_xps", 5);
    }
}

// Continues placed() for 1_2, so its columns must follow directly after those. A patch gets fixed
// values instead of lookups, which means that its row need not name a good under "gives" or
// "feed".
void Builder::habitat(Record& r, const Entry& entry, const Item& item) const
{
    const Row& row = *entry.row;
    const bool patch = item.kind == 1;   // stands among the habitats for the shop's sake, and keeps no animal
    const auto output = patch ? "3,2,1,1" : feed(row, "gives");
    r.add("animal_count", patch ? 0 : 5).add("animal_type", item.animalType).add("is_fenced", int(!patch));
    r.add("production_time", row.number("time", 1, 864000));
    r.add("speedup_cost", "1," + std::to_string(row.number("speedup", 0, 32767)));
    r.add("feed_info", patch ? "3,2,1,1" : feed(row, "feed"));
    // Before the house and beside it, more than animals: one can always go somewhere, and at least five rest there without touching.
    // Ducks have theirs on the water.
    r.add("path_points", item.animalType == 5 ? "0,62|62,37|-62,37|116,62|-116,62|53,87|-53,87"
                                              : "0,28|66,42|-66,42|132,60|-132,60|198,80|-198,80|99,90|-99,90|36,68|-36,68");
    // The experience belongs to the good that the habitat gives, not to the habitat's row.
    r.add("production_xp", patch ? 0 : world.good(row, row.text("gives")).xp).add("output", output);
    r.add("content_size", "90,80|90,80|90,80");
}

// The rows of store 2 are settings more than things, so they have nothing in common but base().
// Each branch translates the row's own column names into those that the game selects.
void Builder::configuration(Record& r, const std::string& category, const Entry& entry) const
{
    const Row& row = *entry.row;
    r.base(entry.number);
    if (category == "2_1" || category == "2_2") {
        const bool gems = category == "2_1";
        // A row with a product of its own is the starter pack: it keeps that identifier, gets type
        // 5 and is not displayed. checkOffers() leaves such rows out when it looks for the
        // cheapest gems.
        const std::string product = gems ? row.text("product") : "";          // set: the starter pack
        // The number becomes a letter, so 1 gives "gems_a" and 3 gives "gems_c". Numbers must
        // therefore lie between 1 and 26.
        r.add("bundle_identifier",
            !product.empty() ? product : (gems ? "gems_" : "coins_") + std::string(1, static_cast<char>('a' + entry.number - 1)));
        r.local("description", "about").add("points", row.number("points", 1)).add("price_tier", entry.number);
        r.add("value", row.real("price")).add("type", !product.empty() ? 5 : gems ? 1 : 2).add("display_order", entry.number);
        r.add("available_sale_sku", "20").add("min_version", 1.0).add("max_version", -1.0);
        // The result is dropped on purpose: the call puts the column through real() before its
        // text goes unquoted into the JSON below.
        row.real("sale");
        r.add("available_sale_values", "{\"20\":" + row.text("sale") + "}").add("should_display", int(product.empty()));
    } else if (category == "2_3") {
        // Numbers the three values of a column, so "10/20/30" becomes "1,10|2,20|3,30". parse() is
        // called for its limits alone; the text itself is what gets stored.
        const auto stages = [&](const char* column) {
            const auto values = row.list(column, '/');
            std::vector<std::string> entries;
            for (std::size_t i = 0; i < values.size(); ++i) {
                row.parse(column, values[i], 1, 1000000);
                entries.push_back(std::to_string(i + 1) + "," + values[i]);
            }
            if (entries.size() != 3)
                row.fail("a quest has three stages");
            return join(entries, "|");
        };
        // A "-" stands for no particular item, which gives sub_type 1 and the key "0_0_0". In
        // "prize" the same sign means no reward item, stored as NULL.
        const bool any = row.text("item") == "-";
        const std::string prize = row.text("prize");
        r.local("description", "task").local("hint_description", "hint").add("type", row.number("kind", 1, 28));
        r.add("sub_type", any ? 1 : 2).add("count", stages("targets"));
        r.add("item_key", any ? "0_0_0" : world.keyOf(row, row.text("item")));
        r.add("reward_xp", stages("points"));
        r.add("reward_currency", "1,1,1|2,1,2|3,1,5").add("reward_items", prize == "-" ? Value{} : Value{"3," + world.keyOf(row, prize)});
        // Quests sort by level and then by number: level 4 and number 12 give 412.
        const int from = row.number("level", 1);
        r.add("unlock_level", from).add("pre_req_quest_id", "").add("sorting_order", from * 100 + entry.number);
        // Minutes may be left out, and the timer is then NULL. If there are some, stages() insists
        // on three.
        r.add("stage_timer", row.list("minutes", '/').empty() ? Value{} : Value{stages("minutes")});
        r.add("min_version", 1.0).add("max_version", -1.0);
    } else if (category == "2_5") {
        // The texts are found under the very names of the columns, and at() throws when one is
        // absent.
        for (const char* column : {"npc_constants", "invite_constants", "rate_us_constants", "train_order_constants",
                                   "peddler_constants", "mine_constants"})
            r.add(column, constants.at(column));
    } else if (category == "2_7") {
        r.add("xp_multiplier", row.real("xp_factor")).add("coin_multiplier", row.real("coin_factor"));
    } else if (category == "2_8") {
        r.local("dialog_text", "says").add("walking_speed", row.number("speed", 1)).add("idle_interval", 20);
        r.add("success_rate", row.number("success", 0, 100)).add("coin_multiplier", row.real("coin_factor"));
    } else if (category == "2_9") {
        std::vector<std::string> chances;
        for (const auto& piece : row.list("chances", '+')) {
            // In "25%x|y" the chance is 25 and the prize is x, the part before the bar. Without a
            // percent sign, find() gives npos and the min() below makes substr() start at the end
            // of the piece, so the prize is an empty text and not an exception from substr().
            const auto percent = piece.find('%');
            const auto prize = world.amount(row, split(piece.substr(std::min(percent, piece.size() - 1) + 1), '|')[0]);
            chances.push_back("{\"meta_id\":\"" + prize.key + "\",\"probability\":"
                + std::to_string(row.parse("chances", piece.substr(0, percent), 1, 100))
                + ",\"type\":" + (prize.key[0] == '1' ? "2" : "1") + ",\"quantity\":" + std::to_string(prize.count) + "}");
        }
        r.local("description", "about").add("no_of_vouchers", row.number("vouchers", 1));
        r.add("gems_awarded", row.number("gems")).add("start_time", "").add("end_time", "");
        r.add("display_order", entry.number).add("probabilities", "[" + join(chances, ",") + "]");
        r.add("min_version", 1.0).add("max_version", -1.0);
    } else if (category == "2_10") {
        // The game's column first, the catalogue's second. The order of the pairs is the order of
        // the columns, so a new pair may not simply go anywhere.
        static constexpr std::pair<const char*, const char*> numbers[] = {{"premium_plays_day", "plays"},
            {"number_of_goods_items", "goods"}, {"number_of_tools_items", "tools"}, {"number_of_expansion_items", "land"},
            {"number_of_gems_items", "gems"}, {"number_of_coins_items", "coins"}, {"prob_goods", "chance_goods"},
            {"prob_tools", "chance_tools"}, {"prob_expansions", "chance_land"}, {"prob_gems", "chance_gems"},
            {"prob_coins", "chance_coins"}, {"coin_base_amount", "coin_base"}};
        for (const auto& [column, name] : numbers)
            r.add(column, row.number(name));
        r.add("coin_rand_min", row.real("coin_least")).add("coin_rand_max", row.real("coin_most"));
        // Both columns hold numbers already separated by commas, so brackets are enough to make
        // JSON arrays of them: "1,2,3" becomes "[1,2,3]".
        r.add("gems_amount", "[" + row.filled("gems_by_level") + "]").add("premium_cost_list", "[" + row.filled("costs") + "]");
    } else if (category == "2_11") {
        r.local("description", "about").add("probability", row.number("chance", 0, 100)).add("gems_cost", row.number("gems", 1));
    }
}

// Columns that only some goods have hang on the category, never on the single good, so that the
// rows of a table keep the same shape. Goods of categories 1 and 4 go into storage 1, the others
// into storage 2.
void Builder::good(Record& r, const Good& good, int number) const
{
    const int category = good.category();
    r.stored(number, good.gems(), good.level, category == 1 || category == 4 ? 1 : 2, good.coins, good.xp, good.time);
    r.add("processing_time", good.time);
    // One gem for each 900 seconds begun: adding 899 rounds up, so 900 seconds cost 1, 1000 cost 2
    // and 0 cost nothing.
    if (category < 3)
        r.add("speedup_cost", "1," + std::to_string((good.time + 899) / 900)).add("output_count", good.yield);
    // Goods that nobody orders still get these columns, with zeros in them.
    r.add("order_reward_xp_", good.ordered() ? good.xp : 0).add("order_reward_coins_", good.ordered() ? good.coins : 0);
    r.add("train_order_car_type_", good.ordered() ? good.car : 0).add("train_order_group_", good.group);
    if (category == 2)
        r.add("total_states", 3);
    if (category == 1) {
        // The ingredients with their amounts, such as "3,2,1,2|3,2,4,1". The maker's key beside
        // them keeps its underscores.
        std::vector<std::string> input;
        for (const auto& [key, count] : good.from)
            input.push_back(counted(key, count));
        r.add("input", join(input, "|")).add("parent_key", good.maker);
    }
}

} // namespace

// Gives the tables of one store in a fixed order: the store itself, its categories, then one table
// for each catalogue category whose id begins with the store's digit. Since just that one digit is
// compared, stores must be numbered 1 to 9.
std::vector<StoreTable> storeTables(int store, const World& world, const std::vector<Language>& languages,
                                    const std::map<std::string, std::string>& constants)
{
    const Builder builder(world, languages, constants);
    const auto number = std::to_string(store);
    std::vector<StoreTable> tables;
    const auto add = [&tables](const std::string& name, Record record) {
        // Only the last table is compared, so all rows of a table must be added in succession.
        // Rows that came back to an earlier name would open a second table of that name, which
        // storeDatabase() could not create.
        if (tables.empty() || tables.back().name != name)
            tables.push_back({name, std::move(record.columns), {}});
        tables.back().rows.push_back(std::move(record.values));
    };
    for (const auto& entry : world.category("0_1"))
        if (entry.number == store)
            add("stores", Record(*entry.row, languages).base(store));
    for (const auto& entry : world.category("0_2"))
        if (entry.row->number("store", 1, 3) == store) {
            // The category also serves as _id, so a store may list each one only once.
            const int category = entry.row->number("category", 1);
            // Rows of these are no products: obstacles, land and everything of the configuration store.
            const bool simple = store == 2 || (store == 1 && (category == 8 || category == 10));
            add("store" + number + "cats", Record(*entry.row, languages).base(category).add("_is_simple_item", int(simple)));
        }
    // The name drops the store's digit and the underscore: 1_10 becomes "store1cat10prods" and 2_3
    // becomes "store2cat3items".
    for (const auto& [id, entries] : world.categories())
        if (id[0] == number[0])
            for (const auto& entry : entries)
                add("store" + number + "cat" + id.substr(2) + (store == 2 ? "items" : "prods"), builder.record(id, entry));
    return tables;
}
