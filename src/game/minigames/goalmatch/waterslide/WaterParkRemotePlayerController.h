#pragma once

#include "game/minigames/goalmatch/waterslide/WaterParkPlayerBaseController.h"

namespace game::waterslide {

// The racer of another client, which moves them. What they do shows in what they touch.
class WaterParkRemotePlayerController : public WaterParkPlayerBaseController {
    EXPOSE(WaterParkRemotePlayerController, WaterParkPlayerBaseController)
public:
    virtual void OnLandFail();
    void OnWaterFail();

    void OnFrame() override;

protected:
    void TouchTrigger(Collider& p_other) override;
    void Leave();

    bool onWater = false;  // down behind the finish line

private:
    bool onRoad = true;
    bool isOut = false;  // of the race, as far as can be seen; what counts is what their client says
};

class WaterParkArcticRemotePlayer : public WaterParkRemotePlayerController {
    EXPOSE(WaterParkArcticRemotePlayer, WaterParkRemotePlayerController)
public:
    void OnLandFail() override;

protected:
    void TouchTrigger(Collider& p_other) override;
};

}  // namespace game::waterslide
