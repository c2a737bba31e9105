// A small page of check boxes that stands in for a list while the player sets what it shows. The list keeps
// the choice and hears of each change.
#pragma once

#include "player/GameDialog.h"

class OptionsPanel : public GameDialog {
 public:
    struct Choice {
        std::vector<bool> on;
        std::function<void(const std::vector<bool>& on)> changed;
    };
    void open(const PanelArgs& args) override;

 protected:
    struct Option {
        float y;
        int text;
    };
    OptionsPanel(const char* group, int title, std::vector<Option> options)
        : GameDialog(Entry::Appears), group_(group), title_(title), options_(std::move(options)) {}

 private:
    void build() override;
    void refresh() override;

    const char* group_;
    int title_;
    std::vector<Option> options_;
    Choice choice_;
    std::vector<ToggleItem*> boxes_;
};
