/*
 * Puts the colors and textures of the surfaces on the terrain material, picks the list of prop
 * templates that belongs to a prop type, and reads chunk positions that are written as vectors.
 */
#include "game/terrain/VoxelTerrainDataVO.h"

#include "engine/object/Register.h"
#include "engine/render/Material.h"

namespace game {

REGISTER(VoxelTerrainSurfaceVO)
REGISTER(VoxelTerrainDataVO)

void ReadField(const Value& p_value, const Scope& p_scope, ChunkPosition& p_field) {
    Vector3 place;
    engine::ReadField(p_value, p_scope, place);
    // The y of the vector is ignored, and fractions are cut off.
    p_field = {Truncate(place.x), Truncate(place.z)};
}

// Sets the colors and textures of the surfaces on the material, for the terrain shader.
void VoxelTerrainDataVO::Init() {
    if (!terrainMaterialLowSpecs) return;
    for (std::size_t i = 0; i < surfaces.size(); ++i) {
        terrainMaterialLowSpecs->SetColor(Text("_Color", i + 1), surfaces[i].color);
        // Only the first texture goes without a number: surface 0 sets _Color1 and
        // _DiffuseTexture, surface 1 sets _Color2 and _DiffuseTexture2.
        if (surfaces[i].texture)
            terrainMaterialLowSpecs->SetTexture(i == 0 ? "_DiffuseTexture" : Text("_DiffuseTexture", i + 1), surfaces[i].texture);
    }
}

const std::vector<Ref<SceneObject>>& VoxelTerrainDataVO::TemplatesOf(WorldPropType p_type) const {
    // Static, because the function returns a reference that must outlive the call.
    static const std::vector<Ref<SceneObject>> none;
    switch (p_type) {
        case WorldPropType::TREE: return treeTemplates;
        case WorldPropType::FOLIAGE: return foliageTemplates;
        case WorldPropType::DIRT:
        case WorldPropType::ROCK:
        case WorldPropType::TERRAIN_OBJECT: return propTemplates;
        default: return none;
    }
}

}  // namespace game
