/*
 * Runs the coins, bullet traps and fireball of the temple runner. A coin counts once on contact
 * with the player, then rises and hides until OnEnable resets it. A torus trap spawns one bullet
 * each time it is enabled, and the bullet then moves by itself. The fireball reads the path below
 * and ahead of it to turn, land and jump.
 */
#include "game/minigames/arcade/templerunner/Traps.h"

#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game::arcade::templerunner {

REGISTER(CoinController)
REGISTER(TorusTrapController)
REGISTER(BulletController)
REGISTER(FireBallController)

// ---- Coins

void CoinController::OnEnable() {
    // A coin can be enabled again after it was taken, so the flag, the place and the visibility
    // must all be restored here.
    speed = Random::Float(120, 210);
    isTaken = false;
    look->SetLocalPosition({});
    look->SetActive(true);
}

void CoinController::OnFrame() {
    constexpr float RISE = 10;
    look->SetLocalRotation(Quaternion::About(Vector3::UP, std::fmod(speed * Clock::time(), 360)));
    if (!isTaken) return;
    look->SetLocalPosition(look->localPosition() + Vector3{0, RISE * Clock::delta(), 0});
    if (look->localPosition().y > RISE) look->SetActive(false);  // only hides the coin, since the path returns it to its pool later
}

void CoinController::OnContactBegin(SceneObject& p_other) {
    if (isTaken || p_other.tag != "Player") return;
    isTaken = true;
    pools->PlayEffect(*sparkle, object().position());
    Audio::Play("fcoin");
    coinManager->AddCoins(1);
    scoreManager->AddScore(1);
}

// ---- Bullets

void TorusTrapController::OnFrame() {
    constexpr float HALF_HEIGHT = 0.9f;
    if (hasFired || playerControl->isDead) return;
    const Vector3 forward = object().forward(), offset = (playerControl->object().position() - object().position()).flat();
    if (std::abs(Dot(offset, PathGenerator::OtherDirection(forward))) > 0.5f) return;
    hasFired = true;
    pools->Spawn(*bulletPrefab, object().position() + Vector3{0, HALF_HEIGHT, 0}, object().rotation());
    Audio::Play("temple_shot");
}

void BulletController::OnFrame() {
    constexpr float OUT_OF_SIGHT = 1.5f;
    object().SetPosition(object().position() + object().forward() * (bulletSpeed * Clock::delta()));
    if (Camera::Main()->WorldToViewport(object().position()).y >= OUT_OF_SIGHT) object().SetActive(false);
}

// ---- The fireball

bool FireBallController::IsTimeToStart() const { return Distance(object().position(), playerController->object().position()) >= maxDistance; }

void FireBallController::OnFrame() {
    const float distance = Distance(object().position(), playerController->object().position());
    // Below the runner's top speed when near and above it when far, so the gap settles around
    // maxDistance: a top speed of 10 gives 9 or 12.
    const float speed = playerController->maxMovingSpeed * (distance < maxDistance ? 0.9f : 1.2f);
    Vector3 place = object().position() + movingDir * (speed * Clock::delta());
    const PathPiece* ground = path->At(place);
    // Turns once it has passed the centre of the corner piece, and snaps to that centre so that
    // the next leg starts on its middle line. The direction test prevents a second turn on the
    // same piece.
    if (ground && ground->itemType == ItemType::LastGround && ground->direction == movingDir && Dot(place - ground->place, movingDir) >= 0) {
        place = {ground->place.x, place.y, ground->place.z};
        movingDir = PathGenerator::OtherDirection(movingDir);
    }
    verticalVelocity -= gravity * Clock::delta();
    place.y += verticalVelocity * Clock::delta();
    // A ball on the ground stays on it even where the path drops away below; a ball in the air
    // must first sink to the ground's height.
    isGrounded = ground && verticalVelocity <= 0 && (isGrounded || place.y <= ground->HeightAt(place));
    if (isGrounded) {
        place.y = ground->HeightAt(place);
        verticalVelocity = FindJumpForce(place, speed);
    }
    object().SetPosition(place);
    Roll(speed * Clock::delta());
}

// Returns the upward speed for a jump that ends behind the gap ahead, or 0 if there is none.
float FireBallController::FindJumpForce(const Vector3& p_place, float p_speed) const {
    const auto isGap = [&](float p_ahead) { return !path->At(p_place + movingDir * p_ahead); };
    float width = radius;
    // Needs ground under p_place, which the caller ensures by asking only when grounded. At a
    // corner the path goes on sideways, so missing ground ahead is no gap.
    if (!isGap(width) || path->At(p_place)->itemType == ItemType::LastGround) return 0;
    while (isGap(width) && width < 4 * PathGenerator::GROUND_SIZE) width += 0.5f;
    // Half of the flight is spent rising. With gravity 25, width 4 and speed 10, the flight lasts
    // 0.4 seconds and needs an upward speed of 5.
    return gravity * width / p_speed / 2;
}

void FireBallController::Roll(float p_distance) const {
    constexpr float DEGREES_PER_UNIT = 20;
    // Multiplying from the left turns the ball about a world axis, however far it has already
    // rolled.
    look->SetRotation(Quaternion::About(Cross(Vector3::UP, movingDir), p_distance * DEGREES_PER_UNIT) * look->rotation());
}

}  // namespace game::arcade::templerunner
