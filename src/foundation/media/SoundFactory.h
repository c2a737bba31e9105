// The game's one sound player: music of stations and trains, effects by id, none started anew
// before its last play has ended.
#pragma once

#include <array>
#include <functional>
#include <string>

enum SoundId : int {
    SND_SMALL_CITY,
    SND_MIDDLE_CITY,
    SND_BIG_CITY,
    SND_ABOARD,
    SND_TAKE_OFF,
    SND_BTN_CLICK,
    SND_MOUSE_OVER,
    SND_PAGE_CHANGE,
    SND_PAGE_POP,
    SND_PAGE_FLY,
    SND_PAGE_CLOSE,
    SND_ERROR,
    SND_GOLD_CHANGE,
    SND_TOKEN_CHANGE,
    SND_LEVEL_UP,
    SND_ARRIVE,
    SND_BUY_STATION,
    SND_STATION_UPGRADE,
    SND_AD,
    SND_MESSAGEBOX,
    SND_SAME_CITY,
    SND_DEPART_OLD,
    SND_DEPART_NEW,
    SND_RUNNING,
    SND_TAB_SELECT,
    SND_TOKEN_CLICK,
    SND_GOLD_CLICK,
    SND_VICTORY,
    SND_COUNT
};

class SoundFactory {
 public:
    /// Which view is on the screen; decides what ambience goes on.
    enum class View { Station, Running, Other };

    static SoundFactory& SharedSoundFactory();
    /// `file` gives a sound's file for its id, empty when there is none.
    void init(std::function<std::string(int)> file, std::function<View()> view);

    void PlaySound(int id, bool loop = false);
    void PlayMixSound(int id);  // an effect at once, over whatever plays
    void StopSound(int id);
    bool IsPlaying(int id) const;
    void Stop();
    void SetSoundEnable(bool on);
    bool GetSoundEnable() const { return enabled_; }
    void update(float seconds);

    static void OnBtnClick() { play(SND_BTN_CLICK); }
    static void OnBtnOver() { play(SND_MOUSE_OVER); }
    static void OnClose() { play(SND_PAGE_CLOSE); }
    static void OnPageClose() { play(SND_PAGE_CLOSE); }
    static void OnPageFly() { play(SND_PAGE_FLY); }
    static void OnPop() { play(SND_PAGE_POP); }
    static void OnTab() { play(SND_TAB_SELECT); }
    static void OnMessageBox() { play(SND_MESSAGEBOX); }
    static void OnDepart() { play(SND_DEPART_NEW); }
    static void OnSameCity() { play(SND_SAME_CITY); }
    static void OnStation(int stationClass);
    static void OnRunning();

 private:
    static void play(int id) { SharedSoundFactory().PlaySound(id); }
    void stopAmbience(int except = -1);
    struct Played {
        double nextFree = 0;  // plays until the clock reaches it
        unsigned handle = 0;
    };
    std::array<Played, SND_COUNT> played_;
    std::function<std::string(int)> file_;
    std::function<View()> view_;
    bool enabled_ = true;
    int stationClass_ = 0;
    double clock_ = 0, nextTune_ = 0, nextCheck_ = 1;
};
