#include "ui/train/TrainOrder.h"

#include <algorithm>

static bool isNamed(const TrainData& train, const std::string& search) {
    if (search.empty()) return true;
    const auto contains = [&](const auto* row) { return row && row->name.find(search) != std::string::npos; };
    return contains(train.GetStb()) || contains(StaticMgr::GetStation(train.train.SrcStationID));
}

std::vector<int> listTrains(const Railway& railway, TrainPage page, const TrainFilter& filter) {
    std::vector<const TrainData*> staying, running;
    for (const TrainData& train : railway.trains())
        if (train.isOnIdleRuns() == (page == TrainPage::Idle) && isNamed(train, filter.search))
            (train.IsRunning() ? running : staying).push_back(&train);

    if (page == TrainPage::Choice || (page == TrainPage::Normal && filter.byPower))
        std::ranges::stable_sort(staying, std::greater{},
                                 [](const TrainData* train) { return train->train.TrainPower; });
    else
        std::ranges::stable_partition(
            staying, [&](const TrainData* train) { return !railway.GetVecLoadGoods(train->id()).empty(); });
    if (page == TrainPage::Normal)
        std::ranges::stable_sort(running, {}, [](const TrainData* train) { return train->train.ArriveTm; });

    std::vector<int> shown;
    const auto add = [&](const std::vector<const TrainData*>& trains) {
        for (const TrainData* train : trains) shown.push_back(train->id());
    };
    if (filter.staying) add(staying);
    if (filter.running && page != TrainPage::Choice) add(running);
    return shown;
}
