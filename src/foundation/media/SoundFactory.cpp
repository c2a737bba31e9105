#include "foundation/media/SoundFactory.h"

#include <initializer_list>
#include <limits>

#include "engine/Audio.h"

namespace {

// Seconds after a start in which the sound does not start again.
constexpr double kLeastGap[SND_COUNT] = {8.9, 7.7, 7.7, 0.2, 0.4, 0.1, 0.1, 0.4, 0.4, 0.2,
                                         0.1, 0.3, 0.9, 0.2, 2,   6.9, 1.6, 4.7, 0.3, 0.1,
                                         1.4, 0,   8.3, 5.2, 0.2, 0.4, 0.7, 1.9};

bool isMusic(int id) { return id == SND_RUNNING || id <= SND_BIG_CITY; }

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
    if (isMusic(id)) audio::playMusic(name, loop);
    else played_[id].handle = audio::playEffect(name, loop);
}

void SoundFactory::PlayMixSound(int id) {
    if (enabled_ && file_) audio::playEffect(file_(id));
}

void SoundFactory::StopSound(int id) {
    if (!IsPlaying(id)) return;
    if (isMusic(id)) audio::stopMusic();
    else audio::stopEffect(played_[id].handle);
    played_[id] = {};
}

void SoundFactory::Stop() {
    audio::stopAllEffects();
    audio::stopMusic();
    played_ = {};
}

void SoundFactory::SetSoundEnable(bool on) {
    enabled_ = on;
    if (!on) Stop();
}

void SoundFactory::OnStation(int stationClass) {
    auto& self = SharedSoundFactory();
    for (int id : {SND_SAME_CITY, SND_MIDDLE_CITY, SND_BIG_CITY, SND_RUNNING, SND_DEPART_NEW})
        self.StopSound(id);
    self.stationClass_ = stationClass;
    if (stationClass >= 1 && stationClass <= 3) self.PlaySound(SND_SMALL_CITY + stationClass - 1);
}

void SoundFactory::OnRunning() {
    auto& self = SharedSoundFactory();
    for (int id : {SND_SAME_CITY, SND_MIDDLE_CITY, SND_BIG_CITY}) self.StopSound(id);
    if (!self.IsPlaying(SND_DEPART_NEW) && !self.IsPlaying(SND_RUNNING)) self.PlaySound(SND_RUNNING, true);
}

void SoundFactory::update(float seconds) {
    clock_ += seconds;
    const View view = view_ ? view_() : View::None;
    if (view == View::None) return;
    if (clock_ > nextAmbience_) {
        nextAmbience_ = clock_ + 15;
        if (view == View::Station) OnStation(stationClass_);
    }
    if (clock_ <= nextCheck_) return;
    nextCheck_ = clock_ + 1;
    if (view == View::Running) OnRunning();
    else if (view == View::Map)
        for (int id : {SND_SAME_CITY, SND_MIDDLE_CITY, SND_BIG_CITY, SND_RUNNING, SND_DEPART_NEW})
            StopSound(id);
}
