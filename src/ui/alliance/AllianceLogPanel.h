// Who was given the alliance's awards, and who bought what in its store.
#pragma once

#include "ui/main/LogLine.h"

class AllianceLogPanel : public GameDialog {
 public:
    AllianceLogPanel() : GameDialog(Entry::Appears) {}

 private:
    enum Tab { Awards, Purchases };

    void build() override;
    void opened() override { load(Awards); }
    void refresh() override;
    void load(int tab);  // unless it is there
    void reqAllianceSendAwardLog();
    void reqAllianceStoreBuyLog(int page);

    std::optional<CGAllianceSendAwardLogRes> awards_;
    std::optional<CGAllianceStoreBuyLogRes> purchases_;
    int purchasePage_ = 1;
    MyPageList<LogLine>* lists_[2] = {};
};
