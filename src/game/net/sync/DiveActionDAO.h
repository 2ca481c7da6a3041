#pragma once

#include "game/net/sync/BaseDAO.h"

namespace game {

// An action of a sky dive into a realm. The meaning of the numbers depends on the action.
struct DiveActionDAO : BaseDAO<DiveActionDAO> {
    auto Fields() { return std::tie(action, target, int1, int2, int3); }

    std::string target;
    int int1 = 0, int2 = 0, int3 = 0;
};

}  // namespace game
