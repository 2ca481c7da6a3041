#pragma once

#include "game/character/dive/DivePlayerController.h"
#include "game/world/player/WorldPlayerConfig.h"

namespace game {

// The player who dives into a realm: a second controller on the object of the one who walks, active while in the air.
class WorldDivePlayerController : public DivePlayerController {
    EXPOSE(WorldDivePlayerController, DivePlayerController, playerDiveConfig)
public:
    Callback<void()> EventPlayerDecent;  // they have landed

    WorldPlayerConfig playerDiveConfig;

    void InitPlayer() override;
    void DeInitPlayer();  // gives them back the body that they walk with
    void StartGame();     // runs and jumps in half a second
    void StartDecent();   // at once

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
