#include "game/world/space/SpaceAsteroidController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(SpaceAsteroidController)

static constexpr float SECONDS_TO_GROW = 2;

void SpaceAsteroidController::SetSize(float p_size) {
    size = p_size;
    object().SetLocalScale(Vector3::ONE * size);
}

void SpaceAsteroidController::SetMovement(const Vector3& p_movement) {
    constexpr float TUMBLE = 0.06f;  // radians per second for each metre per second
    speed = p_movement.length();
    rigid->velocity = p_movement.flat();
    rigid->angularVelocity = p_movement * TUMBLE;
}

// Collisions change its direction, never its speed.
void SpaceAsteroidController::OnFrame() {
    if (speed > 0) rigid->velocity = rigid->velocity.flat().normalized() * speed;
    if (!isOutOfBounds && !worldBounds.Contains(object().position())) StartFadeOut();
}

void SpaceAsteroidController::StartFadeOut() {
    isOutOfBounds = true;
    LTweenScale::Play(&object(), {.from = object().localScale(), .to = {}, .time = SECONDS_TO_GROW, .onComplete = {this, [this](LTweenBase&) {
                                                                                                                       SwapPosition();
                                                                                                                       isOutOfBounds = false;
                                                                                                                       ShowUp();
                                                                                                                   }}});
}

void SpaceAsteroidController::SwapPosition() {
    constexpr float MARGIN = 100;  // metres inside of the opposite side
    const auto swap = [](float p_value, float p_min, float p_max) {
        return p_value < p_min ? p_max - MARGIN : p_value > p_max ? p_min + MARGIN : p_value;
    };
    const Vector3 place = object().position();
    SetPosition({swap(place.x, worldBounds.min.x, worldBounds.max.x), 0, swap(place.z, worldBounds.min.z, worldBounds.max.z)});
}

void SpaceAsteroidController::ShowUp() { LTweenScale::Play(&object(), {.from = {}, .to = Vector3::ONE * size, .time = SECONDS_TO_GROW}); }

void SpaceAsteroidController::GetDamage(float p_damage) {
    if (health <= 0) return;
    health = std::max(0.f, health - p_damage);
    if (health == 0) EventBlowUp(*this);
}

}  // namespace game
