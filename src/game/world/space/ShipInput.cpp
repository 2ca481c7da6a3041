/*
 * Translates keys, stick, mouse or touch into a target for the ship's locomotion, frame by frame.
 * Keys and stick take precedence, and the pointer is considered only while they rest. Both sources
 * set a point to fly to and leave the velocity to the locomotion, whose target is then sent
 * through the player's syncTransform. Shooting is checked after that, whether or not the ship
 * moves.
 */
#include "game/world/space/ShipInput.h"

#include "engine/object/Register.h"
#include "game/character/camera/GameBaseCam.h"
#include "game/character/input/InputController.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/ShipLocomotion.h"

namespace game {

REGISTER(ShipInput)

void ShipInput::OnCreate() {
    playerController = object().Get<PlayerShipController>();
    locomotion = object().Get<ShipLocomotion>();
    weapon = object().GetInChildren<RangeWeaponController>();
}

void ShipInput::SetCamera(GameBaseCam& p_camera) {
    constexpr float STRAIGHT_DOWN = 90;
    mainCam = &p_camera;
    mainCam->SetTiltAngle(STRAIGHT_DOWN);
}

void ShipInput::OnFrame() {
    if (!isAllowControl || !InputController::instance) return;
    isKeyMoving = CheckKeyMoving();
    isMouseTouchMoving = !isKeyMoving && CheckMouseTouchMoving();
    UpdateMovingTarget();
    if (weapon && CheckPressShoot()) weapon->CheckAndShoot();
}

bool ShipInput::CheckKeyMoving() {
    const InputController& input = *InputController::instance;
    const bool isFree = isAllowKeyControl && input.CheckAllowPlayerMovement() && !InputController::isUsingInputText();
    // Set to 0 while keys are not allowed, so that a push from before, or typing in a text field,
    // does not steer the ship.
    inputX = isFree ? input.GetInputHorizontal() : 0;
    inputY = isFree ? input.GetInputVertical() : 0;
    return inputX != 0 || inputY != 0;
}

bool ShipInput::CheckMouseTouchMoving() const {
    const InputController& input = *InputController::instance;
    const bool isHolding = input.isWorldPress() && !input.isMainTouchBegin;  // by the second frame, another player under the touch has taken it
    return isAllowMouseTouchControl && input.CheckAllowPlayerMovement() && isHolding && input.isLessThanTwoTouch();
}

bool ShipInput::CheckPressShoot() { return !InputController::isUsingInputText() && InputController::instance->GetInputMainActionPress(); }
bool ShipInput::CheckActiveShoot() { return !InputController::isUsingInputText() && InputController::instance->GetInputMainActionJustPress(); }

void ShipInput::UpdateMovingTarget() {
    if (isKeyMoving) UpdateKeyMovingTarget();
    else if (isMouseTouchMoving) UpdateMouseTouchMovingTarget();
    // Also runs in frames without any input.
    locomotion->SendTarget(playerController->syncTransform);
}

// The camera looks straight down, so the direction of the stick is a direction on the map.
void ShipInput::UpdateKeyMovingTarget() {
    constexpr float RAISE = 1;  // metres, besides those by which FindTarget raises its ray
    const Vector3 place = locomotion->object().position(), push{inputX, 0, inputY}, direction = push.normalized();
    // Compares squares to avoid a root. A push of (0.5, 0.5) gives 0.5, which is below 0.64 and
    // only turns the ship; (0.6, 0.6) gives 0.72 and moves it.
    if (push.squaredLength() < inputLenMoving) {
        if (isAutoLookTarget) locomotion->SetTarget(place + direction);
        return;
    }
    locomotion->SetMoveTo(InputController::instance->FindTarget(place + Vector3::UP * RAISE, direction).flat());
}

void ShipInput::UpdateMouseTouchMovingTarget() {
    // Has to come before SetMoveTo: when it ends a following, it sets the target to the ship's own
    // place and would wipe out the new one.
    locomotion->StopFollowTarget();
    locomotion->SetMoveTo(GetRayCastTarget());
}

// Returns the point where the pointer's ray crosses the plane in which the ships fly.
Vector3 ShipInput::GetRayCastTarget() const {
    const Ray& ray = InputController::instance->currentRay;
    const float height = locomotion->object().position().y - ray.origin.y;
    // With the ray's origin 50 metres above the ship and a direction.y of -0.5, the factor is -50
    // / -0.5 = 100 along the ray. A level ray never meets the plane, so the ship's own place is
    // returned, which avoids a division by 0.
    return ray.direction.y == 0 ? locomotion->object().position() : ray.origin + ray.direction * (height / ray.direction.y);
}

}  // namespace game
