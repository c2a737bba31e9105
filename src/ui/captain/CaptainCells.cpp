#include "ui/captain/CaptainCells.h"

#include <algorithm>

#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "panel/CaptainSkillPanel.h"
#include "player/FuncPlayer.h"
#include "player/Panels.h"
#include "text/CaptainFreeCellRenderer.h"
#include "text/CaptainGaragePanel.h"
#include "text/CaptainWorkCellRenderer.h"
#include "widgets/Dialog.h"
#include "widgets/Icons.h"

namespace freeText = texts::CaptainFreeCellRenderer;
namespace workText = texts::CaptainWorkCellRenderer;

namespace {

constexpr const char *kBuy = "a_goumai", *kPlain = "sold";
constexpr Color kMaster{153, 32, 229};
constexpr float kButtons = -51;
constexpr Size kCard{268, 147};

std::string kindName(const CaptainData& captain) { return captain.getScb() ? captain.getScb()->name : ""; }
std::string trainTypeName(int type) {
    const StaticTrainBean* row = StaticMgr::GetTrain(type);
    return row ? row->name : "";
}

/// What the cards of both kinds share: the captain's picture, and lines of a caption with its value.
template <class T>
struct CaptainCard : BoardCell<T> {
 protected:
    void figure(const CaptainData& captain) {
        this->picture({-103, 12}, Func::captainPicture(captain.captain.Looks), {.z = 5});
    }
    void value(float y, Phrase<> caption, const std::string& value, Color color = kInk) {
        this->line({-72, y}, caption(), 44, {.size = 14, .font = FN_HAIBAO});
        this->line({-28, y}, value, 154, {.size = 15, .color = color});
    }
    void name(float y, Phrase<> caption, const CaptainData& captain, Phrase<> nameless) {
        const std::string& own = captain.captain.Name;
        const int kind = captain.captain.CaptainTypeID;
        value(y, caption, own.empty() ? nameless() : own, kind == 2 ? kGreen : kind == 3 ? kMaster : kInk);
    }
    MyButton* action(float x, const char* look, Phrase<> words, std::function<void()> action) {
        return this->button({x, kButtons}, look, words(), std::move(action), {.size = 20, .scale = 0.86f});
    }
    void skills(float x, Phrase<> words, int captain) {
        action(x, kPlain, words, [captain] { panel::CaptainSkillPanel::open({.captain = captain}); });
    }
};

struct FreeCell : CaptainCard<int> {
    void show(int, const int* id) override {
        picture({}, "traingaragecellmarket1.png");
        AniMgr::NewAniRF(this, 0, 23.5f, "marketstar", "marketstar0001.png")->setZ(2);
        const CaptainData* captain = id ? hub().railway.getCaptainDataByCapID(*id) : nullptr;
        if (!captain) {
            label({0, 16}, freeText::empty(), {.size = 16, .font = FN_HAIBAO});
            return;
        }
        const int wage = static_cast<int>(captainWage(captain->getScb()));
        const std::string kind = kindName(*captain);
        figure(*captain);
        name(50, freeText::name, *captain, freeText::nameless);
        value(22, freeText::dream, trainTypeName(captain->captain.Dream));
        value(-6, freeText::wage, freeText::tokens(wage));
        action(-88, kBuy, freeText::dismiss,
               [=, id = *id] { ui::askGuarded(freeText::askDismiss(kind), [id] { hub().CapSoldReq(id); }); });
        skills(0, freeText::skills, *id);
        action(88, kPlain, freeText::employ, [=, id = *id] {
            ui::ask(freeText::askEmploy(wage, kind), [id] { hub().CapSetWorkReq(id, true); });
        });
    }
};

struct WorkCell : CaptainCard<WorkPlace> {
    explicit WorkCell(std::function<void(int)> choose) : choose_(std::move(choose)) {}

    void show(int, const WorkPlace* place) override {
        const CaptainData* captain = place ? hub().railway.getCaptainDataByCapID(place->captain) : nullptr;
        if (captain) return showCaptain(*captain);
        if (place && place->kind == WorkPlace::Free) {
            picture({}, "traingaragecellmarket1.png");
            label({0, 16}, workText::empty(), {.size = 16, .font = FN_HAIBAO});
            return;
        }
        Node* card = place
                         ? whole("trainlist_empty_bg.png", "trainlist_empty_bg_down.png", askForCaptainPlace)
                         : static_cast<Node*>(picture({}, "trainlist_empty_bg.png"));
        card->setScale(1, kCard.h / card->size().h);
        label({0, 14}, workText::addSlot(), {.size = 18, .font = FN_HAIBAO});
        label({0, -53}, place ? workText::slotPrice(Func::getCapAddSlotGold()) : "???????????",
              {.size = 18, .color = kBrown, .font = FN_HAIBAO});
    }

 private:
    Node* whole(const char* up, const char* down, std::function<void()> action) {
        return button({},
                      make<MyButton>(up, down, "",
                                     [action = std::move(action)] {
                                         SoundFactory::OnBtnClick();
                                         action();
                                     }),
                      0);
    }

    void showCaptain(const CaptainData& captain) {
        const int id = captain.id();
        const TrainData* train = hub().railway.GetTrainDataByID(captain.captain.TrainID);
        const auto until = static_cast<int64_t>(captain.captain.Workdt);
        const bool over = until < Func::GetServerTm();
        figure(captain);
        name(57, workText::name, captain, workText::nameless);
        value(37, workText::dream, trainTypeName(captain.captain.Dream));
        value(17, workText::train, train ? train->name() : workText::noTrain());
        value(-3, workText::term, over ? workText::expired() : Func::FmtDtDm2(until), over ? kRed : kInk);
        choose_ ? showChoice(id) : showActions(captain, train);
    }

    void showChoice(int id) {
        const auto choose = [id, choose = choose_] { choose(id); };
        whole("traingaragecellmarket1.png", "traingaragecellmarket1.png", choose);
        action(-88, kBuy, workText::appoint, choose);
        skills(0, workText::skills, id);
    }

    void showActions(const CaptainData& captain, const TrainData* train) {
        const int id = captain.id(), wage = static_cast<int>(captainWage(captain.getScb()));
        const std::string kind = kindName(captain);
        picture({}, "traingaragecellmarket1.png");
        if (train) {
            action(-88, kPlain, workText::relieve, [id] {
                hub().DispointCapReq(id);
            })->setEnabled(!train->IsRunning());
        } else {
            action(-88, kBuy, workText::rest,
                   [=] { ui::ask(workText::askRest(kind), [id] { hub().CapSetWorkReq(id, false); }); });
        }
        skills(0, workText::skills, id);
        action(88, kPlain, workText::pay,
               [=] { ui::ask(workText::askPay(wage, kind), [id] { hub().CapCashReq(id); }); });
    }

    std::function<void(int)> choose_;
};

}  // namespace

int64_t captainWage(const StaticCaptainBean* kind) {
    return Func::GetCaptainWage(kind, Func::achieve().getCapPayReduce());
}

void askForCaptainPlace() {
    ui::askPrice([] { return texts::CaptainGaragePanel::askAddSlot(Func::getCapAddSlotGold()); },
                 [] { hub().AddCapSlotReq(); });
}

Cell<int>* freeCaptainCell() { return make<FreeCell>(); }
Cell<WorkPlace>* workPlaceCell(std::function<void(int)> choose) { return make<WorkCell>(std::move(choose)); }
