// The question before a warehouse or a factory goes up one level.
#pragma once

#include "ui/zone/CostSheet.h"

class WorksLvUpPanel : public CostSheet {
 public:
    void open(const PanelArgs& args) override;
    /// From the building's own dialog. At the highest level there is only a word about that.
    static void offer(Panel sheet, int building, const std::string& atHighest);

 protected:
    struct Words {
        std::string capacity, needsProsperity, upgrade, askUpgrade, levels;
    };
    virtual Words words(int capacity, int prosperity, int level) const = 0;

 private:
    void build() override;
    void refresh() override;
    Words words() const;

    int building_ = 0, level_ = 0;
};
