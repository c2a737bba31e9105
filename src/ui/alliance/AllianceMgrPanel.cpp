#include "ui/alliance/AllianceMgrPanel.h"

#include "staticdata/AllianceFees.h"
#include "text/AllianceMgrPanel.h"

namespace text = texts::AllianceMgrPanel;
using namespace alliance;

static void askOf(int player, Phrase<'s'> question, std::function<void()> yes) {
    hub().byName(player, [=](const std::string& name) { ui::ask(question(name), yes); });
}

void AllianceMgrPanel::build() {
    frame(text::title(), {.inner = ""});
    picture({480, 305}, "pic/lianmeng_guanli.png");
    heading(474, text::handOver(), text::handOverHint());
    form(owner_, 430, text::newLeaderId(), 280, [this](auto&) { OnClickChgOwner(); });
    heading(364, text::appointDeputy(), text::deputyHint());
    form(manager_, 320, text::deputyId(), 280, [this](const std::string& typed) { OnClickChgMgr(typed); });
    heading(258, text::giveAwards(), text::awardsHint());
    for (const int type : {1, 2}) {
        Form& award = awards_[type - 1];
        const float y = type == 1 ? 212 : 158;
        form(award, y, type == 1 ? text::firstAward() : text::secondAward(), 200,
             [&award, type](auto&) { giveAward(award.id, type); });
        award.left = label({400, y}, "0", {.font = FN_HAIBAO});
    }
    refreshOn({Change::Alliance});
}

void AllianceMgrPanel::heading(float y, const std::string& text, const std::string& hint) {
    line({206, y}, text, 160, {.size = 28, .font = FN_HAIBAO});
    line({376, y}, hint, 370, {.size = 18, .color = kBrown});
}

void AllianceMgrPanel::form(Form& form, float y, const std::string& name, float width,
                            std::function<void(const std::string&)> act) {
    line({206, y}, name, 160, {});
    form.input = field(*this, {656 - width / 2, y}, width, 30, text::playerIdHint(), MyInput::Spec::Number);
    const auto pressed = [&form, act] {
        if (!hub().alliance.isLeader) return ui::tell(text::leaderOnly());
        const std::string typed = form.input->GetContentStr();
        if (!typed.empty()) form.id = typedId(typed);
        form.input->Reset();
        act(typed);
    };
    form.ok = button({712, y}, "sold", text::ok(), pressed, {.size = 22});
}

void AllianceMgrPanel::opened() {
    asked_ = true;
    hub().ReqGetAllianceAward();
}

void AllianceMgrPanel::refresh() {
    if (!asked_) return;
    const CGGetAllianceAwardRes counts = hub().alliance.allAward.value_or(CGGetAllianceAwardRes{});
    for (const auto& [award, left] : {std::pair{&awards_[0], counts.Num1}, {&awards_[1], counts.Num2}}) {
        award->left->SetString(std::to_string(left));
        award->ok->setEnabled(left > 0);
    }
}

void AllianceMgrPanel::OnClickChgOwner() const {
    const int id = owner_.id;
    if (id == hub().info.PlayerID) ui::tell(text::notYourself());
    else if (id < 1) ui::tell(text::badPlayerId());
    else if (hub().info.Crystal < allianceFee::kCrystalsToHandOver) ui::tell(text::tooFewCrystals());
    else askOf(id, text::askHandOver, [id] { hub().ReqChgAllianceOwner(id); });
}

void AllianceMgrPanel::OnClickChgMgr(const std::string& typed) const {
    if (typed == "0") return;
    const int id = manager_.id;
    if (typed.empty() || id < 1) ui::tell(text::badPlayerId());
    else if (id == hub().info.PlayerID) ui::tell(text::notYourself());
    else askOf(id, text::askAppoint, [id] { hub().ReqSetAllianceMgr(id); });
}

void AllianceMgrPanel::giveAward(int id, int type) {
    if (id < 1) return ui::tell(text::badPlayerId());
    askOf(id, text::askGiveAward, [=] { hub().ReqGiveAwardToSomeone(id, type); });
}
