#include <SDL.h>

#include <cstring>

#include "engine/TextField.h"
#include "tests/engine/Canvas.h"

using Frames = Canvas;

namespace {
ColorLayer* block(Color color, Size size) { return make<ColorLayer>(color, size); }

/// SDL 3, where it stands in for SDL 2, crashes on a text that a program sends.
bool canSendTexts() {
    SDL_version loaded;
    SDL_GetVersion(&loaded);
    return loaded.patch < 50;
}
}  // namespace

TEST_F(Frames, ClipToAPicture) {
    const Ref<Texture> bar = textureOf(columns({kRed}, 100, 20)),
                       holed = textureOf(columns({kRed, kClear, kRed}, 90, 20));
    struct Case {
        Texture* stencil;
        bool inverted;
        std::vector<float> lit, dark;  // x from the bar's left end
    };
    for (const Case& c : std::vector<Case>{
             {bar, false, {5, 65}, {75, 95}},
             {bar, true, {75, 95}, {5, 65}},
             {holed, false, {5, 55, 75}, {25, 85}},  // the picture's alpha counts, not its box
         }) {
        auto* stencil = make<Sprite>(c.stencil);
        auto* clip = show(make<ClipNode>(stencil), {200, 200});
        clip->setInverted(c.inverted);
        show(make<Sprite>(bar.get()), {}, clip);
        shoot();
        stencil->setPosition(c.stencil == bar ? -30.f : -15.f, 0);
        shoot();
        for (const float x : c.lit) EXPECT_EQ(at(150 + x, 200), kRed) << x;
        for (const float x : c.dark) EXPECT_EQ(at(150 + x, 200), kBlack) << x;
        clip->removeFromParent();
    }
}

TEST_F(Frames, ClipInsideClips) {
    const Ref<Texture> square = textureOf(columns({kRed}, 100, 100));
    auto* outer = show(make<ClipNode>(make<Sprite>(square.get())), {200, 200});
    auto* box =
        show(make<ClipBox>(Size{100, 100}), {0, -50}, outer);  // the right half of the outer one is left
    auto* inner =
        show(make<ClipNode>(make<Sprite>(square.get())), {0, 100}, box);  // and of that the upper half
    inner->setInverted(true);
    show(block(kGreen, {960, 640}), {-480, -320}, inner);
    show(block(kBlue, {10, 10}), {20, 20}, outer);
    show(block(kBlue, {10, 10}), {300, 300});
    shoot();
    EXPECT_EQ(at(225, 170), kGreen);
    EXPECT_EQ(at(225, 240), kBlack);
    EXPECT_EQ(at(175, 170), kBlack);
    EXPECT_EQ(at(225, 225), kBlue);  // what follows is clipped by its own parents only
    EXPECT_EQ(at(305, 305), kBlue);

    box->setRotation(45);
    inner->removeFromParent();
    show(block(kGreen, {960, 640}), {-480, -320}, box);
    shoot();
    EXPECT_EQ(at(205, 155), kGreen);
    EXPECT_EQ(at(205, 195), kBlack);
}

TEST_F(Frames, FadeChildrenOnlyWhereAsked) {
    auto* parent = show(block(kRed, {10, 10}), {100, 100});
    show(block(kGreen, {10, 10}), {20, 0}, show(make<Node>(), {}, parent));
    parent->setOpacity(0);
    shoot();
    EXPECT_EQ(at(105, 105), kBlack);
    EXPECT_EQ(at(125, 105), kGreen);
    parent->setOpacityInherited(true);
    shoot();
    EXPECT_EQ(at(125, 105), kBlack);
    parent->setOpacity(128);
    shoot();
    EXPECT_NEAR(at(125, 105).g, 128, 1);
}

TEST_F(Frames, DrawByOrderAndHideSubtrees) {
    auto* parent = show(block(kRed, {30, 30}), {100, 100});
    auto* behind = make<ColorLayer>(kGreen, Size{40, 40});
    auto* front = make<ColorLayer>(kBlue, Size{10, 10});
    parent->add(behind, -1);
    parent->add(front);
    shoot();
    EXPECT_EQ(at(105, 105), kBlue);
    EXPECT_EQ(at(120, 120), kRed);
    EXPECT_EQ(at(135, 135), kGreen);
    parent->setVisible(false);
    shoot();
    EXPECT_EQ(lit().w, -960);
}

TEST_F(Frames, ShowTheWholeDesignWithBarsAround) {
    director::setDesignSize({320, 320});  // twice as large in the middle of the window
    show(block(kRed, {1000, 1000}), {-100, -100});
    shoot();
    EXPECT_EQ(lit(), (Rect{160, 0, 640, 640}));
}

TEST_F(Frames, AreTouchedWhereTheyAreSeenAlsoWhenTheWindowHasChanged) {
    struct Feeler : Node {
        Feeler() { setTouchMode(TouchMode::One); }
        bool touchBegan(const Touch& touch) override {
            felt.push_back(touch.location);
            return true;
        }
        std::vector<Vec2> felt;
    };
    auto* feeler = show(make<Feeler>(), {});
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const auto click = [](int x, int y) {
        SDL_Event event{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = y}};
        SDL_PushEvent(&event);
        director::step(0);
    };
    const struct {
        int w, h;
        Vec2 corner, bar;
    } cases[] = {{1440, 640, {250, 10}, {230, 10}}, {480, 640, {5, 165}, {5, 155}}};
    for (const auto& c : cases) {
        SDL_SetWindowSize(window, c.w, c.h);
        director::step(0);
        feeler->felt.clear();
        click(int(c.bar.x), int(c.bar.y));
        click(int(c.corner.x), int(c.corner.y));
        ASSERT_EQ(feeler->felt.size(), 1u) << c.w;
        EXPECT_LT(feeler->felt[0].distance({10, 630}), 1) << c.w;
    }
    SDL_SetWindowSize(window, 960, 640);
}

TEST_F(Frames, BringAFieldEachSentenceWhole) {
    if (!canSendTexts()) GTEST_SKIP();
    auto* field = show(make<TextField>("", TextStyle{}), {});
    std::vector<std::string> sentences;
    field->onInsert = [&](const std::string& text) {
        sentences.push_back(text);
        return true;
    };
    field->attach();
    for (const char* part : {"一二三四五六七八九十", "一二", "三"}) {  // SDL's events hold ten characters
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        std::strcpy(event.text.text, part);
        SDL_PushEvent(&event);
    }
    director::step(0);
    EXPECT_EQ(sentences, (std::vector<std::string>{"一二三四五六七八九十一二", "三"}));
}

TEST_F(Frames, BringWhatIsTypedInItsOrder) {
    if (!canSendTexts()) GTEST_SKIP();
    auto* field = show(make<TextField>("", TextStyle{}), {});
    field->attach();
    const auto key = [](SDL_Keycode code) {
        return SDL_Event{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}};
    };
    const auto text = [](const char* typed) {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        std::strcpy(event.text.text, typed);
        return event;
    };
    // A slow frame hears of all of it at once.
    for (SDL_Event event :
         {text("一二三四五六七八九十"), key(SDLK_BACKSPACE), text("百"), key(SDLK_RETURN), text("千")})
        SDL_PushEvent(&event);
    for (int frame = 0; frame < 2; ++frame) director::step(0);
    EXPECT_EQ(field->text(), "一二三四五六七八九百");
    EXPECT_FALSE(field->isAttached());
}

TEST_F(Frames, BringAPastedLineAlthoughAPhoneSendsItsEndFirst) {
    if (!canSendTexts()) GTEST_SKIP();
    auto* field = show(make<TextField>("", TextStyle{}), {});
    field->attach();
    SDL_Event enter{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_RETURN}}};
    SDL_Event line{.text = {.type = SDL_TEXTINPUT, .text = "广州\n"}};
    for (SDL_Event* event : {&enter, &line}) SDL_PushEvent(event);
    for (int frame = 0; frame < 2; ++frame) director::step(0);
    EXPECT_EQ(field->text(), "广州");
    EXPECT_FALSE(field->isAttached());
}

TEST_F(Frames, AreDrawnOnlyAfterAChangeAndInFewCalls) {
    director::step(0);  // hears that the window is new
    const Ref<Texture> picture = textureOf(columns({kRed, kBlue}, 10, 10));
    Sprite* last = nullptr;
    for (int i = 0; i < 500; ++i) last = show(make<Sprite>(picture.get()), {float(i), float(i)});
    render::frame(director::scene());
    EXPECT_EQ(render::statistics().drawCalls, 1u);
    const auto drawn = render::statistics().framesDrawn;
    render::frame(director::scene());
    EXPECT_EQ(render::statistics().framesDrawn, drawn);
    last->setX(3);
    render::frame(director::scene());
    EXPECT_EQ(render::statistics().framesDrawn, drawn + 1);

    director::pause();  // a phone's game comes back from the background, to a new surface
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_RESTORED}};
    SDL_PushEvent(&event);
    director::frame();
    director::resume();
    EXPECT_TRUE(render::frame(director::scene()));
}

TEST_F(Frames, KeepTheOrderOfWhatOverlaps) {
    const Ref<Texture> red = textureOf(columns({kRed}, 20, 20)), green = textureOf(columns({kGreen}, 20, 20));
    // Rows of a list, each a picture with another one on it: two calls.
    for (int row = 0; row < 12; ++row)
        for (const auto& [texture, x] : {std::pair{red, 100.f}, {green, 110.f}})
            show(make<Sprite>(texture.get()), {x, float(600 - 30 * row)});
    shoot();
    EXPECT_EQ(render::statistics().drawCalls, 2u);
    EXPECT_EQ(at(105, 600), kGreen);
    EXPECT_EQ(at(105, 600 - 330), kGreen);
    show(make<Sprite>(red.get()), {115, 600});
    shoot();
    EXPECT_EQ(render::statistics().drawCalls, 3u);
    EXPECT_EQ(at(110, 600), kRed);
}

TEST_F(Frames, HoldMoreQuadsThanOneCallTakes) {
    const Ref<Texture> picture = textureOf(columns({kRed}, 2, 2));
    auto* shapes = show(make<Shapes>(), {});
    for (int i = 0; i < 40000; ++i) shapes->dot({float(i % 900) + 5, 50}, 1, kRed);
    shapes->dot({500, 500}, 5, kGreen);
    shoot();
    EXPECT_EQ(at(500, 500), kGreen);
    EXPECT_EQ(render::statistics().drawCalls, 3u);
    shapes->clear();
    shoot();
    EXPECT_EQ(at(500, 500), kBlack);
}

TEST_F(Frames, DrawShapes) {
    auto* shapes = show(make<Shapes>(), {100, 100});
    shapes->polygon({{-50, -10}, {-50, 10}, {50, 10}, {50, -10}}, kRed, 2, kBlue);
    shapes->line({0, 100}, {100, 100}, 5, kGreen);
    shapes->circle({300, 100}, 50, 6, kRed);
    shoot();
    EXPECT_EQ(at(100, 100), kRed);
    EXPECT_EQ(at(51, 100), kBlue);
    EXPECT_EQ(at(100, 109), kBlue);
    EXPECT_EQ(at(150, 200), kGreen);
    EXPECT_EQ(at(97, 200), kGreen);  // the round end
    EXPECT_EQ(at(150, 207), kBlack);
    EXPECT_EQ(at(450, 200), kRed);
    EXPECT_EQ(at(400, 200), kBlack);
    shapes->setScale(2);
    shoot();
    EXPECT_EQ(at(200, 306), kGreen);
}

TEST_F(Frames, SaveTheScreenAsAPicture) {
    show(block(kGreen, {960, 320}), {});
    director::step(0);
    const std::string file = (folder / "shot.png").string();
    ASSERT_TRUE(director::savePicture(file));
    const Image shot = Image::decode(files::read(file));
    ASSERT_EQ(shot.w * shot.h, 960 * 640);
    EXPECT_EQ(shot.pixels.front(), 0xff000000u);
    EXPECT_EQ(shot.pixels.back(), 0xff00ff00u);
    EXPECT_FALSE(director::savePicture("/no/such/folder/shot.png"));
}

TEST_F(Frames, ShowAButtonWhoseStatesShareOnePicture) {
    auto* picture = make<Sprite>(textureOf(columns({kRed}, 20, 20)));
    auto* menu = make<Menu>(std::vector<MenuItem*>{show(make<ImageItem>(picture, picture), {100, 100})});
    director::scene()->add(menu);
    for (const bool pressed : {false, true, false}) {
        pressed ? director::touchBegan(0, {100, 100}) : director::cancelTouches();
        shoot();
        EXPECT_EQ(at(100, 100), kRed) << pressed;
    }
}
