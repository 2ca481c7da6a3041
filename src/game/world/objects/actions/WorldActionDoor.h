#pragma once

#include <string>
#include <vector>

#include "game/core/EventManager.h"
#include "game/world/objects/actions/WorldObjectAction.h"

namespace engine {
class Animator;
struct ServerRoom;
}  // namespace engine

namespace game {

// A door that opens and closes. When players have built it and it opens with a tap, its state is the same for everybody in the realm.
class WorldActionDoor : public WorldObjectAction {
    EXPOSE(WorldActionDoor, WorldObjectAction, isDefaultClose, isDefaultLockState, isSelectToggleDoor, isAutoActiveCollider, colliders, animator,
           soundOpen, soundClose)
public:
    bool isDefaultClose = true, isDefaultLockState = false;
    bool isSelectToggleDoor = false;
    bool isAutoActiveCollider = false;  // the colliders block only while it is closed
    std::vector<Ref<Collider>> colliders;
    Ref<Animator> animator;  // with the flag "Open"
    std::string soundOpen, soundClose;

    bool isOpen = false;
    bool isLockState = false;  // the door neither opens nor closes

    // Returns false when the door is locked, or is in that state already.
    bool Open(bool p_anim) { return SetOpen(true, p_anim); }
    bool Close(bool p_anim) { return SetOpen(false, p_anim); }
    bool ToggleOpenClose(bool p_anim) { return SetOpen(!isOpen, p_anim); }
    void LockState(bool p_lock) { isLockState = p_lock; }
    void EnableColliders(bool p_enable);
    void AnimOpen() { Animate(true, soundOpen); }
    void AnimClose() { Animate(false, soundClose); }

    void Init(Ref<WorldObject> p_mainObject) override;
    void OnStart() override;
    void EventOnSelect(int p_selectAgain) override;

private:
    bool SetOpen(bool p_open, bool p_anim);
    void Animate(bool p_open, const std::string& p_sound);
    std::string RoomVariable() const;  // name of the variable with the door's state, which is absent in the initial state
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed);
    bool IsOpenIn(const ServerRoom& p_room) const;

    EventListeners listeners;
};

// Holds the door of its world object open while anything stands in its area.
class WorldActionDoorTrigger : public WorldActionLayerTrigger {
    EXPOSE(WorldActionDoorTrigger, WorldActionLayerTrigger)
public:
    Ref<WorldActionDoor> door;
    std::vector<Ref<Collider>> objectsInside;

    void Init(Ref<WorldObject> p_mainObject) override;
    void TriggerAction() override { TriggerAction(true); }
    void TriggerAction(const Payload& p_open) override;
    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;
    void OnFrame() override;
    void OnDisable() override;
};

}  // namespace game
