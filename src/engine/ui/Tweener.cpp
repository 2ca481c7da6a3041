/*
 * Counts seconds while enabled, turns them into a fraction of the way and hands the blended value
 * to the subclass's Apply. Playing backwards counts the same time down, so a tween can turn around
 * midway without a jump.
 */
#include "engine/ui/Tweener.h"

#include <numbers>

#include "engine/object/Register.h"
#include "engine/ui/Widget.h"

namespace engine {

REGISTER(Tweener)
REGISTER(PositionTween)
REGISTER(RotationTween)
REGISTER(ScaleTween)
REGISTER(AlphaTween)
REGISTER(Spin)

void Tweener::Restart() {
    passed = 0;
    Play(true);
    Show();
}

void Tweener::Reset() {
    passed = 0;
    enabled = false;
    Show();
}

void Tweener::Play(bool p_isForwards) {
    isBackwards = !p_isForwards;
    enabled = true;
}

void Tweener::Finish() {
    if (!enabled) return;
    passed = isBackwards ? 0 : delay + duration;
    // Already disabled when the listeners are told, so one of them may restart the tween.
    enabled = false;
    Show();
    NotifyEnd();
}

void Tweener::OnFrame() {
    passed += isBackwards ? -Clock::delta() : Clock::delta();
    if (repeat == Repeat::ONCE && (isBackwards ? passed <= 0 : passed >= delay + duration)) return Finish();
    Show();
}

float Tweener::Progress() const {
    if (duration <= 0) return passed >= delay;
    const double rounds = (passed - delay) / duration;
    // Before the delay is over, rounds is negative, and floor still gives a fraction: -0.4 becomes
    // 0.6.
    if (repeat == Repeat::LOOP) return rounds - std::floor(rounds);
    // Swings smoothly: rounds of 0, 0.5, 1 and 2 give 0, 0.5, 1 and 0.
    if (repeat == Repeat::PING_PONG) return (1 - std::cos(rounds * std::numbers::pi)) / 2;
    return std::clamp(rounds, 0.0, 1.0);
}

void Tweener::Show() {
    Apply(from + (to - from) * curve.At(Progress()));  // not clamped, since a curve may overshoot
}

void Tweener::NotifyEnd() {
    if (!finished.operation.empty()) finished(object());
    EventFinished();
}

void AlphaTween::Apply(const Vector3& p_value) { object().Get<Widget>()->alpha = p_value.x; }

void Spin::OnFrame() {
    object().SetLocalRotation(object().localRotation() * Quaternion::About(Vector3::FORWARD, degreesPerSecond * Clock::realDelta()));
}

}  // namespace engine
