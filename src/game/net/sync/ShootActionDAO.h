#pragma once

#include "engine/maths/Vector.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// A shot. Its fields depend on the kind of message: a bare trigger, without a target, at a target, or with origin and direction.
struct ShootActionDAO : BaseDAO<ShootActionDAO> {
    enum class Mode { START, QUICK, TARGET, DETAIL };

    std::string ToString() override;
    void Parse(std::string_view p_text) override;

    Mode mode = Mode::START;
    std::string weaponId;
    int delayMS = 0;  // the way to the server takes
    Vector3 position, direction, aimTarget;
    std::string target;  // id of what is aimed at
};

}  // namespace game
