/*
 * Ties a building block together: its parts, its paint, its neighbours and its group. Initialising
 * gathers renderers, colliders and components and hands them this block; later, physics switches
 * and selection are passed on to the components, and selection also to the group. Paint is held as
 * shared records, from which colour and texture are put on the renderers. Saving writes only the
 * ids of these records, and loading looks them up again.
 */
#include "game/world/objects/blocks/WorldBlockObject.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"

namespace game {

REGISTER(WorldBlockObject)

void WorldBlockObject::InitParts() {
    // What the template sets is kept, and only empty members are searched for. All parts are found
    // before the first of them is initialised, so each can already use the others through the
    // block.
    if (!connectionInfo) connectionInfo = object().Get<WorldObjectConnectionInfo>();
    if (components.empty()) components = OwnComponents<WorldObjectComponent>();
    FindSurfaces();
    if (connectionInfo) connectionInfo->Init(this);
    for (WorldObjectComponent& component : LiveList(components)) component.Init(this);
    WorldObject::InitParts();
}

void WorldBlockObject::FindSurfaces() {
    if (renders.empty()) renders = object().GetAllInChildren<SurfaceRenderer>();
    if (colliders.empty()) colliders = object().GetAllInChildren<Collider>();
}

void WorldBlockObject::CallDestroy() {
    groupParent = nullptr;
    // Takes the block out of its neighbours' lists and destroys the joints before the base class
    // does its part.
    if (connectionInfo) connectionInfo->CallDestroy();
    WorldObject::CallDestroy();
}

void WorldBlockObject::EnablePhysics(bool p_enable) {
    // Without a body the components are not told either.
    if (!rigid) return;
    WorldObject::EnablePhysics(p_enable);
    for (WorldObjectComponent& component : LiveList(components)) component.EnablePhysics(p_enable);
}

void WorldBlockObject::EventOnSelect(int p_selectAgain) {
    WorldObject::EventOnSelect(p_selectAgain);
    for (WorldObjectComponent& component : LiveList(components)) component.EventOnSelect(p_selectAgain);
    if (groupParent) groupParent->EventOnSelect(*this, p_selectAgain);
}

// ---- Neighbours

void WorldBlockObject::SetParentGroup(const Ref<WorldBlockGroup>& p_group) { groupParent = p_group; }

void WorldBlockObject::AddNeighborConnection(const Ref<WorldBlockObject>& p_neighbor, bool p_createPhysicsLink) {
    if (!p_neighbor) return;
    // One call serves both blocks, as AddNeighbor also enters the record at the other one. If only
    // the neighbour has connection info, it lists the record alone; if neither has, nothing is
    // recorded.
    if (connectionInfo) connectionInfo->AddNeighbor(p_neighbor, p_createPhysicsLink);
    else if (p_neighbor->connectionInfo) p_neighbor->connectionInfo->AddNeighbor(this, p_createPhysicsLink);
}

WorldBlockObject::Blocks WorldBlockObject::GetAllConnectedObjects() const {
    return connectionInfo ? connectionInfo->GetAllConnectedObjects() : Blocks();
}

// ---- Paint

std::vector<Ref<SurfaceRenderer>> WorldBlockObject::paintedRenderers() const { return renders; }
Ref<SurfaceRenderer> WorldBlockObject::mainRender() const { return isHasRender() ? renders.front() : nullptr; }
Color WorldBlockObject::color() const { return colorVO ? colorVO->color : Color(); }

void WorldBlockObject::SetColorVO(const Shared<PaintMaterialVO>& p_paint) {
    if (p_paint == colorVO) return;
    colorVO = p_paint;
    SetColor(color());
}

void WorldBlockObject::SetMaterialVO(const Shared<PaintMaterialVO>& p_paint) {
    // A paint whose texture is unset or not found counts as none: the block goes back to its
    // default texture, and Save writes no material.
    const Shared<Texture> texture = p_paint && !p_paint->texture.empty() ? Texture::Find(p_paint->texture) : nullptr;
    const Shared<PaintMaterialVO> paint = texture ? p_paint : nullptr;
    if (paint == materialVO) return;
    // Read only while no paint is on, when the renderer still shows the model's own texture.
    if (!materialVO && !defaultTexture && mainRender()) defaultTexture = mainRender()->OwnMaterial().texture;
    materialVO = paint;
    const bool isDecal = paint && paint->isDecal;
    const auto isGlass = [](const Ref<SurfaceRenderer>& p_part) { return p_part && p_part->OwnMaterial().color.a < 1; };
    const bool isOnGlass = isDecal && std::ranges::any_of(renders, isGlass);  // and not on the frame, which may have room for one more
    // SetTexture would ignore an empty texture, which is the default of most models.
    for (SurfaceRenderer& renderer : LiveList(renders)) {
        Material& material = renderer.OwnMaterial();
        // With parts of alpha 0.4 and 1, a decal goes on the first, and the second gets the
        // default texture. Without a glass part, each renderer gets the decal.
        material.texture = texture && !(isOnGlass && material.color.a == 1) ? texture : defaultTexture;
        material.SetFloat("_Decal", isDecal ? 1.f : 0.f);
    }
}

void WorldBlockObject::SetDefaultTexture(const Shared<Texture>& p_texture, bool p_apply) {
    defaultTexture = p_texture;
    if (p_apply) SetTexture(p_texture);
}

void WorldBlockObject::UpdateCloneFrom(const WorldBlockObject& p_target) {
    Init();
    SetColorVO(p_target.colorVO);
    SetMaterialVO(p_target.materialVO);
    // Copied last, because SetMaterialVO may just have filled it with the texture that this
    // block's renderer shows.
    defaultTexture = p_target.defaultTexture;
}

// ---- The saved form

Table WorldBlockObject::Save() const {
    Table data = WorldObject::Save();
    if (colorVO) data[Key::COLOR] = colorVO->id;
    if (materialVO) data[Key::MATERIAL] = materialVO->id;
    return data;
}

void WorldBlockObject::Load(const Table& p_data) {
    WorldObject::Load(p_data);
    // A missing key leaves the present paint as it is.
    if (p_data.Has(Key::COLOR)) SetColorVO(ItemManager::GetItem<PaintMaterialVO>(p_data.Get<std::string>(Key::COLOR)));
    if (p_data.Has(Key::MATERIAL)) SetMaterialVO(ItemManager::GetItem<PaintMaterialVO>(p_data.Get<std::string>(Key::MATERIAL)));
}

}  // namespace game
