// Reads the game's assets: absolute paths as they are, others through the search paths, then the asset root.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Files {
void setAssetRoot(std::string_view folder);
const std::string& assetRoot();
void setSearchPaths(const std::vector<std::string>& folders);       // below the asset root
void addSearchPath(std::string_view folder);
std::string fullPath(std::string_view name);                        // "" when missing
bool exists(std::string_view name);
// A file that another one names: beside that one when it is there, else on the search paths.
std::string beside(std::string_view file, std::string_view name);
// Some assets are copied to the game's folder when they are first asked for. This is the name of the asset that such a
// copy is made of; of any other file it is the file itself.
std::string assetOf(std::string_view file);
// An empty file is an empty text, a missing one nothing.
std::optional<std::string> read(std::string_view name);
// Replaces the whole file or leaves the former one as it was; false, with a log line, when that failed. The former one is kept
// under the name `before`, if there is one: for a moment it stands there alone.
bool write(const std::string& path, std::string_view bytes, const std::string& before = "");
// Where settings and the like may be written; ends in "/".
void setWritablePath(std::string_view folder);
const std::string& writablePath();
bool hasWritablePath();                                             // any thread may ask, also before it is set
}
