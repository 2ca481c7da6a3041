#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpVO.h"

namespace game::dronerace {

class DroneRaceDroneLocomotion;

// The power-up of a drone: it flies through a box, a power-up is drawn after a short time, and then it can be used. Each client applies the power-ups
// of a racer to its own copy of them, and simulates the attacks there.
class DroneRacePowerUpControllerBase : public Component {
    EXPOSE(DroneRacePowerUpControllerBase, Component, randomizationDuration, powerUpSpawnPointFront, powerUpSpawnPointRear, attackPowerUpHitTarget)
public:
    float randomizationDuration = 1;  // seconds from the box to the power-up
    Ref<SceneObject> powerUpSpawnPointFront, powerUpSpawnPointRear;
    Ref<SceneObject> attackPowerUpHitTarget;  // the target of rockets

    std::vector<Shared<DroneRacePowerUpVO>> powerUps;  // all power-ups of the race
    Shared<DroneRacePowerUpVO> heldPowerUp;            // the drone holds one at most
    bool isMainPlayer = false;
    bool isStunned = false;  // while it is stunned, the drone can use nothing
    float progressDistance = 0;

    virtual void Init(bool p_isMain);
    virtual void RandomizePowerUp();  // called when the drone has flown through a box
    void TryUsePowerUp(PowerUp_Name p_name);
    virtual void AttackPowerUpHit(PowerUp_Name p_name);
    virtual void PlayHitByPowerUpSFX(PowerUp_Name) const {}
    void UpdateProgressDistance(float p_distance) { progressDistance = p_distance; }
    Shared<DroneRacePowerUpVO> GetPowerUpVO(PowerUp_Name p_name) const;

    void OnFrame() override;

protected:
    virtual void HoldPowerUp(const Shared<DroneRacePowerUpVO>& p_powerUp) { heldPowerUp = p_powerUp; }  // nullptr for none
    virtual void UsePowerUp(const DroneRacePowerUpVO& p_powerUp);
    Ref<DroneRaceDroneLocomotion> locomotion() const;

private:
    void UseAttackPowerUp(const DroneRacePowerUpVO& p_powerUp);
    void RemoveStun() { isStunned = false; }

    double nextUse = 0;  // the game time from which the next power-up may be used
    bool isRandomizing = false;
    float currentRandomTime = 0;  // seconds since the box
    std::size_t randomGet = 0;    // the index of the drawn power-up
};

// Adds the visual effects and sounds.
class DroneRacePowerUpController : public DroneRacePowerUpControllerBase {
    EXPOSE(DroneRacePowerUpController, DroneRacePowerUpControllerBase, itemCollectVFX, rocketHitVFX_PS, elecNetHitVFX, speedBoostUseVFX)
public:
    Callback<void(const Shared<DroneRacePowerUpVO>&)> OnUpdateHeldPowerUp;  // nullptr when there is no power-up any more
    Callback<void(PowerUp_Name)> EventUsePowerUp;                           // called when the player wants to use one

    Ref<ParticleSystem> itemCollectVFX, rocketHitVFX_PS;
    Ref<SceneObject> elecNetHitVFX, speedBoostUseVFX;

    void OnUsePowerUp();
    void RandomizePowerUp() override;
    void AttackPowerUpHit(PowerUp_Name p_name) override;
    void PlayHitByPowerUpSFX(PowerUp_Name p_name) const override;
    void PlayItemCollectVFX() { itemCollectVFX->Play(); }
    void PlayUsePowerUpVFX(PowerUp_Name p_name, float p_seconds);
    void CallDestroy();

protected:
    void HoldPowerUp(const Shared<DroneRacePowerUpVO>& p_powerUp) override;
    void UsePowerUp(const DroneRacePowerUpVO& p_powerUp) override;

private:
    void StopSpeedBoostVFX() { speedBoostUseVFX->SetActive(false); }
    void StopElecNetHitVFX() { elecNetHitVFX->SetActive(false); }
};

}  // namespace game::dronerace
