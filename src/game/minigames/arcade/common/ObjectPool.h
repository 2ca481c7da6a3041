#pragma once

#include <deque>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade {

// A pool of copies of one template. A copy is free while it is inactive, so SetActive(false) returns it to the pool. The pool creates another copy
// when none is free.
class ObjectPool {
public:
    explicit ObjectPool(Ref<SceneObject> p_template, Ref<SceneObject> p_parent = nullptr);

    void Preload(int p_count);                                                         // creates copies until there are that many
    SceneObject& GetFree();                                                            // inactive; returns the same copy until it is activated
    SceneObject& Spawn(const Vector3& p_position, const Quaternion& p_rotation = {});  // already active
    const std::vector<Ref<SceneObject>>& copies() const { return all; }
    int activeCount() const;

private:
    SceneObject& Add();

    Ref<SceneObject> gameObjectPrefab, spawnTarget;
    std::vector<Ref<SceneObject>> all;
};

// The number of copies with which a pool begins.
struct ZWObjectPoolInitData {
    EXPOSE(ZWObjectPoolInitData, void, SourcePrefab, StartCount, ObjectPoolID, TargetSpawnParent)
public:
    Ref<SceneObject> SourcePrefab;
    int StartCount = 5;
    std::string ObjectPoolID;            // optional: a name for the pool; if two pools have the same one, the later one counts
    Ref<SceneObject> TargetSpawnParent;  // optional: the parent of the copies
};

// The pools of a game, one for each template. They are destroyed with its scene.
class ObjectPools : public Component {
    EXPOSE(ObjectPools, Component, InitData)
public:
    std::vector<ZWObjectPoolInitData> InitData;  // the pools that are created at the start, and not only when they are needed

    ObjectPool& Of(SceneObject& p_template, Ref<SceneObject> p_parent = nullptr);  // a new pool creates its copies below p_parent
    SceneObject& Spawn(SceneObject& p_template, const Vector3& p_position, const Quaternion& p_rotation = {}) {
        return Of(p_template).Spawn(p_position, p_rotation);
    }
    SceneObject& Spawn(const std::string& p_poolID, const Vector3& p_position, const Quaternion& p_rotation = {});
    void Despawn(SceneObject& p_object);  // returns a copy to its pool, and destroys any other object
    void ClearAll();                      // forgets all pools, but keeps their objects
    bool IsReady() const { return isReady; }

    // Shows an effect, such as an explosion, which returns to its pool after so many seconds.
    void PlayEffect(SceneObject& p_template, const Vector3& p_position, float p_seconds = 2);

    void OnStart() override;

private:
    std::deque<std::pair<Ref<SceneObject>, ObjectPool>> objectPools;  // a deque, since its elements are never moved
    std::map<std::string, ObjectPool*> objectPoolsByID;
    bool isReady = false;  // true once the first copies have been created
};

}  // namespace game::arcade
