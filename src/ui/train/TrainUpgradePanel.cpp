#include "ui/train/TrainUpgradePanel.h"

#include "foundation/Amounts.h"
#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "panel/RulePanel.h"
#include "player/FuncPlayer.h"
#include "text/TrainUpgradePanel.h"

namespace {

constexpr int kRules = 34, kEvolutionRules = 35;
constexpr float kRows[] = {411, 360, 309, 258, 187};  // of the four kinds, and all

namespace text = texts::TrainUpgradePanel;

/// "+1.01%"
std::string percent(double part) {
    const int hundredths = wholePart<int>(part * 10000);
    return fmt("+%d.%s%%", hundredths / 100, Func::Fmt0(hundredths % 100, 2));
}

/// How long levels last that are bought now.
std::string lasting(const CGTrainChaoZaiListElement& overload) {
    return overload.EndDt > static_cast<double>(hub().GetSvrTm())
               ? text::overloadEnds(Func::FmtDtDm2(static_cast<int64_t>(overload.EndDt)))
               : text::overloadDays();
}

int carriageLevels(const TrainData& train) {
    return train.train.CarriageNum ? StaticMgr::GetJinhuaMaxLv(train.train.CarriageNum) : 0;
}

int evolutionBonus(const TrainData& train) {
    return hub().railway.achieve.getJinHua(train.type().kind, train.type().country);
}

// --- What a step brings and costs at present; empty where nothing can be had

std::string overloadQuestion(int id, int step) {
    const TrainData* train = hub().railway.GetTrainDataByID(id);
    if (!train) return "";
    static constexpr Phrase<> kKinds[] = {text::celebration, text::league, text::stationFight, text::ladder};
    std::string lines;
    for (const Func::OverloadRise& rise :
         Func::overloadRises(*train, step ? Func::kLevelsAtOnce[step] : 0, hub().info.Gold))
        lines += (lines.empty() ? lasting(Func::overloadOf(id)) : "") + "\n" +
                 text::overloadPrice(kKinds[rise.kind](), rise.from, rise.to, BigNum::toGameStr(rise.gold));
    return lines;
}

std::string evolutionQuestion(int id, int step) {
    const TrainData* train = hub().railway.GetTrainDataByID(id);
    if (!train) return "";
    const int level = train->train.JinHuaLv, most = carriageLevels(*train) + evolutionBonus(*train);
    const auto material = hub().materials.find(train->train.TrainTypeID);
    const int levels = std::min({hub().info.Crystal / Func::kEvolutionCrystals,
                                 step ? std::min(Func::kLevelsAtOnce[step], most - level) : most - level,
                                 material == hub().materials.end() ? 0 : material->second});
    return levels < 1 ? ""
                      : text::askEvolve(train->type().name, level, level + levels, levels,
                                        levels * Func::kEvolutionCrystals);
}

void overload(int id, int step) {
    const CGTrainChaoZaiListElement chosen = Func::overloadOf(id);
    if (!chosen.Auto1 && !chosen.Auto2 && !chosen.Auto3 && !chosen.Auto4)
        return hub().ShowError(Error::overload_kind);
    const auto question = [=] { return overloadQuestion(id, step); };
    const auto go = [=] { hub().reqTrainChaoZaiLvUp(id, step); };
    if (question().empty()) return go();  // the server says why nothing can be had
    ui::askPrice(question, go, [](const std::string& lines, std::function<void()> yes) {
        ui::box().YesOrNo(lines, std::move(yes), {}, {.yes = text::ok(), .no = text::cancel(), .size = 18});
    });
}

void evolve(int id, int step) {
    const auto question = [=] { return evolutionQuestion(id, step); };
    const auto go = [=] { hub().reqTrainJinHuaLvUp(id, step); };
    if (question().empty()) return go();  // as above
    ui::askPrice(question, go);
}

}  // namespace

void TrainUpgradePanel::build() {
    frame(text::title(), {.at = {480, 340}, .closeAt = {793, 535}});
    tabs_ = tabs(
        {{{181, 571}, text::overload()}, {{250, 571}, text::evolve()}}, [this](int) { refresh(); },
        Look::Tab2Up, Look::Tab2Down);
    static constexpr Phrase<> kStepNames[] = {text::most, text::plus1, text::plus10, text::plus100,
                                              text::plus1000};
    float x = 266;
    for (const int step : {1, 2, 3, 4, 0}) {
        button({x, 86}, Look::Blue, kStepNames[step](), [this, step] { raise(step); });
        x += 114;
    }

    static constexpr Phrase<> kBoxes[] = {text::celebrationBox, text::leagueBox, text::stationFightBox,
                                          text::ladderBox, text::autoOverload};
    Board overload = page(), evolution = page();
    for (int i = 0; i < 5; ++i)
        kinds_.push_back(overload.checkBox({254, kRows[i]}, kBoxes[i](), false, [this, i](bool on) {
            hub().reqTrainChaoZaiSet(given().train, i < 4 ? i + 1 : 0, on);
        }));
    overload.button({700, 187}, "guide_uip.png", "", [] { panel::RulePanel::open({.rule = kRules}); });
    const auto* rules = StaticMgr::GetActiveRules(kEvolutionRules);
    evolution.label({485, 370}, rules ? rules->text : "",
                    {.size = 18, .box = {524, 180}, .valign = VAlign::Top});
    tabs_->setPages({overload, evolution});
    values_ = page().node();
    refreshOn({Change::Train, Change::Trains, Change::Achieve});
}

void TrainUpgradePanel::refresh() {
    values_->removeAll();
    const TrainData* train = hub().railway.GetTrainDataByID(given().train);
    if (!train) return gone();
    tabs_->current() == Overload ? showOverload(*train) : showEvolution(*train);
}

void TrainUpgradePanel::showOverload(const TrainData& train) {
    Board on(values_);
    on.line({240, 455}, text::overloadLimit(), 150, {.size = 24, .font = FN_HAIBAO});
    on.line({400, 455}, text::level(Func::TRAIN_CHAOZAI_MAX_LEVEL_TRAIN), 100, {});
    on.line({500, 455}, text::rise(Func::mostOverload(train) - Func::TRAIN_CHAOZAI_MAX_LEVEL_TRAIN), 100,
            {.color = kBrown});
    const CGTrainChaoZaiListElement overload = Func::overloadOf(given().train);
    const int levels[] = {overload.Lv1, overload.Lv2, overload.Lv3, overload.Lv4};
    const int chosen[] = {overload.Auto1, overload.Auto2, overload.Auto3, overload.Auto4, overload.AutoMax};
    for (int i = 0; i < 4; ++i) {
        on.line({440, kRows[i]}, text::level(levels[i]), 100, {});
        on.line({560, kRows[i]}, percent(Func::getChaoZaiMut(levels[i])), 110, {.color = kGreen});
    }
    for (int i = 0; i < 5; ++i) kinds_[i]->setIndex(chosen[i] != 0);
}

void TrainUpgradePanel::showEvolution(const TrainData& train) {
    Board on(values_);
    const Text heading{.size = 24, .font = FN_HAIBAO};
    const int level = train.train.JinHuaLv;
    on.line({240, 250}, text::evolutionLimit(), 150, heading);
    on.line({400, 250}, text::level(carriageLevels(train)), 100, {});
    on.line({500, 250}, text::rise(evolutionBonus(train)), 100, {.color = kBrown});
    on.line({240, 210}, text::currentLevel(), 150, heading);
    on.line({400, 210}, text::level(level), 100, {});
    on.line({240, 170}, text::incomeBonus(), 150, heading);
    on.line({400, 170}, percent(Func::getJinHuaMut(level)), 180, {.color = kGreen});
}

void TrainUpgradePanel::raise(int step) {
    const int train = given().train;
    if (!hub().railway.GetTrainDataByID(train)) return;
    tabs_->current() == Overload ? overload(train, step) : evolve(train, step);
}
