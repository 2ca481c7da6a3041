#include "game/minigames/arcade/common/ObjectPool.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ObjectPools)
REGISTER(PoolStart)

ObjectPool::ObjectPool(Ref<SceneObject> p_template, Ref<SceneObject> p_parent) : original(p_template), parent(p_parent) {}

void ObjectPool::Fill(int p_count) {
    std::erase(all, nullptr);
    while (std::ssize(all) < p_count) Add();
}

SceneObject& ObjectPool::GetFree() {
    std::erase(all, nullptr);  // removes copies that others have destroyed
    const auto free = std::ranges::find_if(all, [](const Ref<SceneObject>& p_copy) { return !p_copy->isActiveSelf(); });
    return free != all.end() ? **free : Add();
}

SceneObject& ObjectPool::Spawn(const Vector3& p_position, const Quaternion& p_rotation) {
    SceneObject& copy = GetFree();
    copy.SetPlace(p_position, p_rotation);
    copy.SetActive(true);
    return copy;
}

int ObjectPool::activeCount() const {
    return static_cast<int>(std::ranges::count_if(all, [](const Ref<SceneObject>& p_copy) { return p_copy && p_copy->isActiveSelf(); }));
}

SceneObject& ObjectPool::Add() {
    SceneObject& copy = original->Instantiate(parent ? *parent : SceneObject::Scene());
    copy.SetActive(false);
    all.push_back(&copy);
    return copy;
}

void ObjectPools::OnStart() {
    for (const PoolStart& start : filled) {
        ObjectPool& pool = Of(*start.source, start.TargetSpawnParent);
        pool.Fill(start.count);
        if (!start.ObjectPoolID.empty()) poolsByID[start.ObjectPoolID] = &pool;
    }
    isReady = true;
}

ObjectPool& ObjectPools::Of(SceneObject& p_template, Ref<SceneObject> p_parent) {
    for (auto& [original, pool] : pools)
        if (original == &p_template) return pool;
    return pools.emplace_back(&p_template, ObjectPool(&p_template, p_parent ? p_parent : &object())).second;
}

SceneObject& ObjectPools::Spawn(const std::string& p_poolID, const Vector3& p_position, const Quaternion& p_rotation) {
    const auto pool = poolsByID.find(p_poolID);
    if (pool == poolsByID.end()) throw DataError(Text("no pool is called ", p_poolID));
    return pool->second->Spawn(p_position, p_rotation);
}

void ObjectPools::Despawn(SceneObject& p_object) {
    if (std::ranges::any_of(pools, [&](const auto& p_pool) { return Contains(p_pool.second.copies(), Ref<SceneObject>(&p_object)); }))
        p_object.SetActive(false);
    else p_object.Destroy();
}

void ObjectPools::ClearAll() {
    poolsByID.clear();
    pools.clear();
}

void ObjectPools::PlayEffect(SceneObject& p_template, const Vector3& p_position, float p_seconds) {
    const Ref<SceneObject> effect = &Spawn(p_template, p_position);
    CallLater(p_seconds, {this, [effect] {
                              if (effect) effect->SetActive(false);
                          }});
}

}  // namespace game::arcade
