/*
 * Keeps inactive objects in one list per key. They are added and taken at the back, so those at
 * the front have waited longest. Entries can become null, and both taking and checking remove such
 * entries.
 */
#include "game/terrain/WorldObjectPool.h"

#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

std::string WorldObjectPool::KeyOf(WorldPropType p_type, const std::string& p_objectName) { return Text(NameOf(p_type), "_", p_objectName); }

void WorldObjectPool::AddPoolingObject(const std::string& p_key, WorldCoreObjectBase& p_object) {
    p_object.SetPoolingMode(true);
    p_object.object().SetParent(poolingContainer);
    poolingObjects[p_key].push_back(&p_object);
}

Ref<WorldCoreObjectBase> WorldObjectPool::GetPoolingObject(const std::string& p_key, bool p_removeObjectFromPool) {
    auto& alike = poolingObjects[p_key];
    while (!alike.empty() && !alike.back()) alike.pop_back();
    if (alike.empty()) return nullptr;
    const Ref<WorldCoreObjectBase> latest = alike.back();
    if (p_removeObjectFromPool) {
        alike.pop_back();
        // Clears the flag that keeps AddToPooling from adding the object again. It comes back
        // active but without a record, and its parent is still the container.
        latest->SetPoolingMode(false);
    }
    return latest;
}

void WorldObjectPool::CheckPoolingObjects() {
    const double now = Clock::realTime();
    // The limit serves both as the age and as the interval between checks. With 51 entries, a
    // check 12 seconds after the last one destroys an object pooled 11 seconds ago; with 50, it
    // would not run yet.
    const float longest = totalPoolingObjects() > maxPoolingItems ? 10 : 60;
    if (now - timerCheckPoolingObjects <= longest) return;
    timerCheckPoolingObjects = now;
    for (auto& [key, alike] : poolingObjects)
        std::erase_if(alike, [&](const Ref<WorldCoreObjectBase>& p_object) {
            if (p_object && now - p_object->timerPooling() <= longest) return false;
            if (p_object) p_object->CallDestroy();
            return true;
        });
}

int WorldObjectPool::totalPoolingObjects() const {
    std::size_t count = 0;
    for (const auto& [key, alike] : poolingObjects) count += alike.size();
    return static_cast<int>(count);
}

}  // namespace game
