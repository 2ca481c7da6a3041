/*
 * Adds water behaviour to a realm character. Init hooks it to the locomotion's events, which drive
 * splashes, the arrival effect and the looping water effects for characters that are showing.
 * Oxygen is separate: it is counted per frame in the shared player data, and only for the local
 * player. Entering or leaving water refills it, and running out sends the player to the default
 * room.
 */
#include "game/world/player/WorldCharacterController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/ModelVFXController.h"
#include "game/character/PlayerBaseController.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/core/SceneLoader.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"

namespace game {

REGISTER(WorldCharacterController)

void WorldCharacterController::Init() {
    // A second pass would add the three handlers again, and each event would then be handled
    // twice.
    if (isInit) return;
    CharacterBaseController::Init();
    if (!vfxController) vfxController = object().Get<ModelVFXController>();
    locomotion->EventUpdateAnimator.Add(Call<&WorldCharacterController::UpdateAnimator>(this));
    locomotion->EventOnWater.Add(Call<&WorldCharacterController::UpdateOnWater>(this));
    locomotion->EventTeleport.Add(Call<&WorldCharacterController::ShowArrival>(this));
}

void WorldCharacterController::MoveIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit) {
    CharacterBaseController::MoveIntoVehicle(p_vehicle, p_cockpit);
    // Needs no clearing on the way out, since cockpit() returns null once there is no vehicle.
    vehicleCockpit = p_cockpit;
}

bool WorldCharacterController::isLocalPlayer() const { return playerController && playerController->isMe(); }

// ---- Oxygen

void WorldCharacterController::OnFrame() {
    CharacterBaseController::OnFrame();
    if (locomotion && locomotion->isInWater && isLocalPlayer()) Breathe();
}

// A player who runs out of oxygen is sent to the town, except from the dive tank.
void WorldCharacterController::Breathe() {
    constexpr float HOLDS_BREATH_BELOW = -1, BREATHES_ABOVE = -0.5f;  // water depths
    PlayerData& player = *PlayerManager::playerData();
    const float breath = Clock::delta() * breathSpeed;
    // Depths are negative below the surface. Between -1 and -0.5 oxygen neither falls nor rises,
    // so bobbing there changes nothing. At the default 0.5 per second, 10 units last 20 seconds.
    if (locomotion->waterDeep < HOLDS_BREATH_BELOW) player.oxygen -= breath;
    else if (locomotion->waterDeep > BREATHES_ABOVE) player.oxygen = std::min(player.oxygen + breath, player.maxOxygen);

    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    if (player.oxygen >= 0 || !room || room->id == "InteriorDiveTank") return;
    // Refilled before the loading check, so the next frames don't ask for the same room switch
    // again while the scene loads.
    player.oxygen = player.maxOxygen;
    if (SceneLoader::isLoadingScene()) return;  // the player is on the way out already
    WorldController::instance->handlerRoom->SwitchWorldRoom(WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    StatusBanner::ShowNewsInNextScene("You ran out of air and woke up in town.");
}

void WorldCharacterController::UpdateOnWater(CharacterLocomotion& p_locomotion, bool p_inWater) {
    // The splash is for every character that is showing and dives in; what follows concerns only
    // the local player's oxygen.
    if (p_inWater && p_locomotion.isDive && isShowing()) SpawnImpactVFX();
    if (!isLocalPlayer()) return;
    PlayerManager::playerData()->oxygen = PlayerManager::playerData()->maxOxygen;
    EventManager::DispatchEvent(WorldEventId::SWIM_OXYGEN_LIMITED, p_inWater);
}

// ---- Effects

void WorldCharacterController::SpawnImpactVFX() {
    if (vfxController) vfxController->ShowVFX(Random::Chance(0.5f) ? "IN_WATER_SPLASH_WAVE" : "IN_WATER_SPLASH", true);
}

void WorldCharacterController::ShowArrival(CharacterLocomotion&) {
    if (!isShowing()) return;
    Templates::Find("VFX/Teleport")->Instantiate(object().position(), {});
    Audio::Play("sfx_3DWorld_teleport", &object());
}

// Updates the water effects. It runs once more after the character has left the water, to end them.
void WorldCharacterController::UpdateAnimator(CharacterLocomotion& p_locomotion) {
    // Stores the new state and returns the old one. A character that isn't showing counts as out
    // of the water, so its effects end as well.
    const bool wasInWater = std::exchange(isInWater, p_locomotion.isInWater && isShowing());
    if (!vfxController || (!isInWater && !wasInWater)) return;
    constexpr float SUNKEN = 2;  // metres from the surface to the feet; whoever jumps in sinks so deep without diving
    // With the surface at a height of 10, feet at 7.5 are under water and feet at 8.5 are not,
    // unless the locomotion itself says so.
    const bool isUnderWater = isInWater && (p_locomotion.isUnderWater || object().position().y < p_locomotion.waterSurfaceY - SUNKEN);
    const bool isAfloat = isInWater && !p_locomotion.isGrounded, isSwimming = isAfloat && p_locomotion.isSwimming();
    // All these flags require isInWater, so in the last run after leaving the water every call
    // below ends its effect.
    const bool isDeep = isInWater && p_locomotion.waterDeep <= surface;

    const auto show = [this](std::string_view p_id, bool p_show, VFXStop p_stop = VFXStop::STOP_EMITTING) {
        if (p_show) vfxController->ShowVFX(p_id, false);
        else vfxController->DestroyVFX(p_id, p_stop);
    };
    show("IN_WATER_VFX", isInWater);
    show("IN_WATER_FLOATING", isAfloat && !isUnderWater, VFXStop::CLEAR);
    show("IN_WATER_SWIMMING", isSwimming && !isDeep, isDeep ? VFXStop::CLEAR : VFXStop::STOP_EMITTING);
    // These bubbles mark a change of state, so they are touched only when a swimmer goes under or
    // comes up. While the character isn't swimming, wasUnderWater keeps its value from the last
    // swim.
    if (!isSwimming) show("IN_UNDERWATER_BUBBLES", false);
    else if (std::exchange(wasUnderWater, isUnderWater) != isUnderWater) show("IN_UNDERWATER_BUBBLES", isUnderWater);
    show("IN_UNDERWATER_BUBBLES_LOOP", isSwimming && isUnderWater);
    show("IN_UNDERWATER_BUBBLES_BREATH", isUnderWater);
}

}  // namespace game
