#pragma once

#include <vector>

#include "engine/audio/Audio.h"
#include "game/character/dive/DivePlayerController.h"
#include "game/minigames/courserace/skydive/SkyDiveObjects.h"

namespace game::skydive {

class SkyDiveCameraController;
class SkyDiveCharacterController;
class SkyDiveCharacterLocomotion;
class SkyDivePlatformSlot;

// A diver of the race, local or remote. All copies do the same and collide with the course. Only the local diver's copy decides on score, progress
// and the end of the race.
class SkyDivePlayerController : public DivePlayerController {
    EXPOSE(SkyDivePlayerController, DivePlayerController, ringBaseScore, gemBaseScore, powerUpSpawnPoint, windStreakVFX, windStreakDiveVFX, pickupVFX,
           netHitVFX, glideUpVFX, slowDownVFX, magnetizeVFX, landSuccessVFX, landFailVFX)
public:
    // Events of the local diver that are sent to the room, and come back as actions.
    Callback<void(PowerUp_Name)> EventActivatePowerUp;
    Callback<void(Hazard_ID)> EventActivateHazardEffect;
    // Events of the local diver that only this client needs.
    Callback<void(float)> EventUpdateTotalScore, EventUpdateProgress, EventPlayerGameOver;

    float ringBaseScore = 50, gemBaseScore = 100;
    Ref<SceneObject> powerUpSpawnPoint;  // where a net opens
    Ref<ParticleSystem> windStreakVFX, windStreakDiveVFX, pickupVFX, netHitVFX, glideUpVFX, slowDownVFX, magnetizeVFX, landSuccessVFX, landFailVFX;

    bool isGameOver = false;
    PowerUp_Name powerUpInEffect = PowerUp_Name::NONE;
    Hazard_ID hazardInEffect = Hazard_ID::NONE;
    LandingPad_ID landedScoreArea = LandingPad_ID::NONE;  // the last pad touched
    float powerUpTimer = 0;                               // seconds that are left of the present effect

    bool isUpdateProgress = false;
    float progress = 0;  // 0 at the platform's edge, 1 at the end of the course
    Ref<SceneObject> progressStartPos, progressEndPos;

    float totalScore = 0, landingScore = 0;
    int ringCount = 0, gemCount = 0;
    std::vector<Shared<SkyDivePowerUpVO>> powerUps;

    SkyDiveCharacterController& gear() const;
    SkyDiveCharacterLocomotion& motor() const;
    Ref<SkyDiveCameraController> camera() const;  // null unless this is the local diver

    void SetPlayerPlatform(SkyDivePlatformSlot& p_slot);
    void InitPlayer() override;
    void SetPowerUps(const std::vector<Shared<SkyDivePowerUpVO>>& p_powerUps);
    void StartGame();
    void StopGame();  // stops the diver where they are

    void Activate_PowerUp(PowerUp_Name p_name);
    void Activate_HazardEffect(Hazard_ID p_hazard);
    void GetGem();
    void GetRandomPowerUp();
    void StopWindStreakVFX() { ShowWind(false, false); }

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
    static const Effect& FindEffect(PowerUp_Name p_name);  // the power-up must not be NONE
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

    Ref<Sound> powerUpLoop;
    double nextTrap = 0;  // the game time from which the next net may open
    bool isNearTarget = false, isCloudVFXHidden = false;
};

}  // namespace game::skydive
