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

// A player who has completed the intro, as described in a script: "in WorldCommunity at Fountain with 900 coins, level 5, 3 Food_Apple".
struct ReadyPlayer {
    ReadyPlayer(const std::string& p_name, const Words& p_description);

    void CreateAccount(server::Storage& p_storage) const;
    std::vector<Words> StepsToArrive() const;  // for a game that has just been started

    std::string name;
    Words realm, place;
    std::optional<int> coins, level;
    std::vector<std::pair<std::string, int>> items;         // in addition to those of new players
    std::vector<std::pair<std::string, std::string>> pets;  // items and names
    std::vector<std::string> buddies;
    bool isModerator = false;
    bool hasDailyReward = false;  // the daily reward can be collected
    bool hasGuide = false;        // the guide's dialogues and help videos have not been seen
    bool hasQuests = false;       // false: all quests are completed
};

}  // namespace playthrough
