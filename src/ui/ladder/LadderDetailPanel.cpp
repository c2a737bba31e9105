#include "ui/ladder/LadderDetailPanel.h"

#include "foundation/Func.h"
#include "panel/LadderMatchCurRoundPanel.h"
#include "panel/LadderMatchMain.h"
#include "panel/LadderMatchPanel.h"
#include "panel/LadderRulePanel.h"
#include "text/LadderDetailPanel.h"

namespace text = texts::LadderDetailPanel;

void LadderDetailPanel::build() {
    ground({480, 320}, "set_up_bg.png");
    picture({420, 448}, "train_icon.png");
    title({518, 448}, text::title(), 30);
    button({656, 443}, Look::Close, "", [this] { close(); });
    button({375, 312}, Look::Fang2, text::rules(), [this] {
        close();
        panel::LadderRulePanel::open();
    });
    button({480, 312}, Look::Fang2, text::schedule(), [this] { goTo(panel::LadderMatchPanel::open); });
    today_ = button({585, 312}, Look::Fang2, text::opponent(), [this] {
        const bool dayOfRest = Func::GetCurLadderMatchRoundID() % Func::kRoundsPerWeek == 0;
        dayOfRest ? today_->setEnabled(false) : goTo([] {
            hub().ReqFGUserLadderMatchInfo(hub().info.PlayerID);
            panel::LadderMatchCurRoundPanel::open();
        });
    });
}

void LadderDetailPanel::goTo(void (*open)()) {
    const auto* own = hub().ladder.GetPlayerLadderInfo(hub().info.PlayerID);
    if (!own) return;
    if (!own->IsJoin) return ui::tell(text::notJoined());
    close();
    panel::LadderMatchMain::close();
    open();
}
