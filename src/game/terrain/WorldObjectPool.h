#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/terrain/WorldPropInfo.h"

namespace game {

class WorldCoreObjectBase;

// An object pool for trees, rocks and other props. Entries that stay unused for long are destroyed.
class WorldObjectPool {
public:
    static constexpr int maxPoolingItems = 50;  // with more of them they go sooner

    explicit WorldObjectPool(SceneObject& p_container) : container(&p_container) {}

    void AddPoolingObject(WorldCoreObjectBase& p_object);
    Ref<WorldCoreObjectBase> GetPoolingObject(WorldPropType p_type, const std::string& p_name);  // the latest one, or none
    void CheckPoolingObjects();                                                                  // now and then

private:
    int Count() const;

    Ref<SceneObject> container;
    std::map<std::pair<WorldPropType, std::string>, std::vector<Ref<WorldCoreObjectBase>>> poolingObjects;  // the oldest first
    float timerCheckPoolingObjects = 0;
};

}  // namespace game
