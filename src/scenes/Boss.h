// Guards a province that is not open yet: picture, name, and a challenge that makes the province the next to
// open.
#pragma once

#include "staticdata/StaticMgr.h"
#include "widgets/MyMenu.h"

class Boss : public Node {
 public:
    explicit Boss(const StaticProvinceNearBean& row);
    int province() const { return province_; }
    void showChallenge(bool on) { challenge_->setVisible(on); }
    void SetProgress(const std::string& progress) { progress_->SetString(progress); }
    /// On his figure, while he can be challenged.
    bool takesTap(Vec2 onScreen) const;
    void onChallengeBossClicked();

 private:
    int province_;
    std::string name_;
    Sprite* figure_;
    MyButton* challenge_;
    MyLabelTTF* progress_;
};
