#include "game/pets/ui/SetPetNamePanel.h"

#include "engine/object/Register.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"

namespace game {

REGISTER(SetPetNamePanel)

void SetPetNamePanel::Show(const std::string& p_petId, const Callback<void(const std::string&)>& p_onNamed, const Callback<void()>& p_onCancel) {
    PetID = p_petId;
    OnCancel = p_onCancel;
    Show(p_onNamed);
}

void SetPetNamePanel::SetTitleText(const std::string& p_text) {
    if (lblTitle) lblTitle->text = p_text;
}

void SetPetNamePanel::RequestName(const std::string& p_name) {
    PetManager::ValidatePetNameChange(PetID, p_name, Call<&SetPetNamePanel::OnNameChange>(this));
}

void SetPetNamePanel::OnNameChange(const std::string&, const std::string& p_nameOrError, bool p_isSuccess) {
    if (!p_isSuccess) return OnAnswer("", p_nameOrError);
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (pet && pet->petData->player_pet_id == PetID) pet->SetName(p_nameOrError);
    ClearInputField();
    OnAnswer(p_nameOrError, "");
}

void SetPetNamePanel::OnUIClickClosePanel() {
    WorldSetPlayerNamePanel::OnUIClickClosePanel();
    OnCancel();
}

}  // namespace game
