#include "ui/alliance/AllianceStoreTab.h"

#include "foundation/media/AniMgr.h"
#include "panel/AllianceShopPermissionPanel.h"
#include "panel/AllianceShopRulePanel.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceShopCellRenderer.h"
#include "ui/main/SearchField.h"
#include "widgets/TrainPopup.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;

namespace {

namespace card = texts::AllianceShopCellRenderer;

class AllianceShopCellRenderer : public BoardCell<int> {
 public:
    explicit AllianceShopCellRenderer(Popup* sheet) : sheet_(sheet) {}

    void show(int, const int* goodsId) override {
        constexpr const char* kGround = "traingaragecellmarket1.png";
        AniMgr::NewAniRF(this, 0, 23.5f, "marketstar", "marketstar0001.png")->setZ(2);
        const auto* goods = goodsId ? StaticMgr::GetAllianceStoreGoods(*goodsId) : nullptr;
        const StaticTrainBean* train = goods ? trainOfAward(goods->award) : nullptr;
        if (!train) {
            picture({}, kGround, {.z = 0});
            label({0, 15}, card::empty(), {.size = 16, .font = FN_HAIBAO});
            return;
        }
        const auto tellAbout = [this, type = train->id] {
            Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(type));
            sheet_->showBeside(this);
        };
        button({}, make<MyButton>(kGround, kGround, "", tellAbout), 0);

        const AllianceStore& store = hub().alliance.store;
        const int id = goods->id, stock = store.getGoodsNum(id);
        const std::string value = BigNum::toGameStr(BigNum(goods->value));
        line({-120, 56}, card::specialTrain() + train->name, 140, {.size = 18, .font = FN_HAIBAO});
        line({120, 56}, card::stock(stock), 90,
             {.size = 18, .align = Align::Right, .color = kBrown, .font = FN_HAIBAO});
        put(SceneTrain::icon(train->id, {236, 60}), {0, -20}, 5);
        line({-120, -39}, card::worth() + value + card::tokens(), 100, {.size = 14});
        line({-120, -57}, card::honour(goods->price), 100, {.size = 18});
        button({86, -49}, "restart", card::buy(),
               [id, type = train->id, question = card::askBuy(train->name, value, goods->price)] {
                   ui::ask(question + Func::noPlaceNote(type), [id] { hub().reqAllianceStoreBuyGood(id); });
               },
               {.size = 22, .scale = 0.8f})
            ->setEnabled(stock > 0);
        if (hub().alliance.isLeader || store.isReserved(id))
            button({14, -49}, "a_goumai", card::permissions(),
                   [id] { panel::AllianceShopPermissionPanel::open({.goods = id}); },
                   {.size = 20, .scale = 0.8f});
    }

 private:
    Popup* sheet_;
};

}  // namespace

void AllianceStoreTab::build() {
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 70);
    list_ = pagedList(
        {480, 298}, 2, 2, {268, 147}, [sheet] { return make<AllianceShopCellRenderer>(sheet); },
        {.previous = {175, 280.5f}, .next = {786, 280.5f}, .counter = {480, 130}, .drawEmptyCells = true});
    searchField(*this, {290, 72}, 150, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    level_ = line({214, 131}, "", 200, {.size = 18});
    honour_ = line({746, 131}, "", 210, {.size = 18, .align = Align::Right});
    checkBox({520, 92}, text::freeBuying(), free_, [this](bool on) {
        free_ = on, startOver();
    })->setScale(0.85f);
    checkBox({520, 62}, text::permittedBuying(), reserved_, [this](bool on) {
        reserved_ = on, startOver();
    })->setScale(0.85f);
    button(kMainButton, Look::Blue, text::shopRules(), [] { panel::AllianceShopRulePanel::open(); });
    refreshOn({Change::Alliance});
}

void AllianceStoreTab::opened() {
    startOver();
    hub().reqAllianceStoreGoods();
}

void AllianceStoreTab::startOver() {
    search_.clear();
    refresh();
    list_->GotoPage(1);
}

void AllianceStoreTab::refresh() {
    const AllianceStore& store = hub().alliance.store;
    honour_->SetString(text::myHonour() + std::to_string(store.honour));
    level_->SetString(text::shopLevel() + std::to_string(store.level));
    std::vector<int> shown;
    for (const auto* goods : StaticMgr::GetAllianceStationFightStoreKV()->m_vec) {
        const bool ticked = store.isReserved(goods->id) ? reserved_ : free_;
        if (search_.empty() ? ticked : matches(orEmpty(trainOfAward(goods->award)).name, search_))
            shown.push_back(goods->id);
    }
    list_->SetDataCurPage(shown, search_);
}
