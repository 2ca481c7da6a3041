#pragma once

#include "game/net/sync/BaseDAO.h"

namespace game {

// An action of the realm's shooter mode.
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, player, target, damage); }

    std::string player;
    std::string target;
    float damage = 0;
};

}  // namespace game
