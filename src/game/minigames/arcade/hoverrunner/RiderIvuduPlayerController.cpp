/*
 * Flies the ship, and has the camera follow it. Each frame the ship reads its input, moves, counts
 * down the power-ups, and then either fires the laser or looks for ground below. Contacts lead to
 * Collect or to Die, and so does a gap to Die; points and death go out through callbacks, which
 * must be set before a run. Everything depends on isMoveOk, which the level manager sets and Die
 * clears. Along x the ship flies ahead, and positive z is to its left.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduPlayerController.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/camera/Shake.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Screen.h"
#include "game/core/DbLog.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduPlayerInput)
REGISTER(RiderIvuduPlayerController)
REGISTER(RiderIvuduCameraController)

using Sounds = RiderIvuduSoundConfig;

// The same as EDGE of the obstacles, which judge by it on which side they may move.
static constexpr float TRACK_EDGE = 6;

void RiderIvuduPlayerController::RestartPlayer() {
    // Must come before SetLaserState, which hides the beams of the ship that is loaded here.
    LoadShip();
    object().SetPlace({}, {});
    object().SetActive(true);
    speedUp = laserLeft = magnetLeft = bank = 0;
    isFallen = false;
    SetLaserState(false);
    DbLog::Log("Init Player");
}

// Replaces the models on the body by the chosen ship, with its trails and lasers.
void RiderIvuduPlayerController::LoadShip() {
    playerBody->DestroyChildren();
    // The choice is read at every restart, so another ship appears with the next run.
    currentShip = &ships->Selected()->object().Instantiate(*playerBody);
    currentShip->SetLocalPlace({}, {}, Vector3::ONE);
    currentShip->SetActive(true);
    // The old entries belong to the ship that has just been destroyed.
    listLaserPoint.clear();
    for (const auto& part : currentShip->children()) {
        // The parts are found by their names, among the direct children only. The beams are just
        // listed here; SetLaserState shows and hides them.
        if (part->name.find("Laser") != std::string::npos) listLaserPoint.push_back(part.get());
        if (part->name.find("Trail") != std::string::npos) part->SetActive(true);
    }
    DbLog::Log("Loaded Player Ship");
}

// ---- Flying

void RiderIvuduPlayerController::OnFrame() {
    // Comes before the test of isMoveOk, which Die has cleared by then; otherwise the ship would
    // hang in the air.
    if (isFallen) return Fall();
    if (!isMoveOk || Clock::delta() == 0) return;
    // A finger goes before the keys, and the keys before the stick; each is asked only if the one
    // before gives 0.
    if (!playerInput->CheckScreenTapMoving()) playerInput->CheckInputMoving();
    // Input is positive to the right, but z is positive to the left, hence the minus.
    Steer(-playerInput->inputHorizontal);
    CountDown();
    // With the laser the ground isn't tested, so the ship flies across gaps. CountDown has run
    // already, so in the frame in which the laser ends, a gap counts again.
    if (inLaserMode()) {
        FireLaser();
    } else if (!IsOverGround()) {
        // Set before Die, because the game-over handler asks hasFallen to decide whether to shake
        // the camera.
        isFallen = true;
        return Die(0.5f);
    }
}

bool RiderIvuduPlayerInput::SetInput(float p_horizontal) {
    // While input is off, each check finds 0 and reports that the player doesn't steer.
    inputHorizontal = isAllowInput ? p_horizontal : 0;
    return inputHorizontal != 0;
}

// A and D together steer to the left.
bool RiderIvuduPlayerInput::CheckKeyMoving() { return SetInput(Input::IsHeld(KeyCode::A) ? -1.f : Input::RawAxis("Horizontal")); }
bool RiderIvuduPlayerInput::CheckJoystickMoving() { return SetInput(movement_joystick ? movement_joystick->x : 0); }

bool RiderIvuduPlayerInput::CheckScreenTapMoving() {
    const TouchPoint* latest = nullptr;  // if both thumbs are down, the one that came last counts
    for (const TouchPoint& finger : Input::touches())
        if (finger.isDown() && !Touches::IsOverInterface(finger.finger) && (!latest || finger.since > latest->since)) latest = &finger;
    if (!latest) return SetInput(0);
    const float fromMiddle = latest->position.x - static_cast<float>(Screen::width()) / 2;
    // On a screen 1000 wide, a finger at 300 is 200 left of the middle and gives -1. Exactly in
    // the middle, the last direction stays.
    return SetInput(fromMiddle < 0 ? -1.f : fromMiddle > 0 ? 1.f : inputHorizontal);
}

void RiderIvuduPlayerController::Steer(float p_direction) {
    constexpr float LEVELLING_STEP = 0.02f;  // seconds; after each of them, a released ship levels out faster by its banking rate
    const float sideways = p_direction * turnSpeed * Clock::delta();
    const Vector3 place = object().position();
    object().SetPosition({place.x + speed() * Clock::delta(), place.y, std::clamp(place.z + sideways, -TRACK_EDGE, TRACK_EDGE)});
    sinceSteered = p_direction == 0 ? sinceSteered + Clock::delta() : 0;
    // With a turnSpeed of 10, the ship banks at 50 degrees per second. A tenth of a second after
    // release the factor is 5, which makes 250. It is at least 1, so the rate never drops below
    // the basic one.
    const float faster = std::max(1.f, sinceSteered / LEVELLING_STEP);
    bank = MoveTowards(bank, p_direction * turnAngle, turnSpeed * 5 * faster * Clock::delta());
    playerBody->SetLocalRotation(Quaternion::FromEuler({bank, 0, 0}));
    ShowSteering(p_direction);
}

void RiderIvuduPlayerController::ShowSteering(float p_direction) const {
    using Direction = ArcadeGameJoystick::JOYSTICK_DIRECTION;
    // A positive direction is to the left here, unlike in the input.
    arcadeJoystick->SetJoystickDirection(p_direction > 0 ? Direction::LEFT : p_direction < 0 ? Direction::RIGHT : Direction::NEUTRAL);
    arcadeGameButtonLeft->ShowPressed(p_direction > 0);
    arcadeGameButtonRight->ShowPressed(p_direction < 0);
}

bool RiderIvuduPlayerController::IsOverGround() const {
    constexpr float DEPTH = 5;
    // Triggers don't count as ground, nor does anything more than 5 units below.
    return bool(Physics::CastRay({object().position(), -Vector3::UP}, DEPTH, DEFAULT_LAYERS, Triggers::IGNORE));
}

void RiderIvuduPlayerController::Fall() {
    // Forward and down by the same distance, so the ship drops at 45 degrees. At a speed of 20
    // that is 10 units per second each way.
    const float distance = speed() / 2 * Clock::delta();
    object().SetPosition(object().position() + Vector3{distance, -distance, 0});
    playerBody->SetLocalRotation(playerBody->localRotation() * Quaternion::FromEuler({0, 0, -distance * 4}));
}

// ---- Power-ups

void RiderIvuduPlayerController::ActivateLaserMode() {
    Audio::Play(Sounds::COLLECT_LASER);
    // A second laser sets the time back to full and doesn't add to it: with 3 seconds left, it
    // becomes 8, not 11.
    laserLeft = laserModeTime;
    SetLaserState(true);
}

void RiderIvuduPlayerController::ActivateMagnetMode() {
    Audio::Play(Sounds::COLLECT_MAGNET);
    magnetLeft = magnetModeTime;
}

void RiderIvuduPlayerController::CountDown() {
    constexpr float WARNING = 0.25f;  // of the power-up's time
    // Returns true only in the frame in which the time crosses the warning mark, so the sound
    // plays once; for 8 seconds of laser, that is when 2 are left. The time ends at exactly 0,
    // which is reported once, and after that the function returns at once.
    const auto pass = [](float& p_left, float p_whole, const Callback<void(float)>& p_event) {
        if (p_left <= 0) return false;
        const float before = p_left / p_whole;
        p_left = std::max(0.f, p_left - Clock::delta());
        p_event(p_left / p_whole);
        return before > WARNING && p_left / p_whole <= WARNING;
    };
    if (pass(laserLeft, laserModeTime, EventUpdateLaserTimerMeter)) Audio::Play(Sounds::LASER_END);
    if (!inLaserMode()) SetLaserState(false);
    pass(magnetLeft, magnetModeTime, EventUpdateMagnetTimerMeter);
}

void RiderIvuduPlayerController::SetLaserState(bool p_isOn) {
    for (const Ref<SceneObject>& laser : listLaserPoint) laser->SetActive(p_isOn);
}

// Each beam destroys the first obstacle that it meets, so the next beam may meet another one.
void RiderIvuduPlayerController::FireLaser() {
    for (const Ref<SceneObject>& laser : listLaserPoint) {
        const Hit hit = Physics::CastRay({laser->position(), Vector3::RIGHT}, laserLength, DEFAULT_LAYERS, Triggers::IGNORE);
        // The ray stops at the first collider, so anything without this tag shields what is behind
        // it.
        if (!hit || hit.collider->object().tag != "Enemy") continue;
        pools->PlayEffect(*hitObstacle, hit.collider->object().position());
        hit.collider->object().SetActive(false);
        Audio::Play(Sounds::LASER_DESTROY);
        EventScore(1);
    }
}

// ---- Collisions

void RiderIvuduPlayerController::OnContactBegin(SceneObject& p_other) {
    // Keeps the ship from dying twice or collecting after a crash, and ignores contacts during a
    // pause.
    if (!isMoveOk) return;
    DbLog::Log(Text("Player Hit: ", p_other.name, " tagged: ", p_other.tag));
    // Items are looked for before the tag, so an item never counts as a crash.
    if (const auto item = p_other.GetInParents<RiderIvuduItem>()) return Collect(*item);
    if (p_other.tag != "Enemy") return;
    // A bomb vanishes as it explodes, but the ship still crashes below.
    if (const auto obstacle = p_other.GetInParents<RiderIvuduObstacle>(); obstacle && obstacle->obstacleType == Obstacle_Type::BOMB) {
        pools->PlayEffect(*hitObstacle, p_other.position());
        p_other.SetActive(false);
        Audio::Play(Sounds::BOMB_EXPLODE);
    }
    pools->PlayEffect(*lossEffect, object().position());
    Die(0.1f);
}

void RiderIvuduPlayerController::Collect(RiderIvuduItem& p_item) {
    constexpr int COIN_POINTS = 10;
    p_item.Take();
    pools->PlayEffect(*hitItem, object().position());
    switch (p_item.itemType) {
        case CollectItem_Type::COIN:
            Audio::Play(Sounds::COLLECT_COIN);
            EventScore(COIN_POINTS);
            break;
        case CollectItem_Type::LASER: ActivateLaserMode(); break;
        case CollectItem_Type::MAGNET: ActivateMagnetMode(); break;
        default: break;
    }
}

void RiderIvuduPlayerController::Die(float p_disappearAfter) {
    DbLog::Log("player died");
    // Stops steering, contacts and the camera at once, though the ship stays visible for a moment.
    isMoveOk = false;
    laserLeft = magnetLeft = 0;
    SetLaserState(false);
    // OnFrame no longer reaches Steer and CountDown, so the controls and both meters are set back
    // here.
    ShowSteering(0);
    EventUpdateLaserTimerMeter(0);
    EventUpdateMagnetTimerMeter(0);
    CallLater(p_disappearAfter, {this, [this] { object().SetActive(false); }});
    // Comes last, so that the handler finds the ship already stopped and its power-ups ended.
    EventPlayerDied();
}

// ---- The camera

void RiderIvuduCameraController::ResetToStartPos() {
    object().SetPosition(cameraStartPoint);
    // SmoothDamp keeps its speed in here; what is left from the last run would push the camera off
    // at the start.
    velocity = {};
}

void RiderIvuduCameraController::ShakeCamera() { Shake::Start(object(), Vector3::ONE * 0.2f, 0.33f); }

void RiderIvuduCameraController::OnLateFrame() {
    constexpr float NO_LIMIT = 1e6f;
    // The camera must hold still after a crash, or following the ship would work against the
    // shake.
    if (!playerController->isMoveOk) return;
    const Vector3 place = object().position(), ship = playerController->object().position();
    // With the camera at x = -5 and the ship at 0, the lead is 5, and following begins once the
    // ship is past 0.5. Until then the distance is noted anew each frame; afterwards it stays
    // fixed, in later runs too.
    if (ship.x - place.x > distanceCamtoPlayer) {
        isFollow = true;
        object().SetPosition(SmoothDamp(place, ship + originalDistance, velocity, smoothTime, NO_LIMIT, Clock::delta()));
    } else if (!isFollow) {
        originalDistance = {place.x - ship.x, place.y - ship.y, cameraStartPoint.z};  // the ship starts in the middle, and may be steered already
    }
}

}  // namespace game::arcade::hoverrunner
