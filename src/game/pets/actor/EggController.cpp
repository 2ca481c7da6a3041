/*
 * Shows a pet inside an egg and moves it out when the egg cracks. AttachPet comes first and puts
 * the pet into the egg; Crack then starts the animation and keeps the callback. OnCrack ends the
 * effects, moves the pet to its second holder and reports back.
 */
#include "game/pets/actor/EggController.h"

#include "engine/object/Register.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAnimatorController.h"

namespace game {

REGISTER(EggController)

static void StartEffect(const Ref<ParticleSystem>& p_effect) {
    if (!p_effect) return;
    p_effect->object().SetActive(true);
    p_effect->Play();
}

static void EndEffect(const Ref<ParticleSystem>& p_effect) {
    if (p_effect) p_effect->object().SetActive(false);
}

void EggController::OnCreate() {
    if (!animator) animator = object().Get<Animator>();
}

void EggController::PutPet(const Ref<SceneObject>& p_holder) {
    petTransform->SetParent(p_holder, false);
    petTransform->SetLocalPlace({}, {}, Vector3::ONE);
    petTransform->SetActive(true);
}

void EggController::AttachPet(const Ref<SceneObject>& p_pet) {
    petTransform = p_pet;
    PutPet(petHolder);
    animator->Play("Idle");
}

void EggController::Crack(const Callback<void()>& p_onCrack) {
    // A second call before OnCrack replaces the callback, and the first one is then not called.
    onCrack = p_onCrack;
    animator->SetTrigger("Crack");
    StartEffect(hatchingVFX);
}

void EggController::PlayVFX() { StartEffect(hatchedVFX); }

void EggController::OnCrack() {
    EndEffect(hatchingVFX);
    EndEffect(hatchedVFX);
    if (petTransform) {
        PutPet(petHolderAfterCrack);
        const Ref<ModelPetController> pet = petTransform->Get<ModelPetController>();
        if (pet && pet->animator) pet->animator->Idle();
    }
    // The member is emptied before the call, so the callback runs once and may itself start
    // another Crack.
    std::exchange(onCrack, nullptr)();
}

void EggController::OnChangeTexture(const std::string& p_texture) { wholeEgg->OwnMaterial().texture = Texture::Find(p_texture); }

}  // namespace game
