/*
 * Builds a pet around a model, either loaded from a record or handed over ready-made, and passes
 * visibility, physics, expressions and movement on to the parts that carry them out. Both
 * LoadModel overloads run Init, set modelController, apply the visibility kept in isModelShowing,
 * connect the locomotion and then announce the model. Locomotion, AI and name display may be
 * absent, so calls to them are guarded. The record holds the current expression. When the
 * locomotion reports that the owner walks away, that expression is reset and a looping action
 * ends.
 */
#include "game/pets/actor/PetController.h"

#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/core/LayerHelper.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetProps.h"
#include "game/pets/actor/ThrownObject.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(PetController)

bool PetController::isModelLoaded() const { return modelController && modelController->isModelLoaded; }

// Needs isDoingAction as well as a looping CurrentAction. A pet that has lain down in a bed has
// ended its command, so this is false for it although it sleeps on.
bool PetController::IsDoingIdleAction() const {
    const Ref<PetAnimatorController> animator = modelController ? modelController->animator : nullptr;
    return isDoingAction && animator && animator->CurrentAction && animator->CurrentAction->triggerType == AnimationTriggerType::boolean;
}

void PetController::Init() {
    // OnCreate and both LoadModel overloads call this; whichever comes first does the work, and
    // later calls return here.
    if (std::exchange(isInit, true)) return;
    for (const int other : {LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER})
        Physics::IgnoreLayers(LayerHelper::LAYER_PET, other);  // they block nobody
    // References that are already assigned are kept, and only missing ones are searched for.
    if (!locomotion) locomotion = object().Get<PetLocomotion>();
    if (locomotion) {
        locomotion->petController = this;
        locomotion->Init();
    }
    if (!petAI) petAI = object().Get<PetAIBehaviour>();
    if (!uIHandler) uIHandler = object().GetInChildren<PetUIHandler>();
}

// ---- The model

void PetController::LoadModel(const Shared<PetData>& p_record) {
    // Must precede SetName and LocomotionSetup, which use the uIHandler and locomotion found
    // there.
    Init();
    petData = p_record;
    SetName(p_record->name);
    isDoingAction = false;  // the new model stands
    // The toy hangs at the snout since the last fetch, and would go with the old model.
    if (fetchObject && fetchObject->object().IsBelow(object())) fetchObject->object().SetParent(&object());
    if (modelController) modelController->ClearModel();
    modelController = ModelPetController::LoadPet(object(), p_record);
    // Without a model the pet keeps its new record and name, but nothing is announced and
    // isHasModel() is false.
    if (!modelController) return;
    modelController->ToggleModelPartsBasedOnLevel(PetManager::ExpToLevel(p_record->xp));
    modelController->SwitchLayer(object().layer);
    // The new model takes over the visibility chosen earlier, even if that was set while there was
    // no model.
    if (isModelShowing) ShowModel();
    else HideModel();
    LocomotionSetup(modelController);
    OnModelLoaded();
}

// Leaves the record, the name, isDoingAction and the toy as they are. A null model changes
// nothing, not even the present one.
void PetController::LoadModel(const Ref<ModelPetController>& p_model) {
    if (!p_model) return;
    Init();
    modelController = p_model;
    modelController->SwitchLayer(object().layer);
    if (isModelShowing) ShowModel();
    else HideModel();
    if (locomotion) locomotion->SetModelController(p_model);
    OnModelLoaded();
}

void PetController::EquipItems() {
    if (!petData) return;
    for (const auto& item : petData->items) AddPart(item);
}

// A null item gives false before the model is touched; any other item needs modelController to be
// set.
bool PetController::AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite, bool p_addToRender) {
    return p_item && modelController->AddPart(p_item, p_overwrite, p_addToRender);
}

void PetController::RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender) { modelController->RemovePart(p_item, p_removeInRender); }

void PetController::ShowName(bool p_show) {
    if (uIHandler) uIHandler->ShowName(p_show);
}

void PetController::SetName(const std::string& p_name) {
    if (uIHandler) uIHandler->SetName(WithoutMarks(p_name));
    ShowName(false);
}

void PetController::ShowModel() {
    isModelShowing = true;
    if (modelController) modelController->ShowHolder();
    if (locomotion) locomotion->EnableGravityAndCollision();
}

void PetController::HideModel() {
    isModelShowing = false;
    if (modelController) modelController->HideHolder();
    if (locomotion) {
        locomotion->DisableGravityAndCollision();
        locomotion->StopMovement(false);
    }
    // ShowModel does not bring the name back; that takes another ShowName(true).
    ShowName(false);
}

void PetController::ShowArrival() const {
    if (modelController && modelController->animator) modelController->animator->ShowArrival();
}

void PetController::EnablePhysics(bool p_enable) {
    if (!locomotion) return;
    if (p_enable) EnablePhysicsOnly();
    else DisablePhysicsOnly();
    // The two methods ending in Only leave the locomotion component itself switched as it was.
    locomotion->enabled = p_enable;
}

void PetController::DisablePhysicsOnly() {
    if (!locomotion) return;
    locomotion->DisableGravityAndCollision();
    locomotion->rigid->isKinematic = true;
}

void PetController::EnablePhysicsOnly() {
    if (!locomotion) return;
    locomotion->EnableGravityAndCollision();
    locomotion->rigid->isKinematic = false;
}

void PetController::CallDestroy() {
    if (petAI) petAI->enabled = false;
    if (locomotion) locomotion->CallDestroy();
    if (modelController) modelController->CallDestroy(false);
    modelController = nullptr;
    EventModelLoaded = nullptr;
    if (syncTransform) syncTransform->CallDestroy();
    syncTransform = nullptr;
    // isMe() reads petData, so this line and the next must run before petData is cleared.
    if (const Ref<WorldHandlerPet> realm = handler(); realm && isMe()) realm->RemovePlayerPet(petData);
    if (isMe() && petData->petEmote == PetEmote::Asleep) petData->petEmote = PetEmote::Neutral;  // it does not go on sleeping at home
    petData = nullptr;
    // A thrown toy has no parent, so destroying the pet's own object would leave it behind.
    if (fetchObject) fetchObject->object().Destroy();
    object().Destroy();
}

// ---- Expressions

void PetController::OnChangeExpression(const Shared<UserData>& p_user, PetEmote p_emote) {
    // Sends only if the local user gave the expression, but shows it on this client in either
    // case.
    if (const Ref<WorldHandlerPet> realm = handler(); realm && petData && p_user && p_user->isMe) realm->SendPetExpression(*petData, p_emote);
    OnChangeExpression(p_emote);
}

void PetController::OnChangeExpression(PetEmote p_emote) {
    if (!petData) return;
    // Stored first, because the overload without arguments shows whatever the record holds.
    petData->petEmote = p_emote;
    OnChangeExpression();
    OnChangeEmote(p_emote);
}

void PetController::OnChangeExpression() {
    if (petData && modelController && modelController->animator) modelController->animator->ChangeExpression(petData->petEmote);
}

// Hands the affection or energy value to the animator, which picks the expression. The emote in
// the record stays as it was, and OnChangeEmote is not called.
void PetController::OnChangeExpression(bool p_isAffection) {
    if (petData && modelController && modelController->animator)
        modelController->animator->ChangeExpression(p_isAffection ? petData->Affection : petData->Energy, p_isAffection);
}

// For callers that have already written petEmote themselves; it informs the listener without
// touching the animator.
void PetController::NotifyEmote() { OnChangeEmote(petData->petEmote); }

// ---- Movement

void PetController::SetOwnerTransform(const Ref<SceneObject>& p_owner) {
    constexpr float STOP_DISTANCE = 2;
    ownerTransform = p_owner;
    if (locomotion) {
        locomotion->SetPrimaryTargetPostion(p_owner, STOP_DISTANCE, true);
        locomotion->stopMoveDistance = STOP_DISTANCE;
    }
    if (petAI) petAI->SetTarget(p_owner, STOP_DISTANCE, true);
    // An ownerPlayer that is already set is kept here, even if p_owner is another object.
    // OnCommand replaces it with the player who gives the command.
    if (!ownerPlayer && p_owner) ownerPlayer = p_owner->Get<WorldPlayerController>();
}

// OWNER sets the primary target and OTHER the passing one, such as a toy in flight. The AI is
// given the target in both cases.
void PetController::SetLocomotionTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool, StopTrigger p_trigger) {
    if (locomotion && p_trigger == StopTrigger::OWNER) locomotion->SetPrimaryTarget(p_target, p_stopDistance, true);
    if (locomotion && p_trigger == StopTrigger::OTHER) locomotion->SetTarget(p_target, p_stopDistance);
    if (petAI) petAI->SetTarget(p_target, p_stopDistance, false);
}

void PetController::SetDestination(const Vector3& p_point, float p_stopDistance) {
    if (petAI) petAI->SetDestination(p_point, p_stopDistance);
    if (locomotion) locomotion->SetTarget(p_point, p_stopDistance);
}

// With the toy 6 metres away and p_part 0.5 the result is 3. Before the first throw there is no
// toy to measure to, and the result is 0.
float PetController::GetStoppingDistance(float p_part) const {
    return fetchTargetTransform ? Distance(object().position(), fetchTargetTransform->position()) * p_part : 0;
}

void PetController::LocomotionSetup(const Ref<ModelPetController>& p_model) {
    if (!locomotion) return;
    locomotion->SetModelController(p_model);
    locomotion->OnStartMoving = Call<&PetController::EventOwnerStartsMoving>(this);
}

// Acts only for the local player's pet; the others learn of the end through RemoteEndCommand.
void PetController::EventOwnerStartsMoving() {
    if (!isMe() || !modelController || !modelController->animator) return;
    modelController->animator->ChangeExpression(PetEmote::Neutral);
    petData->petEmote = PetEmote::Neutral;
    NotifyEmote();
    OnStartMoving();
    if (!modelController->animator->CurrentAction) {
        if (petAI && petAI->state == PetAIState::wandering) FollowOwner(2);  // or it would stay where it has wandered to
        return ChangeAIState(PetAIState::following);
    }
    // A fetch or a come goes on while the owner walks; only a looping action ends here.
    if (modelController->animator->CurrentAction->triggerType != AnimationTriggerType::boolean) return;
    isDoingAction = false;
    modelController->animator->CancelLoopCommand();
    ChangeActionAIState(PetAIActionState::NotDoingAction);
    OnDisableMovements();
    RemoteEndCommand();
    FollowOwner(2);  // the target may be a bed that has been moved
}

void PetController::OnDisableMovements() {
    if (!locomotion) return;
    locomotion->DisableMovement();
    // A pending call is dropped so that each stop lasts its full second: with stops at 0 and 0.6
    // seconds, movement returns at 1.6 and not at 1.
    CancelCall(Call<&PetController::EnableleMovements>(this));
    CallLater(1, Call<&PetController::EnableleMovements>(this));
}

void PetController::EnableleMovements() {
    if (locomotion) locomotion->EnableMovement();
}

void PetController::EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target) {
    // A hidden pet, or one without a model, ignores the request to stop as well as a new point.
    if (!isShowing() || !locomotion) return;
    if (p_hasTarget) locomotion->AutoFollow(p_target, 0.01f, true);
    else locomotion->StopFollowTarget();
}

void PetController::ChangeAIState(PetAIState p_state) {
    if (petAI) petAI->ChangeAIState(p_state);
}
void PetController::ChangeActionAIState(PetAIActionState p_state) {
    if (petAI) petAI->ChangeActionAIState(p_state);
}

}  // namespace game
