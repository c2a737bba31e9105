// The leader's own dialog: handing the alliance over, naming its manager, giving the season's awards.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceMgrPanel : public GameDialog {
    /// A field for a player's id, and its button.
    struct Form {
        MyInput* input = nullptr;
        MyButton* ok = nullptr;
        MyLabelTTF* left = nullptr;  // awards
        int id = 0;                  // typed last; an empty field means it again
    };

    void build() override;
    void opened() override;
    void refresh() override;
    void heading(float y, const std::string& text, const std::string& hint);
    void form(Form& form, float y, const std::string& name, float width,
              std::function<void(const std::string& typed)> act);
    void OnClickChgOwner() const;
    void OnClickChgMgr(const std::string& typed) const;
    static void giveAward(int id, int type);

    Form owner_, manager_, awards_[2];
    bool asked_ = false;  // counts from before that are not shown
};
