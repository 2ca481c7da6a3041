#pragma once

#include <vector>

#include "game/character/dive/DivePlayerController.h"
#include "game/minigames/courserace/skydive/SkyDiveObjects.h"

namespace game::skydive {

class SkyDiveCameraController;
class SkyDiveCharacterController;
class SkyDiveCharacterLocomotion;
class SkyDivePlatformSlot;

// A diver of the race, here or elsewhere. All copies act alike and meet the course; score, progress and the end of the race are the local diver's.
class SkyDivePlayerController : public DivePlayerController {
    EXPOSE(SkyDivePlayerController, DivePlayerController, ringBaseScore, gemBaseScore, powerUpSpawnPoint, windStreakVFX, windStreakDiveVFX, pickupVFX,
           netHitVFX, glideUpVFX, slowDownVFX, magnetizeVFX, landSuccessVFX, landFailVFX)
public:
    // The local diver's; each comes back as an action of the room.
    Callback<void(PowerUp_Name)> EventActivatePowerUp;
    Callback<void(Hazard_ID)> EventActivateHazardEffect;
    // And what only this client has to know.
    Callback<void(float)> EventUpdateTotalScore, EventUpdateProgress, EventPlayerGameOver;

    float ringBaseScore = 50, gemBaseScore = 100;
    Ref<SceneObject> powerUpSpawnPoint;  // where a net opens
    Ref<ParticleSystem> windStreakVFX, windStreakDiveVFX, pickupVFX, netHitVFX, glideUpVFX, slowDownVFX, magnetizeVFX, landSuccessVFX, landFailVFX;

    bool isGameOver = false;
    PowerUp_Name powerUpInEffect = PowerUp_Name::NONE;
    Hazard_ID hazardInEffect = Hazard_ID::NONE;
    LandingPad_ID landedScoreArea = LandingPad_ID::NONE;  // the last pad touched
    float powerUpTimer = 0;                               // seconds left of what is in effect

    bool isUpdateProgress = false;
    float progress = 0;  // 0 at the platform's edge, 1 at the end of the course
    Ref<SceneObject> progressStartPos, progressEndPos;

    float totalScore = 0, landingScore = 0;
    int ringCount = 0, gemCount = 0;
    std::vector<Shared<SkyDivePowerUpVO>> powerUps;

    SkyDiveCharacterController& gear() const;
    SkyDiveCharacterLocomotion& motor() const;
    Ref<SkyDiveCameraController> camera() const;  // the local diver's

    void SetPlayerPlatform(SkyDivePlatformSlot& p_slot);
    void InitPlayer() override;
    void SetPowerUps(const std::vector<Shared<SkyDivePowerUpVO>>& p_powerUps);
    void StartGame();
    void StopGame();  // where they are

    void Activate_PowerUp(PowerUp_Name p_name);
    void Activate_HazardEffect(Hazard_ID p_hazard);
    void GetGem();
    void GetRandomPowerUp();

    void OnParachuteAlert() override;
    void ForceParachute() override;
    void CallDestroy() override;

    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void OnTriggerBegin(Collider& p_other) override;
    void OnCollisionBegin(const Collision& p_collision) override;
    void OnCollisionEnd(const Collision& p_collision) override;

protected:
    Ref<DiveCharacterInput> AddInput() override;
    void FreeFall() override;
    void Dive(bool p_dives) override;
    bool StartParachute() override;
    void OnLanded(bool p_isSuccess) override;
    void FollowSyncTransform(bool p_follow) override;

private:
    struct Effect;
    static const Effect& FindEffect(PowerUp_Name p_name);  // not of NONE
    Shared<SkyDivePowerUpVO> FindPowerUp(PowerUp_Name p_name) const;
    void ApplyEffect(const SkyDivePowerUpVO& p_powerUp);
    void EndPowerUp();
    void EndHazard();
    void DrawGems();

    void Touch(SkyDiveInteractiveObjectBase& p_object);
    void TakePickup(const SkyDiveObject_Pickup& p_pickup);
    void AddScore(float p_points);
    void ShowWind(bool p_isFalling, bool p_isDiving);
    Routine _GameOver();

    double nextTrap = 0;  // the game time before which no further net opens
    bool isNearTarget = false, isCloudVFXHidden = false;
};

}  // namespace game::skydive
