#include "game/world/objects/actions/PadSign.h"

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(PadSign)

void PadSign::OnFrame() {
    constexpr float NEARBY = 12;  // metres
    const Ref<WorldController> realm = WorldController::instance;
    const bool isWalking = realm && realm->isReady && realm->mainPlayer() && realm->handleMode == WorldHandleMode::NONE && !realm->isShooterMode;
    if (!isWalking || !realm->handlerObject->isAllowInputObject || !IsTapped()) return;
    const Vector3 pad = object().parent()->position();
    if (Distance(realm->mainPlayer()->object().position(), pad) < NEARBY) EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, pad);
}

// The sign has no collider, since the camera and jumping players would bump into it.
bool PadSign::IsTapped() const {
    constexpr float RADIUS = 0.65f;
    const InputController& input = *InputController::instance;
    if (!input.isMainTouchRelease || input.isOverUI || input.isDoubleTap || input.isBigMovement()) return false;
    const Ray& ray = input.currentRay;
    const Vector3 toSign = object().position() - ray.origin;
    const float distance = Dot(toSign, ray.direction.normalized());
    const bool isHidden = input.raycastHitCollider && Distance(ray.origin, input.raycastHit.point) < distance;
    return !isHidden && Distance(ray.At(distance), object().position()) < Distance(object().ToWorld({RADIUS, 0, 0}), object().position());
}

}  // namespace game
