/*
 * Has a typed pet name validated by PetManager and hands the result to the base panel. Show must
 * come first, as it stores the id that RequestName sends and later compares with the answer's.
 */
#include "game/pets/ui/SetPetNamePanel.h"

#include "engine/object/Register.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"

namespace game {

REGISTER(SetPetNamePanel)

void SetPetNamePanel::Show(const std::string& p_petId, const Callback<void(const std::string&)>& p_onNamed) {
    PetID = p_petId;
    Show(p_onNamed);
}

void SetPetNamePanel::SetTitleText(const std::string& p_text) {
    if (lblTitle) lblTitle->text = p_text;
}

void SetPetNamePanel::RequestName(const std::string& p_name) {
    const auto onAnswer = [this, petId = PetID](const std::string&, const std::string& p_nameOrError, bool p_isSuccess) {
        if (petId == PetID) OnNameChange(p_nameOrError, p_isSuccess);  // otherwise the player is naming another one by now
    };
    PetManager::ValidatePetNameChange(PetID, p_name, {this, onAnswer});
}

void SetPetNamePanel::OnNameChange(const std::string& p_nameOrError, bool p_isSuccess) {
    if (!p_isSuccess) return OnAnswer("", p_nameOrError);
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    // The pet in the world is renamed at once, but only if it is the one that was named.
    if (pet && pet->petData->player_pet_id == PetID) pet->SetName(p_nameOrError);
    OnAnswer(p_nameOrError, "");
    // An open panel keeps its input.
    if (!isShow()) ClearInputField();
}

}  // namespace game
