#include "ui/alliance/AllianceLogPanel.h"

#include "foundation/Func.h"
#include "text/AllianceLogCellRenderer.h"
#include "text/AllianceLogPanel.h"
#include "ui/alliance/AllianceParts.h"

namespace text = texts::AllianceLogPanel;

namespace {

namespace row = texts::AllianceLogCellRenderer;

constexpr int kLines = 9;
const GamePlayer::Ask kAsk{.repeat = GamePlayer::Repeat::Sent, .settlementWindow = true};

LogLine lineOf(const CGAllianceSendAwardLogElement& entry) {
    const auto kind = entry.Type == 0   ? row::allianceAward
                      : entry.Type == 1 ? row::firstAward
                                        : row::secondAward;
    return {entry.Playerid, [=, when = Func::FmtDtDm(static_cast<int64_t>(entry.Dt))](
                                const std::string& name) { return row::awarded(when, kind(), name); }};
}

LogLine lineOf(const CGAllianceStoreBuyLogElement& entry) {
    return {entry.Playerid, [when = Func::FmtDtDm(static_cast<int64_t>(entry.Dt)),
                             train = orEmpty(alliance::trainOfAward(entry.Awardid)).name](
                                const std::string& name) { return row::bought(when, name, train); }};
}

template <class Reply>
std::vector<LogLine> linesOf(const Reply& reply) {
    std::vector<LogLine> lines;
    for (const auto& entry : reply.List) lines.push_back(lineOf(entry));
    return lines;
}

}  // namespace

void AllianceLogPanel::build() {
    frame(text::title(), {.innerAt = {480, 280}, .innerSize = {576, 372}});
    picture({480, 280}, "pic/stripe_bg.png", {.z = 2});
    std::vector<Board> pages{page(), page()};
    for (const Tab tab : {Awards, Purchases})
        lists_[tab] = pages[tab].pagedList(
            {480, 280}, kLines, 1, {545, 39}, [] { return make<LogCell>(); },
            {.previous = {170, 291.5f}, .next = {790, 291.5f}, .counter = {480, 78}, .none = text::none});
    lists_[Purchases]->askForPages([this](int page) { reqAllianceStoreBuyLog(page); });
    tabs({{{255, 487}, text::tabAwards()}, {{349, 487}, text::tabPurchases()}}, [this](int tab) {
        load(tab);
    })->setPages(pages);
}

void AllianceLogPanel::load(int tab) {
    if (tab == Awards && !awards_) reqAllianceSendAwardLog();
    if (tab == Purchases && !purchases_) reqAllianceStoreBuyLog(1);
}

void AllianceLogPanel::reqAllianceSendAwardLog() { fetch(CGAllianceSendAwardLogReq{}, awards_, kAsk); }

void AllianceLogPanel::reqAllianceStoreBuyLog(int page) {
    request(
        CGAllianceStoreBuyLogReq{.Page = page},
        [this, page](const CGAllianceStoreBuyLogRes& reply) {
            purchases_ = reply;
            purchasePage_ = page;
        },
        kAsk);
}

void AllianceLogPanel::refresh() {
    if (awards_) lists_[Awards]->SetDataCurPage(linesOf(*awards_));
    if (purchases_)
        lists_[Purchases]->SetServerPage(
            linesOf(*purchases_), purchasePage_,
            static_cast<int>((int64_t{purchases_->AllNum} + kLines - 1) / kLines));
}
