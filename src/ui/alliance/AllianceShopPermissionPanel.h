// Who may buy one of the store's goods; the leader gives and takes that right. Opened with the goods.
#pragma once

#include "panel/AllianceShopPermissionPanel.h"
#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceShopPermissionPanel : public GameDialogWith<panel::AllianceShopPermissionPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    std::vector<int> listed() const;

    bool hadHolders_ = false;  // at the opening: only then do they stand first
    std::vector<int> holders_;
    std::string search_;
    MyInput* field_ = nullptr;
    MyLabelTTF* goods_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
};
