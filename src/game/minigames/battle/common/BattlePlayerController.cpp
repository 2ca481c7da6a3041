#include "game/minigames/battle/common/BattlePlayerController.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleCharacterInput)
REGISTER(BattleCharacterLocomotion)
REGISTER(BattleCharacterController)
REGISTER(BattleCameraControl)
REGISTER(BattleWeaponInventory)
REGISTER(BattlePlayerController)

void BattlePlayerController::OnPickItem(BattleItemPickupController& p_item) {
    if (!isOutOfPlay()) OnActionPickupItem(*this, p_item);
}

SceneObject& BattlePlayerController::cameraLookAt() {
    constexpr float SHOULDER_HEIGHT = 1.5f;  // metres
    if (!lookAtPoint) {
        lookAtPoint = &SceneObject::Make("cameraLookAt", object());
        lookAtPoint->SetLocalPosition({0, SHOULDER_HEIGHT, 0});
    }
    return *lookAtPoint;
}

}  // namespace game::battle
