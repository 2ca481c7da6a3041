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
    VoxelTerrainLODType lodType = VoxelTerrainLODType::OUT_RANGE;      // of the surface that is seen, if there is one yet
    VoxelTerrainLODType nextLodType = VoxelTerrainLODType::OUT_RANGE;  // which it shall have
    bool isShown() const { return lodType != VoxelTerrainLODType::OUT_RANGE; }
    Ref<VoxelTerrainDataChunk> data() const;  // none where the terrain has no such chunk

    void ReInit(ChunkPosition p_position);                              // for another place; there is nothing to see until it has a surface
    void ReInitLOD(VoxelTerrainLODType p_lod) { nextLodType = p_lod; }  // the surface that it has is seen until the new one is built
    void UpdateMesh(VoxelTerrainLODType p_lod, bool p_updateCollider);
    void Hide();

    // ---- The things on it
    std::vector<Ref<WorldCoreObjectBase>> props;
    void AddProp(WorldCoreObjectBase& p_object);
    bool RemoveProp(const WorldCoreObjectBase& p_object);  // false when it was not there
    bool IsAddedProp(const WorldCoreObjectBase& p_object) const;
    bool IsAddedProp(const Shared<WorldPropInfo>& p_prop) const;
    void LoadProps();  // what grows in the next frames, the others once there is little to build
    bool isLoadingProps() const { return loadingProps.isRunning(); }
    Ref<WorldCoreObjectBase> CheckAndLoadProp(const Shared<WorldPropInfo>& p_prop);  // none when the terrain has no template for it
    // These place the object of a record, but leave adding it to the caller; none when there is no template for it.
    Ref<WorldCoreObjectBase> GeneratePropWorldObject(const Shared<WorldPropInfo>& p_prop);   // of the item that WorldObjectBase has saved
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
