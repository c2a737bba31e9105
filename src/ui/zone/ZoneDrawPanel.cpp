#include "ui/zone/ZoneDrawPanel.h"

#include "panel/InputNumPanel.h"
#include "panel/RulePanel.h"

std::array<Board, 2> ZoneDrawPanel::drawFrame(int building, int rule, const Words& words,
                                              const std::string& pictures) {
    title_ = largeFrame("");
    std::array pages{page(), page()};
    pages[0].picture({480, 328}, pictures + "1.png");
    pages[1].picture({480, 328}, pictures + "2.png");
    tabs_ = tabs({{{80, 533}, words.firstTab}, {{176, 533}, words.secondTab}}, [this](int) { redraw(); });
    tabs_->setPages({pages[0], pages[1]});
    counter_ = counterBar({480, 138});
    button({120, 84}, Look::Yellow, words.rules, [rule] { panel::RulePanel::open({.rule = rule}); });
    upgrade_ = button({840, 84}, Look::WideBlue, words.upgrade,
                      [building] { hub().reqNaBuildLvupCheck(building, 0); });
    return pages;
}

void ZoneDrawPanel::showLevel(const std::string& heading, int level) {
    title_->SetString(heading);
    upgrade_->setEnabled(level < StaticMgr::getStaticNabuildMaxLv(false));
}

void ZoneDrawPanel::askHowMany(int inputType, int lottery, int most) {
    if (most > 0) panel::InputNumPanel::open({.purpose = inputType, .id = lottery, .most = most});
}
