// Tells observers by name that something happened.
#pragma once

#include "engine/Handler.h"

#include <string_view>

namespace NotificationCentre {
inline constexpr const char* COME_TO_FOREGROUND = "event_come_to_foreground";
// The target is not retained: it stops observing before it goes.
void observe(std::string_view name, const Handler<Object*>& handler);
void remove(const Object* target, std::string_view name);
void post(std::string_view name, Object* object = nullptr);
void clear();
}
