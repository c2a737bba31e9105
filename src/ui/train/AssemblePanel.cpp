#include "ui/train/AssemblePanel.h"

#include "foundation/Func.h"
#include "panel/AssembleRulePanel.h"
#include "panel/InputNumPanel.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "staticdata/FuncPrices.h"
#include "text/AssemblePanel.h"
#include "text/ComposeCellRenderer.h"
#include "ui/main/SearchField.h"
#include "ui/train/DepotCard.h"

namespace {

namespace text = texts::ComposeCellRenderer;

using Func::FillPrice;

FillPrice filling(const TrainInstallData& depot) {
    std::array<bool, 4> owned;
    std::ranges::transform(depot.slots, owned.begin(), [](const auto& slot) { return slot.num > 0; });
    return Func::GetFillPrice(depot.GetStb(), owned);
}

void askToFill(int type) {
    const auto cost = [type] { return filling(hub().railway.depot.GetTrainInstallDataByTrainTypeID(type)); };
    const auto question = [=]() -> std::string {
        const FillPrice now = cost();
        if (!now.money) return "";
        return (now.money == FillPrice::Gems ? text::askFillWithGems : text::askFillWithCrystals)(now.price) +
               Func::noPlaceNote(type);
    };
    ui::askPrice(question, [=] {
        const bool gems = cost().money == FillPrice::Gems;
        if ((gems ? hub().info.Rmb : hub().info.Crystal) < cost().price) hub().ShowError(gems ? 102 : 109);
        else hub().ReqTrainFillPart(type);
    });
}

bool canFillNow() { return hub().info.FillPartTime < static_cast<double>(hub().GetSvrTm()); }

class AssembleCell : public BoardCell<TrainInstallData> {
 public:
    using Tapped = std::function<void(const AssembleCell*, int type)>;
    explicit AssembleCell(Tapped tapped) : tapped_(std::move(tapped)) {}

    void show(int, const TrainInstallData* depot) override {
        if (!depot) return depotCard(*this, {}, text::empty());
        const int type = depot->trainType;
        depotCard(*this, [this, type] { tapped_(this, type); }, {});
        line({-126, -50}, depot->GetStb() ? depot->GetStb()->name : "", 165, {.size = 18});
        put(SceneTrain::icon(type, {164, 80}), {42, -22}, 5);
        partCounts(*this, *depot, {text::heads, text::bodies, text::engines, text::drawings});

        const bool complete =
            std::ranges::none_of(depot->slots, [](const auto& slot) { return slot.num < 1; });
        button({86, -52}, "sold", text::assemble(),
               [type] { panel::InputNumPanel::open({.purpose = InputNum_Type_Part_Compose, .id = type}); },
               {.scale = 0.85f})
            ->setEnabled(complete);
        showFilling(*depot);
    }

 private:
    /// Within their days it takes gems and no waiting.
    void showFilling(const TrainInstallData& depot) {
        const auto& info = hub().info;
        const double now = static_cast<double>(hub().GetSvrTm());
        const bool gemDays = Func::isWithin(info.GemFillPartStartTm, now, info.GemFillPartEndTm);
        const FillPrice::Money money = filling(depot).money;
        if (!money || (gemDays && money != FillPrice::Gems)) return;
        const auto fill = [type = depot.trainType] { askToFill(type); };
        if (gemDays) button({86, -14}, "sold", text::fillWithGems(), fill, {.size = 18, .scale = 0.85f});
        else button({86, -14}, "restart", text::fill(), fill, {.scale = 0.85f})->setEnabled(canFillNow());
    }

    Tapped tapped_;
};

}  // namespace

void AssemblePanel::build() {
    namespace text = texts::AssemblePanel;
    frame(text::title(), {.innerAt = {480, 295}});
    filling_ = label({480, 464}, "", {.size = 18, .color = kBrown, .font = FN_HAIBAO});
    const auto cell = [this] {
        return make<AssembleCell>([this](const AssembleCell* cell, int type) {
            Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(type));
            sheet_->showBeside(cell);
        });
    };
    list_ = pagedList(
        {482, 300}, 2, 2, {268, 147}, cell,
        {.previous = {170, 291.5f}, .next = {792, 291.5f}, .counter = {480, 133}, .drawEmptyCells = true});
    searchField(*this, {292, 69}, 250, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    button({735, 69}, Look::Blue, text::rules(), [] { panel::AssembleRulePanel::open(); });
    sheet_ = put(make<Popup>("shuxing.png"), {}, 50);
    refreshOn({Change::Parts});
}

void AssemblePanel::refresh() {
    std::vector<TrainInstallData> found;
    for (const TrainInstallData& depot : hub().railway.depot.GetTrainInstallDataVec())
        if (const StaticTrainBean* type = depot.GetStb(); type && matches(type->name, search_))
            found.push_back(depot);
    list_->SetDataCurPage(found, search_);
    filling_->SetString(canFillNow() ? texts::AssemblePanel::canFill()
                                     : Func::FmtDtDm2(static_cast<int64_t>(hub().info.FillPartTime)) +
                                           texts::AssemblePanel::canFillAfter());
}
