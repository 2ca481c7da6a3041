/*
 * Plays sounds from the states of an animator. Footsteps are derived from how far the state has
 * played, compared with the count of steps already heard, which OnStateEnter resets.
 */
#include "game/progression/ambience/FootstepBehaviour.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(FootstepBehaviour)
REGISTER(SoundBehaviour)

void FootstepBehaviour::OnStateEnter(Animator& p_animator, const StateInfo&, int) {
    locomotion = p_animator.object().GetInParents<CharacterLocomotion>();
    count = 0;
}

void FootstepBehaviour::OnStateUpdate(Animator& p_animator, const StateInfo& p_state, int) {
    // Two steps per cycle: 0 gives 1, 0.5 gives 2, and 1.0, the start of the second cycle, gives
    // 3.
    const int due = isLanding ? 1 : static_cast<int>(2 * p_state.played) + 1;
    if (!locomotion || !locomotion->isGrounded || locomotion->isInWater || due <= count) return;
    // Steps missed in the air or in a long frame are skipped, so only one sounds.
    count = due;
    const float power = std::clamp(p_animator.GetFloat("inputPower"), 0.4f, 1.f);  // walking is quieter than running
    Audio::Play(locomotion->isGroundTerrain ? "footstep_ground" : "footstep_floor", {.position = p_animator.object().position(), .volume = power});
}

void SoundBehaviour::OnStateEnter(Animator& p_animator, const StateInfo&, int) { playing = Audio::Play(sound, &p_animator.object()); }

void SoundBehaviour::OnStateExit(Animator&, const StateInfo&, int) {
    constexpr float FADE_SECONDS = 0.3f;
    if (endsWithState && playing) playing->Stop(FADE_SECONDS);
}

}  // namespace game
