#include "ui/alliance/AllianceParts.h"

#include "staticdata/StaticMgr.h"
#include "ui/main/PlayerIdBox.h"

namespace alliance {

MyLabelTTF* caption(Board& on, Vec2 left, const std::string& text, float width) {
    return on.line(left, text, width, {.size = 22, .font = FN_HAIBAO});
}

MyInput* field(Board& on, Vec2 at, float width, int charLimit, const std::string& placeholder,
               MyInput::Spec::Allowed allowed) {
    return on.input(at, {.placeholder = placeholder,
                         .fontSize = 18,
                         .background = "shurukuang.jpg",
                         .box = {width, 32},
                         .charLimit = charLimit,
                         .widthLimit = width,
                         .allowed = allowed});
}

int typedId(const std::string& text) { return playerIdIn(text).value_or(0); }

MyPageList<PlayerCard>* serverCards(Board& on, float y, std::function<void(int)> ask) {
    Board::Pager pager = kTabPager;
    pager.digits = 3;
    auto* list = playerCards(on, {480, y}, pager);
    list->askForPages(std::move(ask));
    return list;
}

const StaticTrainBean* trainOfAward(int group) {
    const auto& awards = orEmpty(StaticMgr::GetAwardVecByGroupId(group)).m_vec;
    return awards.empty() || awards[0]->itemType != BagType_Train ? nullptr
                                                                  : StaticMgr::GetTrain(awards[0]->item);
}

void SizeChoice::build(Board& on, Vec2 middle, const std::vector<std::string>& names,
                       std::function<void(int)> chosen) {
    constexpr int kOfRow = 5;
    for (const std::string& name : names) {
        const auto face = [&](const char* frame) {
            auto* key = make<MyButton>(frame, frame, "", MyButton::Action{});
            key->SetText0(name, FN_HAIBAO, 20, 0);
            key->SetTextColor(kInk);
            return key;
        };
        const int index = static_cast<int>(keys_.size());
        keys_.push_back(make<ToggleItem>(
            std::vector<MenuItem*>{face("lianmengcyanniu_up.png"), face("lianmengcyanniu_down.png")}));
        keys_.back()->setPosition(middle + Vec2{103.f * (index % kOfRow - 2), index < kOfRow ? 27.f : -27.f});
    }
    tabs_ = on.put(make<Tabs>(keys_, [chosen](int index) { chosen((index + 1) * kStep); }), {}, 10);
}

void SizeChoice::enableAbove(int members) {
    int size = 0;
    for (ToggleItem* key : keys_) {
        key->setEnabled((size += kStep) > members);
        key->setOpacity(key->isEnabled() ? 255 : 110);
    }
}

}  // namespace alliance
