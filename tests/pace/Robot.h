// Plays a new game an hour a day, by requests alone, and takes as long over everything as a quick hand does.
// It reads what it owns from the server's records, and never pays real money.
#pragma once

#include "server/Depot.h"
#include "tests/server/PlayedGame.h"

/// Between the player's stations, with the fewest stops; empty if a train doesn't get there.
std::vector<CGWayStationListElement> wayTo(Player& player, int station, int train);

class Robot {
 public:
    enum Way {
        Follower,  // learns from the quests what there is, and waits for its trains
        Greedy,    // knows everything from the start, spends its gems, and hurries every train while that is
                   // free
        Allrounder,  // follows the quests, and also builds and trades in the zone and enters the contests
        // Two odd ones, who do it whenever a quest comes, and then follow that. Their bosses live abroad.
        Hasty,     // does what later quests will ask for, spends all it has, and hurries its trains
        Wasteful,  // sells, gives away and gambles away whatever it may
    };
    static constexpr int64_t kSecond = 1000, kMinute = 60 * kSecond, kHour = 60 * kMinute;

    Robot(World& world, Way way, int home = 1);
    /// An hour of play, and the rest of the day away.
    void playDay();
    /// On the next day: what its best train gains in an hour of loading by hand, and in an hour of an idle
    /// run.
    std::pair<double, double> compareHours();

    PlayedGame& game() { return game_; }
    Player& player() { return *game_.player; }
    const StaticQuestBean* quest();  // of the main line; null when it is finished
    double progress();
    std::vector<int> trains();  // those in service but for the zone's haulers, the best first

    struct Zone {
        int greenCrystals, earned, tasks;  // the latter two: of that day
        int buildings, levels, prosperity;
    };
    struct Day {
        int level, quest, stations, trains;
        double income, byHand, gold;
        std::vector<double> wishes;
        int tokens, captains;
        Zone zone;
        double progress;  // of the quest
    };
    std::vector<Day> days;
    std::map<int, double> minutesToLevel, minutesToQuest;  // of play; until the quest began
    std::map<int, int> levelAtQuest;
    int biggestLeap = 0;  // levels by one request, one arrival or one login

 private:
    template <class Req>
    bool does(const Req& request, int seconds = 4) {
        if (game_.ask(request).Res) return false;
        observe();
        spend(seconds * kSecond);
        return true;
    }
    void spend(int64_t ms);
    void observe();
    bool knows(int deed);

    void claim();
    void pursue(const StaticQuestBean& quest);
    void invest();
    void spendGems();
    bool send(int train);
    bool runIdle(int train);
    void employCaptains();
    bool buyTrain();
    bool couple();
    bool upgrade(int mostTokens);
    bool openStation(double mostGold);
    void challenge();
    bool mayOpen(const StaticStationBean& station);
    /// The prices of what gold buys next and raises the income: places for trains, stations and their levels.
    std::vector<double> wishes();

    void compete();

    // RobotSpoils.cpp
    bool isOdd() const { return way_ >= Hasty; }
    void spoil();
    void spendAll();
    void startAnew();
    void giveAwayAll();
    void wasteTheZone();

    // RobotZone.cpp
    struct Errand {
        int cargo = 0, amount = 0, to = 0;
    };
    bool hasZone();
    void tendZone();
    void buildUp();
    void produceAndSell();
    void research();
    void takeTasks();
    bool haul(int train);
    std::vector<Errand> errands();
    std::vector<int> haulers();
    int sourceOf(int cargo, int train);
    Zone zoneOfToday();

    CGStartTrainsReq bestLoad(int train, const std::vector<CGGoodsListElement>& goods);
    int farthest(int train);  // where it stands if it gets nowhere
    const CGAddItemTrainNotice& owned(int train) { return *player().train(train); }
    TrainStats stats(int train) { return {player(), owned(train), now()}; }
    const std::vector<CGStationListElement>& stations();
    double gold() { return game_.gold.toDouble(); }

    World& world_;
    const Way way_;
    PlayedGame game_;
    int64_t played_ = 0;
    double income_ = 0;  // up to the end of the last day's play
    int level_ = 1, greenCrystals_ = 0;
    int spoiledFor_ = 0;  // the quest
    Zone zone_{};         // of today
};
