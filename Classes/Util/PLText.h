// Short for what every class that shows texts asks all the time.
#pragma once

#include "WTLocaleManager.h"
#include "engine/Utf8.h"

// The text of the key in the player's language.
inline std::string text(std::string_view key) { return WTLocaleManager::sharedInstance()->getValueForKey(key); }

// The same where it stands alone, as a card's title: texts such as "coins" are written for the middle of sentences.
inline std::string caption(std::string_view key) { return Utf8::capitalized(text(key)); }
