#pragma once

#include "engine/maths/Rectangle.h"
#include "engine/render/Brush.h"
#include "engine/render/Renderer.h"

namespace engine {

enum class Aspect { FREE, WIDTH_FOLLOWS, HEIGHT_FOLLOWS };

// A rectangle of the interface around its object's position, in units of which a screen is 1080 high. It lies on those that come
// before it in the tree. Whatever hides or fades it does so to all widgets below it, too.
class Widget : public FlatRenderer {
    EXPOSE(Widget, FlatRenderer, size, color, alpha, depth, aspect)
public:
    Vector2 size;
    Color color;
    float alpha = 1;
    int depth = 0;  // those with a higher one lie on top, wherever they stand in their panel
    Aspect aspect = Aspect::FREE;

    void SetWidth(float p_width);  // the other side follows as the aspect has it
    void SetHeight(float p_height);

    virtual Vector2 Measure() const { return size; }
    virtual float leftEdge() const { return -Measure().x / 2; }  // from the object's position
    Rectangle place() const;                                     // in the object's frame
    float shownAlpha() const;                                    // with those of the widgets above

    Bounds bounds() const override;
    void Draw(Brush&) const override {}
};

}  // namespace engine
