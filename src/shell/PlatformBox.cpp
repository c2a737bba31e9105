#include "shell/PlatformBox.h"

#include "engine/Director.h"
#include "widgets/Board.h"
#include "widgets/KeepInBox.h"

PlatformBox::PlatformBox(const HostQuestion& question) {
    const Vec2 middle{SCR_W2, SCR_H2};
    Board on(static_cast<Node*>(this));
    on.put(make<ColorLayer>(Color{0, 0, 0, 128}, Size{SCR_W, SCR_H}), {}, 0);
    setTouchMode(TouchMode::Cover);
    on.picture(middle, "msgboxbg.png");
    keepInBox(*on.label(middle + Vec2{0, 18}, question.text,
                        {.size = 22, .box = {423, 119}, .align = Align::Centre}));
    float x = -75.f * static_cast<float>(question.answers.size() - 1);
    for (const auto& answer : question.answers) {
        on.button(middle + Vec2{x, -75}, Look::Blue, answer.text,
                  [this, answer] {
                      if (!answer.stays) removeFromParent();
                      if (answer.chosen) answer.chosen();
                  },
                  {.scale = 0.83f});
        x += 150;
    }
}

PlatformBox* PlatformBox::show(const HostQuestion& question) {
    auto* box = make<PlatformBox>(question);
    director::scene()->add(box, 1000);
    director::viewChanged();
    return box;
}
