#pragma once

#include "engine/ui/Sprite.h"
#include "game/character/input/InputComponent.h"

namespace game {

// The base of on-screen sticks and pads. It follows the finger that holds it, and returns to 0 when released. While its button holds it, the right
// stick of a gamepad pulls it.
class InputComponentJoystick : public InputComponent {
    EXPOSE(InputComponentJoystick, InputComponent, background, joystickDirection, radius, minValue)
public:
    Ref<Sprite> background;              // the stick is pushed from its middle
    Ref<SceneObject> joystickDirection;  // optional: an arrow shown while the stick is pushed, which points up in its template
    float radius = 0;                    // the greatest distance of the knob; 0: half the width of the background
    float minValue = 0.15f;              // the dead zone, as a part of the radius

    float x = 0, y = 0;        // from -1 to 1
    float rawX = 0, rawY = 0;  // the finger's position, more than 1 beyond the radius
    float angle = 0;           // the direction to the finger in degrees: 0 is right, 90 up
    Vector2 direction;         // from the middle to the finger, in units of the interface

    void FrameStep() override;
    void Release() override;

protected:
    virtual void Follow(const Vector2& p_pixels);
    virtual void Pull(const Vector2& p_direction);
    void Press(int p_touch) override;
    void Push(const Vector2& p_push);
    float reach() const { return radius > 0 ? radius : background->size.x / 2; }

private:
    void TakeRestingThumb();

    bool isShown = false;
    int earlyTouch = Touches::NOBODY;  // a finger that takes the stick: it came before input was allowed, or from another stick
};

}  // namespace game
