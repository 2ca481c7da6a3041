#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

enum class ImpactVFXMaterial { NONE, DEFAULT, FLESH, DIRT, STONE, WOOD, METAL };  // NONE has no effect

// The effect of one type of projectile on one material.
struct ImpactVFXData {
    EXPOSE(ImpactVFXData, void, id, hitterType, material, vfx, sfx)
public:
    std::string id;
    std::string hitterType;
    ImpactVFXMaterial material = ImpactVFXMaterial::DEFAULT;
    Ref<SceneObject> vfx;
    std::string sfx;  // for whoever shows the effect; the table itself is silent
};

// A table of impact effects. If it is a child of a projectile, it shows its own children; otherwise it shows copies of its effects.
class ImpactVFXHandler : public Component {
    EXPOSE(ImpactVFXHandler, Component, listVfx)
public:
    std::vector<ImpactVFXData> listVfx;

    static ImpactVFXMaterial MaterialOf(const Collider& p_surface);  // derived from the layer

    // Return the first matching row, or null. With p_tryGetDefault a row for the material alone also matches, and after that one for DEFAULT.
    const ImpactVFXData* GetImpactVFX(std::string_view p_id, bool p_tryGetDefault) const;
    const ImpactVFXData* GetImpactVFX(ImpactVFXMaterial p_material, bool p_tryGetDefault) const;
    const ImpactVFXData* GetImpactVFX(std::string_view p_hitterType, ImpactVFXMaterial p_material, bool p_tryGetDefault) const;

    // Return the effect that is shown, or null. A zero normal keeps its rotation.
    Ref<SceneObject> ShowEffect(const ImpactVFXData* p_row) const;
    Ref<SceneObject> ShowEffect(const ImpactVFXData* p_row, const Vector3& p_position, const Vector3& p_normal) const;

    // These overloads look the row up first. A position and a normal may follow the key.
    Ref<SceneObject> ShowEffect(std::string_view p_id, const std::same_as<Vector3> auto&... p_place) const {
        return ShowEffect(GetImpactVFX(p_id, true), p_place...);
    }
    Ref<SceneObject> ShowEffect(ImpactVFXMaterial p_material, const std::same_as<Vector3> auto&... p_place) const {
        return ShowEffect(GetImpactVFX(p_material, true), p_place...);
    }
    Ref<SceneObject> ShowEffect(std::string_view p_hitterType, ImpactVFXMaterial p_material, const std::same_as<Vector3> auto&... p_place) const {
        return ShowEffect(GetImpactVFX(p_hitterType, p_material, true), p_place...);
    }
};

}  // namespace game
