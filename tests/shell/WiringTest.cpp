// What only works when the rooms are tied together rightly.
#include "foundation/media/SoundFactory.h"
#include "panel/AwardTipsListUI.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/MyInput.h"
#include "widgets/Ui.h"

namespace {

// Brings the game to a point where the tests can use the hub at once. The second wait matters
// because the first test takes the first train of the list, which would be empty right after the
// tap.
struct WiringTest : PlayedShell {
    void SetUp() override {
        PlayedShell::SetUp();
        makeItEasy();
        start();
        ASSERT_TRUE(play("until lan1.png\ntap lan1.png"));
        ASSERT_TRUE(until([] { return hasHub() && !hub().railway.trains().empty() && reads("北京"); }));
    }
};

TEST_F(WiringTest, TheMusicFollowsTheView) {
    SoundFactory& sounds = SoundFactory::SharedSoundFactory();
    const auto runs = [&] { return sounds.IsPlaying(SND_RUNNING); };
    views().showRunning((*hub().railway.trains().begin()).id());
    sounds.Stop();  // as a move to the background does
    // Nothing after Stop asks for the music, so the shell itself has to bring it back while the
    // train view is open.
    EXPECT_TRUE(until(runs, 2000));
    views().showMap();
    EXPECT_TRUE(until([&] { return !runs(); }, 2000));
}

TEST_F(WiringTest, AQuestionGoesWithTheDialogThatAsksItAndNewsStay) {
    world->gameLine.push(CGAwardGettedNotice{
        .AwardGettedList = {{.BagId = BagType_Token, .GetNumber = 5, .Source = AWARD_SOURCE_SYSTEM_SEND}}});
    ASSERT_TRUE(until(panel::AwardTipsListUI::isShown, 1000));
    ui::tell("news");
    ui::ask("question", {});
    world->gameLine.push(hub().info);
    // The question's going is awaited first, because the checks below prove nothing until the
    // pushed info has been handled.
    EXPECT_TRUE(until([] { return !reads("question"); }, 1000));
    EXPECT_TRUE(reads("news"));
    EXPECT_TRUE(panel::AwardTipsListUI::isShown());
    panel::AwardTipsListUI::close();
    EXPECT_FALSE(panel::AwardTipsListUI::isShown());
}

TEST_F(WiringTest, AnInputStandsAboveThePlatformsKeyboard) {
    auto* input = make<MyInput>(MyInput::Spec{});
    input->setPosition(400, 60);
    director::scene()->add(input, 1000);
    auto* field = static_cast<TextField*>(input->children().back().get());
    const float rest = field->position().y;
    int changes = 0;
    input->setChangeListener([&] { ++changes; });

    field->attach();
    hostAnswers.KeyboardWillShow(static_cast<int>(director::windowSize().h / 2));
    director::frame();
    // The field's shift, y - rest, is applied to the input's own origin to find where the input
    // now stands: half the screen up, level with the keyboard's top, give or take 8.
    EXPECT_NEAR(input->localToWorld({0, field->position().y - rest}).y, SCR_H2, 8);
    hostAnswers.KeyboardWillHide();
    director::frame();
    EXPECT_EQ(field->position().y, rest);

    input->Reset();
    EXPECT_FALSE(input->IsActive());
    // Neither the keyboard's coming and going nor Reset counts as a change of the text.
    EXPECT_EQ(changes, 0);
}

}  // namespace
