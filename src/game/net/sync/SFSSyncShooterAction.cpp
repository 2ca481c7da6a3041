/*
 * Fills a fresh action record with the local user's name and the given fields, then hands it to
 * the base class to be sent.
 */
#include "game/net/sync/SFSSyncShooterAction.h"

#include "engine/object/Register.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(SFSSyncShooterAction)

void SFSSyncShooterAction::Send(std::string_view p_action, std::string_view p_player, std::string_view p_target, float p_damage) {
    const auto action = GameActionDAO::GetNewDAO();
    action->user = SFSManager::userName();
    action->action = p_action;
    action->player = p_player;
    action->target = p_target;
    action->damage = p_damage;
    SendAction(*action);
}

}  // namespace game
