/*
 * Keeps a rock drifting within the bounds of its realm. Each frame renews the velocity and then
 * checks the bounds; a rock outside shrinks, jumps to the other side and grows again. The size and
 * speed given by the setters serve as the goal of that growth and as the length of the velocity.
 * The rigid body has to be assigned before SetLockY, SetMovement or the first frame.
 */
#include "game/world/space/SpaceAsteroidController.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(SpaceAsteroidController)

static constexpr float SECONDS_TO_GROW = 2;

void SpaceAsteroidController::SetSize(float p_size) {
    size = p_size;
    object().SetLocalScale(Vector3::ONE * size);
}

void SpaceAsteroidController::SetLockY(bool p_lock, float p_height) {
    isLockY = p_lock;
    lockY = p_height;
    rigid->frozenPosition = {.y = p_lock};
    // Applies the lock at once: a rock at height 7 that is locked to 0 moves to 0 here.
    SetPosition(object().position());
}

void SpaceAsteroidController::SetPosition(const Vector3& p_position) {
    object().SetPosition({p_position.x, isLockY ? lockY : p_position.y, p_position.z});
}

void SpaceAsteroidController::SetMovement(const Vector3& p_movement) {
    // Counts the whole vector, height included. With a locked height, (3, 4, 0) starts as (3, 0,
    // 0), and the next UpdateMovement brings it to the speed 5.
    speed = p_movement.length();
    rigid->velocity = isLockY ? p_movement.flat() : p_movement;
    rigid->angularVelocity = p_movement;
}

void SpaceAsteroidController::SetWorldBounds(const Bounds& p_bounds) {
    worldBounds = p_bounds;
    isHasWorldBound = true;
}

void SpaceAsteroidController::OnFrame() {
    UpdateMovement();
    if (isHasWorldBound && !isOutOfBounds && !worldBounds.Contains(object().position())) StartFadeOut();
}

// Collisions change its direction, never its speed.
void SpaceAsteroidController::UpdateMovement() {
    constexpr float SLOWING = 0.95f;  // the part of a push that remains after a frame
    if (speed > 0) {
        rigid->velocity = (isLockY ? rigid->velocity.flat() : rigid->velocity).normalized() * speed;
    } else {
        rigid->velocity *= SLOWING;
        rigid->angularVelocity *= SLOWING;
        rigid->angularDrag *= SLOWING;
    }
}

void SpaceAsteroidController::StartFadeOut() {
    isOutOfBounds = true;
    // The jump happens at scale 0, where it can't be seen. Until then the rock is still outside,
    // and isOutOfBounds keeps OnFrame from starting another fade in each of those frames.
    LTweenScale::Play(&object(), {.from = object().localScale(), .to = {}, .time = SECONDS_TO_GROW, .onComplete = {this, [this](LTweenBase&) {
                                                                                                                       SwapPosition();
                                                                                                                       isOutOfBounds = false;
                                                                                                                       ShowUp();
                                                                                                                   }}});
}

void SpaceAsteroidController::SwapPosition() {
    constexpr float MARGIN = 100;  // metres inside of the opposite side
    const auto swap = [](float p_value, float p_min, float p_max) {
        // With bounds from -500 to 500, a rock at 503 comes back at -400 and one at -510 at 400,
        // while a value within the bounds stays. The margin keeps it from leaving again at once.
        return p_value < p_min ? p_max - MARGIN : p_value > p_max ? p_min + MARGIN : p_value;
    };
    const Vector3 place = object().position(), &min = worldBounds.min, &max = worldBounds.max;
    // A locked height wins over the swapped y, since SetPosition replaces it.
    SetPosition({swap(place.x, min.x, max.x), swap(place.y, min.y, max.y), swap(place.z, min.z, max.z)});
}

void SpaceAsteroidController::ShowUp() { LTweenScale::Play(&object(), {.from = {}, .to = Vector3::ONE * size, .time = SECONDS_TO_GROW}); }

// The asteroid blows up only once, however many shots hit it in a frame.
void SpaceAsteroidController::GetDamage(float p_damage, bool p_throwEvent) {
    // Stops at 0, which the comparison below relies on: a hit of 50 at a health of 30 gives 0, not
    // -20.
    health = std::max(0.f, health - p_damage);
    // The callback is taken out before it runs, so even a hit dealt from within it finds none. A
    // hit without the event leaves it in place for a later one.
    if (health == 0 && p_throwEvent) std::exchange(EventBlowUp, nullptr)(*this);
}

}  // namespace game
