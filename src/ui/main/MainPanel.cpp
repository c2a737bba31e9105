#include "ui/main/MainPanel.h"

#include <algorithm>

#include "engine/Director.h"
#include "host/Host.h"
#include "ui/ladder/LadderOfTheDay.h"
#include "ui/main/GuidePanel.h"
#include "ui/main/SysAnnouncePanel.h"
#include "ui/main/TitleInfoPanel.h"
#include "ui/shop/RechargeShopPage.h"
#include "widgets/MyMaskLayer.h"

namespace {

enum { Kept = 1, Instead = 2, Afloat = 4 };
constexpr int kHow[] = {
#define DIALOG(name, ...) int{__VA_ARGS__},
#include "player/panels.def"
#undef DIALOG
};
bool is(Panel panel, int how) { return kHow[static_cast<size_t>(panel)] & how; }

// Heights among the dialogs. Each opens a step above the one in view, and the dimming comes in between.
enum { kDisplay = 0, kFirst = 30, kAfloat = 10000, kStep = 10 };

}  // namespace

MainPanel::MainPanel(GameSceneLayer* views, Maker maker) : views_(views), make_(std::move(maker)) {
    MainPanelInitLayer();
    setPanels(this);
}

MainPanel::~MainPanel() {
    if (&panels() == this) setPanels(nullptr);
}

void MainPanel::MainPanelInitLayer() {
    auto* strips = make<Layer>();
    add(popups_ = make<Layer>(), 30);
    add(strips, 50);
    add(guide_ = make<GuidePanel>(), 60);
    popups_->add(display_ = make<TitleInfoPanel>(views_, guide_), kDisplay);
    popups_->add(dim_ = make<MyMaskLayer>(Color{0, 0, 0, 128}, Size{SCR_W, SCR_H}), kFirst - 1);
    dim_->setVisible(false);
    strips->add(make<SysAnnouncePanel>());
    strips->add(make<SysAnnounceSysPanel>());
}

void MainPanel::ReInit() {
    dialogs_.clear();
    removeAll();
    MainPanelInitLayer();
    loginStep_ = 0;
    rechargeShopShown_ = false;
    openedAtLogin_ = Panel::None;
}

void MainPanel::ShowPublicButton() {
    for (const auto& [panel, open] : std::exchange(dialogs_, {})) open.dialog->removeFromParent();
    arrange();
    display_->setVisible(true);
}

GameDialog* MainPanel::dialog(Panel panel) {
    const auto known = dialogs_.find(panel);
    if (known != dialogs_.end()) return known->second.dialog;
    GameDialog* made = make_(panel);
    dialogs_[panel] = {made, {}};
    made->setCloser([panel] { panels().close(panel); });
    popups_->add(made, kFirst);
    made->setVisible(false);
    return made;
}

void MainPanel::show(Panel panel, const PanelArgs& args) {
    if (panel == Panel::AssemblePanel) close(Panel::TrainGarageListUI);
    const Ref<GameDialog> opened = dialog(panel);
    if (!opened->IsShow()) {
        const Panel below = top(is(panel, Afloat));
        const int least = is(panel, Afloat) ? kAfloat : kFirst;
        opened->setZ(below == Panel::None ? least : std::max(least, find(below)->z() + kStep));
        if (is(panel, Instead) && below != Panel::None) dialogs_[panel].hides = {below};
    }
    opened->open(args);  // which may close it again
    arrange();
}

void MainPanel::close(Panel panel) {
    const auto known = dialogs_.find(panel);
    if (known == dialogs_.end()) return;
    const Ref<GameDialog> closed = known->second.dialog;
    const auto hidden = std::exchange(known->second.hides, {});
    for (auto& [other, open] : dialogs_)
        if (open.hides.erase(panel)) open.hides.insert(hidden.begin(), hidden.end());
    if (!is(panel, Kept)) dialogs_.erase(known);
    closed->OnHide();
    if (!is(panel, Kept)) closed->removeFromParent();
    arrange();

    if (panel == Panel::AwardTipsListUI && hasHub() && hub().NextAgleVec()) open(panel);
    if (panel == openedAtLogin_) openNextAtLogin();
    else if (panel == Panel::WelfareMainPanel && hasHub() && rechargeShopIsDue())
        open(Panel::BuyGoldPanel, BG_PANEL_TYPE_RechargeShop);
}

/// Once a login, also when its period begins during play.
bool MainPanel::rechargeShopIsDue() {
    return isRechargeShopOpen() && !std::exchange(rechargeShopShown_, true);
}

void MainPanel::closeWithOwner(Panel panel) {
    const auto known = dialogs_.find(panel);
    if (known == dialogs_.end()) return;
    for (const Panel owner : std::set(known->second.hides)) close(owner);
    close(panel);
}

void MainPanel::alsoHide(Panel cover, Panel other) {
    if (!isShown(cover) || !isShown(other)) return;
    dialogs_[cover].hides.insert(other);
    arrange();
}

Dialog* MainPanel::find(Panel panel) const {
    const auto known = dialogs_.find(panel);
    return known == dialogs_.end() ? nullptr : known->second.dialog;
}

bool MainPanel::isShown(Panel panel) const {
    const Dialog* dialog = find(panel);
    return dialog && dialog->IsShow();
}

/// The highest dialog in view, without those afloat or among all.
Panel MainPanel::top(bool afloat) const {
    Panel top = Panel::None;
    for (const auto& [panel, open] : dialogs_)
        if (open.inView() && (afloat || !is(panel, Afloat)) &&
            (top == Panel::None || find(top)->z() < open.dialog->z()))
            top = panel;
    return top;
}

/// Who is in view, and the dimming right below the highest of them.
void MainPanel::arrange() {
    for (const auto& [panel, open] : dialogs_) {
        if (!open.dialog->IsShow()) continue;
        const bool hidden = std::ranges::any_of(dialogs_, [which = panel](const auto& other) {
            return other.second.dialog->IsShow() && other.second.hides.contains(which);
        });
        open.dialog->setVisible(!hidden);
    }
    const Dialog* highest = find(top(true));
    dim_->setVisible(highest);
    if (highest) dim_->setZ(highest->z() - 1);
}

void MainPanel::CheckLoginOpen() {
    const auto& info = hub().info;
    if (hub().guidePassed()) hub().reqLotteryInfo();
    if (hub().guidePassed() && info.Level >= kLadderLevel) hub().reqOwnLadder();
    host.onQeEnterServer(info.PlayerID, info.Level, info.Rmb);
    openNextAtLogin();
}

/// Each dialog opens when the one before it has been closed, once after a login.
void MainPanel::openNextAtLogin() {
    static constexpr Panel kOrder[] = {Panel::PublicNotice, Panel::BuyGiftPanel, Panel::WelfareMainPanel,
                                       Panel::BuyGoldPanel};
    openedAtLogin_ = Panel::None;
    if (!hub().guidePassed()) return;
    const auto& info = hub().info;
    while (loginStep_ < std::size(kOrder)) {
        const Panel next = kOrder[loginStep_++];
        const bool due = next == Panel::PublicNotice ? info.Level >= 10
                         : next == Panel::BuyGiftPanel
                             ? !hub().firstBuy || !hub().secondBuy || hub().timeBuy != 7
                         : next == Panel::BuyGoldPanel ? rechargeShopIsDue()
                                                       : true;
        if (!due) continue;
        openedAtLogin_ = next;
        return next == Panel::BuyGoldPanel ? open(next, BG_PANEL_TYPE_RechargeShop) : open(next);
    }
    OnShowTodayOpponentOrTodayMatch();
}
