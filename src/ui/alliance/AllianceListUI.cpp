#include "ui/alliance/AllianceListUI.h"

#include "panel/AllianceCreatePanel.h"
#include "panel/AllianceListUI.h"
#include "panel/AllianceReawardPanel.h"
#include "text/AllianceListUI.h"
#include "ui/alliance/AllianceCellRenderer.h"

namespace text = texts::AllianceListUI;
using namespace alliance;

void AllianceListUI::build() {
    frame(text::heading(), {.innerAt = {480, 292}});
    caption(*this, {214, 447}, text::searchHint(), 105);
    search_ = field(*this, {462, 447}, 280, 10, "");
    button({693, 447.5f}, "sold", text::search(), [this] { OnClickFindAlliance(); });
    list_ = serverCards(*this, 288, [](int page) { hub().ReqAlliedList(page); });
    footer(*this, text::title(), text::hint());
    button(kMainButton + kNextButton, Look::Blue, text::showAwards(),
           [] { panel::AllianceReawardPanel::open(); });
    button(kMainButton, Look::Blue, text::create(), [] {
        panel::AllianceListUI::close();
        panel::AllianceCreatePanel::open();
    });
    refreshOn({Change::Alliance});
}

void AllianceListUI::refresh() {
    list_->SetServerPage(AllianceCellRenderer::cards(AllianceCellRenderer::Joining::Offered),
                         hub().alliance.alliances);
}

void AllianceListUI::OnClickFindAlliance() {
    const std::string name = search_->GetContentStr();
    if (name.size() < kShortestName) return ui::tell(text::searchTooShort());
    hub().ReqAlliedFind(name);
}
