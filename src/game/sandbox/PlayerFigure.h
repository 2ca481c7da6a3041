#pragma once

#include "game/avatar/AvatarFigure.h"

namespace game {

class WorldActionLockPosition;

// Makes its object a player without any server, for scenes that are started by themselves: "use": "Player/Player", "PlayerFigure": {}.
class PlayerFigure : public AvatarFigure {
    EXPOSE(PlayerFigure, AvatarFigure, name, isMe, says, health, team, holds, isEating, seats, seat)
public:
    std::string name;
    bool isMe = false;  // the one who plays
    std::string says;
    int health = -1;
    int team = 0;       // 1 or 2 show the display of a battle
    std::string holds;  // the id of an item
    bool isEating = false;
    Ref<WorldActionLockPosition> seats;
    int seat = 0;  // of these

    void OnCreate() override {}
    void OnStart() override;
};

}  // namespace game
