#pragma once

#include "engine/maths/Vector.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// A shot. The fields depend on the mode: START only plays the animation, QUICK has no target, TARGET has one, and DETAIL adds origin and direction.
struct ShootActionDAO : BaseDAO<ShootActionDAO> {
    enum class Mode { START, QUICK, TARGET, DETAIL };

    std::string ToString() override;
    void Parse(std::string_view p_text) override;

    Mode mode = Mode::START;
    std::string weaponId;
    int delayMS = 0;  // the latency from the sender to the server
    Vector3 position, direction, aimTarget;
    std::string target;  // the id of the target object
};

}  // namespace game
