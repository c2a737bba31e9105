/*
 * Stores what replies tell about the season and the group, and answers from it whether there are
 * opponents to show and how often goods were bought.
 */
#include "data/FightGroupMgr.h"

#include <utility>

#include "foundation/Func.h"

void FightGroupMgr::setFightGroupInfoRes(const CGFightGroupInfoRes& reply) {
    startTm = static_cast<int64_t>(reply.StartTm);
    // Season and round come in one number: 1207 is season 12, round 7.
    season = reply.SrData / 100;
    round = reply.SrData % 100;
    toldTm = Func::GetServerTm();
}

const CGFightGroupOppRes* FightGroupMgr::getFightGroupOpp() const {
    const auto& reply = opponents.reply;
    // Points into the stored reply, so it must not be kept once that is replaced.
    return reply && reply->Res == 0 && reply->AllNumber >= 1 ? &*reply : nullptr;
}

void FightGroupMgr::resetTopListPage() {
    topList = {};
    winList = {};
}

void FightGroupMgr::setBuyLog(const CGFightGroupBuyLogRes& reply) {
    haveBuyLogData = true;
    for (const CGFightGroupBuyLogElement& element : reply.List) buyCounts_[element.GoodsID] = element.Num;
}

int FightGroupMgr::getBuyCount(int goodsId) const {
    const auto count = buyCounts_.find(goodsId);
    return count == buyCounts_.end() ? 0 : count->second;
}

void FightGroupMgr::forgetGroup() {
    // Starting from a fresh object means that a new field is forgotten too, unless it is copied
    // here.
    FightGroupMgr fresh;
    fresh.startTm = startTm, fresh.season = season, fresh.round = round, fresh.toldTm = toldTm;
    *this = std::move(fresh);
}
