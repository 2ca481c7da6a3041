/*
 * Finds the player that a tap is aimed at, swings the camera towards them, and reports pickups.
 * The input looks for a tap in each frame in which control is allowed and hands target and point
 * to OnActionTapTarget. The game controller ties that callback to TurnTo, which only stores the
 * goal; the camera's own OnFrame then closes the angle step by step.
 */
#include "game/minigames/battle/common/BattlePlayerController.h"

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"

namespace game::battle {

REGISTER(BattleCharacterInput)
REGISTER(BattleCameraControl)
REGISTER(BattlePlayerController)

// ---- Point and click

void BattleCharacterInput::OnFrame() {
    ShooterInput::OnFrame();
    if (!isAllowControl()) return;
    if (const Hit tapped = FindTappedTarget()) OnActionTapTarget(tapped.collider->object(), tapped.point);
}

// The point is the middle of the target, or where they were tapped if cover hides their middle.
Hit BattleCharacterInput::FindTappedTarget() const {
    constexpr float FINGER = 0.5f;  // metres around the target that count, too
    const InputController& touch = *InputController::instance;
    const bool isTap = touch.isAllowInput && touch.isMainTouchRelease && !touch.isOverUI && !touch.isLongPress() && !touch.isBigMovement();
    if (!isTap || !camera) return {};
    const Ray tap = camera->ScreenToRay(touch.position);
    const LayerMask players{LayerHelper::LAYER_PLAYER};
    Hit hit = Physics::CastRay(tap, raycastRange, players, Triggers::IGNORE);  // a friend may stand beside the target, and nearer
    // The wide cast is only a second try: a tap right on one player must not pick a neighbour
    // within half a metre.
    if (!hit) hit = Physics::CastSphere(tap, FINGER, raycastRange, players, Triggers::IGNORE);
    if (!hit || IsCovered(hit, tap.origin)) return {};
    const Ref<PlayerBaseController> player = hit.collider->object().Get<PlayerBaseController>();
    if (!player || !IsTarget(*player)) return {};
    Hit middle = hit;
    middle.point = hit.collider->bounds().center();
    return IsCovered(middle, tap.origin) ? hit : middle;
}

bool BattleCharacterInput::IsCovered(const Hit& p_target, const Vector3& p_from) const {
    // Takes the player layers out of a copy of the mask, so nobody standing in the line counts as
    // cover.
    LayerMask cover = raycastMask;
    cover.Remove(LayerHelper::LAYER_PLAYER);
    cover.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    const Hit first = Physics::CastLine(p_from, p_target.point, cover, Triggers::IGNORE);
    return first && first.collider != p_target.collider;
}

void BattleCameraControl::TurnTo(SceneObject& p_target, const Vector3& p_point) {
    target = &p_target;
    // The offset is in world axes: it follows the target's movement, but not its turning.
    targetOffset = p_point - p_target.position();
    targetTime = 0;
}

void BattleCameraControl::OnFrame() {
    constexpr float DURATION = 1.5f, DAMPING = 0.25f;  // seconds
    WorldShooterCameraControl::OnFrame();
    // The clock is the last test, so it runs only while there is a target and the mouse is not
    // turning the view.
    if (!target || isMouseFreeLook || (targetTime += Clock::delta()) > DURATION) {
        target = nullptr;
        return;
    }
    const SceneObject& eye = camera->object();
    const Vector3 wanted = Quaternion::Looking(target->position() + targetOffset - eye.position()).euler(), now = eye.rotation().euler();
    const float part = DampingPart(DAMPING, Clock::delta());
    camFreeLook->horizontal.value += AngleBetween(now.y, wanted.y) * part;
    // The vertical value is a share of the tilt range, not an angle: with a range of 80, a
    // difference of 20 and a part of 0.1 add 20 * 0.1 / 80 = 0.025.
    camFreeLook->vertical.value += AngleBetween(now.x, wanted.x) * part / (maxTiltAngle() - minTiltAngle());
}

// ---- The player

void BattlePlayerController::OnPickItem(BattleItemPickupController& p_item) {
    if (!isOutOfPlay()) OnActionPickupItem(*this, p_item);
}

SceneObject& BattlePlayerController::cameraLookAt() {
    constexpr float SHOULDER_HEIGHT = 1.5f;  // metres
    // Made on the first call and reused, so the camera keeps one point per avatar.
    if (!lookAtPoint) {
        lookAtPoint = &SceneObject::Make("cameraLookAt", object());
        lookAtPoint->SetLocalPosition({0, SHOULDER_HEIGHT, 0});
    }
    return *lookAtPoint;
}

}  // namespace game::battle
