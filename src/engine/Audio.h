// One music channel and short effects. Without a sound device, or a file, there is silence.
#pragma once

#include <string>

namespace audio {
void preload(const std::string& file);
void playMusic(const std::string& file, bool loop);  // replaces what plays
void stopMusic(bool release = false);
/// A handle to stop it by; 0 when nothing plays.
unsigned playEffect(const std::string& file, bool loop = false, float pitch = 1, float pan = 0,
                    float gain = 1);
void stopEffect(unsigned handle);
void stopAllEffects();
void shutDown();
}  // namespace audio
