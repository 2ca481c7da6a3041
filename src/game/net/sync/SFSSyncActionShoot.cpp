/*
 * Copies a weapon's state into a shot record and passes it to SendAction, which drops it unless
 * this object is a sender. The mode decides how much of the record is filled.
 */
#include "game/net/sync/SFSSyncActionShoot.h"

#include "engine/object/Register.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(SFSSyncActionShoot)

void SFSSyncActionShoot::Send(ShootActionDAO::Mode p_mode, const Weapon& p_weapon, Vector3 p_direction, const std::string& p_targetId,
                              bool p_isForwardBack) {
    const auto shot = ShootActionDAO::GetNewDAO();
    shot->user = p_weapon.owner;
    shot->weaponId = p_weapon.weaponId;
    shot->mode = p_mode;
    shot->delayMS = SFSManager::pingTime();
    // Relies on the order of the modes. An explicit target id takes precedence over the followed
    // object's name.
    if (p_mode >= ShootActionDAO::Mode::TARGET) {
        shot->aimTarget = p_weapon.aimTarget;
        shot->target = p_targetId.empty() && p_weapon.followTarget ? p_weapon.followTarget->name : p_targetId;
    }
    if (p_mode == ShootActionDAO::Mode::DETAIL) {
        shot->position = p_weapon.startPosition;
        shot->direction = p_direction;
    }
    SendAction(*shot, p_isForwardBack);
}

}  // namespace game
