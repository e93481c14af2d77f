// The only source of chance. Tests pin its seed; a pinned generator ignores reseeding by the game.
#pragma once

#include <cstdint>

class Random {
public:
    static std::int32_t next48();   // 0 .. 2^31 - 1
    static std::uint32_t next32();  // 0 .. 2^32 - 1
    static double nextReal();       // 0 <= x < 1
    // Uniform over 0 .. bound - 1; 0 when bound is 0.
    static std::uint32_t below(std::uint32_t bound);
    static void seed(std::uint64_t seed);
    static void pin(std::uint64_t seed);
    static void unpin();
};
