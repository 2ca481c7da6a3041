#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class BulletController;

// Creates and removes all projectiles, so that a realm or game that ends can clear them. Projectiles are not pooled.
class BulletManager {
public:
    static void Initialise();

    static const std::vector<Ref<BulletController>>& bullets() { return live; }  // oldest first

    // Returns an inactive copy of the template, which is shown when it is shot; null without a template.
    static Ref<BulletController> GenerateBullet(const Ref<SceneObject>& p_template);
    static Ref<BulletController> GenerateBullet(const Ref<SceneObject>& p_template, const Vector3& p_position, const Quaternion& p_rotation);
    static void RemoveBullet(const Ref<BulletController>& p_bullet);
    static void RemoveAllBullets();

private:
    static inline std::vector<Ref<BulletController>> live;
    static inline bool isInited = false;
};

}  // namespace game
