/*
 * Builds the argument list with which a host application is started for trying out a game, from
 * the values that the derived handler returns, and gives the arena game's new rooms a stage to
 * start with.
 */
#include "game/minigames/battle/common/BattleGameHandlers.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/ServerConfig.h"

namespace game::battle {

REGISTER(BattleGameHandler)
REGISTER(BattleArenaGameHandler)
REGISTER(BattleTankGameHandler)
REGISTER(DesertBattleGameHandler)
REGISTER(EggHuntGameHandler)
REGISTER(IntroBattleGameHandler)
REGISTER(ArcticBattleGameHandler)

BattleGameHandler::Names BattleGameHandler::GetTestHostArguments(const Names&) {
    const TestHost host = testHost();
    // Runs once for each name, so user and room get separate numbers; without own names both stay
    // fixed.
    const auto number = [&] { return host.hasOwnNames ? ToText(Random::Int(100, 1'000'000)) : ""; };
    return {"-n",         "_host_test" + number(), "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", host.game + "TestRoom" + number(), "-rp", "", "-dt",
            host.modeData};
}

Table& BattleArenaGameHandler::InitCreateRoomVariables() {
    Table& variables = BattleGameHandler::InitCreateRoomVariables();
    variables[STAGE_ID] = 0;
    return variables;
}

}  // namespace game::battle
