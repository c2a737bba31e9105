#include "ui/alliance/AllianceMemberListUI.h"

#include "foundation/Func.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceMemberCellRenderer.h"

namespace text = texts::AllianceMemberCellRenderer;
using namespace alliance;

namespace AllianceMemberCellRenderer {
static PlayerCard of(const CGAlliedMemberListElement& member) {
    const int id = member.PlayerID;
    const auto remove = [id] {
        hub().byName(id, [id](const std::string& name) {
            ui::ask(text::askRemove(name), [id] { hub().ReqAlliedRemoveMember(id); });
        });
    };
    return {.player = id,
            .lines = {{text::level(member.Level)},
                      {BigNum::toGameStr(member.Contributions), kBrown},
                      {Func::FmtDtDm3(static_cast<int64_t>(member.LoginDt))},
                      {text::loading(), kInk, true}},
            .action = {{text::remove(), remove, hub().alliance.mayRemove(hub().info.PlayerID, id)}},
            .headVisits = true,
            .numbered = true};
}
}  // namespace AllianceMemberCellRenderer

void AllianceMemberListUI::build() {
    list_ = serverCards(*this, 298, [](int page) { hub().ReqAlliiedMemberList(page); });
    footer(*this, "", texts::AllianceDetailPanel::membersHint());
    refreshOn({Change::Alliance});
}

void AllianceMemberListUI::refresh() {
    const auto& members = hub().alliance.members;
    list_->SetServerPage(cardsOf(members, &CGAlliedMemberListRes::MemberList, AllianceMemberCellRenderer::of),
                         members);
}
