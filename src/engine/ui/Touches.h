#pragma once

#include <string>
#include <vector>

#include "engine/object/Callback.h"
#include "engine/ui/Action.h"
#include "engine/ui/Widget.h"

namespace engine {

// Makes the widget on its object something that fingers and the mouse can touch. Of several under a finger the top-most one is
// told, and stays told of that finger until it lifts. Files name an operation for what happens; code adds listeners.
class TouchArea : public Component {
    EXPOSE(TouchArea, Component, size, click, press, release, dragStart, drag, dragEnd, enter, leave, swipeLeft, swipeRight, swipeUp, swipeDown)
public:
    Vector2 size;  // none: that of the widget
    Action click, press, release, dragStart, drag, dragEnd;
    Action enter, leave;  // of a finger that is down, or of the mouse
    Action swipeLeft, swipeRight, swipeUp, swipeDown;

    Signal<> EventClick, EventPress, EventRelease, EventDragStart, EventDragEnd;
    Signal<const Vector2&> EventDrag;  // how far since the last time, in units of the interface

    bool isPressed() const { return fingers > 0; }
    Rectangle place() const;

private:
    friend class Touches;
    int fingers = 0;
};

// Which finger does what to the interface. All of it happens before the frame steps.
class Touches {
public:
    static constexpr int NOBODY = -100;
    static int current();  // the finger whose touch is being told: 0 and up, or -1 to -3 for the buttons of the mouse

    static bool isOverInterface();  // any finger or the mouse, also in the frame in which it lifts
    static bool IsOverInterface(int p_finger);

    static void Tell();  // what has changed since the last frame
};

// Clicks what a finger would: false when the object is hidden or takes no touches.
bool Touch(SceneObject& p_object);

}  // namespace engine
