// Guards a province that is not open yet: picture, name, and a challenge that makes the province the next to open.
#pragma once

#include <map>
#include <vector>

#include "staticdata/StaticMgr.h"
#include "widgets/MyMenu.h"

/// The provinces that border on an open one. By id: status of the known ones.
std::vector<int> nearProvinces(const std::map<int, int>& provinces);

class Boss : public Node {
public:
    explicit Boss(const StaticProvinceNearBean& row);
    int province() const { return province_; }
    void HideChallengeBtn(bool visible) { challenge_->setVisible(visible); }
    /// Empty: nothing is written.
    void SetProgress(const std::string& progress) { progress_->SetString(progress); }

private:
    void onChallengeBossClicked();
    int province_;
    std::string name_;
    MyButton* challenge_;
    MyLabelTTF* progress_;
};
