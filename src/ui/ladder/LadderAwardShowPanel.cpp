#include "ui/ladder/LadderAwardShowPanel.h"

#include "text/LadderAwardShowPanel.h"
#include "ui/ladder/LadderPage.h"
#include "ui/ranking/Footer.h"

namespace text = texts::LadderAwardShowPanel;

void LadderAwardShowPanel::build() {
    frame(text::title(), {.inner = ""});
    footer(*this, text::tip(), text::hint());
    Board track(picture({480, 295}, "match_bg.png"));
    const auto mark = [&](Vec2 at, const char* icon, const std::string& amount, Color color) {
        track.picture(at, icon, {.fit = {30, 30}, .mirrored = true});
        track.label(at - Vec2{0, 17}, amount, {.size = 13, .color = color, .stroke = 2, .font = FN_HAIBAO});
    };
    const std::pair<std::string, std::string> awards[] = {
        // tokens, experience
        {text::tokensOfClass1(), ""},       {text::tokensOfClass2(), ""},
        {text::tokensOfClass3(), ""},       {text::tokensOfClass4(), ""},
        {text::tokensOfClass5(), ""},       {text::tokensOfClass6(), ""},
        {text::tokensOfClass7(), ""},       {text::tokensOfClass8(), "+10000"},
        {text::tokensOfClass9(), "+20000"}, {text::tokensOfClass10(), "+40000"}};
    for (size_t i = 0; i < std::size(awards); ++i) {
        const auto& [tokens, experience] = awards[i];
        mark(kLadderSteps[i] + Vec2{0, 28}, "diangjuandonghua.png", tokens, {102, 255, 255});
        if (!experience.empty())
            mark(kLadderSteps[i] + Vec2{0, 68}, "experience_star.png", experience, kWhite);
    }

    line({200, 465}, text::sentDaily(), 560, {.size = 18, .color = {200, 0, 0}});
    line({210, 418}, text::tokensForAll(), 350, {.size = 18, .color = {0, 255, 255}, .stroke = 2});
    line({210, 394}, text::experienceFromEight(), 350, {.size = 18, .color = {50, 255, 120}, .stroke = 2});
    line({210, 370}, text::upgradeHint(), 280, {.size = 18, .color = {255, 255, 61}, .stroke = 2});
    label({480, 126}, text::higherIsBetter(),
          {.size = 30, .color = kWhite, .stroke = 4, .strokeColor = {195, 115, 50}, .font = FN_HAIBAO});
}
