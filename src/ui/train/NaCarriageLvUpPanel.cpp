#include "ui/train/NaCarriageLvUpPanel.h"

void NaCarriageLvUpPanel::open(const PanelArgs& args) {
    train_ = static_cast<int>(args[0]);
    OnShow();
}

void NaCarriageLvUpPanel::refresh() {
    const TrainData* train = hub().railway.GetTrainDataByID(train_);
    const int carriages = train ? train->train.NaCarriageNum : 0;
    const StaticNaCarriageLvupBean* row = StaticMgr::GetNaCarriageLvupBean(carriages + 1);
    button_->setEnabled(row);
    if (!row) return write(text(0, carriages), {});
    write(text(0, carriages),
          {text(1), "", text(2, row->i(1)), text(3, row->i(3)), text(4, row->i(2)), text(5, row->i(4))});
}

void NaCarriageLvUpPanel::act() {
    ui::ask(text(6), weakly(this, [this] {
                const int id = train_;
                close();
                hub().ask(CGNaCarriageLvUpReq{.TrainID = id}, [id](auto&) {
                    if (TrainData* train = g_pGamePlayer->railway.GetTrainDataByID(id))
                        ++train->train.NaCarriageNum;
                    g_pGamePlayer->changes.report(Change::Train, id);
                    ui::notice(lang("GamePlayer", 164));
                });
            }));
}
