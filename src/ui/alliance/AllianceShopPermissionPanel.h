// Who may buy one of the store's goods; the leader gives and takes that right. Opened with the goods.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceShopPermissionPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    std::vector<int> listed() const;

    int goodsId_ = 0;
    bool hadHolders_ = false;  // at the opening: only then do they stand first
    std::vector<int> members_, holders_;
    std::string search_;
    MyInput* field_ = nullptr;
    MyLabelTTF* goods_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
};
