// The ladder: on six days of a week a duel of incomes, on the seventh rest. The week's points move the class.
#include "server/Ladder.h"

#include <algorithm>

#include "server/Overload.h"
#include "server/World.h"
#include "server/records/Ladder.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kLevel = 10, kClasses = 10, kHighestBought = 6, kDaysOfPlay = 6;
constexpr int kPointsToStay = 9, kPointsToRise = 12;
constexpr int kRobot = -1, kSkipped = -2;               // in place of an opponent
constexpr int kWinnerAwards = 600, kOtherAwards = 610;  // award groups, with the class added
constexpr int kCoinToken = 1;

int thisWeek() { return calendar::ladderWeek.number(); }
int dayOf(int round) { return calendar::ladderRound.days(round).first; }
bool isDayOfPlay(int day) { return calendar::ladderWeek.dayOf(day) < kDaysOfPlay; }
bool takesPart(Player& player, int week) { return player.peek<PlayerLadder>().Week == week; }

std::vector<Player*> participants(World& world, int week) {
    std::vector<Player*> all = world.players();
    std::erase_if(all, [&](Player* player) { return player->isResident() || !takesPart(*player, week); });
    return all;
}

struct Duel {
    BigNum own, other;
    int points() const { return own > other ? 3 : own == other ? 1 : 0; }
};

Duel duel(Player& player, const LadderRound& round) {
    if (round.Opponent == kSkipped) return {};
    Duel incomes{.own = incomeFor(Contest::Ladder, player, dayOf(round.Round))};
    Player* opponent = player.other(round.Opponent);
    incomes.other = opponent ? incomeFor(Contest::Ladder, *opponent, dayOf(round.Round)) : incomes.own * 0.8;
    incomes.other.toBigInt();
    return incomes;
}

CGFGUserLadderMatchInfoRes standing(Player& player) {
    const PlayerLadder& mine = player.peek<PlayerLadder>();
    CGFGUserLadderMatchInfoRes info{.CheckUserID = player.id,
                                    .WinCount = mine.Won,
                                    .LoseCount = mine.Lost,
                                    .DrawCount = mine.Drawn,
                                    .Income = incomeFor(Contest::Ladder, player, today()),
                                    .MatchClass = ladderClass(player),
                                    .IsJoin = player.isResident() || mine.Week == thisWeek(),
                                    .IsAutoSign = mine.JoinsAlways,
                                    .IsJoinNext = mine.JoinsNext || mine.JoinsAlways};
    if (player.isResident()) {  // their duels among themselves
        const int games = std::max(0, 2 * (player.level() - kLevel));
        const int won =
            static_cast<int>(games * (0.35 + 0.35 * player.world().luck(player.id, kWinnerAwards)));
        const int drawn = games / 25;
        info.WinCount += won, info.DrawCount += drawn, info.LoseCount += games - won - drawn;
    }
    return info;
}

CGFGUserLadderMatchInfoLogRes logOfWeek(Player& player) {
    CGFGUserLadderMatchInfoLogRes log;
    if (!takesPart(player, thisWeek())) return log;
    for (const LadderRound& round : player.peek<PlayerLadder>().Rounds) {
        const Duel incomes = duel(player, round);
        Player* opponent = player.other(round.Opponent);
        log.MatchInfoList.push_back({player.id, incomes.own, round.Round, ladderClass(player)});
        log.MatchInfoList.push_back(
            {round.Opponent, incomes.other, round.Round, ladderClass(opponent ? *opponent : player)});
    }
    return log;
}

/// Of nobody, id 0, on a day without a duel; a robot has no record either.
CGFGOppLadderMatchInfoRes todaysOpponent(Player& player) {
    const auto& rounds = player.peek<PlayerLadder>().Rounds;
    const auto round = std::ranges::find(rounds, calendar::ladderRound.number(), &LadderRound::Round);
    Player* opponent = round == rounds.end() ? nullptr : player.other(round->Opponent);
    if (!opponent) return {};
    const CGFGUserLadderMatchInfoRes info = standing(*opponent);
    return {info.CheckUserID, info.WinCount,   info.LoseCount, info.DrawCount,
            info.Income,      info.MatchClass, info.IsJoin,    info.IsJoinNext};
}

void showLadder(Player& player) {
    player.push(logOfWeek(player));
    player.push(standing(player));
}

// --- Pairing

bool hasMet(Player& player, const Player& other) {
    return std::ranges::count(player.peek<PlayerLadder>().Rounds, other.id, &LadderRound::Opponent);
}

/// One of about the player's level; in higher classes a stronger one.
int residentFor(Player& player) {
    const int wanted = player.level() - 3 + ladderClass(player);
    const auto distance = [&](Player* resident) {
        return std::pair(hasMet(player, *resident), std::abs(resident->level() - wanted));
    };
    return std::ranges::min(player.world().residents(), {}, distance)->id;
}

/// Real players of one class meet each other, once a week.
void pair(World& world, int round) {
    if (!isDayOfPlay(dayOf(round))) return;
    std::vector<Player*> waiting = participants(world, thisWeek());
    while (!waiting.empty()) {
        Player& player = *waiting.back();
        waiting.pop_back();
        const auto real = std::ranges::find_if(waiting, [&](Player* other) {
            return ladderClass(*other) == ladderClass(player) && !hasMet(player, *other);
        });
        const int opponent = real == waiting.end() ? residentFor(player) : (*real)->id;
        player.my<PlayerLadder>().Rounds.push_back({round, opponent});
        if (real == waiting.end()) continue;
        (*real)->my<PlayerLadder>().Rounds.push_back({round, player.id});
        waiting.erase(real);
    }
}

// --- The calendar

void enterWeek(Player& player) {
    PlayerLadder& mine = player.my<PlayerLadder>();
    mine.Week = thisWeek();
    mine.JoinsNext = 0;
    mine.Rounds.clear();
}

void startWeek(World& world, int) {
    for (Player* player : world.players()) {
        const PlayerLadder& mine = player->peek<PlayerLadder>();
        if (mine.JoinsNext || mine.JoinsAlways) enterWeek(*player);
    }
}

void countResult(Player& player, const Duel& incomes) {
    PlayerLadder& mine = player.my<PlayerLadder>();
    ++(incomes.own > incomes.other ? mine.Won : incomes.own == incomes.other ? mine.Drawn : mine.Lost);
}

/// Who came late in the week doesn't fall.
void moveClass(Player& player) {
    PlayerLadder& mine = player.my<PlayerLadder>();
    int points = 0;
    bool late = false;
    for (const LadderRound& round : mine.Rounds) {
        if (round.Opponent == kSkipped) late = true;
        else points += duel(player, round).points();
    }
    const int step = points >= kPointsToRise ? 1 : points < kPointsToStay && !late ? -1 : 0;
    mine.Risen = std::clamp(mine.Risen + step, 0, kClasses - 1);
}

void endRound(World& world, int number) {
    const int day = dayOf(number);
    if (!isDayOfPlay(day)) return;
    for (Player* player : participants(world, calendar::ladderWeek.number(day))) {
        const auto& rounds = player->peek<PlayerLadder>().Rounds;
        if (rounds.empty() || rounds.back().Round != number) continue;
        const Duel incomes = duel(*player, rounds.back());
        if (Player* opponent = player->other(rounds.back().Opponent); opponent && opponent->isResident())
            countResult(*opponent, {incomes.other, incomes.own});
        countResult(*player, incomes);
        if (hasWorked(*player, incomes.own))
            player->award((incomes.own > incomes.other ? kWinnerAwards : kOtherAwards) + ladderClass(*player),
                          AWARD_SOURCE_LADDER_MATCH);
        if (!isDayOfPlay(day + 1)) moveClass(*player);
    }
}

// --- Requests

/// For the running week on its first day, else for the next. Only newcomers may join later, and begin against
/// a robot: who came late every week would rise in the good ones and never fall.
int signUp(Player& player) {
    if (player.level() < kLevel) return Error::level;
    const bool isNew = !player.peek<PlayerLadder>().Week;
    const int day = calendar::ladderWeek.dayOf(), round = calendar::ladderRound.number();
    if (takesPart(player, thisWeek()) || !isDayOfPlay(today()) || (day && !isNew))
        return std::exchange(player.my<PlayerLadder>().JoinsNext, 1) ? Error::joined : 0;
    enterWeek(player);
    for (int past = round - day; past < round; ++past)
        player.my<PlayerLadder>().Rounds.push_back({past, kSkipped});
    player.my<PlayerLadder>().Rounds.push_back({round, isNew ? kRobot : residentFor(player)});
    return 0;
}

/// For the player's opponents.
void leaveToRobot(Player& player) {
    for (Player* other : player.world().players()) {
        if (!hasMet(*other, player)) continue;
        for (LadderRound& round : other->my<PlayerLadder>().Rounds)
            if (round.Opponent == player.id) round.Opponent = kRobot;
    }
}

int buyClass(Player& player, const CGLadderClassUpgradeReq& request) {
    if (request.CoinType != kCoinToken) return Error::bad_request;
    if (player.level() < kLevel) return Error::level;
    if (ladderClass(player) >= kHighestBought) return Error::ladder_class;
    if (const int refusal = player.pay({.tokens = Func::ladderClassPrice(ladderClass(player))}))
        return refusal;
    ++player.my<PlayerLadder>().Risen;
    return 0;
}
}  // namespace

int ladderClass(Player& player) {
    constexpr int kLevelsOfAClass = 12;
    if (player.isResident()) return std::min(1 + player.level() / kLevelsOfAClass, kClasses);
    return 1 + player.peek<PlayerLadder>().Risen;
}

void addLadderRules(Rules& rules) {
    rules.onStart(calendar::ladderWeek, startWeek);
    rules.onStart(calendar::ladderRound, pair);
    rules.onEnd(calendar::ladderRound, endRound);
    rules.onFarewell(leaveToRobot);
    rules.daily([](Player& player) {  // for a dialog that is open at midnight
        if (player.listens && player.peek<PlayerLadder>().Week >= thisWeek() - 1) showLadder(player);
    });

    rules.on<CGFGSignUpLadderMatchReq>([](Player& player, const CGFGSignUpLadderMatchReq&) {
        const int refusal = signUp(player);
        player.push(CGFGSignUpLadderMatchRes{.Res = refusal});
        if (!refusal) showLadder(player);  // after the reply, which the client judges by what it knew before
    });
    rules.on<CGAutoSignUpReq>([](Player& player, const CGAutoSignUpReq& request) {
        if (request.IsAutoSign != 0 && request.IsAutoSign != 1) return Error::bad_request;
        if (player.level() < kLevel) return Error::level;
        player.my<PlayerLadder>().JoinsAlways = request.IsAutoSign;
        player.push(standing(player));
        return 0;
    });
    rules.on<CGLadderClassUpgradeReq>(buyClass);
    rules.on<CGFGUserLadderMatchInfoLogReq>(
        [](Player& player, const CGFGUserLadderMatchInfoLogReq&) { player.push(logOfWeek(player)); });
    rules.on<CGFGOppLadderMatchInfoReq>(
        [](Player& player, const CGFGOppLadderMatchInfoReq&) { player.push(todaysOpponent(player)); });
    rules.on<CGFGUserLadderMatchInfoReq>([](Player& player, const CGFGUserLadderMatchInfoReq& request) {
        Player* asked = player.other(request.CheckUserID);
        player.push(asked ? standing(*asked)
                          : CGFGUserLadderMatchInfoRes{.CheckUserID = request.CheckUserID});
    });
}
