#include "engine/ui/Scrolling.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(ClipPanel)
REGISTER(ScrollBar)
REGISTER(ScrollView)
REGISTER(DragScroll)
REGISTER(CentreOnChild)

Rectangle ClipPanel::shownWindow() const {
    const Rectangle own = window();
    const Ref<ClipPanel> outer = clipPanel();
    if (!outer) return own;
    const Rectangle around = outer->shownWindow();
    const auto toOwn = [&](float p_x, float p_y) { return object().ToLocal(outer->object().ToWorld({p_x, p_y, 0})); };
    const Vector3 low = toOwn(around.left, around.bottom), high = toOwn(around.right, around.top);
    const float left = std::max(own.left, low.x), bottom = std::max(own.bottom, low.y);
    return {left, bottom, std::max(left, std::min(own.right, high.x)), std::max(bottom, std::min(own.top, high.y))};
}

void ScrollBar::SetValue(float p_value, bool p_notify) {
    value = std::clamp(p_value, 0.f, 1.f);
    if (p_notify) EventChange(value);
}

void ScrollView::Scroll(float p_wheelSteps) { Move({0, 60 * p_wheelSteps}); }
void ScrollView::Move(const Vector2& p_way) { object().SetLocalPosition(object().localPosition() + Vector3{p_way.x, p_way.y, 0}); }
void ScrollView::Reset() {}
void ScrollView::OnStart() {}
void ScrollView::OnFrame() {}
void DragScroll::OnStart() {}

void CentreOnChild::Centre(SceneObject& p_child) {
    centred = &p_child;
    EventCentre(p_child);
}
void CentreOnChild::OnFrame() {}

}  // namespace engine
