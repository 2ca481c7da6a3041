/*
 * Turns wheel, pinch and drag input into the zoom and the angles of a virtual camera, which either
 * has orbits or frames its target from a set distance. Init has to run first, since it finds the
 * camera and makes the helper object that stands in for a followed or watched point. OnFrame then
 * reads the zoom and after it the rotation, for which subclasses override CheckRotate and build on
 * BeginRotation and HandleRotation. SetZoom stores the wanted distance and passes it to the
 * orbits, whose shape in turn sets the range of tilts that SetTiltAngle can map.
 */
#include "game/character/camera/GameBaseCam.h"

#include <algorithm>
#include <cmath>

#include "engine/camera/CameraBrain.h"
#include "engine/camera/CameraProtection.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(GameBaseCam)

// Pixels by which the distance of two fingers has to change before they count as a pinch, if they began closer than WIDE_PINCH.
constexpr float PINCH_START = 75, WIDE_PINCH = 350;

void GameBaseCam::Init() {
    // A repeated call ends here, so it neither makes another helper object nor sets the zoom back
    // to its default.
    if (std::exchange(isInit, true)) return;
    if (!camera) camera = object().GetInChildren<Camera>();
    tempFollowTarget = &SceneObject::Make("CameratempFollowTarget");
    SetZoom(defaultZoom);
}

void GameBaseCam::OnDestroy() {
    if (tempFollowTarget) tempFollowTarget->Destroy();
}

void GameBaseCam::OnFrame() {
    // CheckZoom uses the instance without testing it. It goes before CheckRotate because two
    // fingers end a drag there.
    if (!InputController::instance) return;
    CheckZoom();
    CheckRotate();
}

Ref<VirtualCamera> GameBaseCam::view() const {
    if (camFreeLook) return camFreeLook;
    return camVirtualView;
}

void GameBaseCam::LockManualRotation(bool p_lock) {
    isLockManualRotation = p_lock;
    // Stops a drag that is under way, as HandleRotation does nothing without this flag.
    if (p_lock) isMouseFreeLook = false;
}

void GameBaseCam::ForceCameraPostion(const Vector3& p_position, const Quaternion& p_rotation) {
    object().SetPosition(p_position);
    if (const Ref<VirtualCamera> shown = view()) shown->ForcePlace(p_position, p_rotation);
}

void GameBaseCam::CamProtectExcludeLayer(int p_layer) {
    if (camProtect) camProtect->layers.Remove(p_layer);
}
void GameBaseCam::CamProtectIncludeLayer(int p_layer) {
    if (camProtect) camProtect->layers.Add(p_layer);
}

// ---- Zoom

float GameBaseCam::cameraZoomDistance() const {
    if (camFreeLook && camFreeLook->follow) return Distance(camFreeLook->object().position(), camFreeLook->follow->position());
    return camVirtualView ? camVirtualView->distance : zoom;
}

void GameBaseCam::SetZoom(float p_zoom, ZoomLimits p_limits) {
    // With IGNORE the zoom may lie outside the limits, and it stays there until the next clamped
    // call.
    zoom = p_limits == ZoomLimits::IGNORE ? p_zoom : std::clamp(p_zoom, zoomMin, zoomMax);
    SetOrbitRadius(zoom);
    if (camVirtualView) camVirtualView->distance = zoom;
}

void GameBaseCam::SetZoomMinMax(float p_min, float p_max) {
    zoomMin = p_min;
    zoomMax = p_max;
    if (zoom < zoomMin || zoom > zoomMax) SetZoom(zoom);
}

// Sets the radius of the middle orbit. The orbits at the top and the bottom stay narrow: their radius is 1.4 times the height of the middle one.
void GameBaseCam::SetOrbitRadius(float p_radius) {
    if (!camFreeLook) return;
    auto& orbits = camFreeLook->orbits;
    // With a middle height of 2 and a radius of 8, the outer orbits lie at heights 8 and -8 with a
    // radius of 2.8.
    const float narrow = orbits[1].height * 1.4f;
    orbits[0].height = p_radius;
    orbits[1].radius = p_radius;
    orbits[2].height = -p_radius;
    orbits[0].radius = orbits[2].radius = narrow;
}

void GameBaseCam::CheckZoom() {
    const InputController& input = *InputController::instance;
    if (!isAllowZoomCamera) return;
    if (!input.isTwoTouches()) {
        // Forgetting the start here makes the next pinch begin from the zoom of that moment.
        twoFingerInitZoom.reset();
        const float scroll = input.scrollMovement();
        if (scroll == 0) return;
        // A scroll of 0.1 counts as a whole step, while 2.5 stays 2.5. Scrolling up brings the
        // camera nearer.
        const float steps = std::abs(scroll) < 1 ? std::copysign(1.f, scroll) : scroll;
        return SetZoom(zoom - steps * zoomIncreasement);
    }
    if (input.isHasActiveObject) return;
    // The pinch is measured from the zoom at its start, not from the present one, so the changes
    // don't add up from frame to frame. From 8 with limits 4 and 12, a scale of 0.5 gives 6 and a
    // scale of 1.5 gives 10.
    const float start = twoFingerInitZoom.value_or(zoom), scale = input.twoFingerDistanceScale;
    twoFingerInitZoom = start;
    if (std::abs(input.twoFingerDistanceDelta) >= PINCH_START || input.twoFingerInitDistance >= WIDE_PINCH)
        SetZoom(scale < 1 ? Lerp(start, zoomMin, 1 - scale) : Lerp(start, zoomMax, scale - 1));
    // Two fingers end a drag even while their distance has changed too little to zoom.
    EndRotation();
}

void GameBaseCam::ToogleFirstPersonView() {
    if (isFirstPersonView) SetThirdPersonView();
    else SetFirstPersonView();
}

void GameBaseCam::SwitchCameraFOV(float p_degrees) {
    const Ref<VirtualCamera> shown = view();
    // Only the first switch stores a value: after 60, 40 and 30 degrees, ReverseCameraFOV still
    // returns to 60.
    if (!storedFOV) storedFOV = shown ? shown->fieldOfView : camera->fieldOfView;
    if (shown) shown->fieldOfView = p_degrees;
    camera->fieldOfView = p_degrees;
}

void GameBaseCam::ReverseCameraFOV() {
    if (!storedFOV) return;
    // The stored value is cleared after this call. Cleared before, the switch would store the
    // temporary angle as the one to restore.
    SwitchCameraFOV(*storedFOV);
    storedFOV.reset();
}

// ---- Angles

float GameBaseCam::tiltAngle() const { return AngleBetween(0, camera->object().rotation().euler().x); }
float GameBaseCam::lookAngle() const { return AngleBetween(0, camera->object().rotation().euler().y); }

// The angle at which an orbit is seen from its centre: height 8 and radius 2.8 give about 71
// degrees. Zooming therefore changes the range of tilts too.
static float AngleOf(const Orbit& p_orbit) { return std::atan2(p_orbit.height, p_orbit.radius) * DEGREES; }
float GameBaseCam::minTiltAngle() const { return camFreeLook ? AngleOf(camFreeLook->orbits[2]) : 0; }
float GameBaseCam::maxTiltAngle() const { return camFreeLook ? AngleOf(camFreeLook->orbits[0]) : 0; }

void GameBaseCam::SetTiltAngle(float p_degrees) {
    const Vector3 angles = object().rotation().euler();
    // The orbits take a height as a fraction of the range, so between -71 and 71 degrees a tilt of
    // 0 becomes 0.5.
    if (camFreeLook) camFreeLook->vertical.value = (p_degrees - minTiltAngle()) / (maxTiltAngle() - minTiltAngle());
    else object().SetRotation(Quaternion::FromEuler({p_degrees, angles.y, angles.z}));
}

void GameBaseCam::SetLookAngle(float p_degrees) {
    const Vector3 angles = object().rotation().euler();
    const bool isTrailing = camFreeLook && camFreeLook->heading == FreeLookCamera::Heading::TRAILING;
    // A trailing heading takes the turn from the present view, the others an absolute angle. For a
    // wish of 120 degrees while looking at 90, that is 30 or 120.
    if (camFreeLook) camFreeLook->horizontal.value = AngleBetween(isTrailing ? lookAngle() : 0, p_degrees);
    else object().SetRotation(Quaternion::FromEuler({angles.x, p_degrees, angles.z}));
}

void GameBaseCam::SetRecenterTilt(bool p_recenter, float p_seconds, float p_wait) {
    if (camFreeLook) camFreeLook->verticalRecentering = {p_recenter, p_wait, p_seconds};
}
void GameBaseCam::SetRecenterTargetHeading(bool p_recenter, float p_seconds, float p_wait) {
    if (camFreeLook) camFreeLook->headingRecentering = {p_recenter, p_wait, p_seconds};
}
void GameBaseCam::DoRecenterTilt() {
    if (camFreeLook) camFreeLook->RecenterVertical();
}
void GameBaseCam::DoRecenterTargetHeading() {
    if (camFreeLook) camFreeLook->RecenterHeading();
}

GameBaseCam::View GameBaseCam::GetView() const { return {zoom, camFreeLook ? camFreeLook->vertical.value : 0}; }

void GameBaseCam::SetView(const View& p_view) {
    // The zoom goes first, because an override of SetZoom may set the tilt as well and would
    // overwrite the restored height.
    SetZoom(p_view.zoom);
    if (camFreeLook) camFreeLook->vertical.value = p_view.height;
}

void GameBaseCam::BeginRotation(float p_tilt) {
    isPress = true;
    // A press alone does not turn the camera yet; the subclass sets this flag once it takes the
    // touch for a drag.
    isMouseFreeLook = false;
    lastRotX = InputController::instance->pressInitPosition.x;
    startTilt = p_tilt;
}

float GameBaseCam::unitsPerPixel() const { return InputController::nativeScreenScale(); }

void GameBaseCam::HandleRotation() {
    if (!isMouseFreeLook) return;
    const InputController& input = *InputController::instance;
    // The horizontal part is the step since the last frame, so lastRotX has to move along
    // afterwards. The vertical part is the whole way since the touch began, and is therefore
    // passed with the tilt from that time.
    const float moveX = (input.position.x - lastRotX) * unitsPerPixel();
    lastRotX = input.position.x;
    CameraRotationUpdate(moveX, input.touchMoveDistance().y, startTilt);
}

// ---- Targets

Vector3 GameBaseCam::GetFollowTargetPosition() const {
    const Ref<VirtualCamera> shown = view();
    return shown && shown->follow ? shown->follow->position() : object().position();
}

void GameBaseCam::SetFollowTarget(const Ref<SceneObject>& p_target, bool p_setLookTarget) {
    const Ref<VirtualCamera> shown = view();
    // For a target that is already followed, the look-at target stays as it is too.
    if (!shown || shown->follow == p_target) return;
    shown->follow = p_target;
    if (p_setLookTarget) shown->lookAt = p_target;
    SetOrbitRadius(zoom);
}

void GameBaseCam::SetFollowTarget(const Vector3& p_point, bool p_setLookTarget) {
    // If the helper is already followed, moving it is all that happens, as the call below then
    // returns early.
    tempFollowTarget->SetPosition(p_point);
    SetFollowTarget(tempFollowTarget, p_setLookTarget);
}

void GameBaseCam::StopFollowTarget() {
    if (const Ref<VirtualCamera> shown = view()) shown->follow = nullptr;
}

bool GameBaseCam::IsFollowTarget(const Ref<SceneObject>& p_target) const {
    const Ref<VirtualCamera> shown = view();
    // Null never matches, not even after StopFollowTarget has left the camera without a target.
    return p_target && shown && shown->follow == p_target;
}

void GameBaseCam::SetLookAt(const Ref<SceneObject>& p_target) {
    if (const Ref<VirtualCamera> shown = view()) shown->lookAt = p_target;
}

// Looks at a point. Follow target and look-at target share one helper object, so this works only while no point is followed.
void GameBaseCam::SetLookAt(const Vector3& p_point) {
    if (camFreeLook && IsFollowTarget(tempFollowTarget)) return;
    tempFollowTarget->SetPosition(p_point);
    SetLookAt(tempFollowTarget);
}

void GameBaseCam::StopLookAtTarget() { SetLookAt(nullptr); }

void GameBaseCam::SetTrackOffset(const Vector3& p_offset) {
    if (camFreeLook)
        for (Orbit& orbit : camFreeLook->orbits) orbit.aim.offset = p_offset;
    else if (camVirtualView) camVirtualView->offset = p_offset;
}

// One orbit is enough to read, since SetFollowDampSpeed gives all of them the same value in both
// directions.
float GameBaseCam::GetFollowDampSpeed() const { return camFreeLook ? camFreeLook->orbits[0].aim.verticalDamping : 0; }

void GameBaseCam::SetFollowDampSpeed(float p_damping) {
    if (!camFreeLook) return;
    for (Orbit& orbit : camFreeLook->orbits) orbit.aim.horizontalDamping = orbit.aim.verticalDamping = p_damping;
}

}  // namespace game
