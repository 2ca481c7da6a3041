/*
 * Turns a pet's commands, meals, throws, movement and moods into animator parameters, effects,
 * sounds and faces. A new command first ends a looping one, then becomes CurrentAction until it is
 * cleared or replaced; while it is set, a happy face starts no animation of its own. Eating and
 * throwing share one callback, which waits for an event of the clip or for a deadline, whichever
 * comes first. The sound and effect components are looked up in Init, and where one is absent, its
 * part is skipped.
 */
#include "game/pets/actor/PetAnimatorController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "game/character/ModelVFXController.h"
#include "game/pets/actor/PetSFXHandler.h"

namespace game {

REGISTER(AnimationState)
REGISTER(PetAnimatorController)
REGISTER(PetAnimationStateListener)

void PetAnimatorController::Init() {
    AnimatorController::Init();
    SFXHandler = object().Get<PetSFXHandler>();
    modelVFXController = object().Get<ModelVFXController>();
    if (!root) root = &object();
    if (!body) body = object().FindBelow("Frame");
    // Holders that are already set are kept; the others share the same object.
    for (Ref<SceneObject>* holder : {&fetchObjectHolder, &foodHolder})
        if (!*holder) *holder = object().FindBelow("Snout");
}

void PetAnimatorController::OnStart() {
    ShowArrival();
    StartRoutine(PlayRandomVFX());
}

// The effect must leave the pet's hierarchy, or it would be destroyed together with the pet.
void PetAnimatorController::OnDestroy() { ShowDetached("PET_HIDE"); }

Ref<SceneObject> PetAnimatorController::ShowVFX(std::string_view p_id) {
    return modelVFXController ? modelVFXController->ShowVFX(p_id, false) : nullptr;
}

// Shows an effect that stays where it is while the pet moves on.
void PetAnimatorController::ShowDetached(std::string_view p_id) {
    if (const Ref<SceneObject> effect = ShowVFX(p_id)) effect->SetParent(nullptr);
}

// Waits before the first effect, so that none appears together with the arrival, then shows one of
// the two at even odds.
Routine PetAnimatorController::PlayRandomVFX() {
    while (true) {
        co_await Seconds(Random::Float(minVfxTime, maxVfxTime));
        const bool asks = Random::Part() > 0.5f;
        ShowVFX(asks ? "EXP_QUESTION" : "EXP_DOT");
        Audio::Play(asks ? "petsystem_commands_questionmark" : "petsystem_commands_dotdotdot", &object());
    }
}

// ---- States

void PetAnimatorController::Play(NameHash p_state) {
    AnimatorController::Play(p_state);
    SetCurrentState(p_state);
}

void PetAnimatorController::Play(NameHash p_state, int p_layer) {
    AnimatorController::Play(p_state, p_layer);
    SetCurrentState(p_state);
}

// Keeps a pointer into animations, so that list must not be resized while currentState is in use.
// A state that is not listed leaves the previous one in place.
void PetAnimatorController::SetCurrentState(NameHash p_state) {
    const auto found = std::ranges::find_if(animations, [&](const AnimationState& p_entry) { return NameHash(p_entry.name) == p_state; });
    if (found != animations.end()) currentState = &*found;
}

void PetAnimationStateListener::OnStateEnter(Animator& p_animator, const StateInfo& p_state, int) {
    if (const Ref<PetAnimatorController> pet = component(p_animator)) pet->SetCurrentState(p_state.name);
}

// Stops the previous change first, or two routines would pull the parameter in different
// directions. On an inactive object no new one starts, and the value stays as it is.
void PetAnimatorController::SetFloatToward(const std::string& p_parameter, float p_target) {
    moveFloat.Stop();
    if (object().isActive()) moveFloat = StartRoutine(SetFloatTowardRoutine(p_parameter, p_target));
}

// Moves by one unit per second: from 0.2 to 0.7 takes half a second. The name is taken by value
// because the routine outlives the caller's string. The exact comparison ends the loop because
// MoveTowards lands on the target instead of passing it.
Routine PetAnimatorController::SetFloatTowardRoutine(std::string p_parameter, float p_target) {
    for (float value = GetFloat(p_parameter); value != p_target; co_await EndOfFrame()) {
        value = MoveTowards(value, p_target, Clock::delta());
        SetFloat(p_parameter, value);
    }
}

// ---- Commands

void PetAnimatorController::Command(const Shared<PetActionVO>& p_action) {
    static const std::map<std::string_view, std::string_view> EFFECTS{
        {"Fetch", "DUST_CLOUD_TRAIL"}, {"MakeNoise", "NOISE_LINES"}, {"Guard", "EXP_EXCLAM"}};
    if (const auto effect = EFFECTS.find(p_action->actionName); effect != EFFECTS.end()) ShowVFX(effect->second);
    // Must come before CurrentAction is replaced, since the old action holds the name of the
    // parameter to reset. The new action is then set before the face changes, so that a happy face
    // does not set its own trigger on top of the command's.
    CancelLoopCommand(p_action);
    CurrentAction = p_action;
    ChangeExpression(p_action->petEmote);
    switch (p_action->triggerType) {
        case AnimationTriggerType::boolean: SetBool(p_action->paramName, true); break;
        case AnimationTriggerType::trigger:
            currentTriggerAction = p_action;
            SetTrigger(p_action->paramName);
            break;
        case AnimationTriggerType::playAnimation: Play(p_action->animationStateName); break;
        case AnimationTriggerType::behaviour: break;
    }
    if (SFXHandler && !isSilent) SFXHandler->PlayActionSFX(*p_action);
}

// Repeating the same command leaves its parameter on, so the loop runs on without a break.
void PetAnimatorController::CancelLoopCommand(const Shared<PetActionVO>& p_next) {
    if (CurrentAction && CurrentAction->id != p_next->id) CancelLoopCommand();
}

void PetAnimatorController::CancelLoopCommand() {
    if (!CurrentAction || CurrentAction->triggerType != AnimationTriggerType::boolean) return;
    SetBool(CurrentAction->paramName, false);
    CurrentAction = nullptr;
}

void PetAnimatorController::EndBehaviour() {
    if (CurrentAction && CurrentAction->triggerType == AnimationTriggerType::behaviour) CurrentAction = nullptr;
}

void PetAnimatorController::Eat() { SetTrigger("eat"); }

// Waits for an event of the animation clip, and raises it after p_latest seconds at the latest: a clip that is cut short, by a hop for example, never
// reaches its event.
void PetAnimatorController::AwaitEvent(const Callback<void()>& p_then, const Callback<void()>& p_event, float p_latest) {
    // Both deadlines are dropped, whichever was pending. Otherwise a throw at 0 s, followed by a
    // meal at 1 s, would end the meal at 1.5 s instead of at 4 s at the latest. The callback of
    // the earlier wait is replaced without being called.
    CancelCall(Call<&PetAnimatorController::OnEndEat>(this));
    CancelCall(Call<&PetAnimatorController::OnThrowObjectEvent>(this));
    animationCallback = p_then;
    CallLater(p_latest, p_event);
}

void PetAnimatorController::Eat(const Callback<void()>& p_onEaten) {
    // The wait is set up before the trigger, so that the callback is in place when the clip raises
    // its event.
    AwaitEvent(p_onEaten, Call<&PetAnimatorController::OnEndEat>(this), 3);
    Eat();
}

void PetAnimatorController::EatVfx(const PetFoodVO& p_food) {
    ShowVFX(p_food.foodType == PetFoodType::NORMAL ? "PET_ITEM_BOOST_BLUE" : "PET_ITEM_BOOST_ORANGE");
}

void PetAnimatorController::ThrowObject(const Callback<void()>& p_onThrown) {
    AwaitEvent(p_onThrown, Call<&PetAnimatorController::OnThrowObjectEvent>(this), 1.5f);
    SetTrigger("throw");
}

void PetAnimatorController::OnThrowObjectEvent() {
    if (!animationCallback) return;  // the clip has raised it already, and the pet may be doing something else by now
    CurrentAction = nullptr;
    // The callback is cleared before it is called, so that it runs only once and may itself begin
    // another wait without having that one wiped out.
    std::exchange(animationCallback, nullptr)();
}

void PetAnimatorController::OnEndMakeNoise() {
    // If another command has taken over in the meantime, it stays current.
    if (CurrentAction == currentTriggerAction) CurrentAction = nullptr;
    currentTriggerAction = nullptr;
}

void PetAnimatorController::Idle() {
    ForceGrounded();
    SetMovePower(0);
}

// ---- Movement

void PetAnimatorController::SetGrounded(bool p_isGrounded, float p_distance) {
    SetBool("isGrounded", p_isGrounded);
    SetFloat("groundDistance", p_distance);
}

void PetAnimatorController::SetMovement(float p_x, float p_y) {
    SetFloat("inputX", p_x);
    SetFloat("inputY", p_y);
}

void PetAnimatorController::OnTrail(bool p_isGrounded) {
    if (!trail) return;
    trail->object().SetActive(p_isGrounded && !animator->GetBool("isInWater"));
    const bool isWalking = GetFloat("inputPower") > 0;
    // Acts only on a change, so that a trail already playing is not started anew at each call.
    if (isWalking == trail->isPlaying()) return;
    if (isWalking) trail->Play();
    else trail->Stop();
}

// ---- Expressions

void PetAnimatorController::ChangeExpression(PetEmote p_emote, const Ref<SceneObject>& p_parent) {
    // Without a list of faces, or without a record for this one, the pet keeps the face it has.
    if (!petEmoteVO) return;
    for (const auto& record : petEmoteVO->petEmotes)
        if (record->type == p_emote) return ChangeExpression(record, p_parent);
}

void PetAnimatorController::ChangeExpression(float p_value, bool p_isAffection, const Ref<SceneObject>& p_parent) {
    if (!petEmoteVO) return;
    const auto record = p_isAffection ? petEmoteVO->GetEmoteBasedOnAffection(p_value) : petEmoteVO->GetEmoteBasedOnEnergy(p_value);
    if (record) ChangeExpression(record, p_parent);
}

void PetAnimatorController::ChangeExpression(const Shared<PetEmoteVO>& p_record, const Ref<SceneObject>& p_parent) {
    expression = p_record->type;
    if (p_record->emoticonPrefab) ShowSign(*p_record->emoticonPrefab, p_parent);
    if (p_record->vfx) {
        ShowEffect(*p_record->vfx, p_parent);
        if (SFXHandler && !isSilent) SFXHandler->PlayEmoteSFX(*p_record);
    }
    onChangeExpression(p_record->texture);
    // The happy animation is only for a pet that stands still with no command, so that it does not
    // interrupt either. A face for which IsHappy gives no answer counts as not happy.
    const bool isStanding = !CurrentAction && GetFloat("inputPower") <= 0;
    if (isStanding && IsHappy(p_record->type).value_or(false)) SetTrigger("happy");
}

void PetAnimatorController::ShowSign(const SceneObject& p_sign, const Ref<SceneObject>& p_parent) {
    constexpr float ABOVE = 1.5f;
    Ref<SceneObject> place = p_parent;
    if (!place) {
        // Placed in world space first and attached afterwards, so that it starts above the pet and
        // then moves along with it.
        place = &p_sign.Instantiate(object().position() + Vector3::UP * ABOVE, object().rotation());
        place->SetParent(&object());
    }
    if (!isSilent) Audio::Play("petsystem_pet_emojiappear", p_parent ? nullptr : place);  // a parent stands on a panel
}

void PetAnimatorController::ShowEffect(const SceneObject& p_effect, const Ref<SceneObject>& p_parent) {
    // The effect controller goes first; a copy is made only if it is absent or shows nothing. The
    // copy takes the layer of its parent, so that it is drawn wherever the parent is.
    if (modelVFXController && modelVFXController->ShowVFX(p_effect, false)) return;
    SceneObject& parent = p_parent ? *p_parent : object();
    p_effect.Instantiate(parent).SetLayer(parent.layer, SceneObject::Below::ACTIVE);
}

}  // namespace game
