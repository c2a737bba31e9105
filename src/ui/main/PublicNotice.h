// The notice board: news, events and previews as pages of text, and letters that are read one at a time.
#pragma once

#include "player/GameDialog.h"

class PublicNotice : public GameDialog {
 public:
    PublicNotice() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;
    void SetContent(const std::vector<Board>& pages);

    std::vector<std::string> letters_;
    int letter_ = 0;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
