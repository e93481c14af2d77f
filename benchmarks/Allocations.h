// How often this program has asked for memory so far.
#pragma once

#include <cstddef>

std::size_t allocationCount();
