/*
 * Releases balloons at a fixed interval, lets them rise, and removes them when they are tapped or
 * reach the top. Both ways just destroy the object; its handle in the list then goes empty, and
 * the next frame drops the entry. Each pop makes later balloons smaller and faster, but not those
 * already in the air.
 */
#include "game/minigames/samples/singleplayer/BalloonField.h"

#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game::sample_singleplayer {

REGISTER(BalloonField)

void BalloonField::OnEnable() { CallRepeatedly(0, interval, Call<&BalloonField::Release>(this)); }

void BalloonField::OnDisable() {
    CancelCalls();
    // Some handles may be empty already, as entries are only cleared once a frame.
    for (const Balloon& balloon : std::exchange(balloons, {}))
        if (balloon.object) balloon.object->Destroy();
}

void BalloonField::Release() {
    constexpr float SHRINK_PER_POP = 0.045f, SPEED_UP_PER_POP = 0.17f;
    const auto level = static_cast<float>(poppedCount);
    SceneObject& balloon = Random::Of(balloonTemplates)->Instantiate(object());
    balloon.name = "Balloon";
    // After 10 pops a balloon has 1 - 0.45 = 0.55 of its size and, at the default speed, rises 2 *
    // 2.7 = 5.4 metres a second. The scale stays above 0 up to 22 pops.
    balloon.SetLocalPlace({Random::Float(-width / 2, width / 2), 0, Random::Float(0, 2)}, {}, Vector3::ONE * (1 - SHRINK_PER_POP * level));
    balloon.SetActive(true);
    balloons.push_back({&balloon, speed * (1 + SPEED_UP_PER_POP * level), Random::Float(0, 6)});
}

void BalloonField::OnFrame() {
    // Has to come before Rise, which uses the handle without a test.
    std::erase_if(balloons, [](const Balloon& p_balloon) { return !p_balloon.object; });
    for (const Balloon& balloon : balloons) Rise(balloon);
    const Ref<Collider> touched = input->isMainTouchBegin && !input->isOverUI ? input->raycastHitCollider : nullptr;
    if (touched && touched->object().IsBelow(object())) Pop(touched->object());
}

void BalloonField::Rise(const Balloon& p_balloon) {
    constexpr float SWAY = 0.6f, LEAN_DEGREES = 14;
    SceneObject& balloon = *p_balloon.object;
    // Follows the height and not the time, so speed doesn't alter the path; the random phase keeps
    // balloons from swaying in step.
    const float sway = std::sin(balloon.localPosition().y * 0.9f + p_balloon.swayPhase);
    balloon.SetLocalPosition(balloon.localPosition() + Vector3{sway * SWAY, 1, 0} * p_balloon.speed * Clock::delta());
    balloon.SetLocalRotation(Quaternion::FromEuler({0, 0, -sway * LEAN_DEGREES}));
    if (balloon.localPosition().y < height) return;
    ++escapedCount;
    Audio::Play("sample_balloon_escape");
    balloon.Destroy();
}

void BalloonField::Pop(SceneObject& p_balloon) {
    constexpr float EFFECT_SECONDS = 2;
    SceneObject& effect = popEffect->Instantiate(p_balloon.position(), {}, object());
    effect.SetActive(true);
    effect.Destroy(EFFECT_SECONDS);
    p_balloon.Destroy();
    ++poppedCount;
    Audio::Play("sample_balloon_pop");
    popped(object());
}

}  // namespace game::sample_singleplayer
