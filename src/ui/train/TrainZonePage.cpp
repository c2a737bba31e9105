#include "ui/train/TrainZonePage.h"

#include "foundation/Errors.h"
#include "panel/NaCarriageLvUpPanel.h"
#include "panel/RulePanel.h"
#include "panel/ZoneBagPanel.h"
#include "panel/ZoneEquipPropShowPanel.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "scenes/SceneTrain.h"
#include "staticdata/FuncNames.h"
#include "text/TrainDetailPanel.h"
#include "widgets/Icons.h"
#include "widgets/Ui.h"

namespace {

constexpr int kRules = 48;

namespace text = texts::TrainDetailPanel;

void addCarriage(int id) {
    const TrainData* train = hub().railway.GetTrainDataByID(id);
    if (!train) return;
    if (train->train.NaCarriageNum >= train->type().mostZoneCarriages) hub().ShowError(Error::zone_carriages);
    else panel::NaCarriageLvUpPanel::open({.train = id});
}

}  // namespace

std::array<std::string, 2> equipEffects(const CGTrainEquipListElement& equip) {
    const auto effect = [slot = equip.Eid](int which, int type, int value) {
        const auto* row = StaticMgr::GetNaEquipPropBean(slot, type);
        return Func::getEquipEffValueStr(row ? row->effects[which - 1] : "", slot, which, value);
    };
    return {effect(1, equip.Ctype1, equip.Value1), effect(2, equip.Ctype2, equip.Value2)};
}

void TrainZonePage::show(const TrainData& train) {
    removeAll();
    showCarriages(Board(this), train);
    showEquipment(Board(this), train);
}

void TrainZonePage::askForLevel(int trainType) {
    if (std::exchange(type_, trainType) != trainType) level_ = 0;
    hub().ask(CGAchieveGetLvReq{.TrainTypeId = trainType},
              [self = Weak<TrainZonePage>(this), trainType](const CGAchieveGetLvRes& reply) {
                  if (!self || self->type_ != trainType) return;
                  self->level_ = reply.Lv;
                  if (self->levelLine_) self->levelLine_->SetString(text::achievementLevel(reply.Lv));
              },
              {.wait = kNoWaitBox, .repeat = RequestRoad::Repeat::Sent});
}

void TrainZonePage::showCarriages(Board on, const TrainData& train) {
    const Railway& railway = hub().railway;
    on.picture({480, 380}, "pic/na_train_detail_bg1.png");
    on.put(SceneTrain::icon(train.train.TrainTypeID, {370, 137}), {560, 308}, 5);
    on.panel({196, 382}, "experience_background.png", {236, 196}, {16, 14, 388, 4}, 2);
    float y = 459;
    const auto say = [&](const std::string& words) {
        return on.line({96, std::exchange(y, y - 22)}, words, 204, {.size = 18, .color = kWhite});
    };
    say(text::cargoKind(Func::getNaCargoTypeStr(train.type().cargoType)));
    levelLine_ = say(text::achievementLevel(level_));
    Func::setTrainGroupLevelText(say(text::groupLevel(train.train.GroupNum)), train.train.GroupNum);
    say(text::carriages(train.train.CarriageNum));
    say(text::zoneCarriages(train.train.NaCarriageNum));
    say(text::traction(train.getTraction(railway)));
    say(text::resistance(train.getDragforce(railway, false)));
    say(text::freight(train.getNaCargRunCostMutStr(railway, false, false)));
    on.button({822, 380}, Look::Yellow, text::carriageRules(),
              [] { panel::RulePanel::open({.rule = kRules}); }, {.size = 20});
    on.button({822, 320}, Look::Yellow, text::addCarriage(), [id = train.id()] { addCarriage(id); },
              {.size = 20});
}

void TrainZonePage::showEquipment(Board on, const TrainData& train) {
    on.panel({271, 170}, "na_bg.png", {408, 177}, {16, 16, 28, 28});
    on.panel({689, 170}, "na_bg.png", {408, 177}, {16, 16, 28, 28});
    on.line({85, 238}, text::equipEffects(), 380, {.size = 26, .font = FN_HAIBAO});
    float y = 210;
    for (int slot = 1; slot <= kEquipSlots; ++slot) {
        const Vec2 at{420.0f + 135 * slot, 190};
        const CGTrainEquipListElement* equip = hub().railway.getNaEquip(train.id(), slot);
        on.button(at, "na_icon_bg.png", "", [id = train.id(), slot] {
            const auto* fitted = hub().railway.getNaEquip(id, slot);
            fitted ? panel::ZoneEquipPropShowPanel::open({.piece = static_cast<int64_t>(fitted->Gid)})
                   : panel::ZoneBagPanel::open({.slot = slot, .train = id});
        });
        if (!equip) {
            on.label(at, text::empty(), {.z = 20, .font = FN_HAIBAO});
            continue;
        }
        if (Sprite* icon = Func::newEquipIcon(slot, at, {90, 90})) on.node()->add(icon, 20);
        on.button(at - Vec2{0, 70}, "a_goumai", text::takeOff(),
                  [id = train.id(), slot] { hub().reqNaEquipOffTrain(id, slot); },
                  {.size = 22, .scale = 0.85f});
        for (const std::string& effect : equipEffects(*equip))
            on.line({85, std::exchange(y, y - 21)}, effect, 380, {.size = 18});
    }
}
