#include "ui/zone/ZoneResearchPanel.h"

#include "panel/ZoneLotteryRecordPanel.h"
#include "text/ZoneResearchPanel.h"

namespace text = texts::ZoneResearchPanel;

namespace {
constexpr int kRule = 53;
}

void ZoneResearchPanel::build() {
    auto [equipment, drawings] =
        drawFrame(NA_BUILDING_ID_RESEARCH, kRule,
                  {text::tabEquipment(), text::tabTrainDrawings(), text::rules(), text::upgrade()},
                  "pic/na_reserach_bg");
    const auto draw = [this](Board& on, Vec2 at, int lottery) {
        draws_.push_back(on.button(at, Look::Yellow, text::research(), [this, lottery] {
            askHowMany(InputNum_Type_NaReserchLottery, lottery, left());
        }));
    };
    draw(equipment, {199, 220}, NA_LOTTERY_RESEARCH_1);
    draw(equipment, {480, 220}, NA_LOTTERY_RESEARCH_2);
    draw(equipment, {761, 220}, NA_LOTTERY_RESEARCH_3);
    draw(drawings, {480, 84}, NA_LOTTERY_RESEARCH_TRAIN_DRAWING);
    drawings.button({240, 84}, Look::Yellow, text::log(),
                    [] { panel::ZoneLotteryRecordPanel::open({.kind = NA_RECORD_RESEARCH_TRAIN_DRAWING}); });
}

int ZoneResearchPanel::left() const {
    return tabs_->current() == 0 ? given().institute.Num : given().institute.DrawNum;
}

void ZoneResearchPanel::refresh() {
    showLevel(text::title(given().institute.Lv), given().institute.Lv);
    for (MyButton* draw : draws_) draw->setEnabled(left() > 0);
    const int most = tabs_->current() == 0 ? given().institute.Max : given().institute.DrawMax;
    counter_->set(left(), most, text::researchesLeft(left(), most));
}
