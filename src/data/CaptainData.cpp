/*
 * Gathers the five skill fields of a captain's record into a list, from which the questions about
 * a single skill are answered.
 */
#include "data/CaptainData.h"

#include <algorithm>

std::vector<SkillData> CaptainData::getSkillVec() const {
    const auto& c = captain;
    std::vector<SkillData> skills = {{c.Slot0, c.Levle0, 0},
                                     {c.Slot1, c.Levle1, 1},
                                     {c.Slot2, c.Levle2, 2},
                                     {c.Slot3, c.Levle3, 3},
                                     {c.Slot4, c.Levle4, 4}};
    // An id below 1 is an empty slot. Each skill carries its slot number, since its position in
    // the list shifts when empty ones are dropped.
    std::erase_if(skills, [](const SkillData& skill) { return skill.id < 1; });
    return skills;
}

bool CaptainData::hasSkill(int skill) const {
    return std::ranges::count(getSkillVec(), skill, &SkillData::id);
}

int CaptainData::getMut(int skill) const {
    const std::vector<SkillData> skills = getSkillVec();
    const auto found = std::ranges::find(skills, skill, &SkillData::id);
    const auto* row =
        found == skills.end() ? nullptr : StaticMgr::GetCaptainSkillLevel(found->id, found->level);
    // Whole division drops the rest: an effect of 250 gives 2. A skill that he lacks, or a level
    // without a row, gives 0.
    return row ? row->effect / 100 : 0;
}
