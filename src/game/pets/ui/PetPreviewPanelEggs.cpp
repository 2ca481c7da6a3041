// The egg in the pet hub, which incubates, hatches, and becomes a pet with a name.
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/resources/Templates.h"
#include "game/core/LayerHelper.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/EggController.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/TimeLeft.h"

namespace game {

void PetPreviewPanel::SetEgg(const Shared<EggData>& p_egg) {
    // Unhooks the old pet and removes its model. It also clears eggData, so the new egg can be
    // stored only after it.
    SetPet(nullptr);
    eggData = p_egg;
    PetManager::SelectPet(eggData);
    LoadEgg();
    // An egg without its kind is allowed: its name stays empty, and the description holds just the
    // text about care.
    lblKind->text = eggData->Egg ? eggData->Egg->displayName : "";
    const char* care =
        petType == PetType::DRONE ? " It puts itself together, even while you are away." : " It keeps itself warm, even while you are away.";
    lblDescription->text = Text(eggData->Egg ? eggData->Egg->description : "", care);
    ChangeButtonStates();
}

// "Egg_Star" hatches as "Pets/Eggs/Star". The nest shows an egg larger than a pet.
void PetPreviewPanel::LoadEgg() {
    constexpr float PET_SCALE = 0.57f;
    // The former egg goes even if no new one follows, as with an id that does not start with
    // "Egg_".
    DestroyEgg();
    if (!eggData->id.starts_with("Egg_")) return;
    eggController = Templates::Instantiate<EggController>("Pets/Eggs/" + eggData->id.substr(4), *eggHolder);
    if (eggController->petHolderAfterCrack) eggController->petHolderAfterCrack->SetLocalScale(Vector3::ONE * PET_SCALE);
    eggController->object().SetLayer(LayerHelper::LAYER_UI, SceneObject::Below::ALL);
}

void PetPreviewPanel::DestroyEgg() {
    if (eggController) eggController->object().Destroy();
    eggController = nullptr;
}

void PetPreviewPanel::CheckIncubation() {
    ShowPetView();
    ChangeButtonStates();
    if (!eggData) {
        Audio::StopAll(WARM_LOOP);
        return PlayMood();
    }
    SetName("Hatching...");
    ToggleOffSubPanels();
    // OnEggOpened comes back here after a refusal. If the time is still up, the opening is tried
    // again.
    if (eggData->GetRemainingTimeInSeconds() <= 0) return CrackEgg();
    // Each Show passes here, so the check keeps a second loop from starting over the first.
    if (!Audio::IsPlaying(WARM_LOOP)) Audio::Play(WARM_LOOP);
    PetManager::ProcessIncubation(eggData);
}

std::string FormatHatchTime(float p_seconds) { return FormatTimeLeft(p_seconds, {"s", "m", "h"}); }

void PetPreviewPanel::OnProcessingIncubation(const Shared<EggData>& p_egg) {
    // Reports on an egg other than the shown one must not change its timer.
    if (isShow() && p_egg->isIncubating && p_egg == eggData) lblHtachTime->text = FormatHatchTime(p_egg->remainingHatchTime);
}

void PetPreviewPanel::OnFinishIncubation(const Shared<EggData>& p_egg) {
    if (p_egg != eggData) return;
    // While the hub is hidden the egg waits: the next Show finds its time up in CheckIncubation
    // and cracks it then.
    if (isShow()) CrackEgg();
    NarrativeManager::Instance().CheckAndShowPetsHatch();
}

void PetPreviewPanel::CrackEgg() {
    // exchange sets the flag and returns its old value, so a second call during an opening ends
    // here and does not ask PetManager again.
    if (std::exchange(isEggCrackAnimating, true)) return;
    ChangeButtonStates();
    ToggleOffSubPanels();
    timerIcon->SetActive(false);
    Audio::StopAll(WARM_LOOP);
    SetName("...");
    PetManager::ValidateOpenEgg(eggData->player_egg_id, Call<&PetPreviewPanel::OnEggOpened>(this));
}

// After a refusal the hub is enabled again, and retries a few seconds later.
void PetPreviewPanel::OnEggOpened(const Shared<PetData>& p_pet, const Shared<EggData>&, bool p_isSuccess) {
    constexpr float SECONDS_TO_RETRY = 5;
    if (!p_isSuccess) {
        isEggCrackAnimating = false;
        ChangeButtonStates();
        return CallLater(SECONDS_TO_RETRY, Call<&PetPreviewPanel::CheckIncubation>(this));
    }
    Audio::Play(HATCHING_LOOP);
    // Set before SetPet and ShowPetView, which would otherwise treat the pet as hatched and move
    // from the incubation view to the pet.
    p_pet->isIncubating = true;
    SetPet(p_pet);
    ShowPetView();
    if (petModel) eggController->AttachPet(&petModel->object());
    eggController->Crack(Call<&PetPreviewPanel::OnEggCracked>(this));
}

void PetPreviewPanel::OnEggCracked() {
    petData->isIncubating = false;
    DescribeKind();
    Audio::StopAll(HATCHING_LOOP);
    // Compares by the order of the rarities: UNCOMMON itself still gets the normal sound.
    Audio::Play(petData->Pet->rarity > ItemRarity::UNCOMMON ? "petsystem_egghatch_rare" : "petsystem_egghatch_normal");
    NarrativeManager::Instance().CheckAndShowPetsNaming();
    AskForName("Give your new Pet a name", Call<&PetPreviewPanel::EndOpening>(this));
}

void PetPreviewPanel::EndOpening() {
    // Cleared first, because SetPet would otherwise hold back the kind and leave the buttons off.
    isEggCrackAnimating = false;
    DestroyEgg();
    // Sets the same pet again: its model was attached to the egg, and this loads a new one into
    // petContainer.
    SetPet(petData);
    // With no egg left, this changes to the pet view and plays the pet's mood.
    CheckIncubation();
    if (petType == PetType::ANIMAL) NarrativeManager::Instance().CheckAndShowPetsSpawning();
}

}  // namespace game
