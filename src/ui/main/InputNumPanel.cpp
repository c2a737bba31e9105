#include "ui/main/InputNumPanel.h"

#include <algorithm>

#include "foundation/Func.h"
#include "player/FuncPlayer.h"
#include "staticdata/FuncFormulas.h"
#include "text/InputNumPanel.h"

namespace {

namespace text = texts::InputNumPanel;

/// What it is opened for. `id` is what is counted: a part, cargo, a lottery, …; `most` where the opener knows
/// it; `beside` the gem offer of a part, the train to load, or the round of a group buy.
using For = panel::InputNumPanel;

const auto& commodity(int64_t id) { return orEmpty(StaticMgr::GetCommodity(static_cast<int>(id))); }
const auto& cargo(const For& f) { return orEmpty(StaticMgr::GetStaticNaCargoBean(f.id)); }
const PartData* ownPart(const For& f) { return hub().railway.depot.GetPartDataVec().find(f.id); }

constexpr int64_t kMostAtOnce = 1000, kMostForTokens = 64;

int64_t asTold(const For& f) { return f.most; }
int64_t loadable(const For& f) { return std::min<int64_t>(f.most, 10 * kMostAtOnce); }
int64_t ownParts(const For& f) {
    return std::min<int64_t>(ownPart(f) ? ownPart(f)->item.Number : 0, kMostAtOnce);
}
int64_t ownMaterial(const For& f) {
    const auto& materials = hub().materials;
    return materials.contains(f.id) ? std::min<int64_t>(materials.at(f.id), kMostAtOnce) : 0;
}
int64_t completeSets(const For& f) {
    const TrainInstallData depot = hub().railway.depot.GetTrainInstallDataByTrainTypeID(f.id);
    return std::min<int64_t>(std::ranges::min(depot.slots, {}, &TrainInstallData::Slot::num).num,
                             kMostAtOnce);
}

std::string sellPart(const For& f, int n) {
    const PartData* part = ownPart(f);
    const StaticPartBean& row = orEmpty(part ? part->GetSpb() : nullptr);
    return text::askSellParts(row.name, n, Func::GetPartSoldGold(row.id, n));
}
std::string thirdBuy(const For& f, int n) {
    const auto& row = commodity(f.id);
    return text::askBuyForGems(row.name, n, hub().getThirdBuyPrice(f.id, row.price) * n);
}
std::string buyTrain(const For& f, int n) {
    const auto& row = orEmpty(StaticMgr::GetTrain(f.id));
    const bool ofMany = row.gems >= 1;
    return text::askBuy(row.name, n, int64_t{ofMany ? row.gems : row.price} * n,
                        ofMany ? text::gems() : text::tokens());
}
std::string buyPart(const For& f, int n) {
    const auto& part = orEmpty(StaticMgr::GetPart(f.id));
    const auto& offer = commodity(f.beside);
    return f.beside < 1 ? text::askBuy(part.name, n, int64_t{part.price} * n, text::tokens())
                        : text::askBuy(offer.name, n, int64_t{offer.price} * n, text::gems());
}
std::string groupBuy(const For& f, int n) {
    const auto& offers = StaticMgr::getStaticAllianceGroupBuyShopKv()->m_map;
    const auto offer = offers.find(f.id);
    return text::askGroupBuy(
        offer == offers.end() ? "" : offer->second->name, n,
        n * int64_t{orEmpty(StaticMgr::getStaticAllianceGroupBuyCostBean(f.id, f.beside)).price});
}
std::string sellTrainDrawings(const For& f, int n) {
    return text::askSellDrawings(orEmpty(StaticMgr::GetTrain(f.id)).name, n);
}
std::string sellBuildingDrawings(const For& f, int n) {
    return text::askSellDrawings(orEmpty(StaticMgr::GetStaticZoneBuildShowBean(f.id)).name, n);
}
std::string draw(const For& f, int n) {
    return text::askDraw(n, n * int64_t{orEmpty(StaticMgr::GetNaLotteryCostBean(f.id)).cost});
}

/// Without an action the number goes to whoever opened the dialog.
constexpr struct Purpose {
    int purpose;
    int64_t (*most)(const For&);
    std::string (*question)(const For&, int n) = nullptr;  // none: the number is taken as it is
    void (*action)(const For&, int n, int answer) = nullptr;
    bool guarded = false;     // by the secure pass
    bool twoAnswers = false;  // 0 and 1, both of which do something
    bool weighs = false;      // cargo
} kPurposes[] = {
    {.purpose = InputNum_Type_SellPart,
     .most = ownParts,
     .question = sellPart,
     .action = [](const For& f, int n, int) { hub().ReqSalePart(f.id, n); },
     .guarded = true},
    {.purpose = InputNum_Type_ThirdBuy,
     .most = [](const For& f) { return std::min<int64_t>(commodity(f.id).limit, kMostAtOnce); },
     .question = thirdBuy,
     .action = [](const For& f, int n, int) { hub().ReqThirdBuy(f.id, n); }},
    {.purpose = InputNum_Type_BuyTrain,
     .most = [](const For&) { return kMostForTokens; },
     .question = buyTrain,
     .action = [](const For& f, int n, int answer) { hub().ReqBuyTrain(f.id, n, answer); },
     .twoAnswers = true},
    {.purpose = InputNum_Type_BuyPart,
     .most =
         [](const For& f) {
             return f.beside < 1 ? kMostForTokens : std::min<int64_t>(commodity(f.beside).limit, kMostAtOnce);
         },
     .question = buyPart,
     .action = [](const For& f, int n, int) { hub().ReqBuyPart(f.id, f.beside, n); }},
    {.purpose = InputNum_Type_Sell_Material,
     .most = ownMaterial,
     .question = [](const For&, int n) { return text::askSellMaterial(n); },
     .action = [](const For& f, int n, int) { hub().reqSellMaterial(f.id, n); },
     .guarded = true},
    {.purpose = InputNum_Type_Part_Compose,
     .most = completeSets,
     .question = [](const For& f, int n) { return text::askAssemble(n) + Func::noPlaceNote(f.id, n); },
     .action = [](const For& f, int n, int) { hub().ReqInstallTrain(f.id, n); }},
    {.purpose = InputNum_Type_AllianceGroupBuy,
     .most = asTold,
     .question = groupBuy,
     .action = [](const For& f, int n, int) { hub().reqAllianceGroupBuy(f.id, n); }},
    {.purpose = InputNum_Type_NaFactoryProduce, .most = asTold},
    {.purpose = InputNum_Type_NaCangKu_DeleteCargo,
     .most = asTold,
     .question = [](const For& f, int n) { return text::askDrop(cargo(f).name, n); },
     .action = [](const For& f, int n, int) { hub().reqNaCargoRemove(f.id, n); },
     .weighs = true},
    {.purpose = InputNum_Type_StationCargoUp,
     .most = loadable,
     .question = [](const For& f, int n) { return text::askLoad(cargo(f).name, n); },
     .action = [](const For& f, int n, int) { hub().reqNaTrainCargoChg(f.beside, f.id, n, true); },
     .weighs = true},
    {.purpose = InputNum_Type_TrainCargoDown,
     .most = loadable,
     .question = [](const For& f, int n) { return text::askUnload(cargo(f).name, n); },
     .action = [](const For& f, int n, int) { hub().reqNaTrainCargoChg(f.beside, f.id, n, false); },
     .weighs = true},
    {.purpose = InputNum_Type_SellTrainDrawing,
     .most = asTold,
     .question = sellTrainDrawings,
     .action = [](const For& f, int n, int) { hub().reqNaTrainDrawingSell(f.id, n); }},
    {.purpose = InputNum_Type_SellBuildingDrawing,
     .most = asTold,
     .question = sellBuildingDrawings,
     .action = [](const For& f, int n, int) { hub().reqNaBuildingDrawingSell(f.id, n); }},
    {.purpose = InputNum_Type_NaDesignLottery,
     .most = asTold,
     .question = draw,
     .action = [](const For& f, int n, int) { hub().reqNaBuildingDesignLottory(f.id, n); }},
    {.purpose = InputNum_Type_NaReserchLottery,
     .most = asTold,
     .question = draw,
     .action = [](const For& f, int n, int) { hub().reqNaResearchLottory(f.id, n); }},
    {.purpose = InputNum_Type_NaCangKu_CargoToScore,
     .most = asTold,
     .question = [](const For& f,
                    int n) { return text::askHandIn(cargo(f).name, n, n * int64_t{cargo(f).score}); },
     .action = [](const For& f, int n, int) { hub().reqNaGoodsSell(f.id, n); }},
};
static_assert([] {  // each row is found at its number, and none is missing
    for (int i = 0; i < std::ssize(kPurposes); ++i)
        if (kPurposes[i].purpose != i) return false;
    return std::ssize(kPurposes) == InputNum_Type_NaCangKu_CargoToScore + 1;
}());

const Purpose& purpose(const For& f) {
    return kPurposes[std::clamp<int>(f.purpose, 0, std::size(kPurposes) - 1)];
}

}  // namespace

void InputNumPanel::build() {
    const Vec2 middle{480, 320};
    ground(middle, "msgboxbg.png");
    number_ = input({446, 320}, {.placeholder = text::title(),
                                 .fontSize = 20,
                                 .background = "shurukuang.jpg",
                                 .box = {100, 30},
                                 .align = Align::Centre,
                                 .charLimit = 4,
                                 .widthLimit = 100,
                                 .allowed = MyInput::Spec::Number});
    number_->setChangeListener([this] { onCheckNum(); });
    button({362, 320}, Look::Fang3, "−", [this] { add(-1); }, {.size = 40});
    button({530, 320}, Look::Fang3, "+", [this] { add(1); }, {.size = 40});
    button({606, 320}, Look::Fang3, text::most(), [this] { set(most_); }, {.size = 20});
    button({480, 245}, Look::Blue, text::ok(), [this] { onClickOK(); }, {.scale = 0.83f});
    button({708, 420}, Look::Close, "", [this] { close(); });
    heading_ = label({480, 390}, "");
    weight_ = label({480, 364}, "", {.size = 18});
}

void InputNumPanel::refresh() {
    most_ = static_cast<int>(purpose(given()).most(given()));
    heading_->SetString(purpose(given()).weighs ? text::cargo(cargo(given()).name) : text::title());
    set(1);
}

int InputNumPanel::typed() const { return std::max(0, Func::myStoi(number_->GetContentStr())); }

void InputNumPanel::set(int number) {
    number_->setContentStr(std::to_string(number));
    onCheckNum();
}

void InputNumPanel::onCheckNum() {
    if (purpose(given()).weighs)
        weight_->SetString(text::totalWeight(int64_t{cargo(given()).weight} * typed()));
}

void InputNumPanel::add(int step) {
    const int number = typed();
    if (step > 0) set(number < 1 ? 1 : std::min(number + 1, most_));
    else if (number > most_ && number > 1) set(most_ < 2 ? most_ : most_ - 1);
    else set(std::max(number - 1, 1));
}

void InputNumPanel::onClickOK() {
    int number = typed();
    if (number < 1) return ui::notice(text::title());
    if (number > most_) set(number = most_);
    const auto question = purpose(given()).question;
    if (!question) return doOk(number, 0);
    const auto answered = [this, number](int answer) {
        return weakly(this, [=, this] { doOk(number, answer); });
    };
    const auto words = [=, asked = given()] { return question(asked, number); };
    if (purpose(given()).twoAnswers)
        ui::box().YesOrNo(words(), answered(0), answered(1),
                          {.yes = text::buy(), .no = text::buyAsMaterial(), .closeIsNo = false});
    else ui::askPrice(words, answered(0));
}

void InputNumPanel::doOk(int number, int answer) {
    auto done = weakly(this, [=, this] {
        const For asked = given();
        close();
        if (asked.choose) asked.choose(number);
        else if (const auto action = purpose(asked).action) action(asked, number, answer);
    });
    if (!purpose(given()).guarded) return done();
    // The box that asks for the pass has the screen to itself.
    hub().tryDoUnlock(done, weakly(this, [this] { setVisible(false); }),
                      weakly(this, [this] { setVisible(true); }));
}
