/*
 * Moves, arms and destroys the enemies and asteroids, together with their shots and score texts.
 * An enemy with SpaceFighterEnemyStart grows first; at full size that component enables the
 * collider and removes itself. Bullets lower myHealth until Die reports the points and passes on
 * to Explode. The explosion and the score text move to the enemy's parent before the enemy is
 * destroyed, so that they outlast it.
 */
#include "game/minigames/arcade/spacefighter/SpaceFighterEnemyController.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::spacefighter {

REGISTER(SpaceFighterEnemyController)
REGISTER(SpaceFighterEnemyStart)
REGISTER(SpaceFighterEnemyGun)
REGISTER(SpaceFighterAsteroidMovement)
REGISTER(SpaceFighterBullet)
REGISTER(SpaceFighterScoreText)

static bool IsBorder(const SceneObject& p_object) { return p_object.name.find("Border") != std::string::npos; }

void SpaceFighterEnemyController::OnStart() {
    target = SceneObject::FindNamed("player");
    // Kept because hits use up myHealth. SetEnemyLevel has to come before this: 50 at level 3 then
    // counts as 150 points.
    startHealth = static_cast<int>(myHealth);
}

void SpaceFighterEnemyController::OnFrame() {
    if (enemyMovement == MOVEMENT::CHASE) Chase();
    if (enemyMovement == MOVEMENT::RANDOM) Wander();
}

void SpaceFighterEnemyController::Chase() {
    constexpr float GROWN = 0.8f;
    if (!target || object().localScale().x < GROWN) return;
    object().SetPosition(MoveTowards(object().position(), target->position(), speed * Clock::delta()));
    TurnGunToTarget();
}

void SpaceFighterEnemyController::Wander() {
    constexpr float FASTEST = 2;
    if (Clock::isPast(tChange)) {
        randomX = Random::Float(-FASTEST, FASTEST);
        randomY = Random::Float(-FASTEST, FASTEST);
        tChange = Clock::timeIn(Random::Float(0.5f, 1.5f));
    }
    // The random velocity is in the ship's own axes, so turning towards the player also bends its
    // path. The clamp below keeps it in the area at any rotation.
    const Vector3 place = object().position() + object().rotation() * Vector3{randomX, randomY, 0} * (moveSpeed * Clock::delta());
    if (place.x >= maxX || place.x <= minX) randomX = -randomX;
    if (place.y >= maxY || place.y <= minY) randomY = -randomY;
    object().SetPosition({std::clamp(place.x, minX, maxX), std::clamp(place.y, minY, maxY), 0});
    if (target) TurnGunToTarget();
}

void SpaceFighterEnemyController::TurnGunToTarget() {
    // Points from the player to the ship, so that the local left, where the gun fires, faces the
    // player. A player straight to the left gives an angle of 0.
    const Vector3 away = object().position() - target->position();
    object().SetRotation(Quaternion::About(Vector3::FORWARD, std::atan2(away.y, away.x) * DEGREES));
}

// If several shots hit in one physics step, only the first one that destroys the enemy counts; the others fly on.
void SpaceFighterEnemyController::OnContactBegin(SceneObject& p_other) {
    if (p_other.tag != "Bullet" || isDead) return;
    // Level 0 takes 30 and level 2 takes 50, so an enemy with 50 survives one hit at level 0 and
    // none at level 2.
    myHealth -= 30 + 10 * static_cast<float>(std::clamp(StoredSettings::GetInt("damageLevel"), 0, 100));
    if (myHealth <= 0) return Die();
    p_other.Destroy();
    hitEffect->SetActive(false);
    hitEffect->SetActive(true);
}

void SpaceFighterEnemyController::Die() {
    Audio::Play("shoot");
    OnUpdateScore(startHealth);
    scoreText->SetParent(object().parent());
    scoreText->SetPlace(object().position(), {});
    scoreText->Get<SpaceFighterScoreText>()->Show(startHealth);
    Audio::Play("shoot");
    Explode();
}

void SpaceFighterEnemyController::Explode() {
    constexpr float EFFECT_SECONDS = 2;
    isDead = true;
    explosion->SetParent(object().parent());
    explosion->SetActive(true);
    explosion->Destroy(EFFECT_SECONDS);
    object().Destroy();
}

void SpaceFighterEnemyStart::OnFrame() {
    constexpr float GROWTH = 0.3f;  // a second
    scale = std::min(endScale, scale + GROWTH * Clock::delta());
    object().SetLocalScale(Vector3::ONE * scale);
    if (scale < endScale) return;
    object().Get<CircleCollider2D>()->enabled = true;
    Destroy();
}

void SpaceFighterEnemyGun::OnFrame() {
    constexpr float SHOT_SPEED = 5;
    timer += Clock::delta();
    if (timer < shootingTimer) return;
    // Keeps the excess, so that the rate does not drift: 3.02 becomes 0.02. A long frame still
    // gives only one shot.
    timer = std::fmod(timer, shootingTimer);
    const Vector3 place = gun->position(), offset = object().right() * -SHOT_SPEED;
    SceneObject& bullet =
        bulletPrefab.at(static_cast<std::size_t>(enemyType - 1))->Instantiate({place.x, place.y, 0}, object().rotation(), *object().parent());
    bullet.SetActive(true);
    bullet.Get<RigidBody2D>()->velocity = {offset.x, offset.y};
    Audio::Play("spacefight_spaceship_enemyshoot");
}

void SpaceFighterAsteroidMovement::OnCreate() {
    const auto drift = [] { return static_cast<float>(Random::Int(10, 30)) / 1000; };
    rb->AddForce({drift(), drift()});
    rb->angularVelocity = static_cast<float>(Random::Int(-4, 4)) / Clock::PHYSICS_STEP;
}

// Waits for the end of the contact, so an asteroid can cross the border before it goes, while a
// bullet ends at the first touch.
void SpaceFighterAsteroidMovement::OnContactEnd(SceneObject& p_other) {
    if (IsBorder(p_other)) object().Destroy();
}

void SpaceFighterBullet::OnContactBegin(SceneObject& p_other) {
    if (IsBorder(p_other)) object().Destroy();
}

void SpaceFighterScoreText::Show(int p_score) {
    object().SetActive(true);
    text->text = Text("+", p_score);
}

void SpaceFighterScoreText::OnFrame() {
    constexpr float OPAQUE_SECONDS = 2, FADE = 0.3f;  // a second
    passed += Clock::delta();
    // Above 1 for the first 2 seconds, 0.7 after 3, and 0 after about 5.3. The clamp makes it
    // exactly 0, which the test below relies on.
    text->alpha = std::clamp(1 - (passed - OPAQUE_SECONDS) * FADE, 0.f, 1.f);
    if (text->alpha == 0) object().Destroy();
}

}  // namespace game::arcade::spacefighter
