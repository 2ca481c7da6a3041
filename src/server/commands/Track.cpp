// What the game tells of the time that players spend in it.

#include "server/Command.h"

namespace server {

// Each record holds all that came before it in the same session, so the latest one of a player is kept. The token stays out of it.
static void TrackSession(Call& p_call) {
    Table session = p_call.params;
    session.Remove("s");
    p_call.storage.Write("session", p_call.player.name, session);
}
COMMAND("tk.ts", TrackSession)

}  // namespace server
