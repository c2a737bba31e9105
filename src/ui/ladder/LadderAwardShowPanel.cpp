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
        track.label(at - Vec2{0, 17}, amount,
                    {.size = 15, .color = color, .stroke = 2, .font = FN_HAIBAO, .fit = 48});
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
        mark(kLadderSteps[i] + Vec2{0, 28}, "diangjuandonghua.png", tokens, kLightBlue);
        if (!experience.empty()) mark({kLadderSteps[i].x, 100}, "experience_star.png", experience, kWhite);
    }

    line({200, 462}, text::sentDaily(), 400, onLadderBlue(18));
    float y = 420;
    for (const std::string& note : {text::tokensForAll(), text::experienceFromEight(), text::upgradeHint()})
        line({208, std::exchange(y, y - 22)}, note, 330, {.size = 16});
    label({480, 130}, text::higherIsBetter(),
          {.size = 30, .color = kWhite, .stroke = 4, .strokeColor = {195, 115, 50}, .font = FN_HAIBAO});
}
