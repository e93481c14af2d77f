// content_builder --source FOLDER --out FOLDER [--without-art]
// Makes everything the game reads from the tables, texts, configuration and layouts of the source folder.
// Beside the output it makes "deployment": what belongs to a server or a device, not to the assets.
#include "ArtVersion.h"
#include "BuildSettings.h"
#include "Checks.h"
#include "Files.h"
#include "Layouts.h"
#include "Output.h"
#include "Parsed.h"
#include "Stores.h"
#include "Texts.h"
#include "World.h"
#include "art/Art.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fcntl.h>
#include <fstream>
#include <iostream>
#include <sstream>
#include <sys/file.h>

namespace fs = std::filesystem;

namespace {

// Numbers that rise whenever the content changes, because the game keeps its copy of the stores and of the
// configuration until it sees a higher one. They follow the clock, so that a later build always wins, on
// whatever machine it was made.
class Versions {
public:
    // Reads one name, hash and number per line, as save writes them. If the file is not there,
    // nothing is known and each name gets a number from the clock.
    explicit Versions(fs::path file) : file_(std::move(file))
    {
        std::ifstream in(file_);
        for (std::string name; in >> name;)
            in >> entries_[name].hash >> entries_[name].number;
    }
    // The same hash keeps its number, so an unchanged build asks no game to load anything again. A
    // changed one gets the minutes since the start of 2026, or the old number plus one if that is
    // higher: this covers two changes within a minute and a clock that was set back.
    int of(const std::string& name, std::uint64_t hash)
    {
        auto& entry = entries_[name];
        if (entry.hash != hash || !entry.number) {
            constexpr std::chrono::sys_days start = std::chrono::year(2026) / 1 / 1;
            const auto minutes = std::chrono::floor<std::chrono::minutes>(std::chrono::system_clock::now() - start).count();
            entry = {hash, std::max(entry.number + 1, static_cast<int>(minutes))};
        }
        return entry.number;
    }
    // Called at the very end of a build. One that fails earlier leaves the old numbers standing,
    // and the next finds the same changes again.
    void save() const
    {
        std::ofstream out(file_);
        for (const auto& [name, entry] : entries_)
            out << name << ' ' << entry.hash << ' ' << entry.number << '\n';
    }

private:
    struct Entry {
        std::uint64_t hash = 0;
        // 0 means that no number was given yet, whatever the hash says.
        int number = 0;
    };
    fs::path file_;
    std::map<std::string, Entry> entries_;
};

// A forced update asks every app to go whose version is below the configuration's. So the number that rises with
// the content stays within a tenth below the version of the app that it ships with, for 190 years of minutes.
std::string configurationVersion(int number)
{
    char digits[32];
    // One minute is a step of 1e-9, hence nine decimals: with fewer, neighbouring numbers would
    // print alike. Number 500000 stands 0.0005 above the lower end of the range, and min stops the
    // climb at the app's own version.
    std::snprintf(digits, sizeof digits, "%.9f", std::min(BuildSettings::APP_VERSION, BuildSettings::APP_VERSION - 0.1 + number * 1e-9));
    return digits;
}

// Keeps the order of application.json and takes only the languages marked as available. English
// has an empty suffix, any other its code after an underscore, such as "_de".
std::vector<Language> offeredLanguages(const std::string& application)
{
    std::vector<Language> languages;
    const auto config = parse(application);
    const cJSON* entry = nullptr;
    cJSON_ArrayForEach(entry, cJSON_GetObjectItem(config.get(), "supported_languages"))
        if (cJSON_IsTrue(cJSON_GetObjectItem(entry, "available"))) {
            // Copied into a string, because the parsed tree that holds the name is gone when this
            // function returns.
            const std::string code = cJSON_GetStringValue(cJSON_GetObjectItem(entry, "langCode"));
            languages.push_back({code, code == "en" ? "" : "_" + code});
        }
    if (languages.empty())
        throw ContentError("application.json offers no language");
    return languages;
}

// The members of an object as text: cut out, not printed anew, which would turn 1.0 into 1.
std::map<std::string, std::string> members(const World& world, const std::string& file, const std::string& text)
{
    std::map<std::string, std::string> columns;
    checkJson(world, file, text);
    const auto config = parse(text);
    const cJSON* entry = nullptr;
    cJSON_ArrayForEach(entry, config.get()) {
        // The first place where the name stands in quotes with a colon right after it. The text
        // must be written without a space there, and no nested member of the same name may come
        // earlier.
        const std::string mark = "\"" + std::string(entry->string) + "\":";
        const auto from = text.find(mark) + mark.size();
        const char* end = nullptr;
        // Parsed only to learn where the value stops; the tree is thrown away at once. In
        // {"a":1.0,"b":[2]} the value of a begins at 5 and ends at 8, which gives 1.0 as it was
        // written. The 0 allows more text to follow the value.
        cJSON_Delete(cJSON_ParseWithOpts(text.c_str() + from, &end, 0));
        columns[entry->string] = text.substr(from, static_cast<std::size_t>(end - text.c_str()) - from);
    }
    return columns;
}

// "@column" in a layout that items share: the place, right and up, that the item's row names there.
std::string withPlaces(std::string text, const Row& row)
{
    // Works on a copy, since the same layout serves other items too. Each round replaces one mark,
    // quotes included, by a list of numbers: "@spot" with -19,250 in the row becomes [-19,250].
    // The replacement holds no mark, so the search comes to an end.
    for (std::size_t at; (at = text.find("\"@")) != text.npos;) {
        const auto end = text.find('"', at + 2);
        const auto column = text.substr(at + 2, end - at - 2);
        const auto place = row.list(column, ',');
        if (place.size() != 2)
            row.fail("\"" + column + "\" must be a place such as -19,250, or the item needs a layout of its own");
        // Through a number and back into text, with the range of -1000 to 1000 given along, so
        // that the layout receives a plain number and not whatever the table's cell holds.
        const auto number = [&](std::size_t which) { return std::to_string(row.parse(column, place[which], -1000, 1000)); };
        text.replace(at, end + 1 - at, "[" + number(0) + "," + number(1) + "]");
    }
    return text;
}

// Layouts keep their place below layouts/, with the pieces of the kit filled in. What stands in layouts/each/<category>/ goes into the folder of
// every item of that category, unless the item has its own.
void addLayouts(const World& world, const fs::path& folder, Files& files)
{
    // A source without layouts is allowed and adds nothing.
    if (!fs::exists(folder))
        return;
    const Kit kit(folder / "kit.json");
    // Shared layouts wait here until the walk is over. The order in which a folder is read is not
    // fixed, and only afterwards is it known which items have a layout of their own.
    std::vector<std::pair<std::string, std::string>> shared;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file() || entry.path().extension() != ".ccbi")
            continue;
        const auto name = entry.path().lexically_relative(folder).generic_string();
        auto text = kit.fill("layouts/" + name, readFile(entry.path()));
        // The five characters of "each/" are cut off, so each/3_2/a.ccbi is kept as 3_2/a.ccbi.
        if (name.starts_with("each/"))
            shared.emplace_back(name.substr(5), std::move(text));
        else
            files[name] = std::move(text);
    }
    for (const auto& [name, text] : shared) {
        // What stands before the first slash is the category, what follows is the path inside the
        // item's folder. A file directly in each/ has no slash left and is refused.
        const auto slash = name.find('/');
        const auto category = name.substr(0, slash);
        if (slash == name.npos || !world.categories().contains(category))
            throw ContentError("layouts/each/" + name + " must stand in the folder of a category such as 3_2");
        // An item belongs to the category that its key names up to the last underscore: 3_2_7 to
        // 3_2. A file already present wins, so neither an item's own layout nor one shared earlier
        // is overwritten.
        for (const auto& item : world.items())
            if (const auto file = item.folder() + name.substr(slash + 1);
                item.key.substr(0, item.key.rfind('_')) == category && !files.contains(file))
                files[file] = withPlaces(text, world.row(item.key));
    }
}

// Holds one build from start to end: the constructor reads the source, run makes and writes the
// files, and report then tells what is lacking. Everything goes through files_, a map from name to
// bytes, so later steps can read what earlier ones made before anything is on the disk.
class Build {
public:
    Build(fs::path source, fs::path out, bool withArt)
        : withArt_(withArt), source_(std::move(source)), out_(std::move(out)), beside_(out_.parent_path()), world_(source_),
          application_(readJson(source_ / "configuration" / "application.json")),
          languages_(offeredLanguages(application_)), texts_(source_, languages_),
          versions_(beside_ / "assets.versions") {}

    // The order matters. The stores are checked against level files that must already be in
    // files_, and the deployment needs both the finished configuration and the sample game.
    // Writing starts only after these, so an error in the tables leaves the output as it was.
    int run()
    {
        // First of all, because what follows builds on the tables.
        checkWorld(world_);
        addLevelFiles(world_, source_, files_);
        for (const auto& [name, text] : files_)
            if (name.ends_with(".json") && !name.ends_with("incremental_cost.json"))
                checkJson(world_, name, text);
        addMap(files_);
        addLayouts(world_, source_ / "layouts", files_);
        for (const auto& language : languages_)
            files_["server_resources/2/4/9/2/wt_local_" + language.code] = texts_.file(language.code);
        files_["pictures.txt"] = readFile(source_ / "pictures.txt");
        files_["SampleGameState.json"] = savedGame(world_, source_, "first");
        checkTutorial(world_, files_.at("SampleGameState.json"));
        addStores();

        // The deployment lies beside the output folder and not in it, with a list of its own
        // files.
        Output deployment(beside_ / "deployment", beside_ / "deployment.files", 0);
        write(deployment, deploymentFiles());
        deployment.finish();
        // These two write into the same folder but keep separate lists, so that the art can stay
        // as it is while tables and texts change. Only the art's list is tied to ART_VERSION.
        Output assets(out_, beside_ / "assets.files", 0);
        Output art(out_, beside_ / "art.files", ART_VERSION);
        if (withArt_) {
            drawPictures(world_.items(), art);
            makeSounds(world_.items(), art);
            // Known only once the sounds are made, and therefore added this late. A build without
            // art does not make this list.
            files_["sounds.txt"] = art.list(".ogg");
            // Both outputs share one folder, so a name made by both would have one file overwrite
            // the other.
            for (const auto& [name, bytes] : files_)
                if (art.makes(name))
                    throw ContentError(name + " is made twice: from content/layouts and by content/builder/art");
            art.finish();
        }
        write(assets, files_);
        // Finished after the art and told of it, since the two share the folder.
        assets.finish(&art);
        versions_.save();
        // 0 means that nothing had to be written; main then prints nothing and skips the report.
        return assets.writtenCount() + deployment.writtenCount() + art.writtenCount();
    }

    // What later work brings, or somebody forgot: told, not refused.
    void report() const
    {
        // Gathered from four sides: art borrowed from elsewhere, texts not translated, files that
        // items need and files that pictures.txt names. The files are looked for on the disk, so
        // this must come after run.
        std::vector<std::string> missing;
        for (const auto& item : world_.items())
            if (const auto what = borrowedArt(item); !what.empty())
                missing.push_back(world_.row(item.key).where() + ": " + what + " of its own; until then it has the kitchen's");
        for (const auto& key : texts_.missing(source_.parent_path()))
            missing.push_back("text " + key);
        for (const auto& item : world_.items())
            for (const auto& file : filesOf(item))
                if (!fs::exists(out_ / file))
                    missing.push_back("file " + file + " (" + item.name + ")");
        std::istringstream prepared(files_.at("pictures.txt"));
        for (std::string file; std::getline(prepared, file);)
            if (!fs::exists(out_ / file))
                missing.push_back("file " + file + " (pictures.txt)");
        const auto list = beside_ / "content.missing";
        // Written anew each time and in full; with nothing missing it ends up empty. The console
        // gets the first five: of 8 it shows 5 and says "and 3 more".
        std::ofstream out(list);
        for (std::size_t i = 0; i < missing.size(); ++i) {
            out << missing[i] << '\n';
            if (i < MISSING_SHOWN)
                std::cout << "still missing: " << missing[i] << '\n';
        }
        if (missing.size() > MISSING_SHOWN)
            std::cout << "and " << missing.size() - MISSING_SHOWN << " more, see " << list.string() << '\n';
    }

private:
    static constexpr std::size_t MISSING_SHOWN = 5;

    // Each file is hashed once, and the hash serves both to ask whether it is out of date and to
    // write it.
    static void write(Output& output, const Files& files)
    {
        for (const auto& [name, bytes] : files)
            if (const auto hash = Output::hash(bytes); output.stale(name, hash))
                output.write(name, bytes, hash);
    }

    void addStores()
    {
        const auto constants = members(world_, "constants.json", readJson(source_ / "configuration" / "constants.json"));
        // Reads a level file out of files_, as the check of the bands below does, so addStores
        // cannot run before these are made. A column or file that is lacking makes at throw.
        checkTrains(world_, constants.at("train_order_constants"), files_.at("server_resources/2/4/7/2/coinsInfo.json"));
        const auto text = readJson(source_ / "configuration" / "server.json");
        checkBands(world_, constants, files_.at("server_resources/2/4/10/2/peddlerLevelInfo.json"), text);
        auto numbers = Json::object();
        // Carried through all three stores and then into the hash of the configuration. A change
        // in any one store thus also raises the number of the configuration, without which the
        // game would not learn of the store's new one.
        std::uint64_t all = 0;
        for (int store = 1; store <= 3; ++store) {
            const auto name = std::to_string(store) + ".sqlite";
            // The reference stays good while further stores are added, because a map does not move
            // its entries.
            const auto& bytes = files_[name] = storeDatabase(storeTables(store, world_, languages_, constants));
            const int version = versions_.of(name, Output::hash(bytes));
            all = Output::hash(bytes, all);
            numbers.set(std::to_string(store), Json::object().set("version", version).set("file", ""));
        }
        // Hashed with the marks still in it: were the numbers already filled in, the version would
        // depend on itself.
        const auto version = configurationVersion(versions_.of("gameConfig.json", Output::hash(text, all)));
        // The marks are replaced together with their quotes, so the version stands there as a
        // number and the stores as an object.
        files_["gameConfig.json"] = replaced(replaced(text, "\"@version\"", version), "\"@stores\"", numbers.dump());
    }

    // The server's configuration on a day when every offer and an event run, around the clock of scripts.
    std::string configWithOffers() const
    {
        // A copy: the configuration among the assets stays without offers.
        auto config = files_.at("gameConfig.json");
        for (const auto& [name, text] : members(world_, "offers.json", readJson(source_ / "configuration" / "offers.json"))) {
            const auto place = "\"" + name + "\":{";
            // The members of an offer are put in front of those that the object of the same name
            // has. With "x":{"b":2} and the offer {"a":1}, the outer braces are cut off and
            // "x":{"a":1,"b":2} results. Because of the comma the object must not be empty.
            config = replaced(config, place, place + text.substr(1, text.size() - 2) + ",");
        }
        checkJson(world_, "gameConfigWithOffers.json", config);
        return config;
    }

    // Made in memory from the source and from files_, and needs gameConfig.json and
    // SampleGameState.json to be there already.
    Files deploymentFiles() const
    {
        Files files;
        files["application.json"] = application_;
        files["gameConfigWithOffers.json"] = configWithOffers();
        // Stored and checked in one step: the assignment yields the stored text, which goes
        // straight into the check.
        for (const char* name : {"events.json", "awards.json", "friends.json", "announcements.json", "ads.json"})
            checkJson(world_, name, files[name] = readJson(source_ / "configuration" / name));
        // The one configuration file that is given another name on its way.
        checkJson(world_, "updates.json", files["gameUpdates.json"] = readJson(source_ / "configuration" / "updates.json"));
        // A number is a neighbour, a name a farm to begin with.
        for (const auto& entry : fs::directory_iterator(source_ / "farms"))
            if (const auto name = entry.path().stem().string(); entry.path().extension() == ".json" && name != "first")
                files[(std::isdigit(static_cast<unsigned char>(name[0])) ? "neighbours/" : "farms/") + name + ".json"] =
                    savedGame(world_, source_, name);
        auto prices = Json::object();                 // for which neighbours sell
        for (const auto& [name, good] : world_.goods())
            prices.set(good.key, Json::object().set("coins", good.coins).set("level", good.level).set("ordered", int(good.ordered())));
        files["prices.json"] = prices.dump();
        // The same game that ships as the sample, packed as base64.
        files["recovery/SAMPLE01.json"] = base64(files_.at("SampleGameState.json"));
        return files;
    }

    bool withArt_;
    // The order of these members is the order in which they are made, whatever the constructor
    // lists: the world needs the source, the languages need the application's text and the texts
    // need the languages.
    fs::path source_, out_, beside_;
    World world_;
    std::string application_;
    std::vector<Language> languages_;
    Texts texts_;
    Versions versions_;
    Files files_;
};

} // namespace

// Returns 0 when all went well, 1 when the content was refused or could not be made, and 2 when
// the command line was not understood.
int main(int count, char** words)
{
    fs::path source, out;
    bool withArt = true, understood = true;
    for (int i = 1; i < count; ++i) {
        // A folder option as the last word has no value after it and counts as not understood. If
        // an option is given twice, the later one holds.
        const std::string_view word = words[i];
        if (word == "--without-art")
            withArt = false;
        else if ((word == "--source" || word == "--out") && i + 1 < count)
            (word == "--out" ? out : source) = words[++i];
        else
            understood = false;
    }
    if (!understood || source.empty() || out.empty()) {
        std::cerr << "usage: content_builder --source FOLDER --out FOLDER [--without-art]\n";
        return 2;
    }
    try {
        // Made absolute first, since a bare name such as "assets" has no parent, and the lock, the
        // lists and the deployment all go there.
        out = fs::absolute(out).lexically_normal();
        // Creates the parent too, which must exist before the lock file can be opened in it.
        fs::create_directories(out);
        // Two builds of the same tree take turns.
        const int lock = open((out.parent_path() / "assets.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
        // Waits until the other build is done. It has to come before Build is made, whose
        // constructor already reads the version numbers. Nothing unlocks it by hand: the system
        // does so when the process ends.
        flock(lock, LOCK_EX);
        Build build(fs::absolute(source).lexically_normal(), out, withArt);
        if (const int written = build.run()) {
            std::cout << "content: " << written << " files made\n";
            build.report();
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "content: " << error.what() << '\n';
        return 1;
    }
}
