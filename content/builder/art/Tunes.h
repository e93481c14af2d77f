// The two tunes that play on the farm, encoded. Each tells its melody several times, never in the same way, and then rests
// for half a minute in which only the farm is heard. They go round without a seam.
#pragma once
#include <string>

namespace art {

constexpr double MUSIC_LOUDNESS = -20.4;     // as Wave measures it: all other sounds are set against it

std::string farmTune();
std::string eveningTune();

}
