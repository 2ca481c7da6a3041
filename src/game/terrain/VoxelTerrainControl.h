#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/terrain/VoxelTerrainDataColumn.h"
#include "game/terrain/VoxelTerrainDataVO.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/terrain/VoxelTerrainRender.h"
#include "game/terrain/WorldObjectPool.h"

namespace engine {
struct Hit;
}

namespace game {

class VoxelTerrainChunk;
class VoxelTerrainData;
class VoxelTerrainDataChunk;
class WorldCoreObjectBase;

// The terrain of a realm. It streams chunks in LOD rings around the player, a few per frame and nearest first, and answers all height queries and
// edits.
class VoxelTerrainControl : public Component {
    EXPOSE(VoxelTerrainControl, Component, isAutoLoadTerrain, distanceBuildNormal, distanceBuildLOD1, distanceBuildLOD2, distanceBuildLOD3,
           distanceChunkRemove, isRenderOutOfBound, isRenderFullTerrain, isGenerateTangents, isEngineTerrain, followTarget, isUpdateViewPosition,
           dataVO)
public:
    static inline Ref<VoxelTerrainControl> instance;  // the latest instance

    Signal<VoxelTerrainChunk&> EventOnRenderedChunk;  // the chunk has its finest mesh, and its props are being created
    Signal<VoxelTerrainChunk&> EventOnDestroyChunk;   // the chunk is about to be removed
    Callback<bool()> EventCheckAllowSavingData;       // can postpone saving

    Shared<VoxelTerrainDataVO> dataVO;
    bool isAutoLoadTerrain = false;  // loads dataVO at the start
    bool isAllowTerraform = false;
    int terrainSize = 1024, chunkSize = 16;  // columns along each side

    // The distance up to which each LOD is used, in chunks. Chunks are removed from the last distance on.
    int distanceBuildNormal = 3, distanceBuildLOD1 = 4, distanceBuildLOD2 = 5, distanceBuildLOD3 = 7, distanceChunkRemove = 8;
    bool isRenderOutOfBound = true;    // shows flat ground where the terrain has no chunk, and beyond its edge
    bool isRenderFullTerrain = false;  // shows all chunks at any distance
    bool isGenerateTangents = false;   // computes the tangents of each chunk's mesh
    bool isEngineTerrain = false;      // renders the terrain as one static object (see VoxelTerrainEngineRender)

    Ref<SceneObject> followTarget;  // the center of the visible chunks; by default the main camera
    bool isUpdateViewPosition = true;

    VoxelTerrainEditParams editParams;  // the terraforming brush of the local player
    Ref<VoxelTerrainData> terrainData;
    Shared<Material> terrainMaterial;
    std::optional<WorldObjectPool> pool;

    void OnStart() override;
    void OnFrame() override;

    // ---- Loading
    void Initialise();
    void LoadTerrain() { LoadTerrain(dataVO); }
    void LoadTerrain(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void Rebuild();  // recreates all visible chunks
    void ClearAll(bool p_clearTerrainData);
    bool isTerrainDataLoaded() const;

    // ---- Chunks and level of detail
    void SetInitViewWorldPosition(const Vector3& p_position) { lastViewPosition = GetChunkPosition(p_position); }  // called before loading
    bool UpdateViewPosition(ChunkPosition p_center, bool p_force = false);  // returns whether the visible chunks have changed
    bool UpdateViewWorldPosition(const Vector3& p_center, bool p_force = false) { return UpdateViewPosition(GetChunkPosition(p_center), p_force); }
    VoxelTerrainLODType GetChunkLodType(ChunkPosition p_chunk) const { return GetChunkLodType(p_chunk, lastViewPosition); }  // the wanted LOD
    VoxelTerrainLODType GetChunkLodType(ChunkPosition p_chunk, ChunkPosition p_center) const;
    int numChunksAreGenerating() const { return static_cast<int>(chunksAreGenerating.size()); }
    int buildProgressCounter() const { return chunkGenerateMax - numChunksAreGenerating(); }
    float buildProgress() const;               // 0 to 1, since the last change of the view
    std::string buildProgressDisplay() const;  // "45%"

    ChunkPosition GetChunkPosition(const Vector3& p_position) const { return VoxelTerrainConfig::GetChunkPosition(p_position, chunkSize); }
    // The chunk of a position, and the position relative to that chunk, with the same height.
    std::pair<ChunkPosition, Vector3> GetChunkAndDataPosition(const Vector3& p_position) const;
    Ref<VoxelTerrainChunk> GetChunk(ChunkPosition p_chunk) const;  // null if it is not shown, or not yet
    bool HasDisplayChunk(ChunkPosition p_chunk) const { return bool(GetChunk(p_chunk)); }
    Ref<VoxelTerrainChunk> GetChunkFromPosition(const Vector3& p_position) const { return GetChunk(GetChunkPosition(p_position)); }
    bool IsTerrainAvailable(const Vector3& p_position) const { return HasDisplayChunk(GetChunkPosition(p_position)); }
    VoxelTerrainRender::Sides GetSides(ChunkPosition p_chunk) const;  // the present LODs of the neighbours

    // ---- Height and material at a point. The ground is flat beyond the terrain.
    Ref<VoxelTerrainDataChunk> GetChunkDataFromPosition(const Vector3& p_position) const;
    float GetTerrainHeight(const Vector3& p_position) const;        // the height of the column
    float GetTerrainExactHeight(const Vector3& p_position) const;   // interpolated between the columns
    float GetTerrainLowestHeight(const Vector3& p_position) const;  // the lowest of the surrounding columns
    float GetMeshHeight(const Vector3& p_position) const;           // what bodies stand on; beside a deep pit it is metres below the columns
    // Returns the ground below the point, or the surface above it if that is near; -1 where there is no chunk.
    VoxelTerrainDataColumn::Ground GetTerrainGround(const Vector3& p_position, bool p_onlyFindGroundSurface = false,
                                                    int p_topSurfaceAllowDistance = 3) const;
    int GetTerrainMaterial(const Vector3& p_position) const;
    Color GetTerrainColor(const Vector3& p_position) const;
    bool IsGroundSolid(const Vector3& p_position) const;
    float GetTerrainSlope(const Vector3& p_position, int p_radius = 1) const;  // in degrees
    Vector3 GetTerrainNormalV3(const Vector3& p_position) const;

    float waterLevel() const;
    bool IsInWaterArea(float p_height) const { return p_height < waterLevel(); }
    bool IsInWaterArea(const Vector3& p_position) const { return IsInWaterArea(p_position.y); }
    bool IsNearWaterArea(const Vector3& p_position, float p_radius, float p_maxHeight, int p_samples) const;
    // Check points between two positions.
    bool HasHigherAreaInMiddle(const Vector3& p_from, const Vector3& p_to, float p_higher, int p_split) const;
    bool HasWaterAreaInMiddle(const Vector3& p_from, const Vector3& p_to) const;

    // ---- Terraforming. Returns whether something has changed.
    bool EditTerrain(const Hit& p_hit);
    bool EditTerrain(const Vector3& p_position);
    bool EditTerrain(VoxelTerrainEditParams& p_params);
    void TakeBackPredictions();  // called when the player has lost the permission to terraform here

    // ---- Saving changes
    bool CheckAndSaveTerrain();         // called in each frame; returns whether it has started to save
    bool CheckAllowSavingData() const;  // true now and then, while few chunks have to be built
    void SaveTerrain();                 // one chunk after the other
    void SaveAllData();                 // all chunks at once, with the state of their props

    // ---- Stored objects, which stay inactive at their position until a player comes near
    Shared<WorldPropInfo> StoreObject(const Shared<WorldPropInfo>& p_prop);
    bool LoadStoredObject(const Shared<WorldPropInfo>& p_prop);
    void LoadStoredObjects(ChunkPosition p_chunk);
    void ClearAllProps(WorldPropType p_type);
    void ClearAllPropsContainData(const std::string& p_text);

private:
    void MakeMaterial();
    void PutAwayFarChunks();
    void QueueChunks();
    void Queue(ChunkPosition p_chunk);
    void RenderChunks();
    int RenderTerraformedChunks();
    int CostToBuild(const VoxelTerrainChunk& p_chunk) const;
    void Build(VoxelTerrainChunk& p_chunk);
    std::vector<Ref<VoxelTerrainChunk>> FindFollowers(const VoxelTerrainChunk& p_chunk) const;
    const VoxelTerrainDataColumn* FindColumn(const Vector3& p_position) const;
    bool IsOnTerrain(int p_x, int p_z) const;
    bool IsAnyInMiddle(const Vector3& p_from, const Vector3& p_to, int p_split, const std::function<bool(float)>& p_isWanted) const;

    Shared<Texture> materialMap;  // the material of each column
    ChunkPosition lastViewPosition;
    std::map<ChunkPosition, Ref<VoxelTerrainChunk>> chunks;   // chunks that are shown or queued
    std::vector<Ref<VoxelTerrainChunk>> chunksAreGenerating;  // nearest last
    std::vector<Ref<VoxelTerrainChunk>> chunksUnuse;
    std::map<ChunkPosition, double> chunksGotTerraformed;  // terraformed chunks, with the time since which they wait for a new mesh
    int chunkGenerateMax = 0;
    double timerCheckSaving = 0;

    std::map<ChunkPosition, std::vector<Shared<WorldPropInfo>>> storedObjects;
};

}  // namespace game
