/*
 * Moves the runner along the path and decides how it dies. On each frame of a run, a press first
 * turns it or makes it jump, then Move advances its place, looks up the square there, and either
 * stands on it or checks for a fall. Stand gives back the jumps and sets off traps, while contacts
 * with obstacles, blades, bullets and the fireball arrive separately. All deaths go through
 * GameOver, which stores a velocity and sends PlayerDied; from then on Tumble takes the place of
 * Move.
 */
#include "game/minigames/arcade/templerunner/PlayerController.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/character/input/InputController.h"

namespace game::arcade::templerunner {

REGISTER(CharacterManager)
REGISTER(PlayerController)

void PlayerController::OnStart() {
    SceneObject& character = characterManager->CurrentCharacter();
    for (const auto& part : body->children()) {
        // The parts are matched by name, so the chosen character needs a part of the same name for
        // each one here.
        const auto worn = part->Get<MeshRenderer>(), look = character.FindBelow(part->name)->Get<MeshRenderer>();
        worn->mesh = look->mesh;
        worn->materials = look->materials;
    }
    movingSpeed = maxMovingSpeed;
    jumpForce = maxJumpForce;
    lane = object().position();
    groundY = lane.y;
}

bool PlayerController::IsFire() { return InputController::instance->GetInputMainActionJustPress(); }

void PlayerController::OnFrame() {
    // Comes before the test of isMoving, which is false once the run is over, so that the dead
    // runner still tumbles.
    if (isDead) return Tumble();
    if (!isMoving) {
        if (anim->IsPlaying("Run")) anim->CrossFade("Stand", 0.1f);
        return;
    }
    if (IsFire()) {
        if (WaitingCorner()) Turn();
        else Jump();
    }
    Move();
}

// ---- Turning and jumping

const PathPiece* PlayerController::PieceAhead(float p_distance) const {
    return isGrounded ? path->At(object().position() + movingDirection * p_distance) : nullptr;
}

const PathPiece* PlayerController::WaitingCorner() const {
    const PathPiece* piece = PieceAhead(0);
    // After the turn the directions differ, so the same corner cannot be used twice.
    return piece && piece->itemType == ItemType::LastGround && piece->direction == movingDirection ? piece : nullptr;
}

void PlayerController::Turn() {
    const PathPiece* corner = WaitingCorner();
    if (!corner) return;
    lane = corner->place;
    // Uses the old direction, so it must come before the change: a turn 1 unit before the middle
    // gives 2 units per second for 0.5 seconds.
    laneSpeed = std::abs(Dot(lane - object().position(), movingDirection)) / smoothFixedPosTime;
    movingDirection = PathGenerator::OtherDirection(movingDirection);
    corner->ground->Get<LastGroundController>()->Change();
    scoreManager->AddScore(1);
    Audio::Play("temple_turn");
}

void PlayerController::Jump() {
    constexpr int MAX_JUMPS = 2;
    if (!isFollowed || !IsGoodToJump() || jumpCount == MAX_JUMPS) return;
    ++jumpCount;
    isGrounded = false;
    // Replaces the velocity, so the second jump has full force even during a fall.
    verticalVelocity = jumpForce;
    anim->CrossFade(jumpCount == MAX_JUMPS ? "Somersault" : "Jump", 0.08f);
    Audio::Play("jump");
}

// ---- Running

void PlayerController::Move() {
    constexpr float STEP = 0.2f, TURN_SPEED = 14;  // the highest step that the runner gets over; radians per second
    const float seconds = Clock::delta();
    const Vector3 sideways = PathGenerator::OtherDirection(movingDirection);
    Vector3 place = object().position() + movingDirection * (movingSpeed * seconds);
    place += sideways * std::clamp(Dot(lane - place, sideways), -laneSpeed * seconds, laneSpeed * seconds);
    verticalVelocity -= gravity * seconds;
    place.y += verticalVelocity * seconds;

    const PathPiece* ground = path->At(place);
    // A runner on the ground stays on it while there is a square below, also down a stair; one in
    // the air lands only when it comes down to the surface.
    isGrounded = ground && verticalVelocity <= 0 && (isGrounded || place.y <= ground->HeightAt(place));
    if (isGrounded) groundY = place.y = ground->HeightAt(place);
    object().SetPlace(place, Quaternion::Looking(RotateTowards(object().forward(), movingDirection, TURN_SPEED * seconds, 0)));
    // Over a gap, Next gives the square beyond it, so the runner falls once it is more than 0.2
    // below that one.
    if (isGrounded) Stand(*ground);
    else if (place.y < path->Next(place).HeightAt(place) - STEP) Fall();
}

void PlayerController::Stand(const PathPiece& p_ground) {
    constexpr int CHARRED = 0x3A3038, FROZEN = 0xA8E4FF;
    // Stand runs on every frame on the ground, so this keeps the sound from repeating.
    const bool isNew = lastItemHit != p_ground.itemType;
    const bool isSlow = p_ground.itemType == ItemType::SpeedDownTrap;
    lastItemHit = p_ground.itemType;
    verticalVelocity = 0;
    jumpCount = 0;
    movingSpeed = isSlow ? minMovingSpeed : maxMovingSpeed;
    jumpForce = isSlow ? minJumpForce : maxJumpForce;
    if (!anim->IsPlaying("Run")) anim->CrossFade("Run", 0.08f);
    if (isSlow && isNew) Audio::Play("temple_slow");
    switch (p_ground.itemType) {
        case ItemType::ThornTrap: p_ground.ground->Get<ThornTrapController>()->Up(); break;
        case ItemType::FireTrap:
            SetColor(CHARRED);
            pools->PlayEffect(*firedParticle, object().position());
            break;
        case ItemType::IceTrap:
            SetColor(FROZEN);
            pools->PlayEffect(*freezingParticle, object().position());
            break;
        default: return;
    }
    PushPlayerAway();
    // Comes after the push, which starts the "Die" clip, so that the frozen runner does not play
    // it.
    if (p_ground.itemType == ItemType::IceTrap) anim->Stop();
}

void PlayerController::SetColor(int p_rgb) const {
    for (const auto& part : body->children()) part->Get<MeshRenderer>()->OwnMaterial().color = Color::FromRGB(p_rgb);
}

// ---- The end

void PlayerController::OnContactBegin(SceneObject& p_other) {
    const auto item = p_other.GetInParents<ItemController>();
    if (!item || !isMoving || isDead) return;
    switch (item->itemType) {
        case ItemType::Obstacle:
        case ItemType::Saw:
        case ItemType::Bullet: return PushPlayerAway();
        case ItemType::FireBall:
            // Without a velocity, the runner stays in place while it is flattened.
            GameOver();
            StartRoutine(Squash());
            return;
        default: return;
    }
}

void PlayerController::Fall() {
    const bool isOffCorner = lastItemHit == ItemType::LastGround;
    // At the default speed of 5, this is 7.5 forward and 7.5 down off a corner, and 10 in all,
    // steeply down, into a gap.
    const Vector3 velocity = isOffCorner ? (movingDirection - Vector3::UP) * 1.5f : (movingDirection - Vector3::UP * 3).normalized() * 2;
    GameOver(velocity * maxMovingSpeed);
}

void PlayerController::PushPlayerAway() {
    constexpr float SPEED = 9;
    isPushed = true;
    pools->PlayEffect(*pushParticle, object().position() + Vector3::UP);
    GameOver((Vector3::UP * 0.7f + PathGenerator::OtherDirection(movingDirection)).normalized() * SPEED);
    anim->CrossFade("Die", 0.1f);
}

void PlayerController::GameOver(const Vector3& p_velocity) {
    isDead = true;
    tumbling = p_velocity;
    PlayerDied();
}

void PlayerController::Tumble() {
    if (isPushed) tumbling.y -= gravity * Clock::delta();
    object().SetPosition(object().position() + tumbling * Clock::delta());
}

// Flattens the runner under the fireball.
Routine PlayerController::Squash() {
    constexpr float SECONDS = 0.3f, FLAT = 0.1f;
    anim->Stop();
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        // Halfway, after 0.15 seconds, the body is tipped by 45 degrees and its z scale is 0.55.
        part = std::min(1.f, part + Clock::delta() / SECONDS);
        body->SetLocalPlace({}, Quaternion::FromEuler({-90 * part, 0, 0}), {1, 1, Lerp(1, FLAT, part)});
    }
}

}  // namespace game::arcade::templerunner
