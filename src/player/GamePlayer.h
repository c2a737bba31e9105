// The player, as the screens know them: one road for requests, one place where the player's state changes.
// Screens read `railway`, `info` and the stores, ask for changes with the request methods (or with `ask`,
// where only one dialog cares for the answer), and listen to `changes`. A new login brings a new hub:
// hold ids, not rows.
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
#include "data/LadderData.h"
#include "data/LotteryData.h"
#include "data/MarketData.h"
#include "data/NewbieGuide.h"
#include "data/PHIManager.h"
#include "data/PeluOrderData.h"
#include "data/Railway.h"
#include "data/SystemAnnounceData.h"
#include "data/TaskEventData.h"
#include "data/TrainGuide.h"
#include "data/ZoneCargoData.h"
#include "data/ZoneData.h"
#include "player/RequestRoad.h"

class GamePlayer : public CGIMsgDispatch, public RequestRoad, private GuideHost {
    CGPlayerInfoNotice info_;
    Railway railway_;
    TrainGuide guide_{railway_, *this};
    MarketData market_;
    CGBlackmarketRes blackmarket_;
    AllianceMgr alliance_;
    AwardData awards_;
    SystemAnnounceData announcements_;
    PHIManager heads_;
    LotteryData lottery_;
    ChatData chat_;
    DailyNewsData dailyNews_;
    FightGroupMgr fightGroup_;
    TaskEventData taskEvent_;
    PeluOrderData orders_;
    std::map<int, CGMissionListElement> missions_;
    std::map<int, CGInvestElement> invests_;
    std::map<int, int> materials_;
    std::map<int, CGMuseumListElement> museum_;
    std::map<int, CGPlayerTrainListRes> playerTrains_;  // of other players, by id
    std::map<int, CGWeeklyIncomeToplistElement> weeklyIncome_;
    std::map<int, CGWeeklyIncomePerDepartToplistElement> weeklyIncomePerDepart_;
    std::map<int, CGWeeklyCashToplistElement> weeklyCash_;
    std::optional<CGTopListSelfNotice> topListSelf_;
    std::optional<CGMonthAndWeekCardNotice> cards_;
    std::optional<CGSevenDaysNotice> sevenDays_;
    std::optional<CGTotalNumAndVipNotice> totalAndVip_;
    std::optional<CGFameStoreNotice> fameNotice_;
    int firstBuy_ = 0, secondBuy_ = 0, timeBuy_ = 0;
    BigNum fameNum_;
    CGGetWorldCelebrationPointRes celebrationPoints_;
    int goodsRefreshFreeTimes_ = 0, refreshesOf_ = InvalidID;  // their station
    int powerRecharge_ = 0;
    int waitOpenProvince_ = 0;

 public:
    explicit GamePlayer(AwardData unread = {});  // of the hub before it
    ~GamePlayer() override;

    // --- Records and stores, to read. Only the hub writes them, by the names above.
    const CGPlayerInfoNotice& info = info_;  // the player's own record, kept up to date
    const Railway& railway = railway_;
    Changes& changes = railway_.changes;
    const TrainGuide& guide = guide_;
    const MarketData& market = market_;
    const CGBlackmarketRes& blackmarket = blackmarket_;
    const AllianceMgr& alliance = alliance_;
    const AwardData& awards = awards_;
    const SystemAnnounceData& announcements = announcements_;
    const PHIManager& heads = heads_;
    const LotteryData& lottery = lottery_;
    const ChatData& chat = chat_;
    const DailyNewsData& dailyNews = dailyNews_;
    const FightGroupMgr& fightGroup = fightGroup_;
    const TaskEventData& taskEvent = taskEvent_;
    const PeluOrderData& orders = orders_;
    const decltype(missions_)& missions = missions_;  // by type
    const decltype(invests_)& invests = invests_;
    const std::map<int, int>& materials = materials_;  // by train type
    const decltype(museum_)& museum = museum_;         // the open slot of each room
    // The weekly rankings by rank, as far as the player has looked
    const decltype(weeklyIncome_)& weeklyIncome = weeklyIncome_;
    const decltype(weeklyIncomePerDepart_)& weeklyIncomePerDepart = weeklyIncomePerDepart_;
    const decltype(weeklyCash_)& weeklyCash = weeklyCash_;
    const decltype(topListSelf_)& topListSelf = topListSelf_;
    const decltype(cards_)& cards = cards_;
    const decltype(sevenDays_)& sevenDays = sevenDays_;
    const decltype(totalAndVip_)& totalAndVip = totalAndVip_;
    const decltype(fameNotice_)& fameNotice = fameNotice_;
    // What was bought of the gift packs; the last is 7 when all three are
    const int &firstBuy = firstBuy_, &secondBuy = secondBuy_, &timeBuy = timeBuy_;
    const BigNum& fameNum = fameNum_;
    const int& goodsRefreshFreeTimes = goodsRefreshFreeTimes_;
    const int& powerRecharge = powerRecharge_;
    const int& waitOpenProvince = waitOpenProvince_;

    bool guidePassed() const { return info.IsPassGuide != 0; }
    int64_t GetSvrTm() const;
    BigNum GetNextLevelExp() const { return Func::CountLevelExp(info.Level + 1); }
    bool IsTooMuchTrain() const { return railway.backupTrains().size() >= 140; }
    bool isMissionGoods(const GoodsData& goods) const;
    std::vector<const CGMissionListElement*> GetNormalQuestVec() const;
    std::vector<const CGMissionListElement*> GetDailyQuestVec() const;
    int GetFinishDailyQuestNumber() const;
    /// Says something about a player with his name: at once, or when the server has told it. One without a
    /// name goes by his number. Who has asked for it waits; news comes when it can.
    enum class Said { OnRequest, AsNews };
    void byName(int player, std::function<void(const std::string& name)> say, Said why = Said::OnRequest);
    /// The hints for new players, as things stand.
    NewbieGuide newbie() const;
    std::vector<int> getVecNearProvince() const;  // neighbours of the open ones, by id

    // --- The player's place: train, station, views
    void SwitchTrain(int trainId);
    void EnterStation(int stationId = InvalidID);  // the current one by default
    void NextTrain();
    void PreTrain();
    void OnExit();           // from the map or a run to a train that waits, or to the current station
    void OnGoBackStation();  // from planning, to where it began
    /// A tap on a city of the map; InvalidID: wherever the player can go.
    void ClickStation(int stationId);

    // --- What screens tell the stores, and take from them
    void TryDoGuide(int op) { guide_.TryDoGuide(op); }  // the player did a GuideOp_
    /// Those that wait to be read. They come after the first guide, which would lie over them.
    void showAwards();
    void awardsRead();  // the group that was shown
    /// The next text of a strip of announcements, or an empty one.
    std::string nextAnnouncement(bool ofSystem);
    unsigned onBarrageStart() { return chat_.onBarrageStart(); }
    void onBarrageDel() { chat_.onBarrageDel(); }

    // --- Goods and runs
    void planRoute(int trainId, const std::vector<int>& route) { railway_.setRoute(trainId, route); }
    /// 1, -1 without a train, -2 when it is full. `quiet`: one of many, see LoadGoodsRefsh.
    int LoadGoods(int goodsId, bool quiet = false);
    int UnloadGoods(int goodsId, bool quiet = false);
    void LoadGoodsRefsh();
    void UnloadGoodsRefsh();
    void ReqSrcStationGoodsList(int type);
    void reqGoodsRefreshTimes(int stationId);
    void WillStartTrain();
    void WillStartTrainGuaJi(int trainId);
    void ClearTrainDataGuaJi() { railway_.trainGuaJi = InvalidID; }
    void ReqStartTrain(int savedRoute = InvalidID);  // by default along the route planned on the map
    void ReqDirectArrival(int trainId);
    /// The tokens and the gold that a draw has won wait until its result is there, or a refusal, or nobody
    /// waits for it any more. The hub sees to it.
    void OnRunLotteryOver();

    // --- Stations
    void reqUpgradeStation(int stationId);
    void ReqOpenNewStation(int stationId, int reqType);  // 1: with tokens
    void TipsOpenNewStationByToken(int stationId);
    void ReqPostAd(int stationId);
    void ReqPostDirectAd(int stationId);
    void ReqSaleStation(int stationId);
    void ReqDirectStationUpgrade(int stationId);
    void reqSetStationCome(int stationId, bool accepts);  // transit goods
    void ReqSetWaitOpenProvince(int province);            // challenges its boss

    // --- Trains and parts
    void ReqUpgradeTrain(int trainId, int attribute);  // TRAINUPDATE_
    void ReqTrainLevelDown(int trainId, int attribute);
    bool ReqTrainRename(int trainId, const std::string& name);  // false: the name is taken
    void ReqEnableTrain(int trainId);
    void ReqDisableTrain(int trainId);
    void ReqInstallTrain(int trainType, int count);
    void ReqGrarageUpgradeReq(int reqType);  // 1: with tokens
    void tipsGarageByToken();
    void ReqSalePart(int partId, int count);
    void ReqBuyPart(int partType, int commodity, int count);
    void ReqBuyTrain(int trainType, int count, bool fromMaterial);
    void ReqMarketList();
    void ReqTrainGroupCompose(int grows, int material, bool isTrain, std::function<void()> then = {});
    void ReqTrainFillPart(int trainType);
    void ReqThirdBuy(int commodity, int count);
    void ReqThirdBuyTip(int commodity);  // asks first, or how many
    int64_t getThirdBuyPrice(int commodity, int64_t basePrice) const;
    void ReqBuyGem(int commodity);  // with real money
    /// PELU_ORDER_OPTTAG_, its order or commodity, and the address for a server that wants one.
    void ReqPeluOrderOpt(int optTag, int64_t optData = 0, const std::string& ip = {});
    void ReqIosDelivery(const std::optional<std::string>& receipt);
    void reqRandomFameProduct();
    void ReqGetWorldCelebrationPoint();
    int64_t GetWorldCelebrationPoint(int index) const;  // 0 to 4
    void ReqBlackmarket();                              // its answer opens the dialog
    void ReqBlackmarketBuy(int goods);
    void reqDiscountTicketBuy(int type);
    void reqDiscountGoodsBuy(int goods, int ticketType);
    void reqLotteryInfo();
    bool ReqLotteryRun(int draws);    // false: nothing was sent
    bool IsInHalfActivityTm() const;  // trains' levels, parts and captains' skills cost half

    // --- Materials, carriages, idle runs
    void reqTrainToMaterial(int trainId);
    void reqTrainToMaterialAll();
    void reqMaterialToTrain(int trainType);
    void reqSellMaterial(int trainType, int count);
    void ReqAddCarriage(int grows, int material, bool isTrain, std::function<void()> then = {});
    void reqTrainChaoZaiAll();
    void reqTrainChaoZaiLvUp(int trainId, int step);          // 0: all levels, 1 to 4: 1, 10, 100, 1000
    void reqTrainChaoZaiSet(int trainId, int kind, bool on);  // 0: by itself, 1 to 4: with this kind
    void reqTrainJinHuaLvUp(int trainId, int step);
    void reqTrainAutoRechange(int trainId, bool on);
    void reqPutTrainPlace(int trainId, int place);  // 1: the idle runs
    void reqGjStart(int trainId, int savedRoute);
    void reqGjStartAll(const std::vector<int>& trains);
    void reqGjTimeBuy(int offer);
    void reqNaCarriageLvUp(int trainId);
    void reqNaEquipLvUp(int64_t gid);
    void reqNaEquipOffTrain(int trainId, int eid);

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
    bool ReqCaptainRename(const std::string& name, int captain);  // false: the name is taken

    // --- The zone's buildings
    const ZoneData& zone = zone_;
    void reqNaGetAllBuildingDrawing();
    void reqNaOpen(int zoneId);
    void reqNaCreateBuild(ZoneBuildData building);
    void reqNaMoveBuild(ZoneBuildData building);  // to where it is now, as it is turned
    void reqNaRecycleBuild(ZoneBuildData building);
    void reqNaBuildingLvUp(int building);
    void reqNalandscapeLvUp(int64_t dataId);
    void reqNaResearchLottory(int type, int count);  // NA_LOTTERY_
    void reqNaBuildingDesignLottory(int type, int count);
    void reqNaGuideComplete();
    // Each of these opens its dialog.
    void reqNaBuildDrawingCheck(int building);
    void reqNaBuildLvupCheck(int building, int64_t dataId);  // the latter of a landscape, else 0
    void reqNaResearchUI();
    void reqNaBuildingDesignUI();

    // --- The zone's cargo, bag, equipment and trade
    const ZoneCargoData& zoneCargo = zoneCargo_;
    void reqNaXkzInfo(int station, bool offer);  // offer: the answer asks whether to buy the permit
    void tipBuyXkz(int station, int price);
    void reqNaBuyXkz(int station, bool withGems);
    void reqNaZmqInfo();
    void reqNaStationCargo(int station);
    void reqNaTrainCargoChg(int trainId, int cargo, int count, bool isUp);
    void reqNaCargoInfo();
    void reqNaCangKuInfo(int building);  // forgets what was known of it; so does the next
    void reqNaCargoRemove(int cargo, int count);
    void reqNaGoodsSell(int cargo, int count);
    void reqNaFactoryInfo(int building);
    void reqNaFactoryProduce(int product, int count);
    void reqNaBuildUI();  // opens the bag
    void reqNaBuildUIDel(int64_t dataId, bool landscape);
    void reqNaTrainDrawingSell(int trainType, int count);
    void reqNaBuildingDrawingSell(int building, int count);
    void reqNaEquipOnTrain(int64_t gid, int trainId);
    void reqNaEquipSell(int64_t gid);
    void reqNaTradeCenterUI();  // opens the trade centre
    void reqNaTradeTaskAcceptDrop(int taskId, bool accept);
    void reqNaTradeTaskAward(int taskId);

    // --- Saved routes, pass
    void ReqSetSaveWp(int routeId, int trainId);
    void ReqGetSaveWp();
    void ReqSetSecurePass(int oldPass, int newPass, std::function<void()> then = {});
    void reqCreateAccountPwd(const std::string& account, const std::string& password);

    // --- Achievements, museum, other players
    void reqAchieveInfo(int room, bool open);
    void reqAchieveLvUp(int trainType);
    void reqAchieveAttention(int trainType);
    void ReqMuseum();
    void ReqMuseumPut(int slot);
    void ReqMuseumOpen(int slot, int money);  // 0: gold, 1: tokens
    void ShowPlayerGarage(int player);
    /// One at a time for the garage, and one, unnoticed, for the running view.
    void ReqPlayerTrainList(int player, bool byRunScene,
                            std::function<void(const CGPlayerTrainListRes&)> then);
    const CGPlayerTrainListRes* GetPlayerData(int player) const;  // null until it was asked for

    // --- Ladder
    const LadderData& ladder = ladder_;
    int GetLadderScore() const { return ladder.GetLadderScore(info.PlayerID); }
    void ReqFGSignUpLadderMatch();
    void ReqAutoSignUp(bool on);
    void ReqLadderClassUpgrade(int coinType);
    void ReqFGUserLadderMatchInfo(int player, std::function<void()> then = {});
    void ReqFGOppLadderMatchInfo() { send(CGFGOppLadderMatchInfoReq{}); }  // whoever that is today
    void ReqFGUserLadderMatchInfoLog() { send(CGFGUserLadderMatchInfoLogReq{}); }
    /// The log and the player's record; today's opponent's follows by itself, unless it is known.
    void reqOwnLadder();
    void on(CGFGUserLadderMatchInfoRes&) override;
    void on(CGFGOppLadderMatchInfoRes&) override;
    void on(CGFGUserLadderMatchInfoLogRes&) override;

    // --- Rankings, chat, daily city
    void ReqWeeklyIncomeToplist(int page);
    void ReqWeeklyIncomePerDepartToplist(int page);
    void ReqWeeklyCashToplist(int page);
    static constexpr int kWeeklyRanks = 100;
    void clearTopListCache();
    void forgetOldTopLists();  // what was fetched on another day
    void reqSendChat(int channel, const std::string& content);
    void reqBuySpeaker(int count);
    void reqDailyInvite(int player, int kind);
    void reqAnswerInvite(bool join, int inviter, int kind);
    void reqGetDailyCityAward(int kind);

    // --- Fight group
    void reqFightGroupInfo();  // opens the player's group, or the ranking of all
    void reqFightGroupCreate(const std::string& name);
    void resetFightGroupLists() { fightGroup_.resetTopListPage(); }
    void reqFightGroupGetList(int page);
    void reqFightGroupWinList(int page);
    void reqFightGroupOpp(int page);  // 1 is the latest round
    void reqFightGroupInvite(int playerId);
    void reqFightGroupAnswer(int inviter, bool join);
    void reqFightGroupKick(int playerId);  // the leader's own id: dissolves the group
    void reqFightGroupLeave();
    void reqFightGroupBuy(int goodsId);
    void reqFightGroupBuyLog();

    // --- Task event
    void reqTaskTls();
    void reqTaskBuyNum();
    void reqTaskBuy(int goods);
    void reqTaskGiftBuyNum();
    void reqTaskGiftBuy(int goods, int receiver);

    // --- Alliance: finding one, belonging to it
    void ReqAlliedInfo(int playerId);  // opens the player's alliance, or the list of all
    void ReqAlliedList(int page);      // 0: those applied to, and then the first
    void ReqAlliedFind(const std::string& name);
    void ReqAlliiedMemberList(int page);  // -1: the one shown last
    /// For the running view: unnoticed, one at a time, and not kept.
    void ReqAlliiedMemberList(int page, std::function<void(const CGAlliedMemberListRes&)> byRunScene);
    void ReqCreateAlliance(const std::string& name, const std::string& desc, int maxMembers);
    void ReqJoinToAllied(int alliedId);
    void ReqCancelJoin(int alliedId);
    void ReqAlliedDisband();
    void ReqAlliedRemoveMember(int memberId);  // the player's own id: leaves
    // Running it
    void ReqAlliedApplicantList(int page);  // negative: the one shown last
    void ReqAlliedApproval(int applicantId);
    void ReqRefusedApplicant(int applicantId);
    void SetAutoRefusedApp(bool on);  // all applicants, one every few seconds
    void ReqAlliedInvitedToJoin(int playerId);
    void ReqImproveAllied(int members);
    void ReqAlliedUpdateAnn(const std::string& ann);
    void ReqAlliedUpdateDesc(const std::string& desc);
    void ReqAlliedPayMgrFee(int amount);
    void ReqAlliedUpdateRecruitStatusReq(int status);
    void ReqSetAllianceMgr(int memberId);
    void ReqChgAllianceOwner(int memberId);
    void ReqGetAllianceAward();
    void ReqGiveAwardToSomeone(int memberId, int type);
    // Its store, donations and group buy
    void reqAllianceStoreGoods();
    void reqAllianceStoreRight(int goodsId, int who, bool canBuy);
    void reqAllianceStoreRightAllMember();
    void reqAllianceStoreBuyGood(int goodsId);
    void reqAllianceDonate();
    void reqAllianceMemberDonate(int kind);
    void reqAllianceGroupInfo();
    void reqAllianceGroupBuy(int goodsId, int buyTimes);
    void reqAllianceGroupGoodsNamelist(int goodsId);
    void reqAllianceGroupCostList();

    // --- Alliance: league, station fight and task
    void reqAllianceOvoInfo();
    void reqAllianceOvoMember();
    void reqAllianceOvoMy();
    void reqAllianceOvosingleInfo();
    void reqOvosingleBuyNum();
    void reqAllianceStationFightMyInfo();
    void reqAllianceMemberStationFightSign(int idx);
    void reqAllianceStationFightMemberInfo(int page, int stationId);
    void reqAllianceStationFightGroup();
    void reqAllianceStationFightInvite(int leaderId);
    void reqAllianceStationFightAnswer(int inviter, bool agree);
    void reqAllianceStationFightQuitHelp();
    void reqAllianceStationFightKickHelp(int alliedId);
    void reqAllianceStationFightAward();
    void reqAllianceStationFightSendAward(int typeId, int playerId);
    void reqAllianceTaskInfo();
    void reqAllianceTaskTrainShopNum();
    void reqAllianceTaskTrainShopTlsNum();

    // --- Missions and awards
    void ReqMissionComplete(int mission, std::function<void()> then = {});
    void ReqMissionTrigger(int trigger);
    void ReqDailyFinalReward();
    void ReqGetAward(int source, int sourceExtra);
    // The news of these come as notices; the stores above keep them.
    void ReqMonthAndWeekCard() { send(CGMonthAndWeekCardReq{}); }
    void ReqGetMonthAndWeekAward(int type) {
        send(CGGetMonthCardAwardReq{.Type = type});
    }  // 0: month, 1: week
    void ReqSevenDays() { send(CGSevenDaysReq{}); }
    void ReqSevenDaysGetAward(int type) { send(CGSevenDaysGetAwardReq{.Type = type}); }  // 1: a missed day
    void ReqTotalNumAndVip() { send(CGTotalNumAndVipReq{}); }

    // --- Errors
    void ShowError(int code) override;
    void ShowErrorFlyMsg(int code);  // floats up, stops nobody

    /// Once a frame, after the messages.
    void update();

    // --- Life
    /// The forced guide is over; the shell leads back to the map.
    std::function<void()> onGuideLeft;

    // --- From the game server
    bool onAny(const AnyMessage& message) override { return !isOrderNews(message) && receive(message); }
    // Stations and trains
    void on(CGStationListNotice&) override;
    void on(CGEventNotice&) override;
    void on(CGProvinceOpenListNotice&) override;
    void on(CGItemListRes&) override;
    void on(CGAddItemTrainNotice&) override;
    void on(CGAddItemPartNotice&) override;
    void on(CGConsumeItemNotice&) override;
    void on(CGThirdBuyRes&) override;
    void on(CGGoodsRefreshTimesRes&) override;
    void on(CGTrainCargoChgNotice&) override;
    void on(CGPowerChangeNotice&) override;
    void on(CGPowerStorageNotice&) override;
    void on(CGArrivalNotice&) override;
    void on(CGTrainMaterialNotice&) override;
    void on(CGTrainChaoZaiNotice&) override;
    void on(CGAchieveEffNotice&) override;
    void on(CGCapWpNotice&) override;
    void on(CGCapStopAutoSendNotice&) override;
    // Money and level
    void on(CGPlayerInfoNotice&) override;
    void on(CGGoldChangeNotice&) override;
    void on(CGTokenChangeNotice&) override;
    void on(CGGemChangeNotice&) override;
    void on(CGRmbChangeNotice&) override;
    void on(CGGreenCrystalNotice&) override;
    void on(CGEquipmaterialNotice&) override;
    void on(CGCouponNotice&) override;
    void on(CGAttrChgNotice&) override;
    void on(CGExpChangeNotice&) override;
    void on(CGLevelChangeNotice&) override;
    void on(CGCelebrationPointNotice&) override;
    void on(CGGetWorldCelebrationPointRes&) override;
    void on(CGUserConfigNotice&) override;
    // Missions, awards, guide
    void on(CGMissionListNotice&) override;
    void on(CGMissionNotice&) override;
    void on(CGAwardGettedNotice&) override;
    void on(CGSystemAnnounceNotice&) override;
    void on(CGMonthAndWeekCardNotice&) override;
    void on(CGSevenDaysNotice&) override;
    void on(CGTotalNumAndVipNotice&) override;
    void on(CGGuideNotice&) override;
    // The stores of other features
    void on(CGTopListSelfNotice&) override;
    void on(CGFameStoreNotice&) override;
    void on(CGInvestNotice&) override;
    void on(CGNaBuildingDrawingChgNotice&) override;
    void on(CGNaEventNotice&) override;
    void on(CGTrainEquipNotice&) override;
    void on(CGChatNotice&) override;
    void on(CGChatRecordNotice&) override;
    void on(CGDailyCityNotice&) override;
    void on(CGDailyCityNumNotice&) override;
    void on(CGDailyCityStationChgNotice&) override;
    void on(CGDailyCityInviteNotice&) override;
    void on(CGFightGroupInviteNotice&) override;
    void on(CGMarketTrainListRes&) override;
    void on(CGPeluOrderOptRes&) override;
    void on(CGPeluOrderOptDataRes&) override;
    void on(CGAlliedInfoNotice&) override;
    void on(CGAlliedMemberInfoNotice&) override;
    void on(CGAlliedListRes&) override;
    void on(CGAlliedApprovedNotice&) override;
    void on(CGAlliedInviteToJoinNotice&) override;
    void on(CGAllianceStationFightWinLastNotice&) override;
    void on(CGAllianceStationFightInviteNotice&) override;
    void on(CGFightGroupInfoNotice&) override;
    void on(CGFightGroupJoinNotice&) override;
    void on(CGFightGroupLeaveNotice&) override;
    void on(CGFightGroupDismissNotice&) override;

 private:
    // RequestRoad
    bool hand(const Outgoing& out) override;
    bool hasLock() const override { return info.HasLock != 0; }
    // GuideHost
    void showGuide(const StaticGuideBean& step, int focusStation) override;
    void hideGuide() override;
    void ReqSynGuide(int step) override;
    void answer(const AnyMessage& reply) override;
    void leaveForceGuide(int lastStep) override { lastGuideStep_ = lastStep; }

    void plugIn();
    void endForcedGuide(int lastStep);
    /// The forced guide plays with trains of its own, so news of the real ones waits for its end.
    template <class Notice>
    bool putOff(const Notice& notice) {
        if (!guidePassed()) afterGuide_.push_back([this, kept = notice]() mutable { on(kept); });
        return !guidePassed();
    }
    std::vector<std::function<void()>> afterGuide_;

    /// What alliances do rests while they settle their day.
    template <class Req, class Done>
    bool askAlliance(Req request, Done done, Ask how = {}) {
        how.settlementWindow = true;
        return ask(std::move(request), std::move(done), std::move(how));
    }
    Ask purchase(ErrorTexts texts = {});  // `received_` is complete when its answer comes
    /// As ShowError. When the gold doesn't suffice, a button named `pay` offers another way to pay.
    void showRefusal(int code, const std::string& pay, std::function<void()> otherwise);

    void onNaCargoChg(const std::vector<CGNaCargoListElement>& counts, bool clearFirst = false);
    ZoneCargoData zoneCargo_;
    void reopenZoneDialog(int buildingType);
    ZoneData zone_;

    void go(View view);
    void plan(int usetage, const TrainData* train);
    std::vector<int> routeToGo(int savedRoute) const;
    void checkFreeTrain() { guide_.CheckGuide_FreeTrain(info.Level, guidePassed()); }
    bool opensAllStations(const CGMissionListElement& mission) const;
    template <class Req>
    void advertise(int stationId);
    template <class Req>
    void askCaptain(Req request, Phrase<> thenSay = {}, ErrorTexts texts = {});
    template <class F>
    void changeCaptain(int captainId, F change);
    template <class Req, class Row, class Reply>
    void askRanking(int page, std::map<int, Row>& ranking, std::vector<Row> Reply::* rows);
    template <class Levels>
    void takeChaoZai(int trainId, const Levels& levels);
    template <class Req, class Pages>
    void askFightGroupPage(Pages& pages, int page, Ask how);
    void leftFightGroup(const std::string& farewell);
    void followTrain();                // the current one, when the server has moved it
    int plannedFrom_ = CUR_PANEL_MAP;  // the view in which a planning began

    LadderData ladder_;
    int topListRound_ = 0;                   // in which the weekly rankings were looked at
    std::weak_ptr<int> trainListsAsked_[2];  // each lives as long as its request waits

    bool drawing() const { return pending<CGLotteryRunReq>(); }
    void take(const CGGoldChangeNotice& notice);
    void take(const CGTokenChangeNotice& notice);
    std::vector<std::function<void()>> held_;  // winnings of a draw, in their order

    /// What came while a purchase was under way; its reply presents it.
    struct Received {
        int train = InvalidID;
        std::map<int, int> parts;  // number by type
    } received_;

    static bool isOrderNews(const AnyMessage& message);  // comes as a reply that nobody asked for
    std::string orderData_;                              // of the platform, for the order that follows

    void refuseNextApplicant();  // while all are being refused
    void applicantDealtWith(int applicantId, Phrase<'s'> outcome);
    void checkFreshAsf();
    void joinedAlliance(const std::string& name);
    void leftAlliance(const std::string& farewell);
    void forgetAlliance();
    using Invitation = std::shared_ptr<const CGAlliedInviteToJoinNotice>;
    void ReqAlliedInviteAccept(Invitation invitation);
    void ReqAlliedInviteRefused(Invitation invitation);
    template <class Field, class Value>
    void setOfAlliance(Field field, const Value& value);
    struct AllianceTalk {
        bool noticed = false;                  // the player's alliance, since it was asked for
        std::optional<CGAlliedListRes> found;  // comes ahead of a search's answer
        int64_t nextRefusal = 0;
        std::map<int, std::weak_ptr<const void>> invitations;  // by alliance; held by the box or the answer
        std::weak_ptr<const void> fightInviter;                // held by the box
        std::weak_ptr<const void> runSceneAsks;                // held by the request
    } allianceTalk_;

    void tellOf(int player, Phrase<'s'> text, Said why = Said::OnRequest);
    std::vector<std::function<void()>> nameless_;  // what waits for a name
    bool nameAwaited_ = false;                     // by the player, too

    int oldLevel_ = InvalidID;       // before the last rise, until the experience follows
    int lastGuideStep_ = InvalidID;  // of the forced guide, once it is over
    int64_t nextParking_ = 0;
    int64_t today_ = 0;  // whose draws have been counted
    bool missionsShown_ = false;
};

/// The one hub; null before the first player information.
extern GamePlayer* g_pGamePlayer;

/// How screens reach it. Dialogs exist only while there is one; views that outlive a login ask first.
inline GamePlayer& hub() { return *g_pGamePlayer; }
inline bool hasHub() { return g_pGamePlayer != nullptr; }
