#include "ui/alliance/AllianceApplicanListUI.h"

#include "panel/AllianceApplicanListUI.h"
#include "text/AllianceApplicanCellRenderer.h"
#include "text/AllianceApplicanListUI.h"

namespace text = texts::AllianceApplicanListUI;
namespace card = texts::AllianceApplicanCellRenderer;
using namespace alliance;

namespace AllianceApplicanCellRenderer {
static PlayerCard of(const CGAlliedApplicantListElement& applicant) {
    const int id = applicant.ApplicantID;
    const auto deal = [id] {
        hub().byName(id, [id](const std::string& name) {
            ui::box().YesOrNo(
                card::askAccept(name), [id] { hub().ReqAlliedApproval(id); },
                [id] { hub().ReqRefusedApplicant(id); },
                {.yes = card::accept(), .no = card::refuse(), .closeIsNo = false});
        });
    };
    return {.player = id,
            .lines = {{card::applies(), kBrown},
                      {card::loading(), kInk, true},
                      {card::starsAndLevel(applicant.StarLevel, applicant.Level)}},
            .action = {{card::decide(), deal, id != hub().info.PlayerID}},
            .headVisits = true,
            .numbered = true};
}
}  // namespace AllianceApplicanCellRenderer

void AllianceApplicanListUI::build() {
    frame(text::heading(), {.innerAt = {480, 292}});
    list_ = serverCards(*this, 298, [](int page) { hub().ReqAlliedApplicantList(page); });
    footer(*this, text::title(), text::hint());
    button(kMainButton, Look::Blue, text::refuseAll(), [] {
        const auto refuseAll = [] {
            panel::AllianceApplicanListUI::close();
            hub().SetAutoRefusedApp(true);
        };
        ui::box().Ok(text::askRefuseAll(), refuseAll);
    });
    refreshOn({Change::Alliance});
}

void AllianceApplicanListUI::refresh() {
    const auto& applicants = hub().alliance.applicants;
    list_->SetServerPage(
        cardsOf(applicants, &CGAlliedApplicantListRes::AlliedApplicantList, AllianceApplicanCellRenderer::of),
        applicants);
}
