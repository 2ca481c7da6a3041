#pragma once

#include "engine/physics/Joint.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

// The driver's seat of a machine. A joint holds the driver, who adds no weight to it.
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
