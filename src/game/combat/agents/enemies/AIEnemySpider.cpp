/*
 * Adds animation, occasional sounds and a turn at the spawn point to the chasing behaviour. Each
 * frame the chaser runs first, then the animation takes up the ground speed.
 */
#include "game/combat/agents/enemies/AIEnemySpider.h"

#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(AIEnemySpider)
REGISTER(AISpiderPatrol)
REGISTER(AISpiderSurprise)

void AIEnemySpider::JumpUp() {
    if (animator) animator->SetTrigger("Jump Up");
}

// Turns back to the initial orientation when the spider has returned to its spawn point.
void AIEnemySpider::OnTargetReached() {
    constexpr float TURN_SHARPNESS = 10;
    AIChaser::OnTargetReached();
    // Other targets leave the heading to the chaser. The factor grows with the frame time: 0.02
    // seconds give 0.2.
    if (origin && GetTarget() == origin) TurnTowards(object().position() + origin->forward(), TURN_SHARPNESS * Clock::delta());
}

void AIEnemySpider::OnEnable() {
    AIChaser::OnEnable();
    StartRoutine(PlayAppearSounds());
}

Routine AIEnemySpider::PlayAppearSounds() {
    constexpr float MIN_DELAY = 2, MAX_DELAY = 8;  // seconds
    for (;;) {
        co_await Seconds(Random::Float(MIN_DELAY, MAX_DELAY));
        // A sound that falls into an attack or the warning is skipped, and the next chance comes
        // after a new delay.
        if (!isAttacking && !isDead && !isGameOver && !Audio::IsPlaying(SOUND_WARNING)) Audio::Play(SOUND_APPEAR, &object());
    }
}

void AIEnemySpider::OnFrame() {
    AIChaser::OnFrame();
    AnimateMovement();
}

void AIEnemySpider::AnimateMovement() {
    static constexpr NameHash NORMALIZED_SPEED = "Normalized Speed";
    // Dividing by the model's scale makes larger spiders step more slowly: speed 3 at scale 1.5
    // gives 2.
    if (animator) animator->SetFloat(NORMALIZED_SPEED, groundSpeed() / animator->object().scale().x);
}

void AISpiderPatrol::ResetTarget() { SetBehavior(AIBehaviorPatrol::NAME); }

}  // namespace game
