#pragma once

#include <map>

#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/spacehunter/SpaceHunterData.h"

namespace game::arcade::spacehunter {

// The ground tiles of an environment.
struct EnvironmentSelectionData {
    EXPOSE(EnvironmentSelectionData, void, environmentType, listGroundControlPrefab)
public:
    EnvironmentType environmentType = EnvironmentType::FOREST;
    std::vector<Ref<SceneObject>> listGroundControlPrefab;
};

// The endless ground: square tiles around the camera's view. A tile that has left the view is moved to the other side.
class GroundController : public Component {
    EXPOSE(GroundController, Component, environmentSelectionDatas, pools, target, view, tileSize)
public:
    static inline EnvironmentType environmentType = EnvironmentType::FOREST;  // the environment of the next run

    std::vector<EnvironmentSelectionData> environmentSelectionDatas;
    Ref<ObjectPools> pools;
    Ref<SceneObject> target;  // the center of the ground
    Vector2 view{60, 40};     // how far the ground is visible from the target, to the sides and ahead
    float tileSize = 24;

    void OnEnable() override { OnLateFrame(); }  // also places the tiles for the first frame
    void OnLateFrame() override;

private:
    using Cell = std::pair<int, int>;
    SceneObject& CreateGround(Cell p_cell);

    std::map<Cell, Ref<SceneObject>> tiles;
};

// Follows the ship from above.
class CameraRootController : public Component {
    EXPOSE(CameraRootController, Component, smoothTime, characterTrans)
public:
    float smoothTime = 0.3f;  // seconds
    Ref<SceneObject> characterTrans;

    void OnLateFrame() override;

private:
    Vector3 velocity;
};

}  // namespace game::arcade::spacehunter
