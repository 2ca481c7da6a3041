#include "game/sandbox/BuggyLocomotion.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(BuggyLocomotion)

namespace {

constexpr float ROLLS = 0.1f;             // metres a second, below which it stands
constexpr float BRAKING = 2.5f;           // how quickly it gets slower
constexpr float FULL_STEERING_SPEED = 4;  // from which on it turns as quickly as it can
constexpr float CURVE_SPEED = 0.45f;      // part of its speed that is left when the target lies behind it
constexpr float MOST_STEERED = 30;        // of the front wheels, in degrees
constexpr float CURVE_LEAN = 6;           // of the hull in a full curve at full speed, in degrees
constexpr float GROUND_REACH = 1.2f;      // below which it flies, and its nose follows its way
constexpr float LEAN_SPEED = 9, STEER_SPEED = 10;

}  // namespace

void BuggyLocomotion::StartEngine() { engine = Audio::Play(engineSound, &object()); }

void BuggyLocomotion::StopEngine() {
    if (engine) engine->Stop(0.4f);
    engine = nullptr;
}

float BuggyLocomotion::steering() const {
    return isTriggerMove ? SignedAngle(object().forward(), (target - object().position()).flat(), Vector3::UP) : 0;
}

void BuggyLocomotion::UpdateMovement() {
    const float ahead = std::cos(steering() / DEGREES) / 2 + 0.5f;
    const float wanted = isTriggerMove ? maxMoveSpeed * Lerp(CURVE_SPEED, 1, ahead) : 0;
    moveSpeed = Lerp(moveSpeed, wanted, (wanted < moveSpeed ? BRAKING : speed.movementSmooth) * Clock::delta());
    way = moveSpeed > ROLLS ? Lerp(way, object().forward(), grip * Clock::delta()).normalized() : object().forward();
    if (moveSpeed > ROLLS) return MoveDirection(way * maxMoveSpeed);
    isMoving = false;
    rigid->velocity = {0, rigid->velocity.y, 0};
}

void BuggyLocomotion::UpdateRotation() {
    if (isTriggerMove) RotateToTarget(target, rotationSpeed * std::min(moveSpeed / FULL_STEERING_SPEED, 1.f));
}

void BuggyLocomotion::OnFrame() {
    Lean();
    TurnWheels();
    if (engine) engine->pitch = 0.8f + moveSpeed / speed.movementSpeed;
}

void BuggyLocomotion::OnLateFrame() {
    LetTargetLapse();
    MachineLocomotion::OnLateFrame();
}

void BuggyLocomotion::Lean() {
    const Quaternion heading = object().rotation();
    const Hit ground = Physics::CastRay({object().position() + Vector3::UP * 0.5f, -Vector3::UP}, 0.5f + GROUND_REACH, groundLayer, Triggers::IGNORE);
    const Vector3 velocity = rigid->velocity, flight = object().forward() * std::max(velocity.flat().length(), 6.f) + Vector3::UP * velocity.y;
    const Vector3 nose = ground ? ProjectOnPlane(object().forward(), ground.normal) : flight;
    const Quaternion onGround = Quaternion::Looking(nose, ground ? ground.normal : Vector3::UP);
    const float curve = std::clamp(steering() / MOST_STEERED, -1.f, 1.f) * moveSpeed / speed.movementSpeed;
    lean = Slerp(lean, heading.inverse() * onGround * Quaternion::About(Vector3::FORWARD, curve * CURVE_LEAN), LEAN_SPEED * Clock::delta());
    hull->SetLocalRotation(lean);
}

void BuggyLocomotion::TurnWheels() {
    rolled = std::fmod(rolled + moveSpeed * Clock::delta() / wheelRadius * DEGREES, 360.f);
    steered = Lerp(steered, std::clamp(steering(), -MOST_STEERED, MOST_STEERED), STEER_SPEED * Clock::delta());
    for (const Ref<SceneObject>& wheel : wheels) wheel->SetLocalRotation(Quaternion::About(Vector3::RIGHT, rolled));
    for (const Ref<SceneObject>& wheel : steeredWheels)
        wheel->SetLocalRotation(Quaternion::About(Vector3::UP, steered) * Quaternion::About(Vector3::RIGHT, rolled));
}

}  // namespace game
