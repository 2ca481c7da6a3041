#pragma once

#include "engine/maths/Vector.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

// The firing state of a weapon: whether it may shoot now, and when it has to be reloaded.
struct WeaponSlotProcess : Record {
    EXPOSE(WeaponSlotProcess, Record)
public:
    bool isReloading = false;
    Vector3 aimTarget;

    virtual void SetAimTarget(const Vector3& p_point) { aimTarget = p_point; }
    virtual bool CheckAndShoot() = 0;  // whether it did
    virtual void CheckReload() = 0;
};

}  // namespace game
