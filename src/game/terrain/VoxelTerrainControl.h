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
           distanceChunkRemove, isRenderOutOfBound, isRenderFullTerrain, isEngineTerrain, followTarget, isUpdateViewPosition, dataVO)
public:
    static inline Ref<VoxelTerrainControl> instance;  // the latest one

    Signal<VoxelTerrainChunk&> EventOnRenderedChunk;  // it is seen at its finest, and the things on it begin to come
    Signal<VoxelTerrainChunk&> EventOnDestroyChunk;   // it is about to be taken away
    Callback<bool()> EventCheckAllowSavingData;       // has the last word on whether now is a time to save

    Shared<VoxelTerrainDataVO> dataVO;
    bool isAutoLoadTerrain = false;  // at the start
    bool isAllowTerraform = false;
    int terrainSize = 1024, chunkSize = 16;  // columns along each side

    // How far each level of detail reaches, in chunks; from the last distance on they are taken away.
    int distanceBuildNormal = 3, distanceBuildLOD1 = 4, distanceBuildLOD2 = 5, distanceBuildLOD3 = 7, distanceChunkRemove = 8;
    bool isRenderOutOfBound = true;    // flat ground where the terrain has no chunk, and beyond its edge
    bool isRenderFullTerrain = false;  // all of it, however far
    bool isEngineTerrain = false;      // as one object that never changes (see VoxelTerrainEngineRender)

    Ref<SceneObject> followTarget;  // around which it is shown; the main camera unless it is set
    bool isUpdateViewPosition = true;

    VoxelTerrainEditParams editParams;  // how the local player shapes the ground
    Ref<VoxelTerrainData> terrainData;
    Shared<Material> terrainMaterial;
    std::optional<WorldObjectPool> pool;

    void OnStart() override;
    void OnFrame() override;

    // ---- Loading
    void Initialise();
    void LoadTerrain() { LoadTerrain(dataVO); }
    void LoadTerrain(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void Rebuild();  // all that is shown
    void ClearAll(bool p_clearTerrainData);
    bool isTerrainDataLoaded() const;

    // ---- Chunks and level of detail
    void SetInitViewWorldPosition(const Vector3& p_position) { lastViewPosition = GetChunkPosition(p_position); }  // before it is loaded
    bool UpdateViewPosition(ChunkPosition p_center, bool p_force = false);  // true when that has changed something
    bool UpdateViewWorldPosition(const Vector3& p_center, bool p_force = false) { return UpdateViewPosition(GetChunkPosition(p_center), p_force); }
    VoxelTerrainLODType GetChunkLodType(ChunkPosition p_chunk) const { return GetChunkLodType(p_chunk, lastViewPosition); }  // which it should have
    VoxelTerrainLODType GetChunkLodType(ChunkPosition p_chunk, ChunkPosition p_center) const;
    int numChunksAreGenerating() const { return static_cast<int>(chunksAreGenerating.size()); }
    int buildProgressCounter() const { return chunkGenerateMax - numChunksAreGenerating(); }
    float buildProgress() const;               // since the view has changed, 0 to 1
    std::string buildProgressDisplay() const;  // "45%"

    ChunkPosition GetChunkPosition(const Vector3& p_position) const { return VoxelTerrainConfig::GetChunkPosition(p_position, chunkSize); }
    // Its chunk, and its column in there at the same height.
    std::pair<ChunkPosition, Vector3> GetChunkAndDataPosition(const Vector3& p_position) const;
    Ref<VoxelTerrainChunk> GetChunk(ChunkPosition p_chunk) const;  // none when it is not shown, or not yet
    bool HasDisplayChunk(ChunkPosition p_chunk) const { return bool(GetChunk(p_chunk)); }
    Ref<VoxelTerrainChunk> GetChunkFromPosition(const Vector3& p_position) const { return GetChunk(GetChunkPosition(p_position)); }
    bool IsTerrainAvailable(const Vector3& p_position) const { return HasDisplayChunk(GetChunkPosition(p_position)); }
    VoxelTerrainRender::Sides GetSides(ChunkPosition p_chunk) const;  // how fine its neighbours are just now

    // ---- Height and material at a point. Beyond the terrain it is flat.
    Ref<VoxelTerrainDataChunk> GetChunkDataFromPosition(const Vector3& p_position) const;
    float GetTerrainHeight(const Vector3& p_position) const;        // of the column
    float GetTerrainExactHeight(const Vector3& p_position) const;   // between the columns
    float GetTerrainLowestHeight(const Vector3& p_position) const;  // of the columns around
    // Below the place, or the surface above it when that is near; -1 where there is no chunk.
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
    // Somewhere on the way between two places.
    bool HasHigherAreaInMiddle(const Vector3& p_from, const Vector3& p_to, float p_higher, int p_split) const;
    bool HasWaterAreaInMiddle(const Vector3& p_from, const Vector3& p_to) const;

    // ---- Terraforming. True when that has changed something.
    bool EditTerrain(const Hit& p_hit);
    bool EditTerrain(const Vector3& p_position);
    bool EditTerrain(VoxelTerrainEditParams& p_params);
    void TakeBackPredictions();  // the player may no longer shape this ground

    // ---- Saving what has changed
    bool CheckAndSaveTerrain();         // in each frame; true when it has begun to
    bool CheckAllowSavingData() const;  // now and then, while there is little to build
    void SaveTerrain();                 // one chunk after the other
    void SaveAllData();                 // all at once, with the state of the things on them

    // ---- Stored objects, which wait in their places until a player comes near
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

    Shared<Texture> materialMap;  // of what lies where
    ChunkPosition lastViewPosition;
    std::map<ChunkPosition, Ref<VoxelTerrainChunk>> chunks;   // those that are shown, and those that wait for it
    std::vector<Ref<VoxelTerrainChunk>> chunksAreGenerating;  // the nearest last
    std::vector<Ref<VoxelTerrainChunk>> chunksUnuse;
    std::map<ChunkPosition, float> chunksGotTerraformed;  // since when they wait to be seen
    int chunkGenerateMax = 0;
    float timerCheckSaving = 0;

    std::map<ChunkPosition, std::vector<Shared<WorldPropInfo>>> storedObjects;
};

}  // namespace game
