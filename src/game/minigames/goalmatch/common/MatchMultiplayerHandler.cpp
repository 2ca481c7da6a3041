/*
 * Replaces whatever arguments are passed in with a list for a test host, in which the last value,
 * from the virtual testMode(), varies by game.
 */
#include "game/minigames/goalmatch/common/MatchMultiplayerHandler.h"

#include "engine/object/Register.h"
#include "game/core/ServerConfig.h"

namespace game::goalmatch {

REGISTER(MatchMultiplayerHandler)
REGISTER(SoccerMultiplayerHandler)
REGISTER(HockeyMultiplayerHandler)

MatchMultiplayerHandler::Names MatchMultiplayerHandler::GetTestHostArguments(const Names&) {
    return {"-n", "_host_test", "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "TestMultiplayerRoom", "-rp", "", "-dt", testMode()};
}

}  // namespace game::goalmatch
