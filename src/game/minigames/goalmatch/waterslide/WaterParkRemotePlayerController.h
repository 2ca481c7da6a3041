#pragma once

#include "game/minigames/goalmatch/waterslide/WaterParkPlayerBaseController.h"

namespace game::waterslide {

// The racer of another client, which moves them. This client shows what happens to them from the colliders that they touch.
class WaterParkRemotePlayerController : public WaterParkPlayerBaseController {
    EXPOSE(WaterParkRemotePlayerController, WaterParkPlayerBaseController)
public:
    virtual void OnLandFail();
    void OnWaterFail();

    void OnFrame() override;
    void OnLateFrame() override;

protected:
    void TouchTrigger(Collider& p_other) override;
    void Leave();

    bool onWater = false;   // over the pool, or for a sled on the ground behind the finish line
    float lowest = -0.85f;  // the height at which swimmers tread water, and later that of the ground on which a sled has landed

private:
    bool onRoad = true;
    bool isOut = false;  // seems to be out of the race; only their own client decides that
};

class WaterParkArcticRemotePlayer : public WaterParkRemotePlayerController {
    EXPOSE(WaterParkArcticRemotePlayer, WaterParkRemotePlayerController)
public:
    void OnLandFail() override;

protected:
    void TouchTrigger(Collider& p_other) override;
};

}  // namespace game::waterslide
