/*
 * Glides a camera after a falling or moving body and fades a filter over the picture.
 * SetUpPlayerCamera starts the following, which OnLateFrame carries on. The filter fades in two
 * ways that write the same alpha: by itself in OnPhysicsStep after StartAutoFadeFilter, or by the
 * caller's progress in ManualFadeOutFilter, which needs SetUpManualFilterFadeOut first.
 */
#include "game/character/dive/DiveCameraController.h"

#include "engine/object/Layers.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game {

REGISTER(DiveCameraController)

namespace {

constexpr float TURNING_PART = 0.12f, MANUAL_FADE_PART = 0.12f;  // the part of the remaining difference that is covered in a physics step
constexpr float TRANSPARENT = 0.05f;                             // an alpha that counts as 0

}  // namespace

void DiveCameraController::Init() {
    isFollowPlayer = false;
    currentFadeType = FilterFadeType::NONE;
    fadeSpeed = 0;
    if (filter) filter->alpha = 0.5f;
    if (cameraTween) cameraTween->ResetTween();
    ShowCloudBGVFX();
}

void DiveCameraController::SetUpPlayerCamera(const Ref<SceneObject>& p_body) {
    bodyToFollow = p_body;
    // Jumps to the body at once, so that the smoothing starts without a distance to catch up.
    object().SetPlace(p_body->position(), p_body->rotation());
    isFollowPlayer = true;
}

void DiveCameraController::OnLateFrame() {
    if (!isFollowPlayer || !bodyToFollow) return;
    const Vector3 place = SmoothDamp(object().position(), bodyToFollow->position(), cameraVelocity, cameraSmoothTime, 1e6f, Clock::delta());
    object().SetPlace(place, Slerp(object().rotation(), bodyToFollow->rotation(), TURNING_PART));
}

void DiveCameraController::ZoomOutCamera() {
    if (cameraTween) cameraTween->Play();
}

void DiveCameraController::ShowCloudBGVFX() {
    if (cloudsBG) cloudsBG->object().SetActive(true);
}

void DiveCameraController::HideCloudBGVFX(bool p_instant) {
    if (!cloudsBG) return;
    if (p_instant) cloudsBG->object().SetActive(false);
    else cloudsBG->Stop();
}

// Shakes a tree that the camera touches.
void DiveCameraController::OnTriggerBegin(Collider& p_other) {
    if (p_other.object().layer != FindLayer("Tree")) return;
    if (const auto tween = p_other.object().Get<LTweenBase>()) tween->Play();
}

// ---- The filter

void DiveCameraController::StartAutoFadeFilter(float p_speed, FilterFadeType p_type) {
    // OnPhysicsStep relies on this test: without a filter no fade begins, and it never reaches the
    // alpha.
    if (!filter) return;
    fadeSpeed = p_speed;
    currentFadeType = p_type;
}

void DiveCameraController::OnPhysicsStep() {
    if (currentFadeType == FilterFadeType::NONE) return;
    const float alpha = currentFadeType == FilterFadeType::FADE_IN ? 1 : 0;
    Fade(alpha, fadeSpeed);
    // The exact comparison works because Fade snaps to the target once it is close.
    if (filter->alpha == alpha) currentFadeType = FilterFadeType::NONE;
}

void DiveCameraController::SetUpManualFilterFadeOut(float p_startProgress, float p_endProgress) {
    startAlpha = filter ? filter->alpha : 0;
    alphaInMin = p_startProgress;
    // Makes the alpha fall in a line to 0 at p_endProgress. From 0.5, with progress from 0.2 to
    // 0.7, the factor is -1, and a progress of 0.45 asks for 0.25.
    convAlphaFactor = -startAlpha / (p_endProgress - p_startProgress);
}

void DiveCameraController::ManualFadeOutFilter(float p_progress) {
    if (!filter) return;
    const float alpha = startAlpha + convAlphaFactor * (p_progress - alphaInMin);
    if (alpha <= TRANSPARENT) filter->alpha = 0;
    else Fade(alpha, MANUAL_FADE_PART);
}

void DiveCameraController::Fade(float p_alpha, float p_part) {
    // Covers a part of what remains, so the steps shrink: from 0.5 towards 1 with a part of 0.1,
    // it gives 0.55 and then 0.595.
    const float alpha = Lerp(filter->alpha, p_alpha, p_part);
    filter->alpha = std::abs(alpha - p_alpha) < 0.004f ? p_alpha : alpha;  // less than one step of an 8-bit color channel
}

}  // namespace game
