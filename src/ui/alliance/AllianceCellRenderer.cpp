#include "ui/alliance/AllianceCellRenderer.h"

#include "player/GamePlayer.h"
#include "text/AllianceCellRenderer.h"

namespace text = texts::AllianceCellRenderer;

static PlayerCard::Action joinOrCancel(const AllianceData& row) {
    const int id = row.element.AlliedID;
    if (row.state == AllianceData::Applied) return {text::cancel(), [id] { hub().ReqCancelJoin(id); }};
    return {text::join(), [id] { hub().ReqJoinToAllied(id); }, row.state != AllianceData::CannotApply};
}

std::vector<PlayerCard> AllianceCellRenderer::cards(Joining joining) {
    std::vector<PlayerCard> cards;
    for (const AllianceData& row : hub().alliance.GetAlVec()) {
        const CGAlliedListElement& one = row.element;
        cards.push_back({.corner = std::to_string(one.WeekRank),
                         .player = one.LeaderCustomerID,
                         .lines = {{text::alliance()},
                                   {one.AlliedName, kBrown},
                                   {BigNum::toGameStr(one.Contributions)},
                                   {fmt("%d/%d", one.CurMember, one.MaxMember)}},
                         .headVisits = true});
        if (joining == Joining::Offered) cards.back().action = joinOrCancel(row);
    }
    return cards;
}
