// Textures by file; each file is read once.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class Texture;

namespace TextureCache {
Texture* add(std::string_view file);                         // null, with a log line, when unreadable
Texture* get(std::string_view key);
// A thread decodes these files, in this order, and `add` takes what is ready. Who needs them again asks again: the list of
// the session leaves them out.
void prepare(const std::vector<std::string>& files);
// The same for what the last session used. The cache keeps a list of it in the game's folder; a new player has the one
// among the assets.
void prepareLastSession();
void packPrepared();                                         // the first screen stands: the rest waits for long, in less memory
void noteSession();
void waitForPrepared(double seconds);                        // until all is ready, but no longer
void endPreparing();
void removeUnused();                                         // and gives their memory back
void reloadAll();                                            // after the GL context was lost
void clear();
}
