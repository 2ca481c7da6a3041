#pragma once

#include "game/character/dive/PlayerState.h"
#include "game/net/sync/SFSSyncDiveAction.h"

namespace game {

class DiveCameraController;
class PlayerBaseController;
class WorldDivePlayerController;

// Lets the local player come down from the sky: he and the camera change over to diving, and back again where he lands. What he does on
// the way goes round the room.
class WorldDiveController : public Component {
    EXPOSE(WorldDiveController, Component, camCanvas, player_camera, dropAltitude, waterTrigger, DoDive, StopDive, StartParachute)
public:
    Ref<SceneObject> camCanvas;  // the controls on the screen until the parachute is open
    Ref<DiveCameraController> player_camera;
    float dropAltitude = 100;
    Ref<SceneObject> waterTrigger;  // water to land on, there only during the dive

    Ref<WorldDivePlayerController> mainPlayer;
    Ref<SFSSyncDiveAction> syncDiveAction;

    // For a player who has a WorldDivePlayerController as well. The camera is the one that he walks with.
    void Init(PlayerBaseController& p_player, const Ref<SceneObject>& p_camera);

    // For those controls.
    void DoDive();
    void StopDive();
    void StartParachute();

protected:
    virtual void Finish();  // there is one dive for each time that somebody enters a realm: its parts go

    Ref<PlayerBaseController> player;

private:
    void OnPlayerActionMove(Player_MoveAction p_action);
    void DoPlayerActionMove(DiveActionDAO& p_action);
    void OnPlayerDecent();
    void SwitchTo(bool p_dives);

    Ref<SceneObject> playerCamera;
};

}  // namespace game
