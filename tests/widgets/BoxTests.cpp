#include "Screen.h"

using BoxTests = Screen;

TEST_F(BoxTests, EachWayOutOfAQuestion) {
    const struct {
        const char *button, *answer;
    } cases[] = {{"是", "yes"}, {"否", "no"}, {"close_up.png", "no"}};
    for (const auto& c : cases) {
        std::string answer;
        ui::ask(
            "卖出车站？", [&] { answer = box->GetShow() ? "yes, too early" : "yes"; },
            [&] { answer = "no"; });
        ASSERT_TRUE(press(c.button));
        EXPECT_EQ(answer, c.answer) << c.button;
        EXPECT_FALSE(box->GetShow());
    }
}

static const Label* textOfXs(const Node* in) {
    const auto* label = dynamic_cast<const Label*>(in);
    if (label && label->text().starts_with("xx")) return label;
    for (const auto& child : in->children())
        if (const Label* found = textOfXs(child)) return found;
    return nullptr;
}

TEST_F(BoxTests, NoTextRunsOverItsButtons) {
    for (const size_t letters : {10, 300, 20'000}) {
        std::string name = "xx";
        while (name.size() < letters) name += "联盟";
        ui::ask(name + "，确定吗？", {});
        const Label* text = textOfXs(root);
        const Node* yes = find("是");
        ASSERT_TRUE(text && yes);
        TextStyle style = text->style();
        style.box.h = 0;
        const float end = text->size().h - measureText(text->text(), style).h;
        EXPECT_GE(text->localToWorld({0, end}).y, yes->localToWorld({0, yes->size().h}).y) << letters;
        EXPECT_TRUE(text->text().ends_with("盟，确定吗？"));
        EXPECT_EQ(text->text().find("…") == std::string::npos, letters < 1000);
        box->closeTop();
    }
}

/// By somebody who knows what comes, in a steady rhythm.
static void tapAll(float pace, std::initializer_list<Vec2> places, float press = 0.05f) {
    for (const Vec2 at : places) {
        director::touchBegan(0, at);
        director::step(press);
        director::touchEnded(0, at);
        director::step(pace - press);
    }
}

constexpr Vec2 kUpgrade{646, 273}, kYes{646, 295}, kOk{743, 295};
constexpr float kPaces[] = {0.2f, 0.3f, 0.35f};

TEST_F(BoxTests, AYesTakesNoMoreThanItsQuestionNamed) {
    int price = 2, paid = 0;
    const auto question = [&] { return price ? std::to_string(price) : ""; };
    for (const auto& how : {ui::Asking{}, ui::Asking{ui::askGuarded}}) {
        price = 2, paid = 0;
        ui::askPrice(question, [&] { paid += price; }, how);
        price = 4;  // after midnight, say
        ASSERT_TRUE(press("是"));
        tapAll(0.2f, {kYes, kYes});  // by a finger that hasn't stopped
        EXPECT_EQ(paid, 0);
        EXPECT_TRUE(find("4"));
        ASSERT_TRUE(press("是"));
        EXPECT_EQ(paid, 4);
        ui::askPrice(question, [&] { paid += price; }, how);
        price = 0;  // no longer to be had
        ASSERT_TRUE(press("是"));
        EXPECT_EQ(paid, 4);
        EXPECT_FALSE(box->GetShow());
        pass(3);  // after the notice before it
        EXPECT_TRUE(find("情况有变，请重新打开后再试"));
    }
}

TEST_F(BoxTests, QuickHandsLoseNoTap) {
    int upgrades = 0;
    root->add(make<MyMenu>(std::vector{buttonAt(kUpgrade, [&](MenuItem*) {
        ui::ask("升级？", [&] {
            ++upgrades;
            ui::tell("升级成功");
        });
    })}));
    for (const float pace : kPaces) {
        upgrades = 0;
        for (int i = 0; i < 10; ++i) tapAll(pace, {kUpgrade, kYes, kOk});
        EXPECT_EQ(upgrades, 10) << pace;
        tapAll(0.1f, {kUpgrade, kYes});  // a double click
        EXPECT_EQ(upgrades, 10) << pace;
        pass(1);
        box->closeTop();
        for (int i = 0; i < 4; ++i) ui::tell("?");
        tapAll(pace, {kOk, kOk, kOk, kOk});
        EXPECT_FALSE(box->GetShow()) << pace;
    }
}

TEST_F(BoxTests, ADoubleTapAnswersNoQuestion) {
    int asked = 0, dismissed = 0;
    root->add(make<MyMenu>(std::vector{buttonAt(kYes, [&](MenuItem*) {  // right under the answer
        ++asked;
        ui::ask("解雇？", [&] { ++dismissed; });
    })}));
    for (const float pace : {0.12f, 0.2f, 0.3f, 0.4f}) {
        asked = dismissed = 0;
        const auto doubleTap = [&] {
            pass(1);
            tapAll(pace, {kYes, kYes + Vec2{8, 6}});
        };
        doubleTap();
        EXPECT_EQ(dismissed, 0) << pace;
        doubleTap();
        EXPECT_EQ(std::pair(dismissed, asked), std::pair(1, 1)) << pace;
        EXPECT_FALSE(box->GetShow()) << pace;
    }
}

TEST_F(BoxTests, NeitherAHangNorTheOtherHandLetsADoubleTapAnswer) {
    int asked = 0, dismissed = 0;
    root->add(make<MyMenu>(std::vector{buttonAt(kYes, [&](MenuItem*) {
        ++asked;
        ui::ask("解雇？", [&] { ++dismissed; });
    })}));
    constexpr Vec2 kPalm{2, 300};
    int tries = 0;
    for (const std::vector<float>& frames : {std::vector{0.03f}, {0.25f}, {0.5f, 1, 0.03f}})
        for (const float pace : {0.15f, 0.3f})
            for (float start = 0.01f; start < 1.6f; start += 0.07f) {
                fingers({{start, kYes},
                         {start + pace / 2, kPalm, 0.03f, 2},
                         {start + pace, kYes + Vec2{8, 6}, 0.15f}},
                        frames);
                EXPECT_EQ(std::pair(asked, dismissed), std::pair(++tries, 0)) << frames[0] << " " << start;
                box->closeTop();
                pass(1);
            }
}

TEST_F(BoxTests, SlowHandsMeetNoDeadButton) {
    int answers = 0;
    for (const bool unasked : {false, true}) {
        tap(kYes);
        box->YesOrNo("?", [&] { ++answers; }, {}, {.unasked = unasked});
        pass(0.3f);
        tapAll(0.6f, {kYes}, 0.5f);
    }
    EXPECT_EQ(answers, 2);
}

TEST_F(BoxTests, ADoubleTapSkipsNothingOfTheGuide) {
    std::string read;
    const MyMsgBox::Guide look{.at = {SCR_W2, SCR_H2}, .button = "下一步"};
    box->TipsGuide("1", look, [&] {
        read += "1";
        box->TipsGuide("2", look, [&] { read += "2"; });
    });
    const Vec2 next = middle(find("下一步"));
    pass(1);
    tapAll(0.25f, {next, next});
    EXPECT_EQ(read, "1");
}

TEST_F(BoxTests, NoRhythmAnswersWhatNobodyAskedFor) {
    int answers = 0;
    const auto count = [&](auto...) { ++answers; };
    const std::function<void()> boxes[] = {
        [&] { box->Invite(MyMsgBox::Invitation::FightGroup, 1, "?", count); },
        [&] { box->YesOrNo("?", count, count, {.unasked = true}); },
        [&] { box->ConTips("?", "", "", {{.text = "1", .action = count}, {.text = "2", .action = count}}); },
    };
    for (const float pace : kPaces) {
        for (const auto& open : boxes) {
            answers = 0;
            box->NonClose("…");  // beneath it, nobody sees the other one yet
            open();
            pass(1);
            box->closeWait();
            director::viewChanged();  // behind the box
            tapAll(pace, {kOk, kUpgrade, kYes, kOk, kYes});
            EXPECT_EQ(answers, 0) << pace;
            pass(0.4f);
            tapAll(pace, {kYes});
            EXPECT_EQ(answers, 1) << pace;
            open();  // who taps on and on has seen it by then
            for (int i = 0; i < 13; ++i) tapAll(pace, {kYes});
            EXPECT_EQ(answers, 2) << pace;
        }
    }
}

TEST_F(BoxTests, WaitingBoxesStayOnTopAndEachReplyClosesOne) {
    box->NonClose("等待一");
    box->NonClose("等待二");
    ui::tell("通知");
    EXPECT_TRUE(find("等待一"));
    EXPECT_FALSE(find("通知"));
    tap(middle(find("close_gray.png")));
    EXPECT_TRUE(box->closeWait());
    EXPECT_TRUE(find("等待二"));
    EXPECT_TRUE(box->closeWait());
    EXPECT_TRUE(find("通知"));
    EXPECT_FALSE(box->closeWait());  // never takes another one's box
    EXPECT_TRUE(press("确定"));
    EXPECT_FALSE(box->GetShow());
}

TEST_F(BoxTests, NothingBeneathABoxIsTouched) {
    int taps = 0;
    root->add(make<MyMenu>(std::vector<MenuItem*>{buttonAt({100, 100}, [&](MenuItem*) { ++taps; })}), 30);
    ui::tell("一");
    ui::tell("二");
    tap({100, 100});
    press("确定");
    tap({100, 100});
    EXPECT_EQ(taps, 0);
    press("确定");
    tap({100, 100});
    EXPECT_EQ(taps, 1);
}

TEST_F(BoxTests, AnAnswerMayEndTheWholeScreen) {
    bool dead = false;
    auto* probe = make<Probe>();
    probe->whenDying = [&] { dead = true; };
    box->add(probe);
    std::string text = "重新登录";
    ui::ask("?", [this, &dead, text] {
        root->removeFromParent();
        ui::tell(text);  // goes to a box that nobody sees
        EXPECT_FALSE(dead);
        EXPECT_EQ(text, "重新登录");
    });
    press("是");
    director::step(0);
    EXPECT_TRUE(dead);
    ui::tell("?");
    EXPECT_FALSE(find("?"));
}

TEST_F(BoxTests, InvitationsComeOneByOne) {
    using enum MyMsgBox::Invitation;
    std::vector<std::pair<int, bool>> answers;
    const auto invite = [&](int key) {
        box->Invite(DailyCity, key, std::to_string(key),
                    [&answers, key](bool join) { answers.push_back({key, join}); });
    };
    for (int key : {50, 121, 32, 121}) invite(key);
    EXPECT_TRUE(find("50"));
    press("拒绝");
    EXPECT_FALSE(box->GetShow());  // the next one waits for the server's reply
    box->nextInvitation(DailyCity);
    EXPECT_TRUE(find("32"));
    box->closeTop();  // its place is free, whoever closed it
    box->nextInvitation(DailyCity);
    box->nextInvitation(DailyCity);
    press("加入");
    box->nextInvitation(DailyCity);
    EXPECT_FALSE(box->GetShow());
    EXPECT_EQ(answers, (std::vector<std::pair<int, bool>>{{50, false}, {121, true}}));
}

TEST_F(BoxTests, OffersLeadSomewhere) {
    std::string went;
    for (const std::string offer : {"gold", "tokens"}) {
        box->ConTips("too little", "", "",
                     {{.text = "tokens", .action = [&] { went = "tokens"; }},
                      {.text = "gold", .action = [&] { went = "gold"; }}});
        EXPECT_TRUE(press(offer));
        EXPECT_EQ(went, offer);
        EXPECT_FALSE(box->GetShow());
    }
    box->ConTips("refused", "", "", {});
    EXPECT_TRUE(press("close_up.png"));
    EXPECT_FALSE(box->GetShow());
}

TEST_F(BoxTests, ANoticeBeforeAHangCanStillBeRead) {
    ui::notice("1");
    director::step(0.03f);
    director::step(2);
    pass(1);
    EXPECT_FALSE(notices->DoShowInfo("2"));
}

TEST_F(BoxTests, NoticesTakeTurns) {
    for (const char* text : {"1", "2", "3", "4"}) ui::notice(text);
    pass(0.5f);
    EXPECT_TRUE(find("1"));
    EXPECT_FALSE(find("2"));
    EXPECT_FALSE(notices->DoShowInfo("at once"));
    pass(1.2f);
    EXPECT_TRUE(find("1") && find("2"));
    pass(2.5f);
    EXPECT_FALSE(find("4"));  // three at most
    pass(0.6f);
    EXPECT_TRUE(find("4"));
}
