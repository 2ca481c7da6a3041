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

// All data of the terrain that is shown: its chunks, out of the player's files, what comes with the game or what the server has sent, and
// the props that belong to none of them. Chunks that have changed are written and sent to the server one after the other, when it is told
// to save. Until then each has a draft on the device, which follows every stroke, so that a crash costs nothing.
//
// Where there is no column, the ground is at the base height. Places are given in columns, one to a unit.
class VoxelTerrainData : public Component {
    EXPOSE(VoxelTerrainData, Component)
public:
    // Raised when the file of a chunk or of its props is written, with the file's name without its ending and the content.
    Signal<const VoxelTerrainDataChunk&, const std::string&, const std::string&> EventSavedChunkData, EventSavedChunkProps;
    Signal<> EventLoadingTerrainComplete, EventSavingTerrainComplete;

    Shared<VoxelTerrainDataVO> dataVO;
    std::string terrainId;
    int terrainSize = 0, chunkSize = 0;  // columns along each side
    float waterLevel = 0, baseHeight = 0;
    std::vector<ChunkPosition> chunkList;  // what the terrain consists of
    bool isLoadedTerrainData = false;

    int terrainChunkLimit() const { return chunkSize > 0 ? terrainSize / chunkSize : 0; }  // chunks along each side
    bool IsInside(ChunkPosition p_chunk) const;                                            // within that size
    void SetChunkListFromTerrainSize() { chunkList = VoxelTerrainConfig::AllChunks(terrainSize, chunkSize); }

    float progress = 1;                   // of LoadTerrain or Save, which end within the call, so that only listeners see less than 1
    std::string progressDisplay() const;  // "45%"
    bool isProcessing() const { return progress < 1; }

    // ---- Loading: the settings of a record, then what the server has sent, if there is one, and then all the rest inside the call
    void Initialise(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void EventOnLoadServerWorld(EventObject& p_event);  // the answer "world.loadAll"
    void LoadTerrain();
    void CreateNewTerrainWithChunks(int p_terrainSize, int p_chunkSize, float p_height, int p_material);  // flat, in place of what it has
    void ClearAll();

    // A stroke of the player, which is sent afterwards, or one that the server has sent. Returns the chunks that have to be drawn again.
    std::set<ChunkPosition> EditTerrain(const VoxelTerrainEditParams& p_stroke);
    std::set<ChunkPosition> TakeBackPredictions() { return strokes.TakeBackPredictions(); }

    // ---- Saving: to a file on this device, and to the server, when the terrain is one of its
    void MarkChangedChunk(const VoxelTerrainDataChunk& p_chunk);  // which each chunk does by itself
    void SaveAllChangedChunks();                                  // one every 0.3 s
    void SaveAllChangedChunksImmediately();
    void Save();  // the same, and the chunks that there are become the chunkList
    void OnCreate() override { EventSavedChunkData.Add(Call<&VoxelTerrainData::OnSavedChunkData>(this)); }
    void OnLateFrame() override { SaveDrafts(); }
    void OnQuit() override { SaveAllChangedChunksImmediately(); }

    // ---- Chunks
    const std::map<ChunkPosition, std::unique_ptr<VoxelTerrainDataChunk>>& chunkDatas() const { return chunks; }
    Ref<VoxelTerrainDataChunk> GetChunkData(ChunkPosition p_chunk) const;
    bool HasChunkData(ChunkPosition p_chunk) const { return chunks.contains(p_chunk); }
    // So many chunks further on. A terrain that loops begins again beyond its edge.
    Ref<VoxelTerrainDataChunk> GetNeighborChunkData(ChunkPosition p_chunk, int p_x, int p_z, bool p_loopTerrainMode = false) const;
    VoxelTerrainDataChunk& CreateNewChunkData(ChunkPosition p_chunk, float p_height, int p_material);  // in place of any other
    // Flat; a height below 0 means the base height. There is only one, which moves to where it was last asked for with the ground that it has.
    VoxelTerrainDataChunk& GetBlankChunk(ChunkPosition p_chunk, float p_defaultHeight = -1, int p_defaultMaterial = 1);
    void ClearBlankChunk() { blankChunk.reset(); }

    // ---- The ground
    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;
    float GetTerrainHeight(int p_x, int p_z) const;
    float GetTerrainExactHeight(float p_x, float p_z) const;   // between the columns, as the ground is drawn
    float GetTerrainLowestHeight(float p_x, float p_z) const;  // of the four columns around
    int GetTerrainTopMaterial(int p_x, int p_z) const;
    bool IsGroundSolid(const Vector3& p_position) const;
    Vector3 GetTerrainNormalV3(int p_x, int p_z, int p_radius) const;  // its flat part points uphill
    float GetTerrainSlope(int p_x, int p_z, int p_radius) const;       // in radians, 0 on level ground
    float GetTerrainMaxHeight() const;
    void ReloadAllChunksMinMaxHeight();

    // ---- Props, by where they stand in the world. Global ones belong to no chunk.
    VoxelTerrainProps& globalProps() { return *props; }
    void AddPropToData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop, bool p_calculatePropLocalPosition, bool p_addToGlobal);
    bool RemovePropInData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop);
    void ClearAllProps(WorldPropType p_type);  // the global ones; those of the chunks only when there are none
    void ClearAllPropsContainData(const std::string& p_text);
    VoxelTerrainProps::List GetGlobalProps(WorldPropType p_type) { return props->GetProps(p_type); }
    VoxelTerrainProps::List GetChunkGlobalProps(ChunkPosition p_chunk);

private:
    using Chunk = std::unique_ptr<VoxelTerrainDataChunk>;

    void SetDataVO(const Shared<VoxelTerrainDataVO>& p_dataVO);
    void ParseWorldData(const Table& p_reply);
    void TakeServerChunk(ChunkPosition p_chunk, std::string_view p_bytes, int p_lastStroke);
    void TakeServerStroke(const Table& p_stroke);
    bool HasEarlierStroke(ChunkPosition p_chunk) const;
    void ProcessAllChunks(void (VoxelTerrainData::*p_step)(ChunkPosition));
    void LoadChunk(ChunkPosition p_chunk);
    Chunk MakeChunk(ChunkPosition p_chunk) { return std::make_unique<VoxelTerrainDataChunk>(*this, p_chunk, baseHeight, 1); }
    void SaveDrafts();
    Routine SaveChangedChunks();
    void SaveChangedChunk(ChunkPosition p_chunk);
    void OnSavedChunkData(const VoxelTerrainDataChunk& p_chunk, const std::string& p_fileName, const std::string& p_bytes);
    void EventOnUpdateTerrainChunk(const EventObject& p_event);

    std::map<ChunkPosition, Chunk> chunks;
    Chunk blankChunk;
    std::optional<VoxelTerrainProps> props{std::in_place, "", VoxelTerrainProps::Kind::GLOBAL};  // the global ones
    VoxelTerrainStrokes strokes{*this};
    std::vector<VoxelTerrainEditParams> earlierStrokes;  // the latest ones before the player came, which the server's chunks may not have yet
    std::vector<ChunkPosition> changedChunks;            // since they were saved, in the order of their first changes
    std::set<ChunkPosition> staleDrafts;
    int draftsBeingWritten = 0;
    bool isOfServer = false;
    EventListeners refusals;
};

}  // namespace game
