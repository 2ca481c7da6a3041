#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace engine {
class RigidBody;
}

namespace game {

// Keeps a body kinematic while one of its points is in solid ground, and releases it to physics when none is.
class VoxelTerrainGroundStick : public Component {
    EXPOSE(VoxelTerrainGroundStick, Component, rigitbody, stickPoints, timeBetweenCheck)
public:
    Ref<RigidBody> rigitbody;  // by default the body of this object
    std::vector<Ref<SceneObject>> stickPoints;
    float timeBetweenCheck = 1;  // seconds

    void OnEnable() override { Init(); }
    void OnFrame() override;
    void Init();
    void CallDispose(bool p_destroyObject);  // also destroys its points; false only destroys this component

protected:
    virtual void Check();
    virtual void Release();

private:
    double nextCheck = 0;  // in game time
};

// The ground stick of a tree, rock or plant, which has no body. What has grown by itself follows the ground as long as it would grow there. When it
// is dug out, it is removed from the records of its chunk, falls over and is destroyed later.
class VoxelTerrainPropStick : public VoxelTerrainGroundStick {
    EXPOSE(VoxelTerrainPropStick, VoxelTerrainGroundStick, vanishes)
public:
    bool vanishes = false;  // hidden under floors, and removed at once instead of falling over, such as flowers

private:
    void Check() override;
    void HideUnderFloors();
    void Release() override;
    void FallOver();
};

}  // namespace game
