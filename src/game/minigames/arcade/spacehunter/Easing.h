#pragma once

#include <functional>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

enum class LerpType {
    Liner,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
};

// The part of the way that is covered after a part of the time. The elastic types swing beyond both ends.
float MatchedLerpType(LerpType p_type, float p_time);

// Calls p_show in each frame with the part of the way, from 0 to exactly 1. It also runs while the game is paused.
Routine Animate(float p_seconds, LerpType p_type, std::function<void(float)> p_show, float p_delay = 0);

}  // namespace game::arcade::spacehunter
