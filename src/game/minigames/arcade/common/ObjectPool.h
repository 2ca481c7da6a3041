#pragma once

#include <deque>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade {

// Copies of one template that are used again and again. A copy is free while it is inactive, so whoever has it gives it back with SetActive(false).
// The pool makes another one when none is free.
class ObjectPool {
public:
    explicit ObjectPool(Ref<SceneObject> p_template, Ref<SceneObject> p_parent = nullptr);

    void Fill(int p_count);                                                            // up to so many copies
    SceneObject& GetFree();                                                            // inactive, and the same one until it is activated
    SceneObject& Spawn(const Vector3& p_position, const Quaternion& p_rotation = {});  // active
    const std::vector<Ref<SceneObject>>& copies() const { return all; }
    int activeCount() const;

private:
    SceneObject& Add();

    Ref<SceneObject> original, parent;
    std::vector<Ref<SceneObject>> all;
};

// How many copies a pool begins with.
struct PoolStart {
    EXPOSE(PoolStart, void, source, count, ObjectPoolID, TargetSpawnParent)
public:
    Ref<SceneObject> source;
    int count = 5;
    std::string ObjectPoolID;            // optional: a name for the pool; of two with the same one the later counts
    Ref<SceneObject> TargetSpawnParent;  // optional: where the copies go
};

// The pools of a game, one for each template. They end with its scene.
class ObjectPools : public Component {
    EXPOSE(ObjectPools, Component, filled)
public:
    std::vector<PoolStart> filled;  // what is made at the beginning, and not only when it is needed

    ObjectPool& Of(SceneObject& p_template, Ref<SceneObject> p_parent = nullptr);  // a new pool creates its copies below p_parent
    SceneObject& Spawn(SceneObject& p_template, const Vector3& p_position, const Quaternion& p_rotation = {}) {
        return Of(p_template).Spawn(p_position, p_rotation);
    }
    SceneObject& Spawn(const std::string& p_poolID, const Vector3& p_position, const Quaternion& p_rotation = {});
    void Despawn(SceneObject& p_object);  // a copy is free again; anything else is destroyed
    void ClearAll();                      // forgets all pools; their objects stay
    bool IsReady() const { return isReady; }

    // An explosion, sparks and the like, free again after so many seconds.
    void PlayEffect(SceneObject& p_template, const Vector3& p_position, float p_seconds = 2);

    void OnStart() override;

private:
    std::deque<std::pair<Ref<SceneObject>, ObjectPool>> pools;  // which stay where they are
    std::map<std::string, ObjectPool*> poolsByID;
    bool isReady = false;  // once the first copies are made
};

}  // namespace game::arcade
