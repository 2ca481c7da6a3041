/*
 * Sends shots and parses actions; Parse adds a bar, so that a bare "defend" becomes "defend|" and
 * has an empty target.
 */
#include "game/minigames/samples/multiplayer/SampleSyncGameAction.h"

#include "engine/object/Register.h"

namespace game::sample_multiplayer {

REGISTER(SampleSyncGameAction)

void GameActionDAO::Parse(std::string_view p_text) { BaseDAO::Parse(Text(p_text, "|")); }

void SampleSyncGameAction::SendShoot(const std::string& p_target) {
    const Shared<GameActionDAO> shot = NewAction(ACTION_SHOT);
    shot->target = p_target;
    SendAction(*shot);
}

}  // namespace game::sample_multiplayer
