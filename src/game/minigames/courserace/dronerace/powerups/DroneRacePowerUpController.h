#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpVO.h"

namespace game::dronerace {

class DroneRaceDroneLocomotion;

// The power-up of a drone: from a box on the track, over a short draw, to its use. Each client applies what a racer uses to its own copy of them, and
// lets the attacks run there by themselves.
class DroneRacePowerUpControllerBase : public Component {
    EXPOSE(DroneRacePowerUpControllerBase, Component, randomizationDuration, powerUpSpawnPointFront, powerUpSpawnPointRear, attackPowerUpHitTarget)
public:
    float randomizationDuration = 1;  // seconds from the box to the power-up
    Ref<SceneObject> powerUpSpawnPointFront, powerUpSpawnPointRear;
    Ref<SceneObject> attackPowerUpHitTarget;  // at which rockets steer

    std::vector<Shared<DroneRacePowerUpVO>> powerUps;  // all there are in the race
    Shared<DroneRacePowerUpVO> heldPowerUp;            // one at most
    bool isMainPlayer = false;
    bool isStunned = false;  // it may use nothing
    float progressDistance = 0;

    virtual void Init(bool p_isMain);
    virtual void RandomizePowerUp();  // it has flown through a box
    void TryUsePowerUp(PowerUp_Name p_name);
    virtual void AttackPowerUpHit(PowerUp_Name p_name);
    void UpdateProgressDistance(float p_distance) { progressDistance = p_distance; }
    Shared<DroneRacePowerUpVO> GetPowerUpVO(PowerUp_Name p_name) const;

    void OnFrame() override;

protected:
    virtual void HoldPowerUp(const Shared<DroneRacePowerUpVO>& p_powerUp) { heldPowerUp = p_powerUp; }  // nullptr for none
    virtual void UsePowerUp(const DroneRacePowerUpVO& p_powerUp);
    Ref<DroneRaceDroneLocomotion> drone() const;

private:
    void UseAttackPowerUp(const DroneRacePowerUpVO& p_powerUp);
    void RemoveStun() { isStunned = false; }

    double nextUse = 0;  // in game time; nobody gets the next one sooner
    bool isRandomizing = false;
    float currentRandomTime = 0;  // seconds since the box
    std::size_t randomGet = 0;    // what has been drawn
};

// With what is seen and heard of it.
class DroneRacePowerUpController : public DroneRacePowerUpControllerBase {
    EXPOSE(DroneRacePowerUpController, DroneRacePowerUpControllerBase, itemCollectVFX, rocketHitVFX_PS, elecNetHitVFX, speedBoostUseVFX)
public:
    Callback<void(const Shared<DroneRacePowerUpVO>&)> OnUpdateHeldPowerUp;  // nullptr when there is none any more
    Callback<void(PowerUp_Name)> EventUsePowerUp;                           // the player wants to

    Ref<ParticleSystem> itemCollectVFX, rocketHitVFX_PS;
    Ref<SceneObject> elecNetHitVFX, speedBoostUseVFX;

    void OnUsePowerUp();
    void RandomizePowerUp() override;
    void AttackPowerUpHit(PowerUp_Name p_name) override;
    void PlayItemCollectVFX() { itemCollectVFX->Play(); }
    void PlayUsePowerUpVFX(PowerUp_Name p_name, float p_seconds);
    void CallDestroy();

protected:
    void HoldPowerUp(const Shared<DroneRacePowerUpVO>& p_powerUp) override;
    void UsePowerUp(const DroneRacePowerUpVO& p_powerUp) override;

private:
    void PlayHitByPowerUpSFX(PowerUp_Name p_name) const;
    void StopSpeedBoostVFX() { speedBoostUseVFX->SetActive(false); }
    void StopElecNetHitVFX() { elecNetHitVFX->SetActive(false); }
};

}  // namespace game::dronerace
