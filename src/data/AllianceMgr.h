// What the alliance dialogs show: the lists by pages, the player's own alliance, applications and fees.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/AllianceContests.h"
#include "data/AllianceStore.h"
#include "data/Paged.h"
#include "data/StationData.h"
#include "net/Messages.h"

inline constexpr int ALLIANCE_LIST_PER_PAGE = 6;

/// The alliance's activity, and how often the player has donated today.
struct AllianceDonations {
    enum Kind { Gold = 1, Token, Crystal };
    static constexpr int kOfDay = 5;
    int active = 0;
    int count = 0;  // a decimal digit for each kind, gold first

    static int digitOf(int kind) { return kind == Gold ? 100 : kind == Token ? 10 : 1; }
    int made(int kind) const { return kind == Gold ? count / 100 : count / digitOf(kind) % 10; }
    int left() const { return kOfDay - made(Gold) - made(Token) - made(Crystal); }
};

struct AllianceData {
    enum State { CannotApply = 0, CanApply = 1, Applied = 3 };
    CGAlliedListElement element;
    State state;
};

/// In the order of their rights.
enum class AllianceRole { Member, Manager, Leader };

class AllianceMgr {
 public:
    static constexpr int kMostToDisband = 10;  // members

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
    AllianceStore store;
    AllianceLeague league;
    AllianceStationFight stationFight;
    std::optional<AllianceDonations> donations;
    std::map<int, CGAllianceGroupInfoListElement> groupBuys;  // by goods

    /// A leader who is the manager as well counts as the manager; `isLeader` still holds for him.
    AllianceRole roleOf(int playerId) const;
    bool holdsOffice(int playerId) const { return isLeader || roleOf(playerId) != AllianceRole::Member; }
    int ownId() const { return ain ? ain->AlliedID : 0; }
    bool mayRemove(int playerId, int memberId) const;
    bool isInGroupBuyTm() const;
    /// The player has no alliance, or none any more.
    void forgetOwn();

    std::vector<AllianceData> GetAlVec() const;
    const std::vector<AllianceData>& GetAlVecApp() const { return applications_; }
    bool GetCanApply() const { return applications_.size() < 5; }
    void SetAlVecApp(const CGAlliedListRes& reply);
    void OnApplySucceed(int alliedId);
    void OnCancelSucceed(int alliedId);
    void RemvoeApplicant(int applicantId);
    void countOffApplicant();
    void countOffAward(int type);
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
