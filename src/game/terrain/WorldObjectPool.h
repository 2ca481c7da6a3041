#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/terrain/WorldPropInfo.h"

namespace game {

class WorldCoreObjectBase;

// An object pool for trees, rocks and other props, by keys like "TREE_Fir". Entries that stay unused for long are destroyed.
class WorldObjectPool {
public:
    static constexpr int maxPoolingItems = 50;  // with more of them they go sooner

    explicit WorldObjectPool(SceneObject& p_container) : container(&p_container) {}

    static std::string KeyOf(WorldPropType p_type, const std::string& p_objectName);

    void AddPoolingObject(const std::string& p_key, WorldCoreObjectBase& p_object);
    // The latest one, or none. Unless it is removed from the pool, it stays there inactive.
    Ref<WorldCoreObjectBase> GetPoolingObject(const std::string& p_key, bool p_removeObjectFromPool = true);
    void CheckPoolingObjects();  // now and then
    int totalPoolingObjects() const;

private:
    Ref<SceneObject> container;
    std::map<std::string, std::vector<Ref<WorldCoreObjectBase>>> poolingObjects;  // the oldest first
    float timerCheckPoolingObjects = 0;
};

}  // namespace game
