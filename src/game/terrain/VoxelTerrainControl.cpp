/*
 * Runs the terrain: it loads the data, keeps chunks around the viewer at a level of detail that
 * depends on the distance, and handles terraforming and saving. OnFrame follows the viewer, builds
 * queued meshes within a budget, saves if it is time and tends the pool. UpdateViewPosition builds
 * nothing itself; it sets nextLodType and fills chunksAreGenerating, which RenderChunks works off
 * from the back. Edits likewise only enter chunks in chunksGotTerraformed. A chunk is in chunks
 * while it is in use, and in chunksUnuse while it waits for another position.
 */
#include "game/terrain/VoxelTerrainControl.h"

#include <algorithm>
#include <cmath>

#include "engine/data/Log.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "game/core/DbLog.h"
#include "game/terrain/VoxelTerrainChunk.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/VoxelTerrainEngineRender.h"
#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

REGISTER(VoxelTerrainControl)

namespace {

constexpr int BUDGET = 12;               // the limit of CostToBuild for the meshes that are built in one frame
constexpr float EDIT_INTERVAL = 0.065f;  // seconds between two mesh updates while the player terraforms

constexpr std::array<ChunkPosition, 4> SIDES{{{0, 1}, {0, -1}, {-1, 0}, {1, 0}}};  // in the order of VoxelTerrainRender::Side

ChunkPosition operator+(ChunkPosition p_one, ChunkPosition p_other) { return {p_one.x + p_other.x, p_one.z + p_other.z}; }

int SquaredDistance(ChunkPosition p_one, ChunkPosition p_other) {
    return (p_one.x - p_other.x) * (p_one.x - p_other.x) + (p_one.z - p_other.z) * (p_one.z - p_other.z);
}

int CostOf(VoxelTerrainLODType p_lod) {
    switch (p_lod) {
        case VoxelTerrainLODType::NONE: return 4;
        case VoxelTerrainLODType::LOD1: return 3;
        case VoxelTerrainLODType::LOD2: return 2;
        default: return 1;
    }
}

}  // namespace

void VoxelTerrainControl::OnStart() {
    if (isAutoLoadTerrain) LoadTerrain();
}

void VoxelTerrainControl::OnFrame() {
    if (!isTerrainDataLoaded()) return;
    if (isUpdateViewPosition && followTarget) UpdateViewWorldPosition(followTarget->position());
    RenderChunks();
    CheckAndSaveTerrain();
    pool->CheckPoolingObjects();
}

// ---- Loading

void VoxelTerrainControl::Initialise() {
    object().SetActive(true);
    instance = this;
    if (pool) return;
    SceneObject& container = SceneObject::Make("_PoolingContainer", object());
    container.SetActive(false);
    pool.emplace(container);
    terrainData = &object().GetOrAdd<VoxelTerrainData>();
    if (!followTarget)
        if (const Ref<Camera> camera = Camera::Main()) followTarget = &camera->object();
}

void VoxelTerrainControl::LoadTerrain(const Shared<VoxelTerrainDataVO>& p_dataVO) {
    if (!p_dataVO) return;
    // If this runs before OnStart, OnStart does not load the terrain a second time.
    isAutoLoadTerrain = false;
    dataVO = p_dataVO;
    isAllowTerraform = dataVO->isAllowTerraform;
    terrainSize = dataVO->terrainSize;
    chunkSize = dataVO->chunkSize;
    Initialise();
    terrainData->Initialise(dataVO);
    terrainData->LoadTerrain();
    SaveTerrain();  // uploads what has come back from drafts, since guests load the server's copy
    // Needs the loaded chunks, whose materials it draws, and has to come before Rebuild, since new
    // chunks take terrainMaterial when they are created.
    MakeMaterial();
    if (followTarget) lastViewPosition = GetChunkPosition(followTarget->position());
    enabled = !isEngineTerrain;
    Rebuild();
    RenderChunks();  // at once, or a player on the terrain would fall through it
}

void VoxelTerrainControl::MakeMaterial() {
    materialMap = std::make_shared<Texture>(Image(terrainSize, terrainSize));
    for (const auto& [position, chunk] : terrainData->chunkDatas()) VoxelTerrainRender::RenderMaterials(*chunk, *materialMap);
    if (!dataVO->terrainMaterial()) DbLog::LogError("Terrain material must be set!");
    // A copy, so that the texture and the water level set below do not change the material of
    // dataVO. Without a material, a blank one is used after the error is logged.
    terrainMaterial = dataVO->terrainMaterial() ? dataVO->terrainMaterial()->Copy() : std::make_shared<Material>();
    terrainMaterial->SetTexture("_Materials", materialMap);
    terrainMaterial->SetFloat("_WaterLevel", waterLevel());
}

void VoxelTerrainControl::Rebuild() {
    // Drops the chunk objects but keeps the terrain data, apart from the blank chunk. The centre
    // stays the same, so the update below has to be forced.
    ClearAll(false);
    if (isEngineTerrain) VoxelTerrainEngineRender::Render(*this, true);
    else UpdateViewPosition(lastViewPosition, true);
}

void VoxelTerrainControl::ClearAll(bool p_clearTerrainData) {
    // Catches the chunks in use and the waiting ones, since both keep their names. The container
    // of the pool has another name and survives.
    for (const auto& child : object().children())
        if (child->name.starts_with("Chunk_")) child->Destroy();
    chunks.clear();
    chunksAreGenerating.clear();
    chunksUnuse.clear();
    chunksGotTerraformed.clear();
    if (!terrainData) return;
    if (p_clearTerrainData) terrainData->ClearAll();
    else terrainData->ClearBlankChunk();
}

bool VoxelTerrainControl::isTerrainDataLoaded() const { return terrainData && terrainData->isLoadedTerrainData; }

// ---- Chunks and level of detail

bool VoxelTerrainControl::UpdateViewPosition(ChunkPosition p_center, bool p_force) {
    // The centre is stored even if the terrain is not loaded yet; nothing else happens then.
    const bool isNew = std::exchange(lastViewPosition, p_center) != p_center;
    if (!isTerrainDataLoaded() || !(isNew || p_force)) return false;
    PutAwayFarChunks();
    QueueChunks();
    return true;
}

void VoxelTerrainControl::PutAwayFarChunks() {
    if (isRenderFullTerrain) return;
    std::vector<Ref<VoxelTerrainChunk>> chunksWillBeRemoved;
    std::erase_if(chunks, [&](const auto& p_entry) {
        const bool isFar = SquaredDistance(p_entry.first, lastViewPosition) >= distanceChunkRemove * distanceChunkRemove;
        if (isFar) chunksWillBeRemoved.push_back(p_entry.second);
        return isFar;
    });
    // Runs after erase_if, so that handlers of the event do not meet a map that is being changed.
    // The props are saved before Hide, which clears them.
    for (const Ref<VoxelTerrainChunk>& chunk : chunksWillBeRemoved) {
        EventOnDestroyChunk(*chunk);
        chunk->SavePropsState();
        chunk->Hide();
        chunksUnuse.push_back(chunk);
    }
}

void VoxelTerrainControl::QueueChunks() {
    const int reach = std::max({distanceBuildNormal, distanceBuildLOD1, distanceBuildLOD2, distanceBuildLOD3});
    const int limit = terrainData->terrainChunkLimit();
    const ChunkPosition from = isRenderFullTerrain ? ChunkPosition{0, 0} : lastViewPosition + ChunkPosition{-reach, -reach};
    const ChunkPosition to = isRenderFullTerrain ? ChunkPosition{limit - 1, limit - 1} : lastViewPosition + ChunkPosition{reach, reach};
    for (int x = from.x; x <= to.x; ++x)
        for (int z = from.z; z <= to.z; ++z)
            if (isRenderFullTerrain || SquaredDistance({x, z}, lastViewPosition) <= reach * reach) Queue({x, z});

    // Refilled from scratch, so that chunks which were just put away are no longer queued. A chunk
    // whose mesh already has the wanted LOD is not entered.
    chunksAreGenerating.clear();
    for (const auto& [position, chunk] : chunks)
        if (chunk->lodType != chunk->nextLodType) chunksAreGenerating.push_back(chunk);
    // Farthest first, as RenderChunks takes the nearest from the back.
    std::ranges::sort(chunksAreGenerating, [this](const auto& p_one, const auto& p_other) {
        return SquaredDistance(p_one->position, lastViewPosition) > SquaredDistance(p_other->position, lastViewPosition);
    });
    chunkGenerateMax = numChunksAreGenerating();
}

void VoxelTerrainControl::Queue(ChunkPosition p_chunk) {
    const VoxelTerrainLODType lod = GetChunkLodType(p_chunk);
    if (lod == VoxelTerrainLODType::OUT_RANGE) return;
    if (!terrainData->HasChunkData(p_chunk) && (isRenderFullTerrain || !isRenderOutOfBound)) return;
    // This creates an empty entry, which has to be filled at once, because GetChunk and the loops
    // over chunks dereference the entries without a check.
    Ref<VoxelTerrainChunk>& chunk = chunks[p_chunk];
    if (!chunk) {
        if (chunksUnuse.empty()) chunksUnuse.push_back(&VoxelTerrainChunk::Create(*this));
        chunk = chunksUnuse.back();
        chunksUnuse.pop_back();
        chunk->ReInit(p_chunk);
    }
    // Hysteresis: a player who walks back and forth would otherwise have the finest chunks rebuilt again and again.
    const bool isFineEnough = lod == VoxelTerrainLODType::LOD1 && chunk->lodType == VoxelTerrainLODType::NONE;
    // A chunk built at NONE stays so where LOD1 would do, and gets coarser only from LOD2 on. A
    // new chunk has OUT_RANGE after ReInit, so it differs from the wanted LOD and is queued.
    chunk->ReInitLOD(isFineEnough ? chunk->lodType : lod);
}

VoxelTerrainLODType VoxelTerrainControl::GetChunkLodType(ChunkPosition p_chunk, ChunkPosition p_center) const {
    if (!terrainData->IsInside(p_chunk)) return isRenderOutOfBound ? VoxelTerrainLODType::LOD3 : VoxelTerrainLODType::OUT_RANGE;
    const int distance = SquaredDistance(p_chunk, p_center);
    // A negative distance turns a level off; without the first test, -1 would be squared to 1 and
    // match. With distanceBuildNormal 2 and distanceBuildLOD1 4, the offset (2, 2) has 8, which is
    // more than 4 but within 16, so it gets LOD1.
    const auto isWithin = [distance](int p_reach) { return p_reach >= 0 && distance <= p_reach * p_reach; };
    if (isWithin(distanceBuildNormal)) return VoxelTerrainLODType::NONE;
    if (isWithin(distanceBuildLOD1)) return VoxelTerrainLODType::LOD1;
    if (isWithin(distanceBuildLOD2)) return VoxelTerrainLODType::LOD2;
    return isRenderFullTerrain || isWithin(distanceBuildLOD3) ? VoxelTerrainLODType::LOD3 : VoxelTerrainLODType::OUT_RANGE;
}

// Builds the queued meshes, within the budget of a frame. Terraformed chunks come first, whatever they cost. A mesh that exceeds the budget gets a
// frame of its own.
void VoxelTerrainControl::RenderChunks() {
    int budget = BUDGET - RenderTerraformedChunks();
    while (!chunksAreGenerating.empty()) {
        const Ref<VoxelTerrainChunk> nearest = chunksAreGenerating.back();
        const int cost = CostToBuild(*nearest);
        // While nothing has been spent, the mesh is built whatever it costs. Costs of 5, 5 and 4
        // take the budget from 12 to 7 and 2, so the third mesh waits for the next frame. A NONE
        // mesh with four LOD1 followers costs 4 + 4 * 3 = 16 and is built alone.
        if (cost > budget && budget < BUDGET) return;
        Build(*nearest);
        budget -= cost;
    }
}

int VoxelTerrainControl::RenderTerraformedChunks() {
    int cost = 0;
    std::erase_if(chunksGotTerraformed, [&](const auto& p_entry) {
        const auto& [position, since] = p_entry;
        // The time is that of the first edit since the last update, so steady digging does not put
        // the mesh off further.
        if (Clock::realTime() < since + EDIT_INTERVAL) return false;
        if (const Ref<VoxelTerrainDataChunk> data = terrainData->GetChunkData(position)) VoxelTerrainRender::RenderMaterials(*data, *materialMap);
        if (const Ref<VoxelTerrainChunk> chunk = GetChunk(position)) {
            cost += CostToBuild(*chunk);
            Build(*chunk);
        }
        return true;
    });
    return cost;
}

// Counts the new mesh and those of the neighbours that Build has to redo: a change to NONE beside
// one LOD1 chunk costs 4 + 3 = 7.
int VoxelTerrainControl::CostToBuild(const VoxelTerrainChunk& p_chunk) const {
    int cost = CostOf(p_chunk.nextLodType);
    for (const auto& neighbor : FindFollowers(p_chunk)) cost += CostOf(neighbor->lodType);
    return cost;
}

void VoxelTerrainControl::Build(VoxelTerrainChunk& p_chunk) {
    std::erase(chunksAreGenerating, &p_chunk);
    // Has to come before UpdateMesh, which sets lodType to nextLodType; after that, FindFollowers
    // would see no change and return nothing.
    const auto followers = FindFollowers(p_chunk);
    const VoxelTerrainLODType before = p_chunk.lodType;
    p_chunk.UpdateMesh(p_chunk.nextLodType, true);
    for (const auto& neighbor : followers) neighbor->UpdateMesh(neighbor->lodType, false);
    // Props are loaded only when a chunk turns fine. Rebuilding a chunk that was fine before does
    // not count, and one that got coarser and then fine again may still have its props, which are
    // not loaded twice.
    const bool isFineNow = before != p_chunk.lodType && p_chunk.lodType == VoxelTerrainLODType::NONE;
    if (!isFineNow || !p_chunk.data()) return;
    LoadStoredObjects(p_chunk.position);
    if (!p_chunk.props.empty()) return;
    p_chunk.LoadProps();
    EventOnRenderedChunk(p_chunk);
}

// Finds the coarser neighbours whose edges have to be adapted when the LOD of a chunk changes.
std::vector<Ref<VoxelTerrainChunk>> VoxelTerrainControl::FindFollowers(const VoxelTerrainChunk& p_chunk) const {
    std::vector<Ref<VoxelTerrainChunk>> followers;
    if (p_chunk.lodType == p_chunk.nextLodType) return followers;
    for (const ChunkPosition side : SIDES) {
        const Ref<VoxelTerrainChunk> neighbor = GetChunk(p_chunk.position + side);
        // The finer of the old and the new LOD decides: if a chunk goes from LOD1 to NONE, or
        // back, a neighbour at LOD1 follows and one at NONE does not.
        if (neighbor && neighbor->lodType > std::min(p_chunk.lodType, p_chunk.nextLodType)) followers.push_back(neighbor);
    }
    return followers;
}

std::pair<ChunkPosition, Vector3> VoxelTerrainControl::GetChunkAndDataPosition(const Vector3& p_position) const {
    const ChunkPosition chunk = GetChunkPosition(p_position);
    // Columns are whole numbers, while the height keeps its fraction: x = 40.7 with chunks of 16
    // becomes column 8 of chunk 2.
    const Vector3 column{std::trunc(p_position.x), p_position.y, std::trunc(p_position.z)};
    return {chunk, VoxelTerrainConfig::GetChunkDataPosition(column, chunk, chunkSize)};
}

Ref<VoxelTerrainChunk> VoxelTerrainControl::GetChunk(ChunkPosition p_chunk) const {
    const auto found = chunks.find(p_chunk);
    // A chunk that is queued but has no mesh yet counts as absent.
    return found != chunks.end() && found->second->isShown() ? found->second : nullptr;
}

VoxelTerrainRender::Sides VoxelTerrainControl::GetSides(ChunkPosition p_chunk) const {
    VoxelTerrainRender::Sides sides;
    std::ranges::transform(SIDES, sides.begin(), [&](ChunkPosition p_side) {
        const Ref<VoxelTerrainChunk> neighbor = GetChunk(p_chunk + p_side);
        return neighbor ? neighbor->lodType : VoxelTerrainLODType::OUT_RANGE;
    });
    return sides;
}

float VoxelTerrainControl::buildProgress() const {
    // With nothing queued the work counts as done, which also avoids a division by zero.
    return chunkGenerateMax == 0 ? 1 : static_cast<float>(buildProgressCounter()) / static_cast<float>(chunkGenerateMax);
}

std::string VoxelTerrainControl::buildProgressDisplay() const { return Text(static_cast<int>(buildProgress() * 100), "%"); }

// ---- Terraforming

bool VoxelTerrainControl::EditTerrain(const Hit& p_hit) {
    const Ref<VoxelTerrainChunk> chunk = p_hit ? p_hit.collider->object().Get<VoxelTerrainChunk>() : nullptr;
    // The hit has to be on a chunk that is shown at its position now, not on one that was put
    // away.
    return chunk && GetChunk(chunk->position) == chunk && EditTerrain(p_hit.point);
}

bool VoxelTerrainControl::EditTerrain(const Vector3& p_position) {
    editParams.position = p_position;
    return EditTerrain(editParams);
}

bool VoxelTerrainControl::EditTerrain(VoxelTerrainEditParams& p_params) {
    if (!isAllowTerraform || p_params.editMode == VoxelTerrainEditMode::NONE || p_params.size <= 0) return false;
    p_params.UpdatePower();
    if (p_params.power == 0) return false;
    const std::set<ChunkPosition> changed = terrainData->EditTerrain(p_params);
    // An entry that is already there keeps its time, since emplace does not overwrite. The meshes
    // follow in RenderChunks.
    for (const ChunkPosition place : changed) chunksGotTerraformed.emplace(place, Clock::realTime());
    return !changed.empty();
}

void VoxelTerrainControl::TakeBackPredictions() {
    for (const ChunkPosition place : terrainData->TakeBackPredictions()) chunksGotTerraformed.emplace(place, Clock::realTime());
}

// ---- Saving

bool VoxelTerrainControl::CheckAndSaveTerrain() {
    if (!CheckAllowSavingData()) return false;
    SaveTerrain();
    return true;
}

bool VoxelTerrainControl::CheckAllowSavingData() const {
    const float since = Clock::realTime() - timerCheckSaving;
    const int generating = numChunksAreGenerating();
    // With an empty queue, 20 seconds since the last save are enough; with one or two chunks
    // queued it takes 120, and with more this is never true. An unset callback counts as consent,
    // and a set one is asked only when the time has come.
    const bool isTime = (generating == 0 && since > 20) || (generating <= 2 && since > 120);
    return isTime && (!EventCheckAllowSavingData || EventCheckAllowSavingData());
}

void VoxelTerrainControl::SaveTerrain() {
    timerCheckSaving = Clock::realTime();
    WriteLog(LogLevel::INFO, ">> VoxelTerrain: Save Terrain");
    terrainData->SaveAllChangedChunks();
}

void VoxelTerrainControl::SaveAllData() {
    // Brings the state of the props into the chunk data first, or the save below would miss it.
    // Chunks that were put away did this at that time.
    for (const auto& [position, chunk] : chunks) chunk->SavePropsState();
    if (terrainData) terrainData->SaveAllChangedChunksImmediately();
}

// ---- Stored objects

Shared<WorldPropInfo> VoxelTerrainControl::StoreObject(const Shared<WorldPropInfo>& p_prop) {
    // An object that is already stored is returned as it is, so it is not listed twice.
    if (std::exchange(p_prop->isTerrainStored, true)) return p_prop;
    const auto [chunk, inside] = GetChunkAndDataPosition(p_prop->propObject->position());
    p_prop->position = inside;
    storedObjects[chunk].push_back(p_prop);
    return p_prop;
}

bool VoxelTerrainControl::LoadStoredObject(const Shared<WorldPropInfo>& p_prop) {
    if (!p_prop || !p_prop->isTerrainStored || !p_prop->propObject) return false;
    SceneObject& stored = *p_prop->propObject;
    std::erase(storedObjects[GetChunkPosition(stored.position())], p_prop);
    if (const auto thing = stored.Get<WorldCoreObjectBase>()) thing->TerrainReloadStoredObject();
    else stored.SetActive(true);
    // Resetting both lets the record be stored again later, and makes a second load return false.
    p_prop->propObject = nullptr;
    p_prop->isTerrainStored = false;
    return true;
}

void VoxelTerrainControl::LoadStoredObjects(ChunkPosition p_chunk) {
    // Iterates over a copy, because LoadStoredObject erases from the list itself.
    for (const Shared<WorldPropInfo>& prop : std::vector(storedObjects[p_chunk])) LoadStoredObject(prop);
    storedObjects.erase(p_chunk);
}

void VoxelTerrainControl::ClearAllProps(WorldPropType p_type) {
    // The data has to be cleared too, since LoadProps would create the props from it anew.
    terrainData->ClearAllProps(p_type);
    for (const auto& [position, chunk] : chunks) chunk->ClearAllProps(p_type);
}

void VoxelTerrainControl::ClearAllPropsContainData(const std::string& p_text) { terrainData->ClearAllPropsContainData(p_text); }

}  // namespace game
