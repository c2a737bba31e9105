// The engine's own test scene: something that moves, sounds and can be touched.
#include <cmath>
#include <cstring>

#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Menu.h"
#include "engine/TextField.h"
#include "host/Settings.h"

namespace {

/// Two tones, as a steam whistle has.
std::string whistle() {
    constexpr int kRate = 22050, kSamples = kRate * 6 / 10;
    std::vector<int16_t> wave;
    for (int i = 0; i < kSamples; ++i) {
        const double t = double(i) / kRate, loud = std::sin(M_PI * i / kSamples);
        wave.push_back(int16_t(4000 * loud * (std::sin(2 * M_PI * 587 * t) + std::sin(2 * M_PI * 740 * t))));
    }
    const uint32_t bytes = kSamples * 2;
    std::string out = "RIFF....WAVEfmt ................data....";
    const std::pair<size_t, uint32_t> numbers[] = {{4, 36 + bytes},  {16, 16},          {20, 1 | 1 << 16}, {24, kRate},
                                                   {28, kRate * 2u}, {32, 2 | 16 << 16}, {40, bytes}};
    out.resize(44);
    std::memcpy(&out[36], "data", 4);
    for (const auto& [at, number] : numbers) std::memcpy(&out[at], &number, 4);
    return out + std::string(reinterpret_cast<const char*>(wave.data()), bytes);
}

struct TestScene : Layer {
    TextField* field = make<TextField>("Your name", TextStyle{.size = 22, .box = {240, 34}});
    Label* greeting = make<Label>("Good journey!", TextStyle{.size = 40, .outline = 3});
    Node* train = make<Node>();

    bool init() {
        setTouchMode(TouchMode::One);
        Node* sky = make<Sprite>("tiankong.jpg");
        sky->setScale(SCR_W / sky->size().w, SCR_H / sky->size().h);
        place(sky, {SCR_W2, SCR_H2});
        for (int i = 0; i < 3; ++i) {
            Node* cloud = make<Sprite>("yun" + std::to_string(i + 1) + ".png");
            const float y = SCR_H - 80 - 70 * float(i);
            place(cloud, {SCR_W * float(i) / 3, y});
            cloud->run(forever(sequence({moveBy(20 + 5 * float(i), {SCR_W / 2, 0}), moveBy(0, {-SCR_W / 2, 0})})));
        }
        place(make<Sprite>("shan.png"), {SCR_W2, 170});
        place(make<Sprite>("diba2.png"), {SCR_W2, 50});
        train->add(make<Sprite>("lvpi1.png"));
        add(train);
        const Vec2 from{SCR_W + 200, 130}, to{-200, 130};
        train->run(forever(sequence({moveTo(0, from), moveTo(7, to)})));

        place(greeting, {SCR_W2, SCR_H - 90});
        greeting->run(forever(sequence({rotateBy(1, 4), rotateBy(1, -4)})));
        place(make<ColorLayer>(Color{20, 60, 110, 200}, Size{260, 44}), {SCR_W2 - 130, 338});
        place(field, {SCR_W2, 360});
        field->onChanged = [this] { greeting->setText("Good journey, " + field->text() + "!"); };

        auto* button = make<ImageItem>("b_rectangleyellowbutton_up.png", "b_rectangleyellowbutton_down.png", "",
                                       [this](MenuItem*) { blow(); });
        auto* caption = make<Label>("Whistle", TextStyle{.size = 22, .outline = 2});
        caption->setPosition(button->size().w / 2, button->size().h / 2);
        button->add(caption);
        button->setPosition(SCR_W2, 270);
        add(make<Menu>(std::vector<MenuItem*>{button}));
        files::writeWhole(files::writablePath() + "whistle.wav", whistle());
        return true;
    }

    void place(Node* node, Vec2 at, int z = 0) {
        node->setPosition(at);
        add(node, z);
    }

    void blow() {
        audio::playEffect(files::writablePath() + "whistle.wav");
        train->run(jumpBy(0.5f, {}, 12, 2));
        greeting->setText("Tuuut!");
    }

    bool touchBegan(const Touch& touch) override {
        const Size s = field->size();
        const bool hit = Rect{0, 0, s.w, s.h}.contains(field->worldToLocal(touch.location));
        hit ? field->attach() : field->detach();
        return hit;
    }
};

}  // namespace

bool startGame(const Settings&) {
    const Size window = director::windowSize();
    setScreen(640 * window.w / window.h, 640);
    director::setDesignSize({SCR_W, SCR_H});
    for (const char* list : {"ui/loading_01.plist", "ui/loading_02.plist", "ui/rgba8888_001.plist"}) frames::load(list);
    director::scene()->add(make<TestScene>());
    return true;
}
