#include "player/Panels.h"

#include "player/Views.h"

namespace {

struct NoPanels : Panels {
    void show(Panel, const std::any&) override {}
    void close(Panel) override {}
    Dialog* find(Panel) const override { return nullptr; }
    bool isShown(Panel) const override { return false; }
} noPanels;

struct NoViews : Views {
    void showMap(int, int) override {}
    void showStation() override {}
    void showRunning(int) override {}
    void focusStation(int) override {}
    void focusBoss(int) override {}
    int current() const override { return CUR_PANEL_MAP; }
    int usetage() const override { return CHINA_MAP_USETAGE_NORMAL; }
    int runningTrain() const override { return InvalidID; }
} noViews;

Panels* thePanels = &noPanels;
Views* theViews = &noViews;

}  // namespace

Panels& panels() { return *thePanels; }
void setPanels(Panels* real) { thePanels = real ? real : &noPanels; }

Views& views() { return *theViews; }
void setViews(Views* real) { theViews = real ? real : &noViews; }
