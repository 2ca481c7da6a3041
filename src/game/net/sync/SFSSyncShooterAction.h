/*
 * Offers typed calls for sending shooter events, which all end in one private function with the
 * same fields: action, player, target and damage. What the target holds depends on the action: a
 * flag as text for aiming and crouching, the shooter for a hit, the weapon for a change, the
 * killer for a death.
 */
#pragma once

#include "game/net/sync/GameActionDAO.h"
#include "game/net/sync/SFSSyncAction.h"

namespace game {

// Synchronises the actions of the realm's shooter mode: aiming, crouching, reloading, hits, deaths and changes of weapon. An action without a user is
// the local player's own.
class SFSSyncShooterAction : public SFSSyncAction<GameActionDAO> {
    EXPOSE(SFSSyncShooterAction, SFSSyncAction)
public:
    static constexpr std::string_view ACTION_AIM = "aim";
    static constexpr std::string_view ACTION_CROUCH = "crouch";
    static constexpr std::string_view ACTION_HIT = "hit";
    static constexpr std::string_view ACTION_HIT_ENEMY = "hitEnemy";
    static constexpr std::string_view ACTION_DIE = "die";
    static constexpr std::string_view ACTION_CHANGE_WEAPON = "changeWeapon";
    static constexpr std::string_view ACTION_RELOAD = "reload";

    SFSSyncShooterAction() { dataHead = "act"; }

    void SendAim(bool p_isAiming) { Send(ACTION_AIM, "", ToText(p_isAiming)); }
    void SendCrouch(bool p_isCrouching) { Send(ACTION_CROUCH, "", ToText(p_isCrouching)); }
    void SendHit(std::string_view p_shooter, float p_damage) { Send(ACTION_HIT, "", p_shooter, p_damage); }
    void SendHit(std::string_view p_user, std::string_view p_shooter, float p_damage) { Send(ACTION_HIT, p_user, p_shooter, p_damage); }
    void SendWeaponChange(std::string_view p_weaponId) { Send(ACTION_CHANGE_WEAPON, "", p_weaponId); }
    // The user comes first and the weapon second. Both are string views, so the compiler does not
    // notice if they are swapped.
    void SendWeaponChange(std::string_view p_user, std::string_view p_weaponId) { Send(ACTION_CHANGE_WEAPON, p_user, p_weaponId); }
    void SendReload() { Send(ACTION_RELOAD, "", ""); }
    void SendDie(std::string_view p_killer) { Send(ACTION_DIE, "", p_killer); }
    void SendDie(std::string_view p_user, std::string_view p_killer) { Send(ACTION_DIE, p_user, p_killer); }

private:
    // The damage stays 0 unless one of the SendHit overloads passes it.
    void Send(std::string_view p_action, std::string_view p_player, std::string_view p_target, float p_damage = 0);
};

}  // namespace game
