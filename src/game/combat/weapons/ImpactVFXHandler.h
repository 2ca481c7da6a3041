#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

enum class ImpactVFXMaterial { NONE, DEFAULT, FLESH, DIRT, STONE, WOOD, METAL };  // NONE has no effect

// What is seen and heard when a kind of projectile hits a material.
struct ImpactVFXData {
    EXPOSE(ImpactVFXData, void, id, hitterType, material, vfx, sfx)
public:
    std::string id;
    std::string hitterType;
    ImpactVFXMaterial material = ImpactVFXMaterial::DEFAULT;
    Ref<SceneObject> vfx;
    std::string sfx;
};

// A table of impact effects. One below a projectile shows its own children in place; one that stands alone copies its effects.
class ImpactVFXHandler : public Component {
    EXPOSE(ImpactVFXHandler, Component, listVfx)
public:
    std::vector<ImpactVFXData> listVfx;

    static ImpactVFXMaterial MaterialOf(const Collider& p_surface);  // by its layer

    // The first row that fits, or null. With the flag, the material alone will do, and after that DEFAULT.
    const ImpactVFXData* GetImpactVFX(std::string_view p_id, bool p_tryGetDefault) const;
    const ImpactVFXData* GetImpactVFX(ImpactVFXMaterial p_material, bool p_tryGetDefault) const;
    const ImpactVFXData* GetImpactVFX(std::string_view p_hitterType, ImpactVFXMaterial p_material, bool p_tryGetDefault) const;

    // The effect that is shown, if any. A zero normal leaves its rotation alone.
    Ref<SceneObject> ShowEffect(const ImpactVFXData* p_row) const;
    Ref<SceneObject> ShowEffect(const ImpactVFXData* p_row, const Vector3& p_position, const Vector3& p_normal) const;

    // The same with a lookup first; each may be followed by a position and a normal.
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
