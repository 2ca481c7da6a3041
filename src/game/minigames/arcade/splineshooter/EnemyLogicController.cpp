/*
 * Lets each enemy repeat a cycle: wait in the formation, fly a path, return in a straight line,
 * wait again. Two movers hand over to each other through callbacks: the end of the path starts
 * MoveToLocation, and its completion schedules the next flight. Meanwhile OnFrame handles firing
 * and the wiggle of waiting enemies, but does nothing during the return. Death breaks the cycle by
 * stopping both movers and the pending calls, and a lost round turns it into an escape from the
 * field.
 */
#include "game/minigames/arcade/splineshooter/EnemyLogicController.h"

#include <cmath>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics2d/Collider2D.h"
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"

namespace game::arcade::splineshooter {

REGISTER(MoveToLocation)
REGISTER(EnemyLogicController)

void MoveToLocation::StartMove(const Vector3& p_start, const Vector3& p_destination, bool p_useLocal, float p_speed) {
    startLocation = p_start;
    destination = p_destination;
    useLocalPosition = p_useLocal;
    startRotation = object().localRotation();
    destinationRotation = FacingAlong(destination - startLocation);
    part = 0;
    moveSpeed = p_speed;
}

void MoveToLocation::OnFrame() {
    if (moveSpeed == 0) return;
    const float distance = Distance(startLocation, destination);
    // Adds the share of the way covered in this frame: 14 units at a speed of 7 take two seconds.
    // A distance of 0 completes at once instead of dividing by zero.
    part += distance > 0 ? Clock::delta() * moveSpeed / distance : 1;
    const Vector3 place = Lerp(startLocation, destination, part);
    if (useLocalPosition) object().SetLocalPosition(place);
    else object().SetPosition(place);
    object().SetLocalRotation(Lerp(startRotation, destinationRotation, part));
    if (part < 1) return;
    // Stops before the callback, so that a new StartMove made by the callback keeps its speed.
    Stop();
    OnMoveToLocationComplete();
}

// ---- Flights

void EnemyLogicController::BeginLogic(int p_wave) {
    // Wave 1 changes nothing, since the exponent is 0. In wave 3 a FireDelay of 7 becomes 5.67 and
    // the path speed grows by 21 percent. The factors apply to the current values, so a second
    // call on the same enemy would compound them.
    const auto further = static_cast<float>(p_wave - 1);
    FireDelay *= std::pow(0.9f, further);
    MoveDelay *= std::pow(0.75f, further);
    wiggleMagnitude = Random::Float(0.0005f, 0.001f) * (Random::Chance(0.5f) ? 1.f : -1.f);
    wiggletime = static_cast<float>(Random::Int(2, 5));
    PathTraveller = object().Get<ZWPathTraveller>();
    PathTraveller->MoveSpeed *= std::pow(1.1f, further);
    PathTraveller->endpointCallback = Call<&EnemyLogicController::ReachedEndpoint>(this);
    // MirrorX must have its final value by now, as must MoveDelay, which is scaled above.
    PathTraveller->SetPathMirror(MirrorX, false);
    escape_speed = PathTraveller->MoveSpeed;
    object().Get<MoveToLocation>()->OnMoveToLocationComplete = Call<&EnemyLogicController::OnMoveToLocationComplete>(this);
    enabled = true;
    StartMovement();
}

void EnemyLogicController::StartMovement() {
    CallLater(MoveDelay, {this, [this] {
                              // Asked when the delay is over, not when it begins, since the round
                              // may be lost in between.
                              if (!isGameOver) PathTraveller->Play();
                          }});
}

void EnemyLogicController::ReachedEndpoint() {
    constexpr float SPEED = 7;
    moveToLocal = true;
    // The target is in local space, so the enemy finds its place although the formation keeps
    // moving.
    object().Get<MoveToLocation>()->StartMove(object().localPosition(), startLocalPosition, true, SPEED);
}

void EnemyLogicController::OnMoveToLocationComplete() {
    moveToLocal = false;
    object().SetLocalRotation({});
    StartMovement();
}

// ---- The end

bool EnemyLogicController::ReduceLife() {
    // The test of isDead comes first, so hits on a dead enemy change nothing and true is returned
    // only once. With 2 LifePoints, the first hit returns false and the second true.
    if (isDead || --LifePoints > 0) return false;
    DoDie();
    return true;
}

void EnemyLogicController::DoDie() {
    constexpr float DELAY = 0.075f;
    isDead = true;
    // Otherwise a flight that was already scheduled would start after the enemy's death.
    CancelCalls();
    PathTraveller->Stop();
    object().Get<MoveToLocation>()->Stop();
    object().Get<Collider2D>()->enabled = false;
    object().SetParent(&GamePlayLogic::instance->object());  // takes the enemy out of the formation at once
    object().Get<Explodable>()->SpawnExplosion(object().position(), DELAY);
}

void EnemyLogicController::FlitAway() {
    isGameOver = true;
    if (moveToLocal) return;  // it turns round when it has returned
    if (PathTraveller->IsMoving()) return PathTraveller->Stop();
    // A waiting enemy first flies part of its path for a random time. The formation thus scatters
    // before Escape takes over where the path was stopped.
    PathTraveller->Play();
    CallLater(Random::Float(0.5f, 2.5f), Call<&ZWPathTraveller::Stop>(PathTraveller.Get()));
}

void EnemyLogicController::Escape() {
    constexpr float ACCELERATION = 0.3f, GONE = 10;
    // Leaves the movement to the path until that is stopped, so the two do not both set the
    // position.
    if (PathTraveller->IsMoving()) return;
    const Vector3 place = object().position() + object().up() * (escape_speed * Clock::delta());
    object().SetPosition(place);
    // The speed grows by a share of itself: at 5 units a second and 60 frames a second, each frame
    // adds 0.025.
    escape_speed += escape_speed * ACCELERATION * Clock::delta();
    if (std::abs(place.x) > GONE || std::abs(place.y) > GONE) object().Destroy();
}

// ---- Each frame

void EnemyLogicController::OnFrame() {
    // The step of Wiggle does not depend on the frame's length, so without the test for 0 a
    // waiting enemy would drift while time stands still.
    if (isDead || moveToLocal || Clock::delta() == 0) return;
    if (isGameOver) return Escape();
    Fire();
    if (!PathTraveller->IsMoving()) Wiggle();
}

void EnemyLogicController::Fire() {
    const Vector3 place = object().position();
    // Returns before the timer runs, so the time spent outside the field does not count towards
    // the next shot.
    if (std::abs(place.x) >= FIELD_EDGE) return;
    fireTime -= Clock::delta();
    if (fireTime >= 0 || Clock::time() < GLOBAL_NEXT_FIRE) return;
    const float shotsPerSecond = PathTraveller->IsMoving() ? 2.1f : 0.3f;
    // Scaling by the frame's length keeps the rate about equal at any frame rate. At 60 frames a
    // second the chance per frame is 0.035 in flight and 0.005 in the formation.
    if (!Random::Chance(shotsPerSecond * Clock::delta())) return;
    GamePlayLogic::instance->Spawn(*EnemyMissile, place);
    fireTime = Random::Float(FireDelay * 0.5f, FireDelay);
    // Shared by all enemies: after one shot, none of them fires for 0.1 to 0.5 seconds.
    GLOBAL_NEXT_FIRE = Clock::time() + Random::Float(0.1f, 0.5f);
}

void EnemyLogicController::Wiggle() {
    frameTime += Clock::delta();
    const float angle = frameTime * wiggletime;
    // Adds a small step whose direction turns steadily, so the steps trace a circle and nearly
    // cancel out over a full turn. With a wiggletime of 2, a turn takes about 3.1 seconds.
    object().SetPosition(object().position() + Vector3{std::cos(angle), std::sin(angle), 0} * wiggleMagnitude);
}

}  // namespace game::arcade::splineshooter
