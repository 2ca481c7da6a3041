/*
 * Puts a highlight material at the end of each renderer's list and takes it off again; both go
 * through ApplyMaterial, with the renderers and material that Init has filled in.
 */
#include "game/world/objects/actions/WorldActionObjectHighlight.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"

namespace game {

REGISTER(WorldActionObjectHighlight)

void WorldActionObjectHighlight::Init(Ref<WorldObject> p_mainObject) {
    WorldObjectAction::Init(p_mainObject);
    if (renderers.empty()) renderers = object().GetAllInChildren<SurfaceRenderer>();
    if (!matOverHighlight) matOverHighlight = Assets::Find<Material>("Materials/Highlight");
}

void WorldActionObjectHighlight::ApplyMaterial(const Shared<Material>& p_material, bool p_add) {
    if (!p_material) return;
    for (SurfaceRenderer& renderer : LiveList(renderers)) {
        if (renderer.object().name.starts_with("_nohl_")) continue;
        std::vector<Shared<Material>>& materials = renderer.materials;
        if (p_add) {
            if (materials.empty()) materials.emplace_back();  // keeps the standard material below the highlight
            // Each call adds another entry and a removal takes off one, so the calls must come in
            // pairs.
            materials.push_back(p_material);
        } else if (materials.size() > 1 && (!materials.back() || materials.back() == p_material)) {
            // The first entry always stays, and so does a last one that is some other material.
            materials.pop_back();
        }
    }
}

}  // namespace game
