#include "ui/contests/LeagueReportPanel.h"

#include "foundation/Func.h"

namespace {

constexpr float kLeft = 323, kRight = 637;
constexpr int kWon = 2;
constexpr Color kCaption{28, 98, 180};

Board::Text loud(float size) {
    return {.size = size, .color = kWhite, .stroke = 2, .font = FN_HAIBAO, .fit = 520};
}

}  // namespace

void LeagueReportPanel::show(std::vector<Report> reports) {
    reports_ = std::move(reports);
    index_ = 0;
    OnShow();
}

void LeagueReportPanel::build() {
    frame(words_.title(), {.innerAt = {480, 280}});
    picture({480, 280}, "gongsibaobiao_background.png", {.z = 2});
    picture({480, 333}, "baobiao.png", {.z = 2});  // its frames lie around the heads
    picture({480, 330}, "vs.png", {.z = 3, .scale = 0.5f});
    sheet_ = page().node();
    // The left arrow leads on through the list.
    arrows_ = arrows({161, 280.5f}, {800, 280.5f}, [this](int step) {
        index_ -= step;
        refresh();
    });
}

void LeagueReportPanel::refresh() {
    const int count = static_cast<int>(reports_.size());
    index_ = std::clamp(index_, 0, std::max(count - 1, 0));
    arrows_.show(count - 1 - index_, count);
    sheet_->removeAll();
    Board on(sheet_);
    if (reports_.empty()) {
        on.label({480, 482}, words_.noReport(), loud(26));
        on.label({480, 240}, words_.noResult(), loud(50));
        return;
    }

    const Report& report = reports_[static_cast<size_t>(index_)];
    const AllianceLeague& league = hub().alliance.league;
    const bool running = report.round == league.getOvoSmallRound();
    const std::string date = Func::FmtDtD(league.getOvoTmBySmallRound(report.round));
    on.label({480, 482}, (running ? words_.running : words_.round)(date, report.round), loud(26));
    showSide(on, kLeft, report.own, running);
    if (report.opponent) showSide(on, kRight, *report.opponent, running);
    else on.picture({kRight, 350}, "null.png");

    const BigNum theirs = report.opponent ? report.opponent->score : BigNum{};
    if (report.result >= 0 && report.result <= kWon) {
        Text result = loud(50);
        result.color = report.result == kWon ? kLightGreen : kLightRed;
        on.label({480, 240}, words_.results[report.result](), result);
    } else if (report.own.score != theirs) {
        on.picture({report.own.score > theirs ? kLeft - 76 : kRight + 76, 368}, "lingxian.png", {.z = 50});
    }
}

void LeagueReportPanel::showSide(Board& on, float x, const Side& side, bool running) {
    const Text plain{.size = 18, .fit = 200}, caption{.color = kCaption},
        figure{.size = 24, .font = FN_HAIBAO, .fit = 190};
    auto* name = on.label({x, 272}, side.name, plain);
    if (side.player < 1) return;
    on.head({x, 350}, side.player, side.name.empty() ? name : nullptr);
    on.label({x, 404}, side.id, plain);
    on.label({x, 240}, words_.count(), caption);
    on.label({x, 213}, running ? side.count : words_.noResult(), figure);
    on.label({x, 183}, words_.score(), caption);
    on.label({x, 156}, BigNum::toGameStr(side.score), figure);
}
