#include "tests/engine/Canvas.h"

using Texts = Canvas;

TEST_F(Texts, AreAsLargeAsTheirLinesOrTheirBox) {
    auto* label = make<Label>("", TextStyle{.size = 20});
    EXPECT_EQ(label->size().w, 0);
    label->setText("北京");
    EXPECT_EQ(label->size().w, 40);
    const float line = label->size().h;
    label->setText("北京\n上海站");
    EXPECT_EQ(label->size(), (Size{60, 2 * line}));
    label->setFontSize(10);
    EXPECT_EQ(label->size(), (Size{30, line}));
    label->setBox({100, 18});
    EXPECT_EQ(label->size(), (Size{100, 18}));
}

TEST_F(Texts, KeepTheirOutline) {
    auto* label =
        show(make<Label>("京", TextStyle{.size = 40, .color = kRed, .outline = 3, .outlineColor = kBlue}),
             {100, 100});
    shoot();
    const float narrow = label->size().w;
    const Rect before = lit();
    label->setText("京沪");
    label->setColor(kGreen);
    EXPECT_GT(label->size().w, narrow);
    shoot();
    EXPECT_GT(lit().w, before.w + 30);
    const auto has = [&](Color color) {
        for (float y = 70; y < 130; ++y)
            for (float x = 50; x < 150; ++x)
                if (at(x, y) == color) return true;
        return false;
    };
    EXPECT_TRUE(has(kGreen) && has(kBlue));
    EXPECT_FALSE(has(kRed));
    label->setOpacity(0);
    shoot();
    EXPECT_FALSE(has(kGreen) || has(kBlue));
}

TEST_F(Texts, WrapInTheirBoxAndAreNeverCut) {
    auto* label = show(
        make<Label>("一二三四五六七八九十", TextStyle{.size = 18, .box = {100, 18}, .valign = VAlign::Top}),
        {100, 300});
    shoot();
    // Five characters in each of two lines; the second one stands below the box.
    EXPECT_LE(lit().w, 90);
    EXPECT_GT(lit().h, 25);
    EXPECT_LT(lit().top(), 309.5f);
    EXPECT_LT(lit().y, 290);
    label->setStyle({.size = 18, .box = {100, 18}, .wrap = false});
    shoot();
    EXPECT_GT(lit().w, 160);
    EXPECT_LT(lit().h, 20);
}

TEST_F(Texts, AlignInTheirBox) {
    for (const auto& [align, valign, centre] : {std::tuple{Align::Left, VAlign::Top, Vec2{210, 288}},
                                                {Align::Centre, VAlign::Centre, Vec2{300, 250}},
                                                {Align::Right, VAlign::Bottom, Vec2{390, 212}}}) {
        auto* label = show(
            make<Label>("国", TextStyle{.size = 20, .box = {200, 100}, .align = align, .valign = valign}),
            {300, 250});
        shoot();
        EXPECT_NEAR(lit().centre().x, centre.x, 1.5f);
        EXPECT_NEAR(lit().centre().y, centre.y, 1.5f);
        label->removeFromParent();
    }
}

TEST_F(Texts, TurnAboutTheirMiddle) {
    auto* wrapper = show(make<Node>(), {400, 300});
    auto* label = show(make<Label>("国国国国国国", TextStyle{.size = 30}), {}, wrapper);
    wrapper->setRotation(-10);
    shoot();
    EXPECT_NEAR(lit().centre().x, 400, 2);
    EXPECT_NEAR(lit().centre().y, 300, 2);
    EXPECT_GT(lit().h, 50);
    EXPECT_EQ(label->size().w, 180);
}

TEST_F(Texts, StandAnythingThatPlayersSend) {
    std::string broken, marks = "a", codes;
    for (int i = 0; i < 60000; ++i) broken += char((i * 7919) >> 3 & 255);
    for (int i = 0; i < 20000; ++i) marks += "\u0301";
    for (int code = 0x3400; code < 0x9fff; ++code)
        codes += {char(0xe0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
    for (const std::string& text : {broken, marks, codes, std::string("\0\x01\xed\xa0\x80\xf0\x9f", 7),
                                    std::string(65535, 'x'), std::string(3000, '\n')})
        for (const Size box : {Size{}, Size{200, 100}, Size{1, 1}}) {
            auto* label =
                show(make<Label>(text, TextStyle{.size = 18, .box = box, .outline = 2}), {480, 320});
            shoot();
            label->removeFromParent();
        }
    EXPECT_GT(measureText("a\xff", {.size = 20}).w, measureText("a", {.size = 20}).w);
}

TEST_F(Texts, FindEveryNameAFont) {
    const float chinese = 3 * 20;
    for (const char* font : {"", "serif", "Arial", "SourceHanSansCN-Heavy.otf", "No Such Font"}) {
        auto* label = show(make<Label>("国×￥", TextStyle{.font = font, .size = 20}), {100, 100});
        EXPECT_NEAR(label->size().w, chinese, 12) << font;
        shoot();
        EXPECT_GT(lit().w, 35) << font;
        label->removeFromParent();
    }
}

TEST_F(Texts, ComeFromBitmapFonts) {
    write("two digits.png", pngOf(columns({kRed, kBlue}, 20, 10)));
    write("d.fnt",
          "info face=\"d\" size=10\ncommon lineHeight=12 base=10 scaleW=20 scaleH=10 pages=1\n"
          "page id=0 file=\"two digits.png\"\nchars count=2\n"
          "char id=49 x=0 y=0 width=10 height=10 xoffset=1 yoffset=2 xadvance=12 page=0\n"
          "char id=22269 x=10 y=0 width=10 height=10 xoffset=1 yoffset=2 xadvance=12 page=0\n");
    const TextStyle look{.size = 20, .color = kGreen};
    auto* label = show(BitmapLabel::write("1国\n国", "d.fnt", look), {100, 100});
    EXPECT_EQ(label->size(), (Size{24, 24}));
    label->setAnchor({0, 0});
    shoot();
    EXPECT_EQ(lit(), (Rect{101, 100, 22, 22}));
    EXPECT_EQ(at(105, 115), kRed);
    EXPECT_EQ(at(118, 115), kBlue);
    EXPECT_EQ(at(105, 105), kBlue);
    label->removeFromParent();

    // Never a part of a text, nor two fonts in one.
    for (const auto& [text, font] : {std::pair("1国驫", "d.fnt"), {"1国1", "nowhere.fnt"}}) {
        label = show(BitmapLabel::write(text, font, look), {100, 100});
        EXPECT_EQ(label->size(), make<Label>(text, look)->size());
        shoot();
        EXPECT_NEAR(lit().w, label->size().w, 5);
        EXPECT_EQ(label->color(), kGreen);
        label->removeFromParent();
    }
}
