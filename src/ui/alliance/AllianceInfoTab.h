// The alliance's first tab: who leads it, what it says, where it stands, and the ways to its other dialogs.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceInfoTab : public TabPage {
    /// A text of the alliance: members read it, officers write it.
    struct Words {
        MyLabelTTF* shown = nullptr;
        MyInput* typed = nullptr;
        MyButton* change = nullptr;
        void show(const std::string& text, bool writes) const;
    };
    using Field = std::string CGAlliedInfoNotice::*;
    using Request = void (GamePlayer::*)(const std::string&);

    void build() override;
    void opened() override;
    void refresh() override;
    Words words(float y, const std::string& name, const std::string& change, Field kept, Request send);
    void showName(MyLabelTTF* label, int CGAlliedInfoNotice::* officer);
    static void OnClickDisband();

    Words desc_, ann_;
    MyLabelTTF *name_ = nullptr, *leader_ = nullptr, *manager_ = nullptr, *members_ = nullptr;
    MyLabelTTF *rank_ = nullptr, *weekRank_ = nullptr, *bestRank_ = nullptr;
    MyLabelTTF *period_ = nullptr, *contribution_ = nullptr, *ownRank_ = nullptr;
    MyButton *leave_ = nullptr, *disband_ = nullptr, *tools_ = nullptr, *groupBuy_ = nullptr;
};
