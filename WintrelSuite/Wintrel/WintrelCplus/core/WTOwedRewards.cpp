#include "WTOwedRewards.h"

#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Clock.h"

#include <mutex>
#include <random>
#include <utility>

namespace {

constexpr const char* REWARDS = "films_watched";           // films were the first of them

struct PromisedFilm {
    std::mutex lock;
    std::string key;
    int count = 0;
    bool outlivesFailure = false;
};

// Lives to the end of the process, as the kits' threads do.
PromisedFilm& promisedFilm() {
    static PromisedFilm& instance = *new PromisedFilm;
    return instance;
}

// Others may be reading the one that is there.
Ref<WTMap> copyOfRewards(const WTMap& settings) {
    const Ref<WTMap> copy = makeRef<WTMap>();
    if (const auto* rewards = settings.getValueForKey<WTMap>(REWARDS))
        for (const auto& [name, reward] : *rewards) copy->setKeyValue(name, reward);
    return copy;
}

}

void WTOwedRewards::promiseFilm(const std::string& key, int count, bool outlivesFailure) {
    PromisedFilm& film = promisedFilm();
    const std::lock_guard guard(film.lock);
    film.key = key;
    film.count = count;
    film.outlivesFailure = outlivesFailure;
}

void WTOwedRewards::filmEnded(int result) {
    std::string key;
    int count = 0;
    {
        PromisedFilm& film = promisedFilm();
        const std::lock_guard guard(film.lock);
        key = film.key;
        if (result == WATCHED) count = std::exchange(film.count, 0);
        else if (!film.outlivesFailure) film.count = 0;
    }
    if (count > 0) add(newName(), key, count);
}

void WTOwedRewards::add(const std::string& name, const std::string& key, int count) {
    WTUserDefaults::changeNow([=](WTMap& settings) { add(settings, name, key, count); });
}

void WTOwedRewards::add(WTMap& settings, const std::string& name, const std::string& key, int count) {
    const Ref<WTMap> rewards = copyOfRewards(settings), reward = makeRef<WTMap>();
    reward->setInt(key, count);
    rewards->setKeyValue(name, reward);
    settings.setKeyValue(REWARDS, rewards);
}

// Not by the game's own chance, which repeats a game that is played again.
std::string WTOwedRewards::newName() {
    std::random_device chance;
    return std::to_string(Clock::now()) + "_" + std::to_string(chance()) + std::to_string(chance());
}

Ref<const WTMap> WTOwedRewards::getAll() { return WTUserDefaults::sharedInstance()->getMapForKey(REWARDS); }

// What the disk still holds comes again after a kill. So it counts as waiting until it is gone from there too.
void WTOwedRewards::forget(const WTMap* rewards) {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    settings->change([rewards](WTMap& values) {
        const Ref<WTMap> left = copyOfRewards(values);
        for (const auto& [name, reward] : *rewards) left->deleteValueForKey(name);
        values.setKeyValue(REWARDS, left);
    });
    if (settings->flush()) return;
    settings->change([rewards](WTMap& values) {
        const Ref<WTMap> all = copyOfRewards(values);
        for (const auto& [name, reward] : *rewards) all->setKeyValue(name, reward);
        values.setKeyValue(REWARDS, all);
    });
}

void WTOwedRewards::remove(WTMap& settings, const std::string& name) {
    const Ref<WTMap> rewards = copyOfRewards(settings);
    rewards->deleteValueForKey(name);
    settings.setKeyValue(REWARDS, rewards);
}
