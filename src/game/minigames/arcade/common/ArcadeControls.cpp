/*
 * Draws the stick and buttons of a cabinet from the player's input. Each frame the stick turns
 * keys, mouse or screen stick into a push, the push into an angle, and the angle into one of eight
 * sprites.
 */
#include "game/minigames/arcade/common/ArcadeControls.h"

#include <algorithm>
#include <cmath>

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ArcadeGameJoystick)
REGISTER(ArcadeGameButton)

void ArcadeGameJoystick::SetJoystickDirection(JOYSTICK_DIRECTION p_direction) {
    // The order must match that of the enum.
    static constexpr EnumTable<JOYSTICK_DIRECTION, const char*> SPRITES({"Joystick_Left", "Joystick_Down_Left", "Joystick_Down",
                                                                         "Joystick_Down_Right", "Joystick_Right", "Joystick_Up_Right", "Joystick_Up",
                                                                         "Joystick_Up_Left", "Joystick_Neutral"});
    if (disableMovement) return;
    joystick_direction = p_direction;
    // A direction that is not allowed is still recorded, but the previous sprite stays. Neutral
    // needs no entry in the list.
    const bool isAllowed = p_direction == JOYSTICK_DIRECTION::NEUTRAL || std::ranges::count(allowedJoystickMovement, p_direction) > 0;
    if (isAllowed) joystickSprite->spriteName = SPRITES[p_direction];
}

ArcadeGameJoystick::JOYSTICK_DIRECTION ArcadeGameJoystick::GetDirectionOnAngle(float p_degrees) {
    constexpr int SECTORS = 8;
    const int sector = static_cast<int>(Round(p_degrees / (360.f / SECTORS)));
    // The double remainder also wraps negative angles: 100 degrees gives sector 2, DOWN, and -45
    // gives -1, which becomes 7, UP_LEFT.
    return static_cast<JOYSTICK_DIRECTION>((sector % SECTORS + SECTORS) % SECTORS);
}

void ArcadeGameJoystick::Lean(const Vector2& p_push) {
    constexpr float TO_THE_LEFT = 180;
    const float angle = std::atan2(p_push.y, p_push.x) * DEGREES;
    // The angle counts from the right, the enum from the left, hence the half turn: up is 90,
    // becomes 270 and gives sector 6, UP.
    SetJoystickDirection(p_push == Vector2() ? JOYSTICK_DIRECTION::NEUTRAL : GetDirectionOnAngle(angle + TO_THE_LEFT));
}

void ArcadeGameJoystick::OnFrame() {
    if (controlledBy == CONTROLS::KEYBOARD) KeyboardControl();
    if (controlledBy == CONTROLS::MOUSE) MouseControls();
    // Comes last, so a screen stick overrides keys and mouse, even with neutral while it is not
    // pressed.
    if (joystickComponent) Lean(joystickComponent->isPress() ? Vector2{joystickComponent->x, joystickComponent->y} : Vector2());
}

void ArcadeGameJoystick::KeyboardControl() {
    // Opposite keys held together cancel out to 0.
    const auto push = [](KeyCode p_back, KeyCode p_forth) { return static_cast<float>(Input::IsHeld(p_forth) - Input::IsHeld(p_back)); };
    Lean({push(left_key, right_key), push(down_key, up_key)});
}

void ArcadeGameJoystick::MouseControls() {
    if (!onPressed || Input::IsMouseHeld()) Lean(Touches::ToPlane(*targetPosition, Input::mousePosition()));
}

void ArcadeGameButton::OnCreate() {
    if (!buttonComponent) return;
    buttonComponent->EventPress.Add({this, [this] { ShowPressed(true); }});
    buttonComponent->EventRelease.Add({this, [this] { ShowPressed(false); }});
}

void ArcadeGameButton::OnFrame() {
    // When neither test holds, nothing is set, so light from the touch area or the game lasts.
    if (Input::IsHeld(button_key)) ShowPressed(true);
    else if (Input::IsUp(button_key)) ShowPressed(false);
}

}  // namespace game::arcade
