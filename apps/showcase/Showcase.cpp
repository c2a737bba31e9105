// The widgets on four pages, with the boxes and notices that the buttons open.
#include "engine/Director.h"
#include "engine/Files.h"
#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "host/Program.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "text/MyMsgBox.h"
#include "widgets/AvatarLoader.h"
#include "widgets/Dialog.h"
#include "widgets/Icons.h"
#include "widgets/Moving.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/TrainPopup.h"

namespace {

class TrainCell : public BoardCell<int> {
 public:
    explicit TrainCell(Popup* popup) : popup_(popup) {}
    void show(int index, const int* trainId) override {
        if (!trainId) {
            picture({}, "trainlist_empty_bg.png");
            return;
        }
        const auto* train = StaticMgr::GetTrain(*trainId);
        picture({}, "traingaragecellmarket1.png");
        if (!train) return;
        label({0, 54}, train->name, {.size = 18, .color = kWhite, .stroke = 1});
        head({-95, -5}, index + 1);
        button({60, -35}, Look::Blue, "性能",
               [this, train] {
                   Func::createTranInfoPop(popup_, train);
                   popup_->showBeside(this);
               },
               {.size = 20, .scale = 0.8f});
    }

 private:
    Popup* popup_;
};

/// One page of text in a frame that stretches.
class Rules : public Dialog {
    void build() override {
        frame("列车运行规则", {.closeAt = {793, 535}, .innerSize = {576, 372}});
        label({485, 305}, std::string(StaticMgr::GetActiveRulesVec(1)->front()->text),
              {.size = 18, .box = {550, 345}, .valign = VAlign::Top});
    }
};

class Showcase : public Dialog {
    void build() override {
        frame("控件展示");
        const std::vector<Board> pages{page(), page(), page(), page()};
        tabs({{{255, 487}, "按钮"}, {{349, 487}, "选择"}, {{443, 487}, "列表"}, {{537, 487}, "动画"}}, {})
            ->setPages(pages);
        buttons(pages[0]);
        choices(pages[1]);
        lists(pages[2]);
        moving(pages[3]);
    }

    static void buttons(Board on) {
        const auto named = [](const char* name) { return [name] { ui::notice(name); }; };
        const std::tuple<Look, const char*, float> looks[] = {
            {Look::WideBlue, "宽蓝", 255}, {Look::Blue, "蓝色", 375}, {Look::Yellow, "黄色", 490},
            {Look::Recharge, "充值", 605}, {Look::Add, "", 690},      {Look::Close, "", 740}};
        for (const auto& [look, text, x] : looks) {
            on.button({x, 435}, look, text, named(text));
            on.button({x, 380}, look, text, {})->setEnabled(false);
        }
        float x = 250;
        for (Look look : {Look::Fang1, Look::Fang2, Look::Fang3, Look::Fang4, Look::Fang5}) {
            on.button({x, 303}, look, "", named("方"), {.icon = look == Look::Fang1 ? "train_icon.png" : ""});
            x += 100;
        }
        auto* held = on.button({250, 220}, Look::Blue, "长按", named("短按"));
        held->SetLongPushTarget(named("按住了一秒"), 1000);
        on.put(make<MyButtonSuperscript>(), {300, 240}, 20)->SetNumber(7);
        on.button({370, 220}, Look::Blue, "确定框", [] { ui::tell("列车已经到站，请查收货物。"); });
        on.button({490, 220}, Look::Blue, "询问框", [] {
            ui::ask("确定要卖出这座车站吗？", [] { ui::notice("卖出了"); }, [] { ui::notice("没有卖出"); });
        });
        on.button({610, 220}, Look::Blue, "金币不足", [] {
            ui::box().ConTips("金币不足", "购买这列火车需要 3200 金币。", "",
                              {{"点卷购买", Look::WideBlue}, {"购买金币", Look::WideBlue, 22}});
        });
        on.button({250, 160}, Look::Yellow, "等待框", [] { ui::box().NonClose("正在连接服务器，请稍候……"); });
        on.button({370, 160}, Look::Yellow, "升级", [] { ui::box().TipsLevelUp(9, 10); });
        on.button({490, 160}, Look::Yellow, "邀请", [] {
            for (int player : {12, 3})
                ui::box().Invite(MyMsgBox::Invitation::DailyCity, player,
                                 texts::MyMsgBox::askJoinOneCity(player),
                                 [](bool join) { ui::notice(join ? "加入" : "拒绝"); });
        });
        on.button({610, 160}, Look::Yellow, "规则", [] {
            auto* rules = make<Rules>();
            rules->setCloser([rules] { rules->removeFromParent(); });
            ui::box().parent()->add(rules, 40);
            rules->OnShow();
        });
    }

    static void choices(Board on) {
        on.radio({{{230, 430}, "全部"}, {{230, 390}, "只看客车"}, {{230, 350}, "只看货车"}},
                 [](int i) { ui::notice(std::to_string(i)); });
        on.checkBox({480, 430}, "自动充电", true, [](bool yes) { ui::notice(yes ? "开" : "关"); });
        const MyInput::Spec field{.fontSize = 18, .background = "shurukuang.jpg", .widthLimit = 222};
        auto spec = field;
        spec.placeholder = "车站名";
        spec.allowed = MyInput::Spec::Name;
        on.input({345, 290}, spec);
        spec.placeholder = "数量";
        spec.allowed = MyInput::Spec::Number;
        spec.charLimit = 4;
        on.input({345, 240}, spec);
        spec.placeholder = "安全码";
        spec.allowed = MyInput::Spec::SafeCode;
        spec.hidden = true;
        on.input({345, 190}, spec);
        on.counterBar({480, 140})->set(37, 120);
        on.label({615, 270}, "左上\n对齐", {.box = {150, 60}, .valign = VAlign::Top})
            ->SetBk({220, 237, 250}, 1, {127, 178, 220});
        on.label({615, 200}, "描边文字",
                 {.size = 28, .color = {255, 201, 58}, .stroke = 2, .font = FN_HAIBAO});
    }

    void lists(Board on) {
        auto* popup = put(make<Popup>("shuxing.png"), {}, 50);  // above all pages
        std::vector<int> trains;
        for (const auto* train : StaticMgr::GetTrainVec()->m_vec)
            if (trains.size() < 11) trains.push_back(train->id);
        on.pagedList(
              {480, 300}, 2, 2, {268, 147}, [popup] { return make<TrainCell>(popup); },
              {.previous = {170, 300}, .next = {790, 300}, .counter = {480, 105}, .drawEmptyCells = true})
            ->SetData(trains);
    }

    void moving(Board on) {
        auto* strip = on.put(make<TscAni>("yun1.png"), {200, 380});
        strip->SetOwnerDraw();
        strip->SetSpeed(40);
        rolling_.init(on.label({300, 330}, "", {.size = 30}), 8000);
        on.button({300, 280}, Look::Blue, "+12345", [this] { rolling_.AddNum(12345); });
        countdown_.init(1, Func::GetServerTm() + 90 * 60000, on.label({480, 330}, "", {.size = 30}));
        on.button({480, 280}, Look::Blue, "公告", [] {
            for (const char* text : {"第一条", "第二条", "第三条", "第四条"}) ui::notice(text);
        });
        on.button({660, 280}, Look::Blue, "遮罩", [this] {
            const Vec2 at = node()->localToWorld({480, 280});
            auto* mask = make<MyMaskLayer>(Color{0, 0, 0, 150}, Size{SCR_W, SCR_H});
            mask->SetHole({at.x - 60, at.y - 60, 120, 120});
            auto* hole = make<Shapes>();  // the mask stops touches; what is seen through it is cut out
            hole->dot(at, 55, kWhite);
            auto* cut = make<ClipNode>(hole);
            cut->setInverted(true);
            cut->add(mask);
            parent()->add(cut, 50);
            cut->run(sequence({delay(4), call([](Node* node) { node->removeFromParent(); })}));
        });
        AniMgr::NewAniRF(on.node(), 250, 190, "error_prompt");
        AniMgr::NewAniRF(on.node(), 480, 190, "marketstar");
        scheduleUpdate();
    }

    void update(float seconds) override {
        SoundFactory::SharedSoundFactory().update(seconds);
        rolling_.OnUpdate(Func::MillisecondNow());
        countdown_.MyUpdate(seconds);
    }

    ScrollNumText rolling_;
    TimeShowText countdown_;
};

}  // namespace

static bool start(const Settings&) {
    const Size window = director::windowSize();
    setScreen(640 * window.w / window.h, 640);
    director::setDesignSize({SCR_W, SCR_H});
    StaticMgr::setReader(files::read);
    StaticMgr::init();
    for (const char* list :
         {"ui/rgba8888_001.plist", "ui/loading_01.plist", "ui/loading_02.plist", "ui/rgba4444_002.plist"})
        frames::load(list);
    animations::load("ui/ani.plist");
    SoundFactory::SharedSoundFactory().init(Func::GetSoundFile, [] { return SoundFactory::View::Other; });
    lookUpPlayer = [](int id, auto answer) { answer("玩家" + std::to_string(id), id); };

    auto* root = make<Layer>();
    director::scene()->add(root);
    MyMaskLayer::setRoot(root);
    root->add(make<ColorLayer>(Color{86, 184, 240}));
    auto* box = make<MyMsgBox>();
    auto* notices = make<HeadUpDisplay>();
    notices->setY(SCR_H * 0.28125f);
    root->add(box, 55);
    root->add(notices, 60);
    ui::attach(box, notices);
    auto* showcase = make<Showcase>();
    root->add(showcase, 30);
    showcase->OnShow();
    return true;
}

int main(int count, char** words) { return Program{ASSETS, start}.run(count, words); }
