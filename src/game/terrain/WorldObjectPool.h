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
    static constexpr int maxPoolingItems = 50;  // with more objects, unused ones are destroyed sooner

    explicit WorldObjectPool(SceneObject& p_container) : poolingContainer(&p_container) {}

    static std::string KeyOf(WorldPropType p_type, const std::string& p_objectName);

    void AddPoolingObject(const std::string& p_key, WorldCoreObjectBase& p_object);
    // Returns the latest object of that key, or null. With p_removeObjectFromPool false, it stays in the pool and inactive.
    Ref<WorldCoreObjectBase> GetPoolingObject(const std::string& p_key, bool p_removeObjectFromPool = true);
    void CheckPoolingObjects();  // called now and then; destroys unused objects
    int totalPoolingObjects() const;

private:
    Ref<SceneObject> poolingContainer;
    std::map<std::string, std::vector<Ref<WorldCoreObjectBase>>> poolingObjects;  // oldest first
    double timerCheckPoolingObjects = 0;
};

}  // namespace game
