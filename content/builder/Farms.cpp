// Saved games: the farm that a new player gets, farms to begin with, and the farms of neighbours.
#include "Files.h"

#include <algorithm>
#include <array>

namespace {

// When the saved games were left. Scripts start at this time; the desktop app moves the times to those of its own start.
constexpr int now = 1'800'000'000;
constexpr int longAgo = 1;              // whatever began then is done

// One saved game, written in full by the constructor: it first claims the ground for all rows and
// then turns them into records, in the order of the list. After that text() only puts the
// collected parts together. World is held by reference and must outlive the farm.
class Farm {
public:
    Farm(const World& given, const std::filesystem::path& source, const std::string& name);
    std::string text() const;

private:
    // The position is the cell with the highest x and y that the object covers; its footprint
    // reaches back from there. An object of 2 by 2 at 5,5 stands on 4 and 5 both ways.
    struct Place {
        std::string key;
        int x, y;
    };
    std::vector<Place> places(const Row& row) const;
    std::vector<Place> closedLand(const Row& row) const;
    void add(const Row& row);
    void addAt(const Row& row, const Place& place);
    void take(const Row& row, const std::string& key, int x, int y);
    // Each call uses up a new number, so it must be called once for each record.
    Json object(const std::string& key, int x, int y)
    {
        return Json::object().set("cid", cid()).set("meta_id", key).set("pos_x", x).set("pos_y", y);
    }
    // One counter serves everything on the farm, so a new row in the list shifts the numbers of
    // what follows it.
    std::string cid() { return id_ + "_" + std::to_string(++last_); }
    // If the name is already there, emplace leaves its array as it is and gives it back; otherwise
    // an empty one is made. A section therefore exists only once something asks for it.
    Json& section(const std::string& name) { return sections_.emplace(name, Json::array()).first->second; }
    Json& placed(const std::string& name) { return placed_.emplace(name, Json::array()).first->second; }
    // Columns that only some farms have.
    std::string optional(const Row& row, const char* column) const { return table_.has(column) ? row.text(column) : ""; }
    std::vector<std::string> states(const Row& row) const;
    // Gives the time at which something began that is now so many percent done.
    static int begun(const Row& row, const std::string& percent, int duration);
    void animals(const Row& row, const std::string& home, int duration);
    void pets(const Row& row, const std::string& home, int x, int y);
    void maker(const Row& row, Json one, const std::string& id);
    void storage(const Row& row, Json one, bool barn);
    void sales(const Row& row, const std::string& shop);
    void train(const Row& row);

    const World& world_;
    // Members are set in this order, and id_ is read out of user_, so user_ has to stay in front
    // of it.
    std::string user_, buyer_, id_;        // records of the player and of Rose, who buys what is sold
    const Table table_;
    int last_ = 0;
    std::map<std::string, Json> sections_, placed_;    // "placed" stand on the grid
    // From each covered cell to the object's name as the list writes it. It finds clashes, and it
    // tells a fence what stands beside it.
    std::map<std::pair<int, int>, std::string> taken_;
};

// What a player's record has under this name, "" without it
std::string textIn(const std::string& record, const std::string& name)
{
    // The search is for the exact characters, without a space after the colon, and takes the first
    // match at any depth. In {"cid":"1001"} the mark starts at 1 and is 7 long, so the value runs
    // from 8 to the quote at 12.
    const auto mark = "\"" + name + "\":\"";
    const auto at = record.find(mark);
    return at == record.npos ? "" : record.substr(at + mark.size(), record.find('"', at + mark.size()) - at - mark.size());
}

// A farm without a list of its own stands as the first one does; only its player differs.
std::filesystem::path listOf(const std::filesystem::path& source, const std::string& name)
{
    const auto own = source / "farms" / (name + ".txt");
    return std::filesystem::exists(own) ? own : source / "farms" / "first.txt";
}

Farm::Farm(const World& given, const std::filesystem::path& source, const std::string& name)
    : world_(given), user_(readJson(source / "farms" / (name + ".json"))), buyer_(readJson(source / "farms" / "2001.json")),
      id_(textIn(user_, "cid")), table_(listOf(source, name))
{
    if (id_.empty())
        throw ContentError(name + ".json has no \"cid\"");
    // All ground is taken first, for a fence is drawn by what stands behind it.
    for (const auto& row : table_.rows())
        for (const auto& [key, x, y] : places(row))
            take(row, key, x, y);
    // The second pass gives out the cids and may ask what stands on any cell.
    for (const auto& row : table_.rows())
        add(row);
}

void Farm::take(const Row& row, const std::string& key, int x, int y)
{
    const auto [width, height] = world_.footprint(key);
    for (int i = x - width + 1; i <= x; ++i)
        for (int j = y - height + 1; j <= y; ++j) {
            const auto cell = std::to_string(i) + "," + std::to_string(j);
            // The borders are tested first, so the questions after this one are about cells that
            // exist.
            if (i < 0 || j < 0 || i >= mapWidth || j >= mapHeight)
                row.fail(row.text("object") + " leaves the map at " + cell);
            if (isRoad(i, j))
                row.fail(row.text("object") + " stands on the road at " + cell);
            // Visitors, gifts and the truck come here.
            if ((i >= 17 && i <= 19 && j >= 14 && j <= 16) || (i == 31 && (j == 5 || j == 20)))
                row.fail(row.text("object") + " stands where others must walk, at " + cell);
            // emplace does not overwrite: if the cell is taken, it gives back the object that was
            // there first, and the message can name both. Two objects of the same row clash in the
            // same way.
            const auto [other, free] = taken_.emplace(std::pair(i, j), row.text("object"));
            if (!free)
                row.fail(row.text("object") + " and " + other->second + " both stand on " + cell);
        }
}

// Of land the first pieces are open; the others stand on the farm as long as they are closed.
std::vector<Farm::Place> Farm::closedLand(const Row& row) const
{
    std::vector<Place> closed;
    const int open = row.number("holds");
    // With 3 in "holds", the pieces numbered 1 to 3 are left out and those from 4 on are returned.
    for (const auto& [key, number, land] : world_.category("1_10"))
        if (number > open) {
            const auto place = land->list("place", ',');
            if (place.size() != 2)
                land->fail("\"place\" must be x,y");
            closed.push_back({key, land->parse("place", place[0], 0, mapWidth - 1), land->parse("place", place[1], 0, mapHeight - 1)});
        }
    return closed;
}

// "x,y" is one object, "x,y..x,y" a block of them that stand side by side.
std::vector<Farm::Place> Farm::places(const Row& row) const
{
    const auto& object = row.text("object");
    // These have no place on the map and claim no ground.
    if (object == "inventory" || object == "train")
        return {};
    if (object == "land")
        return closedLand(row);
    const auto key = world_.keyOf(row, object);
    const auto [width, height] = world_.footprint(key);
    const auto& at = row.text("at");
    const auto dots = at.find("..");
    // A single place is written twice, so that it becomes a block of one: "3,4" is read as 3,4,3,4
    // and "3,4..7,4" as 3,4,7,4.
    const auto ends = split(dots == at.npos ? at + "," + at : at.substr(0, dots) + "," + at.substr(dots + 2), ',');
    if (ends.size() != 4)
        row.fail("\"at\" must be x,y or x,y..x,y");
    // Even places in the list are x and odd ones y, each held to its own side of the map.
    const auto number = [&](int i) { return row.parse("at", ends[i], 0, (i % 2 ? mapHeight : mapWidth) - 1); };
    std::vector<Place> block;
    // The steps are as wide as the object. At a width of 2, "3,4..7,4" gives x = 3, 5 and 7, while
    // "3,4..6,4" gives 3 and 5. One row of the block is finished before the next, which also
    // settles the order of the cids.
    for (int y = number(1); y <= number(3); y += height)
        for (int x = number(0); x <= number(2); x += width)
            block.push_back({key, x, y});
    return block;
}

void Farm::add(const Row& row)
{
    if (row.text("object") == "inventory")
        for (const auto& [key, count] : world_.amounts(row, "holds"))
            section("inventory").add(Json::object().set("cid", key).set("count", count));
    if (row.text("object") == "train")
        train(row);
    // For the inventory and the train this list is empty, so they need no return above.
    for (const auto& place : places(row))
        addAt(row, place);
}

void Farm::addAt(const Row& row, const Place& place)
{
    const auto& [key, x, y] = place;
    // What this column means depends on the kind: a crop, animals, stored goods, or the condition
    // of a tree.
    const auto& holds = row.text("holds");
    // Barn and silo have numbers of their own, which their goods name.
    auto one = object(key, x, y);
    // Repeats the cid that object() has just given out, so no other cid may be drawn between the
    // two. What belongs to this object names it by this.
    const auto home = id_ + "_" + std::to_string(last_);
    const auto state = states(row);
    switch (world_.kindOf(key)) {
    case 1:
        // An empty patch has the time 0 and no crop_id. A sown one takes its time from how long
        // the crop grows.
        one.set("started_at", holds.empty() ? 0 : begun(row, state[0], world_.good(row, holds).time)).set("orientation", 0);
        if (!holds.empty())
            one.set("crop_id", world_.keyOf(row, holds));
        placed("patches").add(one);
        break;
    case 2:
        maker(row, one, home);
        break;
    case 3:
    case 27: {
        // Only a fence joins, and only with one of the same name in the list.
        const auto joins = [&](int i, int j) {
            const auto other = taken_.find(std::pair(i, j));
            return world_.item(key).art == "fence" && other != taken_.end() && other->second == row.text("object");
        };
        // A neighbour at x + 1 counts 2 and one at y + 1 counts 1, so the type runs from 0 to 3. A
        // fence at 5,5 with another at 6,5 and none at 5,6 gets type 2.
        placed("decorations").add(one.set("orientation", 0).set("fence_type", 2 * joins(x + 1, y) + joins(x, y + 1)));
        break;
    }
    case 4:
        placed("habitats").add(one);
        // The animals are records of their own and point back to this home by its cid.
        animals(row, home, world_.row(key).number("time"));
        break;
    case 45:
        placed("pet_houses").add(one.set("orientation", 0));
        pets(row, home, x, y);
        break;
    case 6:
        storage(row, one, true);
        break;
    case 7:
        storage(row, one, false);
        break;
    case 8: {
        const Row& tree = world_.row(key);
        one.set("started_at", begun(row, state[0], tree.number("time"))).set("orientation", 0).set("revive_count", 0);
        const bool asksForHelp = holds == "withered";          // a "dry" one is as withered, but its owner asks nobody
        // A withered tree is one that has used up all its harvests.
        one.set("harvest_count", asksForHelp || holds == "dry" ? tree.number("harvests") : 0);
        if (asksForHelp)
            section("tree_revival").add(Json::object().set("cid", home).set("help_status", 1).set("helper_id", "")
                                            .set("helper_name", "").set("helper_facebook_id", "").set("session_num", 0));
        placed("trees").add(one);
        break;
    }
    case 10:
        placed("obstacles").add(one);
        break;
    case 16:
        // The shop is a single object and not a list, so it goes past placed(). What it sells is
        // kept in a section of its own.
        placed_.emplace("shop", one.set("orientation", 0).set("available_slots", 6).set("cash_upgrade_stage", 0)
                                    .set("friends_upgrade_stage", 0));
        sales(row, home);
        break;
    case 22:
        placed("expansions").add(one);
        break;
    default:
        // The underscore at the end matters: 1_3_4 passes, but a key of category 1_30 would not.
        if (!key.starts_with("1_3_"))
            row.fail("a " + row.text("object") + " cannot stand on a farm");
        placed("featured_items").add(one);
    }
}

// How far things are, one entry for each of them; the last one holds for the rest.
std::vector<std::string> Farm::states(const Row& row) const
{
    // The callers read the first or the last entry without a test, so split has to give one entry
    // even for an empty text.
    return split(optional(row, "state"), ',');
}

int Farm::begun(const Row& row, const std::string& percent, int duration)
{
    // An empty state counts as ready. Otherwise 40 percent of 600 seconds gives now - 240. The
    // product comes before the division, for 40 / 100 alone would be 0 in whole numbers; 99 times
    // the duration therefore has to fit into an int.
    return percent.empty() || percent == "ready" ? longAgo : now - duration * row.parse("state", percent, 0, 99) / 100;
}

void Farm::animals(const Row& row, const std::string& home, int duration)
{
    // Where they stand inside their home.
    static constexpr std::array<std::pair<int, int>, 5> spots{{{0, 40}, {100, 60}, {0, 130}, {60, 95}, {40, 70}}};
    const auto state = states(row);
    std::size_t i = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds"))
        for (int n = 0; n < count; ++n, ++i) {
            // A sixth animal finds no spot and fails, as does anything that is no animal.
            if (i == spots.size() || !key.starts_with("1_4_"))
                row.fail("cannot hold " + row.text("holds"));
            // With "hungry,50" and three animals, the first is hungry and the other two are half
            // done.
            const auto& how = state[std::min(i, state.size() - 1)];
            // The position is one of the spots in the home, not a cell of the map. Hungry is told
            // by a feeding time of 0.
            section("animals").add(object(key, spots[i].first, spots[i].second).set("habitat_id", home)
                                       .set("last_feed_time", how == "hungry" ? 0 : begun(row, how, duration)));
        }
}

// Pets stand on the farm itself, in front of their house, and each has a bowl there.
void Farm::pets(const Row& row, const std::string& home, int x, int y)
{
    constexpr int empty = 1, full = 2;
    const auto state = states(row);
    int position = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds"))
        for (int n = 0; n < count; ++n) {
            if (position == 3 || !key.starts_with("1_12_"))
                row.fail("cannot hold " + row.text("holds"));
            const bool fed = state[std::min<std::size_t>(position, state.size() - 1)] != "hungry";
            // They stand side by side towards lower x, one row past the house: for a house at 10,7
            // that is 10,8, then 9,8 and 8,8.
            section("pets").add(object(key, x - position, y + 1).set("habitat_id", home).set("last_feed_time", fed ? now : longAgo)
                                    .set("last_xp_collection_time", longAgo));
            // Raised before the bowl is written, so bowls count from 1. Their cids are made from
            // that of the house and use up no number of the farm.
            ++position;
            section("pet_house_bowls").add(Json::object().set("cid", home + "_" + std::to_string(position))
                                               .set("habitat_id", home).set("state", fed ? full : empty));
        }
}

// What it holds is finished and waits to be collected; what it makes stands in its queue.
void Farm::maker(const Row& row, Json one, const std::string& id)
{
    enum State { building = 1, underItsCloth = 2, working = 3 };
    const auto key = world_.keyOf(row, row.text("object"));
    const auto state = states(row)[0];
    // Writes one record for each piece and gives back how many there were. The order starts at 1
    // in each of the two lists, and both name the maker by its cid.
    const auto queue = [&](const char* name, const char* column) {
        int order = 0;
        for (const auto& [good, count] : world_.amounts(row, column))
            for (int i = 0; i < count; ++i) {
                // The first half keeps at() from throwing for something that is no good at all.
                if (!world_.goods().contains(good) || world_.goods().at(good).maker != key)
                    row.fail("does not make " + world_.row(good).text("name"));
                section(name).add(Json::object().set("cid", cid()).set("order_id", ++order).set("maker_id", id)
                                      .set("meta_id", good).set("boostUpFactor", 1));
            }
        return order;
    };
    queue("maker_outputs", "holds");
    // There are at least two slots, and more when the queue is longer: three goods being made need
    // three.
    const int slots = std::max(2, table_.has("makes") ? queue("maker_operations", "makes") : 0);
    const bool busy = !optional(row, "makes").empty();
    const bool site = state.starts_with("building ");
    // "building 40" is a site at 40 percent; "building " has 9 characters, so the rest from there
    // is the number. "new" is finished but still covered, and anything else means it works.
    one.set("state", site ? building : state == "new" ? underItsCloth : working).set("available_slots", slots);
    one.set("created_at", site ? begun(row, state.substr(9), buildingTime(world_.levelOf(key))) : longAgo);
    // Progress is that of the first good in the queue. An empty state is turned into "0", just
    // begun, because begun() would take it as long finished.
    one.set("started_at", busy ? begun(row, state.empty() ? "0" : state, world_.goods().at(world_.amounts(row, "makes")[0].key).time) : 0);
    placed("makers").add(one.set("orientation", 0).set("boostUpStartTime", 0).set("isBoostUpON", false));
}

// Its state is the number of its last upgrade.
void Farm::storage(const Row& row, Json one, bool barn)
{
    // The cids are fixed, and the stored goods refer to them as their storage_id; the one drawn by
    // object() is replaced below.
    const std::string id = barn ? "3" : "2", state = states(row)[0];
    const Row& storage = world_.row(world_.keyOf(row, row.text("object")));
    const int upgrade = state.empty() ? 1 : row.parse("state", state, 1, storage.number("upgrades"));
    const int capacity = capacityAt(storage, upgrade);
    // Goes back to the last upgrade that changed the look. If the looks changed at 3 and 6, a
    // storage at upgrade 5 would keep picture 3. Upgrade 1 ends the search in any case.
    int picture = upgrade;
    while (picture > 1 && !looksNewFrom(picture))
        --picture;
    placed_.emplace(barn ? "barn" : "silo", one.set("cid", id).set("capacity", capacity).set("curr_stage", upgrade)
                                                .set("orientation", 0).set("last_img_replaced_level", picture));
    int sum = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        sum += count;
        // Goods of 3_2 and 3_3 belong in the silo and all others in the barn. The two sides are
        // equal just when the good is in the wrong one: a crop in the barn, or something else in
        // the silo.
        if ((key.starts_with("3_2_") || key.starts_with("3_3_")) == barn)
            row.fail("does not store " + key);
        section(barn ? "barn_items" : "silo_items")
            .add(Json::object().set("cid", cid()).set("meta_id", key).set("storage_id", id).set("count", count));
    }
    // Exactly full is allowed.
    if (sum > capacity)
        row.fail("holds more than fits in");
}

void Farm::sales(const Row& row, const std::string& shop)
{
    enum Status { advertised = 2, sold = 3, quiet = 4 };
    const auto state = states(row);
    std::size_t position = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        const Good& good = world_.good(row, world_.row(key).text("name"));
        // As with the animals, the last state holds for the sales that have none of their own.
        const auto& is = state[std::min(position, state.size() - 1)];
        const bool gone = is == "sold";
        auto sale = Json::object()
                        .set("meta_id", key)
                        .set("price", good.coins * count)
                        .set("cid", std::to_string(position + 1))
                        .set("position", static_cast<int>(position))
                        .set("unlock_level", good.level)
                        .set("quantity", count)
                        .set("status", gone            ? sold
                                       : is == "quiet" ? quiet
                                                       : advertised)
                        .set("created_at", longAgo)
                        .set("facebook_id", "")
                        .set("shop_id", shop);
        // The buyer's fields exist only on a sale that is done.
        if (gone)
            sale.set("buyer_id", textIn(buyer_, "cid")).set("buyer_name", textIn(buyer_, "user_name"))
                .set("buyer_facebook_id", textIn(buyer_, "facebook_id"));
        section("shop_items").add(sale);
        ++position;
    }
}

// It came an hour ago; "asked" is an order that friends may fill.
void Farm::train(const Row& row)
{
    const auto state = states(row);
    std::size_t place = 0;
    int asked = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        const Good& good = world_.good(row, world_.row(key).text("name"));
        const bool help = state[std::min(place, state.size() - 1)] == "asked";
        asked += help;
        // Orders are numbered from 0 by their place. Rewards grow with the amount, except for the
        // one train point.
        section("train_orders")
            .add(Json::object()
                     .set("cid", std::to_string(place++))
                     .set("meta_id", key)
                     .set("count", count)
                     .set("state", help ? 1 : 0)
                     .set("user_id", id_)
                     .set("session_num", 1)
                     .set("reward_coins", good.coins * count)
                     .set("reward_xps", good.xp * count)
                     .set("reward_train_points", 1)
                     .set("helper_id", "")
                     .set("helper_name", "")
                     .set("helper_facebook_id", ""));
    }
    // Counts the entries in "holds", not the pieces: 9 orders of 4 each are still nine.
    if (place != 9)
        row.fail("a train has nine orders");
    // A single object and not a list. It stands beside the grid in the saved game, since the train
    // takes no cell there.
    sections_.emplace("train", Json::object()
                                   .set("cid", "1")
                                   .set("arrived_at", now - 3600)
                                   .set("departed_at", now - 3600)
                                   .set("session_num", 1)
                                   .set("help_used_count", asked)
                                   .set("reward_xps", 30)
                                   .set("reward_vouchers", 1)
                                   .set("reward_train_points", 10));
}

std::string Farm::text() const
{
    auto grid = Json::object();
    // Both maps are sorted by name, so the sections are added in the same order however the list
    // is arranged. Those that nothing asked for are absent, not empty.
    for (const auto& [name, value] : placed_)
        grid.set(name, value);
    auto data = Json::object();
    // The player's record goes in as the text it was read as, so its fields need not be known
    // here.
    data.set("user", Json::raw(user_));
    for (const auto& [name, value] : sections_)
        data.set(name, value);
    data.set("grid_objs", grid);
    return Json::object().set("inviteCode", "").set("Scores", Json::object()).set("data", data).dump();
}

} // namespace

std::string savedGame(const World& world, const std::filesystem::path& source, const std::string& name)
{
    // A mistake in the list throws while the farm is being built, so a text is given back only for
    // a whole one.
    return Farm(world, source, name).text();
}
