// Runs the content builder on a copy of the source folder, as the build does, and reads what it made.
#include "BuildSettings.h"
#include "Source.h"

#include <gtest/gtest.h>

#include <cjson/cJSON.h>
#include <sqlite3.h>

#include <array>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// A file that cannot be opened reads as an empty string, not as an error; a test that searches for
// something unwanted therefore has to check first that the text is not empty. Binary mode keeps
// the bytes of databases as they are.
std::string read(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

class ContentTest : public testing::Test {
protected:
    // Gives each test a folder of its own, so that it may change the content freely. The
    // apostrophe, the blanks and the brackets in the name are there to break any path that is
    // passed on without quotes.
    void SetUp() override
    {
        auto name = (fs::temp_directory_path() / "Anna's contents (2) XXXXXX").string();
        // mkdtemp writes the final letters over the six X in place, so the name has to be a string
        // that can be changed, and is only valid as a folder after this call.
        ASSERT_TRUE(mkdtemp(name.data()));
        folder = name;
        fs::create_directories(folder / "content");
        // The layouts are left out; a test that needs them copies them or writes its own.
        for (const char* part : {"tables", "texts", "configuration", "farms", "pictures.txt"})
            fs::copy(fs::path(sourceFolder()) / "content" / part, folder / "content" / part, fs::copy_options::recursive);
    }
    void TearDown() override { fs::remove_all(folder); }

    // What the builder printed; its exit code is in "code".
    std::string build(const char* how = "--without-art")
    {
        // The builder is looked for beside the running test program, in its content folder, so the
        // tests do not depend on the working directory.
        const auto builder = fs::read_symlink("/proc/self/exe").parent_path() / "content" / "content_builder";
        setenv("BUILDER", builder.c_str(), 1);           // the shell takes them as they are, whatever letters they have
        setenv("FOLDER", folder.c_str(), 1);
        // The option stands outside the quotes, so an empty one vanishes from the command and the
        // builder runs with art. Errors are joined to the normal output, since the tests look for
        // messages in one text.
        const auto command = std::string(R"("$BUILDER" )") + how + R"( --source "$FOLDER/content" --out "$FOLDER/build/assets" 2>&1)";
        std::string printed;
        FILE* pipe = popen(command.c_str(), "r");
        std::array<char, 4096> buffer;
        // Reads until the builder closes its end; stopping earlier could leave it blocked on a
        // full pipe, or end it while it writes.
        while (const auto size = std::fread(buffer.data(), 1, buffer.size(), pipe))
            printed.append(buffer.data(), size);
        code = WEXITSTATUS(pclose(pipe));
        return printed;
    }
    // Replaces the first place where the text occurs, so it has to be long enough to be found
    // first in the row that is meant. When it is not found the test is marked as failed, but only
    // this helper returns; the caller goes on.
    void change(const std::string& file, const std::string& from, const std::string& to)
    {
        auto text = read(folder / "content" / file);
        const auto at = text.find(from);
        ASSERT_NE(at, text.npos) << file << " lacks " << from;
        // The old text is already in memory, as opening the stream empties the file. The unnamed
        // stream closes at the end of the statement, so a build right after it sees the whole
        // file.
        std::ofstream(folder / "content" / file, std::ios::binary) << text.replace(at, from.size(), to);
    }
    fs::path asset(const std::string& name) const { return folder / "build" / "assets" / name; }
    // Follows the keys below "Response" and gives -1 if one is missing. A missing step needs no
    // check inside the loop, because cJSON answers a lookup in null with null.
    double configured(std::initializer_list<const char*> path) const
    {
        cJSON* config = cJSON_Parse(read(asset("gameConfig.json")).c_str());
        const cJSON* at = cJSON_GetObjectItem(config, "Response");
        for (const char* key : path)
            at = cJSON_GetObjectItem(at, key);
        // Copied before the tree is deleted, since the found item belongs to it.
        const double number = at ? at->valuedouble : -1;
        cJSON_Delete(config);
        return number;
    }
    double version() const { return configured({"GlobalConfig", "version"}); }
    double storeVersion(const char* store) const { return configured({"GameConfig", "Stores", store, "version"}); }

    fs::path folder;
    // Starts at a value that is neither success nor the 1 of a refusal, so a check without a build
    // before it fails.
    int code = -1;
};

// Groups of columns that several tables share. Each is a list without a comma at either end,
// because the test puts one in front of every part.
constexpr const char* product = "_buy_buckets,_sell_buckets,_min_version,_max_version,_visible_to,_is_new,_is_active,_visible_from_level";
constexpr const char* shown = "description_@,xp_,type_,price_rate_,display_order_,content_width_,content_height_";
constexpr const char* grid = "width,height,pos_x,pos_y,anchor_x,anchor_y,is_rotatable,is_animatable,is_movable,is_deletable,total_states";
constexpr const char* plain = "type,width,height,pos_x,pos_y,anchor_x,anchor_y,content_width_,content_height_";
constexpr const char* stored = "storage_type_,sell_price_type_,sell_price_range_,sell_price_count_factor_,description_@,completion_xp_";
constexpr const char* traded = "order_reward_xp_,order_reward_coins_,train_order_car_type_,train_order_group_";

// One table of a built store and what has to be found in it. The sixth character of the table name
// is read as the number of the store, so names have to begin with "store" and a single digit.
struct Select {
    const char* table;
    const char* source;                 // the content table that it is made of
    std::vector<std::string> columns;   // after id, name and resources; "@" = the language's suffix
};

// Each entry is checked once per language. An entry without columns, such as the one for
// data_files, still checks the id, the name, the resources and the number of rows.
const std::vector<Select> selects{{"store1cats", "categories", {"_is_simple_item"}}, {"store2cats", "categories", {"_is_simple_item"}},
    {"store3cats", "categories", {"_is_simple_item"}},
    {"store1cat1prods", "decorations", {product, shown, grid, "movable_to_inventory,is_fence"}},
    {"store1cat2prods", "habitats",
        {product, shown, grid,
            "animal_count,animal_type,is_fenced,production_time,speedup_cost,feed_info,"
            "path_points,production_xp,output,content_size"}},
    {"store1cat3prods", "featured", {product, shown, grid}},
    {"store1cat4prods", "animals", {product, shown, "animal_type,animal_velocity"}},
    {"store1cat5prods", "trees",
        {product, shown, grid,
            "growing_time,speedup_cost,growing_xp,harvest_frequency,output,"
            "withered_operation,poly_points,tree_type"}},
    {"store1cat6prods", "makers",
        {product, shown, grid,
            "total_slots,available_slots,operations,construction_time,"
            "construction_speedup_cost,makers_type,slots_info,max_count,_boostUpDuration,_boostUpPrice,_boostUpFactor"}},
    {"store1cat7prods", "storage", {product, shown, grid, "initial_storage_capacity, storage_upgrade_info"}},
    {"store1cat8prods", "obstacles", {plain, "operations,obstacle_type,is_animatable,poly_points"}},
    {"store1cat9prods", "shop",
        {product, shown, grid,
            "slot_unlock_info,slot_social_unlock_info,sale_delete_cost,"
            "free_ad_time_interval,free_ad_cost"}},
    {"store1cat10prods", "land", {plain, "min_version,unlock_info,unlock_level,description@,xp"}},
    {"store1cat11prods", "pet_houses",
        {product, shown, grid,
            "animal_count,animal_type,is_fenced,resting_area,playing_area,feed_info,"
            "feeding_bowl_info"}},
    {"store1cat12prods", "pets",
        {product, shown,
            "animal_type,animal_sub_type,energy_last_duration,walking_speed,running_speed,"
            "min_action_loop,max_action_loop,high_energy_threshold,low_energy_threshold,min_distance,action_table,"
            "purchase_ticket_cost,autonomy_states,xp_cooling_time,xp_cooling_time_reward_xps"}},
    {"store2cat1items", "gem_packs",
        {"bundle_identifier,description@,points,price_tier,value,type,display_order,available_sale_sku,"
         "min_version,max_version,available_sale_values,should_display"}},
    {"store2cat3items", "quests",
        {"description@,hint_description@,type,sub_type,count,item_key,reward_xp,reward_currency,reward_items,"
         "unlock_level,pre_req_quest_id,sorting_order,stage_timer,min_version,max_version"}},
    {"store2cat4items", "data_files", {}},
    {"store2cat5items", "constants",
        {"npc_constants,invite_constants,rate_us_constants,train_order_constants,peddler_constants,mine_constants"}},
    {"store2cat7items", "clients", {"xp_multiplier, coin_multiplier"}},
    {"store2cat8items", "visitors", {"dialog_text@, walking_speed, idle_interval, success_rate, coin_multiplier"}},
    {"store2cat9items", "gifts",
        {"description@, no_of_vouchers, gems_awarded, start_time, end_time, display_order, probabilities,"
         "min_version,max_version"}},
    {"store2cat10items", "daily_bonus",
        {"premium_plays_day,number_of_goods_items,number_of_tools_items,number_of_expansion_items,"
         "number_of_gems_items,number_of_coins_items,prob_goods,prob_tools,prob_expansions,prob_gems,prob_coins,"
         "coin_base_amount,coin_rand_min,coin_rand_max,gems_amount,premium_cost_list"}},
    {"store2cat11items", "tickets", {"description@,probability,gems_cost"}},
    {"store3cat1prods", "made_goods", {product, stored, "processing_time,speedup_cost,output_count", traded, "input,parent_key"}},
    {"store3cat2prods", "crops", {product, stored, "processing_time,speedup_cost,output_count", traded, "total_states"}},
    {"store3cat3prods", "fruit", {product, stored, "processing_time", traded}},
    {"store3cat4prods", "animal_goods", {product, stored, "processing_time", traded}},
    {"store3cat5prods", "tools", {product, stored, "type"}}};

// How many rows the content table has for it. That of the categories serves all stores.
int rowsOf(const Select& select)
{
    std::ifstream table(fs::path(sourceFolder()) / "content" / "tables" / (select.source + std::string(".txt")));
    // Categories are picked by the store number in their second column: for store2cats only rows
    // that go on with "| 2 |" after their own number count. Other tables get a lone bar, which
    // fits every row.
    const std::string store = select.source == std::string("categories") ? std::string("| ") + select.table[5] + " |" : "|";
    int rows = -1;                      // the first line names the columns
    // The count starts at -1 and the line of column names lifts it to 0 without being compared.
    // Blank lines and lines with # are passed over. A later row needs a bar, as substr throws
    // without one. A table that cannot be opened leaves -1, which no count of rows can equal.
    for (std::string line; std::getline(table, line);)
        if (!line.empty() && line[0] != '#' && (rows < 0 || line.substr(line.find('|')).starts_with(store))) ++rows;
    return rows;
}

// The next row of a table, as an engineer would append it.
struct NextRow {
    int number = 1, line = 1;
};

NextRow nextRowOf(const std::string& table)
{
    NextRow next;
    std::istringstream lines(table);
    for (std::string line; std::getline(lines, line); ++next.line)
        if (const int number = std::atoi(line.c_str()); number >= next.number) next.number = number + 1;
    return next;
}

// A wrong column name is a store that does not load, and with it the whole game.
TEST_F(ContentTest, StoresHoldWhatTheCatalogueSelects)
{
    const auto printed = build();
    ASSERT_EQ(code, 0) << printed;
    // Both languages are tried on every table, because each has its own name and text columns, and
    // one of them could be missing alone.
    for (const auto& select : selects)
        for (const std::string suffix : {"", "_fr"}) {
            std::string columns = "_id,_name" + suffix + ",_resource_info";
            for (const auto& part : select.columns)
                columns += "," + part;
            // Puts the suffix in place of each @. For French, description_@ becomes
            // description__fr and description@ becomes description_fr; for English the sign just
            // disappears. The loop ends because no suffix holds an @ itself.
            for (std::size_t at; (at = columns.find('@')) != columns.npos;)
                columns.replace(at, 1, suffix);
            const std::string store(1, select.table[5]);
            sqlite3* database = nullptr;
            // Opened for reading only, so that a store which was not built is an error; otherwise
            // SQLite would create an empty one here.
            ASSERT_EQ(sqlite3_open_v2(asset(store + ".sqlite").c_str(), &database, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK);
            sqlite3_stmt* rows = nullptr;
            const auto sql = "select " + columns + " from " + select.table;
            // Preparing the statement is enough to find a wrong table or column name, even in a
            // table without rows.
            EXPECT_EQ(sqlite3_prepare_v2(database, sql.c_str(), -1, &rows, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
            int count = 0;
            // After a failed prepare the statement is null and the loop is skipped, so the test
            // goes on to the next table and reports all wrong ones in one run.
            while (rows && sqlite3_step(rows) == SQLITE_ROW) {
                ++count;
                EXPECT_GT(sqlite3_column_bytes(rows, 1), 0) << select.table << " has a row without a name";
            }
            // Compares with the text table, so a row that the builder drops or doubles is noticed.
            EXPECT_EQ(count, rowsOf(select)) << select.table;
            sqlite3_finalize(rows);
            sqlite3_close(database);
        }
}

// What an order or a visitor wants has to fit into a basket, however cheap it is. A farm has few of what its animals give.
TEST_F(ContentTest, NobodyAsksForMorePiecesThanAFarmHas)
{
    build();
    ASSERT_EQ(code, 0);
    constexpr int MOST = 10, OF_ANIMALS = 4, OF_CROPS = 6, CROPS_FROM = 16;
    using Parsed = std::unique_ptr<cJSON, void (*)(cJSON*)>;
    int ranges = 0, wishes = 0;
    // Reads the kind of good from its key: 3_4_ stands for the fourth category of store 3, the
    // animal goods, and 3_2_ for the crops. The good 3_2_1 may be asked for 10 times at level 15,
    // but only 6 times from level 16, while an animal good stays at 4 at every level.
    const auto mostOf = [](std::string_view good, int level) {
        return good.starts_with("3_4_") ? OF_ANIMALS : good.starts_with("3_2_") && level >= CROPS_FROM ? OF_CROPS : MOST;
    };
    // Walks through every level, group, good and range of each file. The keys carry the data here:
    // that of a level is its number, that of a good is its place in the stores.
    for (const auto& file : fs::directory_iterator(asset("server_resources/2/4/4/2"))) {
        const Parsed levels(cJSON_Parse(read(file).c_str()), cJSON_Delete);
        for (const cJSON* level = levels->child; level; level = level->next)
            for (const cJSON* group = level->child; group; group = group->next)
                for (const cJSON* good = group->child; good; good = good->next)
                    for (const cJSON* range = cJSON_GetObjectItem(good, "count_range")->child; range; range = range->next, ++ranges)
                        EXPECT_LE(cJSON_GetObjectItem(range, "max")->valueint, mostOf(good->string, std::atoi(level->string)))
                            << good->string << " at level " << level->string;
    }
    // A visitor spends up to the purse of his level, at the highest price that the stall allows.
    sqlite3* store = nullptr;
    ASSERT_EQ(sqlite3_open_v2(asset("3.sqlite").c_str(), &store, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK);
    // Turns a key into a query: 3_1_12 asks for row 12 of store3cat1prods. The category is taken
    // as one digit. Of a range such as "5,20" the part after the last comma counts, so 20; a price
    // without a comma is read whole.
    const auto highestPrice = [store](const std::string& key) {
        sqlite3_stmt* row = nullptr;
        const auto sql = "select sell_price_range_ from store3cat" + key.substr(2, 1) + "prods where _id = " + key.substr(4);
        sqlite3_prepare_v2(store, sql.c_str(), -1, &row, nullptr);
        const std::string range = sqlite3_step(row) == SQLITE_ROW ? reinterpret_cast<const char*>(sqlite3_column_text(row, 0)) : "0";
        sqlite3_finalize(row);
        return std::atoi(range.substr(range.rfind(',') + 1).c_str());
    };
    // The purses come from the source configuration, but the wishes from the built file, so the
    // check covers what the builder made of them.
    const Parsed constants(cJSON_Parse(read(folder / "content" / "configuration" / "constants.json").c_str()), cJSON_Delete);
    const Parsed levels(cJSON_Parse(read(asset("server_resources/2/4/8/2/NPC_1.json")).c_str()), cJSON_Delete);
    const cJSON* purses = cJSON_GetObjectItem(cJSON_GetObjectItem(constants.get(), "npc_constants"), "coins_awarded");
    for (const cJSON* purse = purses->child; purse; purse = purse->next) {
        // The key of a purse names its first and last level, both included: 7_10 covers 7, 8, 9
        // and 10. The first number can be read from the whole key, as atoi stops at the
        // underscore.
        const std::string band = purse->string;
        // Every level of the band needs an entry in the built file. What a visitor can afford is
        // rounded down: 109 coins at a price of 10 buy 10 pieces and pass, 110 coins buy 11 and do
        // not.
        for (int level = std::atoi(band.c_str()); level <= std::atoi(band.substr(band.find('_') + 1).c_str()); ++level)
            for (const cJSON* wish = cJSON_GetObjectItem(levels.get(), std::to_string(level).c_str())->child; wish;
                 wish = wish->next, ++wishes)
                EXPECT_LE(cJSON_GetObjectItem(purse, "max_coins")->valueint / highestPrice(wish->string), MOST)
                    << wish->string << " at level " << level;
    }
    sqlite3_close(store);
    // Without this the test would also pass if the loops above found next to nothing to look at.
    EXPECT_TRUE(ranges > 1000 && wishes > 300) << ranges << " ranges, " << wishes << " wishes";
}

TEST_F(ContentTest, MakesOnlyWhatChangedAndRaisesItsVersion)
{
    build();
    ASSERT_EQ(code, 0);
    // Taken after the first build, to prove later that the store was written anew.
    const auto time = fs::last_write_time(asset("3.sqlite"));
    // The builder prints something when it makes something, so silence is the sign that it found
    // all its results up to date.
    EXPECT_EQ(build(), "") << "nothing changed, so nothing is made";
    // All three are read before the change, because the next build overwrites the configuration
    // that holds them.
    const double goods = storeVersion("3"), objects = storeVersion("1"), before = version();
    // Touches a table of store 3 only. The version of that store and the overall one have to rise,
    // while store 1 has to keep its own, or players would fetch it again for nothing.
    change("tables/tools.txt", "| clear | 2 |", "| clear | 3 |");
    EXPECT_NE(build(), "");
    EXPECT_NE(fs::last_write_time(asset("3.sqlite")), time);
    EXPECT_GT(storeVersion("3"), goods) << "the game would keep its old copy";
    EXPECT_EQ(storeVersion("1"), objects);
    EXPECT_GT(version(), before);
    EXPECT_LE(version(), BuildSettings::APP_VERSION) << "a forced update would refuse the app that ships with it";
    EXPECT_FALSE(fs::exists(asset("neighbours"))) << "belongs to the deployment";

    // A new farm is made of two files under a new number, borrowed here from a farm that is known
    // to build.
    std::ofstream(folder / "content" / "farms" / "4001.txt") << read(folder / "content" / "farms" / "2001.txt");
    std::ofstream(folder / "content" / "farms" / "4001.json") << read(folder / "content" / "farms" / "2001.json");
    build();
    // Farms of neighbours go to the deployment folder beside the assets, which is why the check
    // above finds none inside them.
    const auto farm = folder / "build" / "deployment" / "neighbours" / "4001.json";
    EXPECT_TRUE(fs::exists(farm));
    // Only one of the two sources is taken away; that alone has to be enough for the result to go.
    fs::remove(folder / "content" / "farms" / "4001.json");
    build();
    EXPECT_FALSE(fs::exists(farm)) << "what has no source any more is removed";
}

// The texts are typed with plain blanks, at which a line may break.
TEST_F(ContentTest, NoLineOfFrenchBeginsWithASign)
{
    // Typed as an engineer would, with plain blanks around the signs and the quotation marks.
    change("tables/tools.txt", "Reculez", "Vite ; « reculez »");
    build();
    ASSERT_EQ(code, 0);
    // The blanks before the semicolon and inside the quotation marks have become unbreakable ones,
    // while the one between the semicolon and the opening mark stays plain, as a line may break
    // there. The database file can be searched as text because SQLite stores such strings
    // uncompressed.
    EXPECT_NE(read(asset("3.sqlite")).find("Vite\u00a0; «\u00a0reculez\u00a0»"), std::string::npos);
    for (const char* file : {"1.sqlite", "2.sqlite", "3.sqlite", "server_resources/2/4/9/2/wt_local_fr", "gameConfig.json",
             "../deployment/friends.json", "../deployment/events.json"}) {
        const auto made = read(asset(file));
        // A missing file would read as empty and so hold no wrong sign; this keeps it from passing
        // unseen.
        EXPECT_FALSE(made.empty()) << file;
        // Each pattern has a plain blank before the sign. Those that end in a quote catch a sign
        // at the very end of a JSON string.
        for (const char* sign : {" ? ", " ?\"", " : ", " ! ", " !\""})
            if (const auto at = made.find(sign); at != made.npos)
                ADD_FAILURE() << file << ": " << made.substr(at < 40 ? 0 : at - 40, 44);
    }
}

TEST_F(ContentTest, LayoutsTakeTheirPiecesFromTheKit)
{
    // Creates the folder as well, since the fixture copies no layouts; the kit is thus made up of
    // these few pieces alone.
    const auto write = [&](const std::string& name, const std::string& text) {
        fs::create_directories(folder / "content" / "layouts");
        std::ofstream(folder / "content" / "layouts" / name) << text;
    };
    // One piece may build on another, as red does on plate. The pieces ring and gnir refer to each
    // other, yet the first build has to succeed, because no layout uses them so far.
    write("kit.json",
        R"({"plate":{"type":"nine","size":[1,2],"children":[{"kit":"sign"}]},"sign":{"type":"sprite"},"red":{"kit":"plate","z":1},
        "ring":{"kit":"gnir"},"gnir":{"kit":"ring"}})");
    write("a.ccbi", R"({"kit":"red","size":[3,4],"children":[{"kit":"sign","z":5}]})");
    build();
    ASSERT_EQ(code, 0);
    // The nearer value wins: the size [3,4] of the layout replaces the [1,2] of plate, and z comes
    // from red. Children are not replaced but added, first those of the kit, then those of the
    // layout, whose sign keeps its own z of 5. No mention of the kit is left in the result.
    EXPECT_EQ(read(asset("a.ccbi")), R"({"type":"nine","children":[{"type":"sprite"},{"type":"sprite","z":5}],"z":1,"size":[3,4]})");
    // The first name is in no kit and the second leads back to itself; both have to end in a
    // message that names the layout, rather than in a build that never finishes.
    for (const char* wrong : {"rde", "ring"}) {
        write("a.ccbi", R"({"kit":")" + std::string(wrong) + R"("})");
        EXPECT_NE(build().find("layouts/a.ccbi: "), std::string::npos) << wrong;
        EXPECT_NE(code, 0) << wrong;
    }
}

// A row is all that a maker needs to be played; what it still borrows or lacks is named.
TEST_F(ContentTest, ANewMakerTakesTheSharedLayoutAndSaysWhatItLacks)
{
    fs::copy(fs::path(sourceFolder()) / "content" / "layouts", folder / "content" / "layouts", fs::copy_options::recursive);
    const auto makers = read(folder / "content" / "tables" / "makers.txt");
    const auto [number, line] = nextRowOf(makers);
    // Writes the whole table again from the text read above plus one row. A second call therefore
    // replaces the Brewery instead of adding another with the same number.
    const auto add = [&](const std::string& smoke) {
        std::ofstream(folder / "content" / "tables" / "makers.txt")
            << makers << number << " | Brewery | Brasserie | 🏠🍺 | " << smoke << " | 900 | 9 | 18 | 2 | Beer. | De la bière.\n";
    };
    std::ofstream(folder / "content" / "tables" / "limits.txt", std::ios::app) << "Brewery | 9:1\n";
    add("-12,240");
    // A maker for which no good exists at its level is refused, so this build comes before the row
    // for the beer is added.
    EXPECT_NE(build().find("(Brewery): has nothing to make at its level"), std::string::npos);
    // The good names its maker in words, which is the link that the last build lacked.
    const auto goods = read(folder / "content" / "tables" / "made_goods.txt");
    std::ofstream(folder / "content" / "tables" / "made_goods.txt")
        << goods << nextRowOf(goods).number << " | Beer | Bière | 🍺 | Brewery | 9 | 900 | 2 | 20 | B | 2 Wheat | Cool. | Fraîche.\n";
    // Now the build succeeds: a picture or sound that is still missing is listed, but is no reason
    // to fail.
    const auto printed = build();
    ASSERT_EQ(code, 0) << printed;
    EXPECT_NE(
        printed.find("still missing: makers.txt, line " + std::to_string(line) + " (Brewery): picture and sound of its own"), printed.npos)
        << printed;
    // The Kitchen is not listed, so the note is given per maker and not to all that use the shared
    // layout.
    EXPECT_EQ(printed.find("(Kitchen)"), printed.npos) << printed;
    EXPECT_NE(printed.find("still missing: file server_resources/"), printed.npos) << "nothing was drawn\n" << printed;
    // The place of the smoke from the new row has reached the maker's own copy of the layout, in
    // the folder with its number.
    EXPECT_NE(read(asset("server_resources/1/6/" + std::to_string(number) + "/2/1.ccbi")).find("\"pos\":[-12,240]"), std::string::npos);
    // Maker 5 keeps a place of its own, which shows that the shared layout is filled in for each
    // maker separately.
    EXPECT_NE(read(asset("server_resources/1/6/5/2/1.ccbi")).find("\"pos\":[-26,246]"), std::string::npos);
    // A dash is no way to leave the smoke out; the column needs two numbers.
    add("-");
    EXPECT_NE(build().find("(Brewery): \"smoke\" must be a place"), std::string::npos);
    EXPECT_EQ(code, 1);
}

// What has a drawing of its own needs no sign; without either the builder names the row. All else is drawn already.
TEST_F(ContentTest, AnEmptyPictureIsDrawnOrNamed)
{
    // The real layouts are needed because this test runs the build with art.
    fs::copy(fs::path(sourceFolder()) / "content" / "layouts", folder / "content" / "layouts", fs::copy_options::recursive);
    fs::create_directories(folder / "build");
    // Starts from the finished build of the source folder, which has to exist, as the copy throws
    // otherwise. Thus only what the test changes or removes is left to be made.
    for (const char* part : {"assets", "assets.files", "art.files"})
        fs::copy(fs::path(sourceFolder()) / "build" / part, folder / "build" / part, fs::copy_options::recursive);
    change("tables/decorations.txt", "| 🏮 |", "| |");
    const auto thumbnail = asset("server_resources/1/1/6/1_1.png");
    // Taken away so that its return proves that the builder drew it in this run, and did not just
    // keep the copied one.
    fs::remove(thumbnail);
    // The empty option leaves out --without-art, so pictures are made too.
    const auto printed = build("");
    EXPECT_EQ(code, 0) << printed;
    EXPECT_TRUE(fs::exists(thumbnail));
    change("tables/decorations.txt", "| 🪴 |", "| |");
    // Compares the entire output and not a part of it: the row emptied before has a drawing of its
    // own and must not be named, nor may anything else be reported.
    EXPECT_EQ(build(""), "content: this could not be made:\ndecorations.txt, line 11 (Flower pot): \"picture\" is empty, and it has no "
                         "drawing of its own\n\n");
    EXPECT_EQ(code, 1);
}

TEST_F(ContentTest, RefusesWhatCannotBePlayedAndNamesTheRow)
{
    // A text to replace in one file, and a part of the message that the builder has to print for
    // it.
    struct Case {
        const char *file, *from, *to, *message;
    };
    // Each case spoils a single value, often by the smallest step that breaks the rule: 1501 coins
    // where 1500 are allowed, 11 gems where 10 are. Bands include both ends, so changing 2_99 to
    // 2_29 leaves level 30 outside. Some messages quote numbers worked out from the current
    // tables, so a new balance of prices or levels can need new texts here, although the rules are
    // the same.
    const Case cases[]{
        {"tables/crops.txt", "| 1 | 120 | 1 |", "| 1 | soon | 1 |", "crops.txt, line 4 (Wheat): \"time\" must be a number"},
        {"tables/crops.txt", "_. Crunchy and sweet.", "_. Crunchy, sweet and good for eyes.",
            "(Carrot): has a line of 33 letters in \"about\", where 30 fit"},
        {"tables/crops.txt", "Grows in _. Crunchy", "Crunchy", "(Carrot): needs a \"_\" in \"about\", where it says how long it grows"},
        {"tables/crops.txt", "15 | Cucumber |", "16 | Leek | Poireau | 🥬 | 17 | 60 | 1 | 2 | A | _. | _.\n15 | Cucumber |",
            "(Cucumber): is one of 16 in its menu, which has 15 places"},
        {"tables/crops.txt", "| 3 | 180 | 1 | 3 |", "| 3 | 180 | 1 | -3 |", "(Corn): \"coins\" must be a number from 1"},
        {"tables/crops.txt", "| 10 | 5400 |", "| 10 | 540 |", "(Chilli): earns more in an hour than Wheat"},
        {"tables/made_goods.txt", "| 3 Wheat |", "| 3 Wheet |", "(Bread): there is no \"Wheet\""},
        {"tables/made_goods.txt", "| 2 Milk |", "| 2 Wool |", "(Butter): unlocks before Wool"},
        {"tables/made_goods.txt", "| 46 | A |", "| 30 | A |", "(Cheese): is worth 30 coins, but what it is made from 30"},
        {"tables/makers.txt", "| 50 | 2 | 5 |", "| 50 | 3 | 5 |", "(Bread): unlocks before its maker"},
        {"tables/animals.txt", "| 10 | 1 | 1 | 1 |", "| 10 | 2 | 1 | 1 |", "level 1 must end with 18 points"},
        {"tables/animals.txt", "5 | Duck", "6 | Duck", "(Duck): \"no\" must be a number from 1 to 5"},
        {"tables/limits.txt", "Pasture | 5:1", "Pasture | 9:1", "(Pasture): has no limit"},
        {"tables/levels.txt", "2 | 30 | 2 |", "2 | 30 | 9 |", "is the last of 8 orders at level 2, where the board has 9 places"},
        {"tables/preset_orders.txt", "3 | 4 | Emma", "3 | 5 | Emma", "must have the number 4"},
        {"configuration/constants.json", "_interval\": 172800", "_interval\": 7200",
            "(Cheese): is asked for by trains of group A that keep the Dairy busy"},
        {"tables/made_goods.txt", "| Sugar mill | 10 | 3600 |", "| Sugar mill | 10 | 60000 |",
            "(Candy): is asked for by trains of group C that keep the Sugar mill busy"},
        {"tables/levels.txt", "16 | 7800 | 9 | 800 |", "16 | 7800 | 9 | 1501 |", "level 16 pays 1501 coins, where server.json allows 1500"},
        {"tables/levels.txt", "16 | 7800 | 9 | 800 | 2", "16 | 7800 | 9 | 800 | 11", "level 16 pays 11 gems, where server.json allows 10"},
        {"configuration/server.json", "{\"2_99\": 1500}", "{\"2_29\": 1500}", "level 30 lies in no band of what a level pays"},
        {"configuration/constants.json", "\"23_30\"", "\"23_29\"", "level 30 lies in no band of visitors"},
        {"configuration/constants.json", "\"7_10\"", "\"8_10\"", "level 7 lies in no band of visitors"},
        {"configuration/peddler.json", "\"16_30\"", "\"17_30\"", "level 16 lies in no band of the peddler"},
        {"farms/first.txt", "Mailbox | 30,13", "Mailbox | 23,9", "Silo and Mailbox both stand on 23,9"},
        {"farms/first.txt", "Mailbox | 30,13", "Mailbox | 30,15", "Mailbox stands on the road at 30,15"},
        {"farms/level5.txt", "Carrot | 55", "Carrot | 155", "\"state\" must be a number from 0 to 99"},
        {"farms/level5.txt", "| 1 Corn bread +", "| 1 Butter +", "does not make Butter"},
        {"configuration/peddler.json", "3_2_1", "3_2_99", "names 3_2_99, which is in no table"},
        {"tables/limits.txt", "22:15", "22:15 30:16",
            "(Hen): needs a price for number 16 in rising_prices.json: a farm may have 16"},
        {"configuration/offers.json", "\"starter_pack_gems\": 140", "\"starter_pack_gems\": 110",
            "offers.json: discount_a calls itself worth $5.99, but the store sells as much for $5.97"},
        {"configuration/offers.json", "\"3_5_1\": 6", "\"3_5_1\": 1", "level_offer_10 calls itself worth $3.99, but"},
        {"configuration/offers.json", "\"price\": 19.99", "\"price\": 39.99", "mega_sale calls itself worth $39.99, but"},
        {"configuration/updates.json", "\"gems\": 230", "\"gems\": 190", "updates.json: offer_winter calls itself worth $9.99, but"},
        {"configuration/updates.json", "\"3_5_4\"", "\"1_1_7\"", "updates.json: offer_b holds 1_1_7, which the game would not give"},
        {"configuration/offers.json", "\"1_1_6\"", "\"1_1_2\"", "offers.json: 1_1_2 cannot be 25 % cheaper than 10"},
        {"configuration/server.json", "\"country\": \"US\"}", "\"country\": \"US\"", "server.json is no JSON"},
        {"texts/core.fr.txt", "Bienvenue à %s", "Bienvenue", "INITIAL_STATE_TEXT (fr) must be filled with \"%s\""},
        {"texts/core.fr.txt", "MARCH = mars", "MARCH = 100 %d", "MARCH (fr) holds \"%d\", but has no row in formats.txt"},
        {"texts/core.fr.txt", "MARCH = mars", "MARCH = \"mars ", "the quote is not closed"},
        {"texts/core.fr.txt", "MARCH = mars\n", "", "MARCH has a text in en but none in fr"},
    };
    for (const auto& [file, from, to, message] : cases) {
        // Keeps the exact bytes, so that the file can be put back after the case.
        const auto before = read(folder / "content" / file);
        change(file, from, to);
        const auto printed = build();
        EXPECT_EQ(code, 1) << file << ": " << to;
        // Only a part has to match, as the builder may print the file and the line around it. The
        // whole output is shown on failure, since another rule may have spoken instead.
        EXPECT_NE(printed.find(message), printed.npos) << "expected: " << message << "\nprinted: " << printed;
        // Restores the file before the next case; otherwise the faults would pile up and a message
        // could come from an earlier one.
        std::ofstream(folder / "content" / file, std::ios::binary) << before;
    }
}

} // namespace
