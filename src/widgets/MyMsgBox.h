// The modal message box: questions, notices and the waiting box on one stack above a dim mask.
// Waiting boxes stay on top; whatever opens meanwhile waits beneath them.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Node.h"
#include "foundation/Constants.h"
#include "widgets/MyButton.h"

class MyMaskLayer;
class MyMenu;

class MyMsgBox : public Layer {
 public:
    using Action = std::function<void()>;

    explicit MyMsgBox(bool noMask = false) : noMask_(noMask) {}

    void Ok(const std::string& text, Action ok = {});

    struct Question {
        std::string yes = "是", no = "否";
        Node* content = nullptr;                 // stands in for the text
        float size = 20;                         // of the text
        bool yesStays = false, noStays = false;  // the box remains open until someone closes it
        bool closeIsNo = true;                   // false where both answers do something
        bool unasked = false;                    // no tap of the player's has led to it
    };
    /// The close button counts as the second one.
    void YesOrNo(const std::string& text, Action yes, Action no, const Question& look);
    void YesOrNo(const std::string& text, Action yes, Action no = {}) { YesOrNo(text, yes, no, Question{}); }

    void NonClose(const std::string& text);
    bool closeWait();      // only ever a waiting box; false when none is up
    void closeAllWaits();  // the connection is gone: nobody will answer
    bool isWaiting() const;

    struct Guide {
        Vec2 at;
        std::string picture;
        Vec2 pictureAt;
        std::string button;
        bool hideButton = false;
    };
    void TipsGuide(const std::string& text, const Guide& look, Action next);

    struct Key {
        std::string text;
        Look look = Look::Blue;
        float size = 24;
        Action action;
        bool stays = false, hidden = false;
    };
    /// Says why something was refused; `offers` are up to two ways on, the likeliest last.
    void ConTips(const std::string& line1, const std::string& line2, const std::string& line3,
                 const std::vector<Key>& offers);
    void TipsLevelUp(int oldLevel, int newLevel);

    /// Invitations of one kind queue up and show one at a time. Closing one answers nothing.
    enum class Invitation { DailyCity, FightGroup };
    void Invite(Invitation kind, int key, const std::string& text, std::function<void(bool join)> answer);
    void nextInvitation(Invitation kind);
    void clearInvitations(Invitation kind);  // the one on the screen stays

    void closeTop();        // no callback runs
    void closeQuestions();  // that the player's own taps have led to
    bool GetShow() const { return !boxes_.empty(); }
    void onEnter() override;

 private:
    struct Box {
        Ref<Node> node;
        bool waits = false, closable = true, unasked = false, asks = false;
        Action closed;  // its X
    };
    struct Waiting {
        std::string text;
        std::function<void(bool)> answer;
    };
    struct Invitations {
        std::map<int, Waiting> queue;
        Weak<Node> shown;  // its box; without a parent once it has closed, however that came
    };

    Node* open(Box box, const std::vector<Key>& keys, Vec2 closeAt = {238, 110},
               const char* background = "msgboxbg.png");
    void text(Node* box, const std::string& text, float x = 0, float width = 423, float fontSize = 20);
    void fill(Node* box, Node* content);
    void close(const Node* box);
    void refresh();

    std::vector<Box> boxes_;  // the top last
    Invitations invitations_[2];
    MyMaskLayer* mask_ = nullptr;
    bool noMask_;
};
