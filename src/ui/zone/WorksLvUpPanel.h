// The question before a warehouse or a factory goes up one level.
#pragma once

#include "ui/zone/CostSheet.h"

class WorksLvUpPanel : public CostSheet {
 public:
    /// The level from which a building can go up. Without one there is only a word about that.
    static std::optional<int> levelToRaise(int building, const std::string& atHighest);

 protected:
    void open(int building, int level);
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
