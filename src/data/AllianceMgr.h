// What the alliance dialogs show: the lists by pages, the player's own alliance, applications and fees.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/Paged.h"
#include "data/StationData.h"
#include "net/Messages.h"

inline constexpr int ALLIANCE_LIST_PER_PAGE = 6;

struct AllianceData {
    enum State { CannotApply = 0, CanApply = 1, Applied = 3 };
    CGAlliedListElement element;
    State state;
};

class AllianceMgr {
 public:
    template <class Reply>
    using Pages = Paged<Reply, ALLIANCE_LIST_PER_PAGE>;

    Pages<CGAlliedListRes> alliances;
    Pages<CGAlliedApplicantListRes> applicants;
    Pages<CGAlliedMemberListRes> members;
    std::optional<CGAlliedInfoNotice> ain;  // the player's alliance
    std::optional<CGAlliedMemberInfoNotice> amin;
    std::optional<CGGetAllianceAwardRes> allAward;
    std::optional<EventData> edActivity;
    std::vector<CGAllianceStationFightWinLastElement> stationWinners;  // whose heads the map shows
    bool isLeader = false;
    bool autoRefusedApp = false;

    std::vector<AllianceData> GetAlVec() const;
    const std::vector<AllianceData>& GetAlVecApp() const { return applications_; }
    bool GetCanApply() const { return applications_.size() < 5; }
    void SetAlVecApp(const CGAlliedListRes& reply);
    void OnApplySucceed(int alliedId);
    void OnCancelSucceed(int alliedId);
    void RemvoeApplicant(int applicantId);
    void OnPayMgrFeeSucceed();
    void OnSetRecruitStatus(int status);

    // By the number of members; 0 where there is no such size
    static int GetCreateFeeByMembers(int members);
    static int GetManageFeeByMembers(int members);
    int GetImproveFeeByMembers(int newMembers) const;

    // The alliances' contest
    static int64_t GetGameCycle();
    static std::string GetGameCycleSection();
    static std::string GetGameTimeSection();
    std::string GetActivityStationName() const;

 private:
    std::vector<AllianceData> applications_;
};
