// The picture of a train: with goods and driver in the station and on the way, or small and still in dialogs.
#pragma once

#include "scenes/SceneStationGoods.h"

struct PosTrain_c;
struct PosTrain_t;

inline constexpr int RobotID = -9999;  // in place of a player

enum TrainAct { ACT_STOP, ACT_RUN, ACT_ICON };

class SceneTrain : public GoodsRow {
 public:
    /// For dialogs: `board.put(SceneTrain::icon(type, {258, 93}), {0, -25})`. It stands on the middle of its
    /// position, is never larger than the box, and a small train in a large box stays small.
    static SceneTrain* icon(int trainType, Size box);

    explicit SceneTrain(int trainType, TrainAct act = ACT_STOP, int carriages = 0, int naCarriages = 0);

    int GetTypeId() const { return type_; }
    /// Shows who drives the train and what is aboard, as things stand now. A train of another type changes
    /// nothing.
    void SetCurTD(const TrainData& train);
    /// Names the train's owner; RobotID: somebody.
    void SetTrainNamePlayerId(int player);
    void MySetOpacity(uint8_t opacity);
    using GoodsRow::SetCanTouch;
    std::function<void()> onDriver;  // a tap on him

 private:
    class Driver;

    Rect touchArea() const override;
    void addCarriage(const PosTrain_c* places, const StaticTrainBean* type, bool zone);
    void addEffects(const PosTrain_t& places);
    void loadCaptain(const CaptainData* captain);
    bool hasDriver() const { return driverPlace_.y <= 500; }
    void showNaCargo(const TrainData& train);
    static void unloadAll(int trainId);

    int type_;
    TrainAct act_;
    Sprite* body_;
    Node* goodsNode_;
    GoodsFigures figures_;
    std::vector<Vec2> passengerPlaces_, cargoPlaces_, zonePlaces_;  // as drawn
    float end_ = 0;                                                 // where the next carriage begins
    Vec2 driverPlace_{0, 1000};  // above the picture: there is none to be seen
    Weak<Driver> driver_;
    std::string driverLook_;
    std::map<int, int> naCargo_;
    std::vector<SceneNaGoods*> naFigures_;
};
