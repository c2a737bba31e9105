#include "widgets/MyMsgBox.h"

#include <algorithm>

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "foundation/media/SoundFactory.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/FuncNames.h"
#include "text/MyMsgBox.h"
#include "widgets/KeepInBox.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/MyMenu.h"
#include "widgets/Sheet.h"

static constexpr uint8_t kDim = 128;
static constexpr float kStill = 16;  // a double tap hardly moves; whoever goes on from 升级 to 是 does

void MyMsgBox::onEnter() {
    Layer::onEnter();
    if (noMask_ || mask_) return;
    add(mask_ = make<MyMaskLayer>(Color{0, 0, 0, kDim}, Size{SCR_W, SCR_H}));
    refresh();
}

/// Hides all boxes but the top one, and the mask when there is none.
void MyMsgBox::refresh() {
    for (auto& box : boxes_) box.node->setVisible(&box == &boxes_.back());
    if (!boxes_.empty() && !boxes_.back().waits)
        boxes_.back().unasked ? director::interrupted() : director::viewChanged(kStill);
    if (!mask_) return;
    mask_->setVisible(!boxes_.empty());
    mask_->setOpacity(
        std::ranges::any_of(boxes_, [](const Box& box) { return box.node->opacity() > 0; }) ? kDim : 0);
}

Node* MyMsgBox::open(Box box, const std::vector<Key>& keys, Vec2 closeAt, const char* background) {
    auto* node = make<Sheet>();
    node->setPosition(0, 50);
    add(node, 10);
    box.node = node;
    if (background) {
        auto* picture = make<Sprite>(background);
        picture->setPosition(SCR_W2, SCR_H2);
        picture->setTouchMode(TouchMode::Cover);
        node->add(picture);
    }
    auto* menu = make<MyMenu>();
    menu->setPosition(SCR_W2, SCR_H2);
    node->add(menu, 10);
    const Weak<Node> self = node;
    for (size_t i = 0; i < keys.size(); ++i) {
        const Key& key = keys[i];
        auto* button = make<MyButton>(key.look, key.text, key.size, [this, self, key] {
            SoundFactory::OnBtnClick();
            if (!key.stays) close(self.get());
            if (key.action) key.action();
        });
        button->setScale(0.83f);
        button->setPosition(i + 1 == keys.size() ? 175 : 78, -75);
        button->setVisible(!key.hidden);
        button->setCloses(keys.size() == 1 && box.closable);  // there is nothing to decide, or to learn
        menu->add(button);
    }
    auto* x = make<MyButton>(Look::Close, "", 0, [this, self, closed = box.closed] {
        SoundFactory::OnBtnClick();
        SoundFactory::OnClose();
        close(self.get());
        if (closed) closed();
    });
    x->setPosition(closeAt);
    x->setEnabled(!box.waits);
    x->setVisible(box.closable);
    menu->add(x);

    // Waiting boxes stay above all others, the first of them on top.
    auto place = boxes_.end();
    while (place != boxes_.begin() && std::prev(place)->waits) --place;
    if (box.waits && place != boxes_.end()) place = std::prev(boxes_.end());
    boxes_.insert(place, std::move(box));
    refresh();
    return node;
}

/// In the middle of the paper's height.
void MyMsgBox::text(Node* box, const std::string& text, float x, float width, float fontSize) {
    auto* label = make<MyLabelTTF>(text, FN_HEITI, fontSize, Size{width, 130}, Align::Left, VAlign::Centre);
    keepInBox(*label);
    label->setColor(kInk);
    label->setPosition(SCR_W2 + x, SCR_H2 + 36);
    box->add(label, 5);
}

void MyMsgBox::fill(Node* box, Node* content) {
    content->setSize({423, 119});
    content->setPosition(SCR_W2, SCR_H2 + 18);
    box->add(content, 100);
}

void MyMsgBox::close(const Node* node) {
    const auto box =
        std::find_if(boxes_.begin(), boxes_.end(), [&](const Box& b) { return b.node.get() == node; });
    if (!node || box == boxes_.end()) return;
    if (!box->waits) director::viewChanged(kStill);
    const Ref<Node> gone = box->node;
    boxes_.erase(box);
    gone->removeFromParent();
    refresh();
}

void MyMsgBox::closeTop() {
    if (!boxes_.empty()) close(boxes_.back().node);
}

void MyMsgBox::closeQuestions() {
    for (const Box& box : std::vector(boxes_))
        if (box.asks) close(box.node);
}

void MyMsgBox::Ok(const std::string& message, Action ok) {
    Node* box = open({}, {{.text = "确定", .action = std::move(ok)}});
    text(box, message);
    SoundFactory::OnMessageBox();
}

void MyMsgBox::YesOrNo(const std::string& message, Action yes, Action no, const Question& look) {
    Node* box =
        open({.unasked = look.unasked, .asks = !look.unasked, .closed = look.closeIsNo ? no : Action{}},
             {{.text = look.yes, .action = std::move(yes), .stays = look.yesStays},
              {.text = look.no, .action = no, .stays = look.noStays}});
    if (look.content) fill(box, look.content);
    else text(box, message, 0, 423, look.size);
    SoundFactory::OnMessageBox();
}

/// Takes the touches at once, but is seen only when the answer is late.
void MyMsgBox::NonClose(const std::string& message) {
    Node* box = open({.waits = true}, {});
    text(box, message);
    box->setOpacityInherited(true);
    box->setOpacity(0);
    refresh();
    box->run(sequence({delay(0.4f), call([this](Node* late) {
                           late->setOpacity(255);
                           refresh();
                       })}));
}

bool MyMsgBox::isWaiting() const { return !boxes_.empty() && boxes_.back().waits; }

bool MyMsgBox::closeWait() {
    if (!isWaiting()) return false;
    closeTop();
    return true;
}

void MyMsgBox::closeAllWaits() {
    while (closeWait()) {
    }
}

void MyMsgBox::TipsGuide(const std::string& message, const Guide& look, Action next) {
    Node* box = open({.closable = false},
                     {{.text = look.button, .action = std::move(next), .hidden = look.hideButton}}, {},
                     "msgboxguide.png");
    // The tip stands at its own place instead of the middle of the screen.
    box->setPosition(look.at - Vec2{SCR_W2, SCR_H2});
    text(box, message, 43, 350);
    auto* picture = make<Sprite>(look.picture);
    picture->setPosition(Vec2{SCR_W2, SCR_H2} + look.pictureAt);
    picture->setTouchMode(TouchMode::Cover);
    box->add(picture, 200);
}

void MyMsgBox::ConTips(const std::string& line1, const std::string& line2, const std::string& line3,
                       const std::vector<Key>& offers) {
    Node* box = open({.unasked = !offers.empty()}, offers);
    std::string all = line1;
    for (const auto& line : {line2, line3})
        if (!line.empty()) all += "\n" + line;
    text(box, all, 45, 352);
    AniMgr::NewAniRF(box, SCR_W2 - 176, SCR_H2 + 23, "error_prompt")->setScale(1.39f);
    auto* caption = make<MyLabelTTF>(texts::MyMsgBox::tip(), FN_HAIBAO, 20);
    caption->setColor(kRed);
    caption->setPosition(SCR_W2 - 176, SCR_H2 - 20);
    box->add(caption, 5);
    SoundFactory::OnMessageBox();
}

static std::string whatOpens(int oldLevel, int newLevel) {
    std::string text;
    for (const auto& feature : Func::GetLevelNewSys(newLevel)) text += (text.empty() ? "" : "、") + feature;
    if (!text.empty()) text += texts::MyMsgBox::featuresOpened();
    text += texts::MyMsgBox::stationLimit(Func::GetLevelStationNum(newLevel));
    if (const int trains = Func::GetLevelTrainNum(newLevel) - Func::GetLevelTrainNum(oldLevel); trains > 0)
        text += texts::MyMsgBox::newTrainTypes(trains);
    return text;
}

void MyMsgBox::TipsLevelUp(int oldLevel, int newLevel) {
    Node* box = open({}, {}, {287, 119}, "pic/tips_level_up.png");
    const auto put = [&](Node* node, float x, float y, int z) {
        node->setPosition(SCR_W2 + x, SCR_H2 + y);
        box->add(node, z);
    };
    put(make<Sprite>("jingbidonghua.png"), 82, 66, 0);
    put(make<MyLabelTTF>(whatOpens(oldLevel, newLevel), FN_HAIBAO, 19, Size{256, 130}, Align::Centre,
                         VAlign::Centre),
        147, -32, 100);
    const auto outlined = [&](const std::string& text, float size, Color color, float x, float y) {
        auto* label = make<MyLabelTTF>(text, FN_HAIBAO, size);
        label->setColor(color);
        label->SetStoke(kInk, 1);
        put(label, x, y, 100);
    };
    outlined(std::to_string(newLevel), 42, {255, 128, 0}, -109, 66);
    outlined(texts::MyMsgBox::congratulations(), 32, kGold, 168, 66);
}

void MyMsgBox::Invite(Invitation kind, int key, const std::string& text, std::function<void(bool)> answer) {
    invitations_[static_cast<int>(kind)].queue.try_emplace(key, Waiting{text, std::move(answer)});
    nextInvitation(kind);
}

void MyMsgBox::clearInvitations(Invitation kind) { invitations_[static_cast<int>(kind)].queue.clear(); }

void MyMsgBox::nextInvitation(Invitation kind) {
    auto& mine = invitations_[static_cast<int>(kind)];
    if (mine.queue.empty() || (mine.shown && mine.shown->parent())) return;
    const Waiting next = std::move(mine.queue.extract(mine.queue.begin()).mapped());
    const auto reply = [&](bool join) { return [answer = next.answer, join] { answer(join); }; };
    Node* box = open({.unasked = true}, {{.text = texts::MyMsgBox::join(), .action = reply(true)},
                                         {.text = texts::MyMsgBox::refuse(), .action = reply(false)}});
    mine.shown = box;
    this->text(box, next.text);
    SoundFactory::OnMessageBox();
}
