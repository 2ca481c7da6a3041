#include "game/world/objects/actions/PadSign.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(PadSign)

void PadSign::OnFrame() {
    const float shown = object().Get<Widget>()->alpha = FindFade();

    constexpr float NEARBY = 12;  // metres
    const Ref<WorldController> realm = WorldController::instance;
    const bool isWalking = realm && realm->isReady && realm->mainPlayer() && realm->handleMode == WorldHandleMode::NONE && !realm->isShooterMode;
    if (shown == 0 || !isWalking || !realm->handlerObject->isAllowInputObject || !IsTapped()) return;
    const Vector3 pad = object().parent()->position();
    if (Distance(realm->mainPlayer()->object().position(), pad) < NEARBY)
        EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, pad, std::nullopt);
}

// Fades the sign while it covers the player or is close to the camera, but not for whoever stands on the pad: they may have to read how long a ride
// is away.
float PadSign::FindFade() const {
    constexpr float BODY = 0.9f, PAD = 1.8f;  // metres from the middle of the player to their head, and to the middle of a pad below them
    constexpr float FILLS_PICTURE = 5;        // metres from the camera
    const Ref<Camera> camera = Camera::Main();
    if (!camera || camera->hole.radius == 0 || Distance(camera->hole.place, object().parent()->position()) < PAD) return 1;
    const Vector3 &eye = camera->object().position(), toPlayer = camera->hole.place - eye, toSign = object().position() - eye;
    const float part = Dot(toSign, toPlayer) / Dot(toPlayer, toPlayer);  // of the way to the player
    const float reach = object().scale().x + BODY * part;
    const float aside = (toSign - toPlayer * part).length() / reach * 5 - 4;
    const float away = toSign.length() - std::min(FILLS_PICTURE, toPlayer.length() * 0.6f);  // a player who has zoomed in is near the camera, too
    return part < 1 ? std::clamp(std::min(aside, away), 0.f, 1.f) : 1;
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
