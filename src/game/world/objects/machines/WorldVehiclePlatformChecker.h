#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class Buoyancy;

// Tells whether a machine is near the ground, and whether it stands on it.
class WorldVehiclePlatformChecker {
public:
    Ref<Buoyancy> buoyancy;
    Ref<SceneObject> bottomObject;  // the machine's lowest block

    void AddPlatformChecker(const Ref<SceneObject>& p_bottomObject, const Ref<Buoyancy>& p_buoyancy);
    bool CheckForLand();      // whether the ground is less than 3 m below; checks again after 0.15 s at the earliest
    bool CheckForStanding();  // whether wheels have a grip
    bool isInLand() { return CheckForLand(); }
    bool isHasBuoyancy() const { return bool(buoyancy); }
    bool isInWater() const;
    Vector3 GetBottomPosition() const { return bottomObject->position(); }
    void Clear();
    void CallDestroy() { Clear(); }

private:
    double timerCheckLand = -1;  // real time
    float groundDistance = 0;    // metres
    bool _isInLand = false;
    bool isAddedBuoyancyAuto = false;
};

}  // namespace game
