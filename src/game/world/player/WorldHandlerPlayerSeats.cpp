// Seats. A player asks the server for one, which gives it to one player only; the others learn of it from the variable "lkdt".
// Standing up needs no answer.
#include <algorithm>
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

// Returns the floor at a place beside a seat, down to a depth below it; none if there is no room, a wall in between, or a friend.
static Hit FindPlaceToStand(const Vector3& p_seat, const Vector3& p_place, float p_depth) {
    constexpr float CHEST = 1.3f, OVER_MATTRESS = 0.3f, FRIEND = 0.1f;  // metres
    constexpr LayerMask SOLID = LayerHelper::layerMaskWorldBuilder, PLAYERS{LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_MAIN_PLAYER};
    const Hit floor = Physics::CastRay({p_place, -Vector3::UP}, p_depth, SOLID, Triggers::IGNORE);
    if (!floor || !WorldHelper::HasRoomForAvatar(floor.point)) return {};
    const Vector3 chest = floor.point + Vector3::UP * CHEST;
    const float height = std::max(chest.y, p_seat.y + OVER_MATTRESS);  // from an upper bunk, the line would pass below a wall
    const bool isBehindWall = bool(Physics::CastLine({p_seat.x, height, p_seat.z}, {chest.x, height, chest.z}, SOLID, Triggers::IGNORE));
    return isBehindWall || !Physics::FindInSphere(chest, FRIEND, PLAYERS, Triggers::IGNORE).empty() ? Hit() : floor;
}

// Puts the avatar on the nearest floor with room: in front of the seat, on the side from which it came, or elsewhere around it. Without any, it goes
// back to where it came from, or onto the seat.
static void StepOffSeat(SceneObject& p_avatar, const LockPositionData& p_seat, const Vector3& p_cameFrom) {
    constexpr float NEAREST = 0.8f, FARTHEST = 1.5f, STEP = 0.2f, BACK = 3, SEAT = 0.45f;  // metres
    p_avatar.SetRotation(Quaternion::FromEuler({0, p_avatar.rotation().euler().y, 0}));
    const Vector3 feet = p_avatar.position();
    const Vector3 highest = Vector3::UP * (p_seat.isBed() ? -0.2f : 0.3f);  // other seats and the mattress are no floor
    const float side = std::copysign(1.f, Dot(p_cameFrom - feet, p_avatar.right()));
    for (const float depth : {1.3f, p_seat.isBed() ? 2.6f : 1.3f})  // from an upper bunk, the floor is far down
        for (float away = NEAREST; away < FARTHEST; away += STEP)
            for (const float turn : {0.f, 90.f, -90.f, 45.f, -45.f, 180.f}) {
                const Vector3 way = Quaternion::About(Vector3::UP, turn * side) * p_avatar.forward() * away;
                if (const Hit floor = FindPlaceToStand(feet, feet + way + highest, depth)) return p_avatar.SetPosition(floor.point);
            }
    p_avatar.SetPosition(Distance(p_cameFrom, feet) < BACK ? p_cameFrom : feet + Vector3::UP * SEAT);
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
