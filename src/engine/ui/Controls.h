#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touches.h"

namespace engine {

// The pressed, hovered and disabled looks of a touch area and everything below it. A disabled button takes no touches, and lets none through.
class Button : public Component {
    EXPOSE(Button, Component, normalSprite, defaultColor)
public:
    Watched<std::string> normalSprite{this};  // of the sprite on its object; none leaves that as it is
    Watched<Color> defaultColor{this};        // likewise, while it is white
    bool isLookDisabled = false;

    void ShowState(bool p_normal, bool p_immediately);     // normal or disabled
    void ShowPressed(bool p_pressed, bool p_immediately);  // whether or not a finger presses it

    void OnCreate() override { OnChange(); }
    void OnChange() override;
    void OnFrame() override;

private:
    Color FindShade() const;
    bool isLookPressed = false;
    bool isAtOnce = true;  // the next change of its look
};

// Its object gives way a little while it is pressed, and springs back.
class PressScale : public Component {
    EXPOSE(PressScale, Component, restScale, pressedScale)
public:
    Vector3 restScale = Vector3::ONE;
    float pressedScale = 0.95f;

    void OnFrame() override;

private:
    float scale = 1, speed = 0;
};

// On or off. Of those in a group one at most is on.
class Toggle : public Component {
    EXPOSE(Toggle, Component, isSet, group, mark, thumb, change, OnUIToggle)
public:
    bool isSet = false;
    int group = 0;           // 0 is none
    Ref<SceneObject> mark;   // seen while it is on
    Ref<SceneObject> thumb;  // slides from the left to the right of the widget on its object
    Action change;           // with the new state, unless the file gives another argument
    Signal<bool> EventChange;

    void Set(bool p_isSet, bool p_notify = true);
    void OnUIToggle() { Set(!isSet || group != 0); }

    void OnStart() override;
    void OnFrame() override { PlaceThumb(false); }

private:
    void PlaceThumb(bool p_immediately);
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
    Signal<> EventRelease;

    void Set(float p_value, bool p_notify = true);  // kept within 0 and 1

    void OnCreate() override;
    void OnLateFrame() override;

private:
    void FollowFinger();
    void NotifyRelease();
};

// Shows how far something is.
class ProgressBar : public Component {
    EXPOSE(ProgressBar, Component, value, bar)
public:
    float value = 0;
    Ref<Sprite> bar;

    void OnLateFrame() override;
};

// Shows what explains a thing while the mouse rests on it, or a finger.
class Tooltip : public Component {
    EXPOSE(Tooltip, Component, bubble, delay)
public:
    Ref<SceneObject> bubble;
    float delay = 0.5f;

    void OnStart() override;
    void OnFrame() override;

private:
    float since = 0;
};

}  // namespace engine
