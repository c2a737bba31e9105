#include "ui/contests/AllianceStationFightTeamPanel.h"

#include "staticdata/StaticMgr.h"
#include "text/AllianceStationFightTeamCellRenderer.h"
#include "text/AllianceStationFightTeamPanel.h"
#include "ui/alliance/AllianceParts.h"
#include "widgets/AvatarLoader.h"

namespace text = texts::AllianceStationFightTeamPanel;
using namespace alliance;

struct AllianceStationFightTeamPanel::Row {
    std::string name;
    int leader, alliedId = 0;
    bool isOwn = false, mayKick = false;
    std::vector<BigNum> scores{};  // at the team's stations
};

namespace {

namespace cell = texts::AllianceStationFightTeamCellRenderer;
using Row = AllianceStationFightTeamPanel::Row;

constexpr float kMiddle = 480;

/// From the middle of a row.
float columnOf(size_t station) { return 15 + 100 * static_cast<float>(station); }

class AllianceStationFightTeamCellRenderer : public BoardCell<Row> {
    void show(int, const Row* row) override {
        if (!row) return;
        const Text small{.size = 16, .fit = 92};
        picture({}, "paiweisai_ranklistbg.png");
        head({-228, 0}, row->leader)->setZ(5);
        line({-190, 22}, row->name, 155, small);
        line({-190, 0}, cell::leaderId(row->leader), 155, small);
        line({-190, -22}, row->isOwn ? cell::myAlliance() : cell::ally(), 155, small);
        for (size_t i = 0; i < row->scores.size(); ++i)
            if (row->scores[i] > BigNum{}) label({columnOf(i), 20}, BigNum::toGameStr(row->scores[i]), small);
        const auto kick = [id = row->alliedId, question = cell::askRemove(row->name)] {
            ui::ask(question, [id] { hub().reqAllianceStationFightKickHelp(id); });
        };
        if (row->mayKick) button({columnOf(1), -18}, "sold", cell::remove(), kick, {.scale = 0.8f});
    }
};

BigNum scoreOf(const CGAllianceStationFightGroupRes& team, int alliedId, int station) {
    for (const auto& one : team.AssList)
        if (one.AlliedId == alliedId && one.StationId == station) return one.Score;
    return {};
}

}  // namespace

void AllianceStationFightTeamPanel::open() {
    OnShow();
    list_->GotoPage(1);
}

void AllianceStationFightTeamPanel::build() {
    frame(text::title(), {.innerAt = {kMiddle, 290}, .innerSize = {576, 372}});
    for (size_t i = 0; i < std::size(stations_); ++i)
        stations_[i] = label({kMiddle + columnOf(i), 445}, "", {.font = FN_HAIBAO, .fit = 92});
    list_ = pagedList({kMiddle, 290}, 3, 1, {532, 88},
                      [] { return make<AllianceStationFightTeamCellRenderer>(); },
                      {.previous = {181, 291.5f}, .next = {780, 291.5f}});
    leaderId_ = field(*this, {535, 69}, 250, 9, text::leaderIdHint(), MyInput::Spec::Number);
    invite_ = button(kMainButton, Look::Blue, text::invite(), [this] { OnClickInvite(); });
    quit_ = button(kMainButton, Look::Blue, text::leave(),
                   [] { ui::ask(text::askLeave(), [] { hub().reqAllianceStationFightQuitHelp(); }); });
    refreshOn({Change::Alliance});
}

void AllianceStationFightTeamPanel::refresh() {
    const AllianceMgr& own = hub().alliance;
    const auto team = given().own.value_or(CGAllianceStationFightGroupRes{});
    const bool helps = team.MainAlliedId != 0 && team.MainAlliedId != own.ownId();
    const bool invites = given().own && !helps && own.holdsOffice(hub().info.PlayerID);
    quit_->setVisible(helps && own.isLeader);
    invite_->setVisible(invites);
    leaderId_->setVisible(invites);

    std::vector<int> stations;
    for (MyLabelTTF* heading : stations_) {
        const size_t i = stations.size();
        const bool used = i < team.MainStationList.size();
        if (used) stations.push_back(team.MainStationList[i].StationID);
        heading->SetString(used ? orEmpty(StaticMgr::GetStation(stations.back())).name : "");
    }
    std::vector<Row> rows;
    for (const auto& helper : given().helpers) rows.push_back({helper.AlliedName, helper.LeaderID});
    for (const auto& one : team.AList) {
        const bool isOwn = one.AlliedId == own.ownId();
        rows.push_back({one.AlliedName, one.LeaderID, one.AlliedId, isOwn, !isOwn && !helps && own.isLeader});
        for (const int station : stations) rows.back().scores.push_back(scoreOf(team, one.AlliedId, station));
    }
    list_->SetDataCurPage(rows);
}

void AllianceStationFightTeamPanel::OnClickInvite() {
    const std::string typed = leaderId_->GetContentStr();
    const int id = typedId(typed);
    if (typed.empty()) ui::notice(text::idMissing());
    else if (id < 1) ui::notice(text::idNotNumber());
    else if (id == hub().info.PlayerID) ui::notice(text::notYourself());
    else hub().reqAllianceStationFightInvite(id);
}
