#pragma once

#include "game/combat/weapons/WeaponInventory.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/world/shooter/WorldShooterAvatar.h"

// The avatar of the five battles on foot. Each game's own classes derive from these and state their differences.

namespace game::battle {

class BattleItemPickupController;

class BattleCharacterInput : public ShooterInput {
    EXPOSE(BattleCharacterInput, ShooterInput)
public:
    Callback<void(SceneObject&)> OnActionTapTarget;  // somebody to fire at was tapped or clicked

    void OnFrame() override;

private:
    Ref<SceneObject> FindTappedTarget() const;
};

class BattleCharacterLocomotion : public WorldShooterCharacterLocomotion {
    EXPOSE(BattleCharacterLocomotion, WorldShooterCharacterLocomotion)
};

class BattleCharacterController : public WorldShooterCharacterController {
    EXPOSE(BattleCharacterController, WorldShooterCharacterController)
};

class BattleCameraControl : public WorldShooterCameraControl {
    EXPOSE(BattleCameraControl, WorldShooterCameraControl)
public:
    void TurnTo(SceneObject& p_target);  // and stays on it for a moment, in which the weapon fires by itself

    void OnFrame() override;

private:
    Ref<SceneObject> target;
    float targetTime = 0;  // seconds that it has been turning
};

class BattleWeaponInventory : public WeaponInventory {
    EXPOSE(BattleWeaponInventory, WeaponInventory)
};

// A participant. The match sets it up, judges its hits, keeps its score and calls OnDeath; nobody comes back.
class BattlePlayerController : public WorldShooterPlayerController {
    EXPOSE(BattlePlayerController, WorldShooterPlayerController)
public:
    Callback<void(BattlePlayerController&, BattleItemPickupController&)> OnActionPickupItem;

    int playerLevel = 0;
    Shared<MinigameModeVO> currentMode;

    void SetLevel(int p_level) { playerLevel = p_level; }
    void OnPickItem(BattleItemPickupController& p_item);

    // Where the model's head is, for the camera of whoever watches this player.
    SceneObject& cameraLookAt();

protected:
    ShooterInput& AddInput() override { return AddCharacterInput<BattleCharacterInput>(); }

private:
    Ref<SceneObject> lookAtPoint;
};

}  // namespace game::battle
