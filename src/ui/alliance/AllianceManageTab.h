// The tab on which officers run the alliance: recruiting, applicants, invitations, its size and its upkeep.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceManageTab : public TabPage {
    void build() override;
    void opened() override;
    void refresh() override;
    void showSizes(const CGAlliedInfoNotice& info, bool officer);
    static void OnClickDealApply();
    void OnClickSendInvited();
    void OnClickImprove();

    int limit_ = 0, target_ = 0;  // members: as it was when the target was chosen, and to come
    alliance::SizeChoice sizes_;
    Tabs* recruiting_ = nullptr;
    MyLabelTTF* guestCaption_ = nullptr;
    MyInput* guest_ = nullptr;
    MyLabelTTF *applicants_ = nullptr, *paidUntil_ = nullptr, *overdue_ = nullptr;
    MyLabelTTF *price_ = nullptr, *upkeep_ = nullptr;
    MyButton *invite_ = nullptr, *deal_ = nullptr, *pay_ = nullptr, *improve_ = nullptr;
};
