/*
 * Ties a scene object to its record and keeps both in step with the terrain. The object's scene
 * parent tells on which chunk it counts, while the record lies in the terrain data. Saving
 * compares the parent with the chunk at the present position, then updates the record in place or
 * moves it. Pooling drops the record, but storing keeps it and lets it point to the inactive
 * object. Storing and saving work through VoxelTerrainControl::instance, which has to be set by
 * then.
 */
#include "game/terrain/WorldCoreObjectBase.h"

#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/terrain/VoxelTerrainChunk.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"

namespace game {

REGISTER(WorldCoreObjectBase)

void WorldCoreObjectBase::CallDestroy() {
    // This gives up only the object's own reference. The record is not taken out of the terrain
    // data here.
    propInfo = nullptr;
    object().Destroy();
}

std::string WorldCoreObjectBase::Save() { return ToJson(SaveHashtable()); }

void WorldCoreObjectBase::SetColor(const Color& p_color) {
    if (const auto renderer = object().Get<SurfaceRenderer>()) renderer->OwnMaterial().color = p_color;
}

void WorldCoreObjectBase::AddToPooling(VoxelTerrainControl& p_terrain) {
    // The key needs the type from the record, so it is built before SetPoolingMode drops the
    // record. An object without one is not pooled.
    if (propInfo) AddToPooling(p_terrain, WorldObjectPool::KeyOf(propInfo->type, object().name));
}

void WorldCoreObjectBase::AddToPooling(VoxelTerrainControl& p_terrain, const std::string& p_key) {
    // A second entry in the pool would hand out the same object twice.
    if (!isPooling) p_terrain.pool->AddPoolingObject(p_key, *this);
}

void WorldCoreObjectBase::SetPoolingMode(bool p_isPooling) {
    // Stores the new mode and compares the old one with it. Setting the same mode again must not
    // restart the pooling time.
    if (std::exchange(isPooling, p_isPooling) == p_isPooling) return;
    if (p_isPooling) {
        propInfo = nullptr;
        pooledAt = Clock::realTime();
    }
    object().SetActive(!p_isPooling);
}

Shared<WorldPropInfo> WorldCoreObjectBase::TerrainStoreObject(WorldPropType p_type) {
    if (!propInfo) propInfo = std::make_shared<WorldPropInfo>();
    propInfo->type = p_type;
    return TerrainStoreObject();
}

Shared<WorldPropInfo> WorldCoreObjectBase::TerrainStoreObject() {
    if (!propInfo) propInfo = std::make_shared<WorldPropInfo>();
    if (propInfo->isTerrainStored) return propInfo;
    // StoreObject receives only the record, so the record has to point to the object first.
    propInfo->propObject = &object();
    VoxelTerrainControl::instance->StoreObject(propInfo);
    object().SetActive(false);
    return propInfo;
}

void WorldCoreObjectBase::TerrainReloadStoredObject() { object().SetActive(true); }

WorldCoreObjectBase::Saved WorldCoreObjectBase::SaveStateToChunk() {
    // The type NONE leaves the type of the record as it is.
    return propInfo ? SaveObjectToChunk(WorldPropType::NONE, true) : Saved::NO_RECORD;
}

WorldCoreObjectBase::Saved WorldCoreObjectBase::SaveObjectToChunk(WorldPropType p_type, bool p_savePropToTerrainData) {
    if (p_savePropToTerrainData) {
        if (!propInfo) propInfo = std::make_shared<WorldPropInfo>();
        if (propInfo->type == WorldPropType::NONE) propInfo->type = p_type;
    }
    // On the same chunk, the position is noted only together with a changed state.
    // ResavePropInTerrainData notes it in any case.
    if (IsOnItsChunk()) {
        if (!p_savePropToTerrainData || !ReUpdatePropInfoData()) return Saved::NOTHING;
        NotePlace();
        return Saved::UPDATED;
    }
    // Asked before the removal, which clears the parent and with it the answer.
    const bool wasOnAnother = bool(chunk());
    if (wasOnAnother) RemoveObjectInChunk(p_savePropToTerrainData);
    AddObjectToChunk(p_savePropToTerrainData, true);
    return wasOnAnother ? Saved::MOVED : Saved::ADDED;
}

// Moves only the record: the scene parent stays, and the state in data is not refreshed.
WorldCoreObjectBase::Saved WorldCoreObjectBase::ResavePropInTerrainData() {
    if (IsOnItsChunk()) {
        NotePlace();
        return Saved::UPDATED;
    }
    const bool wasOnAnother = bool(chunk());
    if (wasOnAnother) RemovePropInTerrainData();
    AddPropToTerrainData();
    return wasOnAnother ? Saved::MOVED : Saved::ADDED;
}

void WorldCoreObjectBase::AddObjectToChunk(bool p_addPropToTerrainData, bool p_reUpdatePropData) {
    const Ref<VoxelTerrainChunk> below = VoxelTerrainControl::instance->GetChunkFromPosition(object().position());
    if (!below) return;
    object().SetParent(&below->object());
    below->AddProp(*this);
    if (!p_addPropToTerrainData) return;
    // The state is refreshed first, so that the record enters the terrain data with its present
    // content.
    if (p_reUpdatePropData) ReUpdatePropInfoData();
    AddPropToTerrainData();
}

bool WorldCoreObjectBase::RemoveObjectInChunk(bool p_removePropInTerrainData) {
    // The record goes first, because its chunk is found through the parent that is cleared below.
    if (p_removePropInTerrainData) RemovePropInTerrainData();
    const Ref<VoxelTerrainChunk> below = chunk();
    if (!below) return false;
    object().SetParent(nullptr);
    return below->RemoveProp(*this);
}

void WorldCoreObjectBase::AddPropToTerrainData() {
    if (propInfo) VoxelTerrainControl::instance->terrainData->AddPropToData(object().position(), propInfo, true, propInfo->isGlobalProp);
}

// Removes the record from the terrain data. It may be in the chunk at the present position or in an earlier one, since the object may have moved.
bool WorldCoreObjectBase::RemovePropInTerrainData() {
    if (!propInfo) return false;
    const Ref<VoxelTerrainChunk> below = chunk();
    const Ref<VoxelTerrainDataChunk> before = below ? below->data() : nullptr;
    const bool wasBelow = before && before->props.RemoveProp(propInfo);
    // The call stands before wasBelow, so it runs even if the record was already found in the
    // parent's chunk. Both places are searched each time.
    return VoxelTerrainControl::instance->terrainData->RemovePropInData(object().position(), propInfo) || wasBelow;
}

// Compares the state as JSON text, so any difference in the text counts as a change.
bool WorldCoreObjectBase::ReUpdatePropInfoData() {
    if (!propInfo) return false;
    std::string state = Save();
    if (state == propInfo->data) return false;
    propInfo->data = std::move(state);
    return true;
}

Ref<VoxelTerrainChunk> WorldCoreObjectBase::chunk() const {
    const Ref<SceneObject> parent = object().parent();
    return parent ? parent->Get<VoxelTerrainChunk>() : nullptr;
}

// Returns whether the object is on the chunk that has its record. An object that has moved to where no chunk is loaded stays on its last one.
bool WorldCoreObjectBase::IsOnItsChunk() const {
    // With parent A, the result is true if A or no chunk is found at the position, and false if B
    // is found. Without a parent chunk it is false.
    const Ref<VoxelTerrainChunk> below = chunk(), now = VoxelTerrainControl::instance->GetChunkFromPosition(object().position());
    return below && (!now || now == below);
}

// Requires a record and a parent chunk. An object at (70, 5, 40) on a chunk at (64, 0, 32) is
// noted at (6, 5, 8), a global prop at (70, 5, 40).
void WorldCoreObjectBase::NotePlace() {
    const VoxelTerrainChunk& below = *chunk();
    propInfo->position = object().position() - (propInfo->isGlobalProp ? Vector3() : below.object().localPosition());
    // Global props are marked as changed for the whole terrain, others in the data of their chunk.
    if (propInfo->isGlobalProp) VoxelTerrainControl::instance->terrainData->globalProps().change.Set();
    else if (const auto data = below.data()) data->MarkUpdatedProp();
}

}  // namespace game
