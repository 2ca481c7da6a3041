#pragma once

#include <string>

#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/combat/Fighter.h"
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
class WorldShooterPlayerController : public ShooterPlayerController, public Fighter {
    EXPOSE(WorldShooterPlayerController, ShooterPlayerController, deathDelay, maxHealth, currentHealth, isInvincible, isDead, currentScore,
           currentKillCount, currentDeathCount, playerInitialPosition)
public:
    std::string playerName;
    Ref<Camera> mainCamera;  // of the local player
    Ref<SceneObject> playerInitialPosition;

    PlayerDataController& player() override { return *this; }
    void SetUserData(const Shared<UserData>& p_user) override;
    void SetName(const std::string& p_name) override;
    void Reset() override;  // the weapon has to be set again afterwards
    virtual void SetInitialPosition();
    void CallDestroy() override;

    void DisableCharacter();

    void SetWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_hitMask) {
        TakeWeapon(p_weapon, p_slot, p_hitMask);
    }
    void SetAimTarget(const Ref<SceneObject>& p_target) { aimTarget = p_target; }
    void SetAimConstraint() { AddAimConstraint(); }
    void SetRaycastLayer(LayerMask p_mask, float p_distance);

    void OnDeath() override;

    void OnLateFrame() override;

protected:
    bool isOutOfPlay() const override { return isDead || isDisabled; }
    virtual ShooterInput& AddInput() { return AddCharacterInput<WorldShooterCharacterInput>(); }
    void SetControl(bool p_isAllowed) override;

private:
    void EndGame() { isGameOver = true; }
};

}  // namespace game
