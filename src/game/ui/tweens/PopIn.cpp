#include "game/ui/tweens/PopIn.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/ui/Widget.h"

namespace game {

REGISTER(PopIn)

void PopIn::OnEnable() {
    progress = 0;
    Apply();
}

void PopIn::OnFrame() {
    constexpr float SECONDS = 0.2f;
    if (progress == 1) return;
    progress = std::min(1.f, progress + Clock::realDelta() / SECONDS);
    Apply();
}

void PopIn::Apply() {
    constexpr float FROM_ALPHA = 0.4f;  // it answers in the frame of the touch
    const float left = 1 - progress, eased = 1 - left * left * left;
    object().Get<Widget>()->alpha = Lerp(FROM_ALPHA, 1.f, eased);
    object().SetLocalScale(Vector3::ONE * Lerp(fromScale, 1.f, eased));
}

}  // namespace game
