// A city on the map: its button, name and population, and what the player should see there: trains, transit
// goods, an upgrade, arrows, the head of a winner.
#pragma once

#include "foundation/Constants.h"
#include "scenes/CityLabels.h"
#include "staticdata/StaticMgr.h"
#include "widgets/AvatarLoader.h"
#include "widgets/Moving.h"
#include "widgets/MyButton.h"

class Station : public Node {
 public:
    /// How it looks at present.
    struct State {
        bool open = false;  // the player's own
        bool lit = false;   // in colour
        int trains = 0;
        int transit = 0, maxTransit = 0;
        int64_t upgradeEnd = 0;  // in server time; 0: none
        bool operator==(const State&) const = default;
    };
    enum Arrow { NoArrow, Unreachable, Destination };
    enum Hint { NoHint, Words, Ring };

    Station(const StaticStationBean& row, MyButton::Action tapped);

    int id() const { return id_; }
    Vec2 place() const { return place_; }           // in the map picture's pixels, y downwards
    MyButton* GetMyBtn() const { return button_; }  // stands beside the marker, in the menu of all cities
    const State& state() const { return state_; }

    void show(const State& state);
    void SetShowProvinceCity(bool on) { province_ = on; }
    bool GetShowProvinceCity() const { return province_; }
    /// Words lead a newcomer here, who finds the city at every scale.
    void SetHint(Hint hint) {
        hint_ = hint;
        place(ring_, hint == Ring, {}, "", "yuanquankuang.png");
    }
    bool isHinted() const { return hint_ != NoHint; }
    /// Whether its place is on the screen; hidden otherwise.
    void SetInView(bool inView, float mapScale);
    bool isOnScreen() const;
    int importance() const {
        return (arrowKind_ == Destination ? 200000 : state_.open ? 100000 : 0) + size_ * 10000 + population_;
    }
    /// What it needs on the map, and what it got.
    CityLabel label() const;
    void SetToScale(const CityLabel& label, float mapScale);
    void ShowArrow(Arrow arrow);
    void SignAlliance();
    void ShowHead(int playerId, const std::string& name);

    void update(float seconds) override;

 private:
    void SetTrainNum(int count);
    void SetStationTransit(int now, int most);
    void showUpgrade(int64_t end);
    void ShowNameAndPopu();
    void makeRoom();  // the head's place is the arrow's
    void scaleTitle();
    float foot() const;  // where its picture ends, below its place
    /// A line of text at this place; an empty one takes it away.
    void write(MyLabelTTF*& label, const std::string& text, const std::string& font, float size, Vec2 at,
               Color color);
    void place(Sprite*& picture, bool shown, Vec2 at, const std::string& animation,
               const std::string& firstFrame = {});

    int id_;
    Vec2 place_;
    std::string name_;
    int population_, size_;  // 1 small, 2 city, 3 big
    bool foreign_, province_ = false;
    Hint hint_ = NoHint;
    State state_;
    Ref<MyButton> button_;
    Node* title_ = nullptr;  // name and population
    float titleScale_ = 1;   // within the marker; 0: no room for it
    Sprite* badge_ = nullptr;
    MyLabelTTF *badgeText_ = nullptr, *transit_ = nullptr, *countdown_ = nullptr, *headName_ = nullptr;
    Sprite *upgrade_ = nullptr, *arrow_ = nullptr, *alliance_ = nullptr, *ring_ = nullptr;
    Arrow arrowKind_ = NoArrow;
    TimeShowText clock_;
    AvatarLoader* head_ = nullptr;
    int headPlayer_ = InvalidID;
};
