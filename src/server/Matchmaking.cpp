#include "server/Matchmaking.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "engine/data/Find.h"
#include "engine/data/Json.h"
#include "server/Command.h"
#include "server/Minigames.h"

namespace server {

static bool HasInvited(const Player& p_player, const Player& p_invitee) {
    return p_player.matchmaking.invited.contains(&p_invitee) && p_player.HasBuddy(p_invitee);
}

static bool IsInvitedBy(const Player& p_player, const Player& p_inviter) {
    return HasInvited(p_inviter, p_player) || (p_inviter.id == p_player.matchmaking.lastInviter && p_inviter.HasBuddy(p_player));
}

static bool HasInvitationWith(const Player& p_player, const Player& p_other) {
    return HasInvited(p_player, p_other) || IsInvitedBy(p_player, p_other);
}

// Whether two players have begun their last match together, unless one of them has left or blocked the other.
static bool AreCompanions(const Player& p_player, const Player& p_other) {
    return p_player.matchmaking.companions.contains(&p_other) && p_other.matchmaking.companions.contains(&p_player) &&
           !p_player.HasBlockWith(p_other);
}

// ---- Expected players

// Whether a companion may still follow the player into a lobby: they may look at the results for long, or at the modes after BACK.
static bool MayFollow(const Player& p_companion, const Player& p_player, const Room& p_lobby) {
    constexpr auto PATIENCE = std::chrono::seconds(30);
    if (!AreCompanions(p_player, p_companion)) return false;
    const Matchmaking &own = p_player.matchmaking, &theirs = p_companion.matchmaking;
    if ((own.wentBack || theirs.wentBack) && !p_player.HasBuddy(p_companion)) return false;
    if (Time::now() - std::max(own.lastSearch, theirs.wentBack.value_or(own.lastSearch)) > PATIENCE) return false;
    return std::ranges::none_of(p_companion.rooms, [&](const Room* p_room) {
        const bool isOtherMode = p_room->settings.groupId == p_lobby.settings.groupId && p_room->mode != p_lobby.mode;
        return p_room->isLobby() || isOtherMode;  // PLAY AGAIN leads from a match into its own mode
    });
}

// Returns the players for whom a player keeps places in a lobby.
static Players FindExpected(const Player& p_player, const Room& p_lobby) {
    Players players = p_player.matchmaking.invited;
    std::erase_if(players, [&](const Player* p_invitee) { return !HasInvited(p_player, *p_invitee); });
    for (const Player* other : p_player.matchmaking.companions)
        if (other != &p_player && MayFollow(*other, p_player, p_lobby)) players.insert(other);
    return players;
}

// ---- Blocks

// Players who come together or are there already, and the buddies whom they still expect in that lobby.
struct Party {
    Party(const Players& p_players, const Room& p_lobby) : players(p_players), all(p_players) {
        for (const Player* player : players)
            for (const Player* other : FindExpected(*player, p_lobby))
                if (player->HasBuddy(*other)) all.insert(other);
    }
    Players players, all;
};

// Whether somebody of a party has blocked one of the others, and has no buddy there.
static bool HasBlocked(const Party& p_party, const Party& p_others) {
    return std::ranges::any_of(p_party.all, [&](const Player* p_player) {
        const auto isBlocked = [&](const Player* p_other) { return p_player->blocked.contains(p_other->name); };
        const auto isBuddy = [&](const Player* p_other) { return p_player->HasBuddy(*p_other); };
        return std::ranges::any_of(p_others.all, isBlocked) && std::ranges::none_of(p_others.players, isBuddy);
    });
}

// Whether a block keeps players out of a lobby. In restaurants it does not: they stay open for hours, and only one may have a waiter.
static bool AreKeptOut(Players p_players, const Party& p_present, const Room& p_lobby) {
    if (!p_lobby.isLobby() || IsRestaurant(p_lobby)) return false;
    std::erase_if(p_players, [&](const Player* p_player) {
        return std::ranges::any_of(p_present.players, [&](const Player* p_other) { return IsInvitedBy(*p_player, *p_other); });
    });
    const Party party(p_players, p_lobby);
    return HasBlocked(party, p_present) || HasBlocked(p_present, party);
}

// ---- Places

// Returns those for whom all players in a lobby keep places together. Nobody waits for a player whom a block keeps out.
static Players FindAwaited(const Room& p_lobby) {
    Players players;
    if (!p_lobby.isLobby()) return players;
    for (const Room::Place& place : p_lobby.places) players.merge(FindExpected(*place.player, p_lobby));
    const Party present(p_lobby.players(), p_lobby);  // once, since every lobby is asked each second
    std::erase_if(players, [&](const Player* p_player) { return p_lobby.Has(*p_player) || AreKeptOut({p_player}, present, p_lobby); });
    return players;
}

void ShowAwaited(Room& p_lobby) {
    constexpr int LONGEST_NAME = 50;
    const Players awaited = FindAwaited(p_lobby);
    std::vector<const Player*> sorted(awaited.begin(), awaited.end());
    std::ranges::sort(sorted, {}, &Player::id);
    Table names;
    for (const Player* player : sorted) {
        const Value& name = player->variables.Find(Key::NAME);
        names[player->name] = StartOf(name.Is<std::string>() ? name.As<std::string>() : player->name, LONGEST_NAME);
    }
    const Value shown = sorted.empty() ? Value() : names;
    if (ToJson(shown) != ToJson(p_lobby.settings.variables.Find(Key::AWAITED))) p_lobby.ChangeAndBroadcast({{Key::AWAITED, shown}});
}

// Whether a room has places for all players together, of whom some may be there already. Whoever is awaited finds theirs, and anybody else needs a
// free one beside those.
static bool HasPlacesFor(Players p_players, const Room& p_room) {
    for (const Room::Place& place : p_room.places) p_players.erase(place.player);
    const Players kept = FindAwaited(p_room);
    if (!std::ranges::includes(kept, p_players)) p_players.insert(kept.begin(), kept.end());
    return p_room.userCount() + std::ssize(p_players) <= p_room.settings.maxUsers;
}

bool MayJoin(const Player& p_player, const Room& p_room, bool p_asSpectator) {
    const bool hasPlace = p_asSpectator ? p_room.HasFreePlace(true) : HasPlacesFor({&p_player}, p_room) && !p_room.isMatchUnderWay();
    return hasPlace && !AreKeptOut({&p_player}, Party(p_room.players(), p_room), p_room);
}

// ---- Lobbies

// Whether a player meets somebody there to whom they have that relation.
static bool Meets(const Player& p_player, const Room& p_lobby, const auto& p_relation) {
    return std::ranges::any_of(p_lobby.places, [&](const Room::Place& p_place) { return std::invoke(p_relation, p_player, *p_place.player); });
}

// Whether a player may join a lobby, together with all who move there with them.
static bool IsOpenTo(const Player& p_player, const Players& p_all, const Room& p_lobby) {
    const Players expected = FindExpected(p_player, p_lobby);
    if (!expected.empty() && !Meets(p_player, p_lobby, AreCompanions) && !Meets(p_player, p_lobby, HasInvitationWith)) return false;
    Players party = p_all;  // buddies who may play again need places, too
    for (const Player* other : expected)
        if (AreCompanions(p_player, *other) && p_player.HasBuddy(*other)) party.insert(other);
    return HasPlacesFor(party, p_lobby) && !AreKeptOut(p_all, Party(p_lobby.players(), p_lobby), p_lobby);
}

// Returns what makes a lobby a good one, whoever is there. Restaurants await no match, so all are alike, and the oldest comes first.
static std::tuple<Time::time_point, bool, int> RankAmongStrangers(const Player& p_player, const Room& p_lobby) {
    if (IsRestaurant(p_lobby)) return {};
    const auto left = p_lobby.left.find(p_player.name);
    const int missing = CountMissing(p_lobby);
    return {left == p_lobby.left.end() ? Time::time_point() : left->second, missing == 1, -std::max(missing, 0)};
}

// Returns what makes a lobby a good one for a player, the most important first.
static auto Rank(const Player& p_player, const Room& p_lobby) {
    return std::tuple(Meets(p_player, p_lobby, AreCompanions), Meets(p_player, p_lobby, HasInvitationWith),
                      Meets(p_player, p_lobby, &Player::HasBuddy), RankAmongStrangers(p_player, p_lobby));
}

std::vector<Room*> ChooseRooms(const Player& p_player, const Players& p_all, std::vector<Room*> p_rooms) {
    std::erase_if(p_rooms, [&](const Room* p_room) { return !IsOpenTo(p_player, p_all, *p_room); });
    std::ranges::stable_sort(p_rooms, std::greater(), [&](const Room* p_room) { return Rank(p_player, *p_room); });
    return p_rooms;
}

// Returns the open lobbies of the same game and mode, without the caller's.
static std::vector<Room*> FindLobbies(const Call& p_call, const Room& p_wanted) {
    std::vector<Room*> lobbies;
    const RoomSettings& game = p_wanted.settings;
    if (!game.isGame || !game.password.empty() || !game.variables.Has(Key::VERSION)) return lobbies;
    MatchExpression alike(MatchExpression::IS_PRIVATE, "=", false);
    for (const char* name : {Key::VERSION, Key::ROOM_GAME_MODE, Key::ROOM_READY, Key::ROOM_CLOSED})
        if (const Value wanted = p_wanted.Property(name); !wanted.isAbsent()) alike.And(name, "=", wanted);
    for (const auto& [id, room] : p_call.zone.allRooms())
        if (room->settings.groupId == game.groupId && !room->Has(p_call.player) && room->isLobby() && room->Matches(alike))
            lobbies.push_back(room.get());
    return lobbies;
}

// Finds a lobby for a player who wants to create a game. If two players search for one at the same moment, neither finds any, and both would wait in
// rooms of their own forever.
Room* FindLobby(const Call& p_call, const RoomSettings& p_wanted) {
    const std::vector<Room*> lobbies = ChooseRooms(p_call.player, {&p_call.player}, FindLobbies(p_call, Room(0, p_wanted)));
    return lobbies.empty() ? nullptr : lobbies.front();
}

// Moves a lobby that has too few players for a match into another one. The host asks for this. All of them move at once, into a fuller lobby or an
// older one, so that two do not change places.
void JoinOthers(Call& p_call) {
    constexpr auto PATIENCE = std::chrono::seconds(20);
    Room& lobby = p_call.InRoom();
    const Players players = lobby.players();
    const auto mayReturn = [&](const auto& p_left) {  // they may be looking at another mode
        const Player* player = p_call.zone.FindPlayer(p_left.first);
        return player && player->rooms.empty() && Time::now() - p_left.second < PATIENCE;
    };
    const bool isWaiting = lobby.isLobby() && std::ranges::none_of(players, &Player::isPlaying);  // some games have no lobby
    if (!lobby.IsHost(p_call.player) || !isWaiting || !FindAwaited(lobby).empty() || std::ranges::any_of(lobby.left, mayReturn)) return;
    const auto rank = [](const Room& p_room) { return std::pair(-p_room.userCount(), p_room.id); };
    const auto isBetter = [&](const Room* p_other) { return rank(*p_other) < rank(lobby); };
    if (Room* other = FindWhere(ChooseRooms(p_call.player, players, FindLobbies(p_call, lobby)), isBetter)) p_call.zone.MoveAll(lobby, *other);
}

// The player goes home, or begins something else. Buddies whom they have invited during another game are no longer led to them.
void LeaveCompanions(Call& p_call) {
    p_call.player.matchmaking.companions.clear();
    for (const auto& [id, player] : p_call.zone.allPlayers())
        if (player->matchmaking.lastInviter == p_call.player.id) player->matchmaking.lastInviter = 0;
}

}  // namespace server
