/*
 * Steers, aims and fires the player's ship, applies damage to it, and lets the camera follow.
 * OnFrame turns input into movement and angle, and OnPhysicsStep applies these two to the body, so
 * they are the only link between input and motion. The same frame also runs the timer that fires
 * the gun. Contacts end in TakeDamage, which reports the health and, once that is zero, switches
 * the ship off and then reports the end of the round. Init brings all of this back to its start.
 */
#include "game/minigames/arcade/spacefighter/SpaceFighterPlayerController.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterEnemyController.h"

namespace game::arcade::spacefighter {

REGISTER(SpaceFighterPlayerController)
REGISTER(SpaceFighterCameraControl)

static constexpr const char* ENGINE_SOUND = "spacefight_spaceship_moving";

void SpaceFighterPlayerController::Init() {
    const int level = std::clamp(StoredSettings::GetInt("fireSpeedLevel"), 0, 50);
    // Level 1 still gives 0.4 s, level 2 gives 0.39 s and level 50 gives 0.15 s. The clamp above
    // keeps the interval positive, which Shoot needs for its division.
    shootingTimer = 0.4f - (level >= 2 ? static_cast<float>(level) / 200 : 0);
    // Most of the first interval counts as passed: at 0.4 s the first shot follows after 0.1 s,
    // and from level 20 on it comes in the first frame.
    timer = 0.3f;
    angle = 0;
    object().SetPlace({}, {});
    object().SetActive(true);
    resetHealth();
}

void SpaceFighterPlayerController::resetHealth() {
    currentHealth = playerHealth;
    OnHealthUpdate(100);
}

void SpaceFighterPlayerController::OnFrame() {
    ReadMovement();
    Aim();
    PlayMovementSound();
    timer += Clock::delta();
    if (timer >= shootingTimer) Shoot();
}

void SpaceFighterPlayerController::ReadMovement() {
    const Vector2 keys{Input::RawAxis("Horizontal"), Input::RawAxis("Vertical")};
    // Keys take precedence over the stick. Normalizing makes diagonal flight as fast as straight
    // flight, and a slight push as fast as a full one.
    movement = (keys.length() > 0 ? keys : Vector2{joystickMovement->x, joystickMovement->y}).normalized();
}

// Aims with the right stick or the mouse, whichever has moved last. Without either, the ship keeps its heading.
void SpaceFighterPlayerController::Aim() {
    constexpr float DEAD_ZONE = 0.2f;
    Vector2 aim{joystickRotation->rawX, joystickRotation->rawY};
    if (!joystickRotation->isPress()) aim = {Input::RawAxis("RightHorizontal"), Input::RawAxis("RightVertical")};
    // The dead zone is a square: (0.15, 0.15) is ignored, while (0.25, 0) counts.
    const bool isStickUsed = std::max(std::abs(aim.x), std::abs(aim.y)) > DEAD_ZONE;
    // Once the mouse has moved, it keeps aiming while it rests, until a stick is used.
    isMouseAiming = !isStickUsed && (isMouseAiming || Input::mouseMovement().length() > 0);
    if (!isStickUsed) {
        // The pointer is ignored while the movement stick is held, so dragging that stick does not
        // turn the ship.
        if (!isMouseAiming || joystickMovement->isPress() || !Input::isMouseHovering()) return;
        const Vector3 place = Camera::Main()->WorldToScreen(object().position());
        aim = Input::mousePosition() - Vector2{place.x, place.y};
    }
    // An aim of (0, 1) gives 90 degrees, and (1, 0) gives 0.
    angle = std::atan2(aim.y, aim.x) * DEGREES;
}

void SpaceFighterPlayerController::PlayMovementSound() const {
    const bool isMoving = movement.length() > 0 && Clock::scale > 0;
    // Acts only when the sound differs from the motion, so the sound is not started anew in each
    // frame.
    if (isMoving == Audio::IsPlaying(ENGINE_SOUND)) return;
    if (isMoving) Audio::Play(ENGINE_SOUND);
    else Audio::StopAll(ENGINE_SOUND, 0.2f);
}

void SpaceFighterPlayerController::Shoot() {
    // Keeps the remainder, so that the rate does not depend on the frame rate: at 0.4 s, a timer
    // of 0.45 leaves 0.05. A long frame still fires a single shot.
    timer = std::fmod(timer, shootingTimer);
    const Quaternion heading = Quaternion::About(Vector3::FORWARD, angle);
    SceneObject& bullet = bulletPrefab->Instantiate(gunPos->position(), heading, *object().parent());
    bullet.SetActive(true);
    const Vector3 velocity = heading * Vector3::RIGHT * bulletSpeed;
    bullet.Get<RigidBody2D>()->velocity = {velocity.x, velocity.y};
    Audio::Play("hit2");
}

void SpaceFighterPlayerController::OnPhysicsStep() {
    const Vector2 place = Vector2{object().position().x, object().position().y} + movement * (movementSpeed * Clock::delta());
    // Each axis is limited by itself, so a ship at the border can still slide along it.
    rb->MoveTo({std::clamp(place.x, -field.x, field.x), std::clamp(place.y, -field.y, field.y)});
    rb->TurnTo(angle);
}

void SpaceFighterPlayerController::OnContactBegin(SceneObject& p_other) {
    constexpr float SHOT_DAMAGE = 10;
    // Further contacts after the loss must not report the end of the round again.
    if (currentHealth <= 0) return;
    if (const auto enemy = p_other.Get<SpaceFighterEnemyController>()) {
        // A crash costs as much as the enemy has health left, without the fraction: 12.7 costs 12.
        // It is read before the enemy explodes.
        TakeDamage(std::trunc(enemy->myHealth), p_other.tag == "BLOCK" ? "spacefight_spaceship_hitasteroid" : "spacefight_spaceship_stop");
        enemy->Explode();
    } else if (p_other.tag == "Bullet") {
        TakeDamage(SHOT_DAMAGE, "spacefight_spaceship_hitenemyshooting");
        p_other.Destroy();
    }
}

void SpaceFighterPlayerController::TakeDamage(float p_damage, std::string_view p_sound) {
    constexpr float EFFECT_SECONDS = 2;
    currentHealth = std::max(0.f, currentHealth - p_damage);
    Audio::Play(p_sound);
    // The effect belongs to the ship's parent, so it stays visible when the ship is switched off
    // below.
    SceneObject& effect = (currentHealth > 0 ? hitEffect : lossEffect)->Instantiate(object().position(), {}, *object().parent());
    effect.SetActive(true);
    effect.Destroy(EFFECT_SECONDS);
    OnHealthUpdate(std::trunc(currentHealth / playerHealth * 100));
    if (currentHealth > 0) return;
    object().SetActive(false);
    OnGameOver();
}

// An inactive ship gets no more frames in which PlayMovementSound could stop the sound.
void SpaceFighterPlayerController::OnDisable() { Audio::StopAll(ENGINE_SOUND); }

void SpaceFighterCameraControl::OnLateFrame() {
    if (!target) return;
    const Vector3 place = object().position();
    const Vector3 goal{std::clamp(target->position().x, -edge.x, edge.x), std::clamp(target->position().y, -edge.y, edge.y), place.z};
    // The velocity is carried over from frame to frame, which smooths the motion. The camera keeps
    // its own depth, as the goal has the same z.
    object().SetPosition(SmoothDamp(place, goal, velocity, dampTime, 1e6f, Clock::delta()));
}

}  // namespace game::arcade::spacefighter
