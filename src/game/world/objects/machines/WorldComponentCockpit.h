#pragma once

#include "engine/physics/Joint.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

// The seat of whoever drives the machine. A joint holds the driver, who weighs nothing there.
class WorldComponentCockpit : public WorldObjectComponent {
    EXPOSE(WorldComponentCockpit, WorldObjectComponent, sitPosition, joystickTransform, joystickStartPos, joystickEndPos)
public:
    Ref<SceneObject> sitPosition;
    Ref<SceneObject> joystickTransform, joystickStartPos, joystickEndPos;
    Ref<FixedJoint> characterLink;
    Ref<RigidBody> characterRigid;
    bool isCharacterInsideCockpit = false;

    void SetCharacterConnection(const Ref<RigidBody>& p_characterRigid);
    void RemoveCharacterConnection();

    void OnLateFrame() override;
};

}  // namespace game
