#include "ui/main/MainPanel.h"

#include <algorithm>

#include "host/Host.h"
#include "host/Payments.h"
#include "panel/AssemblePanel.h"
#include "panel/AwardTipsListUI.h"
#include "panel/BuyGiftPanel.h"
#include "panel/BuyGoldPanel.h"
#include "panel/PublicNotice.h"
#include "panel/TrainGarageListUI.h"
#include "panel/WelfareMainPanel.h"
#include "ui/ladder/LadderOfTheDay.h"
#include "ui/main/DialogTable.h"
#include "ui/main/GuidePanel.h"
#include "ui/main/SysAnnouncePanel.h"
#include "ui/main/TitleInfoPanel.h"
#include "ui/shop/RechargeShopPage.h"
#include "widgets/MyMaskLayer.h"

namespace {

const DialogRow& rowOf(Panel panel) { return *std::ranges::find(allDialogs(), panel, &DialogRow::name); }
bool is(Panel panel, int how) { return rowOf(panel).how & how; }

void openRechargeShop() { panel::BuyGoldPanel::open({.page = BG_PANEL_TYPE_RechargeShop}); }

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

GameDialog* MainPanel::makeDialog(Panel panel) { return rowOf(panel).make(); }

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
    openedAtLogin_ = {};
    if (hasHub()) hub().showAwards();  // nobody has read them yet
}

void MainPanel::ShowPublicButton() {
    for (const auto& [panel, open] : std::exchange(dialogs_, {})) open.dialog->removeFromParent();
    arrange();
    display_->setVisible(true);
}

GameDialog* MainPanel::dialog(Panel panel, const std::any& values) {
    const auto known = dialogs_.find(panel);
    GameDialog* made = known != dialogs_.end() ? known->second.dialog : make_(panel);
    made->give(values);  // ahead of its `build`
    if (known != dialogs_.end()) return made;
    dialogs_[panel] = {made, {}};
    made->setCloser([panel] { panels().close(panel); });
    popups_->add(made, kFirst);
    made->setVisible(false);
    return made;
}

void MainPanel::show(Panel panel, const std::any& values) {
    if (panel == panel::AssemblePanel::kName) close(panel::TrainGarageListUI::kName);
    const Ref<GameDialog> opened = dialog(panel, values);
    if (!opened->IsShow()) {
        const Panel below = top(is(panel, Afloat));
        const int least = is(panel, Afloat) ? kAfloat : kFirst;
        opened->setZ(below.empty() ? least : std::max(least, find(below)->z() + kStep));
        if (is(panel, Instead) && !below.empty()) dialogs_[panel].hides = below;
    }
    opened->open();  // which may close it again
    arrange();
}

void MainPanel::close(Panel panel) {
    const auto known = dialogs_.find(panel);
    if (known == dialogs_.end()) return;
    const Ref<GameDialog> closed = known->second.dialog;
    const Panel hidden = std::exchange(known->second.hides, {});
    for (auto& [other, open] : dialogs_)
        if (open.hides == panel) open.hides = hidden;
    if (!is(panel, Kept)) dialogs_.erase(known);
    closed->OnHide();
    if (!is(panel, Kept)) closed->removeFromParent();
    arrange();

    if (panel == panel::AwardTipsListUI::kName && hasHub()) hub().awardsRead();
    if (panel == openedAtLogin_) openNextAtLogin();
    else if (panel == panel::WelfareMainPanel::kName && hasHub() && rechargeShopIsDue()) openRechargeShop();
}

/// Once a login, also when its period begins during play.
bool MainPanel::rechargeShopIsDue() {
    return isRechargeShopOpen() && !std::exchange(rechargeShopShown_, true);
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
    Panel top;
    for (const auto& [panel, open] : dialogs_)
        if (open.inView() && (afloat || !is(panel, Afloat)) &&
            (top.empty() || find(top)->z() < open.dialog->z()))
            top = panel;
    return top;
}

/// Who is in view, and the dimming right below the highest of them.
void MainPanel::arrange() {
    for (const auto& [panel, open] : dialogs_) {
        if (!open.dialog->IsShow()) continue;
        const bool hidden = std::ranges::any_of(dialogs_, [which = panel](const auto& other) {
            return other.second.dialog->IsShow() && other.second.hides == which;
        });
        open.dialog->setVisible(!hidden);
    }
    const Dialog* highest = find(top(true));
    dim_->setVisible(highest);
    if (highest) dim_->setZ(highest->z() - 1);
}

void MainPanel::CheckLoginOpen() {
    const auto& info = hub().info;
    for (const int64_t order : payments::unconfirmed(info.PlayerID))
        hub().ReqPeluOrderOpt(PELU_ORDER_OPTTAG_CSSUCCEED, order);
    if (hub().guidePassed()) hub().reqLotteryInfo();
    if (hub().guidePassed() && info.Level >= kLadderLevel) hub().reqOwnLadder();
    host.onQeEnterServer(info.PlayerID, info.Level, info.Rmb);
    openNextAtLogin();
    hub().showAwards();  // that came before the main screen, or during the first guide
}

/// Each dialog opens when the one before it has been closed, once after a login.
void MainPanel::openNextAtLogin() {
    static constexpr struct {
        Panel name;
        void (*open)();
        bool (*due)(MainPanel& screen);
    } kOrder[] = {
        {panel::PublicNotice::kName, panel::PublicNotice::open,
         [](MainPanel&) { return hub().info.Level >= 10; }},
        {panel::BuyGiftPanel::kName, panel::BuyGiftPanel::open,
         [](MainPanel&) { return !hub().firstBuy || !hub().secondBuy || hub().timeBuy != 7; }},
        {panel::WelfareMainPanel::kName, panel::WelfareMainPanel::open, [](MainPanel&) { return true; }},
        {panel::BuyGoldPanel::kName, openRechargeShop,
         [](MainPanel& screen) { return screen.rechargeShopIsDue(); }},
    };
    openedAtLogin_ = {};
    if (!hub().guidePassed()) return;
    while (loginStep_ < std::size(kOrder)) {
        const auto& next = kOrder[loginStep_++];
        if (!next.due(*this)) continue;
        openedAtLogin_ = next.name;
        return next.open();
    }
    OnShowTodayOpponentOrTodayMatch();
}
