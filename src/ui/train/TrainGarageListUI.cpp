#include "ui/train/TrainGarageListUI.h"

#include "foundation/Errors.h"
#include "panel/AssemblePanel.h"
#include "panel/InputNumPanel.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "text/TrainGarageListUI.h"
#include "text/TrainGaragePartAndTrainCellRenderer.h"
#include "ui/main/SearchField.h"
#include "ui/shop/GoodsCard.h"
#include "ui/train/DepotCard.h"
#include "widgets/Icons.h"

struct TrainGarageListUI::Row {
    enum Kind { Part, Train, Material } kind;
    int id;    // of the part or train; a material is known by its train type
    int type;  // of the train that it is, or belongs to
};

namespace {

namespace text = texts::TrainGaragePartAndTrainCellRenderer;

using Row = TrainGarageListUI::Row;

std::string typeName(int type) {
    const StaticTrainBean* row = StaticMgr::GetTrain(type);
    return row ? row->name : "";
}

/// Single trains of its type that went into a train; it is worth as many materials.
int64_t trainsIn(const TrainData& train) {
    return Func::trainsIn(train.train.GroupNum, train.train.CarriageNum);
}

int64_t tokens(int type, int64_t trains) {
    return Func::GetTrainUseToken(type, trains, hub().IsInHalfActivityTm());
}

/// A stored train may have grown since it was shown.
void activate(const Row& row) {
    const auto price = [=] {
        const TrainData* train =
            row.kind == Row::Train ? hub().railway.GetBackupTrainDataByID(row.id) : nullptr;
        return tokens(row.type, train ? trainsIn(*train) : 1);
    };
    const auto use = [=] {
        row.kind == Row::Train ? hub().ReqEnableTrain(row.id) : hub().reqMaterialToTrain(row.type);
    };
    ui::askPrice([=] { return text::askUse(price()); }, use,
                 [=](const std::string& question, std::function<void()> yes) {
                     ui::ask(question, [=] {
                         if (hub().info.Token < price()) hub().ShowError(Error::tokens);
                         else row.kind == Row::Train ? yes() : ui::guarded(yes);
                     });
                 });
}

class GarageCell : public BoardCell<Row> {
 public:
    using Tapped = std::function<void(const GarageCell*, const Row&)>;
    /// `forSale`: with the buttons of its owner, who isn't just choosing a train.
    GarageCell(Tapped tapped, bool forSale) : tapped_(std::move(tapped)), forSale_(forSale) {}

    void show(int, const Row* row) override {
        if (!row) return depotCard(*this, {}, text::empty());
        depotCard(*this, [this, row = *row] { tapped_(this, row); }, {});
        row->kind == Row::Part    ? showPart(*row)
        : row->kind == Row::Train ? showTrain(*row)
                                  : showMaterial(*row);
    }

 private:
    void write(const std::string& name, const std::string& below) {
        line({-124, -41}, name, 165, {.size = 18});
        line({-124, -59}, below, 165, {.size = 14});
    }
    void showType(int type) {
        const float room = forSale_ ? 168 : 230;  // its keys stand beside the train
        put(SceneTrain::icon(type, {room, 60}), {room / 2 - 123, -13}, 5);
        if (forSale_) line({-124, -21}, text::hint(), 160, {.size = 14, .color = kCardNote});
    }

    void showTrain(const Row& row) {
        const TrainData* train = hub().railway.GetBackupTrainDataByID(row.id);
        if (!train) return;
        const int64_t trains = trainsIn(*train);
        write(typeName(row.type), text::usePrice(tokens(row.type, trains)));
        showType(row.type);
        const int level = train->train.GroupNum;
        Func::setTrainGroupLevelOnPale(line({-124, 58}, text::groupLevel(level), 80, {.size = 16}), level);
        line({-45, 58}, text::carriages(train->train.CarriageNum), 80, {.size = 16});
        line({124, 58}, text::zoneCarriages(train->train.NaCarriageNum), 90,
             {.size = 16, .align = Align::Right});
        if (!forSale_) return;
        button({86, -52}, "restart", text::use(), [=] { activate(row); }, {.scale = 0.85f});
        button({86, -14}, "a_goumai", text::dismantle(),
               [id = row.id, materials = trains] {
                   ui::askGuarded(text::askDismantle(materials), [id] { hub().reqTrainToMaterial(id); });
               },
               {.size = 18, .scale = 0.85f});
    }

    void showMaterial(const Row& row) {
        const auto material = hub().materials.find(row.type);
        const int count = material == hub().materials.end() ? 0 : material->second;
        write(typeName(row.type), text::amount(count));
        showType(row.type);
        button({86, -52}, "restart", text::use(), [=] { activate(row); }, {.scale = 0.85f});
        button({86, -14}, "a_goumai", text::sellMaterial(),
               [count, type = row.type] {
                   if (count > 1)
                       panel::InputNumPanel::open({.purpose = InputNum_Type_Sell_Material, .id = type});
                   else
                       ui::askGuarded(text::askSellMaterial(typeName(type)),
                                      [type] { hub().reqSellMaterial(type, 1); });
               },
               {.scale = 0.85f});
    }

    void showPart(const Row& row) {
        const PartData* part = hub().railway.depot.GetPartDataVec().find(row.id);
        const StaticPartBean* kind = part ? part->GetSpb() : nullptr;
        if (!kind) return;
        const int64_t gold = Func::GetPartSoldGold(part->part.PartTypeID);
        write(kind->name, text::sellPrice(gold));
        picture({60, 22}, Func::GetPartRes(part->part.PartTypeID), {.z = 5, .fit = {100, 92}});
        partCounts(*this, hub().railway.depot.GetTrainInstallDataByTrainTypeID(row.type),
                   {text::heads, text::bodies, text::engines, text::drawings});
        button({86, -52}, "sold", text::sell(),
               [id = row.id, count = part->item.Number, question = text::askSell(kind->name, gold)] {
                   if (count != 1) panel::InputNumPanel::open({.purpose = InputNum_Type_SellPart, .id = id});
                   else ui::askGuarded(question, [id] { hub().ReqSalePart(id, 1); });
               },
               {.scale = 0.85f});
    }

    Tapped tapped_;
    bool forSale_;
};

}  // namespace

void TrainGarageListUI::open() {
    search_.clear();
    tabs_->show(Trains);
    OnShow();
    if (given().choose) lists_[Trains]->GotoPage(1);
}

void TrainGarageListUI::build() {
    namespace text = texts::TrainGarageListUI;
    frame(text::title(), {.innerAt = {480, 272.5f}, .innerSize = {582, 329}});
    tabs_ = tabs(
        {{{254, 457}, text::tabParts()}, {{350, 457}, text::tabTrains()}, {{446, 457}, text::tabMaterial()}},
        [this](int) {
            search_.clear();
            refresh();
        });
    std::vector<Board> pages;
    for (auto*& list : lists_) {
        pages.push_back(page());
        const auto cell = [this] {
            return make<GarageCell>(
                [this](const GarageCell* cell, const Row& row) {
                    if (given().choose) return choose(row.id);
                    const TrainData* train =
                        row.kind == Row::Train ? hub().railway.GetBackupTrainDataByID(row.id) : nullptr;
                    train ? Func::createTranInfoPop(sheet_, *train)
                          : Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(row.type));
                    sheet_->showBeside(cell);
                },
                !given().choose);
        };
        list = pages.back().pagedList({482, 285}, 2, 2, {268, 147}, cell,
                                      {.previous = {170, 285},
                                       .next = {792, 285},
                                       .counter = {480, 127},
                                       .digits = 3,
                                       .drawEmptyCells = true});
    }
    tabs_->setPages(pages);
    crowded_ = pages[Trains].label({630, 457}, text::tooManyTrains(),
                                   {.size = 18, .box = {239, 46}, .color = kRed, .font = FN_HAIBAO});

    Board controls = page(10);
    controls_ = controls.node();
    searchField(controls, {292, 69}, 250, {text::searchHint(), text::search()}, search_,
                [this] { refresh(); });
    pages[Parts].button({735, 69}, Look::WideBlue, text::assemble(), [] { panel::AssemblePanel::open(); });
    meltAll_ = pages[Trains].button({735, 69}, Look::WideBlue, text::dismantleAll(), [] {
        ui::askGuarded(text::askDismantleAll(), [] { hub().reqTrainToMaterialAll(); });
    });
    onlyLikeMain_ = pages[Trains].label({480, 69}, text::onlyLikeMain(), {.size = 18, .box = {560, 50}});
    tabs_->show(Trains);
    sheet_ = put(make<Popup>("shuxing.png"), {}, 50);
    refreshOn({Change::Parts, Change::Trains, Change::Train});
}

void TrainGarageListUI::refresh() {
    const Railway& railway = hub().railway;
    std::vector<Row> rows;
    const auto add = [&](Row::Kind kind, int id, int type) {
        if (matches(typeName(type), search_)) rows.push_back({kind, id, type});
    };
    switch (tabs_->current()) {
        case Parts:
            for (const PartData& part : railway.depot.GetPartDataVec())
                add(Row::Part, part.id(), part.GetSpb() ? part.GetSpb()->train : 0);
            break;
        case Trains: {
            const TrainData* main = given().choose ? railway.GetTrainDataByID(given().mainTrain) : nullptr;
            for (const TrainData& train : railway.backupTrains())
                if (!given().choose || (main && main->train.TrainTypeID == train.train.TrainTypeID &&
                                        main->train.GroupNum == train.train.GroupNum))
                    add(Row::Train, train.id(), train.train.TrainTypeID);
            break;
        }
        case Materials:
            for (const auto& [type, count] : hub().materials) add(Row::Material, type, type);
    }
    tabs_->setVisible(!given().choose);
    controls_->setVisible(!given().choose);
    meltAll_->setVisible(!given().choose);
    onlyLikeMain_->setVisible(bool(given().choose));
    crowded_->setVisible(hub().IsTooMuchTrain());
    lists_[tabs_->current()]->SetDataCurPage(rows, search_);
}

void TrainGarageListUI::choose(int train) {
    const auto chosen = given().choose;
    close();
    chosen(train);
}
