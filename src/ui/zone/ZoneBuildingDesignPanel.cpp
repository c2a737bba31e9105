#include "ui/zone/ZoneBuildingDesignPanel.h"

#include "text/ZoneBuildingDesignPanel.h"

namespace text = texts::ZoneBuildingDesignPanel;

namespace {
constexpr int kRule = 52, kMostInEvent = 999;
}

void ZoneBuildingDesignPanel::open(const PanelArgs& args) {
    if (const auto* office = args.as<CGNaBuildingDesignUIRes>()) office_ = *office;
    OnShow();
}

void ZoneBuildingDesignPanel::build() {
    drawFrame(NA_BUILDING_ID_DESIGN, kRule,
              {text::tabDaily(), text::tabEvent(), text::rules(), text::upgrade()}, "pic/na_design_bg");
    button({240, 84}, Look::Yellow, text::log(), [this] {
        panels().open(Panel::ZoneLotteryRecordPanel,
                      onEventTab() ? NA_RECORD_DESIGN_ACTIVE : NA_RECORD_DESIGN_NORMAL);
    });
    design_ = button({480, 84}, Look::Yellow, text::design(), [this] {
        if (!onEventTab()) askHowMany(InputNum_Type_NaDesignLottery, NA_LOTTERY_DESIGN_NORMAL, office_.Num);
        else if (office_.InActive)
            askHowMany(InputNum_Type_NaDesignLottery, NA_LOTTERY_DESIGN_ACTIVE, kMostInEvent);
    });
}

void ZoneBuildingDesignPanel::refresh() {
    showLevel(text::title(office_.Lv), office_.Lv);
    tabs_->item(1)->setVisible(office_.InActive);
    design_->setEnabled(onEventTab() || office_.Num > 0);
    counter_->setVisible(!onEventTab());
    counter_->set(office_.Num, office_.Max, text::designsLeft(office_.Num, office_.Max));
}
