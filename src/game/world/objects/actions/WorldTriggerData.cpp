/*
 * Finds the minigame of a trigger: a record that is set wins, and the id is looked up only without
 * one.
 */
#include "game/world/objects/actions/WorldTriggerData.h"

#include "engine/object/Register.h"
#include "game/data/WorldRoomVO.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameVO.h"

namespace game {

REGISTER(WorldSwitchRoomData)
REGISTER(WorldTriggerGameData)

Shared<MinigameVO> WorldTriggerGameData::GetGameVO() const { return gameVO ? gameVO : GameGateway::GetGame(gameId); }

}  // namespace game
