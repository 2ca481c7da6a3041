#pragma once

#include "engine/maths/Rectangle.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/Renderer.h"

namespace engine {

class ClipPanel;

enum class Aspect { FREE, WIDTH_FOLLOWS, HEIGHT_FOLLOWS };

// A rectangle of the interface around its object's position, in units of which the screen is 1080 high. Widgets cover those that come earlier in the
// tree. Hiding or fading a widget affects all widgets below it.
class Widget : public FlatRenderer {
    EXPOSE(Widget, FlatRenderer, size, color, alpha, aspect, isFacingCamera)
public:
    Vector2 size;
    Color color;
    float alpha = 1;
    Aspect aspect = Aspect::FREE;
    bool isFacingCamera = false;  // for widgets in the world; rotates everything below the widget as well

    // The effect of a button: `shade` is blended over the widget's color by its opacity, and `alphaBelow` fades everything below.
    Color shade{0, 0, 0, 0};
    float alphaBelow = 1;

    void SetWidth(float p_width);  // also changes the height if the aspect ratio is fixed
    void SetHeight(float p_height);

    virtual Vector2 Measure() const { return size; }
    virtual float leftEdge() const { return -Measure().x / 2; }  // relative to the object's position
    virtual Rectangle place() const;                             // in the object's frame

    Ref<Widget> above() const { return around().widget; }  // the nearest widget above in the tree
    Ref<ClipPanel> clipPanel() const;                      // the nearest panel above, which clips this widget
    float shownAlpha() const;                              // multiplied with those of the widgets above
    Color shownColor() const;                              // blended with its shade

    Bounds bounds() const override;
    void Draw(QuadBatch& p_batch) const final;

    static const std::vector<Widget*>& All();  // the enabled ones

    void OnEnable() override;
    void OnDisable() override;
    void OnMove() override { knownAround.version = 0; }

private:
    friend void ArrangeWhatChanged();
    virtual void Paint(QuadBatch&) const {}
    void DrawAlone(QuadBatch& p_batch) const;
    Matrix FindFrame(const Quaternion& p_facing) const;

    // The widget's ancestors, searched for again after the tree has changed.
    struct Around {
        Ref<Widget> widget;
        Ref<ClipPanel> panel;
        int version = 0;
    };
    const Around& around() const;
    mutable Around knownAround;

    std::size_t listIndex = 0;
    Vector2 arrangedSize;
};

}  // namespace engine
