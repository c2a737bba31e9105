#include "ui/alliance/AllianceCreatePanel.h"

#include "foundation/Errors.h"
#include "text/AllianceCreatePanel.h"

namespace text = texts::AllianceCreatePanel;
using namespace alliance;

void AllianceCreatePanel::build() {
    frame(text::heading());
    caption(*this, {220, 447}, text::name(), 120);
    name_ = field(*this, {460, 447}, 228, 10, text::nameHint());
    caption(*this, {220, 385}, text::capacity());
    sizes_.build(*this, {480, 316},
                 {text::size10(), text::size20(), text::size30(), text::size40(), text::size50(),
                  text::size60(), text::size70(), text::size80(), text::size90(), text::size100()},
                 [this](int members) {
                     members_ = members;
                     refresh();
                 });
    caption(*this, {220, 243}, text::intro());
    desc_ = field(*this, {480, 208}, 520, 30, text::introHint());
    caption(*this, {220, 162}, text::price(), 100);
    price_ = line({325, 162}, "", 150, {.size = 22, .color = kBrown, .font = FN_HAIBAO});
    caption(*this, {500, 162}, text::upkeep(), 80);
    upkeep_ = line({585, 162}, "", 150, {.size = 22, .color = kBrown, .font = FN_HAIBAO});
    footer(*this, text::title(), text::hint());
    button(kMainButton, Look::Blue, text::create(), [this] { OnClickCreate(); });
}

void AllianceCreatePanel::refresh() {
    price_->SetString(text::priceTokens(AllianceMgr::GetCreateFeeByMembers(members_)));
    upkeep_->SetString(text::upkeepTokens(AllianceMgr::GetManageFeeByMembers(members_)));
}

void AllianceCreatePanel::OnClickCreate() {
    const std::string name = name_->GetContentStr();
    if (name.size() < kShortestName) return hub().ShowError(Error::alliance_name);
    ui::ask(text::askCreate(members_, AllianceMgr::GetCreateFeeByMembers(members_),
                            AllianceMgr::GetManageFeeByMembers(members_)),
            [name, desc = desc_->GetContentStr(), members = members_] {
                hub().ReqCreateAlliance(name, desc, members);
            });
}
