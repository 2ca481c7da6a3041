#include "engine/ui/KeyboardLift.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/input/Window.h"
#include "engine/object/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Touches.h"

namespace engine {

static Ref<Camera> camera;  // the interface camera that has been moved
static float lift = 0;

static void SetLift(float p_lift) {
    if (camera) camera->object().SetPosition(camera->object().position() + Vector3{0, lift - p_lift, 0});
    lift = p_lift;
}

static void LiftFor(const TextField& p_field) {
    constexpr float MARGIN = 24;
    const SceneObject& object = p_field.object();
    if (const Ref<Camera> own = Camera::Of(object.layer); own != camera) {
        SetLift(0);
        camera = own;
    }
    const Ref<Widget> widget = object.Get<Widget>();
    if (!camera || !widget) return;
    const Rectangle place = widget->place();
    const float keyboardTop = Window::keyboardHeight * static_cast<float>(Screen::height());
    const float hidden = camera->ScreenToWorld({0, keyboardTop, 0}).y + MARGIN - object.ToWorld({0, place.bottom, 0}).y;
    SetLift(Window::keyboardHeight > 0 && !Input::isMouseHovering() ? std::max(0.f, lift + hidden) : 0);
    const Vector3 low = camera->WorldToScreen(object.ToWorld({place.left, place.bottom, 0}));
    const Vector3 high = camera->WorldToScreen(object.ToWorld({place.right, place.top, 0}));
    Window::SetWritingPlace({low.x, low.y, high.x, high.y});
}

// The interface stays in place while a finger holds a part of it, such as the stick, however far it has slid, and while one may be about to tap
// something, since it has just come down. A thumb that rests beside the interface does neither.
void LiftAboveKeyboard() {
    constexpr float LONGEST_TAP = 1;  // seconds
    const auto needsIt = [](const TouchPoint& p_touch) { return Touches::Find(p_touch.start) || Clock::realTime() - p_touch.since < LONGEST_TAP; };
    if (std::ranges::any_of(Input::touches(), needsIt)) return;
    if (const Ref<TextField> field = TextField::focused()) LiftFor(*field);
    else SetLift(0);
}

}  // namespace engine
