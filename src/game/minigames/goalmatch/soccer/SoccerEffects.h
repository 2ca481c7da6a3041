#pragma once

#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::goalmatch {

// The visual effects of skills, goals and walls. They end by themselves.
class SoccerEffects : public Component {
    EXPOSE(SoccerEffects, Component, stunDiscHit, teleportEnd, superKick, swapUser, swapTarget, forceFieldWall, redGoalEffect, blueGoalEffect)
public:
    Ref<SceneObject> stunDiscHit, teleportEnd, superKick, swapUser, swapTarget, forceFieldWall;
    Ref<ParticleSystem> redGoalEffect, blueGoalEffect;  // played in the goal of that team

    static SceneObject& InstantiateEffect(const Ref<SceneObject>& p_template, SceneObject& p_target);  // on the target, which the effect follows

    void StunDiscHitEffect(SceneObject& p_target, float p_seconds) const { InstantiateEffect(stunDiscHit, p_target).Destroy(p_seconds); }
    void TeleportEffect(SceneObject& p_target) const { InstantiateEffect(teleportEnd, p_target); }
    void SuperKickEffect(SceneObject& p_target) const { InstantiateEffect(superKick, p_target); }
    void SwapEffect(SceneObject& p_user, SceneObject& p_target) const;
    void WallCollideEffect(const SceneObject& p_target, float p_degrees) const;
    void PlayRedGoalEffect() { redGoalEffect->Play(); }
    void PlayBlueGoalEffect() { blueGoalEffect->Play(); }
};

}  // namespace game::goalmatch
