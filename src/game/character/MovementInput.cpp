#include "game/character/MovementInput.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(MovementInput)

void MovementInput::FindCamera() {
    if (!camera) camera = Camera::Main();
    if (!mainCam && camera) mainCam = &camera->object();
}

bool MovementInput::CheckMoving() {
    isMouseTouchMoving = false;
    isKeyMoving = CheckKeyMoving();
    if (!isKeyMoving) isMouseTouchMoving = isAllowMouseTouchControl && CheckMouseTouchMoving();
    return isKeyMoving || isMouseTouchMoving;
}

void MovementInput::UpdateMovingTarget() {
    if (isKeyMoving) UpdateKeyMovingTarget();
    else if (isMouseTouchMoving) UpdateMouseTouchMovingTarget();
    ReportTarget();
}

}  // namespace game
