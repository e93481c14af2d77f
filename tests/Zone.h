// Where the player of a test lives.
#pragma once

#include <cstdlib>
#include <ctime>

// Rules instead of names: a name would quietly mean UTC where the files of the zones are missing.
namespace Zone {

constexpr const char *AUCKLAND = "NZST-12NZDT,M9.5.0,M4.1.0/3", *KOLKATA = "IST-5:30", *LOS_ANGELES = "PST8PDT,M3.2.0,M11.1.0",
                     *UTC = "UTC0";

inline void moveTo(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
}

}
