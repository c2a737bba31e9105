#include "ui/zone/ZoneLotteryRecordPanel.h"

#include "foundation/Func.h"
#include "text/ZoneBuildingDesignPanel.h"
#include "text/ZoneLotteryRecordCell.h"

namespace {

struct ZoneLotteryRecordCell : BoardCell<std::string> {
    void show(int, const std::string* record) override {
        if (record) label({}, *record, {.size = 16, .box = {530, 39}});
    }
};

std::string lineOf(int kind, const CGZoneLotteryRecordElement& record) {
    const bool building = kind == NA_RECORD_DESIGN_NORMAL || kind == NA_RECORD_DESIGN_ACTIVE;
    return texts::ZoneLotteryRecordCell::gotDrawing(
        Func::FmtDtDm2(static_cast<int64_t>(record.Tm)),
        building ? orEmpty(StaticMgr::GetStaticZoneBuildShowBean(record.Cid)).name
                 : orEmpty(StaticMgr::GetTrain(record.Cid)).name);
}

}  // namespace

void ZoneLotteryRecordPanel::opened() {
    request(CGNaLotteryRecordReq{.Type = given().kind}, [this](const CGNaLotteryRecordRes& reply) {
        std::vector<std::string> records;
        for (const auto& record : reply.List) records.push_back(lineOf(given().kind, record));
        list_->SetData(records);
    });
}

void ZoneLotteryRecordPanel::build() {
    frame(texts::ZoneBuildingDesignPanel::log(), {.innerAt = {480, 280}, .innerSize = {576, 372}});
    picture({480, 280}, "pic/stripe_bg.png", {.z = 2});
    list_ = pagedList({480, 280}, 9, 1, {545, 39}, [] { return make<ZoneLotteryRecordCell>(); },
                      {.previous = {181, 291.5f},
                       .next = {780, 291.5f},
                       .counter = {480, 80},
                       .none = texts::ZoneLotteryRecordCell::none});
}
