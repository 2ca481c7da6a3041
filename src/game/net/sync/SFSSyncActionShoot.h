#pragma once

#include "game/net/sync/SFSSyncAction.h"
#include "game/net/sync/ShootActionDAO.h"

namespace game {

// Synchronises a weapon's shots.
class SFSSyncActionShoot : public SFSSyncAction<ShootActionDAO> {
    EXPOSE(SFSSyncActionShoot, SFSSyncAction)
public:
    // The state of the weapon that a shot message contains.
    struct Weapon {
        std::string owner, weaponId;
        Vector3 aimTarget, startPosition;
        Ref<SceneObject> followTarget;  // for homing projectiles
    };

    SFSSyncActionShoot() { dataHead = "sh"; }

    void StartShoot(const Weapon& p_weapon, bool p_isForwardBack) { Send(ShootActionDAO::Mode::START, p_weapon, {}, "", p_isForwardBack); }
    void QuickShoot(const Weapon& p_weapon, bool p_isForwardBack) { Send(ShootActionDAO::Mode::QUICK, p_weapon, {}, "", p_isForwardBack); }
    void TargetShoot(const Weapon& p_weapon, const std::string& p_targetId, bool p_isForwardBack) {
        Send(ShootActionDAO::Mode::TARGET, p_weapon, {}, p_targetId, p_isForwardBack);
    }
    void DetailShoot(const Weapon& p_weapon, Vector3 p_direction, const std::string& p_targetId, bool p_isForwardBack) {
        Send(ShootActionDAO::Mode::DETAIL, p_weapon, p_direction, p_targetId, p_isForwardBack);
    }

    ActionProcess EventReceivedData;
    double receivedUntil = 0;  // the time by which all shots received so far would have been fired, one after the other

protected:
    void ReceivedActionDAO(ShootActionDAO& p_action) override { EventReceivedData(p_action); }

private:
    void Send(ShootActionDAO::Mode p_mode, const Weapon& p_weapon, Vector3 p_direction, const std::string& p_targetId, bool p_isForwardBack);
};

}  // namespace game
