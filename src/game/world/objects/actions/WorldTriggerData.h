#pragma once

#include <string>

#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

class MinigameVO;
class WorldRoomVO;

// Where a door leads: to a sub room of this realm, or to another realm or interior.
struct WorldSwitchRoomData {
    EXPOSE(WorldSwitchRoomData, void, isSubRoom, subRoom, worldRoom)
public:
    bool isSubRoom = false;
    std::string subRoom;
    Shared<WorldRoomVO> worldRoom;
};

// The minigame that a trigger starts, by its record or by its id.
struct WorldTriggerGameData {
    EXPOSE(WorldTriggerGameData, void, gameVO, gameId)
public:
    Shared<MinigameVO> gameVO;
    std::string gameId;

    Shared<MinigameVO> GetGameVO() const;  // none for an unknown id
};

}  // namespace game
