#include "ui/alliance/AllianceRankingTab.h"

#include "host/Host.h"
#include "host/Settings.h"
#include "text/AllianceDetailPanel.h"
#include "ui/alliance/AllianceCellRenderer.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;

void AllianceRankingTab::build() {
    list_ = serverCards(*this, 298, [](int page) { hub().ReqAlliedList(page); });
    footer(*this, "", text::rankingHint());
    button(kMainButton, Look::Blue, text::forum(), [] { host.OpenUrl(currentSettings.forum, 0); });
    refreshOn({Change::Alliance});
}

void AllianceRankingTab::refresh() {
    list_->SetServerPage(AllianceCellRenderer::cards(AllianceCellRenderer::Joining::Hidden),
                         hub().alliance.alliances);
}
