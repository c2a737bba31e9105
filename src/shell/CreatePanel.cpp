#include "shell/CreatePanel.h"

#include <algorithm>

#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Texture.h"
#include "foundation/media/SoundFactory.h"
#include "staticdata/StaticMgr.h"
#include "text/CreatePanel.h"
#include "widgets/Board.h"
#include "widgets/Dialog.h"
#include "widgets/MyMaskLayer.h"

namespace text = texts::CreatePanel;

namespace {

constexpr const char* kAtlas = "ui/rgba8888_create_01";

struct ProvinceCell : BoardCell<int> {
    explicit ProvinceCell(std::function<void(int)> chosen) : chosen_(std::move(chosen)) {}

    void show(int index, const int* id) override {
        if (!id) return;
        static constexpr struct {
            Vec2 at;
            float rotation;
        } kNames[] = {{{-110, 62}, -10}, {{-100, 68}, -5}, {{-95, 70}, -5}, {{-105, 65}, -10}};
        const int n = ((*id - 1) % 4 + index / 4) % 4;  // neighbouring pages differ
        const std::string frame = "station" + std::to_string(n + 1) + ".png";
        auto* picture = button({}, make<MyButton>(frame, frame, "", [chosen = chosen_, province = *id] {
                                   SoundFactory::OnBtnClick();
                                   chosen(province);
                               }));
        const StaticProvinceBean* province = StaticMgr::GetProvinceVec()->m_map.at(*id);
        const Vec2 middle{picture->size().w / 2, picture->size().h / 2};
        Board(static_cast<Node*>(picture))
            .label(middle + kNames[n].at, province->name,
                   {.size = 28, .color = kWhite, .stroke = 1, .z = 30, .font = FN_HAIBAO, .fit = 104})
            ->setRotation(kNames[n].rotation);
    }

    std::function<void(int)> chosen_;
};

}  // namespace

CreatePanel::CreatePanel(std::function<void(int)> confirmed) : confirmed_(std::move(confirmed)) {
    frames::load(std::string(kAtlas) + ".plist");
    setSize({960, 640});
    setPosition(SCR_W2 - 480, SCR_H2 - 320);
    const float scale = std::min(SCR_W / 960, SCR_H / 640 * 1.08f);
    setScale(scale);
    const Size screen{SCR_W / scale, SCR_H / scale};  // in the units of this layer

    Board on(static_cast<Node*>(this));
    auto* land = on.picture({480, 320}, "dengluditu.png");
    land->setScale(std::max({1.f, screen.w / land->size().w, screen.h / land->size().h}));

    provinces_ = on.put(make<Layer>(), {}, 5);
    provinces_->setSize({960, 640});
    Board choice(static_cast<Node*>(provinces_));
    choice.picture({480, 320}, "selectbackground.png");
    list_ = choice.pagedList({480, 296}, 2, 2, {344, 196},
                             [this] { return make<ProvinceCell>([this](int id) { OnCreateRole(id); }); },
                             {.previous = {50, 296}, .next = {910, 296}, .arrowScale = 1.5f});

    confirm_ = on.put(make<Layer>(), {}, 10);
    Board question(static_cast<Node*>(confirm_));
    question.put(make<MyMaskLayer>(Color{0, 0, 0, 128}, screen), {480 - screen.w / 2, 320 - screen.h / 2},
                 -1);
    question.picture({480, 330}, "pic/open_station_ui.png", {.z = 0});
    question_ = question.label({486, 208}, "", {.size = 32, .z = 2, .font = FN_HAIBAO});
    const Board::Button large{.size = 36, .scale = 1.5f, .z = 1};
    auto* yes = question.button(
        {390, 122}, Look::Blue, text::ok(),
        [this] {
            question_->SetString(text::creating());
            answers_->setEnabled(false);
            confirmed_(province_);
        },
        large);
    auto* no = question.button({580, 122}, Look::Blue, text::cancel(), [this] { choose(false); }, large);
    for (const MyButton* answer : {yes, no}) answer->GetLabel()->SetFit(48);  // drawn as large as it is seen
    answers_ = question.menu(1);
    choose(false);
}

void CreatePanel::OnShow() {
    std::vector<int> ids;
    for (const auto* province : StaticMgr::GetProvinceVec()->m_vec) ids.push_back(province->id);
    list_->SetData(ids);
    answers_->setEnabled(true);
    choose(false);
}

void CreatePanel::choose(bool confirming) {
    director::viewChanged();  // the answer lies on a province
    provinces_->setVisible(!confirming);
    confirm_->setVisible(confirming);
}

void CreatePanel::OnCreateRole(int provinceId) {
    province_ = provinceId;
    const auto* province = StaticMgr::GetProvinceVec()->m_map.at(provinceId);
    question_->SetString(text::askStartAt(province->name));
    choose(true);
}

void CreatePanel::onEnter() {
    Layer::onEnter();
    const Vec2 above{0, SCR_H};
    provinces_->setDrift(above);
    provinces_->run(drift(0.6f, above, {}));
}

void CreatePanel::onExit() {
    Layer::onExit();
    frames::remove(std::string(kAtlas) + ".plist");
}
