// How players sit down together: whoever wants a seat asks the server, which gives it to one only, and the others learn of it from his
// variables. Getting up needs no answer.
#include "engine/physics/Physics.h"
#include "game/character/CharacterBaseController.h"
#include "game/core/LayerHelper.h"
#include "game/net/SFSManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerPlayer.h"

namespace game {

static Shared<LockPositionData> FindSeat(const std::string& p_id) {
    for (const Ref<WorldActionLockPosition>& furniture : SceneObject::FindAll<WorldActionLockPosition>())
        for (const Shared<LockPositionData>& seat : furniture->positions)
            if (seat->uniqueId == p_id) return seat;
    return nullptr;
}

// The others may hold the id alone or with more.
static std::string SeatIdOf(const Value& p_seat) {
    if (p_seat.Is<std::string>()) return p_seat.As<std::string>();
    return p_seat.Is<Table>() ? p_seat.As<Table>().Get<std::string>("ii") : "";
}

void WorldHandlerPlayer::EventPlayerLockPosition(const EventObject& p_event) {
    const auto seat = p_event.data2.As<Shared<LockPositionData>>();
    const bool isFree = !mainPlayer->character->isLockPosition() && worldController->handleMode == WorldHandleMode::NONE;
    if (seat && isFree) SFSManager::handlerUser().SendExtPlayerLockPosition(true, seat->uniqueId);
}

void WorldHandlerPlayer::EventExtensionPlayerLockPosition(const EventObject& p_event) {
    if (!p_event.data2) ReloadPlayerLockPosition(*mainPlayer, p_event.data.As<Table>().Find("lkdt"));
}

void WorldHandlerPlayer::ReloadPlayerLockPosition(WorldPlayerController& p_player, const Value& p_seat) const {
    const Shared<LockPositionData> seat = FindSeat(SeatIdOf(p_seat));
    if (seat) p_player.SetLockPosition(seat, true);
    else if (p_player.character->isLockPosition()) p_player.UnLockPosition(true);
}

// He gets up forwards, if there is room.
void WorldHandlerPlayer::EventPlayerUnlockPosition() {
    constexpr float STEP = 0.6f, HIGHEST_STEP = 0.6f;
    if (!mainPlayer->character->isLockPosition()) return;
    SFSManager::handlerUser().SendExtPlayerLockPosition(false);
    mainPlayer->UnLockPosition(true);
    SceneObject& player = mainPlayer->object();
    player.SetRotation(Quaternion::FromEuler({0, player.rotation().euler().y, 0}));
    const Vector3 feet = player.position();
    const Hit ahead = Physics::CastRay({feet + player.forward() * STEP + Vector3::UP * 2, -Vector3::UP}, 3, LayerHelper::layerMaskMainGroundChecking,
                                       Triggers::IGNORE);
    if (ahead && ahead.point.y < feet.y + HIGHEST_STEP) player.SetPosition(ahead.point);
}

}  // namespace game
