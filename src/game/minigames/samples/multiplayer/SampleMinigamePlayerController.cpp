/*
 * Moves one player of Splash Tag and shows throws and hits. A shot has two halves that run apart:
 * TakeDamage changes the health at once, while ThrowAt starts a routine that flies a balloon and
 * calls ShowSplash when it lands. The health overhead therefore changes a moment after the real
 * one.
 */
#include "game/minigames/samples/multiplayer/SampleMinigamePlayerController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/CharacterUIShooterHandler.h"
#include "game/core/LayerHelper.h"
#include "game/ui/tweens/LTweenEase.h"

namespace game::sample_multiplayer {

REGISTER(SampleMinigamePlayerController)

// The local player can be tapped, too, so all players are on the layer that the input raycast hits.
void SampleMinigamePlayerController::AutoUpdatePlayerLayer() { character->SwitchLayer(LayerHelper::LAYER_PLAYER); }

void SampleMinigamePlayerController::AddOverheadUI() {
    const auto overhead = AddUIHandler(overheadTemplate).As<CharacterUIShooterHandler>();
    ShowName(true);
    overhead->SetShadow(isMe());
    overhead->ShowShadow(true);
}

void SampleMinigamePlayerController::WalkTo(const Vector3& p_point) {
    constexpr float STOP_DISTANCE = 0.35f;
    locomotion()->AutoFollow(p_point, STOP_DISTANCE, true);
    syncTransform->SetTarget(p_point);
}

// The motor notices that it has arrived at a point only when it is sent there again.
void SampleMinigamePlayerController::OnFrame() {
    if (!isMe()) return;
    if (locomotion()->isAutoFollow) WalkTo(Vector3(locomotion()->target));
    else syncTransform->SetNoTarget();
}

void SampleMinigamePlayerController::TakeDamage(int p_damage) {
    // Stops at 0: ten hits of 10 use up the initial 100, and an eleventh changes nothing.
    health = std::max(0, health - p_damage);
    if (!isOut()) return;
    locomotion()->StopMovement(true);
    if (isModelLoaded()) character->modelController->Sit(AnimSitId::DEFAULT);
}

void SampleMinigamePlayerController::ThrowAt(SampleMinigamePlayerController& p_target) {
    if (isModelLoaded()) character->modelController->UnderThrow();
    Audio::Play("game_throw");
    StartRoutine(FlyBalloon(&p_target));
}

// The target comes as a Ref by value, because the routine outlives the call and has to notice when
// the target is gone.
Routine SampleMinigamePlayerController::FlyBalloon(Ref<SampleMinigamePlayerController> p_target) {
    constexpr float FLIGHT_SECONDS = 0.3f, ARC_HEIGHT = 2.5f;
    const Vector3 from = splash->object().position();
    SceneObject& balloon = Templates::Find(balloonTemplate)->Instantiate(object());  // below the thrower, so that it disappears if they leave
    for (float time = 0; time < FLIGHT_SECONDS && p_target; time += Clock::delta()) {
        // Read anew each frame, so the balloon follows a target who runs on, while its start stays
        // fixed.
        const Vector3 to = p_target->splash->object().position();
        // The middle point only bends the curve: raised by 2.5, it lifts the balloon 1.25 above
        // the straight line at half time.
        balloon.SetPosition(CalculateBezier(time / FLIGHT_SECONDS, from, (from + to) / 2 + Vector3::UP * ARC_HEIGHT, to));
        co_await NextFrame();
    }
    balloon.Destroy();
    // If the target left during the flight, the loop has ended early and there is nobody to
    // splash.
    if (p_target) p_target->ShowSplash();
}

void SampleMinigamePlayerController::ShowSplash() {
    splash->Play();
    Audio::Play("sample_splash");
    // The health already includes this shot, so even the last hit skips the reaction and leaves
    // the player sitting.
    if (isModelLoaded() && !isOut()) character->modelController->Hit();
    const auto overhead = uiHandler.As<CharacterUIShooterHandler>();
    overhead->SetHealth(health);
    overhead->SetHit(true);
}

}  // namespace game::sample_multiplayer
