// Plays sound files, each decoded once. Without a sound device, or a file, there is silence.
#pragma once

#include <string>

namespace audio {
void preload(const std::string& file);
void forget(const std::string& file);  // it was replaced
/// A handle to stop it by; 0 when nothing plays.
unsigned playEffect(const std::string& file, bool loop = false);
void stopEffect(unsigned handle);
void stopAllEffects();
void shutDown();
}  // namespace audio
