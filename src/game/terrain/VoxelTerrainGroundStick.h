#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace engine {
class RigidBody;
}

namespace game {

// Holds what stands on the ground, until none of its points is on solid ground any more. Then its body is left to physics. What grows there
// has none: it falls over and is gone after a while, or at once.
class VoxelTerrainGroundStick : public Component {
    EXPOSE(VoxelTerrainGroundStick, Component, rigitbody, stickPoints, timeBetweenCheck, isAutoDestroyObjectWhenNotOnGround)
public:
    Ref<RigidBody> rigitbody;  // that of its object, unless it is set
    std::vector<Ref<SceneObject>> stickPoints;
    float timeBetweenCheck = 1;                       // in seconds
    bool isAutoDestroyObjectWhenNotOnGround = false;  // instead of falling: flowers

    void OnEnable() override { Init(); }
    void OnDisable() override { CancelCalls(); }
    void Init();
    void CallDispose(bool p_destroyObject);  // with its points; without the object only this component goes

private:
    void Check();
    void Release();
    void FallOver();
};

}  // namespace game
