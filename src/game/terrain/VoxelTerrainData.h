#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/EventManager.h"
#include "game/terrain/VoxelTerrainDataChunk.h"
#include "game/terrain/VoxelTerrainStrokes.h"

namespace game {

class VoxelTerrainDataVO;

// The data of the current terrain: its chunks, which come from the player's files, from the original files or from the server, and the global props.
// Saving writes the changed chunks one after the other, and uploads them to the server. Until then, each has a draft on this device that is updated
// after every stroke, so that a crash loses nothing. Where there is no column, the ground is at the base height. Positions are measured in columns,
// one per unit.
class VoxelTerrainData : public Component {
    EXPOSE(VoxelTerrainData, Component)
public:
    // Raised when the file of a chunk or of its props is written. The arguments are the file name without its ending, and the content.
    Signal<const VoxelTerrainDataChunk&, const std::string&, const std::string&> EventSavedChunkData, EventSavedChunkProps;
    Signal<> EventLoadingTerrainComplete, EventSavingTerrainComplete;

    Shared<VoxelTerrainDataVO> dataVO;
    std::string terrainId;
    int terrainSize = 0, chunkSize = 0;  // columns along each side
    float waterLevel = 0, baseHeight = 0;
    std::vector<ChunkPosition> chunkList;  // the chunks of the terrain
    bool isLoadedTerrainData = false;
    bool isOverrideLoadedChunk = false;  // LoadTerrain also replaces the chunks that are there already

    int terrainChunkLimit() const { return chunkSize > 0 ? terrainSize / chunkSize : 0; }  // chunks along each side
    bool IsInside(ChunkPosition p_chunk) const;                                            // within the size of the terrain
    void SetChunkListFromTerrainSize() { chunkList = VoxelTerrainConfig::AllChunks(terrainSize, chunkSize); }

    float progress = 1;                   // of LoadTerrain or Save; both are synchronous, so only listeners see values below 1
    std::string progressDisplay() const;  // "45%"
    bool isProcessing() const { return progress < 1; }

    // ---- Loading: first the settings of a record, then the server's response, if there is one, and then the other chunks, synchronously
    void Initialise(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void EventOnLoadServerWorld(const Table& p_reply);  // the response to "world.loadAll"
    void LoadTerrain();
    void CreateNewTerrainWithChunks(int p_terrainSize, int p_chunkSize, float p_height, int p_material);  // replaces the terrain with a flat one
    void ClearAll();

    // Applies a stroke of the player, which the caller then sends, or one from the server. Returns the chunks that have to be rendered again.
    std::set<ChunkPosition> EditTerrain(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> TakeBackPredictions() { return strokes.TakeBackPredictions(); }
    // Returns the player's strokes that did not reach the server on the last visit, since the line was down. The caller makes them again.
    std::vector<VoxelTerrainEditParams> TakeUnsentStrokes();

    // ---- Saving: to a file on this device, and to the server if the terrain belongs to one
    void MarkChangedChunk(const VoxelTerrainDataChunk& p_chunk);  // called by the chunk itself
    void SaveAllChangedChunks();                                  // one chunk every 0.3 s
    void SaveAllChangedChunksImmediately();
    void Save();  // also sets chunkList to the present chunks
    void OnCreate() override { EventSavedChunkData.Add(Call<&VoxelTerrainData::OnSavedChunkData>(this)); }
    void OnLateFrame() override { SaveDrafts(); }
    void OnQuit() override { SaveAllChangedChunksImmediately(); }

    // ---- Chunks
    const std::map<ChunkPosition, std::unique_ptr<VoxelTerrainDataChunk>>& chunkDatas() const { return chunks; }
    Ref<VoxelTerrainDataChunk> GetChunkData(ChunkPosition p_chunk) const;
    bool HasChunkData(ChunkPosition p_chunk) const { return chunks.contains(p_chunk); }
    // The chunk at an offset from another one. With p_loopTerrainMode the terrain wraps around at its edges.
    Ref<VoxelTerrainDataChunk> GetNeighborChunkData(ChunkPosition p_chunk, int p_x, int p_z, bool p_loopTerrainMode = false) const;
    VoxelTerrainDataChunk& CreateNewChunkData(ChunkPosition p_chunk, float p_height, int p_material);  // replaces any other chunk at that position
    // Returns a flat chunk; a height below 0 means the base height. There is only one instance, which each call moves, and which keeps its first
    // height and material.
    VoxelTerrainDataChunk& GetBlankChunk(ChunkPosition p_chunk, float p_defaultHeight = -1, int p_defaultMaterial = 1);
    void ClearBlankChunk() { blankChunk.reset(); }

    // ---- The ground
    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;
    float GetTerrainHeight(int p_x, int p_z) const;
    float GetTerrainExactHeight(float p_x, float p_z) const;   // interpolated between the columns, like the rendered ground
    float GetTerrainLowestHeight(float p_x, float p_z) const;  // the lowest of the four surrounding columns
    int GetTerrainTopMaterial(int p_x, int p_z) const;
    bool IsGroundSolid(const Vector3& p_position) const;
    Vector3 GetTerrainNormalV3(int p_x, int p_z, int p_radius) const;  // its horizontal part points uphill
    float GetTerrainSlope(int p_x, int p_z, int p_radius) const;       // in radians, 0 on level ground
    float GetTerrainMaxHeight() const;
    void ReloadAllChunksMinMaxHeight();

    // ---- Props, by their positions in the world. Global props belong to no chunk.
    VoxelTerrainProps& globalProps() { return *props; }
    void AddPropToData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop, bool p_calculatePropLocalPosition, bool p_addToGlobal);
    bool RemovePropInData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop);
    void ClearAllProps(WorldPropType p_type);  // clears the global props, or if there are none, those of the chunks
    void ClearAllPropsContainData(const std::string& p_text);
    VoxelTerrainProps::List GetGlobalProps(WorldPropType p_type) { return props->GetProps(p_type); }
    VoxelTerrainProps::List GetChunkGlobalProps(ChunkPosition p_chunk);

private:
    using Chunk = std::unique_ptr<VoxelTerrainDataChunk>;

    void SetDataVO(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void ParseWorldData(const Table& p_reply);
    void TakeServerChunk(ChunkPosition p_chunk, std::string_view p_bytes, int p_lastStroke);
    bool HasEarlierStroke(ChunkPosition p_chunk) const;
    void ProcessAllChunks(void (VoxelTerrainData::*p_step)(ChunkPosition));
    void LoadChunk(ChunkPosition p_chunk);
    Chunk MakeChunk(ChunkPosition p_chunk) { return std::make_unique<VoxelTerrainDataChunk>(*this, p_chunk, baseHeight, 1); }
    bool isCutOff() const;  // the terrain belongs to a server, and the line to it is down
    void SaveDrafts();
    void KeepUnsentStrokes();
    void LoadUnsentStrokes();
    Routine SaveChangedChunks();
    void SaveChangedChunk(ChunkPosition p_chunk);
    void OnSavedChunkData(const VoxelTerrainDataChunk& p_chunk, const std::string& p_fileName, const std::string& p_bytes);
    void UploadChunk(const VoxelTerrainDataChunk& p_chunk) const;
    void EventOnUpdateTerrainChunk(const Table& p_reply, const std::string& p_error);

    std::map<ChunkPosition, Chunk> chunks;
    Chunk blankChunk;
    std::optional<VoxelTerrainProps> props{std::in_place, "", VoxelTerrainProps::Kind::GLOBAL};  // the global props
    VoxelTerrainStrokes strokes{*this};
    std::vector<VoxelTerrainEditParams> earlierStrokes;  // recent strokes from before the player joined, which may be missing in the server's chunks
    std::vector<VoxelTerrainEditParams> unsentStrokes;
    std::vector<ChunkPosition> changedChunks;  // unsaved chunks, in the order of their first changes
    std::set<ChunkPosition> staleDrafts;
    int draftsBeingWritten = 0;
    bool isOfServer = false;
    EventListeners serverEvents;
};

}  // namespace game
