#pragma once

#include "game/character/camera/GameBaseCam.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class BlockBuilderData;
class BuilderBaseProcess;
class BuilderGlobalProcess;
class WorldBlockGroup;
class WorldHandlerObject;
class WorldInputControl;
enum class PanelState;

// Owns the two builders of a realm, of which one at most is on: the global builder, which edits the realm itself, and the machine builder, whose room
// is made when it is first asked for. It also makes and destroys objects for them.
class WorldHandlerBuilder : public WorldHandlerBase {
    EXPOSE(WorldHandlerBuilder, WorldHandlerBase)
public:
    Ref<WorldInputControl> inputControl;
    Ref<WorldHandlerObject> handlerObject;
    Ref<SceneObject> container;  // "BuilderContainer", the parent of the realm's blocks and machines
    Ref<BuilderGlobalProcess> builderGlobalProcess;
    Ref<BuilderBaseProcess> builderMachineProcess;  // a BuilderMachineProcess; its Init finds the camera, and names the room

    BlockBuilderData& blockBuilderData() const;
    bool isAllowBuilderGlobal() const;
    bool isAllowBuilderMachine() const;
    bool isInBuilderGlobalMode() const;
    bool isInBuilderMachineMode() const;
    bool isInBuilderMode() const { return isInBuilderGlobalMode() || isInBuilderMachineMode(); }
    bool isHoldingObject() const;  // whether an object follows the finger
    int CountInUse(const std::string& p_item) const;

    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void CallDestroy() override;
    void SetFollowTarget(SceneObject& p_target);  // called with the main player once the blocks are loaded; creates their objects

    Ref<WorldObject> GenerateObject(const Shared<ItemVO>& p_item, const std::string& p_owner);
    // Copies the paint, but not the connections to neighbours.
    Ref<WorldObject> CloneObject(const Ref<WorldObject>& p_object, const std::string& p_owner);
    WorldBlockGroup& GenerateGroup(const std::string& p_owner);
    void DestroyObject(const Ref<WorldObject>& p_object);
    void DestroyGroup(const Ref<WorldBlockGroup>& p_group);

    void OnFrame() override;

private:
    void EventCheckTriggerBuilderGlobalMode(PanelState p_request);
    void EventCheckTriggerBuilderMachineMode(PanelState p_request);
    void EventTriggerBuilderGlobalMode(bool p_isOn);
    void EventTriggerBuilderMachineMode(bool p_isOn);
    void EventAllowBuilder();

    GameBaseCam::View viewBefore{};  // the player's, from before they began to build
};

}  // namespace game
