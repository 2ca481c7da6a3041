/*
 * Reads the stick on the screen, or else the input axes, in each frame and hands the result to the
 * drone's locomotion, which uses it in its physics steps. ControlsOf is static and keeps no state,
 * so the locomotion calls it to shape the raw values.
 */
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneInput.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/minigames/courserace/dronerace/drone/DroneRaceDroneLocomotion.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"

namespace game::dronerace {

REGISTER(DroneRaceDroneInput)

DroneRaceDroneInput::Controls DroneRaceDroneInput::ControlsOf(float p_horizontal, float p_vertical) {
    constexpr float FULL_THROTTLE = 0.1f, FULL_STEERING = 0.5f;
    Controls controls{p_horizontal, p_vertical >= FULL_THROTTLE ? 1 : p_vertical};
    // Steering snaps to full only at full throttle: (-0.6, 0.1) becomes (-1, 1), but (-0.6, 0.05)
    // stays as it is.
    if (controls.throttle >= 1 && std::abs(p_horizontal) >= FULL_STEERING) controls.steering = std::copysign(1.f, p_horizontal);
    return controls;
}

void DroneRaceDroneInput::OnFrame() {
    // Without input the locomotion keeps the last values it was given.
    if (!isAllowInput) return;
    const bool isStickPushed = movement_joystick && (movement_joystick->x != 0 || movement_joystick->y != 0);
    inputHorizontal = isStickPushed ? movement_joystick->x : Input::Axis("Horizontal");
    inputVertical = isStickPushed ? movement_joystick->y : Input::Axis("Vertical");

    const Ref<DroneRaceDroneLocomotion> drone = locomotion.As<DroneRaceDroneLocomotion>();
    drone->UpdateMovementInput(inputHorizontal, inputVertical);
    drone->isDrifting = isPressed_Drift || Input::IsHeld("Jump");
    // Holding the button asks for the power-up in every frame.
    if (Input::IsHeld("Fire1")) OnUsePowerUp_UI();
}

void DroneRaceDroneInput::OnUsePowerUp_UI() { object().Get<DroneRacePowerUpController>()->OnUsePowerUp(); }

}  // namespace game::dronerace
