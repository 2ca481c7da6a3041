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

// Animates a pet: its movement, commands, meals, expressions with the signs over its head, and from time to time a thought.
class PetAnimatorController : public AnimatorController {
    EXPOSE(PetAnimatorController, AnimatorController, root, body, animations, minVfxTime, maxVfxTime, petEmoteVO, fetchObjectHolder, foodHolder,
           trail, OnEndEat, OnThrowObjectEvent, OnEndMakeNoise)
public:
    Ref<SceneObject> root, body;  // parents of a drone's parts: root (its own object) for the motion part, body (the "Frame" below it) for all others
    std::vector<AnimationState> animations;
    float minVfxTime = 15, maxVfxTime = 60;  // seconds between two thoughts
    Shared<PetEmoteListVO> petEmoteVO;
    Ref<SceneObject> fetchObjectHolder, foodHolder;  // the "Snout" below the pet's object
    Ref<ParticleSystem> trail;                       // the dust of a walking pet; active while it is on the ground

    const AnimationState* currentState = nullptr;  // the last one played or entered
    Shared<PetActionVO> CurrentAction;             // the commanded action, until it ends
    Ref<PetSFXHandler> SFXHandler;
    bool isSilent = false;  // set for a preview that repeats the expressions of the pet in the realm, so that they are heard once
    Ref<ModelVFXController> modelVFXController;
    PetEmote expression = PetEmote::Neutral;
    Callback<void(const std::string&)> onChangeExpression;  // called with the texture of the face

    void Init() override;
    using AnimatorController::Play;
    void Play(NameHash p_state) override;
    void Play(NameHash p_state, int p_layer) override;
    void SetCurrentState(NameHash p_state) override;
    void SetFloatToward(const std::string& p_parameter, float p_target);  // changes the parameter by one unit a second

    // ---- Commands
    void Command(const Shared<PetActionVO>& p_action);
    void CancelLoopCommand(const Shared<PetActionVO>& p_next);  // does nothing when p_next is the current action
    void CancelLoopCommand();
    void EndBehaviour();  // ends an action without a clip of its own, such as fetching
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
    void SetMovePower(float p_power) { SetFloat("inputPower", p_power); }  // 0.5 is walking, 1 is running
    void SetMovement(float p_x, float p_y);
    void OnTrail(bool p_isGrounded);

    // ---- Expressions. The sign appears over the pet's head. With a parent, only the effect and the sounds are attached to that.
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

    Callback<void()> animationCallback;  // called at the event of the clip that is playing
    Shared<PetActionVO> currentTriggerAction;
    Routine moveFloat;
};

// Reports which state of a pet's animator has been entered.
class PetAnimationStateListener : public AnimatorStateListener<PetAnimatorController> {
    EXPOSE(PetAnimationStateListener, AnimatorStateListener)
public:
    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
};

}  // namespace game
