// The chat: what was said last in the world and in the alliance, a line to write, and the speakers that the
// world channel takes.
#pragma once

#include "engine/TableView.h"
#include "player/GameDialog.h"

/// A stretch of text, or the number of an emoticon.
struct ChatPiece {
    std::string text;
    int emoticon = 0;
    bool operator==(const ChatPiece&) const = default;
};
/// Emoticons are written as a colon and two digits, ":01" to ":30".
std::vector<ChatPiece> chatPieces(std::string_view text);

class ChatPanel : public GameDialog {
 public:
    static constexpr int kEmoticons = 30;

    void OnShow() override;
    void OnHide() override { OnHideBack(); }  // it leaves where it came from

    /// Whether new lines are kept from flying over the screen.
    bool getBarrageSet() const { return barrage_ && barrage_->index() == 1; }

    /// A chat text with its emoticons in one line, which begins at the node's place and has its middle there.
    static Node* richLabel(std::string text, float fontSize, Color color);

 private:
    struct Line {
        int sender;
        std::string text;
        bool operator==(const Line&) const = default;
    };
    class ChatLstElem;

    void build() override;
    void refresh() override;
    void onChooseEmotion(const std::string& code);
    void onClickSend();

    std::vector<Line> lines_;  // newest first
    Tabs* tabs_ = nullptr;     // by channel
    TableView* list_ = nullptr;
    Node *speakers_ = nullptr, *emoticons_ = nullptr;
    MyLabelTTF *speakerCount_ = nullptr, *none_ = nullptr;
    ToggleItem* barrage_ = nullptr;
    MyInput* input_ = nullptr;
};
