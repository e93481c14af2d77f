// Plays files that hold what others may send: a neighbour's farm, a saved game, the settings, a configuration, the updates feed,
// answers of the server, reports of store and kits. A robot plays each in a copy of one game, so that it plays again alone just as
// it did among a million others. The first line tells what it is and how the robot's dice fall ("visit 17"), the rest is JSON.
// The fuzzer makes new ones of those that led somewhere: members are dropped, doubled, exchanged and made extreme.
#include "Films.h"
#include "robot/Robot.h"

#include "InMobiManager.h"
#include "PLFacebookManager.h"
#include "PLMailBoxManager.h"
#include "PLNewsPaperLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLTrainOrdersManager.h"
#include "VGObject.h"
#include "VXNSocialWrapper.h"
#include "WTUtil.h"
#include "marketingSdksX.h"

#include <cerrno>
#include <cjson/cJSON.h>
#include <csignal>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using Json = std::unique_ptr<cJSON, decltype(&cJSON_Delete)>;

std::string print(const cJSON* json) {
    const std::unique_ptr<char, decltype(&cJSON_free)> text(cJSON_PrintUnformatted(json), cJSON_free);
    return text ? text.get() : "{}";
}

class Guest : public Robot {
public:
    Guest() : Robot(HAS_EVERYTHING, "/dev/null") {
        Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "fetch", [this](const Java::Arguments& a) {
            answer(std::get<std::string>(a[0]), std::get<std::int32_t>(a[3]));
            return Java::Value();
        });
        Java::standIn("com/orv/analytics/InMobiHelper", "getNativeAdds", [this](const Java::Arguments& a) {
            for (int i = 0; i < std::get<std::int32_t>(a[0]); ++i) InMobiManager::sharedInstance()->onAdLoaded(i, advertisement_);
            return Java::Value();
        });
        application.insert(1, R"("kits_on":true,)");
        start();
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
        pass(1);
        PLSaveFile::releaseShared();                  // a copy of the game has no threads
        WTUserDefaults::purge();
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file()) files_[entry.path()] = Files::read(entry.path().string()).value_or("");
    }

    void play(const std::string& kind, unsigned dice, const std::string& json) {
        random_.seed(dice);
        Random::pin(dice);
        if (kind == "visit") {
            farm_ = json;
            state()->getNeighborManager()->visitNeighbor("2001");
            pass(3, 0.3f);
            for (int i = 0; i < 2 * STEPS; ++i) move();
            if (dice % 3) return;                     // the way home takes as long as all before it
            state()->getNeighborManager()->loadHome();
            pass(3, 0.3f);
        } else if (kind == "answer") {
            answer_ = json;
            state()->getGameStateHandler()->forcePostGameState(nullptr, true);
            state()->getGameStateHandler()->postGameStateToServer();
            PLSocialManagerTwo::getSharedInstance(true)->requestServerForSocialUpdate();
            PLSocialManagerTwo::getSharedInstance(true)->requestServerForLastHelpers();
            PLSocialManagerTwo::getSharedInstance(true)->requestServerForNeedy(true);
            PLSocialMessageManager::getSharedInstance(true)->requestServerForMessages();
            state()->getNewsPaperManager()->getNewsPaperFromServer();
            state()->getRoadsideShopMananger()->getShopSlotItemsFromServer();
            state()->getTrainOrdersManager()->sendServerCallToLoadOrders();
            pass(1);
        } else if (kind == "report") {
            report(json);
            pass(1);
        } else {
            end();
            WTFileUtil::writeStringToFile(kind == "settings" ? settings(json) : json, document(FILES.at(kind)));
            launch();
            pass(4, 0.3f);
            if (kind == "feed") PLControlLayer::sharedControlLayer(true)->newsPanelBtnClicked();
        }
        const bool growsOld = std::getenv(SAVED);
        for (int i = 0; i < (growsOld ? DAY_OF_PLAY : STEPS); ++i) {
            if (growsOld) Clock::advance(below(600));
            move();
        }
        leave();
        PLSaveFile::shared().flush();
    }

    // What the copy wrote. With a folder to keep it in, the game that it saved becomes one to begin with.
    void tidy() const {
        if (const char* kept = std::getenv(SAVED)) {
            static int number = 0;
            std::ofstream(std::string(kept) + "/game-saved" + std::to_string(++number))
                << "game 1\n" << Files::read(document("SampleGameState.json")).value_or("");
        }
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && !files_.contains(entry.path())) fs::remove(entry.path());
        for (const auto& [path, content] : files_) std::ofstream(path, std::ios::binary) << content;
    }

private:
    static constexpr unsigned HAS_EVERYTHING = 3;     // the farm at level 14
    static constexpr int STEPS = 3, DAY_OF_PLAY = 288;
    static constexpr const char* SAVED = "FARM_FUZZ_SAVED";
    // What the game reads when it starts
    inline static const std::map<std::string, const char*> FILES = {
        {"game", "SampleGameState.json"}, {"settings", "udefault.png"}, {"config", "gameConfig.json"}, {"feed", "gameUpdates.json"}};

    // A restart or a kill would take most of the time.
    void move() {
        if (Node* top = topmost()) pressButton(top);
        else if (controller() && isOnFarm()) {
            const int what = below(3);
            if (what == 0) tapObject();
            else if (what == 1) useOperation();
            else pressButton(PLControlLayer::sharedControlLayer(true));
        }
        pass(0.2f);
    }

    void answer(const std::string& url, int id) const {
        std::string response = url.find("/gamestate?seeker_id") != std::string::npos ? farm_ : answer_;
        for (const auto& [path, member] : {std::pair{"/shop/items", "shop_items"}, {"/train/orders", "train_orders"}})
            if (url.ends_with(path)) response = print(cJSON_GetObjectItem(Json(cJSON_Parse(answer_.c_str()), cJSON_Delete).get(), member));
        const std::string body = R"({"Required":{"status":true,"statusCode":200,"time":1800000000},"Response":)" + response + "}";
        WTNetworkHandler::postFetchSuccess(id, body, WTServerDigest::getDigest(body));
    }

    // Purchases lie in the settings as texts: here they are open to changes.
    static std::string settings(const std::string& json) {
        const Json all(cJSON_Parse(json.c_str()), cJSON_Delete);
        for (cJSON *each = all ? all->child : nullptr, *next = nullptr; each; each = next) {
            next = each->next;                        // of two with a name the first is replaced, also in place of the second
            if (each->string && std::string_view(each->string).starts_with("purchase_") && !cJSON_IsString(each))
                cJSON_ReplaceItemInObjectCaseSensitive(
                    all.get(), std::string(each->string).c_str(), cJSON_CreateString(print(each).c_str()));
        }
        return print(all.get());
    }

    // What store, kits and networks tell by themselves: each member names a report and holds what comes with it.
    void report(const std::string& json) {
        using Store = WTInAppCWrapper;
        static const std::map<std::string_view, void (*)(const std::string& text, int number)> REPORTS = {
            {"bought", [](auto& text, int) { Store::sharedInstance()->didPurchaseProductSuccessfully(text); }},
            {"consumed", [](auto& text, int) {
                Store::reportPaid(&Store::didConsumeProductSuccessfully, WTInAppCTransaction::fromJson(text), text);
            }},
            {"awarded", [](auto& text, int) { Store::reportPaid(&Store::didAwardCurrency, WTInAppCTransaction::fromJson(text), text); }},
            {"given", [](auto& text, int) { Store::didAwardFreeCurrency(WTInAppCTransaction::fromJson(text)); }},
            {"refused", [](auto&, int code) { Store::sharedInstance()->didPurchaseProductFailed(code); }},
            {"not consumed", [](auto&, int code) { Store::sharedInstance()->didConsumeProductFailed(code); }},
            {"coins", [](auto&, int count) { Store::didAddCoins(count); }},
            {"gems", [](auto&, int count) { Store::didAddGems(count); }},
            {"film", [](auto&, int result) { endFilm(result); }},
            {"wall", [](auto&, int total) { PLAdsManager::sharedInstance()->onOfferWallResponse(total, total); }},
            {"offer", [](auto&, int gems) { marketingSdksX::sharedInstance()->awardFreeCurrency(gems); }},
            {"friends", [](auto& text, int) {
                PLFacebookManager::getSharedInstance(true)->SLSocialWrapperInstalledFriendsSuccess(text, R"({"id":"900","name":"Ann"})");
            }}};
        buy();
        WTOwedRewards::promiseFilm(GEMS_KEY, 2, true);
        const Json all(cJSON_Parse(json.c_str()), cJSON_Delete);
        for (const cJSON* each = all ? all->child : nullptr; each; each = each->next) {
            const std::string text = cJSON_IsString(each) ? each->valuestring : print(each), name = each->string ? each->string : "";
            if (const auto found = REPORTS.find(name); found != REPORTS.end()) found->second(text, WTUtil::stringToInt(text));
            if (name == "advertisement") advertisement_ = text;
        }
        popUps()->open(PLNewsPaperLayer::getInstance(), kPopUpNewspaper);
    }

    std::string farm_ = "{}", answer_ = "{}", advertisement_ = "{}";
    std::map<fs::path, std::string> files_;
};

Guest* guest = nullptr;

// What a copy of the game passes through is counted here too.
extern "C" std::uint8_t __start___sancov_cntrs[], __stop___sancov_cntrs[];
extern "C" void __sanitizer_cov_8bit_counters_init(std::uint8_t* begin, std::uint8_t* end);
void shareCounters() {
    const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
    auto* begin = reinterpret_cast<std::uint8_t*>((reinterpret_cast<std::uintptr_t>(__start___sancov_cntrs) + page - 1) / page * page);
    auto* end = reinterpret_cast<std::uint8_t*>(reinterpret_cast<std::uintptr_t>(__stop___sancov_cntrs) / page * page);
    const std::string before(begin, end);
    mmap(begin, before.size(), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS | MAP_FIXED, -1, 0);
    std::copy(before.begin(), before.end(), begin);
    __sanitizer_cov_8bit_counters_init(__start___sancov_cntrs, __stop___sancov_cntrs);       // the linker has lost the section's place
}

// Members and entries

struct Place { cJSON *owner, *item; };

struct Input {
    std::string head;
    Json json{nullptr, cJSON_Delete};

    Input(const std::uint8_t* data, std::size_t size) {
        const std::string text(reinterpret_cast<const char*>(data), size);
        const std::size_t line = std::min(text.find('\n'), text.size());
        head = text.substr(0, line);
        json.reset(cJSON_Parse(text.c_str() + line));
    }
    std::size_t write(std::uint8_t* data, std::size_t room) const {
        const std::string whole = head + "\n" + print(json.get());
        if (whole.size() > room) return 0;
        std::copy(whole.begin(), whole.end(), data);
        return whole.size();
    }
    // Each section counts the same, be it long or short. One with much in it is seldom meant as a whole, or little would be left.
    Place any(std::mt19937& random) const {
        Place at{nullptr, json.get()};
        while (at.item && at.item->child && (!at.owner || random() % countOf(at.item)))
            at = {at.item, cJSON_GetArrayItem(at.item, static_cast<int>(random() % static_cast<unsigned>(cJSON_GetArraySize(at.item))))};
        return at;
    }
    template <class Test> Place any(std::mt19937& random, Test test) const {
        Place place = any(random);
        for (int i = 0; i < 50 && !test(place); ++i) place = any(random);
        return place;
    }

private:
    static unsigned countOf(const cJSON* item) {
        unsigned count = 1;
        for (const cJSON* each = item->child; each; each = each->next) count += countOf(each);
        return count;
    }
};

constexpr unsigned NUMBERS = 11;                      // of these
constexpr const char* EXTREMES[] = {"0", "-1", "1", "0.5", "2147483647", "-2147483648", "4294967295", "9223372036854775807",
    "-9223372036854775808", "1e300", "-1e300", "null", "true", "[]", "{}", "[{}]", "\"\"", "\"-1\"", "\"0_0_0\"",
    "\"99999999999999999999\"", "\"%s%n\"", "\"../../x\"", "\"a\\u0000b\"", "\"\\ud800\""};

void put(const Place& place, cJSON* value) {
    if (!place.item->string) return void(cJSON_ReplaceItemViaPointer(place.owner, place.item, value));
    cJSON_ReplaceItemInObjectCaseSensitive(place.owner, std::string(place.item->string).c_str(), value);
}

// Many lead to what one alone does not, and a few leave more of the game as it was.
unsigned howMany(std::mt19937& random) { return 2U << random() % 5; }

// Where there is one, something of the same name: the key of a field as that of an animal.
void exchange(const Place& place, const Input& from, std::mt19937& random) {
    const Place other = from.any(random, [&](const Place& one) {
        return !place.item->string || (one.item->string && std::string_view(one.item->string) == place.item->string);
    });
    put(place, cJSON_Duplicate(other.item, true));
}

// "3_2_1": a thing of the catalogue, which may stand for any other one. Each kind comes as often, be there one of it or a hundred.
bool isKey(const char* text) {
    int numbers[3], length = 0;
    return text && std::sscanf(text, "%d_%d_%d%n", &numbers[0], &numbers[1], &numbers[2], &length) == 3 && !text[length];
}

std::string anyKey(std::mt19937& random) {
    static const std::vector<std::vector<std::string>> KINDS = [] {
        std::map<std::string, std::vector<std::string>> kinds;
        for (const auto& [key, node] : *VGObject::accessMap()) if (isKey(key.c_str())) kinds[key.substr(0, key.rfind('_'))].push_back(key);
        std::vector<std::vector<std::string>> all;
        for (auto& [kind, keys] : kinds) all.push_back(std::move(keys));
        return all;
    }();
    const auto& keys = KINDS[random() % KINDS.size()];
    return keys[random() % keys.size()];
}

void exchangeKey(const Input& input, std::mt19937& random) {
    const auto isValue = [](const Place& place) { return cJSON_IsString(place.item) && isKey(place.item->valuestring); };
    const Place place = input.any(random, [&](const Place& one) { return isValue(one) || isKey(one.item->string); });
    if (isValue(place)) put(place, cJSON_CreateString(anyKey(random).c_str()));
    else if (isKey(place.item->string))
        cJSON_AddItemToObject(place.owner, anyKey(random).c_str(), cJSON_DetachItemViaPointer(place.owner, place.item));
}

// Much is loaded only when all numbers of a name are equally odd.
void setAll(cJSON* item, const std::string& name, double value) {
    for (; item; item = item->next) {
        if (item->string && name == item->string && cJSON_IsNumber(item)) cJSON_SetNumberValue(item, value);
        setAll(item->child, name, value);
    }
}

void change(Input& input, std::mt19937& random) {
    const Place place = input.any(random);
    if (!place.owner) return;
    switch (random() % 13) {
    case 0: cJSON_Delete(cJSON_DetachItemViaPointer(place.owner, place.item)); break;
    case 1: {
        cJSON* twin = cJSON_Duplicate(place.item, true);
        if (place.item->string) cJSON_AddItemToObject(place.owner, place.item->string, twin);
        else cJSON_AddItemToArray(place.owner, twin);
        break;
    }
    case 2: case 3: case 4: exchange(place, input, random); break;
    case 5: input.head = input.head.substr(0, input.head.find(' ') + 1) + std::to_string(random() % 1000); break;
    case 6: case 7:
        if (place.item->string) setAll(input.json.get(), std::string(place.item->string), std::atof(EXTREMES[random() % NUMBERS]));
        break;
    case 8: case 9: case 10: exchangeKey(input, random); break;
    default: put(place, cJSON_CreateRaw(EXTREMES[random() % std::size(EXTREMES)])); break;
    }
}

}

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
    std::mt19937 random(seed);
    Input input(data, size);
    if (!input.json) return size;
    for (unsigned i = howMany(random); i > 0; --i) change(input, random);
    const std::size_t written = input.write(data, room);
    return written ? written : size;
}

extern "C" std::size_t LLVMFuzzerCustomCrossOver(const std::uint8_t* one, std::size_t oneSize, const std::uint8_t* other,
    std::size_t otherSize, std::uint8_t* out, std::size_t room, unsigned seed) {
    std::mt19937 random(seed);
    Input input(one, oneSize);
    const Input from(other, otherSize);
    if (!input.json || !from.json) return 0;
    for (unsigned i = howMany(random) / 2; i > 0; --i) {
        if (const Place place = input.any(random); place.owner) exchange(place, from, random);
        change(input, random);
    }
    return input.write(out, room);
}

// A copy soon ends, so little of what is freed has to be kept.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=2:malloc_context_size=12:max_malloc_fill_size=64:detect_stack_use_after_return=0:"
           "external_symbolizer_path=/usr/bin/addr2line";
}
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "none", 0);
    // Threads of the graphics driver would leave their locks closed in the copies.
    setenv("LP_NUM_THREADS", "0", 1);
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1);
    guest = new Guest;
    shareCounters();
    std::atexit([] { _exit(0); });                    // the game goes as it stands
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string text(reinterpret_cast<const char*>(data), size);
    const std::size_t space = text.find(' '), line = text.find('\n');
    if (space > line || line == std::string::npos) return -1;
    const pid_t copy = fork();
    if (copy == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        constexpr rlimit SECONDS{20, 30};             // of work: a busy machine does not count
        std::signal(SIGXCPU, [](int) { std::abort(); });
        for (const int stop : {SIGINT, SIGTERM}) std::signal(stop, SIG_DFL);
        if (!std::freopen("/dev/null", "w", stdout)) _exit(1);       // the robot's opinions
        setrlimit(RLIMIT_CPU, &SECONDS);
        guest->play(text.substr(0, space), static_cast<unsigned>(std::atoi(text.c_str() + space)), text.substr(line));
        _exit(0);
    }
    int status = -1;
    while (waitpid(copy, &status, 0) < 0 && errno == EINTR) {}       // the fuzzer looks at the time
    guest->tidy();
    if (status == 0) return 0;
    if (WIFSIGNALED(status) && (WTERMSIG(status) == SIGINT || WTERMSIG(status) == SIGTERM)) _exit(0);       // by whoever runs this
    std::fprintf(stderr, "The game ended with status %d.\n", status);
    std::abort();                                     // so the fuzzer keeps the file
}
