#include "widgets/MyButton.h"

#include <algorithm>

namespace {

struct LookRow {
    const char *up, *down, *gray;
    enum Text { None, Outlined, WhiteOutlined, Light, Dark } text;
};

LookRow row(Look look) {
    using enum LookRow::Text;
    switch (look) {
        case Look::Close:
            return {"close_up.png", "close_down.png", "close_gray.png", None};
        case Look::WideBlue:
            return {"a_rectanglebluebutton_up.png", "a_rectanglebluebutton_down.png",
                    "a_rectanglebluebutton_gray.png", WhiteOutlined};
        case Look::Blue:
            return {"b_rectanglebluebutton_up.png", "b_rectanglebluebutton_down.png",
                    "b_rectanglebluebutton_gray.png", WhiteOutlined};
        case Look::Recharge:
            return {"chongzhi_up.png", "chongzhi_down.png", "chongzhi_gray.png", WhiteOutlined};
        case Look::Yellow:
            return {"b_rectangleyellowbutton_up.png", "b_rectangleyellowbutton_down.png",
                    "b_rectangleyellowbutton_gray.png", WhiteOutlined};
        case Look::Fang1:
            return {"fanhuichezhan_up.png", "fanhuichezhan_down.png", "fanhuichezhan_gray.png", Outlined};
        case Look::Fang2:
            return {"zooout_squareblue_up.png", "zooout_squareblue_down.png", "zooout_squareblue_gray.png",
                    Outlined};
        case Look::Fang3:
            return {"btn_ico_littlebtn_up.png", "btn_ico_littlebtn_down.png", "btn_ico_littlebtn_gray.png",
                    Outlined};
        case Look::Fang4:
            return {"upgrade_yellow_up.png", "upgrade_yellow_down.png", "upgrade_yellow_gray.png", Outlined};
        case Look::Fang5:
            return {"gj_go_up.png", "gj_go_down.png", "gj_go_gray.png", Outlined};
        case Look::Add:
            return {"dianlianglittleorangebutton_up.png", "dianlianglittleorangebutton_down.png",
                    "dianlianglittleorangebutton_gray.png", None};
        case Look::Tab1Up:
            return {"topitem_nor.png", "", "", Light};
        case Look::Tab1Down:
            return {"topitem_pushed.png", "", "", Dark};
        case Look::Tab2Up:
            return {"topitem_s_nor.png", "", "", Light};
        case Look::Tab2Down:
            return {"topitem_s_pushed.png", "", "", Dark};
        case Look::Radio3Up:
            return {"radio_1.png", "", "", Light};
        case Look::Radio3Down:
            return {"radio_2.png", "", "", Dark};
    }
    return {};
}

}  // namespace

MyButton::MyButton(Look look, const std::string& text, float size, Action action, const std::string& icon)
    : MyButton(row(look).up, row(look).down, row(look).gray, std::move(action)) {
    const auto kind = row(look).text;
    if (kind != LookRow::Outlined) textWidth_ = this->size().w - 12;  // those have room around them
    if (kind != LookRow::None && !text.empty()) {
        const bool tab = kind == LookRow::Light || kind == LookRow::Dark;
        SetText0(text, FN_HAIBAO, size, kind == LookRow::Dark ? 0 : tab ? 1 : 2);
        if (kind == LookRow::Dark) SetTextColor({110, 58, 8});
        if (tab) SetTextPos(0, -5);
    }
    SetIcon(icon);
    setCloses(look == Look::Close);
}

MyButton::MyButton(const std::string& up, const std::string& down, const std::string& gray, Action action)
    : ImageItem(up, down, gray, [action = std::move(action)](MenuItem*) {
          if (action) action();
      }) {}

MyButton::MyButton(Node* up, Node* down, Node* gray, Action action)
    : ImageItem(up, down, gray, [action = std::move(action)](MenuItem*) {
          if (action) action();
      }) {}

void MyButton::SetText0(const std::string& text, const std::string& font, float size, float outline) {
    if (!label_) {
        add(label_ = make<MyLabelTTF>(text, font, size), 1);
        label_->setPosition(this->size().w / 2, this->size().h / 2);
        label_->SetFit(textWidth_ > 0 ? textWidth_ : this->size().w);
    } else {
        label_->SetString(text);
        label_->SetFontSize(size);
    }
    label_->SetStoke0(kInk, outline);
}

void MyButton::SetText(const std::string& text, const std::string& font, float size) {
    SetText0(text, font, size, 2);
}

void MyButton::SetIcon(const std::string& frame) {
    if (icon_) icon_->removeFromParent();
    icon_ = nullptr;
    if (frame.empty()) return;
    add(icon_ = make<Sprite>(frame));
    icon_->setPosition(size().w / 2, size().h / 2);
}

void MyButton::SetTextColor(Color color) {
    if (label_) label_->setColor(color);
}

void MyButton::SetTextColorStroke(Color color, Color outline, float width) {
    if (!label_) return;
    label_->setColor(color);
    label_->SetStoke(outline, width);
}

void MyButton::SetTextPos(float dx, float dy) {
    if (label_) label_->setPosition(label_->position() + Vec2{dx, dy});
}

void MyButton::SetLongPushTarget(Action action, int64_t delayMs) {
    longPush_ = std::move(action);
    longPushDelayMs_ = delayMs;
}

bool MyButton::LongPushActivate(int64_t heldMs) {
    longPushFired_ = longPush_ && heldMs > longPushDelayMs_;
    if (!longPushFired_) return false;
    auto action = longPush_;  // may replace itself
    action();
    return true;
}

void MyButton::SetSelectTarget(Action selected, Action unselected) {
    selected_ = std::move(selected);
    unselected_ = std::move(unselected);
}

bool MyButton::ChildForTouch(Vec2 local) const {
    if (!touchChild_) return false;
    return std::any_of(children().begin(), children().end(), [&](const Ref<Node>& child) {
        if (!child->isVisible() || child == normal() || child == pressed() || child == disabled())
            return false;
        const Size s = child->size();
        const Vec2 corner = child->position() - Vec2{s.w * child->anchor().x, s.h * child->anchor().y};
        return Rect{corner.x, corner.y, s.w, s.h}.contains(local);
    });
}

void MyButton::setEnabled(bool on) {
    ImageItem::setEnabled(on);
    if (label_) label_->setOpacity(on ? 255 : 215);
}

void MyButton::activate() {
    if (!longPushFired_) ImageItem::activate();
}

void MyButton::selected() {
    ImageItem::selected();
    if (selected_) selected_();
}

void MyButton::unselected() {
    ImageItem::unselected();
    if (unselected_) unselected_();
}

bool MyButton::hit(Vec2 world) const { return ImageItem::hit(world) || ChildForTouch(worldToLocal(world)); }

Node::Description MyButton::describe() const {
    auto d = ImageItem::describe();
    if (label_) d.text = label_->GetString();
    return d;
}

void MyButtonSuperscript::SetString(const std::string& text) {
    if (!label_) {
        add(make<Sprite>("hongquan.png"), 1);
        add(label_ = make<MyLabelTTF>(text, FN_HEITI, 20), 5);
        label_->setColor(kGold);
    }
    label_->SetString(text);
}
