/*
 * Carries an object along a straight line with a sine wave laid across it. Play replaces a
 * movement that is already on the object and shows the starting point at once. Each frame then
 * advances a progress from 0 to 1 and computes the position from that alone, so no error adds up.
 */
#include "game/ui/tweens/LFloatingMovement.h"

#include <numbers>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(LFloatingMovement)

Vector2 FloatingPath::At(float p_part) const {
    const Vector2 offset = to - from, along = offset.normalized();
    // A length of 350 with segments of 100 gives 3 half waves, each a little longer than asked
    // for. A short path still gets one.
    const int halfWaves = std::max(1, Truncate(offset.length() / segmentLength));
    // The factor 1 - p_part removes the swing at the end, so the path meets its target whatever
    // the initial angle.
    const float swing = (1 - p_part) * segmentHeight * std::sin(initAngle + p_part * static_cast<float>(halfWaves) * std::numbers::pi_v<float>);
    return from + offset * p_part + Vector2{along.y, -along.x} * swing;
}

Ref<LFloatingMovement> LFloatingMovement::Play(Ref<SceneObject> p_target, const FloatingPath& p_path, Callback<void()> p_onComplete,
                                               bool p_autoDestroyWhenComplete) {
    if (!p_target) return nullptr;
    Stop(*p_target);
    LFloatingMovement& movement = p_target->Add<LFloatingMovement>();
    movement.path = p_path;
    // The sine has opposite signs after 0 and after pi, which puts the first wave on one side or
    // the other.
    if (p_path.initAngle < 0) movement.path.initAngle = Random::Chance(0.5f) ? 0 : std::numbers::pi_v<float>;
    movement.onComplete = std::move(p_onComplete);
    movement.isAutoDestroyWhenComplete = p_autoDestroyWhenComplete;
    movement.ShowPlace();
    return &movement;
}

void LFloatingMovement::Stop(SceneObject& p_object) {
    if (const auto movement = p_object.Get<LFloatingMovement>()) movement->Destroy();
}

void LFloatingMovement::OnFrame() {
    timeAnim = std::min(1.f, timeAnim + Clock::delta() / path.flyingTime);
    ShowPlace();
    if (timeAnim < 1) return;
    onComplete();
    if (isAutoDestroyWhenComplete) object().Destroy();
    else Destroy();
}

void LFloatingMovement::ShowPlace() {
    const Vector2 point = path.At(timeAnim);
    if (path.worldPosition) object().SetPosition({point.x, point.y, object().position().z});
    else object().SetLocalPosition({point.x, point.y, object().localPosition().z});
}

}  // namespace game
