// Saved games: the farm that a new player gets, and the farms of neighbours.
#include "Files.h"

#include <array>

namespace {

class Farm {
public:
    Farm(const World& given, const std::filesystem::path& source, const std::string& name);
    std::string text() const;

private:
    void add(const Row& row);
    void addLand(const Row& last);
    void take(const Row& row, const std::string& key, int x, int y);
    Json object(const std::string& key, int x, int y)
    {
        return Json::object().set("cid", cid()).set("meta_id", key).set("pos_x", x).set("pos_y", y);
    }
    std::string cid() { return id_ + "_" + std::to_string(++last_); }
    Json& section(const std::string& name) { return sections_.emplace(name, Json::array()).first->second; }
    Json& placed(const std::string& name) { return placed_.emplace(name, Json::array()).first->second; }
    void animals(const Row& row, const std::string& home, bool pets);
    void goods(const Row& row, const char* section, const char* storage);
    void sales(const Row& row, const std::string& shop);

    const World& world_;
    std::string user_, id_;
    int last_ = 0;
    std::map<std::string, Json> sections_, placed_;    // "placed" stand on the grid
    std::map<std::pair<int, int>, std::string> taken_;
};

Farm::Farm(const World& given, const std::filesystem::path& source, const std::string& name)
    : world_(given), user_(readJson(source / "farms" / (name + ".json")))
{
    constexpr std::string_view mark = "\"cid\":\"";
    const auto at = user_.find(mark);
    if (at == user_.npos)
        throw ContentError(name + ".json has no \"cid\"");
    id_ = user_.substr(at + mark.size(), user_.find('"', at + mark.size()) - at - mark.size());
    const Table table(source / "farms" / (name + ".txt"));
    for (const auto& row : table.rows())
        row.text("object") == "land" ? addLand(row) : add(row);
}

void Farm::take(const Row& row, const std::string& key, int x, int y)
{
    const auto [width, height] = world_.footprint(key);
    for (int i = x - width + 1; i <= x; ++i)
        for (int j = y - height + 1; j <= y; ++j) {
            const auto cell = std::to_string(i) + "," + std::to_string(j);
            if (i < 0 || j < 0 || i >= mapWidth || j >= mapHeight)
                row.fail(row.text("object") + " leaves the map at " + cell);
            if (isRoad(i, j))
                row.fail(row.text("object") + " stands on the road at " + cell);
            // Visitors, gifts and the truck come here.
            if ((i >= 17 && i <= 19 && j >= 14 && j <= 16) || (i == 31 && (j == 5 || j == 20)))
                row.fail(row.text("object") + " stands where others must walk, at " + cell);
            const auto [other, free] = taken_.emplace(std::pair(i, j), row.text("object"));
            if (!free)
                row.fail(row.text("object") + " and " + other->second + " both stand on " + cell);
        }
}

void Farm::addLand(const Row& last)
{
    // The first pieces are open, the others still closed.
    const int open = last.number("holds");
    for (const auto& [key, number, row] : world_.category("1_10"))
        if (number > open) {
            const auto place = row->list("place", ',');
            if (place.size() != 2)
                row->fail("\"place\" must be x,y");
            const int x = row->parse("place", place[0], 0, mapWidth - 1);
            const int y = row->parse("place", place[1], 0, mapHeight - 1);
            take(last, key, x, y);
            placed("expansions").add(object(key, x, y));
        }
}

void Farm::add(const Row& row)
{
    const auto key = world_.keyOf(row, row.text("object"));
    const auto place = row.list("at", ',');
    if (place.size() != 2)
        row.fail("\"at\" must be x,y");
    const int x = row.parse("at", place[0], 0, mapWidth - 1), y = row.parse("at", place[1], 0, mapHeight - 1);
    take(row, key, x, y);
    const auto& holds = row.text("holds");
    // Barn and silo have numbers of their own, which their goods name.
    auto one = object(key, x, y);
    const auto home = id_ + "_" + std::to_string(last_);
    switch (world_.kindOf(key)) {
    case 1:
        one.set("started_at", holds.empty() ? 0 : 1).set("orientation", 0);
        if (!holds.empty())
            one.set("crop_id", world_.keyOf(row, holds));
        placed("patches").add(one);
        break;
    case 2:
        placed("makers").add(one.set("available_slots", 2).set("orientation", 0).set("started_at", 0).set("created_at", 1)
                                 .set("state", 3).set("boostUpStartTime", 0).set("isBoostUpON", false));
        break;
    case 3:
    case 27:
        placed("decorations").add(one.set("orientation", 0).set("fence_type", 0));
        break;
    case 4:
        placed("habitats").add(one);
        animals(row, home, false);
        break;
    case 45:
        placed("pet_houses").add(one.set("orientation", 0));
        animals(row, home, true);
        break;
    case 6:
    case 7: {
        const bool barn = world_.kindOf(key) == 6;
        one.set("cid", barn ? "3" : "2").set("capacity", world_.row(key).number("capacity")).set("curr_stage", 1);
        placed_.emplace(barn ? "barn" : "silo", one.set("orientation", 0).set("last_img_replaced_level", 1));
        goods(row, barn ? "barn_items" : "silo_items", barn ? "3" : "2");
        break;
    }
    case 8:
        one.set("started_at", 1).set("orientation", 0).set("revive_count", 0);
        one.set("harvest_count", holds == "withered" ? world_.row(key).number("harvests") : 0);
        if (holds == "withered")
            section("tree_revival").add(Json::object().set("cid", home).set("help_status", 1).set("helper_id", "")
                                            .set("helper_name", "").set("helper_facebook_id", "").set("session_num", 0));
        placed("trees").add(one);
        break;
    case 10:
        placed("obstacles").add(one);
        break;
    case 16:
        placed_.emplace("shop", one.set("orientation", 0).set("available_slots", 6).set("cash_upgrade_stage", 0)
                                    .set("friends_upgrade_stage", 0));
        sales(row, home);
        break;
    default:
        if (!key.starts_with("1_3_"))
            row.fail("a " + row.text("object") + " cannot stand on a farm");
        placed("featured_items").add(one);
    }
}

void Farm::animals(const Row& row, const std::string& home, bool pets)
{
    // Where they stand inside their home.
    static constexpr std::array<std::pair<int, int>, 5> spots{{{0, 40}, {100, 60}, {0, 130}, {60, 95}, {40, 70}}};
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        if (count > static_cast<int>(spots.size()) || !key.starts_with(pets ? "1_12_" : "1_4_"))
            row.fail("cannot hold " + row.text("holds"));
        for (int i = 0; i < count; ++i) {
            // Pets stand on the farm itself, in front of their house.
            auto one = pets ? object(key, 19 + i, 22) : object(key, spots[i].first, spots[i].second);
            one.set("last_feed_time", 1).set("habitat_id", home);
            section(pets ? "pets" : "animals").add(pets ? one.set("last_xp_collection_time", 1) : one);
        }
    }
}

void Farm::goods(const Row& row, const char* name, const char* storage)
{
    int sum = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        sum += count;
        const bool silo = key.starts_with("3_2_") || key.starts_with("3_3_");
        if (silo != (storage[0] == '2'))
            row.fail("does not store " + key);
        section(name).add(Json::object().set("cid", cid()).set("meta_id", key).set("storage_id", storage).set("count", count));
    }
    if (sum > world_.row(world_.keyOf(row, row.text("object"))).number("capacity"))
        row.fail("holds more than fits in");
}

void Farm::sales(const Row& row, const std::string& shop)
{
    int position = 0;
    for (const auto& [key, count] : world_.amounts(row, "holds")) {
        const Good& good = world_.good(row, world_.row(key).text("name"));
        section("shop_items").add(Json::object().set("meta_id", key).set("price", good.coins * count)
            .set("cid", std::to_string(position + 1)).set("position", position).set("unlock_level", good.level)
            .set("quantity", count).set("status", 2).set("created_at", 1).set("facebook_id", "").set("shop_id", shop));
        ++position;
    }
}

std::string Farm::text() const
{
    auto grid = Json::object();
    for (const auto& [name, value] : placed_)
        grid.set(name, value);
    auto data = Json::object();
    data.set("user", Json::raw(user_));
    for (const auto& [name, value] : sections_)
        data.set(name, value);
    data.set("grid_objs", grid);
    return Json::object().set("inviteCode", "").set("Scores", Json::object()).set("data", data).dump();
}

} // namespace

std::string savedGame(const World& world, const std::filesystem::path& source, const std::string& name)
{
    return Farm(world, source, name).text();
}
