#include "ui/zone/NaXkzPanel.h"

#include <algorithm>
#include <tuple>

#include "panel/RulePanel.h"
#include "staticdata/FuncNames.h"
#include "text/NaXkzPanel.h"
#include "ui/main/SearchField.h"
#include "ui/zone/ZoneParts.h"
#include "widgets/Icons.h"

namespace text = texts::NaXkzPanel;

namespace {

constexpr int kRules = 49;

struct NaXkzCellRenderer : BoardCell<NaXkzData> {
    void show(int, const NaXkzData* row) override {
        if (!row) return;
        panel({}, "na_bg.png", {774, 84}, {16, 16, 28, 28});
        if (Sprite* icon = Func::newNaCargoImg(row->cid, {-340, 0}, {60, 60})) add(icon, 2);
        const int type = orEmpty(StaticMgr::GetStaticNaCargoBean(row->cid)).type;
        line({-298, 16}, Func::getNaCargoTypeStr(type), 120, {.size = 18, .color = {45, 111, 180}});
        line({-298, -14}, row->cname, 120, {.size = 22});
        label({-90, 0}, row->sname, {.size = 22, .fit = 170});
        picture({50, 0}, "emerald.png", {.z = 2, .fit = {34, 34}});
        line({74, 0}, std::to_string(row->price), 100, {.size = 22});
        label({270, 0}, orEmpty(hub().railway.getNaEvent(row->sid)).name,
              {.size = 22, .color = kBrown, .fit = 180});
    }
};

}  // namespace

void NaXkzPanel::build() {
    largeFrame(text::title());
    for (const auto& [x, heading] : {std::pair(190.f, text::cargo()),
                                     {390, text::station()},
                                     {560, text::price()},
                                     {750, text::event()}})
        label({x, 482}, heading, {.size = 22, .font = FN_HAIBAO});
    list_ = pagedList({480, 280}, 4, 1, {774, 90}, [] { return make<NaXkzCellRenderer>(); }, widePager());
    searchField(*this, {200, 68}, 210, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    button({820, 68}, Look::Yellow, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.8f});
    refreshOn({Change::Zone});
}

void NaXkzPanel::opened() {
    request(CGNaXkzInfoReq{.Stationid = 0}, [this](const CGNaXkzInfoRes& reply) {
        rows_.clear();
        for (const CGNaXkzListElement& permit : reply.List)
            rows_.emplace_back(permit.Stationid, permit.Price);
        std::ranges::sort(rows_, {},
                          [](const NaXkzData& row) { return std::tuple(row.cid, row.price, row.sid); });
    });
}

void NaXkzPanel::refresh() {
    std::vector<NaXkzData> found;
    for (const NaXkzData& row : rows_)
        if (matches(row.cname, search_) || matches(row.sname, search_)) found.push_back(row);
    list_->SetDataCurPage(std::move(found), search_);
}
