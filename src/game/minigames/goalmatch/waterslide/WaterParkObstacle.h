#pragma once

#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::waterslide {

enum class ObstacleType { ANTI_GRAVITY_PAD, SPACE_DEBRIS, BOOST };

// An obstacle on the track that throws a racer up, slows them down or speeds them up. All but the pad disappear when a racer has met them. Each
// client decides that for the racers as it sees them.
class WaterParkObstacle : public Component {
    EXPOSE(WaterParkObstacle, Component, obstacleType, effect)
public:
    ObstacleType obstacleType = ObstacleType::ANTI_GRAVITY_PAD;
    Ref<ParticleSystem> effect;  // optional

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game::waterslide
