// Where things stand on the pictures of trains and figures: read from "ui/pos.plist" on first use, and again
// after `Reset`, when an update has replaced the file. Points count from the picture's origin, y down: (x, y)
// is drawn at (x, -y).
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Files.h"

struct PosTrain_c {
    Vec2 body;  // the picture's upper left corner
    std::vector<Vec2> passenger, cargo;
};

struct PosTrain_t : PosTrain_c {
    Vec2 driver;
    std::map<std::string, std::vector<Vec2>> ani;  // places of an animation, by its name
    std::vector<Vec2> small_light, big_light;
    std::string body_mask;
    Vec2 body_mask_point;
};

/// Passengers have the first four, cargo the last.
struct PosGoods_t {
    Vec2 stand, wait, walk, jump, stay;
};

struct ProvincePos_t {
    int id;
    std::string region, name;
    Vec2 pos, offset;  // y up
};

class PosMgr {
 public:
    static PosMgr& SharedPosMgr();
    static void Reset();
    explicit PosMgr(const PValue& file);

    // Null for what the file doesn't know, save trains: they have the places of the stand-in's picture. Valid
    // until `Reset`
    const PosTrain_t* GetStopTrainPos(int trainType) const { return find(stop_, trainType); }
    const PosTrain_t* GetRunTrainPos(int trainType) const { return find(run_, trainType); }
    const PosTrain_c* GetCarriagePos(int trainType) const { return find(carriages_, trainType); }
    const PosGoods_t* GetGoodsPos(int goodsType) const { return find(goods_, goodsType); }
    const ProvincePos_t* GetProvincePos(int province) const { return find(provinces_, province); }
    /// The provinces of every region, in the file's order.
    const std::map<std::string, std::vector<int>>& GetRegionVec() const { return regions_; }

 private:
    template <class T>
    static const T* find(const std::map<int, T>& table, int id) {
        const auto found = table.find(id);
        return found == table.end() ? nullptr : &found->second;
    }

    std::map<int, PosTrain_t> stop_, run_;
    std::map<int, PosTrain_c> carriages_;
    std::map<int, PosGoods_t> goods_;
    std::map<int, ProvincePos_t> provinces_;
    std::map<std::string, std::vector<int>> regions_;
};
