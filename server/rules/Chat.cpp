// The world's chat: what is said costs a speaker, goes to everybody who is there, and is remembered for a
// while.
#include "server/Alliances.h"
#include "server/Texts.h"
#include "server/World.h"

namespace {
// Sent and received as Channel: 0 is the world and 1 the alliance. say refuses other values with
// bad_request.
enum { kWorld, kAlliance };
constexpr size_t kRemembered = 50, kLongest = 200;  // lines, bytes
constexpr int kFirstSpeakers = 3, kTokens = 2;      // for a speaker, as the chat dialog says

/// It costs nothing.
int sayInAlliance(Player& player, const std::string& words) {
    const Alliance* alliance = allianceOf(player);
    if (!alliance) return Error::no_alliance;
    auto& lines = player.world().record<AllianceChat>(alliance->ID).Lines;
    lines.push_back({.Sender = player.id, .Channel = kAlliance, .Content = words});
    // The oldest line stands first, so a 51st line pushes out exactly that one and 50 stay.
    if (lines.size() > kRemembered) lines.erase(lines.begin());
    pushToMembers(player.world(), *alliance,
                  CGChatNotice{.Sender = player.id, .Channel = kAlliance, .Content = words});
    return 0;
}

// Sends the lines still remembered to a player who enters. The notice is built from the world's
// lines, and the alliance's lines are filled in just for a member of one.
void pushRecord(Player& player) {
    CGChatRecordNotice record = player.world().peek<Chat>().Lines;
    if (const Alliance* alliance = allianceOf(player))
        record.Alli = player.world().peek<AllianceChat>(alliance->ID).Lines;
    player.push(record);
}

int say(Player& player, const CGSendChatReq& said) {
    if (said.Content.empty() || said.Content.size() > kLongest || !isWritten(said.Content, kLongest))
        return Error::chat_blocked;
    if (said.Channel == kAlliance) return sayInAlliance(player, said.Content);
    if (said.Channel != kWorld) return Error::bad_request;
    // Nothing is stored or sent before this check, and the speaker is taken at the end, so a
    // refused line costs nothing and leaves no trace.
    if (player.info().Speaker < 1) return Error::speaker;
    auto& lines = player.world().record<Chat>().Lines.World;
    lines.push_back({.Sender = player.id, .Channel = kWorld, .Content = said.Content});
    if (lines.size() > kRemembered) lines.erase(lines.begin());
    for (Player* hearer : player.world().present())
        hearer->push(CGChatNotice{.Sender = player.id, .Channel = kWorld, .Content = said.Content});
    player.give(BAGTYPE_SPEAKER, 0, -1);
    return 0;
}

// Takes a departing player's lines out of the world's chat and every alliance's, and leaves the
// other senders' lines in their order.
void forgetLines(Player& player) {
    World& world = player.world();
    const auto isOfPlayer = [&](const CGChatRecordElement& line) { return line.Sender == player.id; };
    std::erase_if(world.record<Chat>().Lines.World, isOfPlayer);
    // All ids given so far are walked, not just the player's present alliance, since they may have
    // spoken in an earlier one.
    for (int id = 1; id <= world.peek<AllianceList>().LastID; ++id)
        std::erase_if(world.record<AllianceChat>(id).Lines, isOfPlayer);
}

int buySpeakers(Player& player, int count) {
    if (count < 1) return Error::bad_request;
    if (player.info().Speaker + count > INT16_MAX) return Error::limit;  // the client can't count further
    // Payment comes before the goods: five speakers ask for 10 tokens, and if pay reports an error
    // nothing is given.
    if (const int error = player.pay({.tokens = count * kTokens})) return error;
    player.give(BAGTYPE_SPEAKER, 0, count);
    return 0;
}
}  // namespace

void addChatRules(Rules& rules) {
    rules.onNewPlayer([](Player& player) { player.info().Speaker = kFirstSpeakers; });
    rules.onEnter(pushRecord);
    rules.onFarewell(forgetLines);
    rules.on<CGSendChatReq>([](Player& player, const CGSendChatReq& said, CGSendChatRes& reply) {
        reply.ErrCode = say(player, said);
    });
    rules.on<CGBuySpeakerReq>([](Player& player, const CGBuySpeakerReq& request, CGBuySpeakerRes& reply) {
        reply.ErrCode = buySpeakers(player, request.Count);
    });
}
