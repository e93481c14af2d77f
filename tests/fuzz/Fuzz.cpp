// Plays files that hold what others may send: a neighbour's farm, a saved game, a configuration, answers of the server. A robot
// plays each in a copy of one game, so that it plays again alone just as it did among a million others. The first line tells
// what it is and how the robot's dice fall ("visit 17"), the rest is JSON. The fuzzer makes new ones of those that led somewhere:
// members are dropped, doubled, exchanged and made extreme.
#include "robot/Robot.h"

#include "PLMailBoxManager.h"
#include "PLRoadSideShopManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLTrainOrdersManager.h"
#include "VXNSocialWrapper.h"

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
        } else {
            end();
            WTFileUtil::writeStringToFile(json, document(kind == "game" ? "SampleGameState.json" : "gameConfig.json"));
            launch();
            pass(4, 0.3f);
        }
        for (int i = 0; i < STEPS; ++i) move();
        leave();
        PLSaveFile::shared().flush();
    }

    // What the copy wrote
    void tidy() const {
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && !files_.contains(entry.path())) fs::remove(entry.path());
        for (const auto& [path, content] : files_) std::ofstream(path, std::ios::binary) << content;
    }

private:
    static constexpr unsigned HAS_EVERYTHING = 3;     // the farm at level 14
    static constexpr int STEPS = 3;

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

    std::string farm_ = "{}", answer_ = "{}";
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
    // Each section counts the same, be it long or short.
    Place any(std::mt19937& random) const {
        Place at{nullptr, json.get()};
        while (at.item && at.item->child && (!at.owner || random() % 5))
            at = {at.item, cJSON_GetArrayItem(at.item, static_cast<int>(random() % static_cast<unsigned>(cJSON_GetArraySize(at.item))))};
        return at;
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

// Where there is one, something of the same name: the key of a field as that of an animal.
void exchange(const Place& place, const Input& from, std::mt19937& random) {
    Place other = from.any(random);
    for (int i = 0; i < 50 && place.item->string && (!other.item->string || std::string_view(other.item->string) != place.item->string);
         ++i)
        other = from.any(random);
    put(place, cJSON_Duplicate(other.item, true));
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
    switch (random() % 10) {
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
    default: put(place, cJSON_CreateRaw(EXTREMES[random() % std::size(EXTREMES)])); break;
    }
}

}

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
    std::mt19937 random(seed);
    Input input(data, size);
    if (!input.json) return size;
    for (unsigned i = random() % 6 + 1; i > 0; --i) change(input, random);
    const std::size_t written = input.write(data, room);
    return written ? written : size;
}

extern "C" std::size_t LLVMFuzzerCustomCrossOver(const std::uint8_t* one, std::size_t oneSize, const std::uint8_t* other,
    std::size_t otherSize, std::uint8_t* out, std::size_t room, unsigned seed) {
    std::mt19937 random(seed);
    Input input(one, oneSize);
    const Input from(other, otherSize);
    if (!input.json || !from.json) return 0;
    if (const Place place = input.any(random); place.owner) exchange(place, from, random);
    return input.write(out, room);
}

// A copy soon ends, so little of what is freed has to be kept.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=8:malloc_context_size=12:max_malloc_fill_size=64:detect_stack_use_after_return=0:"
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
