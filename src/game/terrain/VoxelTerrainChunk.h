#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "game/terrain/VoxelTerrainConfig.h"
#include "game/terrain/VoxelTerrainRender.h"
#include "game/terrain/WorldPropInfo.h"

namespace engine {
class MeshCollider;
class MeshRenderer;
}  // namespace engine

namespace game {

class VoxelTerrainControl;
class VoxelTerrainDataChunk;
class WorldCoreObjectBase;

// The scene object that shows one terrain chunk, with its props as children. It is pooled and reused as the player moves on.
class VoxelTerrainChunk : public Component {
    EXPOSE(VoxelTerrainChunk, Component)
public:
    static VoxelTerrainChunk& Create(VoxelTerrainControl& p_terrain);

    ChunkPosition position;
    VoxelTerrainLODType lodType = VoxelTerrainLODType::OUT_RANGE;      // the LOD of the present mesh, if there is one
    VoxelTerrainLODType nextLodType = VoxelTerrainLODType::OUT_RANGE;  // the LOD of the next mesh
    bool isShown() const { return lodType != VoxelTerrainLODType::OUT_RANGE; }
    Ref<VoxelTerrainDataChunk> data() const;  // null if the terrain has no such chunk

    void ReInit(ChunkPosition p_position);                              // reuses the object for another position; it has no mesh until UpdateMesh
    void ReInitLOD(VoxelTerrainLODType p_lod) { nextLodType = p_lod; }  // the present mesh is shown until the new one is built
    void UpdateMesh(VoxelTerrainLODType p_lod, bool p_updateCollider);
    void Hide();

    // ---- The things on it
    std::vector<Ref<WorldCoreObjectBase>> props;
    void AddProp(WorldCoreObjectBase& p_object);
    bool RemoveProp(const WorldCoreObjectBase& p_object);  // returns false if it was not found
    bool IsAddedProp(const WorldCoreObjectBase& p_object) const;
    bool IsAddedProp(const Shared<WorldPropInfo>& p_prop) const;
    void LoadProps();  // plants in the next frames, other props when few chunks have to be built
    bool isLoadingProps() const { return loadingProps.isRunning(); }
    Ref<WorldCoreObjectBase> CheckAndLoadProp(const Shared<WorldPropInfo>& p_prop);  // null if the terrain has no template for it
    // Create the object of a record and place it, but leave it to the caller to add it. They return null if there is no template.
    Ref<WorldCoreObjectBase> GeneratePropWorldObject(const Shared<WorldPropInfo>& p_prop);   // an item that WorldObjectBase has saved
    Ref<WorldCoreObjectBase> GeneratePropCustomObject(const Shared<WorldPropInfo>& p_prop);  // its data names a template in "CustomObjects"
    void SavePropsState();
    void ClearAllProps(WorldPropType p_type = WorldPropType::ALL);

private:
    Routine LoadPropsInTurn();
    WorldCoreObjectBase& GeneratePropBase(const Shared<WorldPropInfo>& p_prop, const SceneObject& p_template);

    Ref<VoxelTerrainControl> terrain;
    Ref<MeshRenderer> meshRenderer;
    Ref<MeshCollider> meshCollider;
    Routine loadingProps;
};

}  // namespace game
