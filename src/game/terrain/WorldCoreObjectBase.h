#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/maths/Color.h"
#include "engine/object/Component.h"
#include "game/terrain/WorldPropInfo.h"

namespace game {

class VoxelTerrainChunk;
class VoxelTerrainControl;

// A thing that stands on the terrain and is remembered there. It writes its state into its record, which goes with it from chunk to
// chunk. While no player is near it can be laid aside.
class WorldCoreObjectBase : public Component {
    EXPOSE(WorldCoreObjectBase, Component)
public:
    // What saving has done.
    enum class Saved { NO_RECORD = -1, NOTHING = 0, ADDED = 1, UPDATED = 2, MOVED = 3 };

    Shared<WorldPropInfo> propInfo;

    virtual void InitPropInfo(const Shared<WorldPropInfo>& p_info) { propInfo = p_info; }
    virtual void CallDestroy();

    std::string Save();  // its state, as JSON
    virtual Table SaveHashtable() { return {}; }
    virtual void Load(const Table& /*p_data*/) {}

    void SetColor(const Color& p_color);

    // ---- Pooling, to serve again as another object of its kind, and storing, to come back to its place
    void AddToPooling(VoxelTerrainControl& p_terrain);  // by its type and its object's name
    void AddToPooling(VoxelTerrainControl& p_terrain, const std::string& p_key);
    void SetPoolingMode(bool p_isPooling);
    float timerPooling() const { return pooledAt; }  // since when, on the clock of the program
    Shared<WorldPropInfo> TerrainStoreObject(WorldPropType p_type);
    Shared<WorldPropInfo> TerrainStoreObject();
    virtual void TerrainReloadStoredObject();

    // ---- Its record in the data of the terrain, and its place below the chunk on which it stands
    Saved SaveStateToChunk();
    Saved SaveObjectToChunk(WorldPropType p_type, bool p_savePropToTerrainData);  // the type counts when it has none yet
    Saved ResavePropInTerrainData();                                              // where it stands, whatever its state
    void AddObjectToChunk(bool p_addPropToTerrainData, bool p_reUpdatePropData);
    bool RemoveObjectInChunk(bool p_removePropInTerrainData);  // false when it was on none
    void AddPropToTerrainData();
    bool RemovePropInTerrainData();
    bool ReUpdatePropInfoData();  // true when its state had changed

private:
    Ref<VoxelTerrainChunk> chunk() const;
    bool IsOnItsChunk() const;
    void NotePlace();

    bool isPooling = false;
    float pooledAt = 0;
};

}  // namespace game
