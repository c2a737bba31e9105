#include "ui/main/MainQuestLabel.h"

#include "panel/QuestPanel.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "text/MainQuestLabel.h"

MainQuestLabel::MainQuestLabel() {
    add(content_ = make<Node>());
    Board on(content_);
    namespace text = texts::MainQuestLabel;
    const auto openQuests = [] { panel::QuestPanel::open(); };
    on.button({205, 0}, "blue_bar_up.png", "", openQuests, {.z = 1});
    const Board::Text line{.size = 20, .color = kWhite, .stroke = 1, .z = 5};
    name_ = on.line({77, 15}, text::quest(), 240, line);
    progress_ = on.line({77, -15}, text::noProgress(), 240, line);
    on.button({38, 0}, "btn_ico_task", "", openQuests);

    get_ = on.button({354, 0}, "btn_ico_taskbar", text::take(),
                     [] {
                         const auto quests = hub().GetNormalQuestVec();
                         if (!quests.empty()) hub().ReqMissionComplete(quests.front()->MissionTypeID);
                     },
                     {.size = 20});
    get_->SetTextColor(kGold);
    fold_ = on.button({354, 0}, "btn_ico_taskbar", text::fold(), [this] { fold(!folded_); }, {.size = 20});
    for (MyButton* button : {get_, fold_}) button->SetTextPos(-2, 0);
}

void MainQuestLabel::fold(bool folded) {
    folded_ = folded;
    content_->setPosition(folded ? -327 : 0, 0);
}

void MainQuestLabel::Refresh() {
    const auto quests = hub().GetNormalQuestVec();
    setVisible(!quests.empty());
    if (quests.empty()) return;
    const CGMissionListElement& quest = *quests.front();
    const StaticQuestBean* row = StaticMgr::GetQuest(quest.MissionTypeID);
    name_->SetString(row->title);
    const BigNum whole(row->amount), done = BigNum::min(quest.Progress, whole);
    progress_->SetString(texts::MainQuestLabel::progress(BigNum::toGameStr(done), row->amount));
    get_->setVisible(done == whole);
    fold_->setVisible(done != whole);
}
