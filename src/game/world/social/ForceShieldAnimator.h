#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game {

// The dome over the town. Insects swarm about it in one of four ways, and the clips of these set off its sparks.
class ForceShieldAnimator : public Component {
    EXPOSE(ForceShieldAnimator, Component, particleSystemsSet, anim, PlayOneSystem, StopOneSystem, StopAllSystem)
public:
    std::vector<Ref<ParticleSystem>> particleSystemsSet;
    Ref<Animator> anim;  // that of its own object, unless it is set

    void PlaySwarmAnimation(int p_variation);  // 1 to 4; 0 ends it
    void PlayOneSystem(int p_index);
    void StopOneSystem(int p_index);
    void StopAllSystem();
};

}  // namespace game
