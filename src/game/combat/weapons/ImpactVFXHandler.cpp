/*
 * Picks the effect for an impact and shows it. A collider's layer gives a material, a lookup finds
 * the row for it in listVfx, and ShowEffect turns the row on. Lookups return pointers into
 * listVfx, so these hold only until that vector changes.
 */
#include "game/combat/weapons/ImpactVFXHandler.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(ImpactVFXData)
REGISTER(ImpactVFXHandler)

ImpactVFXMaterial ImpactVFXHandler::MaterialOf(const Collider& p_surface) {
    // Looked up once, on the first call. Being a run-time value it can't be a case label, hence
    // the test under default.
    static const int treeLayer = FindLayer("Tree");
    switch (const int layer = p_surface.object().layer) {
        case LayerHelper::LAYER_MAIN_PLAYER:
        case LayerHelper::LAYER_PLAYER: return ImpactVFXMaterial::FLESH;
        case LayerHelper::LAYER_TERRAIN: return ImpactVFXMaterial::DIRT;
        case LayerHelper::LAYER_DEFAULT:
        case LayerHelper::LAYER_BUILDING: return ImpactVFXMaterial::STONE;
        case LayerHelper::LAYER_OBJECT: return ImpactVFXMaterial::WOOD;
        case LayerHelper::LAYER_DYNAMIC_BUILDING: return ImpactVFXMaterial::METAL;
        default: return layer == treeLayer ? ImpactVFXMaterial::WOOD : ImpactVFXMaterial::DEFAULT;
    }
}

const ImpactVFXData* ImpactVFXHandler::GetImpactVFX(std::string_view p_id, bool p_tryGetDefault) const {
    if (p_id.empty()) return nullptr;
    for (const ImpactVFXData& row : listVfx)
        if (row.id == p_id) return &row;
    // Passing false ends the recursion: without a DEFAULT row the result is null.
    return p_tryGetDefault ? GetImpactVFX(ImpactVFXMaterial::DEFAULT, false) : nullptr;
}

const ImpactVFXData* ImpactVFXHandler::GetImpactVFX(ImpactVFXMaterial p_material, bool p_tryGetDefault) const {
    if (p_material == ImpactVFXMaterial::NONE) return nullptr;
    for (const ImpactVFXData& row : listVfx)
        if (row.material == p_material) return &row;
    return p_tryGetDefault ? GetImpactVFX(ImpactVFXMaterial::DEFAULT, false) : nullptr;
}

const ImpactVFXData* ImpactVFXHandler::GetImpactVFX(std::string_view p_hitterType, ImpactVFXMaterial p_material, bool p_tryGetDefault) const {
    if (p_material == ImpactVFXMaterial::NONE) return nullptr;
    for (const ImpactVFXData& row : listVfx)
        if (row.hitterType == p_hitterType && row.material == p_material) return &row;
    // For a hitter type without a METAL row, this tries the first METAL row of any hitter type,
    // then the first DEFAULT row.
    return p_tryGetDefault ? GetImpactVFX(p_material, true) : nullptr;
}

Ref<SceneObject> ImpactVFXHandler::ShowEffect(const ImpactVFXData* p_row) const {
    if (!p_row || !p_row->vfx) return nullptr;
    // Under a parent the row's own object is shown, so a second impact reuses it; otherwise each
    // call makes a new copy.
    SceneObject& effect = object().parent() ? *p_row->vfx : p_row->vfx->Instantiate(object().position(), p_row->vfx->rotation());
    effect.SetActive(true);
    return &effect;
}

Ref<SceneObject> ImpactVFXHandler::ShowEffect(const ImpactVFXData* p_row, const Vector3& p_position, const Vector3& p_normal) const {
    constexpr float OFF_THE_SURFACE = 0.005f;
    const Ref<SceneObject> effect = ShowEffect(p_row);
    if (!effect) return nullptr;
    // The small gap along the normal keeps a flat effect from coinciding with the surface.
    effect->SetPosition(p_position + p_normal * OFF_THE_SURFACE);
    effect->SetForward(p_normal);
    return effect;
}

}  // namespace game
