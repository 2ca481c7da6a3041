#pragma once

#include "game/character/dive/DivePlayerController.h"
#include "game/world/player/WorldPlayerConfig.h"

namespace game {

// The player who dives into a realm: a second controller on the object of the walking player, active while in the air.
class WorldDivePlayerController : public DivePlayerController {
    EXPOSE(WorldDivePlayerController, DivePlayerController, playerDiveConfig)
public:
    Callback<void()> EventPlayerDecent;  // the player has landed

    WorldPlayerConfig playerDiveConfig;

    void InitPlayer() override;
    void DeInitPlayer();  // returns the body to the walking player
    void StartGame();     // runs, and jumps after half a second
    void StartDecent();   // jumps at once

    void SetPlayerStartPos(const SceneObject& p_place) { object().SetPosition(p_place.position()); }
    void CallDestroy() override;

    void OnCollisionBegin(const Collision& p_collision) override;

protected:
    Ref<DiveCharacterInput> AddInput() override;
    void OnLanded(bool p_isSuccess) override;

private:
    Routine RunAndFall();

    WorldPlayerConfig playerBaseConfig;
};

}  // namespace game
