#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Holds what stands on the ground, until none of its points is on solid ground any more. Then it falls over.
class VoxelTerrainGroundStick : public Component {
    EXPOSE(VoxelTerrainGroundStick, Component, stickPoints, timeBetweenCheck, isAutoDestroyObjectWhenNotOnGround)
public:
    std::vector<Ref<SceneObject>> stickPoints;
    float timeBetweenCheck = 1;                       // in seconds
    bool isAutoDestroyObjectWhenNotOnGround = false;  // instead of falling: flowers

    void OnEnable() override;
    void OnDisable() override;

private:
    void Check();
    void Release();
    void Fall();
};

}  // namespace game
