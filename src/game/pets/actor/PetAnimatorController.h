#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/AnimatorController.h"
#include "game/pets/PetItems.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class ModelVFXController;
class PetSFXHandler;

// A state of a pet's animator that can be played by its name.
struct AnimationState {
    EXPOSE(AnimationState, void, name, petEmote)
public:
    std::string name;
    PetEmote petEmote = PetEmote::Neutral;
};

// Shows what a pet does and feels: movement, commands, meals, faces with the signs over its head, and now and then a thought.
class PetAnimatorController : public AnimatorController {
    EXPOSE(PetAnimatorController, AnimatorController, root, body, animations, minVfxTime, maxVfxTime, petEmoteVO, fetchObjectHolder, foodHolder,
           trail, OnEndEat, OnThrowObjectEvent, OnEndMakeNoise)
public:
    Ref<SceneObject> root, body;  // on which a drone's parts hang: those that move it, and all others; its own object, and the "Frame" below it
    std::vector<AnimationState> animations;
    float minVfxTime = 15, maxVfxTime = 60;  // seconds between two thoughts
    Shared<PetEmoteListVO> petEmoteVO;
    Ref<SceneObject> fetchObjectHolder, foodHolder;  // the "Snout" below its object
    Ref<SceneObject> trail;                          // seen while it is on the ground

    const AnimationState* currentState = nullptr;  // the last one played or entered
    Shared<PetActionVO> CurrentAction;             // commanded, and not over yet
    Ref<PetSFXHandler> SFXHandler;
    bool isSilent = false;  // a preview repeats in silence what the pet in the realm feels
    Ref<ModelVFXController> modelVFXController;
    PetEmote expression = PetEmote::Neutral;
    Callback<void(const std::string&)> onChangeExpression;  // the texture of the face

    void Init() override;
    using AnimatorController::Play;
    void Play(NameHash p_state) override;
    void Play(NameHash p_state, int p_layer) override;
    void SetCurrentState(NameHash p_state) override;
    void SetFloatToward(const std::string& p_parameter, float p_target);  // one unit a second

    // ---- Commands
    void Command(const Shared<PetActionVO>& p_action);
    void CancelLoopCommand(const Shared<PetActionVO>& p_next);  // unless that is the same
    void CancelLoopCommand();
    void EndBehaviour();  // one that is no clip, such as fetching
    void Eat();
    void Eat(const Callback<void()>& p_onEaten);
    void EatVfx(const PetFoodVO& p_food);
    void ThrowObject(const Callback<void()>& p_onThrown);
    void ShowArrival() { ShowDetached("PET_SPAWN"); }
    void Idle();
    void Sleep() { SetBool("isSleeping", true); }
    void WakeUp() { SetBool("isSleeping", false); }
    void ToggleSick(bool p_isSick) { SetBool("isSick", p_isSick); }
    void Jump() { SetTrigger("jump"); }
    void Die() { SetTrigger("die"); }
    void Revive() {}
    void Fly() { SetBool("isFlying", true); }

    // ---- Movement
    void SetGrounded(bool p_isGrounded, float p_distance);
    void ForceGrounded() { SetGrounded(true, 0); }
    void SetVerticalVelocity(float p_velocity) { SetFloat("verticalVelocity", p_velocity); }
    void SetMovePower(float p_power) { SetFloat("inputPower", p_power); }  // 0.5 walks, 1 runs
    void SetMovement(float p_x, float p_y);
    void OnTrail(bool p_isGrounded);

    // ---- Expressions. The sign stands over its head, unless a parent is given, on which only the effect and the sounds are.
    void ChangeExpression(PetEmote p_emote, const Ref<SceneObject>& p_parent = nullptr);
    void ChangeExpression(float p_value, bool p_isAffection, const Ref<SceneObject>& p_parent = nullptr);
    void ChangeExpression(const Shared<PetEmoteVO>& p_record, const Ref<SceneObject>& p_parent = nullptr);

    // ---- Events of the clips
    void OnEndEat() { std::exchange(animationCallback, nullptr)(); }
    void OnThrowObjectEvent();
    void OnEndMakeNoise();

    void OnStart() override;
    void OnDestroy() override;

private:
    void AwaitEvent(const Callback<void()>& p_then, const Callback<void()>& p_event, float p_latest);
    Ref<SceneObject> ShowVFX(std::string_view p_id);
    void ShowDetached(std::string_view p_id);
    Routine PlayRandomVFX();
    Routine SetFloatTowardRoutine(std::string p_parameter, float p_target);
    void ShowSign(const SceneObject& p_sign, const Ref<SceneObject>& p_parent);
    void ShowEffect(const SceneObject& p_effect, const Ref<SceneObject>& p_parent);

    Callback<void()> animationCallback;  // at the event of the clip that is playing
    Shared<PetActionVO> currentTriggerAction;
    Routine moveFloat;
};

// On the states of a pet's animator: reports which one has been entered.
class PetAnimationStateListener : public AnimatorStateListener<PetAnimatorController> {
    EXPOSE(PetAnimationStateListener, AnimatorStateListener)
public:
    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
};

}  // namespace game
