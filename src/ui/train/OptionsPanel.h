// A small page of check boxes that stands in for a list while the player sets what it shows. The list keeps
// the choice and hears of each change.
#pragma once

#include "foundation/Phrase.h"
#include "player/GameDialog.h"

class OptionsPanel : public GameDialog {
 public:
 protected:
    struct Option {
        float y;
        Phrase<> text;
    };
    /// The options that are on, and who hears of a change.
    using Changed = std::function<void(const std::vector<bool>& on)>;
    void open(const std::vector<bool>& on, const Changed& changed);
    OptionsPanel(Phrase<> title, std::vector<Option> options)
        : GameDialog(Entry::Appears), title_(title), options_(std::move(options)) {}

 private:
    void build() override;
    void refresh() override;

    Phrase<> title_;
    std::vector<Option> options_;
    std::vector<bool> on_;
    Changed changed_;
    std::vector<ToggleItem*> boxes_;
};
