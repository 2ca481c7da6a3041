#include "game/terrain/VoxelTerrainChunk.h"

#include <set>

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/WorldObjectBase.h"

namespace game {

REGISTER(VoxelTerrainChunk)

VoxelTerrainChunk& VoxelTerrainChunk::Create(VoxelTerrainControl& p_terrain) {
    SceneObject& object = SceneObject::Make("Chunk", p_terrain.object());
    object.layer = p_terrain.object().layer;
    auto& chunk = object.Add<VoxelTerrainChunk>();
    chunk.terrain = &p_terrain;
    chunk.meshRenderer = &object.Add<MeshRenderer>();
    chunk.meshRenderer->mesh = std::make_shared<Mesh>();
    chunk.meshRenderer->materials = {p_terrain.terrainMaterial};
    chunk.meshRenderer->castsShadows = false;
    chunk.meshCollider = &object.Add<MeshCollider>();
    return chunk;
}

Ref<VoxelTerrainDataChunk> VoxelTerrainChunk::data() const { return terrain->terrainData->GetChunkData(position); }

void VoxelTerrainChunk::ReInit(ChunkPosition p_position) {
    position = p_position;
    lodType = VoxelTerrainLODType::OUT_RANGE;
    object().name = Text("Chunk_", ToText(position));
    object().SetLocalPosition(Vector3{static_cast<float>(position.x), 0, static_cast<float>(position.z)} * static_cast<float>(terrain->chunkSize));
    meshRenderer->enabled = false;
    meshCollider->enabled = false;
    object().SetActive(true);
}

void VoxelTerrainChunk::UpdateMesh(VoxelTerrainLODType p_lod, bool p_updateCollider) {
    VoxelTerrainData& ground = *terrain->terrainData;
    const Ref<VoxelTerrainDataChunk> own = data();
    VoxelTerrainRender::RenderMesh(ground, own ? *own : ground.GetBlankChunk(position), p_lod, terrain->GetSides(position), *meshRenderer->mesh);
    lodType = p_lod;
    meshRenderer->enabled = true;
    if (!p_updateCollider) return;
    meshCollider->SetMesh(*meshRenderer->mesh);
    meshCollider->enabled = true;
}

void VoxelTerrainChunk::Hide() {
    lodType = VoxelTerrainLODType::OUT_RANGE;
    ClearAllProps();
    object().SetActive(false);
}

void VoxelTerrainChunk::AddProp(WorldCoreObjectBase& p_object) { props.push_back(&p_object); }

bool VoxelTerrainChunk::RemoveProp(const WorldCoreObjectBase& p_object) {
    return std::erase_if(props, [&](const auto& p_prop) { return p_prop.Get() == &p_object; }) > 0;
}

void VoxelTerrainChunk::LoadProps() {
    ClearAllProps();
    StartRoutine(LoadPropsInTurn());
}

Routine VoxelTerrainChunk::LoadPropsInTurn() {
    do co_await Seconds(0.5f);
    while (terrain->numChunksAreGenerating() > 25);
    const Ref<VoxelTerrainDataChunk> own = data();
    if (!own) co_return;
    VoxelTerrainProps::List all = VoxelTerrainGrowthVO::Grow(*terrain->terrainData, *own);
    all.insert(all.end(), own->props.list().begin(), own->props.list().end());
    for (const Shared<WorldPropInfo>& prop : all) {
        Guard(*this, [&] { MakeProp(prop); });
        co_await NextFrame();
    }
}

void VoxelTerrainChunk::MakeProp(const Shared<WorldPropInfo>& p_prop) {
    const std::vector<Ref<SceneObject>>& templates = terrain->dataVO->TemplatesOf(p_prop->type);
    if (templates.empty()) return;
    const SceneObject& model = *templates.at(static_cast<std::size_t>(engine::FromText<int>(p_prop->data)));

    Ref<WorldCoreObjectBase> thing = terrain->pool->GetPoolingObject(p_prop->type, model.name);
    if (!thing) {
        SceneObject& made = model.Instantiate(object());
        made.name = model.name;
        thing = made.Get<WorldCoreObjectBase>();
        if (!thing) thing = &made.Add<WorldObjectBase>();
    }
    thing->object().SetParent(&object(), false);
    const Vector3 scale = p_prop->scale == Vector3() ? thing->object().localScale() : p_prop->scale;
    thing->object().SetLocalPlace(p_prop->position, Quaternion::FromEuler(p_prop->rotation), scale);
    thing->InitPropInfo(p_prop);
    AddProp(*thing);
}

// Some of them move on to other chunks while they are saved.
void VoxelTerrainChunk::SavePropsState() {
    static const std::set<WorldPropType> changing{WorldPropType::CRAFTING_MACHINE, WorldPropType::BUILDER_OBJECT, WorldPropType::WORLD_OBJECT,
                                                  WorldPropType::ANIMAL,           WorldPropType::AUTOBOT,        WorldPropType::FARM_ANIMAL,
                                                  WorldPropType::FARM_PLANT};
    for (const Ref<WorldCoreObjectBase>& prop : std::vector(props))
        if (prop && prop->propInfo && changing.contains(prop->propInfo->type)) prop->SaveStateToChunk();
}

void VoxelTerrainChunk::ClearAllProps(WorldPropType p_type) {
    if (p_type == WorldPropType::ALL) StopRoutine("LoadPropsInTurn");
    for (const Ref<WorldCoreObjectBase>& prop : std::exchange(props, {})) {
        if (!prop) continue;
        const Shared<WorldPropInfo> info = prop->propInfo;
        if (p_type != WorldPropType::ALL && !(info && info->type == p_type)) AddProp(*prop);
        else if (info && info->isAllowToPool()) terrain->pool->AddPoolingObject(*prop);
        else prop->CallDestroy();
    }
}

}  // namespace game
