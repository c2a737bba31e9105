#include "ui/zone/ZoneBuildingDesignPanel.h"

#include "panel/ZoneLotteryRecordPanel.h"
#include "text/ZoneBuildingDesignPanel.h"

namespace text = texts::ZoneBuildingDesignPanel;

namespace {
constexpr int kRule = 52, kMostInEvent = 999;
}

void ZoneBuildingDesignPanel::build() {
    drawFrame(NA_BUILDING_ID_DESIGN, kRule,
              {text::tabDaily(), text::tabEvent(), text::rules(), text::upgrade()}, "pic/na_design_bg");
    button({240, 84}, Look::Yellow, text::log(), [this] {
        panel::ZoneLotteryRecordPanel::open(
            {.kind = onEventTab() ? NA_RECORD_DESIGN_ACTIVE : NA_RECORD_DESIGN_NORMAL});
    });
    design_ = button({480, 84}, Look::Yellow, text::design(), [this] {
        if (!onEventTab())
            askHowMany(InputNum_Type_NaDesignLottery, NA_LOTTERY_DESIGN_NORMAL, given().office.Num);
        else if (given().office.InActive)
            askHowMany(InputNum_Type_NaDesignLottery, NA_LOTTERY_DESIGN_ACTIVE, kMostInEvent);
    });
}

void ZoneBuildingDesignPanel::refresh() {
    showLevel(text::title(given().office.Lv), given().office.Lv);
    tabs_->item(1)->setVisible(given().office.InActive);
    design_->setEnabled(onEventTab() || given().office.Num > 0);
    counter_->setVisible(!onEventTab());
    counter_->set(given().office.Num, given().office.Max,
                  text::designsLeft(given().office.Num, given().office.Max));
}
