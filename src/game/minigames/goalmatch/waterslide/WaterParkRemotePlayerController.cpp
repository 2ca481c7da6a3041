#include "game/minigames/goalmatch/waterslide/WaterParkRemotePlayerController.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace game::waterslide {

REGISTER(WaterParkRemotePlayerController)
REGISTER(WaterParkArcticRemotePlayer)

void WaterParkRemotePlayerController::OnFrame() {
    if (isOut) return;
    if (Clock::isPast(boostEnd)) StopBoost();
    if (const bool wasOnRoad = std::exchange(onRoad, IsOverSlide()); wasOnRoad != onRoad) {
        animator().FlyAnim(!onRoad);
        StopBoost();
    }
    if (onRoad) ShowTrailFor(AngleBetween(0, object().rotation().euler().z));
    else StopTrailEffects();
}

// Keeps racers above what they fall into or onto: their fall is predicted, and would lead far below it.
void WaterParkRemotePlayerController::OnLateFrame() {
    constexpr float SUNK = 1, LEVEL = 0.1f;  // metres: the most in a frame, and by which a racer on the slide may be below it
    const Vector3 place = object().position();
    const Hit ground = Physics::CastRay({place + Vector3::UP * SUNK, -Vector3::UP}, SUNK - LEVEL, DEFAULT_LAYERS, Triggers::IGNORE);
    const std::string tag = ground ? ground.collider->object().tag : "";
    const float least = tag == TrackTag::SLIDE || tag == TrackTag::LANDING_ZONE ? std::max(lowest, ground.point.y - LEVEL) : lowest;
    if (place.y < least) object().SetPosition({place.x, least, place.z});
}

void WaterParkRemotePlayerController::Leave() {
    isOut = true;
    StopBoost();
    StopTrailEffects();
}

void WaterParkRemotePlayerController::TouchTrigger(Collider& p_other) {
    const std::string& tag = p_other.object().tag;
    if (tag == TrackTag::FINISH) {
        Leave();
        animator().DiveAnim();
    } else if (tag == TrackTag::POOL) {
        onWater = true;
    } else if (tag == TrackTag::BLOCK && std::exchange(onWater, false)) {
        OnWaterFail();
    }
}

void WaterParkRemotePlayerController::OnWaterFail() {
    Leave();
    Splash();
    animator().SwimAnim();
}

void WaterParkRemotePlayerController::OnLandFail() {
    Leave();
    landFail->Play();
    animator().GameoverAnim();
}

void WaterParkArcticRemotePlayer::TouchTrigger(Collider& p_other) {
    const std::string& tag = p_other.object().tag;
    if (tag == TrackTag::FINISH) Leave();
    if (tag != TrackTag::LANDING_ZONE || std::exchange(onWater, true)) return;
    lowest = p_other.bounds().max.y;
    Leave();
    animator().FlyAnim(false);
    landSuccess->Play();
}

// From now on the sled appears where its client puts it. With interpolation and prediction it would fly to the goal, and past it.
void WaterParkArcticRemotePlayer::OnLandFail() {
    syncTransform->syncMode = SFSSyncMode::NONE;
    syncTransform->SetSyncProcess(*syncTransform->process);
    Leave();
    landFail->Play();
    animator().FlyAnim(false);
}

}  // namespace game::waterslide
