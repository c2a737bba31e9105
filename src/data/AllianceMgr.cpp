#include "data/AllianceMgr.h"

#include <algorithm>

#include "foundation/Func.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceMgr.h"

namespace text = texts::AllianceMgr;

namespace {

// The first commodities of the three fees; alliances come in steps of ten members, up to a hundred.
constexpr int kCreate = 14, kManage = 24, kImprove = 34, kSizes = 10;
constexpr int64_t kContestStart = 1356044520000, kContestCycle = 14 * ONE_DAY, kContestRuns = 1184399000;

int price(int commodity) {
    const StaticCommodityBean* row = StaticMgr::GetCommodity(commodity);
    return row ? row->price : 0;
}

int sizeFee(int first, int members) {
    const int size = members / 10;
    return size >= 1 && size <= kSizes ? price(first + size - 1) : 0;
}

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
}

void AllianceMgr::OnPayMgrFeeSucceed() {
    if (ain) ain->MgrExpired += 30.0 * ONE_DAY;
}

void AllianceMgr::OnSetRecruitStatus(int status) {
    if (ain) ain->RecruitStatus = status;
}

int AllianceMgr::GetCreateFeeByMembers(int members) { return sizeFee(kCreate, members); }
int AllianceMgr::GetManageFeeByMembers(int members) { return sizeFee(kManage, members); }

int AllianceMgr::GetImproveFeeByMembers(int newMembers) const {
    const int from = ain ? ain->MaxMember / 10 : 0, to = newMembers / 10;
    if (from < 1 || to <= from || to > kSizes) return 0;
    // The commodities count through all pairs: 10 to 20, 10 to 30, ..., 20 to 30, ...
    const int before = (from - 1) * (2 * kSizes - from) / 2;
    return price(kImprove + before + to - from - 1);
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
