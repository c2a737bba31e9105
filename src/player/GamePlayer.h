// The player, as the screens know them: one road for requests, one place where the player's state changes.
// Screens read `railway`, `info` and the stores, ask for changes with the request methods (or with `ask`, where only
// one dialog cares for the answer), and listen to `railway.changes`. A new login brings a new hub: hold ids, not rows.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "data/AllianceMgr.h"
#include "data/AwardData.h"
#include "data/ChatData.h"
#include "data/DailyNewsData.h"
#include "data/FightGroupMgr.h"
#include "data/FuncRailway.h"
#include "data/LotteryData.h"
#include "data/MarketData.h"
#include "data/NewbieGuide.h"
#include "data/PHIManager.h"
#include "data/PeluOrderData.h"
#include "data/Railway.h"
#include "data/SystemAnnounceData.h"
#include "data/TrainGuide.h"
#include "player/RequestRoad.h"

class GamePlayer : public CGIMsgDispatch, public RequestRoad, private GuideHost {
public:
    GamePlayer();
    ~GamePlayer() override;

    // --- Records and stores, to read
    CGPlayerInfoNotice info;  // the player's own record, kept up to date
    Railway railway;
    Changes& changes = railway.changes;
    TrainGuide guide{railway, *this};
    MarketData market;
    AllianceMgr alliance;
    AwardData awards;
    SystemAnnounceData announcements;
    PHIManager heads;
    LotteryData lottery;
    ChatData chat;
    DailyNewsData dailyNews;
    FightGroupMgr fightGroup;
    PeluOrderData orders;
    std::map<int, CGMissionListElement> missions;  // by type
    std::map<int, CGInvestElement> invests;
    std::map<int, int64_t> materials;  // by train type
    BigNum fameNum;
    int goodsRefreshFreeTimes = 0;
    int powerRecharge = 0;
    int waitOpenProvince = 0;
    /// The view to return to after an idle run was planned.
    int openGuaJiStartTrainType = CUR_PANEL_MAP;

    bool guidePassed() const { return info.IsPassGuide != 0; }
    int64_t GetSvrTm() const;
    BigNum GetNextLevelExp() const { return Func::CountLevelExp(info.Level + 1); }
    bool IsTooMuchTrain() const { return railway.backupTrains().size() >= 140; }
    bool isMissionGoods(const GoodsData& goods) const;
    std::vector<const CGMissionListElement*> GetNormalQuestVec() const;
    std::vector<const CGMissionListElement*> GetDailyQuestVec() const;
    int GetFinishDailyQuestNumber() const;
    /// The hints for new players, as things stand.
    NewbieGuide newbie() const;

    // --- The player's place: train, station, views
    void SwitchTrain(int trainId);
    void EnterStation(int stationId = InvalidID);  // the current one by default
    void NextTrain();
    /// A tap on a city of the map; InvalidID: wherever the player can go.
    void ClickStation(int stationId);

    // --- Goods and runs
    /// 1, -1 without a train, -2 when it is full. `quiet`: one of many, see LoadGoodsRefsh.
    int LoadGoods(int goodsId, bool quiet = false);
    int UnloadGoods(int goodsId, bool quiet = false);
    void LoadGoodsRefsh();
    void UnloadGoodsRefsh();
    void ReqSrcStationGoodsList(int type);
    void reqGoodsRefreshTimes(int stationId);
    void WillStartTrain();
    void WillStartTrainGuaJi(int trainId);
    void ClearTrainDataGuaJi() { railway.trainGuaJi = InvalidID; }
    void ReqStartTrain(int savedRoute = InvalidID);  // by default along the route planned on the map
    void ReqDirectArrival(int trainId);

    // --- Stations
    void reqUpgradeStation(int stationId);
    void ReqOpenNewStation(int stationId, int reqType);  // 1: with tokens
    void TipsOpenNewStationByToken(int stationId);
    void ReqPostAdCurStation();
    void ReqPostDirectAdCurStation();
    void ReqSaleStation(int stationId);

    // --- Trains and parts
    void ReqUpgradeTrain(int attribute);  // TRAINUPDATE_
    bool ReqTrainRename(const std::string& name);  // false: the name is taken
    void ReqEnableTrain(int trainId);
    void ReqDisableTrain(int trainId);
    void ReqInstallTrain(int trainType, int count);
    void ReqGrarageUpgradeReq(int reqType);
    void ReqSalePart(int partId, int count);
    void ReqBuyPart(int partType, int commodity, int count);
    void ReqBuyTrain(int trainType, int count, bool fromMaterial);
    void ReqMarketList();
    void ReqTrainGroupCompose(int grows, int material, bool isTrain);
    void ReqTrainFillPart(int trainType);

    // --- Captains
    void CapRandomDreamReq(int captain);
    void reqCapCurTrainDream(int captain);
    void CapRandomSkillReq(int captain, int slot, int skill);
    void AppointCapReq(int captain, int train);
    void DispointCapReq(int captain);
    void CapSetWorkReq(int captain, bool works);
    void CapSetWPReq(int savedRoute = InvalidID);
    void CapCashReq(int captain);
    void reqCapCashAll();
    void CapSendReq(int captain);
    void CapSoldReq(int captain);
    void CapStopAutoSendReq(int captain);
    void AddCapSlotReq();
    void CapSkillUpgradeReq(int captain, int slot);
    void CapAddSkillSlotReq(int captain);

    // --- Saved routes, pass
    void ReqSetSaveWp(int routeId, int trainId);
    void ReqGetSaveWp();
    void ReqSetSecurePass(int oldPass, int newPass);

    // --- Missions and awards
    void ReqMissionComplete(int mission, std::function<void()> then = {});
    void ReqMissionTrigger(int trigger);
    void ReqDailyFinalReward();

    // --- Errors
    void ShowError(int code) override;
    void ShowErrorFlyMsg(int code);  // floats up, stops nobody

    /// Once a frame, after the messages.
    void update();

    // --- From the game server
    bool onAny(const AnyMessage& message) override;

    /// Ends the forced guide at the start of the next frame; the shell plugs in what replaces the hub.
    std::function<void()> onGuideLeft;
};

/// The one hub; null before the first player information.
extern GamePlayer* g_pGamePlayer;
