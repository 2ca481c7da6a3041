#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Object.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/terrain/VoxelTerrainDataColumn.h"
#include "game/terrain/VoxelTerrainProps.h"

namespace game {

class VoxelTerrainData;

// A square of columns with the props that stand on it: the unit in which the ground is kept in files, travels to the server and is shown.
class VoxelTerrainDataChunk : public Object {
public:
    VoxelTerrainDataChunk(VoxelTerrainData& p_terrain, ChunkPosition p_position, float p_height, int p_material);  // flat

    ChunkPosition position;
    const int size;                // columns along each side
    bool isBlankChunk = false;     // stands in where there is none, and is never changed
    std::uint32_t assetIndex = 0;  // its version: grows with the first change after it was loaded or saved
    int lastStroke = 0;            // the server's number of the latest stroke that it has

    VoxelTerrainDataColumn& column(int p_x, int p_z) { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn& column(int p_x, int p_z) const { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;  // none beyond the chunk
    const std::vector<VoxelTerrainDataColumn>& allColumns() const { return columns; }
    void SetColumns(std::vector<VoxelTerrainDataColumn> p_columns);
    float maxHeight() const { return highest; }  // of all columns
    float minHeight() const { return lowest; }
    void ReloadMinMaxHeight();  // after columns have changed

    // ---- The chunk as bytes, in files and on the wire: five numbers, the second being the asset index, and for each column how many runs
    // it has, and these. All numbers have four bytes, the lowest first.
    static constexpr std::size_t HEADER_LENGTH = 5, HEADER_BYTES = HEADER_LENGTH * 4;
    std::string Save() const;
    bool Load(std::string_view p_bytes);  // false, and nothing has changed, when these are no whole chunk of this size

    // ---- Files. Loading gives false, and changes nothing, when there is none or it is damaged.
    bool LoadFromResource();  // what comes with the game for its terrain, or else for the one that this is a clone of
    bool LoadFromFile();      // the player's own
    void SaveToFile(std::string p_bytes);
    // A draft of unsaved changes, in case the game crashes. It is loaded only over an earlier version.
    bool LoadDraft();
    void SaveDraft(FileWriter::Listener p_listener) const;

    bool isDataChanged() const { return change.isSet(); }  // its columns, since they were saved
    void MarkChangedData();
    void MarkSavedData() { change.Clear(); }
    void MarkChangedProp() { props.change.Set(); }
    void MarkSavedProp() { props.change.Clear(); }
    VoxelTerrainProps props;  // they stand relative to the chunk's corner, but for their height

private:
    bool LoadFromResource(const std::string& p_terrainId);
    bool LoadUpdatedData(const std::string& p_fileName, std::uint32_t p_earliest);

    VoxelTerrainData& terrain;
    ChangeMark change;
    std::vector<VoxelTerrainDataColumn> columns;
    float highest = 0, lowest = 0;
};

}  // namespace game
