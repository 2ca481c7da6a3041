#pragma once

#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "game/Engine.h"

namespace game {

class CharacterLocomotion;
class WorldCharacterController;

// The sounds of a character's swimming state: strokes, treading water, diving and surfacing. It holds the sounds that it has started, so
// that swimmers do not stop each other's.
class SwimBehaviour final : public StateBehaviour {
    EXPOSE(SwimBehaviour, StateBehaviour, threshold, surface)
public:
    // Heights relative to the water's surface, negative below it.
    float threshold = -0.5f;  // entering the state below this is a dive
    float surface = 0.1f;     // rising past this is surfacing

    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
    void OnStateUpdate(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
    void OnStateExit(Animator& p_animator, const StateInfo& p_state, int p_layer) override;

private:
    void PlayTurnSounds(SceneObject& p_swimmer);
    void UpdateDepth(SceneObject& p_swimmer);
    void PlayStrokes(SceneObject& p_swimmer);
    void PlayTreading(SceneObject& p_swimmer);

    Ref<CharacterLocomotion> characterLocomotion;
    Ref<WorldCharacterController> worldCharacterController;
    bool isUnderwater = false;
    float waterDeep = 0;  // the last reading
    Ref<Sound> surfaceStrokes, underwaterStrokes, treading, breach, turn;
};

// Plays the sound of a head-first jump.
class SwimDiveBehaviour final : public StateBehaviour {
    EXPOSE(SwimDiveBehaviour, StateBehaviour)
public:
    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
};

}  // namespace game
