#include <SDL.h>
#include <zlib.h>

#include "tests/engine/Canvas.h"

using Pictures = Canvas;

/// Grey, of one block, whatever its size claims to be.
static std::string jpegOf(int side) {
    using namespace std::literals;
    const std::string size{char(side >> 8), char(side)};
    return "\xff\xd8\xff\xdb\0\x43\0"s + std::string(64, 16) +        // quantities
           "\xff\xc0\0\x0b\x08"s + size + size + "\x01\x01\x11\0"s +  // frame
           "\xff\xc4\0\x14\0\x01"s + std::string(15, 0) + "\x03"s +   // codes
           "\xff\xc4\0\x14\x10\x01"s + std::string(16, 0) + "\xff\xda\0\x08\x01\x01\0\0\x3f\0\x77\xff\xd9"s;
}

/// As the game's own are: two pixels a unit, `filter` before each row.
static std::string finePngOf(const Image& image, char filter = 0) {
    using namespace std::literals;
    const auto number = [](size_t n) {
        return std::string{char(n >> 24), char(n >> 16), char(n >> 8), char(n)};
    };
    const auto chunk = [&](const std::string& body) {  // its kind comes first
        const auto* bytes = reinterpret_cast<const Bytef*>(body.data());
        return number(body.size() - 4) + body + number(crc32(0, bytes, uInt(body.size())));
    };
    std::string rows;
    for (int y = 0; y < image.h; ++y) {
        rows += filter;
        rows.append(reinterpret_cast<const char*>(&image.pixels[size_t(y) * image.w]), size_t(image.w) * 4);
    }
    std::string packed(compressBound(rows.size()), '\0');
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
             rows.size());
    return "\x89PNG\r\n\x1a\n" + chunk("IHDR" + number(image.w) + number(image.h) + "\x08\x06\0\0\0"s) +
           chunk("pHYs\0\0\0\2\0\0\0\2\0"s) + chunk("IDAT" + packed.substr(0, size)) + chunk("IEND");
}

TEST_F(Pictures, StandWhereTheTransformsSay) {
    const Ref<Texture> halves = textureOf(columns({kRed, kBlue}, 40, 20));
    struct Case {
        Vec2 anchor, skew, scale;
        float rotation;
        Vec2 red, blue, nothing;  // from the position
    };
    for (const Case& c : std::vector<Case>{
             {{0.5f, 0.5f}, {}, {1, 1}, 0, {-10, 0}, {10, 0}, {0, 15}},
             {{0.5f, 0.5f}, {0, 180}, {1, 1}, 0, {10, 0}, {-10, 0}, {0, 15}},  // mirrored in place
             {{0.5f, 0.5f}, {}, {-1, 1}, 0, {10, 0}, {-10, 0}, {0, 15}},
             {{0.5f, 0.5f}, {}, {1, 1}, 90, {0, 10}, {0, -10}, {15, 0}},        // clockwise
             {{0, 1}, {0, 180}, {1, 1}, 0, {-10, -10}, {-30, -10}, {10, -10}},  // about the anchor
             {{0, 0}, {}, {2, 2}, 0, {20, 20}, {60, 20}, {-5, 5}},
         }) {
        auto* sprite = show(make<Sprite>(halves.get()), {300, 200});
        sprite->setAnchor(c.anchor);
        sprite->setSkew(c.skew);
        sprite->setScale(c.scale.x, c.scale.y);
        sprite->setRotation(c.rotation);
        shoot();
        const Vec2 p{300, 200};
        EXPECT_EQ(at(p.x + c.red.x, p.y + c.red.y), kRed);
        EXPECT_EQ(at(p.x + c.blue.x, p.y + c.blue.y), kBlue);
        EXPECT_EQ(at(p.x + c.nothing.x, p.y + c.nothing.y), kBlack);
        sprite->removeFromParent();
    }
}

TEST_F(Pictures, ComeFromAtlasesWithTheirUntrimmedSize) {
    write("ui/a.png", pngOf(columns({kRed, kGreen, kBlue}, 30, 10)));
    write("ui/a.plist",
          R"(<plist version="1.0"><dict><key>frames</key><dict>
        <key>green.png</key><string>10,0,10,10,5,2,40,30</string></dict></dict></plist>)");
    ASSERT_TRUE(frames::load("ui/a.plist"));
    auto* sprite = show(make<Sprite>("green.png"), {100, 100});
    EXPECT_EQ(sprite->size(), (Size{40, 30}));
    sprite->setAnchor({0, 0});
    shoot();
    EXPECT_EQ(lit(), (Rect{105, 118, 10, 10}));  // 5 from the left, 2 from the top
    EXPECT_EQ(at(110, 120), kGreen);

    frames::remove("ui/a.plist");
    frames::remove("ui/never.plist");
    EXPECT_FALSE(frames::find("green.png"));
    shoot();
    EXPECT_EQ(at(110, 120), kGreen);
}

TEST_F(Pictures, AreAsFineAsTheyAreSeen) {
    using namespace std::literals;
    shoot();
    textures::removeUnused();
    const size_t before = textures::bytes();
    std::vector<Color> stripes;
    for (int i = 0; i < 40; ++i) stripes.push_back(i % 2 ? kBlue : kRed);
    write("fine.png", finePngOf(columns(stripes, 40, 40)));
    Image up = columns({kRed}, 4, 4);
    std::fill(up.pixels.begin() + 4, up.pixels.end(), 0);
    write("up.png", finePngOf(up, 2));  // each row says what it adds to the last one
    auto* sprite = show(make<Sprite>("fine.png"), {100, 100});
    EXPECT_EQ(sprite->size(), (Size{20, 20}));
    for (const float scale : {0.5f, 40.f, 1.1f, 0.5f}) {
        sprite->setScale(scale);
        shoot();
        const bool isFine = scale > 1;
        EXPECT_EQ(textures::bytes() - before, isFine ? 6400u : 1600u) << scale;
        if (scale == 40) EXPECT_TRUE(at(110, 100).r > 240 && at(130, 100).b > 240);
    }
    EXPECT_EQ(at(100, 100), (Color{128, 0, 128, 255}));
    show(make<Sprite>("up.png"), {200, 100})->setScale(40);
    write("odd.png", finePngOf(columns({kGreen}, 41, 41)));
    show(make<Sprite>("odd.png"), {400, 100});
    shoot();
    EXPECT_EQ(at(200, 70), kRed);
    EXPECT_EQ(at(400, 100), kGreen);
    write("fine.jpg", jpegOf(8).insert(2, "\xff\xe0\0\x10JFIF\0\1\1\0\0\2\0\2\0\0"s));
    EXPECT_EQ(make<Sprite>("fine.jpg")->size(), (Size{4, 4}));
}

TEST_F(Pictures, AreSharpenedOverSeveralFrames) {
    shoot();
    textures::removeUnused();
    const size_t before = textures::bytes();
    for (const char* name : {"large1.png", "large2.png", "large3.png"}) {
        write(name, finePngOf(columns({kRed}, 1000, 1000)));
        show(make<Sprite>(name), {100, 100})->setScale(2);
    }
    director::step(0);
    EXPECT_EQ(textures::bytes() - before, 6'000'000u);
    for (int i = 0; i < 4; ++i) director::step(0);
    EXPECT_EQ(textures::bytes() - before, 12'000'000u);
}

TEST_F(Pictures, ComeFromTheirPageOfAnAtlas) {
    write("ui/pages.png", pngOf(columns({kRed}, 9, 9)));
    write("ui/pages.1.png", finePngOf(columns({kGreen, kBlue}, 20, 20)));
    write("ui/pages.plist",
          R"(<plist><dict><key>frames</key><dict><key>one</key><string>0,0,9,9,0,0,9,9</string>
        <key>two</key><string>5,0,5,9,0,0,5,9,1</string>
        <key>lost</key><string>0,0,5,9,0,0,5,9,2</string></dict></dict></plist>)");
    ASSERT_TRUE(frames::load("ui/pages.plist"));
    show(make<Sprite>("one"), {100, 100});
    show(make<Sprite>("two"), {200, 100});
    shoot();
    EXPECT_EQ(at(100, 100), kRed);
    EXPECT_EQ(at(200, 100), kBlue);
    EXPECT_FALSE(frames::find("lost"));
}

TEST_F(Pictures, StayWhileOneOfTheirAtlasesDoes) {
    const auto load = [&](const std::string& name, const char* width) {
        write(name + ".png", pngOf(columns({kRed}, 10, 10)));
        write(name + ".plist", std::string("<plist><dict><key>frames</key><dict><key>shared.png</key>") +
                                   "<string>0,0,5,5,0,0," + width + ",9</string></dict></dict></plist>");
        ASSERT_TRUE(frames::load(name + ".plist"));
    };
    load("shared-b", "30");
    load("shared-a", "10");
    load("shared-c", "20");
    for (const auto& [removed, width] : {std::pair{"", 20}, {"shared-a.plist", 20}, {"shared-c.plist", 30}}) {
        frames::remove(removed);
        EXPECT_EQ(frames::get("shared.png")->size.w, width) << removed;
    }
    frames::remove("shared-b.plist");
    EXPECT_FALSE(frames::find("shared.png"));
}

TEST_F(Pictures, Of16BitsAColourAreAsBrightAsOthers) {
    using namespace std::literals;
    EXPECT_THAT(Image::decode("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\1\0\0\0\1\x10\2\0\0\0\xc0\xe7\x8f\x9d"
                              "\0\0\0\xfIDAT\x78\x9c\x63\x38\x71\x22\x25\xc5\xc8\x08\0\x0b\xf1\2\xbd"
                              "\xe0\x77\x27\xff\0\0\0\0IEND\xae\x42\x60\x82"s)
                    .pixels,
                testing::ElementsAre(255u << 24 | 50 << 16 | 100 << 8 | 200));
}

TEST_F(Pictures, LiveAsLongAsASpriteShowsThem) {
    write("b.png", pngOf(columns({kRed}, 16, 16)));
    auto* sprite = show(make<Sprite>("b.png"), {100, 100});
    shoot();
    const size_t before = textures::bytes();
    textures::remove("b.png");
    shoot();
    EXPECT_EQ(at(100, 100), kRed);
    sprite->removeFromParent();
    pass(0.05f);
    EXPECT_EQ(textures::bytes(), before - 16 * 16 * 4);
}

TEST_F(Pictures, ThatNobodyShowsGoOldestFirst) {
    textures::removeUnused();
    const std::string sixMegabytes = pngOf(columns({kRed}, 1000, 1500));
    for (const char* name : {"shown.png", "1.png", "2.png", "3.png", "4.png"}) {
        write(name, sixMegabytes);
        auto* sprite = show(make<Sprite>(name), {100, 100});
        pass(0.1f);
        if (name[0] != 's') sprite->removeFromParent();
        pass(0.1f);
    }
    EXPECT_FALSE(textures::find("1.png"));
    for (const char* name : {"shown.png", "3.png", "4.png"}) EXPECT_TRUE(textures::find(name)) << name;
}

TEST_F(Pictures, TakeMemoryOnlyWhileTheyAreSeen) {
    textures::removeUnused();
    const size_t before = textures::bytes();
    const Color colors[] = {kRed, kGreen, kBlue, kWhite, kRed};
    std::vector<Sprite*> tabs;
    for (const Color color : colors) {
        const std::string name = "tab" + std::to_string(tabs.size()) + ".png";
        write(name, pngOf(columns({color}, 1000 - 100 * int(tabs.size()), 1500)));
        tabs.push_back(show(make<Sprite>(name), {100, 100}));
        tabs.back()->setVisible(false);
    }
    EXPECT_EQ(tabs[1]->size(), (Size{900, 1500}));
    EXPECT_LT(textures::bytes(), before + 200'000);
    for (size_t i = 0; i < 2 * tabs.size(); ++i) {
        Sprite* tab = tabs[i % tabs.size()];
        tab->setVisible(true);
        shoot();
        EXPECT_EQ(at(100, 100), colors[i % tabs.size()]) << i;
        tab->setVisible(false);
        pass(0.1f);
    }
    EXPECT_LT(textures::bytes(), before + 12'200'000);

    write("half.png", pngOf(columns({kRed}, 300, 300)).substr(0, 200));
    show(make<Sprite>("half.png"), {100, 100});
    shoot();
    EXPECT_EQ(at(100, 100), kBlack);
}

TEST_F(Pictures, MayBeReplacedWhileTheGameRuns) {
    const std::string red = pngOf(columns({kRed}, 8, 8));
    write("kind.png", red);
    write("gone.png", red);
    show(make<Sprite>("kind.png"), {100, 100});
    auto* gone = show(make<Sprite>("gone.png"), {200, 100});
    write("kind.png", jpegOf(8));
    write("kind.jpg", jpegOf(8));
    show(make<Sprite>("kind.jpg"), {300, 100});
    std::filesystem::remove(folder / "gone.png");
    shoot();
    EXPECT_EQ(at(100, 100), at(300, 100));
    EXPECT_EQ(at(200, 100), kBlack);

    write("gone.png", red);
    for (const bool isVisible : {false, true}) {
        gone->setVisible(isVisible);
        shoot();
    }
    EXPECT_EQ(at(200, 100), kRed);
}

TEST_F(Pictures, UnderABlackVeilAreDrawnDarker) {
    const Ref<Texture> red = textureOf(columns({kRed}, 20, 20));
    show(make<Sprite>(red.get()), {100, 100});
    show(make<ColorLayer>(Color{0, 0, 0, 155}, Size{960, 640}), {});
    show(make<Sprite>(red.get()), {200, 100});
    shoot();
    EXPECT_EQ(at(100, 100), (Color{100, 0, 0, 255}));
    EXPECT_EQ(at(200, 100), kRed);
    EXPECT_EQ(render::statistics().quads, 2u);
}

TEST_F(Pictures, LoseOnlyWhatAnOpaqueOneCovers) {
    const Ref<Texture> stripes = textureOf(columns({kRed, kGreen, kRed, kWhite}, 8, 8)),
                       sheet = textureOf(columns({kClear, kBlue, kBlue, kBlue, kBlue}, 500, 400));
    struct Case {
        const char* name;
        float groundSide, groundTurn, coverSide;
        uint8_t opacity;
        float clipWidth;
        Rect changed;
        unsigned quads;  // 5: the ground's four sides and the cover
    };
    for (const Case& c : std::vector<Case>{
             {"plain", 1, 0, 1, 255, 960, {330, 120, 400, 400}, 5},
             {"both mirrored", -1, 0, -1, 255, 960, {230, 120, 400, 400}, 5},
             {"clipped", 1, 0, 1, 255, 500, {330, 120, 170, 400}, 5},
             {"a turned ground", 1, 30, 1, 255, 960, {330, 120, 400, 400}, 2},
             {"half faded", 1, 0, 1, 128, 960, {330, 120, 400, 400}, 3},
         }) {
        auto* all = show(make<Node>(), {});
        auto* ground = show(make<Sprite>(stripes.get()), {480, 320}, all);
        ground->setScale(c.groundSide * 100, 70);
        ground->setRotation(c.groundTurn);
        shoot();
        std::vector<Color> before;
        for (int i = 0; i < w * h; ++i) before.push_back(at(float(i % w), float(i / w)));

        show(make<Sprite>(stripes.get()), {450, 320}, all);
        auto* cover =
            show(make<Sprite>(sheet.get()), {480, 320}, show(make<ClipBox>(Size{c.clipWidth, 640}), {}, all));
        cover->setScale(c.coverSide, 1);
        cover->setOpacity(c.opacity);
        shoot();
        EXPECT_EQ(render::statistics().quads, c.quads) << c.name;
        int wrong = 0;
        for (int i = 0; i < w * h; ++i) {
            const Vec2 p{float(i % w) + 0.5f, float(i / w) + 0.5f};
            const Color is = at(p.x, p.y), was = before[size_t(i)];
            if (c.changed.contains(p)) wrong += c.opacity == 255 && is != kBlue;
            else wrong += std::abs(is.r - was.r) + std::abs(is.g - was.g) + std::abs(is.b - was.b) > 6;
        }
        EXPECT_EQ(wrong, 0) << c.name;
        all->removeFromParent();
    }
}

TEST_F(Pictures, MissingOrBrokenOnesLeaveAPlaceholder) {
    write("cut.png", pngOf(columns({kRed}, 16, 16)).substr(0, 60));
    write("cut.jpg", "\xff\xd8\xff\xe0 and no more");
    write("vast.jpg", jpegOf(20'000));
    write("list.plist", "<plist><dict><key>frames</key>");
    for (const std::string name : {"nowhere.png", "cut.png", "cut.jpg", "vast.jpg", ""}) {
        EXPECT_FALSE(frames::find(name));
        EXPECT_FALSE(textures::load(name));
        const auto* sprite = show(make<Sprite>(name), {100, 100});
        EXPECT_GT(sprite->size().w, 0) << name;
        EXPECT_GT(make<NineSlice>(name)->size().h, 0) << name;
    }
    EXPECT_FALSE(frames::load("list.plist"));
    EXPECT_FALSE(animations::load("list.plist"));
    shoot();
    EXPECT_NE(lit().w, 0);
}

TEST_F(Pictures, LoadBesideTheMainThread) {
    write("c.png", pngOf(columns({kGreen}, 8, 8)));
    std::vector<Texture*> answers;
    for (const char* name : {"c.png", "nowhere.png"})
        textures::loadAsync(name, [&](Texture* texture) { answers.push_back(texture); });
    EXPECT_TRUE(answers.empty());
    for (int i = 0; i < 2000 && answers.size() < 2; ++i) {
        director::step(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0], textures::find("c.png"));
    EXPECT_FALSE(answers[1]);
    textures::shutDown();
}

TEST_F(Pictures, SurviveTheirSurface) {
    write("ui/a.png", pngOf(columns({kRed, kGreen, kBlue}, 30, 10)));
    write("large.png", pngOf(columns({kRed, Color{0, 0, 255, 128}}, 300, 200)));
    write("photo.jpg", jpegOf(8));
    show(make<Sprite>("ui/a.png"), {100, 100});
    show(make<Sprite>("large.png"), {400, 100});
    show(make<Sprite>("photo.jpg"), {100, 300});
    show(make<Sprite>(textures::add("http://head", pngOf(columns({kGreen}, 20, 20)))), {200, 300});
    show(make<Sprite>(textureOf(columns({kRed, Color{0, 0, 255, 128}}, 40, 20))), {300, 300});
    show(make<Label>("北京", TextStyle{.size = 40, .outline = 3}), {400, 300});
    shoot();
    const auto before = pixels;
    ASSERT_NE(at(100, 300), kBlack);

    const auto takeAway = [] {
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        SDL_GLContext context = SDL_GL_GetCurrentContext();
        SDL_GL_MakeCurrent(window, nullptr);
        return std::pair(window, context);
    };
    const std::pair<const char*, std::function<void()>> losses[] = {
        {"a phone needed the memory",
         [&] {
             const auto [window, context] = takeAway();
             SDL_GL_DeleteContext(context);
             SDL_GL_CreateContext(window);
             SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
             SDL_PushEvent(&event);
         }},
        {"closed while it was away, and started again",
         [&] {
             takeAway();
             TearDownTestSuite();
             SetUpTestSuite();
             director::setDesignSize({960, 640});
         }},
    };
    for (const auto& [name, lose] : losses) {
        lose();
        shoot();
        EXPECT_TRUE(pixels == before) << name;
    }
}

TEST_F(Pictures, StretchOnlyTheirMiddle) {
    textures::add("thirds", pngOf(columns({kRed, kGreen, kBlue}, 30, 30)));
    auto* slice = show(make<NineSlice>("thirds", Rect{}, Size{100, 60}), {100, 100});
    slice->setAnchor({0, 0});
    shoot();
    for (const auto& [x, color] : {std::pair{105.f, kRed}, {115.f, kGreen}, {185.f, kGreen}, {195.f, kBlue}})
        EXPECT_EQ(at(x, 130), color) << x;
    EXPECT_EQ(lit(), (Rect{100, 100, 100, 60}));
    slice->setSize({10, 10});  // shorter than its ends
    shoot();
    EXPECT_EQ(lit(), (Rect{100, 100, 10, 10}));
}

TEST_F(Pictures, AnimationsOfTheSameNameAreReplaced) {
    const auto list = [](const char* frame) {
        return std::string("<plist><dict><key>a</key><dict><key>frames</key><array><string>") + frame +
               "</string></array><key>delay</key><real>0.2</real></dict></dict></plist>";
    };
    write("one.plist", list("1.png"));
    write("two.plist", list("2.png"));
    ASSERT_TRUE(animations::load("one.plist") && animations::load("two.plist"));
    EXPECT_EQ(animations::find("a")->frames, std::vector<std::string>{"2.png"});
    EXPECT_FLOAT_EQ(animations::find("a")->delay, 0.2f);
    animations::remove("a");
    animations::remove("a");
    EXPECT_FALSE(animations::find("a"));
}
