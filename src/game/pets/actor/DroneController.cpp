/*
 * Lets a drone hover above the ground or drive on it, and brings it down and up again around its
 * actions. The worn motion part decides the locomotion type, so the methods that change parts end
 * in SettleLocomotion. GoDown and GoUp switch only the current type, and GoUp returns to the one
 * that the parts call for. GoDown also moves the gravity of the locomotion into extraGravity,
 * where it stays until GoUp gives it back.
 */
#include "game/pets/actor/DroneController.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/pets/actor/ModelSlottedPet.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetAnimatorController.h"

namespace game {

REGISTER(DroneLocomotion)
REGISTER(DroneController)

// ---- Flying and driving

void DroneLocomotion::SetLocomotionType(LocomotionType p_type) {
    KindLocomotion::SetLocomotionType(p_type);
    if (modelController && modelController->animator) modelController->animator->SetFloat("moveSetId", p_type == LocomotionType::Aerial ? 1 : 0);
}

void DroneLocomotion::CheckGround() {
    if (!isAerial()) return KindLocomotion::CheckGround();
    CheckGroundDistance();
    CheckGroundAngle();
    CheckGroundPoint();
    // A distance between the two limits leaves isGrounded as it was, so small height changes there
    // do not switch the state. With limits of 0.3 and 0.5, say, 0.4 changes nothing.
    if (groundDistance <= groundMinDistance) Land();
    else if (groundDistance >= groundMaxDistance) isGrounded = false;
    if (isFoundGround) Hover();
    else rigid->AddForce({0, -0.01f, 0});
    isInAir = !isGrounded;
}

void DroneLocomotion::UpdateAnimatorParameters() {
    if (locomotionType == LocomotionType::Grounded) KindLocomotion::UpdateAnimatorParameters();
}

// ---- Parts

void DroneController::SettleLocomotion() {
    const Ref<ModelDroneController> model = modelController.As<ModelDroneController>();
    if (model && locomotion) locomotion->SetLocomotionType(model->isOnWheels() ? LocomotionType::Grounded : LocomotionType::Aerial);
}

void DroneController::EquipItems() {
    TrainedPetController::EquipItems();
    SettleLocomotion();
}

bool DroneController::AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite, bool p_addToRender) {
    const bool isAdded = TrainedPetController::AddPart(p_item, p_overwrite, p_addToRender);
    // Runs even when nothing was added: ModelSlottedPet takes off the parts in the way before it
    // adds the new one, so the wheels may already be gone.
    if (p_item) SettleLocomotion();
    return isAdded;
}

void DroneController::RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender) {
    TrainedPetController::RemovePart(p_item, p_removeInRender);
    SettleLocomotion();
}

// ---- Landing and taking off

void DroneController::GoDown() {
    if (!isCarryingOut(FETCH) || !locomotion) return;
    // Gives back any gravity still held, so that landing twice does not save the zero. With a
    // gravity of -10, the second call would otherwise store 0 and lose the -10.
    GoUp();
    extraGravity = std::exchange(locomotion->extraGravity, 0.f);  // it sinks slowly
    locomotion->SetCurrentLocomotionType(LocomotionType::Grounded);
}

void DroneController::GoUp() {
    if (!locomotion) return;
    if (extraGravity) locomotion->extraGravity = *std::exchange(extraGravity, std::nullopt);
    locomotion->SetCurrentLocomotionType(locomotion->locomotionType);
}

void DroneController::EnableleMovements() {
    TrainedPetController::EnableleMovements();
    if (!IsDoingIdleAction()) GoUp();
}

void DroneController::EndAction() {
    TrainedPetController::EndAction();
    GoUp();
}

void DroneController::OnToyPickedUp() {
    GoUp();
    TrainedPetController::OnToyPickedUp();
}

void DroneController::OnCommand(const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone) {
    if (isBusy()) return;
    // Undoes a landing before the new action starts. It must come before the SLEEP case below,
    // which grounds the drone again.
    GoUp();
    TrainedPetController::OnCommand(p_action, p_onDone);
    const PetActionVO& action = *p_action->actionVO;
    if (action.triggerType == AnimationTriggerType::playAnimation && modelController && modelController->animator) {
        modelController->animator->Command(p_action->actionVO);
        NotifyEmote();
    }
    if (action.triggerType == AnimationTriggerType::boolean && action.actionName == SLEEP && locomotion)
        locomotion->SetCurrentLocomotionType(LocomotionType::Grounded);
}

void DroneController::OnEat(const Shared<PetFoodData>&, const Callback<void()>& p_onDone) { p_onDone(); }

}  // namespace game
