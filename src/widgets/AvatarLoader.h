// A player's head picture in a given size, with the owner's label for the name.
#pragma once

#include "widgets/MyLabelTTF.h"

class AvatarLoader : public Node {
 public:
    explicit AvatarLoader(Size size = {60, 60});
    void DoLoad(int index, const std::string& name);
    void ShowDefault(int index);
    /// The same robot looks the same each time for one player.
    void LoadRobotLadderHead(int robotId, int playerId);
    void HttpGetImg(const std::string& url);
    void ShowHeadSp(Frame* frame);
    void Scale2(float width, float height);
    void SetAliasLabel(MyLabelTTF* label) { alias_ = label; }
    const std::string& GetAlias();

 private:
    void showName();
    void showSpinner(bool on);
    Size target_;
    std::string name_;
    Weak<MyLabelTTF> alias_;
    Sprite *head_ = nullptr, *spinner_ = nullptr;
    int index_ = 0;
};
