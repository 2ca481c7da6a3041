/*
 * Keeps a list of pushes on one Shake per object and adds their fading noise to a rest position,
 * which is taken anew whenever others have moved the object.
 */
#include "engine/camera/Shake.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(Shake)

void Shake::Start(SceneObject& p_object, const Vector3& p_amount, float p_seconds) {
    const Ref<Shake> present = p_object.Get<Shake>();
    (present ? *present : p_object.Add<Shake>()).pushes.push_back({p_amount, p_seconds});
}

void Shake::OnConstraint() {
    constexpr float SPEED = 18;  // peaks of the noise per second
    if (pushes.empty()) return;
    if (object().localPosition() != shaken) rest = object().localPosition();  // the object has been moved by others
    Vector3 offset;
    for (Push& push : pushes) {
        push.passed += Clock::delta();
        // Fades linearly: a push of 2 seconds has half its strength after 1.
        const float strength = std::max(0.f, 1 - push.passed / push.duration), time = push.passed * SPEED;
        const Vector3 direction{Noise(time, 0.5f) * 2 - 1, Noise(time, 20.5f) * 2 - 1, Noise(time, 40.5f) * 2 - 1};
        offset += Scale(direction, push.amount) * strength;
    }
    std::erase_if(pushes, [](const Push& p_push) { return p_push.passed >= p_push.duration; });
    // After the last push, the object returns exactly to its rest position.
    shaken = pushes.empty() ? rest : rest + offset;
    object().SetLocalPosition(shaken);
}

}  // namespace engine
