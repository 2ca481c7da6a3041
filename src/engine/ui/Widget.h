#pragma once

#include "engine/maths/Rectangle.h"
#include "engine/render/QuadBatch.h"
#include "engine/render/Renderer.h"

namespace engine {

class ClipPanel;

enum class Aspect { FREE, WIDTH_FOLLOWS, HEIGHT_FOLLOWS };

// A rectangle of the interface around its object's position, in units of which a screen is 1080 high. It lies on those that come
// before it in the tree. Whatever hides or fades it does so to all widgets below it, too.
class Widget : public FlatRenderer {
    EXPOSE(Widget, FlatRenderer, size, color, alpha, aspect, isFacingCamera)
public:
    Vector2 size;
    Color color;
    float alpha = 1;
    Aspect aspect = Aspect::FREE;
    bool isFacingCamera = false;  // in the world, together with all below it

    // What a button does to its look: a color over its own, as far as that is opaque, and how much of all below it is left.
    Color shade{0, 0, 0, 0};
    float alphaBelow = 1;

    void SetWidth(float p_width);  // the other side follows as the aspect has it
    void SetHeight(float p_height);

    virtual Vector2 Measure() const { return size; }
    virtual float leftEdge() const { return -Measure().x / 2; }  // from the object's position
    virtual Rectangle place() const;                             // in the object's frame

    Ref<Widget> above() const { return around().widget; }  // the nearest one on an object above its own
    Ref<ClipPanel> clipPanel() const;                      // likewise, which hides what does not fit
    float shownAlpha() const;                              // with those of the widgets above
    Color shownColor() const;                              // with its shade

    Bounds bounds() const override;
    void Draw(QuadBatch& p_batch) const final;

    static const std::vector<Widget*>& All();  // those that are on

    void OnEnable() override;
    void OnDisable() override;
    void OnMove() override { knownAround.version = 0; }

private:
    friend void ArrangeWhatChanged();
    virtual void Paint(QuadBatch&) const {}
    void DrawAlone(QuadBatch& p_batch) const;
    Matrix FindFrame(const Quaternion& p_facing) const;

    // What lies above it in the tree, looked for again after the tree has changed.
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
