#pragma once

#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/world/shooter/WorldShooterAvatar.h"

namespace game {

class MinigameShooterPlayPanel;

// Gives a player a weapon and judges their fight with the spiders, as a battle game would, but without a server. A defeated player watches through
// the fixed camera for a moment, and is then revived.
class ShootingRange : public Component {
    EXPOSE(ShootingRange, Component, player, camera, enemies, playPanel, hitLayers)
public:
    Ref<WorldShooterPlayerController> player;
    Ref<WorldShooterCameraControl> camera;
    Ref<AIEnemyHandler> enemies;
    Ref<MinigameShooterPlayPanel> playPanel;
    LayerMask hitLayers;  // what the player's aim ray and projectiles hit

    void OnStart() override;
    void OnFrame() override;

private:
    void Spawn();
    void TakeCurrentWeapon();
    void JudgeHit(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_target, BulletController&, float p_damage);
};

}  // namespace game
