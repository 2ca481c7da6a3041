#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/maths/Color.h"
#include "engine/object/Component.h"
#include "game/terrain/WorldPropInfo.h"

namespace game {

class VoxelTerrainChunk;
class VoxelTerrainControl;

// The base of objects on the terrain that are stored with it. Their state is saved in a record, which moves from chunk to chunk with the object. The
// object can be stored while no player is near.
class WorldCoreObjectBase : public Component {
    EXPOSE(WorldCoreObjectBase, Component)
public:
    // The result of saving.
    enum class Saved { NO_RECORD = -1, NOTHING = 0, ADDED = 1, UPDATED = 2, MOVED = 3 };

    Shared<WorldPropInfo> propInfo;

    virtual void InitPropInfo(const Shared<WorldPropInfo>& p_info) { propInfo = p_info; }
    virtual void CallDestroy();

    std::string Save();  // the state as JSON
    virtual Table SaveHashtable() { return {}; }
    virtual void Load(const Table& /*p_data*/) {}

    void SetColor(const Color& p_color);

    // ---- Pooling, for reuse as another object of the same kind, and storing, for returning to its place
    void AddToPooling(VoxelTerrainControl& p_terrain);  // the key consists of the type and the object's name
    void AddToPooling(VoxelTerrainControl& p_terrain, const std::string& p_key);
    void SetPoolingMode(bool p_isPooling);
    double timerPooling() const { return pooledAt; }  // since when it is pooled, in real time
    Shared<WorldPropInfo> TerrainStoreObject(WorldPropType p_type);
    Shared<WorldPropInfo> TerrainStoreObject();
    virtual void TerrainReloadStoredObject();

    // ---- The record in the terrain data, and the position relative to the object's chunk
    Saved SaveStateToChunk();
    Saved SaveObjectToChunk(WorldPropType p_type, bool p_savePropToTerrainData);  // p_type is used if the object has no type yet
    Saved ResavePropInTerrainData();                                              // updates the position even if the state has not changed
    void AddObjectToChunk(bool p_addPropToTerrainData, bool p_reUpdatePropData);
    bool RemoveObjectInChunk(bool p_removePropInTerrainData);  // returns false if it was on no chunk
    void AddPropToTerrainData();
    bool RemovePropInTerrainData();
    bool ReUpdatePropInfoData();  // returns whether its state has changed

private:
    Ref<VoxelTerrainChunk> chunk() const;
    bool IsOnItsChunk() const;
    void NotePlace();

    bool isPooling = false;
    double pooledAt = 0;
};

}  // namespace game
