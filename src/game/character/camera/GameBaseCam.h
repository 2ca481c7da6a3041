#pragma once

#include <optional>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
class CameraBrain;
class CameraProtection;
class FollowCamera;
class FramingCamera;
class FreeLookCamera;
class VirtualCamera;
}  // namespace engine

namespace game {

enum class ZoomLimits { CLAMP, IGNORE };

// The base of the cameras that players turn and zoom. Other code sets what they follow and the limits of the zoom. They steer the virtual camera of
// their scene: one that orbits its target, or one that frames it from a fixed direction.
class GameBaseCam : public Component {
    EXPOSE(GameBaseCam, Component, camera, camBrain, camFreeLook, camVirtualView, camProtect, defaultZoom, zoomMin, zoomMax, zoomIncreasement,
           isAllowRotateCamera, isAllowZoomCamera, isAllowMoveCamera, isLockManualRotation)
public:
    Ref<Camera> camera;  // unless it is set, the first camera below this object
    Ref<CameraBrain> camBrain;
    Ref<FreeLookCamera> camFreeLook;
    Ref<FramingCamera> camVirtualView;  // only in scenes without orbits
    Ref<CameraProtection> camProtect;

    float defaultZoom = 8, zoomMin = 4, zoomMax = 12;  // metres to the target
    float zoomIncreasement = 1;                        // for each step of a mouse wheel
    float zoom = 0;
    bool isAllowRotateCamera = true, isAllowZoomCamera = true;
    bool isAllowMoveCamera = false;     // for cameras that players drag across the map
    bool isLockManualRotation = false;  // players cannot turn it; other code can
    bool isFirstPersonView = false;
    bool isMouseFreeLook = false;  // a drag is turning the camera

    virtual void Init();
    virtual void LockManualRotation(bool p_lock);
    virtual void ForceCameraPostion(const Vector3& p_position, const Quaternion& p_rotation = {});

    // Set whether objects on a layer may come between the camera and its target.
    virtual void CamProtectExcludeLayer(int p_layer);
    virtual void CamProtectIncludeLayer(int p_layer);

    // ---- Zoom
    virtual float cameraZoomDistance() const;  // the present distance, while zoom is the wanted one
    virtual void SetZoom(float p_zoom, ZoomLimits p_limits = ZoomLimits::CLAMP);
    void SetZoomMinMax(float p_min, float p_max);
    virtual void SetOrbitRadius(float p_radius);
    void ToogleFirstPersonView();
    virtual void SetFirstPersonView() { isFirstPersonView = true; }
    virtual void SetThirdPersonView() { isFirstPersonView = false; }
    void SwitchCameraFOV(float p_degrees);
    void ReverseCameraFOV();  // restores the value before the first switch

    // ---- Angles: from -180 to 180 degrees
    float tiltAngle() const;
    float lookAngle() const;
    virtual float minTiltAngle() const;
    virtual float maxTiltAngle() const;
    virtual void SetTiltAngle(float p_degrees);
    virtual void SetLookAngle(float p_degrees);
    virtual void SetRecenterTilt(bool p_recenter, float p_seconds, float p_wait);
    virtual void SetRecenterTargetHeading(bool p_recenter, float p_seconds, float p_wait);
    virtual void DoRecenterTilt();
    virtual void DoRecenterTargetHeading();

    // How the player has set the camera. What changes that for a while, such as a builder, restores it afterwards.
    struct View {
        float zoom, height;
    };
    View GetView() const;
    void SetView(const View& p_view);

    // ---- Targets: an object, or a point
    Vector3 GetFollowTargetPosition() const;
    virtual void SetFollowTarget(const Ref<SceneObject>& p_target, bool p_setLookTarget);
    void SetFollowTarget(const Vector3& p_point, bool p_setLookTarget);
    virtual void StopFollowTarget();
    virtual bool IsFollowTarget(const Ref<SceneObject>& p_target) const;
    virtual void SetLookAt(const Ref<SceneObject>& p_target);
    void SetLookAt(const Vector3& p_point);
    virtual void StopLookAtTarget();
    virtual void SetTrackOffset(const Vector3& p_offset);
    float GetFollowDampSpeed() const;
    void SetFollowDampSpeed(float p_damping);

    void EndRotation() { isPress = isMouseFreeLook = false; }  // ends the current drag

    void OnCreate() override { Init(); }
    void OnFrame() override;
    void OnDestroy() override;

protected:
    virtual void CheckZoom();  // pinches and the wheel
    virtual void CheckRotate() {}

    // For the cameras that a finger turns. Drags are in pixels of the reference screen: horizontally since the last frame, vertically since the touch
    // began.
    static constexpr float DEGREES_PER_PIXEL = 0.2f, TILT_PER_PIXEL = 0.001f;
    bool isManualRotation() const { return isAllowRotateCamera && !isLockManualRotation; }
    void BeginRotation(float p_tilt);
    void HandleRotation();
    virtual float unitsPerPixel() const;  // of a horizontal drag
    virtual void CameraRotationUpdate(float /*p_moveX*/, float /*p_moveY*/, float /*p_startTilt*/) {}

    bool isPress = false;  // a touch that may still become a drag

private:
    Ref<VirtualCamera> view() const;

    Ref<SceneObject> tempFollowTarget;  // a helper object at the point that the camera follows or looks at
    std::optional<float> storedFOV;
    std::optional<float> twoFingerInitZoom;  // the zoom at the start of the pinch
    float lastRotX = 0, startTilt = 0;       // of the current drag
    bool isInit = false;
};

}  // namespace game
