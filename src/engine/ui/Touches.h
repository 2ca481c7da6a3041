#pragma once

#include <string>
#include <vector>

#include "engine/object/Callback.h"
#include "engine/ui/Action.h"
#include "engine/ui/Widget.h"

namespace engine {

// Makes the widget on its object a hit target for fingers and the mouse. The top-most one under a finger captures it until it lifts. Files name
// operations for its events; code adds listeners.
class TouchArea : public Component {
    EXPOSE(TouchArea, Component, size, click, press, release, dragStart, drag, dragEnd, drop, enter, leave, swipeLeft, swipeRight, swipeUp, swipeDown)
public:
    Vector2 size;                                      // none: that of the widget
    Action click;                                      // of a finger that lifts where it went down, and has not moved far
    Action press, release;                             // what is pressed is released, whatever happens meanwhile
    Action dragStart, drag, dragEnd;                   // of a finger that went down here, wherever it goes
    Action drop;                                       // of a finger that went down on another area and lifts here
    Action enter, leave;                               // of a finger that is down, or of the mouse
    Action swipeLeft, swipeRight, swipeUp, swipeDown;  // as soon as a quick finger has come far enough

    Signal<> EventClick, EventPress, EventRelease, EventDragStart, EventDragEnd, EventDrop, EventEnter, EventLeave;
    Signal<const Vector2&> EventDrag;  // how far since the last time, in units of the interface

    bool isPressed() const { return fingers > 0; }
    bool isHovered() const { return pointers > 0; }
    bool isEnabled() const;  // on, and no disabled button
    bool handlesDrags() const;
    Rectangle place() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Touches;
    std::size_t listIndex = 0;
    int fingers = 0, pointers = 0;
};

// Hit-tests the fingers against the interface and dispatches their events, before the frame steps.
class Touches {
public:
    static constexpr int NOBODY = -100;
    static int current();  // the finger whose event is being dispatched, for Input::FindTouch. The mouse is finger 0.

    // Whether something to touch lies there, also in the frame in which the finger lifts.
    static bool isOverInterface();  // any finger or the mouse
    static bool IsOverInterface(int p_finger);

    static Ref<TouchArea> Find(const Vector2& p_pixels);                           // the top-most one at a point of the screen
    static Vector2 ToPlane(const SceneObject& p_object, const Vector2& p_pixels);  // where a point of the screen is for an object

    static void Dispatch();  // what has changed since the last frame

private:
    struct Pointer;
    static void Follow(Pointer& p_pointer, const Vector2& p_position, bool p_isOver);
    static void Begin(Pointer& p_pointer);
    static void Move(Pointer& p_pointer, const Vector2& p_position);
    static void Swipe(Pointer& p_pointer, const Vector2& p_position);
    static void End(Pointer& p_pointer);
    static void Release(Pointer& p_pointer);
};

// Clicks what a finger would: false when the object is hidden, takes no touches or does nothing about them.
bool Touch(SceneObject& p_object);

}  // namespace engine
