#include "scenes/Boss.h"

#include "foundation/media/SoundFactory.h"
#include "player/GamePlayer.h"
#include "text/Boss.h"
#include "widgets/Ui.h"

namespace text = texts::Boss;

Boss::Boss(const StaticProvinceNearBean& row) : province_(row.id), name_(row.name) {
    setSize({200, 200});
    setAnchor({0.5f, 0.5f});
    figure_ = make<Sprite>("boss100_" + std::to_string(row.bossPicture) + ".png");
    figure_->setPosition(100, 105);
    add(figure_, 1);
    challenge_ =
        make<MyButton>("sold_up.png", "sold_down.png", "sold_gray.png", [this] { onChallengeBossClicked(); });
    challenge_->SetText(text::challenge(), FN_HAIBAO, 20);
    challenge_->setPosition(100, 30);
    add(make<MyMenu>(std::vector<MenuItem*>{challenge_}), 5);
    const auto line = [this](const std::string& text, float y) {
        auto* label = make<MyLabelTTF>(text, FN_HAIBAO, 20);
        label->setPosition(100, y);
        label->SetStoke(kInk, 2);
        add(label, 5);
        return label;
    };
    line(name_, 165);
    progress_ = line("", 45);
}

bool Boss::takesTap(Vec2 onScreen) const {
    return isVisible() && challenge_->isVisible() && figure_->box().contains(worldToLocal(onScreen));
}

void Boss::onChallengeBossClicked() {
    SoundFactory::OnBtnClick();
    ui::ask(text::askChallenge(name_), [province = province_] {
        SoundFactory::OnBtnClick();
        hub().ReqSetWaitOpenProvince(province);
    });
}
