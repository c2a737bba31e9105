#include "ui/ladder/LadderPage.h"

#include "foundation/Func.h"
#include "ui/ranking/Footer.h"
#include "widgets/AvatarLoader.h"

Node* ladderHead(Board& board, Vec2 at, int player, int round, MyLabelTTF* name) {
    if (player >= 0) return board.head(at, player, name);
    auto* robot = board.put(make<AvatarLoader>(), at, 10);
    robot->SetAliasLabel(name);
    robot->LoadRobotLadderHead(round, hub().info.PlayerID);
    return robot;
}

Board::Text onLadderBlue(float size) {
    return {.size = size, .color = kGold, .stroke = 2, .font = FN_HAIBAO};
}

void LadderPage::page(const Words& words, const std::string& inner) {
    frame(words.title, {.inner = inner});
    footer(*this, words.tip, words.hint);
    const float top = inner.empty() ? 480 : 468, bottom = inner.empty() ? 130 : 141;
    line({395, top}, words.thisWeek, 160, {.align = Align::Right, .font = FN_HAIBAO});
    dates_ = line({405, top}, "", 340, inner.empty() ? onLadderBlue(20) : Text{.color = kBrown});
    score_ = line({215, bottom}, "", 240, {.size = 22, .font = FN_HAIBAO});
    line({745, bottom}, words.besideScore, 260, {.size = 22, .align = Align::Right, .font = FN_HAIBAO});
    scoreText_ = words.score;
    refreshOn({Change::Ladder});
}

void LadderPage::refresh() {
    dates_->SetString(Func::GetStartRoundDate() + "——" + Func::GetEndRoundDate());
    score_->SetString(scoreText_(hub().GetLadderScore()));
}
