#include "ui/captain/CaptainRandomSkillPanel.h"

#include "text/CaptainRandomSkillPanel.h"

namespace {

namespace text = texts::CaptainRandomSkillPanel;

int priceOf(const StaticCaptainSkillBean& skill, int slot) {
    return slot >= 0 && slot < std::ssize(skill.prices) ? skill.prices[slot] : 0;
}

}  // namespace

void CaptainRandomSkillPanel::open() {
    OnShow();
    static constexpr Phrase<> kSlots[] = {text::slot1, text::slot2, text::slot3, text::slot4, text::slot5};
    slotName_->SetString(given().slot >= 0 && given().slot < std::ssize(kSlots) ? kSlots[given().slot]()
                                                                                : text::slot());
    const CaptainData* captain = hub().railway.getCaptainDataByCapID(given().captain);
    for (const auto* row : StaticMgr::GetCaptainSkillVec()->m_vec)
        if (captain && !captain->hasSkill(row->id)) skills_.push_back(row->id);
}

void CaptainRandomSkillPanel::build() {
    const Vec2 middle{480, 330};
    ground(middle, "set_up_bg.png");
    title({480, 458}, text::title(), 30);
    slotName_ = label({410, 402}, text::slot(), {.size = 24, .font = FN_HAIBAO});
    picture({410, 360}, "changeskill.png");
    skillName_ = label({410, 360}, text::choose(), {.size = 20, .color = kWhite, .stroke = 2, .fit = 170});
    button({590, 360}, "sold", text::another(), [this] { next(); }, {.size = 18});
    line({430, 300}, text::price(), 120, {.size = 24, .align = Align::Right, .font = FN_HAIBAO});
    picture({455, 300}, "diangjuanicon.png");
    price_ = line({480, 300}, "—", 110, {.size = 22, .color = kBrown, .font = FN_HAIBAO});
    button({480, 234}, Look::Blue, text::ok(), [this] { confirm(); });
    button({650, 450}, Look::Close, "", [this] { close(); });
}

void CaptainRandomSkillPanel::next() {
    if (skills_.empty()) return;
    position_ = (position_ + 1) % skills_.size();
    shown_ = StaticMgr::GetCaptainSkill(skills_[position_]);
    skillName_->SetString(shown_->name);
    price_->SetString(std::to_string(priceOf(*shown_, given().slot)));
}

void CaptainRandomSkillPanel::confirm() {
    if (!shown_) return ui::tell(text::chooseFirst());
    std::string question = text::askChange(priceOf(*shown_, given().slot));
    if (const CaptainData* captain = hub().railway.getCaptainDataByCapID(given().captain))
        for (const SkillData& old : captain->getSkillVec())
            if (old.slot == given().slot && old.level > 1)
                question +=
                    "\n" + text::beginsAnew(orEmpty(StaticMgr::GetCaptainSkill(old.id)).name, old.level);
    ui::ask(question, [captain = given().captain, slot = given().slot, skill = shown_->id] {
        hub().CapRandomSkillReq(captain, slot, skill);
    });
}
