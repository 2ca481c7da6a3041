#pragma once

#include "game/combat/weapons/WeaponInventory.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/world/shooter/WorldShooterAvatar.h"

// The avatar in the battles on foot: the arena and the egg hunts. Each game derives classes of its own from these.

namespace game::battle {

class BattleItemPickupController;

class BattleCharacterInput : public ShooterInput {
    EXPOSE(BattleCharacterInput, ShooterInput)
public:
    Callback<void(SceneObject&, const Vector3& p_point)> OnActionTapTarget;  // an enemy or opponent was tapped or clicked

    void OnFrame() override;

protected:
    bool isArmed() const override { return bool(weapon); }  // in the first game, the story hands out the blaster

private:
    Hit FindTappedTarget() const;
    bool IsCovered(const Hit& p_target, const Vector3& p_from) const;  // whether anything but players stands in between
};

class BattleCameraControl : public WorldShooterCameraControl {
    EXPOSE(BattleCameraControl, WorldShooterCameraControl)
public:
    // Turns to a point of the target and follows it for a moment, in which the weapon fires by itself.
    void TurnTo(SceneObject& p_target, const Vector3& p_point);

    void OnFrame() override;

private:
    Ref<SceneObject> target;
    Vector3 targetOffset;  // from the target's position to that point
    float targetTime = 0;  // seconds since it began to turn
};

// A player in a battle. The match sets them up, judges their hits, keeps their score and calls OnDeath. Players who are out do not come back.
class BattlePlayerController : public WorldShooterPlayerController {
    EXPOSE(BattlePlayerController, WorldShooterPlayerController)
public:
    Callback<void(BattlePlayerController&, BattleItemPickupController&)> OnActionPickupItem;

    int playerLevel = 0;
    Shared<MinigameModeVO> currentMode;

    void SetLevel(int p_level) { playerLevel = p_level; }
    void OnPickItem(BattleItemPickupController& p_item);

    // The place of the model's head, at which the camera of a spectator looks.
    SceneObject& cameraLookAt();

protected:
    ShooterInput& AddInput() override { return AddCharacterInput<BattleCharacterInput>(); }

private:
    Ref<SceneObject> lookAtPoint;
};

}  // namespace game::battle
