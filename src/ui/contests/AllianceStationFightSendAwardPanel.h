// What the alliance has won at the stations, which its leader hands out. Opened with the stock.
#pragma once

#include "panel/AllianceStationFightSendAwardPanel.h"
#include "player/GameDialog.h"

class AllianceStationFightSendAwardPanel : public GameDialogWith<panel::AllianceStationFightSendAwardPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void OnClickGiveAward();

    struct Prize {
        int idx, left;
        std::string station;
    };
    std::vector<Prize> stock_;
    size_t selected_ = 0;
    int memberId_ = 0;  // stays for the next award, unless another is typed
    std::vector<MyButton*> slots_;
    MyLabelTTF *station_ = nullptr, *count_ = nullptr, *nothing_ = nullptr, *leaderOnly_ = nullptr;
    MyInput* input_ = nullptr;
    MyButton* send_ = nullptr;
};
