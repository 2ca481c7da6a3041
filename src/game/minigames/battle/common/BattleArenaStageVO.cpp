/*
 * Tells whether a mode offers a stage, by looking for that same mode object in its list.
 */
#include "game/minigames/battle/common/BattleArenaStageVO.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleArenaStageVO)

bool BattleArenaStageVO::IsPlayableIn(const Shared<MinigameModeVO>& p_mode) const { return std::ranges::count(playableMode, p_mode) > 0; }

}  // namespace game::battle
