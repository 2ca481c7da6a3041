/*
 * Moves enemies forward and lets them bite, get hurt and die, and lets items run their actions
 * when a robot or shot touches them. An enemy reports its death to the controller found among its
 * parents, which pays the bonus and counts the kill. Both classes use flags to act once on
 * repeated contacts.
 */
#include "game/minigames/arcade/dizavurod/ZODEnemy.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/dizavurod/ZODGameController.h"

namespace game::arcade::dizavurod {

REGISTER(ZODEnemy)
REGISTER(TouchFunction)
REGISTER(ZODItem)

void ZODEnemy::OnCreate() {
    gameController = object().GetInParents<ZODGameController>();
    healthMax = health;
}

void ZODEnemy::OnStart() {
    // A change of zero only updates the low-health effect, without a sound or the hurt clip.
    ChangeHealth(0);
    const float spawnSeconds = clips->LengthOf(spawnAnimation);
    PlayAnimation(spawnAnimation, spawnSeconds);
    CallLater(spawnSeconds, {this, [this] { isSpawning = false; }});
}

void ZODEnemy::OnFrame() {
    if (isSpawning) return;
    const float speed = moveSpeed * gameController->speedMultiplier;
    object().SetPosition(object().position() + object().forward() * (speed * Clock::delta()));
}

void ZODEnemy::SetSpeed(float p_speed) {
    moveSpeed = p_speed;
    // The clip keeps pace with the walk: speed 2 and multiplier 1.5 give 1 + 2 * 1.5 * 0.2 = 1.6.
    clips->SetSpeed(moveAnimation, 1 + moveSpeed * gameController->speedMultiplier * 0.2f);
}

void ZODEnemy::SetSpeedMultiplier(float p_factor) { gameController->SetSpeedMultiplier(p_factor); }

// Plays the clip for p_seconds, and then the one for walking again.
void ZODEnemy::PlayAnimation(const std::string& p_clip, float p_seconds) {
    // Without this, the call left from an earlier clip would cut the new one short.
    CancelCall(Call<&ZODEnemy::Walk>(this));
    clips->CrossFade(p_clip, 0.1f);
    CallLater(p_seconds, Call<&ZODEnemy::Walk>(this));
}

void ZODEnemy::Walk() { clips->CrossFade(moveAnimation); }

void ZODEnemy::ChangeHealth(int p_change) {
    health += p_change;
    ShowLowHealth(lowHealthEffect, health, healthMax);
    if (p_change >= 0) return;
    Audio::Play("HitSoft", {.position = object().position()});
    if (health < 1) Die();
    else PlayAnimation(hurtAnimation, hurtTime);
}

void ZODEnemy::Die() {
    // A shot, KillAll and the timer after a bite can all lead here, but the bonus and the kill
    // must count once. The flag is also set before ChangeKillCount, because isCleared reads it for
    // a boss that is not destroyed yet.
    if (std::exchange(isDead, true)) return;
    ShowEffect(deathEffect, object());
    gameController->HitBonus(*this);
    gameController->ChangeKillCount(1);
    object().Destroy();
}

void ZODEnemy::OnContactBegin(SceneObject& p_other) {
    constexpr float SECONDS_TO_LIVE = 0.5f;
    const auto player = p_other.Get<ZODPlayer>();
    // An enemy bites once, even if it touches the robot again in the half second before it dies.
    if (!player || std::exchange(hasBitten, true)) return;
    player->ChangeHealth(-damage);
    PlayAnimation(attackAnimation, clips->LengthOf(attackAnimation));
    Audio::Play("Bite", {.position = object().position()});
    CallLater(SECONDS_TO_LIVE, Call<&ZODEnemy::Die>(this));
}

void ZODItem::OnStart() {
    const auto clips = object().Get<ClipPlayer>();
    clips->Play(spawnAnimation);
    CallLater(clips->LengthOf(spawnAnimation), {this, [this, clips] { clips->CrossFade(idleAnimation); }});
}

void ZODItem::OnContactBegin(SceneObject& p_other) {
    if (!p_other.Get<ZODPlayer>() && !p_other.Get<ZODShot>()) return;
    // Set before the actions run, so that a second contact cannot repeat them.
    if (std::exchange(isTaken, true)) return;
    for (const TouchFunction& function : touchFunctions) {
        if (function.targetTag == "TouchTarget") p_other.CallOperation(function.functionName, object());
        else if (const auto target = SceneObject::FindTagged(function.targetTag))
            target->CallOperation(function.functionName, function.functionParameter);
    }
    ShowEffect(pickupEffect, object());
    Audio::Play("Item", {.position = object().position()});
    object().Destroy();
}

}  // namespace game::arcade::dizavurod
