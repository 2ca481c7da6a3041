#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "playthrough/language/Words.h"

namespace server {
class Storage;
}

namespace playthrough {

// A player who is past the intro, as a script describes them: "in WorldCommunity at Fountain with 900 coins, level 5, 3 Food_Apple".
struct ReadyPlayer {
    ReadyPlayer(const std::string& p_name, const Words& p_description);

    void CreateAccount(server::Storage& p_storage) const;
    std::vector<Words> StepsToArrive() const;  // from a game that has just started

    std::string name;
    Words realm, place;
    std::optional<int> coins, level;
    std::vector<std::pair<std::string, int>> items;         // besides what every new player has
    std::vector<std::pair<std::string, std::string>> pets;  // their kinds and names
    std::vector<std::string> buddies;
    bool isModerator = false;
    bool hasDailyReward = false;  // waiting to be collected
    bool hasGuide = false;        // its dialogues and help videos are still to come
    bool hasQuests = false;       // still to do; otherwise all are completed
};

}  // namespace playthrough
