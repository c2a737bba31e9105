/*
 * Checks that sounds have their files, that a playing sound isn't restarted, and that the music
 * follows the view and the station. The sound factory is shared by the whole program, so the
 * fixture sets it up before each test and puts it back afterwards. Time passes only through
 * update().
 */
#include "Screen.h"
#include "foundation/media/SoundFactory.h"
#include "staticdata/FuncNames.h"

struct SoundTests : Screen {
    SoundFactory& sounds = SoundFactory::SharedSoundFactory();
    SoundFactory::View view = SoundFactory::View::Other;
    void SetUp() override {
        Screen::SetUp();
        sounds.init(Func::GetSoundFile, [this] { return view; });
    }
    void TearDown() override {
        sounds.Stop();
        sounds.SetSoundEnable(true);
        // Drops the function that captured this fixture, which is about to go.
        sounds.init(Func::GetSoundFile, {});
        Screen::TearDown();
    }
};

TEST_F(SoundTests, EachHasItsFile) {
    for (int id = 0; id < SND_COUNT; ++id) {
        if (id == SND_DEPART_OLD) continue;  // no train sounds like that any more
        EXPECT_NE(files::fullPath(Func::GetSoundFile(id)), "") << id;
    }
}

TEST_F(SoundTests, NoneStartsAnewWhileItPlays) {
    sounds.PlaySound(SND_GOLD_CHANGE);
    sounds.update(0.8f);
    EXPECT_TRUE(sounds.IsPlaying(SND_GOLD_CHANGE));
    // The sound has ended after 0.8 + 0.2 seconds. Had this call started it anew, it would still
    // be playing then.
    sounds.PlaySound(SND_GOLD_CHANGE);  // doesn't lengthen it
    sounds.update(0.2f);
    EXPECT_FALSE(sounds.IsPlaying(SND_GOLD_CHANGE));
    sounds.SetSoundEnable(false);
    sounds.PlaySound(SND_GOLD_CHANGE);
    EXPECT_FALSE(sounds.IsPlaying(SND_GOLD_CHANGE));
}

TEST_F(SoundTests, EachViewHasItsMusic) {
    const auto show = [&](SoundFactory::View next) {
        view = next;
        sounds.update(1.1f);
    };
    for (const int stationClass : {1, 2, 3}) {
        // The tunes must have consecutive ids in the order of the classes: class 1 gives
        // SND_SMALL_CITY itself, class 3 the id two further on.
        const int tune = SND_SMALL_CITY + stationClass - 1;
        show(SoundFactory::View::Running);
        EXPECT_TRUE(sounds.IsPlaying(SND_RUNNING));
        SoundFactory::OnStation(stationClass);
        EXPECT_FALSE(sounds.IsPlaying(SND_RUNNING));
        EXPECT_TRUE(sounds.IsPlaying(tune));
        show(SoundFactory::View::Other);
        EXPECT_FALSE(sounds.IsPlaying(tune));
    }
}

TEST_F(SoundTests, AStationsTuneEndsBeforeItBeginsAgain) {
    view = SoundFactory::View::Station;
    SoundFactory::OnStation(3);
    const auto playsAfter = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) sounds.update(1);
        return sounds.IsPlaying(SND_BIG_CITY);
    };
    EXPECT_TRUE(playsAfter(5));
    // Doesn't restart the tune, which ends between seconds 5 and 9 as before. After a silence it
    // is heard again by second 22.
    SoundFactory::OnStation(3);  // its next train
    EXPECT_FALSE(playsAfter(4));
    EXPECT_TRUE(playsAfter(13));
    sounds.SetSoundEnable(false);
    EXPECT_FALSE(playsAfter(3));
    SoundFactory::OnStation(3);
    sounds.SetSoundEnable(true);
    EXPECT_TRUE(playsAfter(2));
}
