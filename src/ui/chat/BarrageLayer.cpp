#include "ui/chat/BarrageLayer.h"

#include <algorithm>

#include "engine/Director.h"
#include "panel/ChatPanel.h"
#include "player/Panels.h"
#include "ui/chat/ChatPanel.h"
#include "widgets/AvatarLoader.h"

namespace {

/// One line with its speaker. It is seen as soon as he is known.
class BarrageElem : public Node, Board {
 public:
    explicit BarrageElem(const CGChatNotice& said)
        : Board(static_cast<Node*>(this)),
          row_(hub().onBarrageStart() % kRows),
          own_(said.Sender == hub().info.PlayerID) {
        setVisible(false);
        width_ = kText + put(ChatPanel::richLabel(said.Content, 22, kWhite), {kText, 13})->size().w;
        name_ = line({kText, 44}, "", 0, {.size = 22, .color = kGold});
        head({30, 30}, said.Sender, name_);
        lookUpPlayer(said.Sender, weakly(this, [this](const std::string&, int) { start(); }));
        scheduleUpdate();
    }
    ~BarrageElem() override {
        if (hasHub()) hub().onBarrageDel();
    }

    void update(float seconds) override {
        age_ += seconds;
        if (isVisible()) setX(position().x - kSpeed * seconds);
        if (position().x + width_ < 0 || age_ > kLongest) removeFromParent();
    }

 private:
    static constexpr unsigned kRows = 4;
    static constexpr float kText = 66, kSpeed = 82.5f, kLongest = 60;  // pixels and seconds

    void start() {
        width_ = std::max(width_, kText + name_->size().w) + 12;
        drawGround();
        setPosition(SCR_W, SCR_H - 80 - 65 * static_cast<float>(row_));
        setVisible(true);
        age_ = 0;
    }
    /// A plate; the player's own has a golden rim.
    void drawGround() {
        auto* ground = put(make<Shapes>(), {}, -1);
        if (own_) ground->box({-4, -4, width_ + 4, 68}, 12, kGold);
        ground->box({-2, -2, width_, 64}, 10, own_ ? kInk : kPlate);
    }

    unsigned row_;
    bool own_;
    float width_ = 0, age_ = 0;
    MyLabelTTF* name_;
};

bool switchedOff() {
    const auto* chat = static_cast<const ChatPanel*>(panels().find(panel::ChatPanel::kName));
    return chat && chat->getBarrageSet();
}

}  // namespace

void BarrageLayer::update(float seconds) {
    Layer::update(seconds);
    if (!hasHub() || heard_.get() == &hub()) return;
    removeAll();
    heard_ = &hub();
    heard_->changes.listen(this, [this](const Change& change) {
        if (change == Change{Change::Chat, ChatData::TAG_WORLD} && !switchedOff())
            add(make<BarrageElem>(heard_->chat.getChatData(ChatData::TAG_WORLD).front()));
    });
}
