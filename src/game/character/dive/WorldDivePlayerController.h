#pragma once

#include "game/character/PlayerBaseController.h"
#include "game/character/dive/PlayerState.h"
#include "game/world/player/WorldPlayerConfig.h"

namespace game {

class DiveCameraController;
class WorldDiveCharacterController;
class WorldDiveCharacterInput;
class WorldDiveCharacterLocomotion;

// The player as a sky diver: a second controller on the same object, active while in the air. Each move is first reported as an action, so that a
// listener can broadcast it, and is applied when it comes back.
class WorldDivePlayerController : public PlayerBaseController {
    EXPOSE(WorldDivePlayerController, PlayerBaseController, characterController, playerLocomotion, playerDiveConfig)
public:
    Callback<void()> EventParachuteAlert;
    Callback<void(Player_MoveAction)> EventMoveAction;  // without one he does it at once
    Callback<void()> EventPlayerDecent;                 // he has landed

    Player_State playerState = Player_State::NONE;
    bool isAllowParachute = false;
    Ref<WorldDiveCharacterInput> playerInput;  // the local player's
    Ref<WorldDiveCharacterController> characterController;
    Ref<WorldDiveCharacterLocomotion> playerLocomotion;
    Ref<DiveCameraController> playerCamera;
    WorldPlayerConfig playerDiveConfig;

    void SetUserData(const Shared<UserData>& p_user) override;
    void InitPlayer();
    void DeInitPlayer();  // gives him back the body that he walks with
    void StartGame();     // runs and jumps in half a second
    void StartDecent();   // at once

    void OnMoveAction(Player_MoveAction p_action);
    void DoActionMove(Player_MoveAction p_action);
    void OnParachuteAlert();  // he is near the ground
    void ForceParachute();    // so near that he has no choice
    void LandPlayer();

    void SetPlayerStartPos(const SceneObject& p_place) { object().SetPosition(p_place.position()); }
    void ZoomOutCamera();
    void CallDestroy() override;

    void OnCollisionBegin(const Collision& p_collision) override;

private:
    Routine RunAndFall();
    bool isBelowAlert() const { return playerState >= Player_State::GLIDING; }
    void FreeFall();
    void Dive(bool p_dives);
    void AllowParachute();
    void StartParachute();
    void EnableInput();

    WorldPlayerConfig playerBaseConfig;
};

}  // namespace game
