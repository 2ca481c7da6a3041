#include "game/ui/tweens/PopIn.h"

#include <algorithm>

#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widget.h"

namespace game {

REGISTER(PopIn)

void PopIn::OnEnable() {
    progress = 0;
    Apply();
}

void PopIn::OnFrame() {
    constexpr float SECONDS = 0.2f;
    const bool isResized = isLargerOnPhones && object().Get<Widget>()->size != lastSize;
    if (progress == 1 && !isResized) return;
    progress = std::min(1.f, progress + Clock::realDelta() / SECONDS);
    Apply();
}

// Returns the factor by which an element can be enlarged, so that its buttons are easy to hit and its text is readable. An element at the top or
// bottom edge is a tray, and must not cover what is on the other side: the jump button at the bottom, or the dock at the top.
static float FindGrowth(const Vector2& p_size, const Ref<Edges>& p_edges) {
    constexpr float MAX_SCALE = 1.2f, MARGINS = 24, DOCK = 152, JUMP_BUTTON = 272;
    const float top = p_edges ? p_edges->top.value_or(0) : 0, bottom = p_edges ? p_edges->bottom.value_or(0) : 0;
    const Vector2 room = screenSize() - Vector2{MARGINS, top > 0 ? top + JUMP_BUTTON : bottom > 0 ? bottom + DOCK : MARGINS};
    return std::clamp(std::min(room.x / p_size.x, room.y / p_size.y), 1.f, MAX_SCALE);
}

void PopIn::Apply() {
    constexpr float FROM_ALPHA = 0.4f;  // above 0, so that something is visible in the frame of the touch
    const float left = 1 - progress, eased = 1 - left * left * left;
    Widget& widget = *object().Get<Widget>();
    lastSize = widget.size;
    widget.alpha = Lerp(FROM_ALPHA, 1.f, eased);
    const Ref<Edges> edges = object().Get<Edges>();
    const float growth = isLargerOnPhones && Window::isOnPhone() ? FindGrowth(widget.size, edges) : 1;
    object().SetLocalScale(Vector3::ONE * (growth * Lerp(fromScale, 1.f, eased)));
    if (edges && growth > 1) edges->Place();
}

}  // namespace game
