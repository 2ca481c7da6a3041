#include "game/minigames/arcade/common/ArcadeControls.h"

#include <algorithm>
#include <cmath>

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ArcadeGameJoystick)
REGISTER(ArcadeGameButton)

void ArcadeGameJoystick::SetJoystickDirection(JOYSTICK_DIRECTION p_direction) {
    static constexpr EnumTable<JOYSTICK_DIRECTION, const char*> SPRITES({"Joystick_Left", "Joystick_Down_Left", "Joystick_Down",
                                                                         "Joystick_Down_Right", "Joystick_Right", "Joystick_Up_Right", "Joystick_Up",
                                                                         "Joystick_Up_Left", "Joystick_Neutral"});
    const bool isAllowed = p_direction == JOYSTICK_DIRECTION::NEUTRAL || std::ranges::count(allowedJoystickMovement, p_direction) > 0;
    if (!disableMovement && isAllowed) joystickSprite->spriteName = SPRITES[p_direction];
}

ArcadeGameJoystick::JOYSTICK_DIRECTION ArcadeGameJoystick::GetDirectionOnAngle(float p_degrees) {
    constexpr int SECTORS = 8;
    const int sector = static_cast<int>(Round(p_degrees / (360.f / SECTORS)));
    return static_cast<JOYSTICK_DIRECTION>((sector % SECTORS + SECTORS) % SECTORS);
}

void ArcadeGameJoystick::OnFrame() {
    constexpr float TO_THE_LEFT = 180;
    if (!joystickComponent) return;
    const bool isPushed = joystickComponent->isPress() && (joystickComponent->x != 0 || joystickComponent->y != 0);
    SetJoystickDirection(isPushed ? GetDirectionOnAngle(joystickComponent->angle + TO_THE_LEFT) : JOYSTICK_DIRECTION::NEUTRAL);
}

}  // namespace game::arcade
