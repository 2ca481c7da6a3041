/*
 * Fills a new action record with the player and the number of their instrument, and sends it to
 * the other players.
 */
#include "game/minigames/rhythm/band/BandGameSyncGameAction.h"

#include "engine/object/Register.h"

namespace game::rhythm {

REGISTER(BandGameSyncGameAction)

void BandGameSyncGameAction::Send(std::string_view p_action, const std::string& p_playerUser, int p_instrument) {
    const Shared<GameActionDAO> record = NewActionOf(p_action, p_playerUser);
    record->instrumentID = p_instrument;
    SendAction(*record);
}

}  // namespace game::rhythm
