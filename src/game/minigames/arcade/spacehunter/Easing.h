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

// The part of the way that has been covered after a part of the time. The elastic ones swing beyond both ends.
float MatchedLerpType(LerpType p_type, float p_time);

// A routine that shows every part of the way from 0 to 1, the end included. It runs on while the game is paused.
Routine Animate(float p_seconds, LerpType p_type, std::function<void(float)> p_show, float p_delay = 0);

}  // namespace game::arcade::spacehunter
