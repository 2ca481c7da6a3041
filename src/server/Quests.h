#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/Rewards.h"

namespace server {

// The data of a quest that the server needs, from the game's QuestVO records.
struct Quest {
    struct Task {
        std::string item;     // the item to count in the inventory, or empty
        std::string counter;  // the full key of the counter, if there is no item
        double require = 1;

        bool IsDone(const Profile& p_profile) const;
    };

    bool isDefault = false;
    int requirePlayerLevel = 0;
    std::vector<Task> requireTasks, tasks;
    std::vector<Reward> rewards;

    static const std::map<std::string, Quest>& All();  // by id; without disabled quests

    bool IsUnlocked(const Profile& p_profile) const;
    bool IsDone(const Profile& p_profile) const;
};

// Returns the id of the WorldRoomVO that a room shows, or an empty text for the room of a game. All players' realms share one id.
std::string RealmIdOf(const Zone& p_zone, const Room& p_room);

// Increases the counter "Event|<realm id>" at the player's first visit, for quests that require it. Ignores an empty id.
void CountVisit(const Call& p_call, const std::string& p_realm);

}  // namespace server
