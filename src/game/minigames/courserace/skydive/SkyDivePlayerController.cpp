/*
 * Runs a diver from the platform through the fall to the landing. Contacts with the course go
 * through Touch, which shows the result on each copy but scores only for the local diver.
 * Power-ups and hazards do not start there: they leave as events, and Activate_PowerUp and
 * Activate_HazardEffect start them. Their effects share powerUpTimer, which OnFrame counts down.
 * Progress is measured in OnLateFrame once StartGame has switched it on and both end points are
 * set. OnLanded adds the landing score and then reports the total after a short wait.
 */
#include "game/minigames/courserace/skydive/SkyDivePlayerController.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/data/Find.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/courserace/skydive/SkyDiveCharacter.h"
#include "game/minigames/courserace/skydive/SkyDiveGameController.h"
#include "game/minigames/courserace/skydive/SkyDiveSoundConfig.h"

namespace game::skydive {

using Sounds = SkyDiveSoundConfig;

REGISTER(SkyDivePlayerController)

static void ShowEffect(const Ref<ParticleSystem>& p_effect, bool p_show) {
    if (p_effect) p_effect->object().SetActive(p_show);
}

// These two casts are to references, so they throw std::bad_cast if the diver has been built with
// another type of component.
SkyDiveCharacterController& SkyDivePlayerController::gear() const { return dynamic_cast<SkyDiveCharacterController&>(*characterController); }
SkyDiveCharacterLocomotion& SkyDivePlayerController::motor() const { return dynamic_cast<SkyDiveCharacterLocomotion&>(*playerLocomotion); }
Ref<SkyDiveCameraController> SkyDivePlayerController::camera() const { return playerCamera.As<SkyDiveCameraController>(); }
Ref<DiveCharacterInput> SkyDivePlayerController::AddInput() { return &object().Add<SkyDivePlayerInput>(); }

// ---- On the platform

void SkyDivePlayerController::SetPlayerPlatform(SkyDivePlatformSlot& p_slot) {
    object().SetPosition(p_slot.platform_StartPos->position());
    // Progress counts from the end of the platform and not from the place where the diver stands.
    progressStartPos = p_slot.platform_EndPos;
    motor().platform_StartPos = p_slot.platform_StartPos;
    motor().platform_EndPos = p_slot.platform_EndPos;
}

void SkyDivePlayerController::InitPlayer() {
    DivePlayerController::InitPlayer();
    if (isMe()) playerInput->Init();
    else playerLocomotion->player_rigidBody->usesGravity = false;  // other divers follow the received positions
}

void SkyDivePlayerController::SetPowerUps(const std::vector<Shared<SkyDivePowerUpVO>>& p_powerUps) {
    powerUps = p_powerUps;
    for (const auto& effect : {windStreakVFX, windStreakDiveVFX, netHitVFX, glideUpVFX, slowDownVFX, magnetizeVFX}) ShowEffect(effect, false);
}

void SkyDivePlayerController::StartGame() {
    OnMoveAction(Player_MoveAction::RUN);
    isUpdateProgress = true;
    EnableInput();
}

void SkyDivePlayerController::StopGame() {
    isUpdateProgress = false;
    playerInput->DisableInput();
    playerLocomotion->Switch_FakeGravity(false);
    playerLocomotion->Land();  // also in the air, if all others have given up
    // Comes last, so that physics no longer moves the diver once the fall has been ended.
    playerLocomotion->player_rigidBody->isKinematic = true;
    StopWindStreakVFX();
    EndPowerUp();
}

void SkyDivePlayerController::FollowSyncTransform(bool p_follow) {
    PlayerDataController::FollowSyncTransform(p_follow);
    // Following can be switched on more than once; a process that is already there is kept.
    if (p_follow && !syncTransform->process) syncTransform->AddSyncProcess<SkyDiveSyncProcess>();
}

// ---- In the air

void SkyDivePlayerController::ShowWind(bool p_isFalling, bool p_isDiving) {
    // The two effects are independent: in a dive both are shown, in a plain fall only the first.
    ShowEffect(windStreakVFX, p_isFalling);
    ShowEffect(windStreakDiveVFX, p_isDiving);
}

void SkyDivePlayerController::FreeFall() {
    constexpr float MIST_FADE = 0.1f;
    DivePlayerController::FreeFall();
    ShowWind(true, false);
    // The mist and the clouds belong to the local diver's view, so other copies stop here.
    if (!isMe() || !playerCamera) return;
    playerCamera->StartAutoFadeFilter(MIST_FADE, FilterFadeType::FADE_IN);
    playerCamera->ShowCloudBGVFX();
}

void SkyDivePlayerController::Dive(bool p_dives) {
    DivePlayerController::Dive(p_dives);
    ShowWind(true, p_dives);
    if (camera()) camera()->isFast = p_dives;
}

void SkyDivePlayerController::OnLateFrame() {
    constexpr float NEAR_TARGET = 0.6f, BELOW_CLOUDS = 0.75f;
    if (!isUpdateProgress || !progressStartPos || !progressEndPos) return;
    const float start = progressStartPos->position().y, end = progressEndPos->position().y;
    // From a start at 1000 to an end at 0, a height of 400 gives (400 - 1000) / (0 - 1000) = 0.6.
    // The sign works out because both differences are negative on the way down.
    progress = (object().position().y - start) / (end - start);
    // The flag is exchanged only once the threshold is reached, so the fade is set up a single
    // time although this runs every frame. The clouds below work in the same way.
    if (progress >= NEAR_TARGET && !std::exchange(isNearTarget, true)) playerCamera->SetUpManualFilterFadeOut(progress, 1);
    if (progress >= BELOW_CLOUDS && !std::exchange(isCloudVFXHidden, true)) playerCamera->HideCloudBGVFX(false);
    EventUpdateProgress(progress);
    // The last value sent can be above 1, as a fast fall passes the end between two frames.
    // Progress is switched off before the dive is stopped, so this happens once.
    if (progress < 1) return;
    isUpdateProgress = false;
    OnMoveAction(Player_MoveAction::STOP_DIVE);
}

void SkyDivePlayerController::OnParachuteAlert() {
    DivePlayerController::OnParachuteAlert();
    ShowWind(true, false);
    camera()->isFast = false;
}

void SkyDivePlayerController::ForceParachute() {
    Audio::Play(Sounds::SKY_LAND_ALERT);
    DivePlayerController::ForceParachute();
}

bool SkyDivePlayerController::StartParachute() {
    const bool isOpen = DivePlayerController::StartParachute();
    // If the base class refuses to open the parachute, the diver is still falling and the wind
    // stays.
    if (isOpen) StopWindStreakVFX();
    return isOpen;
}

// ---- Contacts with objects of the course

void SkyDivePlayerController::OnTriggerBegin(Collider& p_other) {
    if (p_other.object().layer != LayerHelper::LAYER_BULLET) return;
    // The collider may sit on a child of the object, so the component is looked for up the
    // hierarchy.
    if (const auto touched = p_other.object().GetInParents<SkyDiveInteractiveObjectBase>()) Touch(*touched);
}

void SkyDivePlayerController::Touch(SkyDiveInteractiveObjectBase& p_object) {
    const Ref<SkyDiveInteractiveObjectBase> touched = &p_object;
    switch (p_object.objectType) {
        case Object_Type::NONE: break;
        case Object_Type::SCORE_RING:
            p_object.PlayObjectVFX();
            // Each copy plays the ring's effect, but only the local diver hears the sound and gets
            // the points.
            if (!isMe()) break;
            Audio::Play(Sounds::SKY_PASS_RING);
            ++ringCount;
            AddScore(ringBaseScore);
            break;
        case Object_Type::PICKUP:
            if (const auto pickup = touched.As<SkyDiveObject_Pickup>()) {
                TakePickup(*pickup);
                // Each client hides the pickup when its own copy of the diver touches it, so no
                // message is needed for that.
                p_object.HideObject();
            }
            break;
        case Object_Type::OBSTACLE:
            if (isMe()) Audio::Play(Sounds::SKY_FREEFALL_PASSTUNNEL);
            break;
        case Object_Type::HAZARD:
            if (const auto hazard = touched.As<SkyDiveObject_Hazard>()) {
                p_object.HideObject();
                // All copies hide the hazard, but only the local one reports it, so the room gets
                // one event for one hit.
                if (isMe()) EventActivateHazardEffect(hazard->hazard_ID);
            }
            break;
        case Object_Type::LAND_PAD:
            // A pad only notes its points here; OnLanded adds them. Each new pad replaces the one
            // before, so touching pads of 50 and then 100 points leaves 100. After the landing,
            // later contacts change nothing.
            if (const auto pad = touched.As<SkyDiveObject_LandPad>(); pad && isMe() && playerState != Player_State::LANDED) {
                landingScore = pad->points;
                landedScoreArea = pad->landingPad_ID;
            }
            break;
    }
}

void SkyDivePlayerController::TakePickup(const SkyDiveObject_Pickup& p_pickup) {
    ShowEffect(pickupVFX, true);
    if (pickupVFX) pickupVFX->Play();
    if (!isMe()) return;
    // The effect does not start here, but when Activate_PowerUp is called. What gets past this
    // line counts as a gem.
    if (p_pickup.pickUp_ID == PickUp_ID::POWER_UP && p_pickup.powerUpVO) return EventActivatePowerUp(p_pickup.powerUpVO->powerUpName);
    Audio::Play(Sounds::SKY_GET_ITEM);
    GetGem();
}

void SkyDivePlayerController::GetGem() {
    ++gemCount;
    AddScore(gemBaseScore);
}

void SkyDivePlayerController::GetRandomPowerUp() {
    if (!powerUps.empty()) EventActivatePowerUp(Random::Of(powerUps)->powerUpName);
}

void SkyDivePlayerController::AddScore(float p_points) {
    totalScore += p_points;
    // Sends the new total and not the points gained: a ring of 50 and then a gem of 100 send 50
    // and 150.
    EventUpdateTotalScore(totalScore);
}

// ---- Power-ups and hazards, which share one timer

struct SkyDivePlayerController::Effect {
    // The particle system is a pointer to a member, because the table is shared by all divers
    // while each diver has effects of their own.
    const char *start, *loop;
    Ref<ParticleSystem> SkyDivePlayerController::*vfx;
};

const SkyDivePlayerController::Effect& SkyDivePlayerController::FindEffect(PowerUp_Name p_name) {
    // The rows follow the order of PowerUp_Name, so a new name needs its row at the same place.
    // The row for NONE holds a null member pointer, which must not be applied to a diver.
    static constexpr EnumTable<PowerUp_Name, Effect> EFFECTS({
        {},
        {Sounds::SKY_POWERUP_MAGNET_ACTIVATE, Sounds::SKY_POWERUP_MAGNET_USE_LOOP, &SkyDivePlayerController::magnetizeVFX},
        {Sounds::SKY_POWERUP_GLIDEUP_ACTIVATE, Sounds::SKY_POWERUP_GLIDEUP_USE_LOOP, &SkyDivePlayerController::glideUpVFX},
        {Sounds::SKY_POWERUP_SLOWDOWN_ACTIVATE, Sounds::SKY_POWERUP_SLOWDOWN_USE_LOOP, &SkyDivePlayerController::slowDownVFX},
        {Sounds::SKY_POWERUP_NET_ACTIVATE, "", &SkyDivePlayerController::netHitVFX},
    });
    return EFFECTS[p_name];
}

Shared<SkyDivePowerUpVO> SkyDivePlayerController::FindPowerUp(PowerUp_Name p_name) const {
    return FindWhere(powerUps, [&](const auto& p_powerUp) { return p_powerUp->powerUpName == p_name; });
}

void SkyDivePlayerController::Activate_PowerUp(PowerUp_Name p_name) {
    constexpr float TRAP_SECONDS = 2;  // the least time between two nets, so that no client can fill the air with them
    const Shared<SkyDivePowerUpVO> powerUp = FindPowerUp(p_name);
    if (!powerUp) return;
    // Tested before the sound, so that a refused net is silent. After a net at second 10, the next
    // one can open from about second 12.
    if (p_name == PowerUp_Name::NET && !Clock::isPast(nextTrap)) return;
    Audio::Play(FindEffect(p_name).start, &object());
    // A net does not act on the diver who uses it. It is left in the air, and acts on a diver
    // through Activate_HazardEffect.
    if (p_name != PowerUp_Name::NET) return ApplyEffect(*powerUp);
    nextTrap = Clock::timeIn(TRAP_SECONDS);
    if (const auto trap = Templates::Find(powerUp->prefab)) trap->Instantiate(powerUpSpawnPoint->position(), {});
}

void SkyDivePlayerController::Activate_HazardEffect(Hazard_ID p_hazard) {
    constexpr float LIGHTNING_SECONDS = 3;
    if (p_hazard == Hazard_ID::NET) {
        if (isMe()) Audio::Play(Sounds::SKY_POWERUP_NET_HIT);
        // A net hit borrows the duration and the steering factor of the NET power-up, so it has no
        // effect if that is not in powerUps.
        if (const auto net = FindPowerUp(PowerUp_Name::NET)) ApplyEffect(*net);
    } else if (p_hazard == Hazard_ID::LIGHTNING_CLOUD) {
        if (isMe()) Audio::Play(Sounds::SKY_HAZARD_LIGHTNING_HIT);
        hazardInEffect = p_hazard;
        // The timer is shared, so a power-up that is still running now ends together with the
        // lightning.
        powerUpTimer = LIGHTNING_SECONDS;
        playerLocomotion->Modify_Steering(0);
        ShowEffect(netHitVFX, true);
    }
}

void SkyDivePlayerController::ApplyEffect(const SkyDivePowerUpVO& p_powerUp) {
    // The old effects must end before the new one is set, because ending them resets steering and
    // fallFactor. The timer is replaced and not added to: with 2 seconds left, a new effect of 3
    // seconds lasts 3 and not 5.
    EndPowerUp();
    EndHazard();
    powerUpInEffect = p_powerUp.powerUpName;
    powerUpTimer = p_powerUp.effectDuration;
    // SLOWDOWN sets only fallFactor here; the other effects change the steering instead.
    if (powerUpInEffect == PowerUp_Name::SLOWDOWN) motor().fallFactor = p_powerUp.modValue;
    else playerLocomotion->Modify_Steering(p_powerUp.modValue);
    const Effect& effect = FindEffect(powerUpInEffect);
    ShowEffect(this->*effect.vfx, true);
    // The sound is kept so that EndPowerUp can stop it.
    powerUpLoop = Audio::Play(effect.loop, &object());
}

void SkyDivePlayerController::EndPowerUp() {
    if (powerUpInEffect == PowerUp_Name::NONE) return;
    // The name is cleared at once, so a second call returns early. That lets landing, stopping and
    // destruction call this without asking whether an effect is running.
    const Effect& effect = FindEffect(std::exchange(powerUpInEffect, PowerUp_Name::NONE));
    playerLocomotion->Remove_ModdedSteering();
    motor().fallFactor = 1;
    ShowEffect(this->*effect.vfx, false);
    if (powerUpLoop) powerUpLoop->Stop();
}

void SkyDivePlayerController::EndHazard() {
    // Only lightning is noted in hazardInEffect. A net hit runs as a power-up and is ended by
    // EndPowerUp.
    if (std::exchange(hazardInEffect, Hazard_ID::NONE) == Hazard_ID::NONE) return;
    playerLocomotion->Remove_ModdedSteering();
    ShowEffect(netHitVFX, false);
}

void SkyDivePlayerController::OnFrame() {
    DivePlayerController::OnFrame();
    // The first test leaves a timer that has run out alone, so the effects end once. With 0.01
    // seconds left and a frame of 0.016, the timer falls to -0.006 and they end; the next frame
    // returns at once.
    if (powerUpTimer <= 0 || (powerUpTimer -= Clock::delta()) > 0) return;
    EndPowerUp();
    EndHazard();
}

void SkyDivePlayerController::OnPhysicsStep() {
    if (powerUpInEffect == PowerUp_Name::MAGNETIZE) DrawGems();
}

void SkyDivePlayerController::DrawGems() {
    constexpr float REACH = 28, SPEED = 90;  // metres, and metres a second
    const Vector3 place = object().position();
    for (const Ref<Collider>& found : Physics::FindInSphere(place, REACH, LayerMask{LayerHelper::LAYER_BULLET}, Triggers::HIT)) {
        const auto pickup = found->object().GetInParents<SkyDiveObject_Pickup>();
        // Power-ups are on the same layer and must stay where they are.
        if (!pickup || pickup->pickUp_ID != PickUp_ID::GEM) continue;
        const Vector3 offset = place - pickup->object().position();
        // The step is capped at the distance left, so that a gem does not shoot past the diver.
        // With a delta of 0.02 seconds the step is at most 1.8 metres, and a gem 1 metre away
        // moves just 1.
        pickup->object().SetPosition(pickup->object().position() + offset.normalized() * std::min(offset.length(), SPEED * Clock::delta()));
    }
}

// ---- Landing

void SkyDivePlayerController::OnCollisionBegin(const Collision& p_collision) {
    // Contacts before the diver has a state, such as standing on the platform, must not count as a
    // landing or a bump.
    if (playerState == Player_State::NONE) return;
    if (p_collision.otherObject.layer == LayerHelper::LAYER_TERRAIN) LandPlayer(true);
    else if (p_collision.otherObject.layer == LayerHelper::LAYER_WATER) LandPlayer(false);
    else playerLocomotion->UpdateBumping(true);
}

void SkyDivePlayerController::OnCollisionEnd(const Collision&) { playerLocomotion->UpdateBumping(false); }

void SkyDivePlayerController::OnLanded(bool p_isSuccess) {
    StopWindStreakVFX();
    const Ref<ParticleSystem>& effect = p_isSuccess ? landSuccessVFX : landFailVFX;
    ShowEffect(effect, true);
    if (effect) effect->Play();
    EndPowerUp();
    EndHazard();
    playerLocomotion->player_rigidBody->velocity = {};
    if (!isMe()) {
        playerLocomotion->player_rigidBody->isKinematic = true;  // or a copy that has sunk into the ground would be stuck there
        return;
    }
    // The colour decides only which sound is played; the points come from the pad itself.
    const bool isInside = landedScoreArea == LandingPad_ID::GREEN || landedScoreArea == LandingPad_ID::YELLOW;
    if (!p_isSuccess) Audio::Play(Sounds::SKY_LAND_FAIL);
    else if (landedScoreArea != LandingPad_ID::NONE) Audio::Play(isInside ? Sounds::SKY_LAND_IN_PAD : Sounds::SKY_LAND_OUT_PAD);
    // Must come before _GameOver, which reports the total. Without a touched pad landingScore is
    // still 0.
    AddScore(landingScore);
    isUpdateProgress = false;
    StartRoutine(_GameOver());
}

Routine SkyDivePlayerController::_GameOver() {
    co_await Seconds(1.5f);
    // The total is read after the wait, so points that are added during it still count.
    EventPlayerGameOver(totalScore);
}

void SkyDivePlayerController::CallDestroy() {
    // Stops the loop sound and resets the diver before the base class takes it down.
    EndPowerUp();
    DivePlayerController::CallDestroy();
    EventActivatePowerUp = nullptr;
    EventActivateHazardEffect = nullptr;
    EventUpdateTotalScore = EventUpdateProgress = EventPlayerGameOver = nullptr;
}

}  // namespace game::skydive
