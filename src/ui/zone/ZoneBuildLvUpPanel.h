// The next level of the trade centre, the design office or the institute, with its costs; or of a landscape,
// with what each of its levels gives.
#pragma once

#include "panel/ZoneBuildLvUpPanel.h"
#include "ui/zone/CostSheet.h"

class ZoneBuildLvUpPanel : public GameDialogWith<panel::ZoneBuildLvUpPanel, CostSheet> {
 private:
    void build() override;
    void refresh() override;
    std::vector<std::string> buildingLines() const;
    std::vector<std::string> landscapeLines() const;
    int type() const;
    void doOK();

    Node* levelPage_ = nullptr;
    MyPageList<std::pair<int, int>>* levels_ = nullptr;  // building, level
};
