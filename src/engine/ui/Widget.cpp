#include "engine/ui/Widget.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Widget)

void Widget::SetWidth(float p_width) {
    if (aspect == Aspect::HEIGHT_FOLLOWS && size.x > 0) size.y *= p_width / size.x;
    size.x = p_width;
}

void Widget::SetHeight(float p_height) {
    if (aspect == Aspect::WIDTH_FOLLOWS && size.y > 0) size.x *= p_height / size.y;
    size.y = p_height;
}

Rectangle Widget::place() const {
    const Vector2 measured = Measure();
    return {leftEdge(), -measured.y / 2, leftEdge() + measured.x, measured.y / 2};
}

float Widget::shownAlpha() const {
    const Ref<SceneObject> parent = object().parent();
    const Ref<Widget> above = parent ? parent->GetInParents<Widget>() : nullptr;
    return alpha * (above ? above->shownAlpha() : 1);
}

Bounds Widget::bounds() const {
    const Rectangle own = place();
    const Vector3 corner = object().ToWorld({own.left, own.bottom, 0});
    Bounds box{corner, corner};
    for (const Vector3& other : {Vector3{own.right, own.bottom, 0}, Vector3{own.right, own.top, 0}, Vector3{own.left, own.top, 0}})
        box.Include(object().ToWorld(other));
    return box;
}

}  // namespace engine
