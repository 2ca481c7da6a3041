/*
 * Packs an event of the dive, with the player's user name, into one record and passes it to
 * SendAction, which by default handles it here too.
 */
#include "game/net/sync/SFSSyncDiveAction.h"

#include "engine/object/Register.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(SFSSyncDiveAction)

void SFSSyncDiveAction::Send(std::string_view p_action, int p_int1, std::string_view p_target, int p_int2, int p_int3) {
    const auto action = DiveActionDAO::GetNewDAO();
    action->user = SFSManager::userName();
    action->action = p_action;
    action->target = p_target;
    action->int1 = p_int1;
    action->int2 = p_int2;
    action->int3 = p_int3;
    SendAction(*action);
}

}  // namespace game
