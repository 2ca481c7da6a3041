/*
 * Collects the colliders that enter a trigger area and moves them to a destination. Entering adds
 * to objectsInsideArea, leaving or disabling takes out, and TriggerAction, on entry or on a tap,
 * moves what is listed at that moment. Objects with a WorldActionSkillTeleport move themselves in
 * two steps, while others just have their position set. The arrival of the local player without
 * that action is also announced by an event.
 */
#include "game/world/objects/actions/WorldActionTeleporter.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/CharacterBaseController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(WorldActionTeleporter)
REGISTER(WorldActionSkillTeleport)

// A machine has no room where a player arrives, so it passes over the pad, and its driver with it.
static bool isInMachine(const SceneObject& p_object) {
    const Ref<CharacterBaseController> character = p_object.Get<CharacterBaseController>();
    return (character && character->vehicle) || p_object.GetInParents<WorldVehicleController>();
}

// Whether an object has only passed through the area, as on the way to another floor: a short way is swept.
static bool IsBeyond(const SceneObject& p_area, const Collider& p_other) {
    const Ref<Collider> area = p_area.Get<Collider>();
    return area && !area->bounds().Intersects(p_other.bounds());
}

void WorldActionTeleporter::EventOnTriggerEnter(Collider& p_other) {
    if (!Accepts(p_other) || isInMachine(p_other.object()) || IsBeyond(object(), p_other)) return;
    objectsInsideArea.push_back(&p_other);
    // An entry that the guard refuses stays listed, so the next trigger moves it.
    if (isEnterTriggerAction && entries.Accept()) TriggerAction();
}

// Does not filter as entry does: a collider that changed its layer or boarded a machine inside
// still has to leave the list, and one refused at entry is just not found.
void WorldActionTeleporter::EventOnTriggerExit(Collider& p_other) {
    const auto listed = std::ranges::find(objectsInsideArea, &p_other);
    if (listed != objectsInsideArea.end()) objectsInsideArea.erase(listed);
}

void WorldActionTeleporter::EventOnSelect(int) {
    if (isSelectTriggerAction) TriggerAction();
}

void WorldActionTeleporter::TriggerAction() {
    if (!soundTrigger.empty()) Audio::Play(soundTrigger);
    effect.TriggerEffect();
    for (Collider& collider : LiveList(objectsInsideArea)) {
        if (const auto skill = WorldHelper::GetObjectAction<WorldActionSkillTeleport>(&collider, true)) {
            skill->PrepareTeleport(*this);
            skill->Teleport(*this);
        } else {
            const Vector3 place = GetTeleportPosition();
            collider.object().SetPosition(place);
            const Ref<WorldPlayerController> player = collider.object().Get<WorldPlayerController>();
            if (!player || !player->isMe()) continue;
            // Without a target there is no direction to arrive in, so the event carries no view.
            const std::optional<Quaternion> view = target ? std::optional(target->rotation()) : std::nullopt;
            EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, place, view);
        }
    }
}

// The offset runs along the world axes, whichever way the target faces: from x = 10 with a range
// of -1 to 1, arrivals lie between 9 and 11.
Vector3 WorldActionTeleporter::GetTeleportPosition() const {
    Vector3 position = target ? target->position() : targetPosition;
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) position.*axis += Random::Float(targetAreaMin.*axis, targetAreaMax.*axis);
    return position;
}

void WorldActionSkillTeleport::PrepareTeleport(const WorldActionTeleporter& p_teleporter) {
    if (!p_teleporter.isLockInPlace) return;
    if (mainObject) mainObject->EnablePhysics(false);
    object().SetPosition(p_teleporter.GetInPlacePosition());
}

// Turns physics on even if PrepareTeleport left it alone, so both ways end in the same state.
void WorldActionSkillTeleport::Teleport(const WorldActionTeleporter& p_teleporter) {
    object().SetPosition(GetTeleportPosition(p_teleporter));
    if (mainObject) mainObject->EnablePhysics(true);
}

}  // namespace game
