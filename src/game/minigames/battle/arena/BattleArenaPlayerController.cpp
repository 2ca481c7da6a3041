/*
 * Decides whom arena players aim at, hit and spare, and which sounds their hits and grenades make.
 * IsOpponent is the common rule: automatic fire asks it through IsTarget, and direct shots through
 * IsSpared. Area hits are passed on without asking it, so blasts reach team mates too.
 */
#include "game/minigames/battle/arena/BattleArenaPlayerController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/combat/agents/robots/AIController.h"

namespace game::battle {

REGISTER(BattleArenaCharacterInput)
REGISTER(BattleArenaCharacterLocomotion)
REGISTER(BattleArenaCharacterController)
REGISTER(BattleArenaCameraControl)
REGISTER(BattleArenaWeaponInventory)
REGISTER(BattleArenaPlayerController)
REGISTER(BattleArenaGrenadeController)

bool BattleArenaCharacterInput::IsTarget(const PlayerBaseController& p_player) const {
    // Robots are tested first, since being alive is enough to make them a target; players must
    // also be opponents.
    if (const auto* robot = dynamic_cast<const AIController*>(&p_player)) return !robot->isDead;
    const auto* player = dynamic_cast<const BattleArenaPlayerController*>(&p_player);
    const auto owner = playerController.As<BattleArenaPlayerController>();
    return player && owner && !player->isDead && owner->IsOpponent(*player);
}

// In a free-for-all, everybody else is an opponent.
bool BattleArenaPlayerController::IsOpponent(const Fighter& p_player) const {
    // Nobody is their own opponent. In a free-for-all, two players with the same playerTeam still
    // fight; without a mode, the team alone decides.
    return &p_player != this && (p_player.playerTeam != playerTeam || (currentMode && currentMode->type == MODE_TYPE::FREE_FOR_ALL));
}

// Robots are not arena players, so the cast fails and they are never spared.
bool BattleArenaPlayerController::IsSpared(const Ref<PlayerBaseController>& p_target) const {
    const auto player = p_target.As<BattleArenaPlayerController>();
    return player && !IsOpponent(*player);
}

void BattleArenaPlayerController::ShowHit(PlayerBaseController& p_target) {
    if (dynamic_cast<BattleArenaPlayerController*>(&p_target)) Audio::Play("dari_lasertag_opponentexplode", &p_target.object());
    else BattlePlayerController::ShowHit(p_target);
}

void BattleArenaPlayerController::ReportAreaHit(const Ref<PlayerBaseController>& p_target, BulletController& p_bullet, float p_damage) {
    // Uses a callback separate from that of direct hits, so the listener can tell the two apart.
    OnActionAreaHitTarget(*this, p_target, p_bullet, p_damage);
}

void BattleArenaGrenadeController::ProcessAreaDamage() {
    // Without a radius there is no blast, hence neither damage nor sound.
    if (move.areaRadius <= 0) return;
    Audio::Play("dari_lasertag_projectileland", {.position = object().position()});
    BulletController::ProcessAreaDamage();
    Audio::Play("dari_lasertag_projectileexplode", {.position = object().position()});
}

}  // namespace game::battle
