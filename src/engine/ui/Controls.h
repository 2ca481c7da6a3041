#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"

namespace engine {

// What looks pressed, hovered over and disabled. Without it a touch area works all the same.
class Button : public Component {
    EXPOSE(Button, Component, normalSprite, defaultColor)
public:
    std::string normalSprite;  // of the sprite on its object; none leaves that as it is
    Color defaultColor;
    bool isLookDisabled = false;

    void ShowState(bool p_normal, bool p_immediately);
    void OnChange() override { ShowState(enabled, false); }
};

// Shrinks its object a little while it is pressed.
class PressScale : public Component {
    EXPOSE(PressScale, Component, restScale, pressedScale)
public:
    Vector3 restScale = Vector3::ONE;
    float pressedScale = 0.95f;

    void OnFrame() override;
};

// On or off. Of those in a group one at most is on.
class Toggle : public Component {
    EXPOSE(Toggle, Component, isSet, group, mark, change, OnUIToggle)
public:
    bool isSet = false;
    int group = 0;          // 0 is none
    Ref<SceneObject> mark;  // seen while it is on
    Action change;          // with the new state, unless the file gives another argument
    Signal<bool> EventChange;

    void Set(bool p_isSet, bool p_tell = true);
    void OnUIToggle() { Set(!isSet || group != 0); }
    void OnStart() override { Set(isSet, false); }
};

// A line that the player writes.
class TextField : public Component {
    EXPOSE(TextField, Component, label, hint, isPassword, maxLength, change, submit)
public:
    Ref<Label> label;
    Ref<SceneObject> hint;  // seen while there is no text
    bool isPassword = false;
    int maxLength = 0;  // 0: any
    Action change, submit;
    Signal<> EventChange, EventSubmit;

    const std::string& text() const { return written; }
    void SetText(const std::string& p_text, bool p_tell = false);

    bool isFocused() const { return focused().Get() == this; }
    void Focus();
    static void Unfocus();
    static Ref<TextField> focused();  // the one that has the keyboard

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void ShowText();
    std::string written;
    int caret = 0;
};

// A value from 0 to 1 that is shown and, with a touch area on its object, moved.
class Slider : public Component {
    EXPOSE(Slider, Component, value, steps, bar, thumb, isVertical, change, release)
public:
    float value = 0;
    int steps = 0;    // 0: any value
    Ref<Sprite> bar;  // filled up to the value
    Ref<SceneObject> thumb;
    bool isVertical = false;
    Action change, release;
    Signal<float> EventChange;

    void Set(float p_value, bool p_tell = true);  // kept within 0 and 1
    void OnFrame() override;
};

// Shows how far something is.
class ProgressBar : public Component {
    EXPOSE(ProgressBar, Component, value, bar)
public:
    float value = 0;
    Ref<Sprite> bar;

    void OnFrame() override;
};

}  // namespace engine
