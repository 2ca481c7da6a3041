#include "game/minigames/rhythm/dj/DJGamePlayerController.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/rhythm/common/RhythmGameController.h"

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
    if (disableDuration > 0) SwitchStems(false);
    else if (!isSpecialLane) SwitchStems(true);
    disableDuration = std::max(disableDuration - Clock::delta(), 0.f);
}

bool DJGameLaneController::IsScratchedByTouch() {
    constexpr float FAR = 50;  // pixels
    for (const TouchPoint& touch : Input::touches())
        if ((touch.position - lastTouchPosition).length() > FAR) {
            lastTouchPosition = touch.position;
            return true;
        }
    return false;
}

// ---- The record

void DJGameDiscControl::OnPhysicsStep() { rb->AddOwnTorque(Vector3::FORWARD * spinSpeed); }

void DJGameDiscControl::Push(float p_speed) { rb->AddOwnTorque(Vector3::FORWARD * p_speed, ForceMode::VELOCITY_CHANGE); }

void DJGameDiscControl::SwipeUp() { Push(Random::Float(0, 1) > 0.5f ? 3 : -3); }

void DJGameDiscControl::OnFrame() {
    if (Input::IsDown(KeyCode::LEFT)) SwipeLeft();
    if (Input::IsDown(KeyCode::RIGHT)) SwipeRight();
    if (Input::IsDown(KeyCode::UP)) SwipeUp();
    if (Input::IsUp(KeyCode::LEFT) || Input::IsUp(KeyCode::RIGHT) || Input::IsUp(KeyCode::UP)) ResetVelocity();
}

}  // namespace game::rhythm
