/*
 * Displaces objects by a new random offset in each frame, measured from positions recorded at the
 * start, so that they do not drift away. One component on the first object of the list drives all
 * of them.
 */
#include "game/ui/tweens/LShaking.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(LShaking)

LShaking& LShaking::StartShaking(SceneObject& p_object, float p_dx, float p_dy, float p_time, float p_delay, Callback<void()> p_onComplete) {
    return StartShaking({&p_object}, p_dx, p_dy, p_time, p_delay, std::move(p_onComplete));
}

LShaking& LShaking::StartShaking(const std::vector<Ref<SceneObject>>& p_objects, float p_dx, float p_dy, float p_time, float p_delay,
                                 Callback<void()> p_onComplete) {
    // The list needs a first object that is not null. Its running shake ends before the positions
    // are recorded, or a displaced one would be taken for the place of rest.
    ClearShaking(*p_objects.front());
    LShaking& shaking = p_objects.front()->Add<LShaking>();
    for (const auto& object : p_objects)
        if (object) shaking.targets.push_back({object, object->localPosition()});
    shaking.dx = p_dx;
    shaking.dy = p_dy;
    shaking.timeLeft = p_time;
    shaking.delay = p_delay;
    shaking.onComplete = std::move(p_onComplete);
    return shaking;
}

void LShaking::ClearShaking(SceneObject& p_object) {
    if (const auto shaking = p_object.Get<LShaking>()) shaking->End();
}

void LShaking::OnFrame() {
    delay -= Clock::delta();
    if (delay > 0) return;
    timeLeft -= Clock::delta();
    if (timeLeft > 0) return PutBack({Random::Float(-dx, dx), Random::Float(-dy, dy), 0});
    // The positions are restored before the callback runs, so it may move the objects or start
    // another shake.
    End();
    onComplete();
}

void LShaking::PutBack(const Vector3& p_offset) {
    for (const auto& [object, posInit] : targets)
        if (object) object->SetLocalPosition(posInit + p_offset);
}

void LShaking::End() {
    PutBack();
    Destroy();
}

}  // namespace game
