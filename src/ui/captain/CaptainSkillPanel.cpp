#include "ui/captain/CaptainSkillPanel.h"

#include "foundation/Errors.h"
#include "panel/CaptainRandomSkillPanel.h"
#include "player/FuncPlayer.h"
#include "text/CaptainSkilListCellRenderer.h"
#include "text/CaptainSkillPanel.h"
#include "widgets/Icons.h"
#include "widgets/TextQuestion.h"

struct CaptainSkillPanel::Row {
    int captain;
    SkillData skill;
    bool onTrain;  // then he learns nothing
};

namespace {

constexpr int kMostSkills = 6, kTopLevel = 20, kShortestName = 2;

namespace text = texts::CaptainSkillPanel;
namespace cellText = texts::CaptainSkilListCellRenderer;

int64_t priceNow(int64_t price) { return hub().IsInHalfActivityTm() ? price / 2 : price; }

const TrainData* trainOf(const CaptainData& captain) {
    return hub().railway.GetTrainDataByID(captain.captain.TrainID);
}

/// Empty when there is no such skill any more.
std::string upgradeQuestion(int captain, int slot) {
    const CaptainData* owner = hub().railway.getCaptainDataByCapID(captain);
    for (const SkillData& skill : owner ? owner->getSkillVec() : std::vector<SkillData>())
        if (const auto* level = StaticMgr::GetCaptainSkillLevel(skill.id, skill.level);
            level && skill.slot == slot)
            return cellText::askUpgrade(priceNow(level->cost), level->name);
    return "";
}

using Row = CaptainSkillPanel::Row;

struct SkillCell : BoardCell<Row> {
    void show(int, const Row* row) override {
        if (!row) return;
        const auto& [captain, skill, onTrain] = *row;
        const auto* type = StaticMgr::GetCaptainSkill(skill.id);
        const auto* level = StaticMgr::GetCaptainSkillLevel(skill.id, skill.level);
        const bool grows = skill.id != CaptainSkill_AutoSend;
        line({-145, 0}, type ? type->name : "", 100, {.size = 18});
        if (grows)
            line({40, 0}, std::to_string(level ? level->effect / 100 : 0) + "%", 60,
                 {.size = 18, .align = Align::Right});
        line({70, 0}, cellText::level(skill.level), 80, {.size = 18});

        button({-215, 0}, "a_goumai", cellText::change(),
               [=, slot = skill.slot] {
                   panel::CaptainRandomSkillPanel::open({.captain = captain, .slot = slot});
               },
               {.size = 22})
            ->setEnabled(!onTrain);
        if (!grows || !level) return;
        button({210, 0}, "sold", cellText::upgrade(),
               [=, slot = skill.slot] {
                   ui::askPrice([=] { return upgradeQuestion(captain, slot); },
                                [=] { hub().CapSkillUpgradeReq(captain, slot); });
               },
               {.size = 22})
            ->setEnabled(!onTrain && skill.level < kTopLevel);
    }
};

}  // namespace

void CaptainSkillPanel::build() {
    frame(text::title(), {.inner = "pic/captain_skill_bg.png"});
    figure_ = picture({264, 410}, "captain_1.png", {.z = 5});
    kind_ = line({400, 450}, text::ordinaryCaptain(), 100, {.size = 18});
    name_ = line({400, 418}, "", 244, {.size = 18});
    dream_ = line({400, 385}, "", 244, {.size = 18});
    button({700, 434}, "sold", text::rename(), [this] { rename(); }, {.size = 22});
    button({700, 385}, "sold", text::setDream(), [this] { setDream(); }, {.size = 22});
    skills_ = pagedList(
        {482, 233}, 3, 1, {524, 64}, [] { return make<SkillCell>(); },
        {.previous = {181, 280.5f}, .next = {780, 280.5f}, .counter = {605, 69}, .drawEmptyCells = true});
    line({185, 69}, text::hint(), 370, {.size = 18});
    addSkill_ = button({722, 69}, Look::Blue, text::addSkill(), [this] { addSkill(); });
    refreshOn({Change::Captains, Change::Trains, Change::Player});
}

void CaptainSkillPanel::refresh() {
    const CaptainData* captain = hub().railway.getCaptainDataByCapID(given().captain);
    if (!captain) return;
    const bool onTrain = trainOf(*captain);
    const StaticTrainBean* dream = StaticMgr::GetTrain(captain->captain.Dream);
    kind_->SetString(captain->getScb() ? captain->getScb()->name : "");
    name_->SetString(captain->captain.Name);
    dream_->SetString(dream ? dream->name : "");
    figure_->setFrame(Func::captainPicture(captain->captain.Looks));
    addSkill_->setEnabled(!onTrain);
    std::vector<Row> rows;
    for (const SkillData& skill : captain->getSkillVec()) rows.push_back({given().captain, skill, onTrain});
    skills_->SetDataCurPage(rows);
}

void CaptainSkillPanel::rename() {
    const MyInput::Spec field{.placeholder = " ", .charLimit = 10, .allowed = MyInput::Spec::Name};
    ui::askText({text::enterName(), text::ok(), text::cancel(), field},
                [id = given().captain](const std::string& name) {
                    if (name.size() < kShortestName) return ui::notice(text::nameTooShort());
                    if (!hub().ReqCaptainRename(name, id)) ui::notice(text::nameTaken(name));
                });
}

void CaptainSkillPanel::setDream() {
    const CaptainData* captain = hub().railway.getCaptainDataByCapID(given().captain);
    if (!captain) return;
    const TrainData* train = trainOf(*captain);
    if (!train) return ui::tell(text::notOnTrain());
    const StaticTrainBean* type = train->GetStb();
    ui::ask(text::askSetDream(type ? type->name : ""),
            [id = given().captain] { hub().reqCapCurTrainDream(id); });
}

void CaptainSkillPanel::addSkill() {
    const CaptainData* captain = hub().railway.getCaptainDataByCapID(given().captain);
    if (!captain || !captain->getScb()) return;
    const int skills = static_cast<int>(captain->getSkillVec().size());
    if (skills >= kMostSkills) return hub().ShowError(Error::skill_slots);
    const auto* row = StaticMgr::GetCaptainSlot(skills - captain->getScb()->slots);
    if (row)
        ui::askPrice([row] { return text::askAddSlot(priceNow(std::abs(row->price))); },
                     [id = given().captain] { hub().CapAddSkillSlotReq(id); });
}
