/*
 * Runs an enemy ship from its setup to its explosion. OnSetup loads the records, resets the state
 * and places the ship, after which each frame keeps it near the picture, flies it towards the
 * player, and lets it ram and shoot. Hits reduce currentHealth, and once that is used up, Die
 * hides the ship and reports it to the IngameManager. The object is meant for repeated use, so
 * whatever Die switches off, OnSetup must switch on again.
 */
#include "game/minigames/arcade/spacehunter/EnemyController.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/resources/Assets.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(EnemyController)

void EnemyController::OnSetup(const EnemyParameterData& p_data) {
    // Table and muzzles are looked up only in the first setup and kept for later uses.
    if (!enemyLevelData) {
        enemyLevelData = Assets::Find<EnemyLevelData>(Text("Enemies_Data/", NameOf(enemyType)));
        shootingPointControls = object().GetAllInChildren<ShootingPointController>();
    }
    enemyParameterData = p_data;
    enemyLevelDataObject = enemyLevelData->Find(p_data.enemyLevel);
    flyingSpeed = enemyLevelDataObject.flyingSpeed;
    currentHealth = enemyLevelDataObject.health;
    // The first volley has to wait a full interval, while ramming is possible at once.
    sinceVolley = untilRam = 0;
    body->object().SetActive(true);
    collider->enabled = true;
    Appear();
}

// Puts the enemy just beyond the upper or the lower edge of the picture, facing the player.
void EnemyController::Appear() {
    constexpr float MARGIN = 0.15f;
    // The height is either 1.15 or -0.15, and the width anywhere from -0.15 to 1.15, so the ship
    // can also start beyond a corner.
    const Ray ray = Camera::Main()->ViewportToRay({Random::Float(-MARGIN, 1 + MARGIN), Random::Chance(0.5f) ? 1 + MARGIN : -MARGIN});
    float distance = 0;
    if (Plane().Intersects(ray, distance)) object().SetPosition(ray.At(distance));
    // Needs the new position, so it must follow the placement.
    object().SetForward((IngameManager::instance->player->object().position() - object().position()).flat());
    isVisible = false;
}

void EnemyController::OnFrame() {
    // A destroyed enemy stays active while it explodes, but must not act any more.
    if (isDied()) return;
    StayInPicture();
    Fly();
    // Without a living player, the enemy flies on but neither rams nor shoots.
    if (!IngameManager::instance->player->isAlive()) return;
    Ram();
    Shoot();
}

void EnemyController::StayInPicture() {
    constexpr float LEFT = 0.7f, LOST = 2.5f;  // distances from the middle of the picture, whose edge is at 0.5
    const Vector3 seen = Camera::Main()->WorldToViewport(object().position());
    const float away = std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f));
    // Appear places the ship 0.65 or more from the middle, close to the limit of 0.7. That limit
    // therefore applies only once the ship has been in the picture, and until then it may stray as
    // far as 2.5.
    if (away > (isVisible ? LEFT : LOST)) Appear();
    else if (away < 0.5f) isVisible = true;
}

bool EnemyController::IsAhead(LayerMask p_layers) const {
    constexpr float SIGHT = 100;
    return bool(Physics::CastBox({object().position(), object().forward()}, halfSize(), object().rotation(), SIGHT, p_layers, Triggers::HIT));
}

void EnemyController::Fly() {
    constexpr float ACCELERATION = 100;
    const float step = Clock::delta(), change = ACCELERATION * step;
    const float top = enemyLevelDataObject.flyingSpeed;
    // Brakes behind another enemy and speeds up otherwise, by 2 units a second in a frame of 0.02
    // s. The inner minimum keeps the lower bound from exceeding the upper one: with a top speed of
    // 3 and a limit of 5, both are 3.
    flyingSpeed = std::clamp(flyingSpeed + (IsAhead(enemyLayer) ? -change : change), std::min(limitFlyingSpeed, top), top);
    const Vector3 aim = (IngameManager::instance->player->object().position() - object().position()).flat().normalized();
    // Covers only a part of the turn in each frame, so the ship flies a curve and the player can
    // dodge it.
    object().SetForward(Lerp(object().forward(), aim, step * enemyLevelDataObject.turningSpeed));
    object().SetPosition(object().position() + object().forward() * (flyingSpeed * step));
}

void EnemyController::Ram() {
    constexpr float REST = 1;
    untilRam -= Clock::delta();
    if (untilRam > 0) return;
    if (Physics::FindInBox(object().position(), halfSize(), object().rotation(), playerLayer, Triggers::HIT).empty()) return;
    // While the two keep touching, the player is hit once a second and not in every frame.
    untilRam = REST;
    IngameManager::instance->player->OnContactByEnemy();
}

void EnemyController::Shoot() {
    constexpr float INTERVAL = 0.05f;  // seconds between two muzzles
    sinceVolley += Clock::delta();
    // The time runs on while the player is not ahead, so a ship that is ready fires as soon as it
    // faces them. The cast comes last, so it is made only when a volley is due.
    if (!isVisible || sinceVolley < SecondsBetweenShots(enemyLevelDataObject.shootingSpeed) || !IsAhead(playerLayer)) return;
    sinceVolley = 0;
    const EnemyLevelDataObject& data = enemyLevelDataObject;
    // Two guns fire 0.1 s apart instead of 0.05 s, so the last one fires as late as in a volley of
    // three.
    Fire(shootingPointControls, {.bullet = *enemyBulletControlPrefab,
                                 .pools = *IngameManager::instance->pools,
                                 .damage = data.damage,
                                 .speed = data.bulletSpeed,
                                 .guns = data.shootingPoint,
                                 .interval = data.shootingPoint == 2 ? 2 * INTERVAL : INTERVAL});
}

void EnemyController::OnHitByBullet(int p_damage) {
    constexpr float BRIGHTNESS = 2.4f, SECONDS = 0.15f;
    // Several bullets can arrive together, and those after the deadly one must not call Die again.
    if (isDied()) return;
    currentHealth -= p_damage;
    if (isDied()) return Die();
    SoundManager::PlayOneSound("spacehunter_hit");
    body->Show({flashColor.r * BRIGHTNESS, flashColor.g * BRIGHTNESS, flashColor.b * BRIGHTNESS}, SECONDS);
}

void EnemyController::Die() {
    constexpr float EXPLOSION_SECONDS = 1;
    SoundManager::PlayOneSound("dorid_enemy_destroy");
    // Only the body and the collider go at once. The object itself stays active for another
    // second, so that the explosion can play out.
    body->object().SetActive(false);
    collider->enabled = false;
    CallLater(EXPLOSION_SECONDS, {this, [this] { object().SetActive(false); }});
    IngameManager::instance->AddDeadEnemy(*this);
}

}  // namespace game::arcade::spacehunter
