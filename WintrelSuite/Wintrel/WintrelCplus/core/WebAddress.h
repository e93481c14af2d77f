// Which addresses may be fetched from and opened. They come from server files, so they are checked at each use.
#pragma once

#include <string_view>

namespace WebAddress {
// https, or http to this machine: where files may be downloaded from.
bool isTrusted(std::string_view url);
// A page of the web.
bool isPage(std::string_view url);
// A page or an entry of an app store: what may be opened outside the game.
bool isOpenable(std::string_view url);
}
