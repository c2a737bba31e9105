#include "foundation/media/SoundFactory.h"
#include "host/KxGateBean.h"
#include "staticdata/FuncNames.h"
#include "tests/player/HubStage.h"
#include "text/PublicNotice.h"
#include "text/SysSetupPanel.h"
#include "ui/main/PublicNotice.h"
#include "ui/main/SysSetupPanel.h"

namespace text = texts::PublicNotice;

namespace {

struct NoticeAndSettings : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        frames::load("ui/rgba4444_000.plist");
        sent.clear();
    }
    void TearDown() override {
        gateSays = {};
        HubStage::TearDown();
    }
    static void type(const std::string& at, const std::string& text) {
        ASSERT_TRUE(play("tap " + at));
        director::typeText(text);
    }
};

TEST_F(NoticeAndSettings, TheSoundIsSwitchedOffAndOn) {
    auto& sounds = SoundFactory::SharedSoundFactory();
    sounds.SetSoundEnable(true);
    begin<SysSetupPanel>();
    ASSERT_TRUE(play("tap set_sound_open_1.png"));
    EXPECT_FALSE(sounds.GetSoundEnable());
    ASSERT_TRUE(play("tap set_sound_close_1.png"));
    EXPECT_TRUE(sounds.GetSoundEnable());
}

TEST_F(NoticeAndSettings, AnAccountEndsOnlyAfterPassPhraseAndQuestion) {
    gateSays.showDropAcc = 1;
    const std::string phrase = texts::SysSetupPanel::sentence();
    const struct {
        const char* pass;
        std::string phrase;
        const char* answer;
        bool ends;
    } cases[] = {{"", phrase, "", false},
                 {"1234", "", "", false},
                 {"1234", phrase + "1", "确定", false},
                 {"66770", phrase, "确定", false},
                 {"1234", phrase, "否", false},
                 {"1234", phrase, "注销", true}};
    for (const auto& c : cases) {
        const Ref<SysSetupPanel> panel = begin<SysSetupPanel>();
        ASSERT_TRUE(play("tap set_delete_1.png"));
        type("529,374", c.pass);
        type("529,298", c.phrase);
        ASSERT_TRUE(play("tap 480,205"));  // the button, not its twin in the question
        ASSERT_TRUE(play(std::string("tap ") + (*c.answer ? c.answer : "确定")));  // of the box that says why
        EXPECT_EQ(sent.size(), c.ends) << c.pass << " " << c.phrase;
        panel->removeFromParent();
    }
}

TEST_F(NoticeAndSettings, LettersAreReadOneByOne) {
    std::vector<std::string> letters;
    for (const auto* row : *StaticMgr::GetPublicNoticeVec())
        if (row->page == 3) letters.push_back(row->text.substr(0, row->text.find('\n')));
    ASSERT_GT(letters.size(), 1u);
    gateSays.showHB = 0;
    begin<PublicNotice>();
    EXPECT_FALSE(reads(text::news()));
    for (size_t i = 0; i < letters.size() + 1; ++i) {  // at the end nothing happens
        EXPECT_TRUE(reads(letters[std::min(i, letters.size() - 1)]));
        ASSERT_TRUE(play("tap 780,291"));
    }
    ASSERT_TRUE(play("tap " + text::events() + "\ntap " + text::announcements()));
    EXPECT_TRUE(reads(letters[0]));
}

}  // namespace
