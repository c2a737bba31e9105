#include "ui/ranking/ToplistPanel.h"

#include "panel/TopListAwardPanel.h"
#include "text/ToplistPanel.h"
#include "ui/ranking/Footer.h"

namespace text = texts::ToplistPanel;

namespace {

constexpr int kWeeklyPages = GamePlayer::kWeeklyRanks / TopListCell::kPerPage;
constexpr int kOwnPlaceLevel = 50;

int firstRank(int page) { return (page - 1) * TopListCell::kPerPage + 1; }

template <class Reply>
std::vector<PlayerCard> cardsOf(const Reply& reply) {
    return TopListCell::all(reply.List);
}

std::vector<PlayerCard> cardsOf(const CGAllianceStationFightMainTlsRes& reply) {
    std::vector<PlayerCard> cards;
    for (const auto& row : reply.List) cards.push_back(TopListCell::of(row, reply.GroupList));
    return cards;
}

}  // namespace

void ToplistPanel::build() {
    frame(text::title(), {.innerAt = {480, 283}, .innerSize = {584, 350}});
    label({480, 124}, text::delayHint(), {.size = 16, .color = kRed});
    station_ = std::max(0, given().station);
    station_ ? buildStation() : buildWeekly();
}

void ToplistPanel::opened() { tabs_->choose(0); }

// --- The weekly rankings. The hub keeps their pages for the day.

void ToplistPanel::buildWeekly() {
    tabs_ = tabs(
        {{{240, 480}, text::tabIncome()}, {{309, 480}, text::tabCash()}, {{378, 480}, text::tabRun()}},
        [this](int) { turnWeekly(1); }, Look::Tab2Up, Look::Tab2Down);
    list_ = topList(*this);
    list_->askForPages([this](int page) { turnWeekly(page); });
    own_ = put(make<OwnRankCard>(), OwnRankCard::kAt, 8);
    footer(*this, "", text::hint());
    awards_ = button({722, 69}, Look::Blue, text::awards(), [] { panel::TopListAwardPanel::open(); });
    refreshOn({Change::Toplists});
}

/// Calls `show` with the chosen tab's rows by rank, and the request for a page of them.
template <class Show>
auto ToplistPanel::withWeekly(Show show) const {
    switch (tabs_->current()) {
        case kIncome:
            return show(hub().weeklyIncome, &GamePlayer::ReqWeeklyIncomeToplist);
        case kCash:
            return show(hub().weeklyCash, &GamePlayer::ReqWeeklyCashToplist);
        default:
            return show(hub().weeklyIncomePerDepart, &GamePlayer::ReqWeeklyIncomePerDepartToplist);
    }
}

void ToplistPanel::turnWeekly(int page) {
    page_ = page;
    hub().forgetOldTopLists();
    withWeekly([page](const auto& rows, auto request) {
        if (!rows.contains(firstRank(page))) (hub().*request)(page - 1);
    });
    redraw();
}

void ToplistPanel::refresh() {
    if (!own_) return;
    std::vector<PlayerCard> cards(TopListCell::kPerPage);
    withWeekly([&](const auto& rows, auto) {
        int rank = firstRank(page_);
        for (PlayerCard& card : cards)
            if (const auto row = rows.find(rank++); row != rows.end()) card = TopListCell::of(row->second);
    });
    list_->SetServerPage(cards, page_, kWeeklyPages);
    own_->show(ownPlace());
    awards_->setVisible(tabs_->current() == kIncome);
}

OwnRankCard::Place ToplistPanel::ownPlace() const {
    const auto& self = hub().topListSelf;
    if (!self || hub().info.Level < kOwnPlaceLevel) return {};
    const auto place = [](int rank, const std::string& caption, const BigNum& value) -> OwnRankCard::Place {
        if (rank < 1) return {};
        return {.rank = rank == NetInvalidID ? text::unranked() : std::to_string(rank),
                .heading = text::myRank(),
                .who = PlayerCard::id(hub().info.PlayerID).text,
                .caption = caption,
                .value = BigNum::toGameStr(value),
                .unit = text::gold()};
    };
    switch (tabs_->current()) {
        case kIncome:
            return place(self->IncomeRank, text::weekIncome(), self->Income);
        case kCash:
            return place(self->CashRank, text::cash(), self->Cash);
        default:
            return place(self->IncomeSingleDepartRank, text::run(), self->IncomeSingleDepart);
    }
}

// --- The fight for a station. Each page is asked for when it is turned to.

void ToplistPanel::buildStation() {
    tabs_ = tabs(
        {{{516, 480}, text::tabAttackers()}, {{585, 480}, text::tabHelpers()}, {{654, 480}, text::player()}},
        [this](int) {
            list_->SetServerPage({}, 1, 1);
            turnStation(1);
        },
        Look::Tab2Up, Look::Tab2Down);
    list_ = playerCards(*this, {482, 309}, {.previous = {170, 300}, .next = {792, 300}});
    list_->askForPages([this](int page) { turnStation(page); });
    footer(*this, "", text::stationHint());
    const StaticStationBean* station = StaticMgr::GetStation(station_);
    label({620, 66}, station ? station->name : text::station(), {.size = 24, .font = FN_HAIBAO});
}

void ToplistPanel::turnStation(int page) {
    switch (tabs_->current()) {
        case kMain:
            return askStation<CGAllianceStationFightMainTlsReq>(page);
        case kHelpers:
            return askStation<CGAllianceStationFightHelpTlsReq>(page);
        default:
            return askStation<CGAllianceStationFightAllPlayerReq>(page);
    }
}

template <class Req>
void ToplistPanel::askStation(int page) {
    Req what;
    what.StationID = station_;
    what.Page = page;
    request(what,
            [this, tab = tabs_->current()](const typename Req::Reply& reply) {
                if (tab == tabs_->current()) list_->SetServerPage(cardsOf(reply), reply.Page, reply.PageAll);
            },
            {.settlementWindow = true});
}
