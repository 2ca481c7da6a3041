#pragma once

#include "game/avatar/AvatarFigure.h"

namespace game {

class WorldActionLockPosition;

// Makes its object a player that needs no server, for test scenes: "use": "Player/Player", "PlayerFigure": {}.
class PlayerFigure : public AvatarFigure {
    EXPOSE(PlayerFigure, AvatarFigure, name, isMe, says, health, team, holds, isEating, seats, seat)
public:
    std::string name;
    bool isMe = false;  // the local player
    std::string says;
    int health = -1;
    int team = 0;       // 1 or 2: with the overhead display of battles
    std::string holds;  // the id of an item
    bool isEating = false;
    Ref<WorldActionLockPosition> seats;
    int seat = 0;  // the index of the seat in seats

    void OnCreate() override {}
    void OnStart() override;
};

}  // namespace game
