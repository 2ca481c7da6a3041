// Seats. A player asks the server for one, which gives it to one player only; the others learn of it from the variable "lkdt".
// Standing up needs no answer.
#include <array>
#include <cmath>
#include <utility>

#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ParkRideController.h"

namespace game {

void WorldHandlerPlayer::EventPlayerLockPosition(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_isRequest) {
    if (!p_seat) return;
    if (p_isRequest) {
        if (requestedSeat) return;  // a double tap
        if (mainPlayer->isInLockPosition() || mainPlayer->isInsideCockpit() || worldController->handleMode != WorldHandleMode::NONE) return;
        worldController->handlerObject->TrackLockPosition(p_seat);
        requestedSeat = p_seat;
        seatRequestedAt = mainPlayer->object().position();
        return SFSManager::handlerUser().SendExtPlayerLockPosition(true, p_seat->uniqueId);
    }
    SceneObject& target = GetTarget(p_target);
    const auto player = target.Get<PlayerBaseController>();
    if (!player) return p_seat->Lock(&target, true);
    player->SetLockPosition(p_seat, true);
    if (player->isMe()) worldController->mainCam->MoveOntoSeat(target, p_seat->isBed());
}

// When two players tap a bench or board a ride at once, both ask for the same seat. The one whom the server refuses takes the next. A player who has
// walked on meanwhile does without.
void WorldHandlerPlayer::EventExtensionPlayerLockPosition(const Table& p_reply, const std::string& p_error) {
    const bool hasWalkedOn = requestedSeat && Distance(mainPlayer->object().position(), seatRequestedAt) > requestedSeat->walkOnLimit;
    if (p_error.empty()) {
        const Value& seat = p_reply.Find(SFSVariable::LOCK_DATA);
        if (!seat.isAbsent()) requestedSeat = nullptr;  // otherwise it confirms that the player has stood up
        if (hasWalkedOn && seat.Is<Table>()) return SFSManager::handlerUser().SendExtPlayerLockPosition(false);
        return ReloadPlayerLockPosition(mainPlayer->object(), seat);
    }
    const Shared<LockPositionData> refused = std::exchange(requestedSeat, nullptr);
    if (hasWalkedOn) return;
    const auto bench = refused && refused->lockContainer ? refused->GetMainActionObject() : nullptr;
    if (!bench) return;
    const Vector3 place = refused->lockContainer->position();
    const auto ride = bench->object().GetInParents<ParkRideController>();
    const auto next = ride ? ride->FindFreeSeat(place) : bench->GetAvailablePositionNear(place);
    if (next && next != refused) EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, next, true);
}

// The seat comes as its id, or as a table with the id under "ii". Anything else means that the player stands.
void WorldHandlerPlayer::ReloadPlayerLockPosition(SceneObject& p_target, const Value& p_seat) const {
    const Value& id = p_seat.Is<Table>() ? p_seat.As<Table>().Find(Key::UNIQUE_ID) : p_seat;
    if (!id.Is<std::string>()) return EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, &p_target, nullptr, false);
    if (const auto seat = worldController->handlerObject->GetTrackLockPosition(id.As<std::string>()))
        EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, &p_target, seat, false);
}

// Puts the avatar in front of the seat or beside the bed, or on another side when a table, a wall or the next seat is in the way. Without any room it
// goes back to where it came from, or onto the seat.
static void StepOffSeat(SceneObject& p_avatar, const LockPositionData& p_seat, const Vector3& p_cameFrom) {
    constexpr float UP = 0.6f, DOWN = 1, CHEST = 1.3f, NEAR = 3;  // metres
    // Metres to the side, up at most unless it is a hill, and to the front or back.
    const Vector3 step = p_seat.isBed() ? Vector3{0.9f, -0.2f, 1.4f} : Vector3{0.8f, 0.3f, 0.8f};
    const auto groundAt = [](const Vector3& p_point) {
        return Physics::CastRay({p_point + Vector3::UP * UP, -Vector3::UP}, UP + DOWN, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    };
    p_avatar.SetRotation(Quaternion::FromEuler({0, p_avatar.rotation().euler().y, 0}));
    const Vector3 feet = p_avatar.position();
    const auto isBehindWall = [&](const Vector3& p_point) {
        const Vector3 chest = p_point + Vector3::UP * CHEST;
        return bool(Physics::CastLine({feet.x, chest.y, feet.z}, chest, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE));
    };
    const Vector3 ahead = Vector3::FORWARD, side = Vector3::RIGHT * std::copysign(1.f, Dot(p_cameFrom - feet, p_avatar.right()));
    for (const Vector3& way : p_seat.isBed() ? std::array{side, -side, ahead, -ahead} : std::array{ahead, side, -side, -ahead}) {
        const Hit ground = groundAt(feet + p_avatar.rotation() * Scale(way, step));
        const bool isFloor = ground && (ground.point.y < feet.y + step.y || ground.collider->object().layer == LayerHelper::LAYER_TERRAIN);
        if (isFloor && WorldHelper::HasRoomForAvatar(ground.point) && !isBehindWall(ground.point)) return p_avatar.SetPosition(ground.point);
    }
    if (Distance(p_cameFrom, feet) < NEAR && WorldHelper::HasRoomForAvatar(p_cameFrom)) return p_avatar.SetPosition(p_cameFrom);
    if (const Hit seat = groundAt(feet)) p_avatar.SetPosition(seat.point);
}

void WorldHandlerPlayer::EventPlayerUnlockPosition(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_isRequest) const {
    SceneObject& target = GetTarget(p_target);
    const auto player = target.Get<PlayerBaseController>();
    if (!player) {
        if (p_seat) p_seat->Unlock();
        return;
    }
    if (!player->character->isLockPosition()) return;
    if (p_isRequest) SFSManager::handlerUser().SendExtPlayerLockPosition(false);
    else if (player->isMe()) return;  // the echo of a request, which was applied at once
    const Shared<LockPositionData> seat = player->character->lockPosition;
    player->UnLockPosition(true);
    player->locomotion()->rigid->frozenRotation = ALL_AXES;
    StepOffSeat(target, *seat, player->character->cameToSeatFrom);
    if (player->isMe()) worldController->mainCam->MoveOffSeat(target);
}

}  // namespace game
