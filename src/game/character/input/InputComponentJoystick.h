#pragma once

#include "engine/ui/Sprite.h"
#include "game/character/input/InputComponent.h"

namespace game {

// The base of on-screen sticks and pads: it follows the finger that holds it, and rests at 0.
class InputComponentJoystick : public InputComponent {
    EXPOSE(InputComponentJoystick, InputComponent, background, joystickDirection, radius, minValue)
public:
    Ref<Sprite> background;              // from whose middle it is pushed
    Ref<SceneObject> joystickDirection;  // optional: shown while it is pushed, and turned there from pointing up
    float radius = 0;                    // as far as it goes; none is half the width of the background
    float minValue = 0.15f;              // up to this part of the radius it rests

    float x = 0, y = 0;        // from -1 to 1
    float rawX = 0, rawY = 0;  // where the finger is; beyond the radius it is more than 1 away
    float angle = 0;           // towards the finger, in degrees: 0 is right, 90 up
    Vector2 direction;         // likewise, in units of the interface

    void FrameStep() override;

protected:
    virtual void Follow(const Vector2& p_pixels);
    void Release() override;
    void Push(const Vector2& p_push);
    float reach() const { return radius > 0 ? radius : background->size.x / 2; }
};

}  // namespace game
