#pragma once

#include "game/minigames/battle/common/BattlePlayerController.h"

// The avatar of the battle arena, where players fight each other as well as robots.

namespace game::battle {

// Also fires by itself at robots and opponents.
class BattleArenaCharacterInput : public BattleCharacterInput {
    EXPOSE(BattleArenaCharacterInput, BattleCharacterInput)
protected:
    bool IsTarget(const PlayerBaseController& p_player) const override;
};

class BattleArenaCharacterLocomotion : public WorldShooterCharacterLocomotion {
    EXPOSE(BattleArenaCharacterLocomotion, WorldShooterCharacterLocomotion)
};

class BattleArenaCharacterController : public WorldShooterCharacterController {
    EXPOSE(BattleArenaCharacterController, WorldShooterCharacterController)
};

class BattleArenaCameraControl : public BattleCameraControl {
    EXPOSE(BattleArenaCameraControl, BattleCameraControl)
};

class BattleArenaWeaponInventory : public WeaponInventory {
    EXPOSE(BattleArenaWeaponInventory, WeaponInventory)
};

// A player of the arena. Their shots pass through team mates, but blasts hurt everybody nearby.
class BattleArenaPlayerController : public BattlePlayerController {
    EXPOSE(BattleArenaPlayerController, BattlePlayerController)
public:
    decltype(OnActionHitTarget) OnActionAreaHitTarget;

    bool IsOpponent(const Fighter& p_player) const;

protected:
    ShooterInput& AddInput() override { return AddCharacterInput<BattleArenaCharacterInput>(); }
    bool IsSpared(const Ref<PlayerBaseController>& p_target) const override;
    void ShowHit(PlayerBaseController& p_target) override;
    void ReportAreaHit(const Ref<PlayerBaseController>& p_target, BulletController& p_bullet, float p_damage) override;
};

// The grenade that the third weapon throws. It plays the sound of its blast.
class BattleArenaGrenadeController : public BulletController {
    EXPOSE(BattleArenaGrenadeController, BulletController)
protected:
    void ProcessAreaDamage() override;
};

}  // namespace game::battle
