/*
 * Takes a drone's power-up from the box through the draw to its use, and applies the hits of
 * others. RandomizePowerUp picks an index, OnFrame waits and then calls HoldPowerUp, and
 * TryUsePowerUp spends what is held. The steps are virtual, so DroneRacePowerUpController can wrap
 * them with effects, sounds and callbacks while the base class keeps the rules. Timed states end
 * through delayed calls, which are cancelled and set anew when the same state begins again.
 */
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/data/Find.h"
#include "engine/data/Names.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpActions.h"

namespace game::dronerace {

REGISTER(DroneRacePowerUpVO)
REGISTER(DroneRacePowerUpControllerBase)
REGISTER(DroneRacePowerUpController)

using Sounds = DroneRaceSoundConfig;

Ref<DroneRaceDroneLocomotion> DroneRacePowerUpControllerBase::locomotion() const { return object().Get<DroneRaceDroneLocomotion>(); }

void DroneRacePowerUpControllerBase::Init(bool p_isMain) {
    isMainPlayer = p_isMain;
    isRandomizing = false;
    // Goes through the virtual method, so that listeners also learn that nothing is held.
    HoldPowerUp(nullptr);
}

Shared<DroneRacePowerUpVO> DroneRacePowerUpControllerBase::GetPowerUpVO(PowerUp_Name p_name) const {
    return FindWhere(powerUps, [&](const auto& p_powerUp) { return p_powerUp->powerUp_Name == p_name; });
}

// ---- From the box to the power-up. Another box in the meantime makes a new draw, and extends the wait.

void DroneRacePowerUpControllerBase::RandomizePowerUp() {
    // Only the main player draws, so heldPowerUp stays empty on the copies of other racers.
    if (!isMainPlayer || heldPowerUp || powerUps.empty()) return;
    randomGet = static_cast<std::size_t>(Random::Int(0, static_cast<int>(powerUps.size())));
    // Goes below zero for a second box. With a duration of 1 second and a second box after 0.4, it
    // becomes -0.6, and the power-up comes 2 seconds after the first box.
    currentRandomTime = isRandomizing ? currentRandomTime - randomizationDuration : 0;
    isRandomizing = true;
}

void DroneRacePowerUpControllerBase::OnFrame() {
    if (!isRandomizing) return;
    currentRandomTime += Clock::delta();
    if (currentRandomTime < randomizationDuration) return;
    isRandomizing = false;
    // The index was drawn earlier, so powerUps must not become shorter during the wait.
    HoldPowerUp(powerUps.at(randomGet));
}

// ---- Use. Other clients only know which power-ups a racer uses, and not which they hold. So they at least limit how soon one can follow another.

void DroneRacePowerUpControllerBase::TryUsePowerUp(PowerUp_Name p_name) {
    // For the main player p_name is ignored and the held power-up counts. For others the name is
    // all there is to go by.
    const Shared<DroneRacePowerUpVO> powerUp = isMainPlayer ? heldPowerUp : GetPowerUpVO(p_name);
    // A refused use changes nothing, so the power-up is still held for a later try.
    if (!powerUp || isStunned || !Clock::isPast(nextUse)) return;
    nextUse = Clock::timeIn(randomizationDuration / 2);  // shorter than the draw, since latency may bring two uses closer together
    UsePowerUp(*powerUp);
    HoldPowerUp(nullptr);
}

void DroneRacePowerUpControllerBase::UsePowerUp(const DroneRacePowerUpVO& p_powerUp) {
    // Attacks are spawned for any racer, but another kind of power-up changes the locomotion of
    // the main player only.
    if (p_powerUp.powerUp_Type == PowerUp_Type::ATTACK) UseAttackPowerUp(p_powerUp);
    else if (isMainPlayer) locomotion()->PowerUpEffectOn(p_powerUp.PUEffectVal, p_powerUp.PUDuration);
}

void DroneRacePowerUpControllerBase::UseAttackPowerUp(const DroneRacePowerUpVO& p_powerUp) {
    const SceneObject& place = p_powerUp.SpawnPoint == PreferredSpawnPoint::REAR ? *powerUpSpawnPointRear : *powerUpSpawnPointFront;
    SceneObject& attack = Templates::Find(p_powerUp.PUPrefab)->Instantiate(place.position(), place.rotation());
    // The template of an attack must carry an action component. Activate tells it whose attack it
    // is, which the rocket needs to spare its source.
    attack.Get<DroneRacePowerUpActionBase>()->Activate(p_powerUp.powerUp_Name, *this);
}

void DroneRacePowerUpControllerBase::AttackPowerUpHit(PowerUp_Name p_name) {
    if (const Shared<DroneRacePowerUpVO> powerUp = GetPowerUpVO(p_name)) {
        locomotion()->PowerUpEffectOn(powerUp->PUEffectVal, powerUp->PUDuration);
        isStunned = true;
        const auto end = Call<&DroneRacePowerUpControllerBase::RemoveStun>(this);
        // A new hit restarts the stun. With 3 seconds, a second hit after 2 ends it 5 seconds
        // after the first, where the old call would have ended it at 3.
        CancelCall(end);
        CallLater(powerUp->PUDuration, end);
        DbLog::Log(Text(object().name, " Hit by: ", NameOf(p_name)));
    }
    // Outside the condition, so a hit whose name is not in the list still costs battery, though it
    // does not stun.
    locomotion()->RemoveBattery();
}

// ---- Visual effects and sounds

void DroneRacePowerUpController::OnUsePowerUp() {
    // Only announces the wish. The power-up stays held until TryUsePowerUp clears it.
    if (heldPowerUp && !isStunned) EventUsePowerUp(heldPowerUp->powerUp_Name);
}

void DroneRacePowerUpController::RandomizePowerUp() {
    // Comes before the checks of the base class, so the effect shows for other racers too, and
    // even if the drone already holds something.
    PlayItemCollectVFX();
    DroneRacePowerUpControllerBase::RandomizePowerUp();
    if (isMainPlayer) Audio::Play(Sounds::MG_DRACE_PICKUP_POWERUP);
}

void DroneRacePowerUpController::HoldPowerUp(const Shared<DroneRacePowerUpVO>& p_powerUp) {
    // Stored first, so that a listener that reads heldPowerUp finds the new value.
    DroneRacePowerUpControllerBase::HoldPowerUp(p_powerUp);
    OnUpdateHeldPowerUp(p_powerUp);
}

void DroneRacePowerUpController::UsePowerUp(const DroneRacePowerUpVO& p_powerUp) {
    // Indexed by PowerUp_Name, so the entries must keep the order of that enum.
    static constexpr EnumTable<PowerUp_Name, const char*> SOUNDS(
        {"", Sounds::MG_DRACE_POWERUP_USE_SPEEDBOOST, Sounds::MG_DRACE_POWERUP_USE_ROCKET, Sounds::MG_DRACE_POWERUP_USE_ELECNET});
    DroneRacePowerUpControllerBase::UsePowerUp(p_powerUp);
    PlayUsePowerUpVFX(p_powerUp.powerUp_Name, p_powerUp.PUDuration);
    if (isMainPlayer) Audio::Play(SOUNDS[p_powerUp.powerUp_Name]);
}

void DroneRacePowerUpController::PlayUsePowerUpVFX(PowerUp_Name p_name, float p_seconds) {
    if (p_name != PowerUp_Name::SPEED_BOOST) return;
    speedBoostUseVFX->SetActive(true);
    const auto end = Call<&DroneRacePowerUpController::StopSpeedBoostVFX>(this);
    // Otherwise the end of an earlier boost would switch off the effect of this one too soon.
    CancelCall(end);
    CallLater(p_seconds, end);
}

void DroneRacePowerUpController::AttackPowerUpHit(PowerUp_Name p_name) {
    DroneRacePowerUpControllerBase::AttackPowerUpHit(p_name);
    if (isMainPlayer) PlayHitByPowerUpSFX(p_name);
    else if (!Audio::IsPlaying(Sounds::MG_DRACE_CROWD_CHEER)) Audio::Play(Sounds::MG_DRACE_CROWD_CHEER);
    const Shared<DroneRacePowerUpVO> powerUp = GetPowerUpVO(p_name);
    if (!powerUp) return;
    // Anything but the net shows the rocket's burst, which is played once. The net's effect stays
    // on for PUDuration, as long as the stun.
    if (p_name != PowerUp_Name::ELECTRIC_NET) return rocketHitVFX_PS->Play();
    elecNetHitVFX->SetActive(true);
    const auto end = Call<&DroneRacePowerUpController::StopElecNetHitVFX>(this);
    CancelCall(end);
    CallLater(powerUp->PUDuration, end);
}

void DroneRacePowerUpController::PlayHitByPowerUpSFX(PowerUp_Name p_name) const {
    Audio::Play(p_name == PowerUp_Name::ELECTRIC_NET ? Sounds::MG_DRACE_HIT_BY_ELECNET : Sounds::MG_DRACE_HIT_BY_ROCKET,
                {.position = object().position()});
}

void DroneRacePowerUpController::CallDestroy() {
    OnUpdateHeldPowerUp = nullptr;
    EventUsePowerUp = nullptr;
    // Drops the delayed calls still waiting, such as the ends of the stun and of the effects.
    CancelCalls();
}

}  // namespace game::dronerace
