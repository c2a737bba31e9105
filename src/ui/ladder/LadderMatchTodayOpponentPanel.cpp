#include "ui/ladder/LadderMatchTodayOpponentPanel.h"

#include "foundation/Func.h"
#include "text/LadderMatchTodayOpponentPanel.h"
#include "widgets/AvatarLoader.h"

namespace text = texts::LadderMatchTodayOpponentPanel;

namespace {

constexpr int kGamesForRate = 10;
constexpr int kStrong = 500, kDangerous = 600;  // wins in a thousand games
enum Weekday { kSunday = 0, kMonday = 1, kSaturday = 6 };

/// Only wins from now on can keep the player's class.
bool mustWinToStay(int weekday, int score) {
    return (weekday == kSaturday && score <= 2) || (weekday == kSunday && score >= 3 && score <= 5) ||
           (weekday == kMonday && score >= 6 && score <= 8);
}
bool winToRise(int score) { return score >= 9 && score <= 11; }

}  // namespace

void LadderMatchTodayOpponentPanel::build() {
    frame(text::title());
    picture({480, 308}, "gongsibaobiao_background.png");
    picture({329, 302}, "image_frame.png", {.z = 12});
    const auto hidden = [this](Vec2 at, const char* name, float scale) {
        Node* made = picture(at, name, {.z = 25, .scale = scale});
        made->setVisible(false);
        return made;
    };
    stayBanner_ = hidden({480, 462}, "tiantisai_baoji.png", 1);
    riseBanner_ = hidden({480, 462}, "tiantisai_juezhan.png", 1);
    strong_ = hidden({385, 215}, "tiantisai_qiangjin.png", 1.5f);
    dangerous_ = hidden({385, 215}, "tiantisai_weixian.png", 1.5f);

    const auto row = [this](float y, const std::string& caption, const std::string& value) {
        line({520, y}, caption, 84, {.size = 26, .font = FN_HAIBAO});
        return line({604, y}, value, 140, {.size = 26});
    };
    name_ = row(395, text::opponent(), text::loading());
    wins_ = row(345, text::wins(), "0000");
    losses_ = row(305, text::losses(), "0000");
    draws_ = row(265, text::draws(), "0000");
    rate_ = line({520, 210}, text::rateLoading(), 220, {.size = 32, .font = FN_HAIBAO});
    refreshOn({Change::Ladder});
}

void LadderMatchTodayOpponentPanel::refresh() {
    const LadderData& ladder = hub().ladder;
    const LadderLog* today = ladder.today();
    if (!today || !ladder.GetPlayerLadderInfo(hub().info.PlayerID)) return;
    const int opponent = today->opp.CheckUserID;
    const auto* other = ladder.GetPlayerLadderInfo(opponent);
    if (!other) return;

    wins_->SetString(fmt("%04d", other->WinCount));
    losses_->SetString(fmt("%04d", other->LoseCount));
    draws_->SetString(fmt("%04d", other->DrawCount));
    const int games = other->WinCount + other->LoseCount + other->DrawCount;
    const int rate = games < kGamesForRate ? 0 : other->WinCount * 1000 / games;
    rate_->SetString(games < kGamesForRate ? text::noRate() : text::rate(rate / 10.0));
    strong_->setVisible(rate > kStrong && rate <= kDangerous);
    dangerous_->setVisible(rate > kDangerous);

    const int score = hub().GetLadderScore();
    stayBanner_->setVisible(mustWinToStay(Func::GetDaysOfWeek(Func::GetServerTm()), score));
    riseBanner_->setVisible(winToRise(score));
    if (std::exchange(shown_, opponent) == opponent) return;
    if (head_) head_->removeFromParent();
    name_->SetString(text::loading());
    head_ = head({329, 302}, opponent, name_, {220, 220});
}
