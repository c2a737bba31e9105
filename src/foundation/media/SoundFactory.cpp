#include "foundation/media/SoundFactory.h"

#include <initializer_list>
#include <limits>

#include "engine/Audio.h"

namespace {

// Seconds after a start in which the sound does not start again.
constexpr double kLeastGap[SND_COUNT] = {8.9, 7.7, 7.7, 0.2, 0.4, 0.1, 0.1, 0.4, 0.4, 0.2,
                                         0.1, 0.3, 0.9, 0.2, 2,   6.9, 1.6, 4.7, 0.3, 0.1,
                                         1.4, 0,   8.3, 5.2, 0.2, 0.4, 0.7, 1.9};

}  // namespace

SoundFactory& SoundFactory::SharedSoundFactory() {
    static SoundFactory factory;
    return factory;
}

void SoundFactory::init(std::function<std::string(int)> file, std::function<View()> view) {
    file_ = std::move(file);
    view_ = std::move(view);
    for (int id = 0; id < SND_COUNT; ++id)
        if (id != SND_DEPART_OLD)
            if (const auto name = file_(id); !name.empty()) audio::preload(name);
}

bool SoundFactory::IsPlaying(int id) const {
    return id >= 0 && id < SND_COUNT && clock_ < played_[id].nextFree;
}

void SoundFactory::PlaySound(int id, bool loop) {
    if (!enabled_ || !file_ || id < 0 || id >= SND_COUNT || IsPlaying(id)) return;
    const auto name = file_(id);
    if (name.empty()) return;
    played_[id].nextFree = loop ? std::numeric_limits<double>::max() : clock_ + kLeastGap[id];
    played_[id].handle = audio::playEffect(name, loop);
}

void SoundFactory::PlayMixSound(int id) {
    if (enabled_ && file_) audio::playEffect(file_(id));
}

void SoundFactory::StopSound(int id) {
    if (id < 0 || id >= SND_COUNT) return;
    audio::stopEffect(played_[id].handle);
    played_[id] = {};
}

void SoundFactory::Stop() {
    audio::stopAllEffects();
    played_ = {};
    nextTune_ = clock_;  // so it is back as soon as it may play again
}

void SoundFactory::SetSoundEnable(bool on) {
    enabled_ = on;
    if (!on) Stop();
}

void SoundFactory::stopAmbience(int except) {
    for (int id : {SND_SMALL_CITY, SND_MIDDLE_CITY, SND_BIG_CITY, SND_RUNNING, SND_DEPART_NEW})
        if (id != except || !IsPlaying(id)) StopSound(id);
}

void SoundFactory::OnStation(int stationClass) {
    auto& self = SharedSoundFactory();
    const int tune = stationClass >= 1 && stationClass <= 3 ? SND_SMALL_CITY + stationClass - 1 : -1;
    self.stationClass_ = stationClass;
    if (self.enabled_) self.nextTune_ = self.clock_ + 15;
    self.stopAmbience(tune);  // leafing through a station's trains doesn't begin it anew
    self.PlaySound(tune);
}

void SoundFactory::OnRunning() {
    auto& self = SharedSoundFactory();
    for (int id : {SND_SMALL_CITY, SND_MIDDLE_CITY, SND_BIG_CITY}) self.StopSound(id);
    if (!self.IsPlaying(SND_DEPART_NEW) && !self.IsPlaying(SND_RUNNING)) self.PlaySound(SND_RUNNING, true);
}

void SoundFactory::update(float seconds) {
    clock_ += seconds;
    if (clock_ <= nextCheck_) return;
    nextCheck_ = clock_ + 1;
    const View view = view_ ? view_() : View::Other;
    if (view == View::Running) OnRunning();
    else if (view == View::Other) stopAmbience();
    else if (clock_ > nextTune_) OnStation(stationClass_);
}
