/*
 * Runs doors and the areas that open them. After Init, each change of isOpen goes through SetOpen,
 * which refuses it when the door is locked or already in that state. A tap changes the door
 * locally first and then writes the room variable; updates of that variable lead back to SetOpen.
 * The trigger lists the colliders in its area, opens the door on each entry and closes it when the
 * last one is gone.
 */
#include "game/world/objects/actions/WorldActionDoor.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/world/objects/WorldObject.h"

namespace game {

REGISTER(WorldActionDoor)
REGISTER(WorldActionDoorTrigger)

// ---- WorldActionDoor

void WorldActionDoor::Init(Ref<WorldObject> p_mainObject) {
    WorldObjectAction::Init(p_mainObject);
    // Assigned directly, since SetOpen returns early for an unchanged state and would then leave
    // the colliders as they were.
    isOpen = !isDefaultClose;
    isLockState = isDefaultLockState;
    if (isAutoActiveCollider) EnableColliders(!isOpen);
    if (isOpen) Animate(true, "");  // the animator starts with the closed door
}

// This is not done in Init, since a door that another player has built gets its network id, which names the room variable, only after that.
void WorldActionDoor::OnStart() {
    WorldObjectAction::OnStart();
    if (!isSelectToggleDoor) return;
    listeners.Add(SFSEventId::ROOM_VARIABLES_UPDATE, Call<&WorldActionDoor::EventRoomVariablesUpdate>(this));
    const Shared<ServerRoom> room = SFSManager::currentRoom();
    if (room && SetOpen(IsOpenIn(*room), false)) Animate(isOpen, "");  // silently, since it may have been opened long ago
}

void WorldActionDoor::EventOnSelect(int) {
    // The door is toggled before the variable's name is checked, so one without a network id still
    // works, but only locally.
    if (!isSelectToggleDoor || !ToggleOpenClose(true) || RoomVariable().empty()) return;
    // A door that starts closed sends true when opened, and an empty value when closed again,
    // since false differs from isDefaultClose. One that starts open sends false when closed.
    SFSManager::handlerRoom().UpdateRoomVariableServer(RoomVariable(), isOpen == isDefaultClose ? Value(isOpen) : Value());
}

std::string WorldActionDoor::RoomVariable() const { return mainObject && !mainObject->nId.empty() ? "door_" + mainObject->nId : ""; }

void WorldActionDoor::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    if (Contains(p_changed, RoomVariable())) SetOpen(IsOpenIn(*p_room), true);
}

bool WorldActionDoor::IsOpenIn(const ServerRoom& p_room) const {
    const Value& value = p_room.variables.Find(RoomVariable());
    // Without a bool in the variable, the door is in its initial state.
    return value.Is<bool>() ? value.As<bool>() : !isDefaultClose;
}

bool WorldActionDoor::SetOpen(bool p_open, bool p_anim) {
    if (isOpen == p_open || isLockState) return false;
    isOpen = p_open;
    if (isAutoActiveCollider) EnableColliders(!isOpen);
    if (p_anim) isOpen ? AnimOpen() : AnimClose();
    return true;
}

void WorldActionDoor::EnableColliders(bool p_enable) {
    for (Collider& collider : LiveList(colliders)) collider.enabled = p_enable;
}

void WorldActionDoor::Animate(bool p_open, const std::string& p_sound) {
    if (animator) animator->SetBool("Open", p_open);
    if (!p_sound.empty() && object().isActive()) Audio::Play(p_sound, &object());
}

// ---- WorldActionDoorTrigger

void WorldActionDoorTrigger::Init(Ref<WorldObject> p_mainObject) {
    WorldActionLayerTrigger::Init(p_mainObject);
    door = mainObject ? mainObject->GetAction<WorldActionDoor>() : object().Get<WorldActionDoor>();
    if (!door) SetEnable(false);
}

void WorldActionDoorTrigger::TriggerAction(const Payload& p_open) {
    // OnDisable calls this without a check of its own, even if Init has found no door.
    if (!door) return;
    if (p_open.As<bool>()) door->Open(true);
    else door->Close(true);
}

void WorldActionDoorTrigger::EventOnTriggerEnter(Collider& p_other) {
    if (!Accepts(p_other)) return;
    objectsInside.push_back(&p_other);
    TriggerAction();
}

void WorldActionDoorTrigger::EventOnTriggerExit(Collider& p_other) {
    // The count is zero for a collider that was never accepted, which must not close the door.
    // With two players inside, the first exit leaves one entry and the door open; the second
    // closes it.
    if (std::erase(objectsInside, Ref<Collider>(&p_other)) > 0 && objectsInside.empty()) TriggerAction(false);
}

// Somebody who leaves the realm inside the area is destroyed, which raises no exit.
void WorldActionDoorTrigger::OnFrame() {
    // The count matters here, too: with an empty list alone as the condition, a door opened by a
    // tap would be closed again in the next frame.
    if (std::erase(objectsInside, nullptr) > 0 && objectsInside.empty()) TriggerAction(false);
}

void WorldActionDoorTrigger::OnDisable() {
    objectsInside.clear();
    TriggerAction(false);
}

}  // namespace game
