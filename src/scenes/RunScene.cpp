#include "scenes/RunScene.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/Func.h"

namespace {

constexpr double kPassInterval = 300;                          // seconds
constexpr float kPassSpeed = 70, kLeft = -700, kRight = 1700;  // where passing trains appear and vanish
constexpr float kLongestRest = 3;                              // seconds, after which the player gets out
constexpr int kMembersOfPage = 6;
constexpr float kRails = 175, kRailsBehind = kRails + 24, kRailsBefore = kRails - 34;

int any(int count) { return Func::RandRange(0, count - 1); }

/// One of somebody's trains, one of the better ones if he has any. Null when we know none of them.
const StaticTrainBean* choose(const std::vector<CGPlayerTrainListElement>& trains) {
    std::vector<const StaticTrainBean*> known, better;
    for (const CGPlayerTrainListElement& train : trains)
        if (const StaticTrainBean* type = StaticMgr::GetTrain(train.TrainTypeID))
            (type->gems >= 1 ? better : known).push_back(type);
    const auto& from = better.empty() ? known : better;
    return from.empty() ? nullptr : from[any(static_cast<int>(from.size()))];
}

}  // namespace

RunSceneBg::RunSceneBg() : lowTrains(make<Node>()), trains(make<Node>()), highTrains(make<Node>()) {
    auto* sky = make<Sprite>("bg1.png");
    sky->setPosition(SCR_W2, 768 - sky->size().h / 2);
    sky->setScale((SCR_W + 50) / sky->size().w, 1);
    add(sky, 1);
    constexpr struct {
        const char* name;
        float y;
        int z;
    } strips[] = {
        {"bg_map_", 203, 10}, {"bg_tree_", 176, 20}, {"font_ground_", 0, 45}, {"font_tree_", 0, 70}};
    for (size_t i = 0; i < std::size(strips); ++i) {
        add(strips_[i] = make<TscAni>(strips[i].name, ".png", 5), strips[i].z);
        strips_[i]->setPosition(0, strips[i].y);
    }
    add(lowTrains, 30);
    add(trains, 40);
    add(highTrains, 50);
    SetSpeed(1);
}

void RunSceneBg::SetSpeed(float factor) {
    float speed = 37.5f;  // what is nearer passes faster
    for (TscAni* strip : strips_) {
        strip->SetSpeed(factor * speed);
        speed *= 2;
    }
}

RunScene::RunScene() {
    add(landscape_ = make<RunSceneBg>(), 10);
    scheduleUpdate();
}

void RunScene::ShowTrain(int trainId) {
    const TrainData* train = hub().railway.GetTrainDataByID(trainId);
    if (!train) return;
    train_ = trainId;
    rest_ = 0;
    const double speed = train->GetTrainSpeed(hub().railway);
    landscape_->SetSpeed((std::min(static_cast<float>(speed), 100.f) - 100) / 350 + 1);
    landscape_->trains->removeAll();
    sceneTrain_ = nullptr;
    refreshShowTrain();
    passes_.try_emplace(trainId, OtherPlayerTrainInfo_t{clock_ + kPassInterval, clock_});
    dropPassing();
}

void RunScene::refreshShowTrain() {
    const TrainData* train = hub().railway.GetTrainDataByID(train_);
    if (!train) return;
    if (!sceneTrain_) {
        landscape_->trains->add(sceneTrain_ = make<SceneTrain>(train->train.TrainTypeID, ACT_RUN));
        sceneTrain_->setPosition(SCR_W2 + 20, kRails);
    }
    sceneTrain_->SetCurTD(*train);
}

void RunScene::update(float seconds) {
    clock_ += seconds;
    if (!isShown() || !hasHub()) return dropPassing();
    if (watch_.take().any({Change::Train, Change::Trains, Change::Captains, Change::Goods}))
        refreshShowTrain();
    // A captain's train may have to charge before it goes on, and an idle run ends without a word, as does
    // one whose train is taken out of service.
    const TrainData* train = hub().railway.GetTrainDataByID(train_);
    rest_ = !train || !train->IsRunning() ? rest_ + seconds : 0;
    if (rest_ > kLongestRest) return train ? hub().SwitchTrain(train_) : hub().OnExit();
    const auto pass = passes_.find(train_);
    if (pass == passes_.end()) return;
    if (clock_ > pass->second.next) {
        pass->second.start = clock_;
        pass->second.next = clock_ + kPassInterval;
        inviteTrain();
    }
    movePass(pass->second);
}

// ---- other trains

/// A train of the player's alliance, or else anybody's.
void RunScene::inviteTrain() {
    const auto& alliance = hub().alliance.ain;
    if (!alliance) return startRobotPass();
    const int pages = std::max((alliance->CurMember + kMembersOfPage - 1) / kMembersOfPage, 1);
    const Weak<RunScene> self = this;
    hub().ReqAlliiedMemberList(
        Func::RandRange(1, pages), [self, own = train_](const CGAlliedMemberListRes& reply) {
            if (!self) return;
            std::vector<int> others;
            for (const auto& member : reply.MemberList)
                if (member.PlayerID != hub().info.PlayerID) others.push_back(member.PlayerID);
            const int next = others.empty() ? RobotID : others[any(static_cast<int>(others.size()))];
            if (next != RobotID) self->askForTrains(next, own);
            else if (own == self->train_) self->startRobotPass();
        });
}

void RunScene::askForTrains(int player, int ownTrain) {
    hub().ReqPlayerTrainList(
        player, true, [self = Weak<RunScene>(this), player, ownTrain](const CGPlayerTrainListRes& reply) {
            if (self) self->startPass(player, choose(reply.PlayerTrainList), ownTrain);
        });
}

void RunScene::startRobotPass() {
    const auto& types = StaticMgr::GetTrainVec()->m_vec;
    startPass(RobotID, types.empty() ? nullptr : types[any(static_cast<int>(types.size()))], train_);
}

void RunScene::startPass(int player, const StaticTrainBean* type, int ownTrain) {
    const TrainData* own = hub().railway.GetTrainDataByID(ownTrain);
    if (!type || !own || ownTrain != train_) return;  // the player may have turned to another train meanwhile
    OtherPlayerTrainInfo_t& pass = passes_.at(ownTrain);
    pass.type = type->id;
    pass.player = player;
    pass.direction = own->GetTrainSpeed(hub().railway) > type->speed ? 1 : -1;
}

void RunScene::movePass(OtherPlayerTrainInfo_t& pass) {
    if (!pass.type) return;
    const float way = static_cast<float>(clock_ - pass.start) * kPassSpeed;
    const float x = pass.direction > 0 ? kLeft + way : kRight - way;
    if (x > kRight || x < kLeft) {
        pass.type = 0;
        return dropPassing();
    }
    if (!passing_) {
        passing_ = make<SceneTrain>(pass.type, ACT_RUN);
        passing_->SetTrainNamePlayerId(pass.player);
        (pass.direction > 0 ? landscape_->lowTrains : landscape_->highTrains)->add(passing_);
    }
    passing_->setPosition(x, pass.direction > 0 ? kRailsBehind : kRailsBefore);
}

void RunScene::dropPassing() {
    if (passing_) passing_->removeFromParent();
    passing_ = nullptr;
}
