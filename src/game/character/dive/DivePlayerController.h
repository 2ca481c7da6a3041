#pragma once

#include "game/character/PlayerBaseController.h"
#include "game/character/dive/PlayerState.h"

namespace game {

class DiveCameraController;
class DiveCharacterController;
class DiveCharacterInput;
class DiveCharacterLocomotion;

// A player as a sky diver, in a realm or in a race. Each move of the local diver is first reported as an action, so that a listener can broadcast it,
// and is applied when the action comes back.
class DivePlayerController : public PlayerBaseController {
    EXPOSE(DivePlayerController, PlayerBaseController, characterController, playerLocomotion)
public:
    Callback<void()> EventParachuteAlert;
    Callback<void(Player_MoveAction)> EventMoveAction;  // without a listener, moves are applied at once

    Player_State playerState = Player_State::NONE;
    bool isAllowParachute = false;
    Ref<DiveCharacterInput> playerInput;  // only for the local player
    Ref<DiveCharacterController> characterController;
    Ref<DiveCharacterLocomotion> playerLocomotion;
    Ref<DiveCameraController> playerCamera;

    void SetUserData(const Shared<UserData>& p_user) override;
    virtual void InitPlayer();

    void OnMoveAction(Player_MoveAction p_action);
    void DoActionMove(Player_MoveAction p_action);
    virtual void OnParachuteAlert();  // the diver is near the ground, and may open the parachute
    virtual void ForceParachute();    // the diver is so near the ground that the parachute opens by itself
    void LandPlayer(bool p_isSuccess);

    void ZoomOutCamera();
    void CallDestroy() override;

protected:
    virtual Ref<DiveCharacterInput> AddInput();
    virtual void FreeFall();
    virtual void Dive(bool p_dives);
    virtual bool StartParachute();  // returns false when it is not allowed
    virtual void OnLanded(bool /*p_isSuccess*/) {}

    void EnableInput();

private:
    bool isBelowAlert() const { return playerState >= Player_State::GLIDING; }
    void AllowParachute();
};

}  // namespace game
