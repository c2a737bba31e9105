#include "ui/events/FightGroupRoundCellRenderer.h"

#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "text/FightGroupRoundCellRenderer.h"
#include "ui/events/FightGroupParts.h"

namespace text = texts::FightGroupRoundCellRenderer;

namespace {

constexpr size_t kMembers = 3;
constexpr struct {
    Phrase<> word;
    Color color;
} kResults[] = {{text::drawn, {170, 170, 170}}, {text::won, kLightGreen}, {text::lost, kLightRed}};

}  // namespace

void FightGroupRoundCellRenderer::show(int, const CGFightGroupOppRes* round) {
    if (!round) return;
    const FightGroupMgr& mine = hub().fightGroup;
    picture({}, "pic/paiweisai_saikuangbg.png", {.z = 0});
    const int64_t begin = fightGroups::getFightGroupTm(mine.season, round->Round);
    line({-275, -200}, text::round(round->Round + 1), 240, {.size = 18});
    line({-275, -222}, text::time(Func::FmtDDm(begin, "%m月%d日 %H:%M")), 240, {.size = 18});
    if (round->Result >= 0 && round->Result < std::ssize(kResults)) {
        const auto& result = kResults[round->Result];
        label({0, 70}, result.word(), {.size = 30, .color = result.color, .stroke = 2, .font = FN_HAIBAO});
    }

    showSide(-250, mine.info ? mine.info->Fname : "", round->Score, round->Num, round->MyList);
    if (round->OppFid > 0) showSide(52, round->OppFname, round->ScoreOpp, round->NumOpp, round->OppList);
    else picture({150, 40}, round->OppFid == 0 ? "disband.png" : "null.png", {.z = 50});
}

void FightGroupRoundCellRenderer::showSide(float left, const std::string& name, int score,
                                           const BigNum& total,
                                           const std::vector<CGFightGroupMemberElement>& members) {
    const Text ink{.size = 18, .color = kInk};
    fightGroups::level(*this, {left, 146}, score, 18, 76);
    line({left + 82, 146}, name, 116, ink);
    for (size_t i = 0; i < std::min(members.size(), kMembers); ++i) {
        const float y = 88 - 76 * static_cast<float>(i);
        const int id = members[i].PlayerID;
        auto* who = line({left + 66, y + 15}, std::to_string(id), 132, ink);
        if (id > 0) head({left + 30, y}, id, who);
        line({left + 66, y - 15}, text::result(BigNum::toGameStr(members[i].Num)), 132, ink);
    }
    line({left, -122}, text::teamScore(score), 198, ink);
    line({left, -150}, text::total(BigNum::toGameStr(total)), 198, ink);
}
