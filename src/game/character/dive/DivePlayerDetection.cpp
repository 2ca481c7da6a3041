/*
 * Lets objects of the level act on sky divers who touch them. isTriggerType chooses the role: a
 * trigger raises the alert or forces the parachute of the local diver, while solid terrain or
 * water lands the divers of other players.
 */
#include "game/character/dive/DivePlayerDetection.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/dive/DivePlayerController.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(DivePlayerDetection)

// Finds the active sky diver on an object. The controller is disabled while the player walks.
static Ref<DivePlayerController> FindDiver(const SceneObject& p_object) {
    const auto diver = p_object.Get<DivePlayerController>();
    return diver && diver->enabled ? diver : nullptr;
}

void DivePlayerDetection::OnTriggerBegin(Collider& p_other) {
    const auto diver = isTriggerType ? FindDiver(p_other.bodyObject()) : nullptr;
    // Under the open parachute an alert would set the state back from GLIDING to LANDING.
    if (!diver || !diver->isMe() || diver->playerState == Player_State::GLIDING) return;
    if (isForceParachute) diver->ForceParachute();
    else diver->OnParachuteAlert();
}

void DivePlayerDetection::OnCollisionBegin(const Collision& p_collision) {
    const bool isGround = object().layer == LayerHelper::LAYER_TERRAIN || object().layer == LayerHelper::LAYER_WATER;
    const auto diver = !isTriggerType && isGround ? FindDiver(p_collision.otherObject) : nullptr;
    // Terrain counts as a successful landing and water does not. The local diver's landing is not
    // decided here.
    if (diver && !diver->isMe()) diver->LandPlayer(object().layer == LayerHelper::LAYER_TERRAIN);
}

}  // namespace game
