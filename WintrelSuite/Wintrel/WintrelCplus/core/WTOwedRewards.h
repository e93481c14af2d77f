// What the player has earned and nobody reports again: watched films, and gifts of the kits. Each lies in the settings, on the
// disk before the report's call returns, until a save of the game holds it: that one knows the names of those it paid. Any
// thread may report; the main thread pays.
#pragma once

#include "engine/Object.h"

#include <string>

class WTMap;

// The currencies in the catalogue, where prices and rewards name them like goods.
inline constexpr const char *GEMS_KEY = "2_1_1", *COINS_KEY = "2_2_1";

class WTOwedRewards {
public:
    static constexpr int WATCHED = 101;               // how a film ends that was watched to its end

    // What the film that begins now pays, once; nothing when the count is 0. One that fails takes that back, unless another kit
    // may follow with a film of its own.
    static void promiseFilm(const std::string& key, int count, bool outlivesFailure);
    static void filmEnded(int result);

    // So many of a thing of the catalogue, under a name that no other reward has on any device. The same name is one reward.
    static void add(const std::string& name, const std::string& key, int count);
    static void add(WTMap& settings, const std::string& name, const std::string& key, int count);     // in a step of the settings
    static std::string newName();

    // By their names, each a map of counts by thing; null when there was never one.
    static Ref<const WTMap> getAll();
    static void forget(const WTMap* rewards);         // a save holds them; what was added since stays, and all if that fails
    static void remove(WTMap& settings, const std::string& name);
};
