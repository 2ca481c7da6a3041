#pragma once

#include <string>
#include <vector>

#include "engine/object/Callback.h"
#include "engine/ui/Action.h"
#include "engine/ui/Widget.h"

namespace engine {

// Makes the widget on its object a hit target for fingers and the mouse. The topmost one under a finger captures it until it lifts. Files name
// operations for its events, and code adds listeners.
class TouchArea : public Component {
    EXPOSE(TouchArea, Component, size, clicksOnce, click, press, release, dragStart, drag, dragEnd, drop, enter, leave, swipeLeft, swipeRight,
           swipeUp, swipeDown)
public:
    Vector2 size;                                      // none: the size of the widget
    bool clicksOnce = false;                           // a double tap counts as one click, as the second would undo the first
    Action click;                                      // the finger has lifted where it went down, without moving far
    Action press, release;                             // each finger presses, and the last one that lifts releases
    Action dragStart, drag, dragEnd;                   // for a finger that went down here, wherever it moves
    Action drop;                                       // a finger that went down on another area has lifted here
    Action enter, leave;                               // for a pressed finger or the mouse
    Action swipeLeft, swipeRight, swipeUp, swipeDown;  // as soon as a fast finger has moved far enough

    Signal<> EventClick, EventPress, EventRelease, EventDragStart, EventDragEnd, EventDrop, EventEnter, EventLeave;
    Signal<const Vector2&> EventDrag;  // the movement since the last event, in units of the interface

    bool isPressed() const { return fingers > 0; }
    bool isHovered() const { return pointers > 0; }
    bool isEnabled() const;  // whether it is enabled, and belongs to no disabled button
    bool handlesDrags() const;
    bool WasThereAt(double p_time) const { return enabledAt <= p_time; }  // in real time
    Rectangle place() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Touches;
    std::size_t listIndex = 0;
    int fingers = 0, pointers = 0;
    double enabledAt = 0;  // seconds of real time; begins anew with each click if it clicksOnce
};

// Hit-tests the fingers against the interface and dispatches their events, before the frame steps.
class Touches {
public:
    static constexpr int NOBODY = -100;
    static int current();  // the finger whose event is being dispatched, for Input::FindTouch; the mouse is finger 0

    // Whether a touch area is under the pointer. Still true in the frame in which the finger lifts.
    static bool isOverInterface();  // for any finger or the mouse
    static bool IsOverInterface(int p_finger);
    static bool HasClicked(int p_finger);  // whether it lifts in this frame, and has clicked an area

    static Ref<TouchArea> Find(const Vector2& p_pixels);                           // the topmost one at a point of the screen
    static Vector2 ToPlane(const SceneObject& p_object, const Vector2& p_pixels);  // converts a point of the screen to the plane of an object

    // Whether a touch would be the rest of a double tap whose first tap has brought up or uncovered the area, or has clicked it if it clicksOnce. It
    // presses the area, but does not click.
    static bool IsDoubleTap(const TouchArea& p_area, const Vector2& p_pixels);
    static bool isDoubleTap();  // during a press event: whether this touch is one, so that controls that act on the press can ignore it
    static constexpr float DOUBLE_TAP_SIZE = 60;    // taps that are no farther apart hit the same place, in units of the interface
    static constexpr float DOUBLE_TAP_TIME = 0.5f;  // seconds for which an area ignores the rest of a double tap
    static constexpr float LONGEST_DOUBLE_TAP = 2;  // seconds after which players who go on tapping are heard again

    static void Dispatch();  // dispatches the events since the last frame

private:
    struct Pointer;
    static void Follow(Pointer& p_pointer, const Vector2& p_position, bool p_isOver);
    static bool CheckDoubleTap(const Ref<TouchArea>& p_area, const Vector2& p_pixels);
    static void Begin(Pointer& p_pointer, const Vector2& p_position);
    static void Move(Pointer& p_pointer, const Vector2& p_position);
    static void Swipe(Pointer& p_pointer, const Vector2& p_position);
    static void End(Pointer& p_pointer);
    static void Release(Pointer& p_pointer);
};

// Simulates a click. Returns false when the object is hidden, takes no touches or has no reaction to them.
bool Touch(SceneObject& p_object);

}  // namespace engine
