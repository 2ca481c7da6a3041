#pragma once

#include <string>

#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/world/shooter/ShooterInput.h"
#include "game/world/shooter/ShooterPlayerController.h"

// The components of a stand-alone laser-tag avatar, for a scene that is no realm. Whoever owns the scene sets it up, binds its
// callbacks, keeps its score and calls OnDeath.

namespace game {

class WorldShooterCharacterInput : public ShooterInput {
    EXPOSE(WorldShooterCharacterInput, ShooterInput)
};

class WorldShooterCharacterController : public CharacterBaseController {
    EXPOSE(WorldShooterCharacterController, CharacterBaseController)
};

// Only the player controller turns this body.
class WorldShooterCharacterLocomotion : public CharacterLocomotion {
    EXPOSE(WorldShooterCharacterLocomotion, CharacterLocomotion)
public:
    void Init() override;
};

// An orbit camera that can give way to a second, fixed one.
class WorldShooterCameraControl : public FreeLookCam {
    EXPOSE(WorldShooterCameraControl, FreeLookCam, podSceneCamera)
public:
    Ref<VirtualCamera> podSceneCamera;

    void SetOrbitRadius(float p_radius) override;
    void SetCameraTarget(const Ref<SceneObject>& p_follow, const Ref<SceneObject>& p_lookAt);
    void ShowPodCamera() { ShowCamera(true); }
    void ShowPlayerCamera() { ShowCamera(false); }

    void OnCreate() override;

private:
    void ShowCamera(bool p_isPod);
};

// The player: always armed, with health of its own. Direct hits pass through it, and only blasts hurt.
class WorldShooterPlayerController : public ShooterPlayerController {
    EXPOSE(WorldShooterPlayerController, ShooterPlayerController, deathDelay, maxHealth, currentHealth, isInvincible, playerInitialPosition)
public:
    float maxHealth = 100, currentHealth = 0;
    bool isDead = false, isDisabled = false, isInvincible = false;
    std::string playerName;
    Ref<Camera> mainCamera;  // of the local player
    Ref<SceneObject> playerInitialPosition;

    // Kept for the owner.
    float deathDelay = 0.5f, timeOfDeath = 0;  // seconds
    int currentScore = 0, currentDeathCount = 0, currentKillCount = 0;

    void SetUserData(const Shared<UserData>& p_user) override;
    void SetName(const std::string& p_name) override;
    void Reset();  // back in play with full health; its weapon must be given again
    void SetInitialPosition();
    void CallDestroy() override;

    void EnableControl() { SetControl(true); }
    void DisableControl() { SetControl(false); }
    void DisableCharacter();

    void SetWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_hitMask) {
        TakeWeapon(p_weapon, p_slot, p_hitMask);
    }
    void SetAimTarget(const Ref<SceneObject>& p_target) { aimTarget = p_target; }
    void SetAimConstraint() { AddAimConstraint(); }
    void SetRaycastLayer(LayerMask p_mask, float p_distance);

    void SetHealth(float p_amount, bool p_updateDisplay);
    void IncreaseHealth(float p_amount, bool p_updateDisplay);
    void DecreaseHealth(float p_amount, bool p_updateDisplay);
    void SetHealthUI(bool p_isHit);
    void OnDeath();

    void OnLateFrame() override;

protected:
    bool isOutOfPlay() const override { return isDead || isDisabled; }

private:
    void SetControl(bool p_isAllowed);
};

}  // namespace game
