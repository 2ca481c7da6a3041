#include "game/world/realm/WorldRoomInfo.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/WorldRoomVO.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

REGISTER(WorldSubRoomInfo)
REGISTER(WorldRoomInfo)

// ---- A sub room

// The areas only mark places.
void WorldSubRoomInfo::Prepare() const {
    if (defaultPosition) defaultPosition->object().SetActive(false);
    for (Collider& area : LiveList(spawnPositions)) area.object().SetActive(false);
}

void WorldSubRoomInfo::Show(bool p_show) const {
    if (room) room->SetActive(p_show);
}

static Vector3 PlaceIn(const Collider& p_area) { return p_area.object().ToWorld(p_area.RandomPoint()); }

Vector3 WorldSubRoomInfo::GetSpawnPosition(const std::string& p_name) const {
    for (const Collider& area : LiveList(spawnPositions))
        if (!p_name.empty() && area.object().name == p_name) return PlaceIn(area);
    if (defaultPosition) return PlaceIn(*defaultPosition);
    return room ? room->position() : Vector3();
}

// ---- The realm

// Furniture of one kind has the same seats, so that its own name has to tell them apart.
void WorldRoomInfo::Init() {
    for (const Ref<WorldActionLockPosition>& furniture : object().GetAllInChildren<WorldActionLockPosition>())
        for (const Shared<LockPositionData>& seat : furniture->positions) seat->uniqueId = Text(furniture->object().name, "_", seat->uniqueId);
    for (const auto& subRoom : subRooms) {
        subRoom->Prepare();
        subRoom->Show(false);
    }
}

void WorldRoomInfo::OnWorldReady() const {
    Audio::Play("oru_enterrealm_sting");
    Audio::PlayMusic(musicId);
    Audio::PlayAmbience(ambienceId);
}

void WorldRoomInfo::CallDestroy() const {
    Audio::StopMusic();
    Audio::StopAmbience();
}

Shared<WorldSubRoomInfo> WorldRoomInfo::GetMainRoom() const {
    const auto found = std::find_if(subRooms.begin(), subRooms.end(), [](const auto& p_room) { return p_room->isMainRoom; });
    if (found != subRooms.end()) return *found;
    DbLog::LogError(Text("Not found main room in World Room '", object().name, "'"));
    return nullptr;
}

Shared<WorldSubRoomInfo> WorldRoomInfo::GetSubRoom(const std::string& p_id) const {
    const auto found = std::find_if(subRooms.begin(), subRooms.end(), [&](const auto& p_room) { return p_room->id == p_id; });
    return found == subRooms.end() || p_id.empty() ? nullptr : *found;
}

void WorldRoomInfo::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    if (!p_room || p_room == currentSubRoom) return;
    if (currentSubRoom) currentSubRoom->Show(false);
    previousSubRoom = currentSubRoom;
    currentSubRoom = p_room;
    currentSubRoom->Show(true);
}

Vector3 WorldRoomInfo::GetSpawnPositionFromRoom(const Shared<WorldRoomVO>& p_room) const {
    return currentSubRoom->GetSpawnPosition(p_room ? "SpawnFromRoom_" + p_room->id : "");
}

Vector3 WorldRoomInfo::GetSpawnPositionFromPreviousSubRoom() const {
    return currentSubRoom->GetSpawnPosition(previousSubRoom ? "SpawnFrom_" + previousSubRoom->id : "");
}

}  // namespace game
