#pragma once

#include "game/character/input/InputScheme.h"

namespace game {

// A scheme for players who only have a mouse: the left button picks and drags things, and the right one turns the camera. InputController does not
// select it, since there the mouse is a finger.
class InputSchemeMouse : public InputScheme {
public:
    static constexpr InputSchemeType type = InputSchemeType::MOUSE;

    bool isHasMainTouch() const override { return mainTouchIndex == LEFT; }
    bool CheckAllowRaycast() const override { return isAllowInput; }
    bool CheckCameraRotateBegin() const override;
    bool CheckCameraRotateEnd() const override;

    void UpdateAllInput() override;
    void CleanUpInput() override;

private:
    static constexpr int LEFT = 0, RIGHT = 1;

    void UpdateButton(int p_button, Vector2& p_position, Vector2& p_pressInitPosition);
};

}  // namespace game
