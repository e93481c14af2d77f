// A window and a language in which something is looked at.
#pragma once

#include <ostream>

struct Sight { int width, height; const char* language; };
inline std::ostream& operator<<(std::ostream& out, const Sight& sight) {
    return out << sight.width << "x" << sight.height << " " << sight.language;
}
