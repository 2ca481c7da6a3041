/*
 * Ties the space realm's content and objects to the SpaceWorldController. The room handler starts,
 * readies and destroys the WorldRoomInfo given to LoadRoom, and turns two trigger events into a
 * change of realm, both ending in SwitchWorldRoom. The object handler reports itself ready only
 * when the controller is.
 */
#include "game/world/space/SpaceHandlers.h"

#include "engine/object/Register.h"
#include "game/core/SceneLoader.h"
#include "game/core/WorldEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/world/objects/actions/WorldTriggerData.h"
#include "game/world/realm/WorldRoomInfo.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(SpaceHandlerRoom)
REGISTER(SpaceHandlerObject)

// ---- SpaceHandlerRoom

void SpaceHandlerRoom::AddEvents() {
    Listen(WorldEventId::TRIGGER_SWITCH_ROOM, Call<&SpaceHandlerRoom::EventTriggerSwitchRoom>(this));
    Listen(WorldEventId::TRIGGER_PLAYER_REALM, Call<&SpaceHandlerRoom::EventTriggerPlayerRealm>(this));
}

// Must run before OnWorldReady, which uses roomInfo unchecked.
void SpaceHandlerRoom::LoadRoom(WorldRoomInfo& p_info) {
    roomInfo = &p_info;
    roomInfo->Init(*worldController);
}

void SpaceHandlerRoom::OnWorldReady() {
    SpaceHandlerBase::OnWorldReady();
    roomInfo->OnWorldReady();
}

void SpaceHandlerRoom::CallDestroy() {
    SpaceHandlerBase::CallDestroy();
    // Loading can give up before LoadRoom, so there may be no content to destroy.
    if (roomInfo) roomInfo->CallDestroy();
    roomInfo = nullptr;
}

void SpaceHandlerRoom::SwitchWorldRoom(const Shared<WorldRoomVO>& p_room) {
    // A trigger that comes while a scene is loading is dropped, so a second one can't replace the
    // room on its way.
    if (!p_room || SceneLoader::isLoadingScene()) return;
    worldController->PrepareSwitchWorldRoom();
    WorldRoomManager::SetNextRoom(p_room);
    WorldRoomManager::LoadNextRoom();
}

void SpaceHandlerRoom::SwitchPlayerRealm(const Shared<WorldDAO>& p_realm) {
    if (!p_realm) return;
    // The room is fetched without naming a realm, so the chosen one has to be put in before the
    // switch.
    const Shared<WorldRoomVO> room = WorldRoomManager::GetPlayerRealmRoom();
    room->SetWorldDAO(p_realm);
    SwitchWorldRoom(room);
}

void SpaceHandlerRoom::EventTriggerSwitchRoom(const WorldSwitchRoomData& p_destination) {
    if (!p_destination.isSubRoom) SwitchWorldRoom(p_destination.worldRoom);
}

// ---- SpaceHandlerObject

void SpaceHandlerObject::Init(SpaceWorldController& p_controller) {
    spaceController = &p_controller;
    inputControl = p_controller.inputControl;
}

// False until Init has set the controller, and then until loading is over.
bool SpaceHandlerObject::isReady() const { return spaceController && spaceController->isReady; }

}  // namespace game
