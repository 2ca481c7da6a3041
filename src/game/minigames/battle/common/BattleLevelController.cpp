/*
 * Shows and hides a battle's level and its barrier, and passes enemy lookups on to the level's
 * handler. References are tested before use, so a level without a barrier or enemies takes the
 * same calls.
 */
#include "game/minigames/battle/common/BattleLevelController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/minigames/battle/common/BattleGameController.h"

namespace game::battle {

REGISTER(BattleLevelController)

void BattleLevelController::SetGameController(BattleGameController& p_controller) { gameController = &p_controller; }

void BattleLevelController::ShowLevel() {
    if (level) level->SetActive(true);
}

void BattleLevelController::HideLevel() {
    if (level) level->SetActive(false);
}

void BattleLevelController::ShowBarrier() {
    if (barrier) barrier->SetActive(true);
}

void BattleLevelController::HideBarrier() {
    // Returns before the sound as well, so a level without a barrier stays silent.
    if (!barrier) return;
    barrier->SetActive(false);
    Audio::Play("petsystem_egghunt_barrierdown");
}

Ref<AICombatant> BattleLevelController::GetEnemy(const std::string& p_id) const { return enemyHandler ? enemyHandler->GetEnemy(p_id) : nullptr; }

}  // namespace game::battle
