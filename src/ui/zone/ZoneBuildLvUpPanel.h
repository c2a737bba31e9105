// The next level of the trade centre, the design office or the institute, with its costs; or of a landscape,
// with what each of its levels gives.
#pragma once

#include "ui/zone/CostSheet.h"

class ZoneBuildLvUpPanel : public CostSheet {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    std::vector<std::string> buildingLines() const;
    std::vector<std::string> landscapeLines() const;
    int type() const;
    void doOK();

    int building_ = 0;
    int64_t dataId_ = 0;
    CGNaBuildLvupCheckRes check_;
    Node* levelPage_ = nullptr;
    MyPageList<std::pair<int, int>>* levels_ = nullptr;  // building, level
};
