#include "ui/station/StationSysPanel.h"

#include "foundation/Func.h"
#include "staticdata/FuncFormulas.h"
#include "text/ChinaMap.h"
#include "text/StationSysPanel.h"
#include "text/TitleInfoPanel.h"

namespace {

constexpr Color kHeading{7, 78, 174};

namespace text = texts::StationSysPanel;

const StationData* station() { return hub().railway.GetCurSrcStationData(); }

std::string priced(Phrase<'d'> question, int64_t (*price)(int station, int level), const StationData& it) {
    return question(price(it.id(), it.station.Level));
}

}  // namespace

void StationSysPanel::build() {
    frame(text::title(), {.inner = ""});
    for (const float y : {430.0f, 318.0f, 206.0f})
        panel({480, y}, "innerBg.png", {560, 100}, {10, 10, 20, 20});

    const auto value = [this](Vec2 at, Phrase<> heading, const std::string& first, float size) {
        line(at, heading(), 90, {.size = size, .align = Align::Right, .color = kHeading, .font = FN_HAIBAO});
        return line(at + Vec2{4, 0}, first, 160, {.size = size});
    };
    name_ = value({310, 430}, text::station, text::nameless(), 24);
    level_ = value({600, 447}, text::levelCaption, text::firstLevel(), 20);
    transit_ = value({600, 413}, text::transit, "100/100", 20);

    acceptsTransit_ =
        checkBox({380, 338}, text::acceptTransit(), true, [this](bool on) { setAcceptsTransit(on); });
    label({480, 298}, text::transitHint(), {.size = 18});

    for (const auto& [y, heading, hint] : {std::tuple{235.0f, text::advertCaption, text::advertHint},
                                           {207.0f, text::targetedCaption, text::targetedHint}}) {
        line({330, y}, heading(), 120,
             {.size = 18, .align = Align::Right, .color = kHeading, .font = FN_HAIBAO});
        line({334, y}, hint(), 420, {.size = 18});
    }
    line({334, 178}, text::whereTrainsGet(), 410, {.size = 18, .color = kRed});
    event_ = label({480, 127}, "", {.size = 20, .font = FN_HAIBAO, .fit = 560});

    button({270, 69}, Look::Recharge, text::sell(), [] {
        const StationData* it = station();
        if (it)
            ui::askGuarded(priced(texts::ChinaMap::askSell, Func::GetStationSoldGold, *it),
                           [id = it->id()] { hub().ReqSaleStation(id); });
    });
    button({410, 69}, Look::Blue, text::upgrade(), [] {
        const StationData* it = station();
        if (!it) return;
        const auto question = [id = it->id()] {
            const StationData* now = hub().railway.GetStationDataByID(id);
            return now ? priced(texts::ChinaMap::askUpgrade, Func::GetStationUpgradeMoney, *now) : "";
        };
        ui::askPrice(question, [id = it->id()] { hub().reqUpgradeStation(id); });
    });
    button({550, 69}, Look::Blue, text::advert(), [] {
        ui::ask(texts::TitleInfoPanel::askAdvert(),
                [id = hub().railway.curSrcStation] { hub().ReqPostAd(id); });
    });
    button({690, 69}, Look::Blue, text::targetedAdvert(), [] {
        ui::ask(texts::TitleInfoPanel::askTargetedAdvert(),
                [id = hub().railway.curSrcStation] { hub().ReqPostDirectAd(id); });
    });
    refreshOn({Change::Station, Change::Stations, Change::Goods, Change::Selection});
}

void StationSysPanel::refresh() {
    const StationData* it = station();
    if (!it) return;
    const Railway& railway = hub().railway;
    name_->SetString(it->GetSs() ? it->GetSs()->name : "");
    level_->SetString(text::level(it->station.Level));
    transit_->SetString(std::to_string(railway.GetCurTransitGoodsNum(it->id())) + "/" +
                        std::to_string(it->GetMaxTransit()));
    acceptsTransit_->setIndex(it->station.IsOpenCome != 0);

    const EventData* event = railway.GetCurEd(it->id(), Func::GetServerTm());
    const int kind = event ? event->eventClass() : EVENT_CLASS_UNKNOWN;
    const Phrase<> advertisement = kind == EVENT_CLASS_AD                  ? text::advert
                                   : kind == EVENT_CLASS_TARGET_STATION_AD ? text::targetedAdvert
                                                                           : Phrase<>{};
    event_->SetString(
        advertisement
            ? text::advertEnds(advertisement(), Func::FmtDtDm2(static_cast<int64_t>(event->en.EndTime)))
            : "");
}

void StationSysPanel::setAcceptsTransit(bool accepts) {
    hub().reqSetStationCome(hub().railway.curSrcStation, accepts);
}
