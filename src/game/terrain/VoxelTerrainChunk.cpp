/*
 * Shows one chunk of the terrain: its mesh, its collider and the props that stand on it.
 * VoxelTerrainControl takes a chunk from its unused ones, calls ReInit for a position, then
 * UpdateMesh for a new LOD, LoadProps once the chunk becomes fine, and SavePropsState followed by
 * Hide when it is too far away. Props are created from records in the chunk's data, reusing an
 * object of the terrain's pool if there is a matching one. While lodType is OUT_RANGE, the chunk
 * counts as not shown, and its neighbours take no account of it.
 */
#include "game/terrain/VoxelTerrainChunk.h"

#include <algorithm>
#include <set>

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/render/TangentSolver.h"
#include "engine/resources/Templates.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"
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
    // VoxelTerrainControl::ClearAll finds the chunks by the prefix Chunk_, also those that wait
    // for reuse, so it must stay the same in both places. Position (2, 3) gives Chunk_2_0_3,
    // placed at (32, 0, 48) if chunkSize is 16.
    object().name = Text("Chunk_", ToText(position));
    object().SetLocalPosition(Vector3{static_cast<float>(position.x), 0, static_cast<float>(position.z)} * static_cast<float>(terrain->chunkSize));
    meshRenderer->enabled = false;
    meshCollider->enabled = false;
    object().SetActive(true);
}

void VoxelTerrainChunk::UpdateMesh(VoxelTerrainLODType p_lod, bool p_updateCollider) {
    VoxelTerrainData& ground = *terrain->terrainData;
    const Ref<VoxelTerrainDataChunk> own = data();
    // A chunk without data is drawn from a blank one. GetSides reads the lodType of the
    // neighbours, so theirs has to be up to date before this call.
    VoxelTerrainRender::RenderMesh(ground, own ? *own : ground.GetBlankChunk(position), p_lod, terrain->GetSides(position), *meshRenderer->mesh);
    if (terrain->isGenerateTangents) TangentSolver::Solve(*meshRenderer->mesh);
    lodType = p_lod;
    meshRenderer->enabled = true;
    // Neighbours that only adapt their edges skip the collider; see VoxelTerrainControl::Build.
    if (!p_updateCollider) return;
    meshCollider->SetMesh(*meshRenderer->mesh);
    meshCollider->enabled = true;
}

void VoxelTerrainChunk::Hide() {
    lodType = VoxelTerrainLODType::OUT_RANGE;
    // This also stops the loading routine, which would otherwise go on adding props to a hidden
    // chunk. Unsaved states are lost here, so SavePropsState has to run first.
    ClearAllProps();
    object().SetActive(false);
}

void VoxelTerrainChunk::AddProp(WorldCoreObjectBase& p_object) { props.push_back(&p_object); }

bool VoxelTerrainChunk::RemoveProp(const WorldCoreObjectBase& p_object) {
    return std::erase_if(props, [&](const auto& p_prop) { return p_prop.Get() == &p_object; }) > 0;
}

bool VoxelTerrainChunk::IsAddedProp(const WorldCoreObjectBase& p_object) const {
    return std::ranges::any_of(props, [&](const auto& p_prop) { return p_prop.Get() == &p_object; });
}

bool VoxelTerrainChunk::IsAddedProp(const Shared<WorldPropInfo>& p_prop) const {
    return p_prop && std::ranges::any_of(props, [&](const auto& p_added) { return p_added && p_added->propInfo == p_prop; });
}

void VoxelTerrainChunk::LoadProps() {
    ClearAllProps();
    loadingProps = StartRoutine(LoadPropsInTurn());
}

// Creates a few props per frame. Plants come first, since an arriving player would notice how they appear.
Routine VoxelTerrainChunk::LoadPropsInTurn() {
    constexpr int GROWN_IN_A_FRAME = 4;
    co_await NextFrame();
    const Ref<VoxelTerrainDataChunk> own = data();
    if (!own) co_return;
    int grown = 0;
    for (const Shared<WorldPropInfo>& prop : VoxelTerrainGrowthVO::Grow(*terrain->terrainData, *own)) {
        Guard(*this, [&] { CheckAndLoadProp(prop); });
        // Pauses after each fourth plant, so ten plants are spread over three frames.
        if (++grown % GROWN_IN_A_FRAME == 0) co_await NextFrame();
    }

    // Waits half a second at least, and again as long as more than 25 chunks are queued for a
    // mesh. The data may be gone after the wait, hence the second check of own.
    do co_await Seconds(0.5f);
    while (terrain->numChunksAreGenerating() > 25);
    if (!own) co_return;
    for (const Shared<WorldPropInfo>& prop : VoxelTerrainProps::List(own->props.list())) {
        Guard(*this, [&] { CheckAndLoadProp(prop); });
        co_await NextFrame();
    }
}

Ref<WorldCoreObjectBase> VoxelTerrainChunk::CheckAndLoadProp(const Shared<WorldPropInfo>& p_prop) {
    p_prop->chunkPos = position;
    const std::vector<Ref<SceneObject>>& templates = terrain->dataVO->TemplatesOf(p_prop->type);
    if (templates.empty()) return nullptr;
    const auto kind = static_cast<std::size_t>(engine::FromText<int>(p_prop->data));
    // The data is an index into the templates. A negative number turns into a huge unsigned one,
    // so the same comparison rejects it too.
    if (kind >= templates.size() || !templates[kind]) return nullptr;
    WorldCoreObjectBase& thing = GeneratePropBase(p_prop, *templates[kind]);
    AddProp(thing);
    return &thing;
}

Ref<WorldCoreObjectBase> VoxelTerrainChunk::GeneratePropWorldObject(const Shared<WorldPropInfo>& p_prop) {
    const std::optional<Table> state = p_prop->dataHashtable();
    const Shared<ItemVO> item = state ? ItemManager::GetItem(state->Get(Key::ITEM_VO, std::string())) : nullptr;
    const Ref<SceneObject> model = item ? item->modelTemplate() : nullptr;
    if (!model) return nullptr;
    WorldCoreObjectBase& thing = GeneratePropBase(p_prop, *model);
    thing.Load(*state);
    return &thing;
}

Ref<WorldCoreObjectBase> VoxelTerrainChunk::GeneratePropCustomObject(const Shared<WorldPropInfo>& p_prop) {
    const Ref<SceneObject> model = Templates::Find("CustomObjects/" + p_prop->data);
    return model ? &GeneratePropBase(p_prop, *model) : nullptr;
}

WorldCoreObjectBase& VoxelTerrainChunk::GeneratePropBase(const Shared<WorldPropInfo>& p_prop, const SceneObject& p_template) {
    Ref<WorldCoreObjectBase> thing = terrain->pool->GetPoolingObject(WorldObjectPool::KeyOf(p_prop->type, p_template.name));
    // There is nothing to reuse, so the template is copied. A template without a
    // WorldCoreObjectBase gets a plain WorldObjectBase, since the code below needs a component.
    if (!thing) {
        SceneObject& made = p_template.Instantiate(object());
        made.name = p_template.name;
        thing = made.Get<WorldCoreObjectBase>();
        if (!thing) thing = &made.Add<WorldObjectBase>();
    }
    thing->object().SetParent(&object(), false);
    // A scale of zero in the record counts as not set, and the template's own is used.
    const Vector3 scale = p_prop->scale == Vector3() ? p_template.localScale() : p_prop->scale;
    thing->object().SetLocalPlace(p_prop->position, Quaternion::FromEuler(p_prop->rotation), scale);
    // The position of a global prop is in world coordinates, so it replaces the local one that was
    // just set; rotation and scale stay.
    if (p_prop->isGlobalProp) thing->object().SetPosition(p_prop->position);
    thing->InitPropInfo(p_prop);
    return *thing;
}

// Saves the state of the props. It iterates over a copy, since props may move to other chunks meanwhile.
void VoxelTerrainChunk::SavePropsState() {
    static const std::set<WorldPropType> changing{WorldPropType::CRAFTING_MACHINE, WorldPropType::BUILDER_OBJECT, WorldPropType::WORLD_OBJECT,
                                                  WorldPropType::ANIMAL,           WorldPropType::AUTOBOT,        WorldPropType::FARM_ANIMAL,
                                                  WorldPropType::FARM_PLANT};
    for (const Ref<WorldCoreObjectBase>& prop : std::vector(props))
        if (prop && prop->propInfo && changing.contains(prop->propInfo->type)) prop->SaveStateToChunk();
}

void VoxelTerrainChunk::ClearAllProps(WorldPropType p_type) {
    if (p_type == WorldPropType::ALL) loadingProps.Stop();
    // The list is emptied first, and props of other types are added back one by one. A prop
    // without a record is kept when a single type is cleared, but destroyed with ALL.
    for (const Ref<WorldCoreObjectBase>& prop : std::exchange(props, {})) {
        if (!prop) continue;
        const Shared<WorldPropInfo> info = prop->propInfo;
        if (p_type != WorldPropType::ALL && !(info && info->type == p_type)) AddProp(*prop);
        else if (info && info->isAllowToPool()) prop->AddToPooling(*terrain);
        else prop->CallDestroy();
    }
}

}  // namespace game
