/*
 * Lets a lane switch its stem on and off through the game controller, and lets the records spin. A
 * miss starts a countdown that keeps the stem silent until it has run out. Swipes on the scratch
 * lane go on to all records, which also read the keys themselves, and both ways end in a push on
 * the rigid body.
 */
#include "game/minigames/rhythm/dj/DJGamePlayerController.h"

#include <algorithm>

#include "engine/input/PlayKeys.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/rhythm/dj/DJGameController.h"

namespace game::rhythm {

REGISTER(DJGameLaneController)
REGISTER(DJGameNoteObject)
REGISTER(DJGamePlayerController)
REGISTER(DJGameDiscControl)

void DJGameLaneController::SwitchStems(bool p_on) { gameController->SwitchStems(laneNumber, p_on); }

void DJGameLaneController::DisableTrack() {
    constexpr float SILENCE = 0.5f;
    disableDuration = SILENCE;
}

void DJGameLaneController::UpdateStem() {
    // On the special lane the stem is only ever switched off here; nothing in this method brings
    // it back.
    if (disableDuration > 0) SwitchStems(false);
    else if (!isSpecialLane) SwitchStems(true);
    disableDuration = std::max(disableDuration - Clock::delta(), 0.f);
}

bool DJGameLaneController::ScratchSwipe() {
    constexpr float FAR = 50;  // pixels
    bool isMoved = false;
    for (const TouchPoint& touch : Input::touches()) {
        // An entry that exists is left alone, so a finger seen for the first time is measured
        // against its own position and doesn't count as moved.
        Vector2& last = lastTouchPositions.try_emplace(touch.finger, touch.position).first->second;
        if ((touch.position - last).length() <= FAR) continue;
        // The reference point moves only after more than 50 pixels, so slow movement adds up: 30
        // pixels and 30 more the same way make 60 and count.
        last = touch.position;
        isMoved = true;
    }
    return isMoved;
}

void DJGameLaneController::Swipe(KeyCode p_key) {
    RhythmLaneController::Swipe(p_key);
    if (!isSpecialLane) return;
    for (const Ref<DJGameDiscControl>& record : gameController.As<DJGameController>()->records) record->Swipe(p_key);
}

// ---- The record

void DJGameDiscControl::OnPhysicsStep() { rb->AddOwnTorque(Vector3::FORWARD * spinSpeed); }

void DJGameDiscControl::Push(float p_speed) { rb->AddOwnTorque(Vector3::FORWARD * p_speed, ForceMode::VELOCITY_CHANGE); }

void DJGameDiscControl::SwipeUp() { Push(Random::Float(0, 1) > 0.5f ? 3 : -3); }

void DJGameDiscControl::Swipe(KeyCode p_key) {
    if (p_key == KeyCode::LEFT) SwipeLeft();
    else if (p_key == KeyCode::RIGHT) SwipeRight();
    else if (p_key == KeyCode::UP) SwipeUp();
}

void DJGameDiscControl::OnFrame() {
    for (const KeyCode key : {KeyCode::LEFT, KeyCode::RIGHT, KeyCode::UP}) {
        if (PlayKeys::IsDown(key)) Swipe(key);
        // Letting go stops the record dead; the torque of OnPhysicsStep then spins it up again.
        if (PlayKeys::IsUp(key)) ResetVelocity();
    }
}

}  // namespace game::rhythm
