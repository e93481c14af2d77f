// Short for what every class that shows texts asks all the time.
#pragma once

#include "WTLocaleManager.h"

// The text of the key in the player's language.
inline std::string text(std::string_view key) { return WTLocaleManager::sharedInstance()->getValueForKey(key); }
