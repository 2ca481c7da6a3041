#pragma once

#include "game/character/input/InputComponentJoystick.h"
#include "game/character/machine/MachineBaseInput.h"

namespace game::dronerace {

// Flies the local player's drone: with the stick and the buttons on the screen, keys or a gamepad.
class DroneRaceDroneInput : public MachineBaseInput {
    EXPOSE(DroneRaceDroneInput, MachineBaseInput)
public:
    Ref<InputComponentJoystick> movement_joystick;
    bool isPressed_Drift = false;  // the button on the screen
    bool isAllowInput = false;

    void EnableInput() { isAllowInput = true; }
    void DisableInput() { isAllowInput = false; }
    void OnUsePowerUp_UI();

    void OnFrame() override;

    struct Controls {
        float steering = 0, throttle = 0;
        bool operator==(const Controls&) const = default;
    };
    // Turns the push of a stick into controls. A light push forward is full throttle, and half a push to the side is full steering.
    static Controls ControlsOf(float p_horizontal, float p_vertical);
};

}  // namespace game::dronerace
