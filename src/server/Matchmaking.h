#pragma once

#include <optional>
#include <set>
#include <vector>

#include "engine/data/Time.h"
#include "engine/gameserver/ServerRecords.h"

namespace server {

using namespace engine;

struct Call;
class Player;
class Room;

using Players = std::set<const Player*>;

// Matchmaking: who plays with whom. Whoever looks for a game joins an open lobby of it, or waits for others in a new one. Friends belong together,
// whoever else waits. The rules:
// 1. A player expects the buddies whom they have invited, and for half a minute everybody of their last match, who may choose PLAY AGAIN. Once one of
//    two players has left a lobby by BACK, they expect each other only if they are buddies.
// 2. Whoever expects somebody joins no lobby of strangers, who might start too early: a player of their last match has to be there, or a buddy who
//    has invited them or whom they have invited.
// 3. A lobby keeps places for all whom its players expect, except for those whom the next rule keeps out.
// 4. Nobody meets a player whom they have blocked, unless a buddy of theirs is there, too, or a buddy there has invited them. Buddies who are still
//    expected there count as players whom they would meet. Restaurants keep nobody out.
// 5. Of the lobbies that remain, the best is one with a player of the last match, then with a buddy as in rule 2, then with any other buddy; then the
//    one that the player has left last, to look at another mode or because their game has crashed; then one that lacks only one player for a match,
//    then one that has enough, then one that lacks the fewest. Without a buddy, the oldest restaurant is the best.
//
// This is what the server remembers of each player for these rules. It forgets whoever goes offline.
struct Matchmaking {
    Players invited;                           // as their client reports it, so only buddies count
    int lastInviter = 0;                       // who invited them during a game, by id; until their next match, or the inviter goes home
    Players companions;                        // all who began the last match; empty once the player has gone home
    Time::time_point lastSearch{};             // for a lobby
    std::optional<Time::time_point> wentBack;  // out of a lobby since the last match; only buddies are awaited then

    void BeginMatch(const Players& p_players) { companions = p_players, wentBack.reset(), lastInviter = 0; }
    void Forget(const Player& p_player) { invited.erase(&p_player), companions.erase(&p_player); }
};

bool MayJoin(const Player& p_player, const Room& p_room, bool p_asSpectator);
std::vector<Room*> ChooseRooms(const Player& p_player, const Players& p_all, std::vector<Room*> p_rooms);  // the best one first
Room* FindLobby(const Call& p_call, const RoomSettings& p_wanted);
void ShowAwaited(Room& p_lobby);  // to the players in it

// ---- Commands
void JoinOthers(Call& p_call);
void LeaveCompanions(Call& p_call);

}  // namespace server
