/*
 * Moves cameras and followers by a small step per frame, scaled by the length of the frame.
 * CameraRotator and Follow run by themselves in OnFrame, while CameraController waits for calls of
 * FollowPlayer and relies on the distance that OnCreate has measured.
 */
#include "game/minigames/arcade/spacehunter/SceneCameras.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(CameraController)
REGISTER(CameraRotator)
REGISTER(Follow)

static constexpr float NO_LIMIT = 1e6f;  // of the speed

// Keeps the starting distance along z: a camera at -10 and a ship at 0 give 10.
void CameraController::OnCreate() { originalZDistance = std::abs(std::abs(object().position().z) - std::abs(player->position().z)); }

void CameraController::FollowPlayer() {
    const Vector3 place = object().position(), ship = player->position();
    const float ahead = ship.z - place.z - originalZDistance;
    // With a distance of 10, a ship at 5 and a camera at -10 give 5, so the camera moves. At 0 or
    // less it stays where it is, sideways too.
    if (ahead > 0)
        object().SetPosition(SmoothDamp(place, place + Vector3{ship.x - place.x, 0, ahead}, velocity, smoothTime, NO_LIMIT, Clock::delta()));
}

Routine CameraController::MoveToMiddle(float p_seconds) {
    const Vector3 from = object().position();
    for (float timer = 0; timer < p_seconds; co_await NextFrame()) {
        // The time is added before the move, so the last pass reaches the full part and ends
        // exactly at x = 0. The minimum keeps a long frame from overshooting.
        timer += Clock::delta();
        object().SetPosition(Lerp(from, {0, from.y, from.z}, std::min(1.f, timer / p_seconds)));
    }
}

void CameraRotator::OnFrame() {
    constexpr float DEGREES_PER_SECOND = -10;
    object().SetRotation(Quaternion::About(Vector3::UP, DEGREES_PER_SECOND * Clock::delta()) * object().rotation());
}

void Follow::OnFrame() {
    object().SetPosition(SmoothDamp(object().position(), target->ToWorld(-Vector3::UP), velocity, smoothTime, NO_LIMIT, Clock::delta()));
}

}  // namespace game::arcade::spacehunter
