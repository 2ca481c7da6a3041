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
    Vector2 clipOffset;  // of the window, from the object's position

    bool isClipping() const { return size.x > 0 && size.y > 0; }
    Rectangle window() const { return Rectangle::Around(clipOffset, size); }
    Rectangle shownWindow() const;  // the part of it that panels around it leave
    Rectangle place() const override { return window(); }
};

// A track with a thumb on it. It shows where a scroll view is, and moves it; or it stands alone, for a value.
class ScrollBar : public Component {
    EXPOSE(ScrollBar, Component, value, part, thumb)
public:
    float value = 0;    // 0 at the start, 1 at the end
    float part = 0.2f;  // of the whole that is seen at once: so long is the thumb
    Ref<Widget> thumb;
    Signal<float> EventChange;

    void SetValue(float p_value, bool p_notify);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    void FollowFinger();
};

// Lets a finger, the wheel or a bar move what lies in its panel. The view's own object moves, by whomever, and the window stays.
// Fingers drag it by whatever lies inside, unless that handles drags itself.
class ScrollView : public Component {
    EXPOSE(ScrollView, Component, panel, verticalBar, isHorizontal, isBound, hasInertia)
public:
    Ref<ClipPanel> panel;
    Ref<ScrollBar> verticalBar;
    bool isHorizontal = false;
    bool isBound = true;  // springs back to its content
    bool hasInertia = true;
    Signal<> EventDragStart, EventDragEnd;

    void Scroll(float p_wheelSteps);       // above 0 towards the start
    void Pan(const Vector2& p_direction);  // by half of what is seen: {1, 0} shows what lies to the right
    void Move(const Vector2& p_delta);     // now
    void Glide(const Vector2& p_delta);    // likewise, but softly
    void Reset();                          // to the start

    // By a finger.
    void Hold();  // stops it
    void Drag(const Vector2& p_delta);
    void Release();
    bool isMoving() const { return isDragged || speed.length() > 300; }
    static Ref<ScrollView> FindFor(const TouchArea& p_area, const Vector2& p_delta);  // the one that a drag moves

    // Around an arrangement of the panel and what is inside.
    void Unroll();
    void TakeRest();

    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

    Vector2 Along(const Vector2& p_delta) const { return isHorizontal ? Vector2{p_delta.x, 0} : Vector2{0, p_delta.y}; }

private:
    struct Span {
        float start = 0, end = 0;
        float length() const { return end - start; }
    };
    Span SpanOf(const Rectangle& p_place) const;
    Span content() const;            // what lies below it
    Vector2 FindOverscroll() const;  // to where its content fills the window
    void MoveByBar(float p_value);
    void KeepWindow();
    void ShowBar();

    bool hasRest = false;
    Vector2 rest, barRest;  // places of its object and of its bar while it is at the start
    Vector2 speed, gliding;
    bool isDragged = false;
    Vector2 draggedNow;
};

// On a thing inside a scroll view that would not let fingers drag the view, or not while this is disabled.
class DragScroll : public Component {
    EXPOSE(DragScroll, Component, scrollView)
public:
    Ref<ScrollView> scrollView;  // none: the nearest one above
};

// Brings the child that is nearest to the middle of the panel there whenever the finger has lifted.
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

// A virtualised list: children that leave the window on one side are reused on the other. It needs as many as are visible at once, and one more.
class RecyclingList : public Widget {
    EXPOSE(RecyclingList, Widget, spacing, count, isHorizontal)
public:
    float spacing = 100;
    int count = 0;  // of entries; 0: the strip has no end
    bool isHorizontal = false;
    Callback<void(SceneObject&, int)> EventShow;  // makes a child show an entry

    void Reload();  // shows all of them anew
    Rectangle place() const override;

    void OnStart() override { Reload(); }
    void OnFrame() override;

private:
    void Show(int p_entry, int p_seats);
    std::vector<std::optional<int>> shown;  // by each child
};

}  // namespace engine
