// The Java side's Flurry kit.
#pragma once

#include "engine/Java.h"

#include <string>

namespace FlurryBridge {

// Names the Java class that the three calls below share; each passes its strings on unchanged,
// with an event's details as JSON text.
inline constexpr const char* HELPER = "com/orv/analytics/FlurryHelper";

inline void startSession(const std::string& appKey) { Java::call(HELPER, "startSession", appKey); }
inline void setUserId(const std::string& userId) { Java::call(HELPER, "setUserId", userId); }
inline void logEvent(const std::string& name, const std::string& json) { Java::call(HELPER, "logEvent", name, json); }

}
