#pragma once

#include "game/net/sync/SFSSyncTransformProcess.h"

namespace game {

class ShipLocomotion;

// Lets a remote pilot's ship fly to each received position by its own motor, so that it accelerates, brakes and takes its curves as a ship does.
class SFSSyncShipLocomotionProcess : public SFSSyncTransformProcess {
    EXPOSE(SFSSyncShipLocomotionProcess, SFSSyncTransformProcess)
public:
    void SetLocomotion(const Ref<ShipLocomotion>& p_locomotion);
    void CallDestroy() override;

protected:
    void ProcessPosition() override;
    void ProcessTarget() override;

private:
    Ref<ShipLocomotion> locomotion;
};

}  // namespace game
