/*
 * Answers a racer's touch with a boost, a slowdown or a launch, then plays the effect and removes
 * the obstacle unless it is a pad.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkObstacle.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerBaseController.h"

namespace game::waterslide {

REGISTER(WaterParkObstacle)

void WaterParkObstacle::OnTriggerBegin(Collider& p_other) {
    const auto racer = p_other.bodyObject().Get<WaterParkPlayerBaseController>();
    if (!racer) return;
    if (obstacleType == ObstacleType::BOOST) racer->BoostSpeed();
    else if (obstacleType == ObstacleType::SPACE_DEBRIS) racer->ReduceSpeed();
    else racer->LaunchUp();

    constexpr float LONGEST_EFFECT = 3;  // seconds
    const bool isLeft = obstacleType != ObstacleType::ANTI_GRAVITY_PAD;
    // The effect moves up to the obstacle's parent, or it would be destroyed along with the
    // obstacle before it has played.
    if (effect && isLeft) {
        effect->object().SetParent(object().parent());
        effect->object().Destroy(LONGEST_EFFECT);
    }
    if (effect) effect->Play();
    if (isLeft) object().Destroy();
}

}  // namespace game::waterslide
