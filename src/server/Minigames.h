#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gameserver/ServerRecords.h"
#include "server/Rewards.h"

namespace server {

// The data of a minigame that the server needs, from the game's MinigameVO records.
struct Minigame {
    std::string id;
    bool isShiftPaid = false;  // its coins are paid with "game.rewardPlayTime"
    std::string roomGroup;     // the group of the rooms in which it is played
    bool hasRooms = false;     // players wait for each other in a lobby, which is not paid
    int places = 1;            // without a mode
    std::string realm;         // the id of the place where it is played, if playing also counts as a visit

    static const Minigame* Find(std::string_view p_id);

    std::vector<Reward> RewardsFor(double p_seconds) const;
};

// Whether players come and go there, and work in shifts. It has no lobby.
bool IsRestaurant(const Room& p_room);

// Returns for how many players a game room has places, by its group and mode; 0 for a room in which no game of ours is played.
int CountPlaces(const RoomSettings& p_room);

// Returns how many players a lobby still needs for a match in its mode, and at least for company; less than 0 if it has more.
int CountMissing(const Room& p_room);

// Ends the player's current minigame, if any, and pays for the time that it has lasted, or for the reported time if that is shorter. Some games never
// report their end, so this is also called when a player enters a realm.
void SettleMinigame(const Call& p_call, double p_reportedSeconds = std::numeric_limits<double>::infinity());

// Pays a player who works in a restaurant for that time, or for what they have not been paid yet if that is shorter. Returns the number of coins.
int PayShift(const Call& p_call, Room& p_room, const std::string& p_worker, double p_seconds);
void PayLastShift(const Call& p_call, const Player& p_worker, Room& p_room);  // called before the player leaves the room

void PayLeavingPlayer(const Call& p_call);  // called before the caller goes offline, with or without a word

}  // namespace server
