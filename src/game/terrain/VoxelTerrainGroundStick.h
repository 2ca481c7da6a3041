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
    Ref<RigidBody> rigitbody;  // that of its object, unless it is set
    std::vector<Ref<SceneObject>> stickPoints;
    float timeBetweenCheck = 1;  // in seconds

    void OnEnable() override { Init(); }
    void OnDisable() override { CancelCalls(); }
    void Init();
    void CallDispose(bool p_destroyObject);  // with its points; without the object only this component goes

protected:
    virtual void Release();

private:
    void Check();
};

// The ground stick of a tree, rock or plant, which has no body. Dug out, it leaves its chunk's records, topples and is removed later.
class VoxelTerrainPropStick : public VoxelTerrainGroundStick {
    EXPOSE(VoxelTerrainPropStick, VoxelTerrainGroundStick, vanishes)
public:
    bool vanishes = false;  // at once, instead of toppling: flowers

private:
    void Release() override;
    void FallOver();
};

}  // namespace game
