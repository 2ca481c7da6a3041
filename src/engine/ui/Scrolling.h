#pragma once

#include "engine/object/Callback.h"
#include "engine/ui/Widget.h"

namespace engine {

// A panel: what lies below it is stacked by itself (see Stack.h), and shows only inside its window, if it has a size.
class ClipPanel : public Widget {
    EXPOSE(ClipPanel, Widget, clipOffset)
public:
    Vector2 clipOffset;  // of the window, from the object's position

    bool isClipping() const { return size.x > 0 && size.y > 0; }
    Rectangle window() const { return Rectangle::Around(clipOffset, size); }
    Rectangle shownWindow() const;  // the part of it that panels around it leave
    Rectangle place() const override { return window(); }
};

class ScrollBar : public Component {
    EXPOSE(ScrollBar, Component, value, thumb)
public:
    float value = 0;  // 0 at the start, 1 at the end
    Ref<Widget> thumb;
    Signal<float> EventChange;

    void SetValue(float p_value, bool p_notify);
};

// Lets a finger, the wheel or a bar move what lies in its panel. The view's own object moves, and the panel's window stays.
class ScrollView : public Component {
    EXPOSE(ScrollView, Component, panel, verticalBar, isHorizontal, isBound)
public:
    Ref<ClipPanel> panel;
    Ref<ScrollBar> verticalBar;
    bool isHorizontal = false;
    bool isBound = true;  // springs back to its content

    void Scroll(float p_wheelSteps);
    void Move(const Vector2& p_way);
    void Reset();  // to the start

    void OnStart() override;
    void OnFrame() override;

private:
    Vector2 speed;
};

// On a thing inside a scroll view: dragging it scrolls.
class DragScroll : public Component {
    EXPOSE(DragScroll, Component, scrollView)
public:
    Ref<ScrollView> scrollView;  // none: the nearest one above

    void OnStart() override;
};

// Brings the child that is nearest to the middle of the panel there whenever the finger lifts.
class CentreOnChild : public Component {
    EXPOSE(CentreOnChild, Component)
public:
    Ref<SceneObject> centred;
    Signal<SceneObject&> EventCentre;

    void Centre(SceneObject& p_child);
    void OnFrame() override;
};

}  // namespace engine
