#pragma once

#include <optional>

#include "engine/object/Callback.h"
#include "engine/ui/Widget.h"

namespace engine {

class TouchArea;

// A panel: its children are sorted as a group (DrawOrder.h), and clipped to its window if it has a size.
class ClipPanel : public Widget {
    EXPOSE(ClipPanel, Widget, clipOffset)
public:
    Vector2 clipOffset;  // the position of the window, relative to the object

    bool isClipping() const { return size.x > 0 && size.y > 0; }
    Rectangle window() const { return Rectangle::Around(clipOffset, size); }
    Rectangle shownWindow() const;  // the window, clipped by the panels around it
    Rectangle place() const override { return window(); }
};

// A scroll bar: shows the position of a scroll view, and moves it. It can also be used alone, as a slider.
class ScrollBar : public Component {
    EXPOSE(ScrollBar, Component, value, part, thumb)
public:
    float value = 0;    // 0 at the start, 1 at the end
    float part = 0.2f;  // the visible fraction of the content
    Ref<Widget> thumb;
    Signal<float> EventChange;

    void SetValue(float p_value, bool p_notify);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    float thumbPart() const;                  // the length of the thumb on the track: the visible fraction, but never shorter than it is wide
    std::optional<float> FindFinger() const;  // its place on the track, from -0.5 to 0.5
    void Grab();
    void FollowFinger();

    float grabbed = 0;  // from the middle of the thumb to the finger that holds it
};

// Scrolls the content of its panel by finger, wheel or scroll bar. It moves its own object, while the window stays; other code may move the object as
// well. Fingers can drag it at everything inside, except for things that handle drags themselves.
class ScrollView : public Component {
    EXPOSE(ScrollView, Component, panel, verticalBar, isHorizontal, isBound, hasInertia)
public:
    Ref<ClipPanel> panel;
    Ref<ScrollBar> verticalBar;
    bool isHorizontal = false;
    bool isBound = true;  // springs back when it is scrolled beyond its ends
    bool hasInertia = true;
    Signal<> EventDragStart, EventDragEnd;

    void Scroll(float p_wheelSteps);       // positive steps scroll towards the start
    void Pan(const Vector2& p_direction);  // scrolls by half a window: {1, 0} shows what is on the right
    void Move(const Vector2& p_delta);     // scrolls immediately
    void Glide(const Vector2& p_delta);    // scrolls with an animation
    void Reset();                          // scrolls to the start

    // Called for fingers.
    void Hold();  // stops all movement
    void Drag(const Vector2& p_delta);
    void Release();
    bool isRolling() const { return isDragged || speed.length() > 100; }              // fast enough to be seen, and to be stopped by a touch
    bool isMoving() const { return isDragged || speed.length() > 300; }               // fast enough to reach another page
    static Ref<ScrollView> FindFor(const TouchArea& p_area, const Vector2& p_delta);  // the scroll view that a drag moves

    // Called before and after a new layout of the panel and its content.
    void Unroll();
    void TakeRest();

    void OnStart() override;
    void OnDisable() override { speed = {}; }  // a list that is closed while it rolls has come to rest when it opens again
    void OnFrame() override;
    void OnLateFrame() override;

    Vector2 Along(const Vector2& p_delta) const { return isHorizontal ? Vector2{p_delta.x, 0} : Vector2{0, p_delta.y}; }

private:
    struct Span {
        float start = 0, end = 0;
        float length() const { return end - start; }
    };
    Span SpanOf(const Rectangle& p_place) const;
    Span content() const;            // the extent of everything below it
    bool isOverflowing() const;      // there is more content than the window shows
    Vector2 FindOverscroll() const;  // the way back to where the content fills the window
    void MoveByBar(float p_value);
    void KeepWindow();
    void ShowBar();

    bool hasRest = false;
    Vector2 rest, barRest;  // the positions of its object and of the scroll bar at the start
    Vector2 speed, gliding;
    bool isDragged = false;
    Vector2 draggedNow;
};

// On a touch area inside a scroll view: drags there move the view, even if the area handles drags itself. While this is disabled, they do not.
class DragScroll : public Component {
    EXPOSE(DragScroll, Component, scrollView, isOnlyAlong)
public:
    Ref<ScrollView> scrollView;  // none: the nearest one above the object
    bool isOnlyAlong = false;    // drags across the list, or on a short one, are left to the area, and start when the finger leaves it
};

// When the finger lifts, scrolls so that the child nearest to the center of the panel gets there.
class CenterOnChild : public Component {
    EXPOSE(CenterOnChild, Component)
public:
    Ref<SceneObject> centered;
    Signal<SceneObject&> EventCenter;

    void Center(SceneObject& p_child);
    void OnFrame() override;

private:
    static Vector2 OffsetToMiddle(const ScrollView& p_view, const SceneObject& p_child);
    bool hasSettled = false;
};

// A virtualised list: children that leave the window on one side are reused on the other. It needs one child more than are visible at once.
class RecyclingList : public Widget {
    EXPOSE(RecyclingList, Widget, spacing, count, isHorizontal)
public:
    float spacing = 100;
    int count = 0;  // the number of entries; 0: endless in both directions
    bool isHorizontal = false;
    Callback<void(SceneObject&, int)> EventShow;  // fills a child with an entry

    void Reload();  // fills all children again
    Rectangle place() const override;

    void OnStart() override { Reload(); }
    void OnFrame() override;

private:
    void ShowEntry(int p_entry, int p_seats);
    std::vector<std::optional<int>> shown;  // the entry that each child shows
};

}  // namespace engine
