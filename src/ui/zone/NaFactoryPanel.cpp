#include "ui/zone/NaFactoryPanel.h"

#include <algorithm>

#include "panel/InputNumPanel.h"
#include "panel/NaFactoryLvUpPanel.h"
#include "panel/RulePanel.h"
#include "staticdata/FuncNames.h"
#include "text/NaFactoryPanel.h"
#include "ui/zone/NaCargoIcon.h"
#include "ui/zone/WorksLvUpPanel.h"
#include "ui/zone/ZoneParts.h"
#include "widgets/Icons.h"

namespace text = texts::NaFactoryPanel;

namespace {

constexpr int kRules = 51;

const StaticNaCargoBean& cargoRow(int id) { return orEmpty(StaticMgr::GetStaticNaCargoBean(id)); }
const std::string& buildingName(int id) { return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(id)).name; }

struct NaFactoryProductCellRenderer : BoardCell<NaFactoryPanel::Product> {
    void show(int, const NaFactoryPanel::Product* product) override {
        if (!product) return barButton(*this, false);
        barButton(*this, product->chosen, product->choose);
        if (Sprite* icon = Func::newNaCargoImg(product->cargo, {-92, 0}, {60, 60})) add(icon, 2);
        line({-46, 0}, cargoRow(product->cargo).name, 170, {.size = 24, .font = FN_HAIBAO});
    }
};

struct NaFactoryNeedCellRenderer : BoardCell<NaFactoryPanel::Need> {
    void show(int, const NaFactoryPanel::Need* need) override {
        if (!need) return;
        if (Sprite* icon = Func::newNaCargoImg(need->cargo, {-75, 0}, {50, 50})) add(icon, 2);
        line({-40, 13}, cargoRow(need->cargo).name, 140, {.font = FN_HAIBAO});
        line({-40, -13}, fmt("%d/%d", need->have, need->need), 140,
             {.color = need->have < need->need ? kRed : kInk});
    }
};

}  // namespace

void NaFactoryPanel::open() {
    if (IsShow()) return;
    made_.clear();
    for (const StaticNaCargoProduceBean* recipe : *StaticMgr::GetNaCargoProduceProductVec())
        if (cargoRow(recipe->product).factory == given().building) made_.push_back(recipe->product);
    product_ = made_.empty() ? 0 : made_.front();
    hub().reqNaCargoInfo();
    hub().reqNaFactoryInfo(given().building);  // first, or the last opening's figures would show
    OnShow();
}

void NaFactoryPanel::build() {
    title_ = largeFrame("", "pic/na_factory_bg.png", {480, 270});
    products_ =
        pagedList({221, 298}, 4, 1, {274, 96}, [] { return make<NaFactoryProductCellRenderer>(); },
                  {.previous = {57, 298}, .next = {385, 298}, .drawEmptyCells = true, .arrowScale = 0.6f});
    needs_ = grid({680, 192}, 3, 2, {230, 62}, [] { return make<NaFactoryNeedCellRenderer>(); });
    button({856, 446}, Look::Fang4, text::produce(), [this] { OnClickProduce(); });
    button({856, 368}, Look::Yellow, text::chooseAmount(), [this] { OnClickChgNum(); }, {.size = 20});
    button({110, 67}, Look::Yellow, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.8f});
    button({850, 67}, Look::Blue, text::upgrade(),
           [this] {
               if (const auto level = WorksLvUpPanel::levelToRaise(given().building, text::atHighest()))
                   panel::NaFactoryLvUpPanel::open({.building = given().building, .level = *level});
           },
           {.scale = 0.8f});
    left_ = counterBar({480, 67});
    words_ = page().node();
    refreshOn({Change::ZoneCargo});
}

void NaFactoryPanel::refresh() {
    const ZoneCargoData::Works* works = hub().zoneCargo.worksOf(given().building);
    left_->setVisible(works && works->level > 0);
    if (!works) return;
    if (works->level > 0) title_->SetString(fmt("LV.%d %s", works->level, buildingName(given().building)));
    const int capacity = hub().zoneCargo.capacity(given().building), left = capacity - works->produced;
    left_->set(left, capacity, text::capacityToday(left, capacity));
    std::vector<Product> products;
    for (const int cargo : made_) {
        products.push_back({cargo, cargo == product_, [this, cargo] {
                                product_ = cargo;
                                amount_ = 1;
                                redraw();
                            }});
    }
    products_->SetDataCurPage(std::move(products));
    if (product_) showProduct(cargoRow(product_), *works);
}

void NaFactoryPanel::showProduct(const StaticNaCargoBean& product, const ZoneCargoData::Works& works) {
    words_->removeAll();
    Board on(words_);
    on.picture({486, 418}, "na_icon_bg.png");
    on.put(make<NaCargoIcon>(), {486, 418}, 2)->loadImg(product.id);
    float y = 476;
    for (const std::string& words :
         {text::kind(Func::getNaCargoTypeStr(product.type)), text::product(product.name),
          text::weight(product.weight),
          text::warehouse(buildingName(product.warehouse), works.stored, works.room),
          text::amount(amount_)}) {
        on.line({552, std::exchange(y, y - 29)}, words, 235, {});
    }
    std::vector<Need> needs;
    if (const auto* recipe = StaticMgr::GetNaCargoProduceNeedVec(product.id))
        for (const StaticNaCargoProduceBean* row : *recipe)
            needs.push_back(
                {row->input, hub().zoneCargo.getHaveNaCargoNum(row->input), int64_t{row->amount} * amount_});
    needs_->SetData(std::move(needs));
}

void NaFactoryPanel::OnClickChgNum() {
    const std::function<void(int)> chosen = weakly(this, [this](int amount) {
        amount_ = amount;
        redraw();
    });
    panel::InputNumPanel::open({.purpose = InputNum_Type_NaFactoryProduce,
                                .id = product_,
                                .most = std::max(hub().zoneCargo.mostToProduce(product_), 1),
                                .choose = chosen});
}

void NaFactoryPanel::OnClickProduce() {
    if (!product_) return;
    ui::ask(text::askProduce(cargoRow(product_).name, amount_),
            [product = product_, amount = amount_] { hub().reqNaFactoryProduce(product, amount); });
}
