#include "ui/alliance/AllianceManageTab.h"

#include "foundation/Func.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceMgrPanel.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;

/// Other officers may change it at any time.
static int sizeNow() { return hub().alliance.ain ? hub().alliance.ain->MaxMember : 0; }

void AllianceManageTab::build() {
    caption(*this, {222, 437}, text::recruiting());
    recruiting_ = radio({{{240, 401}, text::open()}, {{345, 401}, text::closed()}}, [this](int status) {
        hub().ReqAlliedUpdateRecruitStatusReq(status);
        redraw();  // back, if it couldn't even be asked
    });
    caption(*this, {496, 437}, text::applications());
    applicants_ = line({496, 401}, text::noApplicants(), 130, {.size = 18});
    deal_ = button({700, 412}, Look::Blue, text::decide(), OnClickDealApply);

    caption(*this, {222, 360}, text::paidUntil());
    paidUntil_ = line({222, 331}, text::paidUntilLoading(), 210, {.size = 18});
    overdue_ = line({445, 331}, text::overdue(), 190, {.size = 18, .color = kRed});
    pay_ = button({700, 346}, Look::Blue, text::pay(), [] {
        ui::askPrice([] { return text::askPayUpkeep(AllianceMgr::GetManageFeeByMembers(sizeNow())); },
                     [] { hub().ReqAlliedPayMgrFee(1); });
    });

    const Text amount{.size = 18, .color = kBrown};
    caption(*this, {222, 295}, text::expandCapacity());
    line({222, 266}, text::expandPrice(), 80, {.size = 18});
    price_ = line({298, 266}, text::zero(), 120, amount);
    line({440, 266}, text::upkeep(), 80, {.size = 18});
    upkeep_ = line({516, 266}, text::zero(), 120, amount);
    improve_ = button({700, 280}, Look::Blue, text::expand(), [this] { OnClickImprove(); });
    sizes_.build(*this, {480, 194},
                 {text::size10(), text::size20(), text::size30(), text::size40(), text::size50(),
                  text::size60(), text::size70(), text::size80(), text::size90(), text::size100()},
                 [this](int members) {
                     target_ = members;
                     refresh();
                 });

    footer(*this, "", text::manageHint());
    guestCaption_ = line({502, 96}, text::invitePlayer(), 156, {.size = 16});
    guest_ = field(*this, {580, 66}, 156, 15, text::playerIdHint());
    invite_ = button(kMainButton, Look::Blue, text::invite(), [this] { OnClickSendInvited(); });
    refreshOn({Change::Alliance});
}

void AllianceManageTab::opened() {
    guest_->Reset();
    target_ = 0;
    refresh();
}

void AllianceManageTab::refresh() {
    const CGAlliedInfoNotice info = hub().alliance.ain.value_or(CGAlliedInfoNotice{});
    const AllianceRole role = hub().alliance.roleOf(hub().info.PlayerID);
    const bool officer = role != AllianceRole::Member, leader = role == AllianceRole::Leader;
    guestCaption_->setVisible(officer);
    guest_->setVisible(officer);
    invite_->setEnabled(officer);
    deal_->setEnabled(officer && info.ApplicantNum > 0);
    pay_->setEnabled(leader);
    recruiting_->setEnabled(leader);
    const auto* asked = hub().pending<CGAlliedUpdateRecruitStatusReq>();
    recruiting_->show((asked ? asked->RecruitStatus : info.RecruitStatus) != 0);
    applicants_->SetString(text::people(info.ApplicantNum));
    const auto paidUntil = static_cast<int64_t>(info.MgrExpired);
    paidUntil_->SetString(info.AlliedID ? Func::FmtDtDm(paidUntil) : text::paidUntilLoading());
    overdue_->setVisible(info.AlliedID && paidUntil < hub().GetSvrTm());
    showSizes(info, officer);
}

void AllianceManageTab::showSizes(const CGAlliedInfoNotice& info, bool officer) {
    const bool largest = info.MaxMember >= SizeChoice::kMost;
    if (limit_ != info.MaxMember || !target_) target_ = info.MaxMember + SizeChoice::kStep;
    limit_ = info.MaxMember;
    sizes_.show(target_);
    sizes_.enableAbove(officer ? limit_ : SizeChoice::kMost);
    improve_->setEnabled(officer && !largest);
    price_->SetString(largest ? text::atLimit()
                              : text::tokens(hub().alliance.GetImproveFeeByMembers(target_)));
    upkeep_->SetString(
        text::tokens(AllianceMgr::GetManageFeeByMembers(std::min(target_, SizeChoice::kMost))));
}

void AllianceManageTab::OnClickDealApply() {
    const auto deal = [] {
        hub().SetAutoRefusedApp(false);
        hub().ReqAlliedApplicantList(1);
    };
    const AllianceMgr& own = hub().alliance;
    if (own.autoRefusedApp && own.ain) ui::ask(text::askStopRefusing(own.ain->ApplicantNum), deal);
    else deal();
}

void AllianceManageTab::OnClickSendInvited() {
    const int id = typedId(guest_->GetContentStr());
    if (id < 1) return ui::tell(texts::AllianceMgrPanel::badPlayerId());
    hub().ReqAlliedInvitedToJoin(id);
}

void AllianceManageTab::OnClickImprove() {
    const auto question = [members = target_] {
        return sizeNow() < members
                   ? text::askExpand(sizeNow(), members, hub().alliance.GetImproveFeeByMembers(members),
                                     AllianceMgr::GetManageFeeByMembers(members))
                   : "";
    };
    ui::askPrice(question, [members = target_] { hub().ReqImproveAllied(members); });
}
