/*
 * Creates effects from templates, either as children of their target, so that they move with it,
 * or, for walls, at a fixed place in the scene.
 */
#include "game/minigames/goalmatch/soccer/SoccerEffects.h"

#include "engine/object/Register.h"

namespace game::goalmatch {

REGISTER(SoccerEffects)

SceneObject& SoccerEffects::InstantiateEffect(const Ref<SceneObject>& p_template, SceneObject& p_target) {
    SceneObject& effect = p_template->Instantiate(p_target);
    effect.SetLocalPlace({}, {}, Vector3::ONE);
    return effect;
}

void SoccerEffects::SwapEffect(SceneObject& p_user, SceneObject& p_target) const {
    InstantiateEffect(swapUser, p_user);
    InstantiateEffect(swapTarget, p_target);
}

void SoccerEffects::WallCollideEffect(const SceneObject& p_target, float p_degrees) const {
    constexpr float HEIGHT = 0.637f;  // of the middle of the effect
    // Only x and z are used, so the effect stands at the same height however high the target is.
    const Vector3 place = p_target.position();
    forceFieldWall->Instantiate({place.x, HEIGHT, place.z}, Quaternion::FromEuler({0, p_degrees, 0}));
}

}  // namespace game::goalmatch
