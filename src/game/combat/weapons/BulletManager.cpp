#include "game/combat/weapons/BulletManager.h"

#include <utility>

#include "game/combat/weapons/BulletController.h"
#include "game/core/DbLog.h"

namespace game {

void BulletManager::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE BulletManager =====");
}

Ref<BulletController> BulletManager::GenerateBullet(const Ref<SceneObject>& p_template) {
    return p_template ? GenerateBullet(p_template, p_template->position(), p_template->rotation()) : nullptr;
}

Ref<BulletController> BulletManager::GenerateBullet(const Ref<SceneObject>& p_template, const Vector3& p_position, const Quaternion& p_rotation) {
    if (!p_template) return nullptr;
    BulletController& bullet = *p_template->Instantiate(p_position, p_rotation).Get<BulletController>();
    bullet.Init();  // OnCreate has not run on the copy of an inactive template
    return live.emplace_back(&bullet);
}

// Also removes entries that were destroyed with their scene.
void BulletManager::RemoveBullet(const Ref<BulletController>& p_bullet) {
    const Ref<BulletController> removed = p_bullet;  // the argument may be an entry of the list
    if (!removed) return;
    std::erase_if(live, [&](const Ref<BulletController>& p_entry) { return !p_entry || p_entry == removed; });
    removed->CallDestroy();
}

void BulletManager::RemoveAllBullets() {
    for (const Ref<BulletController>& bullet : std::exchange(live, {}))
        if (bullet) bullet->CallDestroy();
}

}  // namespace game
