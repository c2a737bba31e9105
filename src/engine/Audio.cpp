/*
 * Plays effects through SDL_mixer and opens the device at first need. Decoded files stay in a
 * cache by name until forget() or shutDown(). A played sound gets a channel and a new number as
 * its handle, and stopEffect() finds the channel by that number.
 */
#include "engine/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <map>
#include <memory>

#include "base/Log.h"
#include "engine/Files.h"

namespace audio {

namespace {

constexpr int kChannels = 32, kRate = 44100;
constexpr int kFade = 120;  // ms; what is cut off in the middle of a wave cracks

struct FreeChunk {
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};

// None is remembered, so a failed opening isn't tried or logged again with every sound.
enum class Device { Unknown, Open, None } device = Device::Unknown;
std::map<std::string, std::unique_ptr<Mix_Chunk, FreeChunk>> effects;
unsigned handles[kChannels] = {}, lastHandle = 0;

bool isOpen() {
    if (device != Device::Unknown) return device == Device::Open;
    const bool open =
        SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(kRate, AUDIO_S16SYS, 2, 1024) == 0;
    device = open ? Device::Open : Device::None;
    if (open) Mix_AllocateChannels(kChannels);
    else log(std::string("No sound device, so the game is silent: ") + SDL_GetError());
    return open;
}

Mix_Chunk* effect(const std::string& file) {
    // The empty entry is made before loading, so a missing file is searched for and logged once,
    // until forget() drops it.
    const auto [it, fresh] = effects.try_emplace(file);
    if (!fresh) return it->second.get();  // also when it is known to be missing
    const std::string path = files::fullPath(file);
    if (!path.empty()) it->second.reset(Mix_LoadWAV(path.c_str()));
    if (!it->second)
        log("No sound in " + file + (path.empty() ? ": no such file" : std::string(": ") + Mix_GetError()));
    return it->second.get();
}

}  // namespace

void preload(const std::string& file) {
    if (isOpen()) effect(file);
}

void forget(const std::string& file) { effects.erase(file); }

unsigned playEffect(const std::string& file, bool loop) {
    Mix_Chunk* chunk = isOpen() ? effect(file) : nullptr;
    // -1 picks a free channel. With all 32 busy the call fails and the sound is left out.
    const int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    Mix_Volume(channel, MIX_MAX_VOLUME);  // a channel whose last sound ended while it faded is still quiet
    // A reused channel gets a new number: if sound 9 follows sound 5 there, stopEffect(5) no
    // longer finds anything.
    return handles[channel] = ++lastHandle;
}

void stopEffect(unsigned handle) {
    // Channels not used yet hold 0, so 0 must not be searched for.
    if (!handle || device != Device::Open) return;
    const auto channel = std::find(handles, handles + kChannels, handle);
    if (channel != handles + kChannels) Mix_FadeOutChannel(int(channel - handles), kFade);
}

void stopAllEffects() {
    if (device == Device::Open) Mix_FadeOutChannel(-1, kFade);
}

void shutDown() {
    if (device != Device::Open) return;
    stopAllEffects();
    if (Mix_Playing(-1)) SDL_Delay(2 * kFade);  // heard to the end, on a slow device too
    Mix_HaltChannel(-1);
    // The chunks have to be freed before the mixer closes, not when static objects are destroyed.
    effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    device = Device::Unknown;
}

}  // namespace audio
