#include "engine/ui/Tweener.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER(Tweener)
REGISTER(PositionTween)
REGISTER(RotationTween)
REGISTER(ScaleTween)

void Tweener::Restart() {
    passed = 0;
    Show(0);
    enabled = true;
}

void Tweener::Finish() {
    if (!enabled) return;
    passed = delay + duration;
    enabled = false;
    Show(1);
    EventFinished();
}

void Tweener::OnFrame() {
    passed += Clock::delta();
    if (passed >= delay + duration) return Finish();
    Show(std::max(0.f, passed - delay) / duration);
}

void Tweener::Show(float p_part) {
    const float way = curve.At(p_part);
    Apply(from + (to - from) * way);  // a curve may swing beyond the end
}

}  // namespace engine
