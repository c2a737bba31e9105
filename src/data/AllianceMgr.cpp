#include "data/AllianceMgr.h"

#include <algorithm>

#include "foundation/Func.h"
#include "staticdata/AllianceFees.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceMgr.h"

namespace text = texts::AllianceMgr;

namespace {

constexpr int64_t kContestStart = 1356044520000, kContestCycle = 14 * ONE_DAY, kContestRuns = 1184399000;

}  // namespace

std::vector<AllianceData> AllianceMgr::GetAlVec() const {
    std::vector<AllianceData> rows;
    if (!alliances.reply) return rows;
    const bool member = ain && ain->AlliedID > 0;
    for (const CGAlliedListElement& element : alliances.reply->AlliedList) {
        const bool applied = std::ranges::count(applications_, element.AlliedID,
                                                [](const AllianceData& row) { return row.element.AlliedID; });
        const auto state = member || element.RecruitStatus == 1    ? AllianceData::CannotApply
                           : applied                               ? AllianceData::Applied
                           : element.CurMember < element.MaxMember ? AllianceData::CanApply
                                                                   : AllianceData::CannotApply;
        rows.push_back({element, state});
    }
    return rows;
}

void AllianceMgr::SetAlVecApp(const CGAlliedListRes& reply) {
    applications_.clear();
    for (const CGAlliedListElement& element : reply.AlliedList)
        applications_.push_back({element, AllianceData::CannotApply});
}

void AllianceMgr::OnApplySucceed(int alliedId) {
    for (const AllianceData& row : GetAlVec())
        if (row.element.AlliedID == alliedId)
            return applications_.push_back({row.element, AllianceData::Applied});
}

void AllianceMgr::OnCancelSucceed(int alliedId) {
    const auto row =
        std::ranges::find(applications_, alliedId, [](const AllianceData& r) { return r.element.AlliedID; });
    if (row != applications_.end()) applications_.erase(row);
}

void AllianceMgr::RemvoeApplicant(int applicantId) {
    if (!applicants.reply) return;
    auto& list = applicants.reply->AlliedApplicantList;
    const auto found = std::ranges::find(list, applicantId, &CGAlliedApplicantListElement::ApplicantID);
    if (found == list.end()) return;
    list.erase(found);
    --applicants.reply->AllNumber;
    applicants.page = applicants.pageInView();  // who shows the list needn't ask for another page
}

void AllianceMgr::countOffApplicant() {
    if (ain && ain->ApplicantNum > 0) --ain->ApplicantNum;
}

void AllianceMgr::countOffAward(int type) {
    if (!allAward) return;
    if (type == 1 && allAward->Num1 > 0) --allAward->Num1;
    if (type == 2 && allAward->Num2 > 0) --allAward->Num2;
}

AllianceRole AllianceMgr::roleOf(int playerId) const {
    if (!ain) return AllianceRole::Member;
    return ain->MgrID == playerId              ? AllianceRole::Manager
           : ain->LeaderCustomerID == playerId ? AllianceRole::Leader
                                               : AllianceRole::Member;
}

bool AllianceMgr::mayRemove(int playerId, int memberId) const {
    return roleOf(playerId) != AllianceRole::Member && memberId != playerId &&
           memberId != ain->LeaderCustomerID;
}

bool AllianceMgr::isInGroupBuyTm() const {
    const auto now = static_cast<double>(Func::GetServerTm());
    return ain && ain->GroupBuyStartTm < now && now < ain->GroupBuyEndTm;
}

void AllianceMgr::forgetOwn() {
    ain.reset();
    amin.reset();
    allAward.reset();
    donations.reset();
    applicants = {};
    members = {};
    store = {};
    league = {};
    stationFight = {};
    groupBuys.clear();
    isLeader = autoRefusedApp = false;
}

void AllianceMgr::OnPayMgrFeeSucceed() {
    if (ain) ain->MgrExpired += 30.0 * ONE_DAY;
}

void AllianceMgr::OnSetRecruitStatus(int status) {
    if (ain) ain->RecruitStatus = status;
}

int AllianceMgr::GetCreateFeeByMembers(int members) { return allianceFee::create(members); }
int AllianceMgr::GetManageFeeByMembers(int members) { return allianceFee::manage(members); }

int AllianceMgr::GetImproveFeeByMembers(int newMembers) const {
    return allianceFee::improve(ain ? ain->MaxMember : 0, newMembers);
}

int64_t AllianceMgr::GetGameCycle() { return (Func::GetServerTm() - kContestStart) / kContestCycle; }

std::string AllianceMgr::GetGameCycleSection() { return text::season(GetGameCycle() + 1); }

std::string AllianceMgr::GetGameTimeSection() {
    const int64_t start = kContestStart + GetGameCycle() * kContestCycle;
    constexpr const char* kDate = "%m月%d日 %H:%M";
    return text::seasonCaption(GetGameCycle() + 1) + Func::FmtDDm(start, kDate) + text::until() +
           Func::FmtDDm(start + kContestRuns, kDate);
}

std::string AllianceMgr::GetActivityStationName() const {
    const StaticStationBean* station = edActivity ? StaticMgr::GetStation(edActivity->en.StationID) : nullptr;
    return station ? station->name : text::none();
}
