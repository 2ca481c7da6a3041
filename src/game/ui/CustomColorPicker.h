#pragma once

#include <vector>

#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"
#include "game/Engine.h"

namespace game {

enum class ColorPickerAreaType { WHEEL, HORIZONTAL };

// Picks a color from an image, a wheel or a strip, with a finger or the mouse.
class CustomColorPicker : public Component {
    EXPOSE(CustomColorPicker, Component, areaType, uiColorTexture, colors, indicator, spriteColor, border, isChangeIndicatorColor,
           isAutoHideIndicator, isHideAfterReleaseMouse, value, OnPressColorTexture, OnReleaseColorTexture, OnStartDragColorTexture)
public:
    Callback<void()> EventOnRelease;
    Callback<void(const Color&)> EventOnChangeColor;

    ColorPickerAreaType areaType = ColorPickerAreaType::WHEEL;
    Ref<Picture> uiColorTexture;  // by default a rainbow
    std::vector<Color> colors;    // the colors of a strip; empty: a rainbow
    Ref<SceneObject> indicator;   // marks the position of the color
    Ref<Widget> spriteColor;      // shows the color
    float border = 3;             // the distance from the rim of the wheel that a finger cannot enter
    bool isChangeIndicatorColor = false;
    bool isAutoHideIndicator = false;  // only visible while a finger is down
    bool isHideAfterReleaseMouse = false;
    Color value;

    bool isShowing() const { return object().isActiveSelf(); }
    void Init();
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void SetColor(const Color& p_color, bool p_throwChangeEvent = true);
    void CallDestroy() { object().Destroy(); }

    // Returns the color under the finger on the picker, or else under the mouse, and moves the indicator there.
    virtual Color GetColorAtMousePos();
    virtual void GetSetColorAtMousePos() { SetColor(GetColorAtMousePos()); }

    virtual void OnPressColorTexture();
    virtual void OnReleaseColorTexture();
    virtual void OnStartDragColorTexture() {}  // keeps a scroll view around the picker from scrolling

    void OnStart() override { Init(); }
    void OnFrame() override;

protected:
    bool isIgnored = false;  // the touch is the rest of a double tap

private:
    Color GetWheelColorAtMousePos(const Vector2& p_point);
    Color GetHorizontalColorAtMousePos(const Vector2& p_point);
    void ShowIndicator(bool p_show);

    int finger = Touches::NOBODY;  // the finger on the picker
    bool isInitted = false;
};

// A color slider of the avatar editor. It plays a sound when it is released.
class AvatarCreatorColorSlider : public CustomColorPicker {
    EXPOSE(AvatarCreatorColorSlider, CustomColorPicker, isDecalColors, setToRed, setToGreen, setToBlue)
public:
    bool isDecalColors = false, setToRed = false, setToGreen = false, setToBlue = false;  // the colors that the editor changes with it

    void OnReleaseColorTexture() override;
};

}  // namespace game
