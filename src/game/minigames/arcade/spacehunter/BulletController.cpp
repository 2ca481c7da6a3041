/*
 * Fires volleys and moves their bullets. Fire selects the guns and schedules a flash and a shot
 * for each, Shoot then takes a bullet from the pool and sets it up, and OnFrame moves it until it
 * hits something or leaves the picture. Bullets are switched off instead of destroyed, so that the
 * pool can reuse them.
 */
#include "game/minigames/arcade/spacehunter/BulletController.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace game::arcade::spacehunter {

REGISTER(BulletController)
REGISTER(ShootingPointController)

// Checks the whole way of the frame, so that fast bullets do not pass through targets.
void BulletController::OnFrame() {
    constexpr float MARGIN = 0.1f;
    const float distance = bulletSpeed * Clock::delta();
    const Vector3 step = object().forward() * distance;
    // The box is centred on half the step and longer by the whole step. At 50 units a second and
    // 0.02 s, a bullet 1.6 long checks a length of 2.6.
    const auto hits =
        Physics::FindInBox(object().position() + step / 2, (size + Vector3::FORWARD * distance) / 2, object().rotation(), targetLayer, Triggers::HIT);
    if (!hits.empty()) return Hit(hits.front()->object());
    object().SetPosition(object().position() + step);
    const Vector3 seen = Camera::Main()->WorldToViewport(object().position());
    // The picture reaches from 0 to 1, so a bullet ends when its centre is beyond -0.1 or 1.1.
    if (std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f)) > 0.5f + MARGIN) object().SetActive(false);
}

void BulletController::Hit(SceneObject& p_other) {
    object().SetActive(false);
    pools->PlayEffect(*impact, object().position());
    if (const auto target = p_other.Get<BulletTarget>()) target->OnHitByBullet(damage);
}

static void Shoot(const ShootingPointController& p_gun, const Volley& p_volley) {
    if (!p_gun.isOn()) return;  // the ship of this gun has exploded
    SceneObject& bullet = p_volley.pools.Of(p_volley.bullet).GetFree();
    bullet.SetPlace(p_gun.object().position(), Quaternion::Looking(p_gun.object().forward().flat()));
    const auto flight = bullet.Get<BulletController>();
    flight->damage = p_volley.damage;
    flight->bulletSpeed = static_cast<float>(p_volley.speed);
    flight->pools = &p_volley.pools;
    // Activated last, so that its first frame already has the values of this volley.
    bullet.SetActive(true);
}

void Fire(const std::vector<Ref<ShootingPointController>>& p_guns, const Volley& p_volley) {
    constexpr float AFTER_FLASH = 0.15f;
    float delay = 0;
    for (std::size_t i = 0; i < p_guns.size(); ++i) {
        const bool isMiddle = i == 1;
        // Gun 1 is the middle one. A volley of 1 skips guns 0 and 2, a volley of 2 skips gun 1,
        // and a volley of 3 skips none.
        if (p_volley.guns < 3 && isMiddle != (p_volley.guns == 1)) continue;
        const Ref<ShootingPointController> gun = p_guns[i];
        gun->CallLater(delay, Call<&ShootingPointController::PlayMuzzleFlashEffect>(&*gun));
        // The volley is copied because the caller's may be gone by then. Its template and pools
        // are references and must live until the last shot.
        gun->CallLater(delay + AFTER_FLASH, {&*gun, [gun, p_volley] { Shoot(*gun, p_volley); }});
        delay += p_volley.interval;
    }
}

}  // namespace game::arcade::spacehunter
