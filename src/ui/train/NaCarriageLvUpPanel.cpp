#include "ui/train/NaCarriageLvUpPanel.h"

#include "text/NaCarriageLvUpPanel.h"

namespace text = texts::NaCarriageLvUpPanel;

void NaCarriageLvUpPanel::refresh() {
    const TrainData* train = hub().railway.GetTrainDataByID(given().train);
    if (!train) return gone();
    const int carriages = train->train.NaCarriageNum;
    const StaticNaCarriageLvupBean* row = StaticMgr::GetNaCarriageLvupBean(carriages + 1);
    button_->setEnabled(row);
    if (!row) return write(text::zoneCarriages(carriages), {});
    write(text::zoneCarriages(carriages),
          {text::needs(), "", text::achievementLevel(row->achievement), text::groupLevel(row->groups),
           text::carriages(row->carriages), text::greenCrystals(row->greenCrystals)});
}

void NaCarriageLvUpPanel::act() {
    ui::ask(text::askAdd(), weakly(this, [this] {
                const int id = given().train;
                close();
                hub().reqNaCarriageLvUp(id);
            }));
}
