#include "scenes/PosMgr.h"

#include <cstdlib>
#include <optional>

#include "foundation/Constants.h"
#include "foundation/Format.h"
#include "staticdata/StaticMgr.h"

namespace {

std::vector<Vec2> points(const PValue& list) {
    std::vector<Vec2> all;
    for (const PValue& item : list.items) all.push_back(item.point());
    return all;
}

PosTrain_c parseCarriage(const StaticTrainBean& type, const PValue& entry) {
    PosTrain_c pos{.body = entry["body"].point()};
    // A type without seats has none on its picture, whatever the file says.
    if (type.seats > 0) pos.passenger = points(entry["passenger"]);
    if (type.cargoPlaces > 0) pos.cargo = points(entry["cargo"]);
    return pos;
}

PosTrain_t parseTrain(const StaticTrainBean& type, const PValue& entry) {
    PosTrain_t pos{parseCarriage(type, entry)};
    pos.driver = entry["driver"].point();
    pos.body_mask = entry["body_mask"].text;
    if (entry["body_mask"]) pos.body_mask_point = entry["body_mask_point"].point();
    for (const auto& [name, places] : entry["ani"].entries) pos.ani[name] = points(places);
    pos.small_light = points(entry["small_light"]);
    pos.big_light = points(entry["big_light"]);
    return pos;
}

PosGoods_t parseGoods(const StaticGoodsBean& type, const PValue& section) {
    const auto at = [&](const char* key) { return section[fmt(key, type.id)].point(); };
    if (type.subType != GOODS_SUB_TYPE_PASSENGERS) return {.stay = at("c_%d_stay")};
    return {at("p_%d_stand"), at("p_%d_wait"), at("p_%d_walk"), at("p_%d_jump"), {}};
}

constexpr int kStandIn = 607;  // whose picture is shown for types that have none

// Labels that would lie on each other or in the sea.
const std::map<int, Vec2> kProvinceOffsets{{4, {0, -5}},   {5, {-22, -9}}, {14, {28, -32}}, {16, {-9, 10}},
                                           {20, {-5, 16}}, {25, {0, -16}}, {26, {35, -29}}};

std::optional<PosMgr> shared;

}  // namespace

PosMgr& PosMgr::SharedPosMgr() {
    if (!shared) shared.emplace(PValue::read("ui/pos.plist"));
    return *shared;
}

void PosMgr::Reset() { shared.reset(); }

PosMgr::PosMgr(const PValue& file) {
    for (const StaticTrainBean* type : StaticMgr::GetTrainVec()->m_vec) {
        const int id = type->id;
        const bool hasPicture = !type->picture.empty() && files::exists("pic/train/" + type->picture);
        for (const auto& [act, places] : {std::pair("stop", &stop_), {"run", &run_}}) {
            const PValue &own = file["train"][fmt("t_%d_%s", id, act)],
                         &standIn = file["train"][fmt("t_%d_%s", kStandIn, act)];
            if (own || standIn) (*places)[id] = parseTrain(*type, own && hasPicture ? own : standIn);
        }
        if (const PValue& entry = file["carriage"][fmt("x_%d", id)])
            carriages_[id] = parseCarriage(*type, entry);
    }
    for (const StaticGoodsBean* type : StaticMgr::GetGoodsVec()->m_vec)
        goods_[type->id] = parseGoods(*type, file["goods"]);

    for (const auto& [region, entries] : file["province"].entries)
        for (const auto& [entry, value] : entries.entries) {
            const size_t split = value.text.find('_');
            const int id = split == std::string::npos ? 0 : std::atoi(value.text.c_str() + split + 1);
            const Vec2 at = PValue(value.text.substr(0, split)).point();
            const auto offset = kProvinceOffsets.find(id);
            provinces_[id] = {id,
                              region,
                              region + "_" + entry,
                              {at.x, 640 - at.y},
                              offset == kProvinceOffsets.end() ? Vec2{} : offset->second};
            regions_[region].push_back(id);
        }
}
