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

// A square of columns with the props on it. The terrain is stored, sent and rendered in these units.
class VoxelTerrainDataChunk : public Object {
public:
    VoxelTerrainDataChunk(VoxelTerrainData& p_terrain, ChunkPosition p_position, float p_height, int p_material);  // a flat chunk

    ChunkPosition position;
    const int size;                // columns along each side
    bool isBlankChunk = false;     // a placeholder for a missing chunk, which is never changed
    std::uint32_t assetIndex = 0;  // the version, which increases with the first change after loading or saving
    int lastStroke = 0;            // the sequence number of the latest stroke that has been applied

    VoxelTerrainDataColumn& column(int p_x, int p_z) { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn& column(int p_x, int p_z) const { return columns[static_cast<std::size_t>(p_x * size + p_z)]; }
    const VoxelTerrainDataColumn* GetColumn(int p_x, int p_z) const;  // null outside the chunk
    const std::vector<VoxelTerrainDataColumn>& allColumns() const { return columns; }
    void SetColumns(std::vector<VoxelTerrainDataColumn> p_columns);
    float maxHeight() const { return highest; }  // the highest column
    float minHeight() const { return lowest; }
    void ReloadMinMaxHeight();  // called after columns have changed

    // ---- The binary format, for files and the network: five numbers, the second of which is the asset index and the third the last stroke, and for
    // each column the number of its runs, followed by the runs. All numbers are little-endian and have four bytes.
    static constexpr std::size_t HEADER_LENGTH = 5, HEADER_BYTES = HEADER_LENGTH * 4;
    std::string Save() const { return Save(columns); }
    std::string Save(const std::vector<VoxelTerrainDataColumn>& p_columns) const;  // with other columns
    bool Load(std::string_view p_bytes);  // returns false and changes nothing if the data are not a complete chunk of this size

    // ---- Files. Loading returns false and changes nothing if the file is missing or damaged, or if it lacks strokes up to lastStroke.
    bool LoadFromResource();  // the original file of this terrain, or of the one that it was cloned from
    bool LoadFromFile();      // the player's own file
    void SaveToFile(std::string p_bytes);
    // A draft of unsaved changes, in case the game crashes. Loading only replaces an earlier version.
    bool LoadDraft();
    void SaveDraft(FileWriter::Listener p_listener) const;

    bool isDataChanged() const { return change.isSet(); }  // the columns have changed since they were saved
    void MarkChangedData();
    void MarkSavedData() { change.Clear(); }
    void MarkUpdatedProp() { props.change.Set(); }
    void MarkSavedProp() { props.change.Clear(); }
    VoxelTerrainProps props;  // positions are relative to the chunk's corner, heights are absolute

private:
    bool LoadFromResource(const std::string& p_terrainId);
    bool LoadUpdatedData(const std::string& p_fileName, std::uint32_t p_earliest);

    VoxelTerrainData& terrain;
    ChangeMark change;
    std::vector<VoxelTerrainDataColumn> columns;
    float highest = 0, lowest = 0;
};

}  // namespace game
