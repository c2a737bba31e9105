// Our codec against protobuf's, on the same records. Each iteration makes or fills a new record, as a
// connection does.
#include <benchmark/benchmark.h>

#include "net.pb.h"
#include "net/Codec.h"
#include "net/Messages.h"

namespace {
// Fills the same 60 goods into either kind of list, so that both codecs carry equal values: for i
// = 10 the type is 103 and the end station 58.
template <class T>
T goodsList() {
    T list;
    for (int i = 0; i < 60; ++i) {
        // Picks the branch by whether GoodsList is a plain member with a size(). The other branch
        // is not instantiated for that T, so it need not compile there.
        if constexpr (requires { list.GoodsList.size(); }) {
            list.GoodsList.push_back({i, 100 + i % 7, 47, 48 + i});
        } else {
            auto* goods = list.add_goodslist();
            goods->set_goodsid(i), goods->set_goodstypeid(100 + i % 7);
            goods->set_beginstationid(47), goods->set_endstationid(48 + i);
        }
    }
    return list;
}

CGItemListRes ourTrains() {
    CGItemListRes list{.PacketType = 1};
    for (int i = 0; i < 500; ++i) {
        list.ItemList.push_back({1, i, 253402271999000, 1});
        // The values vary with i so that the records are not all alike: the type runs from 5 to
        // 94, and the name is set for i = 0, 3, 6 and so on, 167 of the 500, and empty for the
        // rest.
        list.ItmeListTrain.push_back({.TrainTypeID = 5 + i % 90,
                                      .CaptainID = 32767,
                                      .DepartTm = 1.7e12 + i,
                                      .ArriveTm = 1.7e12 + 60'000 + i,
                                      .SrcStationID = 47,
                                      .DestStationID = 48,
                                      .TrainName = i % 3 ? "" : "和谐号",
                                      .TrainPower = 240,
                                      .InService = 1,
                                      .RangeLevel = 1,
                                      .SpeedLevel = 2,
                                      .WeightLevel = 3,
                                      .PowerLevel = 4,
                                      .CarriageNum = 3,
                                      .GoodsList = {{i, 100, 47, 48}},
                                      .WayStationIDList = {{47}, {48}}});
    }
    return list;
}

// Copies ourTrains() field by field instead of making its own values. A field filled there has to
// be copied here too, or protobuf is timed on a smaller record.
proto::ItemList protoTrains() {
    proto::ItemList list;
    const CGItemListRes ours = ourTrains();
    list.set_packettype(ours.PacketType);
    for (const auto& i : ours.ItemList) {
        auto* item = list.add_itemlist();
        item->set_bagid(i.BagID), item->set_inbagid(i.InBagID);
        item->set_expiredtm(i.ExpiredTm), item->set_number(i.Number);
    }
    for (const auto& t : ours.ItmeListTrain) {
        auto* train = list.add_itmelisttrain();
        train->set_traintypeid(t.TrainTypeID), train->set_captainid(t.CaptainID);
        train->set_departtm(t.DepartTm), train->set_arrivetm(t.ArriveTm);
        train->set_srcstationid(t.SrcStationID), train->set_deststationid(t.DestStationID);
        train->set_trainname(t.TrainName), train->set_trainpower(t.TrainPower);
        train->set_inservice(t.InService), train->set_rangelevel(t.RangeLevel);
        train->set_speedlevel(t.SpeedLevel), train->set_weightlevel(t.WeightLevel);
        train->set_powerlevel(t.PowerLevel), train->set_carriagenum(t.CarriageNum);
        for (const auto& g : t.GoodsList) {
            auto* goods = train->add_goodslist();
            goods->set_goodsid(g.GoodsID), goods->set_goodstypeid(g.GoodsTypeID);
            goods->set_beginstationid(g.BeginStationID), goods->set_endstationid(g.EndStationID);
        }
        for (const auto& w : t.WayStationIDList) train->add_waystationidlist()->set_stationid(w.StationID);
    }
    return list;
}

template <class M>
void encodeOurs(benchmark::State& state, const M& message) {
    WireWriter out;
    for (auto _ : state) {
        // One writer serves all iterations, so it is emptied first; otherwise each frame would be
        // added behind the last and the output would grow with the iterations.
        out.clear();
        if (!writeFrame(out, message)) return state.SkipWithError("not written");
        benchmark::DoNotOptimize(out.bytes().data());
    }
}

template <class M>
void decodeOurs(benchmark::State& state, const M& message) {
    WireWriter out;
    // The frame is written once, before the loop, so only reading is timed.
    writeFrame(out, message);
    for (auto _ : state) {
        M read;
        // The writer's bytes begin with the frame's header, which readBody does not take, hence
        // the substr. As `read` is declared inside the loop, making and destroying the record
        // count as well.
        if (!readBody(WireReader(out.bytes().substr(kFrameHeader)), read))
            return state.SkipWithError("not read");
        benchmark::DoNotOptimize(&read);
    }
}

template <class M>
void encodeProto(benchmark::State& state, const M& message) {
    std::string out;
    for (auto _ : state) {
        // SerializeToString replaces what the string held, so no clearing is needed as in
        // encodeOurs. It writes the message alone, while writeFrame also puts a header before it.
        message.SerializeToString(&out);
        benchmark::DoNotOptimize(out.data());
    }
}

template <class M>
void decodeProto(benchmark::State& state, const M& message) {
    // Serialized once outside the timed loop, as in decodeOurs.
    const std::string bytes = message.SerializeAsString();
    for (auto _ : state) {
        M read;
        if (!read.ParseFromString(bytes)) return state.SkipWithError("not read");
        benchmark::DoNotOptimize(&read);
    }
}

// The last argument is evaluated before the called function enters its state loop, so building the
// records is not in the figures. The middle word only becomes part of the benchmark's name.
BENCHMARK_CAPTURE(encodeOurs, trains, ourTrains());
BENCHMARK_CAPTURE(encodeProto, trains, protoTrains());
BENCHMARK_CAPTURE(decodeOurs, trains, ourTrains());
BENCHMARK_CAPTURE(decodeProto, trains, protoTrains());
BENCHMARK_CAPTURE(encodeOurs, goods, goodsList<CGGoodsListRes>());
BENCHMARK_CAPTURE(encodeProto, goods, goodsList<proto::GoodsList>());
BENCHMARK_CAPTURE(decodeOurs, goods, goodsList<CGGoodsListRes>());
BENCHMARK_CAPTURE(decodeProto, goods, goodsList<proto::GoodsList>());
}  // namespace

BENCHMARK_MAIN();
