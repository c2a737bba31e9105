// The player's alliance: finding or founding one, its members and officers, its store, donations and group
// buy.
#include "foundation/Errors.h"
#include "panel/AllianceApplicanListUI.h"
#include "panel/AllianceCreatePanel.h"
#include "panel/AllianceDetailPanel.h"
#include "panel/AllianceGroupBuyNamelistPanel.h"
#include "panel/AllianceGroupBuyPanel.h"
#include "panel/AllianceListUI.h"
#include "panel/AllianceMgrPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "widgets/Ui.h"

namespace {

using Ask = RequestRoad::Ask;

// Results that mean something of their own in these answers
constexpr int kBadWords = 32767, kNameTaken = 32766, kNotPossible = 2, kHasAlliance = 3, kFull = 5;
constexpr int64_t kBetweenRefusals = 3000;

/// The same words for every refusal, or none.
Ask saying(Phrase<> refusal, Ask how = RequestRoad::everyTime()) {
    how.onError = [refusal](int) {
        if (refusal) ui::tell(refusal());
    };
    return how;
}

}  // namespace

// --- Finding an alliance, and belonging to it

void GamePlayer::ReqAlliedInfo(int playerId) {
    const auto answered = [this](auto&) {
        if (allianceTalk_.noticed) return panel::AllianceDetailPanel::open();
        forgetAlliance();
        changes.report(Change::Alliance);
        ReqAlliedList(0);
    };
    if (!pending<CGAlliedInfoReq>()) allianceTalk_.noticed = false;
    if (askAlliance(CGAlliedInfoReq{.PlayerId = playerId}, answered, anyResult(Repeat::Sent)))
        alliance_.SetAlVecApp({});
}

void GamePlayer::on(CGAlliedInfoNotice& notice) {
    allianceTalk_.noticed = true;
    if (alliance.ain && alliance.ain->AlliedID != notice.AlliedID) {
        const auto standing = alliance.amin;  // it may have come ahead of this
        forgetAlliance();
        alliance_.amin = standing;
    }
    alliance_.ain = notice;
    alliance_.isLeader = notice.LeaderCustomerID == info.PlayerID;
    changes.report(Change::Alliance);
}

void GamePlayer::on(CGAlliedMemberInfoNotice& notice) {
    alliance_.amin = notice;
    changes.report(Change::Alliance);
}

void GamePlayer::ReqAlliedList(int page) {
    const bool forRanking = panel::AllianceDetailPanel::isShown();
    askAlliance(
        CGAlliedListReq{.Page = page},
        [=, this](const CGAlliedListRes& reply) {
            if (page == 0) {
                alliance_.alliances.page = 1;
                alliance_.SetAlVecApp(reply);
                return ReqAlliedList(1);
            }
            alliance_.alliances = {reply, page};
            changes.report(Change::Alliance);
            if (!forRanking) panel::AllianceListUI::open();
        },
        everyTime());
}

void GamePlayer::ReqAlliedFind(const std::string& name) {
    allianceTalk_.found.reset();  // a list that came unasked is not this search's
    askAlliance(
        CGAlliedFindReq{.InputName = name},
        [this](auto&) {
            if (!allianceTalk_.found) return;
            alliance_.alliances = {std::exchange(allianceTalk_.found, {}), 1};
            changes.report(Change::Alliance);
        },
        saying(text::allianceNotFound));
}

void GamePlayer::on(CGAlliedListRes& found) { allianceTalk_.found = std::move(found); }

void GamePlayer::ReqAlliiedMemberList(int page) {
    if (page == -1) page = alliance.members.pageInView();
    askAlliance(
        CGAlliedMemberListReq{.Page = page},
        [=, this](const CGAlliedMemberListRes& reply) {
            alliance_.members = {reply, page};
            changes.report(Change::Alliance);
        },
        everyTime());
}

void GamePlayer::ReqAlliiedMemberList(int page,
                                      std::function<void(const CGAlliedMemberListRes&)> byRunScene) {
    if (isInAllianceBalanceTm()) return byRunScene({});  // nobody has asked for anything, so nobody is told
    if (!allianceTalk_.runSceneAsks.expired() && pending<CGAlliedMemberListReq>()) return;
    const auto take = std::make_shared<const decltype(byRunScene)>(std::move(byRunScene));
    allianceTalk_.runSceneAsks = take;
    Ask how = everyTime();
    how.wait = kNoWaitBox;
    how.onError = [take](int) { (*take)({}); };
    askAlliance(
        CGAlliedMemberListReq{.Page = page}, [take](const auto& reply) { (*take)(reply); }, std::move(how));
}

void GamePlayer::ReqCreateAlliance(const std::string& name, const std::string& desc, int maxMembers) {
    askAlliance(
        CGCreateAlliedReq{
            .PlayerId = info.PlayerID, .AlliedName = name, .AlliedDesc = desc, .MaxMembers = maxMembers},
        [](auto&) {
            panel::AllianceCreatePanel::close();
            panel::AllianceDetailPanel::open();
            ui::tell(text::allianceCreated());
        },
        everyTime({{kBadWords, text::badAllianceName}, {kNameTaken, text::allianceNameTaken}}));
}

void GamePlayer::ReqJoinToAllied(int alliedId) {
    if (!alliance.GetCanApply())
        return ui::tell(isInAllianceBalanceTm() ? text::alliancesSettling() : text::tooManyApplications());
    askAlliance(
        CGAlliedJoinReq{.AlliedID = alliedId},
        [=, this](auto&) {
            ui::tell(text::applied());
            alliance_.OnApplySucceed(alliedId);
            changes.report(Change::Alliance);
        },
        everyTime());
}

void GamePlayer::ReqCancelJoin(int alliedId) {
    askAlliance(
        CGCancelJoinReq{.AlliedID = alliedId},
        [=, this](auto&) {
            ui::tell(text::applicationCancelled());
            alliance_.OnCancelSucceed(alliedId);
            changes.report(Change::Alliance);
        },
        everyTime());
}

void GamePlayer::on(CGAlliedApprovedNotice& notice) {
    alliance_.SetAlVecApp({});
    std::string name;  // if it is on the page seen last
    for (const AllianceData& row : alliance.GetAlVec())
        if (row.element.AlliedID == notice.AlliedID) name = row.element.AlliedName;
    joinedAlliance(name);
}

/// The ways into an alliance are behind the player, also those that were open.
void GamePlayer::joinedAlliance(const std::string& name) {
    changes.report(Change::Alliance);
    panel::AllianceListUI::close();
    panel::AllianceCreatePanel::close();
    ui::tell(text::allianceJoined(name));
}

void GamePlayer::forgetAlliance() {
    alliance_.forgetOwn();
    chat_.forget(ChatData::TAG_ALLI);
    changes.report(Change::Chat);
}

void GamePlayer::leftAlliance(const std::string& farewell) {
    forgetAlliance();
    changes.report(Change::Alliance);
    panel::AllianceDetailPanel::close();
    ui::tell(farewell);
}

void GamePlayer::ReqAlliedDisband() {
    askAlliance(
        CGAlliedDisbandReq{}, [this](auto&) { leftAlliance(text::allianceDisbanded()); }, everyTime());
}

void GamePlayer::ReqAlliedRemoveMember(int memberId) {
    const bool leaves = memberId == info.PlayerID;
    askAlliance(
        CGAlliedRemoveMemberReq{.MemberID = memberId},
        [=, this](auto&) {
            if (leaves) return leftAlliance(text::allianceLeft());
            tellOf(memberId, text::memberRemoved);
            ReqAlliiedMemberList(-1);
        },
        leaves ? saying(text::cannotLeaveAlliance) : everyTime());
}

// --- Applicants and invitations

void GamePlayer::ReqAlliedApplicantList(int page) {
    if (page < 0) page = alliance.applicants.pageInView();
    askAlliance(
        CGAlliedApplicantListReq{.Page = page},
        [=, this](const CGAlliedApplicantListRes& reply) {
            alliance_.applicants = {reply, page};
            panel::AllianceApplicanListUI::open();
        },
        everyTime());
}

void GamePlayer::applicantDealtWith(int applicantId, Phrase<'s'> outcome) {
    alliance_.RemvoeApplicant(applicantId);
    alliance_.countOffApplicant();
    changes.report(Change::Alliance);
    tellOf(applicantId, outcome);
    ReqAlliedApplicantList(-1);
}

void GamePlayer::ReqAlliedApproval(int applicantId) {
    askAlliance(
        CGAlliedApprovalReq{.ApplicantID = applicantId},
        [=, this](auto&) { applicantDealtWith(applicantId, text::applicantAccepted); }, everyTime());
}

void GamePlayer::ReqRefusedApplicant(int applicantId) {
    askAlliance(
        CGRefusedApplicantReq{.ApplicantID = applicantId},
        [=, this](auto&) { applicantDealtWith(applicantId, text::applicantRefused); }, everyTime());
}

void GamePlayer::SetAutoRefusedApp(bool on) { alliance_.autoRefusedApp = on; }

void GamePlayer::refuseNextApplicant() {
    if (!alliance.autoRefusedApp || GetSvrTm() <= allianceTalk_.nextRefusal) return;
    allianceTalk_.nextRefusal = GetSvrTm() + kBetweenRefusals;
    Ask how = everyTime();
    how.wait = kNoWaitBox;
    how.onError = [this](int) { SetAutoRefusedApp(false); };
    const auto refused = [this](auto&) {
        alliance_.countOffApplicant();
        changes.report(Change::Alliance);
    };
    // It ends when it can't be sent, too: the settlement would bring its box every three seconds.
    if (!alliance.ain || alliance.ain->ApplicantNum < 1 ||
        !askAlliance(CGRefusedApplicantReq{.ApplicantID = 0}, refused, std::move(how)))
        SetAutoRefusedApp(false);
}

void GamePlayer::ReqAlliedInvitedToJoin(int playerId) {
    askAlliance(
        CGAlliedInviteToJoinReq{.PlayerID = info.PlayerID, .InvitedPID = playerId},
        [](auto&) { ui::tell(text::allianceInviteSent()); },
        everyTime({{kHasAlliance, text::alreadyInAlliance}}));
}

void GamePlayer::on(CGAlliedInviteToJoinNotice& notice) {
    auto& waiting = allianceTalk_.invitations[notice.AlliedID];
    if (!waiting.expired()) return;
    const auto invitation = std::make_shared<const CGAlliedInviteToJoinNotice>(notice);
    waiting = invitation;
    // The answer may come after another login.
    ui::box().YesOrNo(
        text::askJoinAlliance(notice.AlliedName),
        [invitation] {
            if (hasHub()) hub().ReqAlliedInviteAccept(invitation);
        },
        [invitation] {
            if (hasHub()) hub().ReqAlliedInviteRefused(invitation);
        },
        {.yes = text::accept(), .no = text::refuse(), .unasked = true});
}

void GamePlayer::ReqAlliedInviteAccept(Invitation invitation) {
    askAlliance(
        CGAlliedInviteAcceptReq{.PlayerID = invitation->GuestID, .AlliedID = invitation->AlliedID},
        [invitation, this](auto&) { joinedAlliance(invitation->AlliedName); },
        everyTime({{kFull, text::allianceFull}}));
}

void GamePlayer::ReqAlliedInviteRefused(Invitation invitation) {
    askAlliance(
        CGAlliedInviteRefusedReq{.PlayerID = invitation->GuestID, .AlliedID = invitation->AlliedID},
        [invitation](auto&) {}, saying({}));
}

// --- Settings, officers and the season's awards

template <class Field, class Value>
void GamePlayer::setOfAlliance(Field field, const Value& value) {
    if (alliance.ain) (*alliance_.ain).*field = value;
    changes.report(Change::Alliance);
}

void GamePlayer::ReqImproveAllied(int members) {
    askAlliance(
        CGImproveAlliedReq{.Members = members},
        [=, this](auto&) {
            ui::tell(text::allianceExpanded(members));
            setOfAlliance(&CGAlliedInfoNotice::MaxMember, members);
        },
        everyTime());
}

void GamePlayer::ReqAlliedUpdateAnn(const std::string& ann) {
    askAlliance(
        CGAlliedUpdateAnnReq{.NewAnn = ann},
        [=, this](auto&) {
            ui::tell(text::noticeChanged());
            setOfAlliance(&CGAlliedInfoNotice::AlliedAnn, ann);
        },
        everyTime({{kBadWords, text::badNotice}}));
}

void GamePlayer::ReqAlliedUpdateDesc(const std::string& desc) {
    askAlliance(
        CGAlliedUpdateDescReq{.NewDesc = desc},
        [=, this](auto&) {
            ui::tell(text::introChanged());
            setOfAlliance(&CGAlliedInfoNotice::AlliedDesc, desc);
        },
        everyTime({{kBadWords, text::badIntro}}));
}

void GamePlayer::ReqAlliedPayMgrFee(int amount) {
    askAlliance(
        CGAlliedPayMgrFeeReq{.Amount = amount},
        [this](auto&) {
            ui::tell(text::upkeepPaid());
            alliance_.OnPayMgrFeeSucceed();
            changes.report(Change::Alliance);
        },
        everyTime());
}

void GamePlayer::ReqAlliedUpdateRecruitStatusReq(int status) {
    Ask how = saying({});
    how.always = [this] { changes.report(Change::Alliance); };  // a refused choice goes back
    askAlliance(
        CGAlliedUpdateRecruitStatusReq{.RecruitStatus = status},
        [=, this](auto&) { alliance_.OnSetRecruitStatus(status); }, std::move(how));
}

void GamePlayer::ReqSetAllianceMgr(int memberId) {
    askAlliance(CGSetAllianceMgrReq{.MgrID = memberId},
                [=, this](auto&) {
                    setOfAlliance(&CGAlliedInfoNotice::MgrID, memberId);
                    tellOf(memberId, text::deputyAppointed);
                },
                {.texts = {{kNotPossible, text::notAMember}}});
}

void GamePlayer::ReqChgAllianceOwner(int memberId) {
    askAlliance(CGChgAllianceOwnerReq{.NewOwnerID = memberId},
                [=, this](auto&) {
                    alliance_.isLeader = false;
                    setOfAlliance(&CGAlliedInfoNotice::LeaderCustomerID, memberId);
                    panel::AllianceMgrPanel::close();
                    panel::AllianceDetailPanel::close();
                    tellOf(memberId, text::leaderChanged);
                },
                {.texts = {{kNotPossible, text::notAMember}}});
}

void GamePlayer::ReqGetAllianceAward() {
    askAlliance(CGGetAllianceAwardReq{},
                [this](const CGGetAllianceAwardRes& reply) {
                    alliance_.allAward = reply;
                    changes.report(Change::Alliance);
                },
                {.texts = {{kNotPossible, text::noAwardToGive}}});
}

void GamePlayer::ReqGiveAwardToSomeone(int memberId, int type) {
    askAlliance(CGGiveAwardToSomeoneReq{.GivePlayerID = memberId, .Type = type},
                [=, this](auto&) {
                    tellOf(memberId, text::awardGivenTo);
                    alliance_.countOffAward(type);
                    changes.report(Change::Alliance);
                },
                {.texts = {{kNotPossible, text::awardRefused}}});
}

// --- Store, donations, group buy

void GamePlayer::reqAllianceStoreGoods() {
    Ask how = saying(text::allianceShopClosed, {});
    how.evenIfRefused = true;
    askAlliance(
        CGAllianceStoreGoodsReq{},
        [this](const CGAllianceStoreGoodsRes& reply) {
            alliance_.store.setAlliedStore(reply);
            changes.report(Change::Alliance);
        },
        std::move(how));
}

void GamePlayer::reqAllianceStoreRight(int goodsId, int who, bool canBuy) {
    askAlliance(CGAllianceStoreRightReq{.GoodsID = goodsId, .Who = who, .CanBuy = canBuy}, [=, this](auto&) {
        alliance_.store.SetStoreRight(goodsId, who, canBuy);
        changes.report(Change::Alliance);
    });
}

void GamePlayer::reqAllianceStoreRightAllMember() {
    askAlliance(CGAllianceStoreRightAllMemberReq{}, [this](const CGAllianceStoreRightAllMemberRes& reply) {
        alliance_.store.allMembers.clear();
        for (const auto& member : reply.List) alliance_.store.allMembers.push_back(member.Playerid);
        changes.report(Change::Alliance);
    });
}

void GamePlayer::reqAllianceStoreBuyGood(int goodsId) {
    askAlliance(CGAllianceStoreBuyGoodReq{.GoodsID = goodsId}, [=, this](auto&) {
        alliance_.store.buyOk(goodsId, orEmpty(StaticMgr::GetAllianceStoreGoods(goodsId)).price);
        changes.report(Change::Alliance);
    });
}

void GamePlayer::reqAllianceDonate() {
    askAlliance(CGAllianceDonateReq{}, [this](const CGAllianceDonateRes& reply) {
        alliance_.donations = AllianceDonations{reply.Active, reply.AllCount};
        changes.report(Change::Alliance);
    });
}

void GamePlayer::reqAllianceMemberDonate(int kind) {
    askAlliance(CGAllianceMemberDonateReq{.Type = kind},
                [this](const CGAllianceMemberDonateRes& reply) {
                    if (reply.Res == Error::donated) return;
                    alliance_.donations = AllianceDonations{reply.Active, reply.AllCount};
                    changes.report(Change::Alliance);
                },
                {.evenIfRefused = true});
}

void GamePlayer::reqAllianceGroupInfo() {
    askAlliance(CGAllianceGroupInfoReq{}, [this](const CGAllianceGroupInfoRes& reply) {
        alliance_.groupBuys.clear();
        for (const auto& counters : reply.List) alliance_.groupBuys[counters.GoodsId] = counters;
        panel::AllianceGroupBuyPanel::open();
    });
}

void GamePlayer::reqAllianceGroupBuy(int goodsId, int buyTimes) {
    askAlliance(CGAllianceGroupBuyReq{.GoodsId = goodsId, .BuyTimes = buyTimes},
                [=, this](const CGAllianceGroupBuyRes& reply) {
                    alliance_.groupBuys[goodsId] = {goodsId, reply.CurBuyTimes, reply.CompleteTimes,
                                                    reply.AwardTimes};
                    changes.report(Change::Alliance);
                });
}

void GamePlayer::reqAllianceGroupGoodsNamelist(int goodsId) {
    askAlliance(CGAllianceGroupGoodsNamelistReq{.GoodsId = goodsId}, [](const auto& reply) {
        panel::AllianceGroupBuyNamelistPanel::open({.buyers = reply.List});
    });
}

void GamePlayer::reqAllianceGroupCostList() {
    askAlliance(CGAllianceGroupCostListReq{},
                [](const auto& reply) { panel::AllianceGroupBuyNamelistPanel::open({.costs = reply.List}); });
}
