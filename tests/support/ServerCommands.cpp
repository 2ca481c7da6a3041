// Additional server commands for tests.
#include "server/Command.h"

namespace server {

// Makes a player count as silent, as if their client had sent nothing for a while.
static void FallSilent(Call& p_call) {
    if (Player* player = p_call.zone.FindPlayer(p_call.params.Get<std::string>("ur"))) player->lastChange = {};
}
COMMAND("test.fallSilent", FallSilent)

// Does both in one command, since the player's game could send something in between.
static void KickAsSilent(Call& p_call) {
    FallSilent(p_call);
    Command::Find("game.kickPlayer")->run(p_call);
}
COMMAND("test.kickAsSilent", KickAsSilent)

}  // namespace server
