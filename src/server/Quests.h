#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/Rewards.h"

namespace server {

// What the server knows of a quest, from the game's own QuestVO records.
struct Quest {
    struct Task {
        std::string item;     // counted in the inventory, or else
        std::string counter;  // by its full key
        double require = 1;

        bool IsDone(const Profile& p_profile) const;
    };

    bool isDefault = false;
    int requirePlayerLevel = 0;
    std::vector<Task> requireTasks, tasks;
    std::vector<Reward> rewards;

    static const std::map<std::string, Quest>& All();  // by id, without the disabled ones

    bool IsUnlocked(const Profile& p_profile) const;
    bool IsDone(const Profile& p_profile) const;
};

// The id of the WorldRoomVO that a room shows, or nothing for the room of a game. All players' realms share one.
std::string RealmIdOf(const Zone& p_zone, const Room& p_room);

// Raises the counter "Event|<realm id>" at the player's first visit, for the quests that lead there.
void CountVisit(const Call& p_call, const Room& p_room);

}  // namespace server
