#include "engine/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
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

enum class Device { Unknown, Open, None } device = Device::Unknown;
std::map<std::pair<std::string, float>, std::unique_ptr<Mix_Chunk, FreeChunk>> effects;  // by file and pitch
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

/// Played at the device's speed, the result sounds higher or lower.
void changePitch(Mix_Chunk& chunk, float pitch) {
    SDL_AudioCVT cvt;
    if (SDL_BuildAudioCVT(&cvt, AUDIO_S16SYS, 2, int(kRate * pitch), AUDIO_S16SYS, 2, kRate) <= 0) return;
    cvt.len = int(chunk.alen);
    cvt.buf = static_cast<Uint8*>(SDL_malloc(size_t(cvt.len) * size_t(cvt.len_mult)));
    std::copy_n(chunk.abuf, chunk.alen, cvt.buf);
    SDL_ConvertAudio(&cvt);
    SDL_free(chunk.abuf);
    chunk.abuf = cvt.buf;
    chunk.alen = Uint32(cvt.len_cvt);
}

Mix_Chunk* effect(const std::string& file, float pitch) {
    const auto [it, fresh] = effects.try_emplace({file, pitch});
    if (!fresh) return it->second.get();  // also when it is known to be missing
    const std::string path = files::fullPath(file);
    if (!path.empty()) it->second.reset(Mix_LoadWAV(path.c_str()));
    if (!it->second)
        log("No sound in " + file + (path.empty() ? ": no such file" : std::string(": ") + Mix_GetError()));
    else if (pitch != 1 && pitch > 0) changePitch(*it->second, pitch);
    return it->second.get();
}

}  // namespace

void preload(const std::string& file) {
    if (isOpen()) effect(file, 1);
}

void forget(const std::string& file) {
    std::erase_if(effects, [&](const auto& effect) { return effect.first.first == file; });
}

unsigned playEffect(const std::string& file, bool loop, float pitch, float pan, float gain) {
    Mix_Chunk* chunk = isOpen() ? effect(file, pitch) : nullptr;
    const int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    const auto side = [](float share) { return Uint8(std::lround(255 * std::clamp(share, 0.f, 1.f))); };
    Mix_SetPanning(channel, side(1 - pan), side(1 + pan));
    Mix_Volume(channel, int(std::clamp(gain, 0.f, 1.f) * MIX_MAX_VOLUME));
    return handles[channel] = ++lastHandle;
}

void stopEffect(unsigned handle) {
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
    effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    device = Device::Unknown;
}

}  // namespace audio
