/*
 * Reuses copies of templates, so that frequent objects need not be created and destroyed each
 * time. Whether a copy is free is read from its active state alone, and no second list has to
 * agree with it. ObjectPools finds a pool by its template and creates it on first use, while a
 * name is known only once OnStart has run.
 */
#include "game/minigames/arcade/common/ObjectPool.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ObjectPools)
REGISTER(ZWObjectPoolInitData)

ObjectPool::ObjectPool(Ref<SceneObject> p_template, Ref<SceneObject> p_parent) : gameObjectPrefab(p_template), spawnTarget(p_parent) {}

void ObjectPool::Preload(int p_count) {
    // Destroyed copies must not count: with three left of five, Preload(5) adds two.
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
    // The copy is placed while it is still inactive, so it never appears at the place of its last
    // use.
    copy.SetPlace(p_position, p_rotation);
    copy.SetActive(true);
    return copy;
}

// A const method cannot erase destroyed copies, so each reference is tested before it is used.
int ObjectPool::activeCount() const {
    return static_cast<int>(std::ranges::count_if(all, [](const Ref<SceneObject>& p_copy) { return p_copy && p_copy->isActiveSelf(); }));
}

SceneObject& ObjectPool::Add() {
    SceneObject& copy = gameObjectPrefab->Instantiate(spawnTarget ? *spawnTarget : SceneObject::Scene());
    copy.SetActive(false);
    all.push_back(&copy);
    return copy;
}

void ObjectPools::OnStart() {
    for (const ZWObjectPoolInitData& start : InitData) {
        ObjectPool& pool = Of(*start.SourcePrefab, start.TargetSpawnParent);
        pool.Preload(start.StartCount);
        if (!start.ObjectPoolID.empty()) objectPoolsByID[start.ObjectPoolID] = &pool;
    }
    isReady = true;
}

ObjectPool& ObjectPools::Of(SceneObject& p_template, Ref<SceneObject> p_parent) {
    for (auto& [original, pool] : objectPools)
        if (original == &p_template) return pool;
    // The parent counts only when the pool is created here; later calls get the existing pool,
    // whatever parent they pass.
    return objectPools.emplace_back(&p_template, ObjectPool(&p_template, p_parent ? p_parent : &object())).second;
}

SceneObject& ObjectPools::Spawn(const std::string& p_poolID, const Vector3& p_position, const Quaternion& p_rotation) {
    const auto pool = objectPoolsByID.find(p_poolID);
    if (pool == objectPoolsByID.end()) throw DataError(Text("no pool is called ", p_poolID));
    return pool->second->Spawn(p_position, p_rotation);
}

void ObjectPools::Despawn(SceneObject& p_object) {
    if (std::ranges::any_of(objectPools, [&](const auto& p_pool) { return Contains(p_pool.second.copies(), Ref<SceneObject>(&p_object)); }))
        p_object.SetActive(false);
    else p_object.Destroy();
}

void ObjectPools::ClearAll() {
    // The names point into the pools, so they must go as well.
    objectPoolsByID.clear();
    objectPools.clear();
}

void ObjectPools::PlayEffect(SceneObject& p_template, const Vector3& p_position, float p_seconds) {
    const Ref<SceneObject> effect = &Spawn(p_template, p_position);
    // The effect may be destroyed before the time is up, hence the test.
    CallLater(p_seconds, {this, [effect] {
                              if (effect) effect->SetActive(false);
                          }});
}

}  // namespace game::arcade
