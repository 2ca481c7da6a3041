#pragma once

#include <vector>

#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"
#include "game/Engine.h"

namespace game {

enum class ColorPickerAreaType { WHEEL, HORIZONTAL };

// Picks a color from a picture of colors, a wheel or a strip, by the finger that moves over it.
class CustomColorPicker : public Component {
    EXPOSE(CustomColorPicker, Component, areaType, uiColorTexture, colors, indicator, spriteColor, border, isChangeIndicatorColor,
           isAutoHideIndicator, isHideAfterReleaseMouse, value, OnPressColorTexture, OnReleaseColorTexture, OnStartDragColorTexture)
public:
    Callback<void()> EventOnRelease;
    Callback<void(const Color&)> EventOnChangeColor;

    ColorPickerAreaType areaType = ColorPickerAreaType::WHEEL;
    Ref<Picture> uiColorTexture;  // a rainbow when it has no picture
    std::vector<Color> colors;    // that a strip runs through in place of the rainbow
    Ref<SceneObject> indicator;   // marks the color's place
    Ref<Widget> spriteColor;      // shows the color
    float border = 3;             // how far within the wheel's rim a finger reaches
    bool isChangeIndicatorColor = false;
    bool isAutoHideIndicator = false;  // seen only while a finger is down
    bool isHideAfterReleaseMouse = false;
    Color value;

    bool isShowing() const { return object().isActiveSelf(); }
    void Init();
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void SetColor(const Color& p_color, bool p_throwChangeEvent = true);
    void CallDestroy() { object().Destroy(); }

    // Under the finger that is on it, or else under the mouse; the indicator moves there.
    virtual Color GetColorAtMousePos();
    virtual void GetSetColorAtMousePos() { SetColor(GetColorAtMousePos()); }

    virtual void OnPressColorTexture();
    virtual void OnReleaseColorTexture();
    virtual void OnStartDragColorTexture() {}  // the finger is its own: a scroll view around it stays

    void OnStart() override { Init(); }
    void OnFrame() override;

private:
    Color GetWheelColor(const Vector2& p_point);
    Color GetHorizontalColor(const Vector2& p_point);
    void ShowIndicator(bool p_show);

    int finger = Touches::NOBODY;  // that is on it
    bool isInitted = false;
};

// A slider of the avatar editor, which is heard when it is let go.
class AvatarCreatorColorSlider : public CustomColorPicker {
    EXPOSE(AvatarCreatorColorSlider, CustomColorPicker, isDecalColors, setToRed, setToGreen, setToBlue)
public:
    bool isDecalColors = false, setToRed = false, setToGreen = false, setToBlue = false;  // what the editor colors with it

    void OnReleaseColorTexture() override;
};

}  // namespace game
