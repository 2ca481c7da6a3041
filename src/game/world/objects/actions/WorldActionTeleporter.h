#pragma once

#include <string>
#include <vector>

#include "game/world/objects/actions/WorldObjectAction.h"
#include "game/world/objects/actions/WorldObjectEffect.h"

namespace game {

// Moves the objects in its trigger area to its destination, when one of them enters or when the teleporter is tapped.
class WorldActionTeleporter : public WorldActionLayerTrigger {
    EXPOSE(WorldActionTeleporter, WorldActionLayerTrigger, target, targetPosition, targetAreaMin, targetAreaMax, isLockInPlace, localInPlacePosition,
           isEnterTriggerAction, isSelectTriggerAction, effect, soundTrigger)
public:
    Ref<SceneObject> target;
    Vector3 targetPosition;                // world position, used when there is no target
    Vector3 targetAreaMin, targetAreaMax;  // the range of a random offset from the destination
    bool isLockInPlace = false;            // objects with a WorldActionSkillTeleport are parked first, and arrive at rest
    Vector3 localInPlacePosition;
    bool isEnterTriggerAction = false, isSelectTriggerAction = false;
    WorldObjectEffect effect;
    std::string soundTrigger;

    std::vector<Ref<Collider>> objectsInsideArea;

    Vector3 GetInPlacePosition() const { return object().ToWorld(localInPlacePosition); }
    Vector3 GetTeleportPosition() const;  // includes a new random offset each time

    using WorldActionLayerTrigger::TriggerAction;
    void TriggerAction() override;
    void EventOnSelect(int p_selectAgain) override;
    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;
    void OnDisable() override { objectsInsideArea.clear(); }

private:
    EntryGuard entries;
};

// Lets a world object with a body go through teleporters as a whole, whichever of its colliders has entered.
class WorldActionSkillTeleport : public WorldObjectAction {
    EXPOSE(WorldActionSkillTeleport, WorldObjectAction)
public:
    virtual void PrepareTeleport(const WorldActionTeleporter& p_teleporter);
    virtual void Teleport(const WorldActionTeleporter& p_teleporter);
    virtual Vector3 GetTeleportPosition(const WorldActionTeleporter& p_teleporter) const { return p_teleporter.GetTeleportPosition(); }
};

}  // namespace game
