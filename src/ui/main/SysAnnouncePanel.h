// The strips across the top in which the server's announcements run by, one after another.
#pragma once

#include "text/SysAnnouncePanel.h"
#include "text/SysAnnounceSysPanel.h"
#include "widgets/Board.h"

class SysAnnouncePanel : public Layer {
 public:
    struct Style {
        Phrase<> title;
        float fromTop;
        Color outline;
        uint8_t outlineAlpha;
        bool ofSystem;
    };
    explicit SysAnnouncePanel(const Style& style = {texts::SysAnnouncePanel::title, 167, kInk, 169, false});

    void update(float seconds) override;

 private:
    void run(const std::string& text);
    void FlyEndHandler();

    bool ofSystem_;
    Sprite* bar_;
    MyLabelTTF* message_;
    double elapsed_ = 0, nextCheck_ = 0;
};

class SysAnnounceSysPanel : public SysAnnouncePanel {
 public:
    SysAnnounceSysPanel()
        : SysAnnouncePanel({texts::SysAnnounceSysPanel::title, 127, {255, 0, 0}, 255, true}) {}
};
