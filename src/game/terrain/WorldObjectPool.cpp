#include "game/terrain/WorldObjectPool.h"

#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

void WorldObjectPool::AddPoolingObject(WorldCoreObjectBase& p_object) {
    auto& alike = poolingObjects[{p_object.propInfo->type, p_object.object().name}];
    p_object.SetPoolingMode(true);
    p_object.object().SetParent(container);
    alike.push_back(&p_object);
}

Ref<WorldCoreObjectBase> WorldObjectPool::GetPoolingObject(WorldPropType p_type, const std::string& p_name) {
    auto& alike = poolingObjects[{p_type, p_name}];
    while (!alike.empty()) {
        const Ref<WorldCoreObjectBase> latest = alike.back();
        alike.pop_back();
        if (!latest) continue;
        latest->SetPoolingMode(false);
        return latest;
    }
    return nullptr;
}

void WorldObjectPool::CheckPoolingObjects() {
    const float now = Clock::realTime(), longest = Count() > maxPoolingItems ? 10 : 60;
    if (now - timerCheckPoolingObjects <= longest) return;
    timerCheckPoolingObjects = now;
    for (auto& [kind, alike] : poolingObjects)
        std::erase_if(alike, [&](const Ref<WorldCoreObjectBase>& p_object) {
            if (p_object && now - p_object->timerPooling() <= longest) return false;
            if (p_object) p_object->CallDestroy();
            return true;
        });
}

int WorldObjectPool::Count() const {
    std::size_t count = 0;
    for (const auto& [kind, alike] : poolingObjects) count += alike.size();
    return static_cast<int>(count);
}

}  // namespace game
