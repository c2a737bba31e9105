#include "ui/ladder/LadderMatchMain.h"

#include "foundation/Func.h"
#include "panel/LadderAwardShowPanel.h"
#include "panel/LadderClassUpgradePanel.h"
#include "panel/LadderDetailPanel.h"
#include "text/LadderMatchMain.h"
#include "widgets/AvatarLoader.h"

namespace text = texts::LadderMatchMain;

namespace {
constexpr int kLastClassToRiseFrom = 5;
constexpr float kLightY = 221;
}  // namespace

void LadderMatchMain::build() {
    page({text::title(), text::tip(), text::hint(), text::thisWeek(), text::pointsHint(), text::points}, "");
    Board track(picture({480, 295}, "match_bg.png"));
    light_ = track.picture({}, "matchlight.png");
    head_ = track.head({}, hub().info.PlayerID, nullptr, {40, 40});

    nextCaption_ = line({570, 453}, text::nextWeekStarts(), 360, {.size = 18, .align = Align::Right});
    nextDate_ = line({575, 453}, "", 180, onLadderBlue(18));
    nextCaption_->setVisible(false);

    upgrade_ = button({713, 216}, "a_goumai", text::upgrade(), [] { panel::LadderClassUpgradePanel::open(); },
                      {.size = 18, .scale = 0.98f});
    button({713, 174}, Look::Blue, text::showAwards(), [] { panel::LadderAwardShowPanel::open(); },
           {.scale = 0.71f});
    autoSignUp_ = checkBox({446, 69}, text::autoJoin(), false, [](bool on) { hub().ReqAutoSignUp(on); });
    button({612, 69}, Look::Blue, text::details(), [] { panel::LadderDetailPanel::open(); });
    button({726, 69}, Look::Blue, text::join(), [] { hub().ReqFGSignUpLadderMatch(); });
}

void LadderMatchMain::refresh() {
    LadderPage::refresh();
    const auto* own = hub().ladder.GetPlayerLadderInfo(hub().info.PlayerID);
    const bool onTrack = own && own->MatchClass >= 1 && own->MatchClass <= std::ssize(kLadderSteps);
    const Vec2 step = kLadderSteps[onTrack ? own->MatchClass - 1 : 0];
    light_->setPosition(step.x, kLightY);
    head_->setPosition(step.x, step.y + 22);
    autoSignUp_->setIndex(hub().ladder.autoSignUpState == 1);
    if (!own) return;

    nextCaption_->setVisible(own->IsJoinNext);
    nextDate_->setVisible(own->IsJoinNext);
    nextDate_->SetString(Func::FmtDtD(Func::GetRoundDate(Func::GetStartRoundID() + Func::kRoundsPerWeek)));
    upgrade_->setEnabled(own->MatchClass <= kLastClassToRiseFrom);
}
