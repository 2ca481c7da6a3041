/*
 * Prepares the content of a realm and keeps track of which sub room is shown. Init starts the
 * placed objects, collects the spawn areas and hides the sub rooms; none becomes current until
 * SwitchSubRoom is called, directly or through SwitchMainRoom. From then on currentSubRoom decides
 * where arriving players are put, and previousSubRoom remembers where they came from.
 */
#include "game/world/realm/WorldRoomInfo.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/WorldRoomVO.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/objects/WorldObject.h"

namespace game {

REGISTER(WorldSubRoomInfo)
REGISTER(WorldRoomInfo)

// ---- WorldSubRoomInfo

void WorldSubRoomInfo::Init() {
    // Call this once: a second run would append the same areas again.
    if (room)
        for (const Ref<Collider>& area : room->GetAllInChildren<Collider>())
            if (area->object().name.starts_with("SpawnFrom")) spawnPositions.push_back(area);
    if (defaultPosition) defaultPosition->object().SetActive(false);
    for (Collider& area : LiveList(spawnPositions)) area.object().SetActive(false);
}

void WorldSubRoomInfo::Show() const {
    if (room) room->SetActive(true);
}

void WorldSubRoomInfo::Hide() const {
    if (room) room->SetActive(false);
}

// ---- WorldRoomInfo

static constexpr const char *DOOR_ENTER_SOUND = "interiors_selectdoor_enter", *DOOR_EXIT_SOUND = "interiors_selectdoor_exit";

// Objects in hidden sub rooms do not start by themselves, and somebody may sit on one already.
void WorldRoomInfo::Init() {
    for (const Ref<WorldObject>& placed : object().GetAllInChildren<WorldObject>()) placed->Init();
    for (const auto& subRoom : subRooms) subRoom->Init();
    HideAllRooms();
    GetMainRoom();
    if (!isCommunityBuilding) return;
    // The exit sound may still be playing when one building leads straight into another.
    Audio::StopAll(DOOR_EXIT_SOUND);
    Audio::Play(DOOR_ENTER_SOUND);
}

void WorldRoomInfo::CallDestroy() {
    voxelTerrain = nullptr;
    terrain = nullptr;
    subRooms.clear();
    mainRoom = previousSubRoom = currentSubRoom = nullptr;
    // The door stays silent while the transition sound is playing.
    if (isCommunityBuilding && !Audio::IsPlaying("map_transition")) Audio::Play(DOOR_EXIT_SOUND);
}

void WorldRoomInfo::Show(bool p_show) {
    object().SetActive(p_show);
    if (voxelTerrain) voxelTerrain->object().SetActive(p_show);
    if (terrain) terrain->object().SetActive(p_show);
}

// ---- Sub rooms

// If no sub room is marked as the main one, the first is used, so that the realm can still be entered.
Shared<WorldSubRoomInfo> WorldRoomInfo::GetMainRoom() {
    // The result is cached, so a missing main room is logged once. Without sub rooms it is null,
    // which SwitchSubRoom ignores.
    if (mainRoom || subRooms.empty()) return mainRoom;
    const auto found = std::ranges::find_if(subRooms, [](const auto& p_room) { return p_room->isMainRoom; });
    if (found == subRooms.end()) DbLog::LogError(Text("Not found main room in World Room '", object().name, "'"));
    return mainRoom = found == subRooms.end() ? subRooms.front() : *found;
}

Shared<WorldSubRoomInfo> WorldRoomInfo::GetSubRoom(const std::string& p_id) const {
    const auto found = std::ranges::find_if(subRooms, [&](const auto& p_room) { return p_room->id == p_id; });
    // An empty id finds nothing, even though a sub room whose id was never set would match it.
    return found == subRooms.end() || p_id.empty() ? nullptr : *found;
}

void WorldRoomInfo::HideAllRooms() const {
    for (const auto& subRoom : subRooms) subRoom->Hide();
}

void WorldRoomInfo::ShowCurrentSubRoom(bool p_show) const {
    if (!currentSubRoom) return;
    if (p_show) currentSubRoom->Show();
    else currentSubRoom->Hide();
}

void WorldRoomInfo::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    // An unknown id arrives here as null and leaves the current sub room shown. Switching to the
    // same one must not overwrite previousSubRoom.
    if (!p_room || p_room == currentSubRoom) return;
    ShowCurrentSubRoom(false);
    // From the land to the cellar, previous becomes the land and current the cellar. On the first
    // switch previous stays null. Passing previousSubRoom itself works, as current takes its value
    // before it is overwritten.
    previousSubRoom = std::exchange(currentSubRoom, p_room);
    ShowCurrentSubRoom(true);
}

// ---- Spawn points

SpawnPoint WorldRoomInfo::GetSpawnPosition(const std::string& p_name) const {
    // Before the first switch, players arrive at the root of the content.
    return currentSubRoom ? currentSubRoom->GetSpawnPosition(p_name) : SpawnPoint{object().position(), object().rotation()};
}

SpawnPoint WorldRoomInfo::GetSpawnPositionFromRoom(const Shared<WorldRoomVO>& p_room) const {
    return GetSpawnPosition(p_room ? "SpawnFromRoom_" + p_room->id : "");
}

SpawnPoint WorldRoomInfo::GetSpawnPositionFromPreviousSubRoom() const {
    return previousSubRoom ? GetSpawnPositionFromSubRoom(previousSubRoom->id) : GetSpawnPosition("");
}

}  // namespace game
