/*
 * Keeps what local and remote racers have in common: the idle test, the boost timer, the trail and
 * the splash. Each change of the trail goes through ShowTrail, which remembers the present one, so
 * that ShowTrailFor can be called in every step without starting the particles anew.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerBaseController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/minigames/framework/MinigameResult.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"

namespace game::waterslide {

REGISTER(WaterParkCharacterController)
REGISTER(WaterParkUIHandler)
REGISTER(WaterParkPlayerBaseController)

void WaterParkCharacterController::Set(NameHash p_parameter, bool p_value) {
    // A state that is set before the model is loaded is dropped, not kept for later.
    if (isModelLoaded()) modelController->animator->SetBool(p_parameter, p_value);
}

void WaterParkUIHandler::SetPlayerRank(int p_rank) { rankingTxt->text = RankText(p_rank); }

void WaterParkPlayerBaseController::CheckPosition() {
    constexpr float LEAST_MOVE = 1, IDLE_SECONDS = 20;  // connections may stall for some seconds
    // Moves do not add up over several calls: two of 0.6 metres count as standing still, because
    // lastPosition is renewed each time.
    if (Distance(lastPosition, object().position()) >= LEAST_MOVE) idleTime = Clock::timeIn(IDLE_SECONDS);
    isIdle = !hasFinished && Clock::isPast(idleTime);
    lastPosition = object().position();
}

void WaterParkPlayerBaseController::BoostSpeed() {
    onBoost = true;
    // A second boost starts the five seconds again and does not add to them.
    boostEnd = Clock::timeIn(BOOST_SECONDS);
}

// Predicts positions between the received records: at these speeds, other racers would otherwise jerk from record to record.
void WaterParkPlayerBaseController::FollowSyncTransform(bool p_follow) {
    PlayerDataController::FollowSyncTransform(p_follow);
    // The test keeps a repeated call from adding a second process.
    if (p_follow && !syncTransform->process) syncTransform->AddSyncProcess<SFSSyncVehicleProcess>();
}

bool WaterParkPlayerBaseController::IsOverSlide() const {
    constexpr float REACH = 1.5f;
    // Triggers are left out, so only a solid part of the slide counts, on whichever side of the
    // racer it lies.
    return std::ranges::any_of(Physics::FindInSphere(object().position(), REACH, DEFAULT_LAYERS, Triggers::IGNORE),
                               [](const Ref<Collider>& p_collider) { return p_collider->object().tag == TrackTag::SLIDE; });
}

// ---- Effects

void WaterParkPlayerBaseController::ShowTrailFor(float p_roll) {
    constexpr float STEEP = 30;
    if (onBoost) ShowTrail(Trail::BOOST);
    else ShowTrail(std::abs(p_roll) > STEEP ? Trail::NONE : Trail::WATER);
}

void WaterParkPlayerBaseController::ShowTrail(Trail p_trail) {
    if (std::exchange(trail, p_trail) == p_trail) return;
    bubbleParticles->Stop();
    boostParticles->Stop();
    if (trail != Trail::NONE) (trail == Trail::WATER ? bubbleParticles : boostParticles)->Play();
}

void WaterParkPlayerBaseController::Splash() {
    landSuccess->object().SetParent(nullptr);
    landSuccess->object().SetRotation(Quaternion::FromEuler({-90, 0, 0}));  // upwards
    landSuccess->Play();
}

}  // namespace game::waterslide
