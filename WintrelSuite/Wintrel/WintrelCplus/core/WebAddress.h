// Which addresses may be fetched from and opened. They come from server files, so they are checked at each use.
#pragma once

#include <string_view>

namespace WebAddress {
// On the web: what may be fetched.
bool isWeb(std::string_view url);
// That or an entry of an app store: what may be opened outside the game.
bool isOpenable(std::string_view url);
// Encrypted, or not beyond this device: what may be shown inside the game, and where a password may be sent.
bool isPrivate(std::string_view url);
}
