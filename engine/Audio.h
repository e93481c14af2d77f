// One music track and any number of effects. Without a device everything works in silence; so it does until the system
// has opened one, which nobody waits for.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Audio {
bool playMusic(std::string_view file, bool loop);        // false when unreadable
void stopMusic();
void pauseMusic();
void resumeMusic();
bool isMusicPlaying();
// A thread decodes these effects, so that their first play holds nothing up.
void prepare(const std::vector<std::string>& files);
void waitForPrepared(double seconds);                    // until all is ready and the device open, but no longer
int playEffect(std::string_view file, bool loop = false);   // an id, or -1 when unreadable
void stopEffect(int id);                                 // it fades so fast that one hears no fading, and no click
void stopAllEffects(double seconds = 0);                 // fading for so long
void resumeAllEffects();
void setMusicVolume(float volume);                       // 0 .. 1, read back unchanged
float getMusicVolume();
void setEffectsVolume(float volume);
float getEffectsVolume();
void end();
}
