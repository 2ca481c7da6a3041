#pragma once

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

namespace game::sample_multiplayer {

// An action of Splash Tag: "shot|bob" or "defend|".
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, target); }
    void Parse(std::string_view p_text) override;  // the target may be missing

    std::string target;  // a login name
};

// The room-wide channel of Splash Tag.
class SampleSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(SampleSyncGameAction, MinigameSyncAction)
public:
    static constexpr const char *ACTION_SHOT = "shot", *ACTION_DEFEND = "defend";

    void SendShoot(const std::string& p_target);
    void SendDefend() { SendAction(*NewAction(ACTION_DEFEND)); }
};

}  // namespace game::sample_multiplayer
