/*
 * Hands out random numbers from two separate streams behind one mutex. next48 steps a 48-bit state
 * that can be seeded; next32, and with it nextReal and below, asks the system unless pinned, when
 * it steps a 64-bit state instead. The public functions take the lock and the state's own do not,
 * so code that holds the lock must call the latter.
 */
#include "engine/Random.h"

#include <mutex>
#include <random>

namespace {

std::uint64_t systemRandom() {
    static std::random_device device;
    return std::uint64_t{device()} << 32 | device();
}

struct RandomState {
    std::mutex mutex;
    bool pinned = false;
    std::uint64_t small = systemRandom();   // 48 bits
    std::uint64_t large = 0;                // while pinned

    // The generator behind lrand48: what the game seeds itself repeats as it did there.
    void seed(std::uint64_t seed) { small = (seed & 0xffffffff) << 16 | 0x330e; }

    std::int32_t next48() {
        small = (small * 0x5deece66d + 0xb) & 0xffffffffffff;
        // Dropping 17 of 48 bits leaves 31, so the result is never negative.
        return static_cast<std::int32_t>(small >> 17);
    }

    std::uint32_t next32() {
        if (!pinned) return static_cast<std::uint32_t>(systemRandom());
        // The state advances by a constant, and the shifts and multiplications below mix only a
        // copy of it.
        std::uint64_t z = large += 0x9e3779b97f4a7c15;
        z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
        z = (z ^ z >> 27) * 0x94d049bb133111eb;
        return static_cast<std::uint32_t>(z >> 32);
    }
};

RandomState& randomState() {
    static RandomState instance;
    return instance;
}

}

std::int32_t Random::next48() {
    const std::lock_guard lock(randomState().mutex);
    return randomState().next48();
}

std::uint32_t Random::next32() {
    const std::lock_guard lock(randomState().mutex);
    return randomState().next32();
}

double Random::nextReal() {
    const std::lock_guard lock(randomState().mutex);
    // 32 bits above 21 more make 53, as many as a double holds exactly, so the result stays below
    // 1.
    const std::uint64_t bits = std::uint64_t{randomState().next32()} << 21 ^ randomState().next32() >> 11;
    return static_cast<double>(bits) * 0x1p-53;
}

std::uint32_t Random::below(std::uint32_t bound) {
    if (bound == 0) return 0;
    const std::lock_guard lock(randomState().mutex);
    // The lowest values are drawn again, or small results would come a little too often.
    const std::uint32_t excess = (0 - bound) % bound;
    std::uint32_t value;
    do value = randomState().next32(); while (value < excess);
    return value % bound;
}

void Random::seed(std::uint64_t seed) {
    const std::lock_guard lock(randomState().mutex);
    if (!randomState().pinned) randomState().seed(seed);
}

void Random::pin(std::uint64_t seed) {
    const std::lock_guard lock(randomState().mutex);
    randomState().pinned = true;
    // Calls the state's own seed, since the public one does nothing while pinned and would wait
    // for the lock held here.
    randomState().seed(seed);
    randomState().large = seed;
}

void Random::unpin() {
    const std::lock_guard lock(randomState().mutex);
    // next48 goes on from where the pinned sequence stands; only next32 returns to the system.
    randomState().pinned = false;
}
