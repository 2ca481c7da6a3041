#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Sprite.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

enum class FilterFadeType { NONE, FADE_IN, FADE_OUT };

// The camera that follows a sky diver, with clouds rushing by and a full-screen color filter that fades.
class DiveCameraController : public Component {
    EXPOSE(DiveCameraController, Component, camera_body, cameraTween, cameraSmoothTime, filter, cloudsBG)
public:
    Ref<SceneObject> camera_body;  // the object with the camera
    Ref<LTweenBase> cameraTween;   // moves the camera farther away
    Ref<SceneObject> bodyToFollow;
    float cameraSmoothTime = 0.005f;
    bool isFollowPlayer = false;
    Ref<Sprite> filter;
    Ref<ParticleSystem> cloudsBG;

    void Init();
    void SetUpPlayerCamera(const Ref<SceneObject>& p_body);
    void SetToStartPosition(const Vector3& p_position, const Quaternion& p_rotation) { object().SetPlace(p_position, p_rotation); }
    void FollowPlayer(bool p_follow) { isFollowPlayer = p_follow; }
    void ZoomOutCamera();

    void ShowCloudBGVFX();
    void HideCloudBGVFX(bool p_instant);

    FilterFadeType currentFadeType = FilterFadeType::NONE;  // NONE unless the filter fades by itself

    // Fade the color filter: automatically, with p_speed as the factor of each physics step, or along a progress between two values.
    void StartAutoFadeFilter(float p_speed, FilterFadeType p_type);
    void SetUpManualFilterFadeOut(float p_startProgress, float p_endProgress);
    void ManualFadeOutFilter(float p_progress);

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnLateFrame() override;
    void OnTriggerBegin(Collider& p_other) override;

private:
    void Fade(float p_alpha, float p_part);

    Vector3 cameraVelocity;
    float fadeSpeed = 0;
    float startAlpha = 0, alphaInMin = 0, convAlphaFactor = 0;
};

}  // namespace game
