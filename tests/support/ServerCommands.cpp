// What tests ask of the server besides its own commands.
#include "server/Command.h"

namespace server {

// As if that player's client had sent nothing for a while.
static void FallSilent(Call& p_call) {
    if (Player* player = p_call.zone.FindPlayer(p_call.params.Get<std::string>("ur"))) player->lastChange = {};
}
COMMAND("test.fallSilent", FallSilent)

// Both at once: in between, the player's game could say something.
static void KickAsSilent(Call& p_call) {
    FallSilent(p_call);
    Command::Find("game.kickPlayer")->run(p_call);
}
COMMAND("test.kickAsSilent", KickAsSilent)

}  // namespace server
