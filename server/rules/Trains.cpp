// Runs of trains, and what the player does with a train in his garage.
#include "foundation/Clock.h"
#include "server/Depot.h"
#include "server/Journeys.h"
#include "server/Rules.h"

void addTrainsRules(Rules& rules) {
    rules.regularly([](Player& player) {
        if (player.hasLists && Clock::wallMs() >= player.nextSettling) settle(player);
    });
    rules.on<CGStartTrainsReq>([](Player& player, const CGStartTrainsReq& request) {
        const int result = depart(player, request);
        player.push(CGStartTrainsRes{.TrainID = request.TrainID, .Res = result});
        // The client reckons the power by itself; this is what is left.
        if (const auto* train = result ? nullptr : player.train(request.TrainID)) {
            player.push(CGPowerChangeNotice{.TrainID = request.TrainID, .Power = train->ItmeTrain.TrainPower});
        }
    });
    rules.on<CGDirectArrivalReq>(
        [](Player& player, const CGDirectArrivalReq& request) { return arriveNow(player, request.TrainID); });
}
