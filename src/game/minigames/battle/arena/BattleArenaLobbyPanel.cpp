/*
 * Registers the arena's lobby components, whose behaviour is in their header and base classes.
 */
#include "game/minigames/battle/arena/BattleArenaLobbyPanel.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleArenaStageUI)
REGISTER(BattleArenaStageSelectPanel)
REGISTER(BattleArenaLobbyPanel)

}  // namespace game::battle
