#pragma once

#include "game/character/dive/PlayerState.h"
#include "game/core/EventManager.h"
#include "game/net/sync/SFSSyncDiveAction.h"

namespace game {

class DiveCameraController;
class PlayerBaseController;
class WorldController;
class WorldDivePlayerController;

// Drops the local player into a realm from the sky: it switches the avatar and the camera over to diving, and back on landing, and then destroys
// itself. The diver's moves are sent to the room.
class WorldDiveController : public Component {
    EXPOSE(WorldDiveController, Component, camCanvas, btnParachute, player_camera, dropAltitude, zones, waterTrigger, DoDive, StopDive,
           StartParachute)
public:
    static constexpr const char* FROM_ATLAS_SETTING = "frmAtlas";  // a stored setting; 1: the player enters the next realm from the sky

    Ref<SceneObject> camCanvas;     // the on-screen controls, which disappear when the parachute opens
    Ref<SceneObject> btnParachute;  // one of these controls, shown from the alert on
    Ref<DiveCameraController> player_camera;
    float dropAltitude = 100;       // metres
    Ref<SceneObject> zones;         // the DivePlayerDetection triggers; moved to the spawn point
    Ref<SceneObject> waterTrigger;  // a solid surface to land on; moved to the realm's water level

    Ref<WorldDivePlayerController> mainPlayer;
    Ref<SFSSyncDiveAction> syncDiveAction;

    void Init(WorldController& p_controller);
    void StartDive(PlayerBaseController& p_player, SceneObject& p_walkingCamera);  // p_player also has a WorldDivePlayerController

    // Handlers of the on-screen controls.
    void DoDive();
    void StopDive();
    void StartParachute();

private:
    void SwitchTo(bool p_dives);
    void OnPlayerActionMove(Player_MoveAction p_action);
    void DoPlayerActionMove(DiveActionDAO& p_action);
    void AnnounceParachute(bool p_isOpen) const;  // others follow a diver only by their transform
    void RepeatParachute() const;                 // for a player who has just arrived
    void OnParachuteAlert();
    void OnPlayerDecent();
    void DestroyDiver();

    Ref<WorldController> worldController;
    Ref<PlayerBaseController> player;
    Ref<SceneObject> walkingCamera;
    EventListeners listeners;
};

}  // namespace game
