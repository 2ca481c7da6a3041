/*
 * Passes a swarm number on to the animator, and plays or stops particle systems from one shared
 * list.
 */
#include "game/world/social/ForceShieldAnimator.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ForceShieldAnimator)

void ForceShieldAnimator::PlaySwarmAnimation(int p_variation) {
    if (!anim) anim = object().Get<Animator>();
    anim->SetInt("SwarmAnimation", p_variation);
}

// An index outside the list makes at() throw, and so does a negative one, which becomes a huge
// size_t.
void ForceShieldAnimator::PlayOneSystem(int p_index) { particleSystemsSet.at(static_cast<std::size_t>(p_index))->Play(); }
void ForceShieldAnimator::StopOneSystem(int p_index) { particleSystemsSet.at(static_cast<std::size_t>(p_index))->Stop(); }

void ForceShieldAnimator::StopAllSystem() {
    for (const auto& particles : particleSystemsSet) particles->Stop();
}

}  // namespace game
