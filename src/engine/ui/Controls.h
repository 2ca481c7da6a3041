#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"

namespace engine {

// The pressed, hovered and disabled looks of a touch area and everything below it. A disabled button takes no touches, and lets none through.
class Button : public Component {
    EXPOSE(Button, Component, normalSprite, defaultColor, label)
public:
    Watched<std::string> normalSprite{this};  // for the sprite on its object; without a name that stays as it is
    Watched<Color> defaultColor{this};        // for the sprite on its object; white leaves that as it is
    Ref<Label> label;                         // its text turns dark while the button is disabled, and therefore pale
    bool isLookDisabled = false;

    void ShowState(bool p_normal, bool p_immediately);     // shows the normal or the disabled state
    void ShowPressed(bool p_pressed, bool p_immediately);  // shows whether the button is pressed

    void OnCreate() override { OnChange(); }
    void OnChange() override;
    void OnFrame() override;

private:
    Color FindShade() const;
    bool isLookPressed = false;
    bool isAtOnce = true;  // the next change of state is shown without animation
};

// Shrinks its object a little while it is pressed, and springs back.
class PressScale : public Component {
    EXPOSE(PressScale, Component, restScale, pressedScale)
public:
    Vector3 restScale = Vector3::ONE;
    float pressedScale = 0.95f;

    void OnFrame() override;

private:
    float scale = 1, speed = 0;
};

// A switch. In a group, at most one toggle is on.
class Toggle : public Component {
    EXPOSE(Toggle, Component, isSet, group, mark, thumb, change, OnUIToggle)
public:
    bool isSet = false;
    int group = 0;           // toggles of the same group exclude each other; 0: no group
    Ref<SceneObject> mark;   // visible while the toggle is on
    Ref<SceneObject> thumb;  // slides from the left to the right end of the widget on its object
    Action change;           // receives the new state, unless the file gives another argument
    Signal<bool> EventChange;

    void Set(bool p_isSet, bool p_notify = true);
    void OnUIToggle() { Set(!isSet || group != 0); }

    void OnStart() override;
    void OnFrame() override { PlaceThumb(false); }

private:
    void PlaceThumb(bool p_immediately);
};

// Shows a value from 0 to 1. With a touch area on its object, the player can change it.
class Slider : public Component {
    EXPOSE(Slider, Component, value, steps, bar, thumb, isVertical, change, release)
public:
    float value = 0;
    int steps = 0;    // the number of steps between 0 and 1; 0: any value
    Ref<Sprite> bar;  // a sprite that is filled up to the value
    Ref<SceneObject> thumb;
    bool isVertical = false;
    Action change, release;
    Signal<float> EventChange;
    Signal<> EventRelease;

    void Set(float p_value, bool p_notify = true);  // clamps the value to 0 and 1

    void OnCreate() override;
    void OnLateFrame() override;

private:
    void OnPress();
    void FollowFinger();
    void NotifyRelease();
};

// Shows a progress from 0 to 1.
class ProgressBar : public Component {
    EXPOSE(ProgressBar, Component, value, bar)
public:
    float value = 0;
    Ref<Sprite> bar;

    void OnLateFrame() override;
};

}  // namespace engine
