#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/core/WorldUIEventId.h"
#include "game/pets/PetData.h"
#include "game/ui/BasePanel.h"

namespace game {

class EggController;
class ModelPetController;
class PaginatedPanel;
class PetActionPanel;
class PetController;
class SetPetNamePanel;
class WorldPlayerController;

// The pet hub, of which there is one for animals and one for drones. It shows a pet with its mood, or an egg that incubates and hatches, and has a
// tab for everything that can be done with a pet. It also carries out the commands that the player gives a pet in the HUD, even while the hub is
// hidden.
class PetPreviewPanel : public BasePanel {
    EXPOSE(PetPreviewPanel, BasePanel, petType, lblName, lblKind, lblDescription, petContainer, rarityContainer, petLevelContainer, petStatsContainer,
           iconRarity, lblLevel, lblHtachTime, timerIcon, sliderAffection, sliderEnergy, lblSpawn, petSelectionPanel, actionSelectionPanel,
           customizationPanel, trainingPanel, feedingPanel, groomingPanel, petViewer, incubationPanel, overview, eggHolder, petNamingPanel, btnPet,
           btnAction, btnCustomization, btnTraining, btnFeeding, btnGrooming, btnSpawn, btnRespawn, btnRename, OnPetSelection, OnActionSelection,
           OnPetTrainingSelection, OnPetCustomization, OnPetFeeding, OnPetGrooming, OnSpawnPet, OnRespawnPet, OnUIClickRename, OnGoToPetStore,
           TogglePetUI, OnCloseActiveSelectionPanel, OnCloseCustomizationPanel, OnUIClick_PlayGenericSelectSFX, OnUIClick_PlayMainTabSelectSFX)
public:
    static inline PetType currentPetType = PetType::ANIMAL;              // the type of the hub that is opened next
    static constexpr PanelState OTHER_HUB = static_cast<PanelState>(3);  // opens the other hub in place of this one

    static PetPreviewPanel& GeneratePanel();

    PetType petType = PetType::ANIMAL;
    Ref<Label> lblName, lblKind, lblDescription, lblLevel, lblHtachTime, lblSpawn;
    Ref<SceneObject> petContainer, rarityContainer, petLevelContainer, petStatsContainer, timerIcon;
    Ref<Sprite> iconRarity;
    Ref<ProgressBar> sliderAffection, sliderEnergy;
    Ref<EggController> eggController;  // exists while an egg is shown; each kind of egg has a template
    Ref<SceneObject> eggHolder;
    Ref<SceneObject> petSelectionPanel, actionSelectionPanel, customizationPanel, trainingPanel, feedingPanel, groomingPanel;
    Ref<SceneObject> petViewer, incubationPanel;  // only one of the two is shown
    Ref<SceneObject> overview;                    // shown while no tab is open
    Ref<SetPetNamePanel> petNamingPanel;
    Ref<SceneObject> btnPet, btnAction, btnCustomization, btnTraining, btnFeeding, btnGrooming;  // the tab buttons, which have toggles
    Ref<SceneObject> btnSpawn, btnRespawn, btnRename;

    Ref<ModelPetController> petModel;  // the preview
    Shared<PetData> petData;           // the shown pet; null for an egg, or for nothing
    Shared<EggData> eggData;
    Ref<PetController> spawnedPet;  // the pet in the realm

    void Init() override;
    void AddEvents() override;
    void RemoveEvents() override;
    void Show() override;
    void Reload() override;
    void Hide() override;  // does nothing from the opening of an egg until the pet has a name
    void CallDestroy() override;
    void OnQuit() override { SendClothes(); }
    void OnUIClickClose() override;

    // ---- The pet or egg on show
    void SetPet(const Shared<PetData>& p_pet);
    void SetEgg(const Shared<EggData>& p_egg);
    void LoadPetModel(const Shared<PetData>& p_pet);  // null hides the preview
    void SetLevel(int p_level) { lblLevel->text = ToText(p_level); }
    void SetAffection(float p_part);
    void SetEnergy(float p_part);  // an exhausted pet goes home and sleeps
    void DescribeKind();
    void SetName(const std::string& p_name);
    void ChangeExpression(PetEmote p_emote);
    void ChangeExpression() {
        if (petData) ChangeExpression(petData->petEmote);
    }
    void CheckIncubation();
    void CheckIfNewDrone();  // asks for the name of a pet that has none
    void OnProcessingIncubation(const Shared<EggData>& p_egg);
    void OnFinishIncubation(const Shared<EggData>& p_egg);
    void CrackEgg();
    void OnUIClickRename();

    static void EnableButton(const Ref<SceneObject>& p_button, bool p_on);
    void ToggleButtons(bool p_on);  // the buttons that need a pet

    // ---- The pet in the realm
    void OnSpawnPet();  // also puts the pet away when it is out
    void ForceSpawnPet();
    void Spawn();  // in place of any other pet
    void OnDespawnPet();
    void OnRespawnPet();  // places the pet next to its owner

    // ---- Tabs, and what is chosen there
    void OnPetSelection(bool p_on);
    void OnActionSelection(bool p_on);
    void OnPetTrainingSelection(bool p_on);
    void OnPetCustomization(bool p_on);
    void OnPetFeeding(bool p_on);
    void OnPetGrooming(bool p_on);
    void SelectPetAction(const Shared<PetActionData>& p_action);
    void ToggleOtherActions(PetActionPanel& p_list, bool p_forceEnable) const;
    void SelectPetFood(const Shared<PetFoodData>& p_food);
    void SelectPetCustomization(const Shared<PetItemData>& p_item);                        // puts the item on, or takes it off
    void SelectFurniture(const Shared<PetItemData>& /*p_item*/) { ToggleOffSubPanels(); }  // the player puts it down in the realm
    void ToggleOffSubPanels();
    void OnCloseActiveSelectionPanel() { ToggleOffSubPanels(); }
    void OnCloseCustomizationPanel() { ToggleOffSubPanels(); }

    void OnGoToPetStore();
    void TogglePetUI();  // switches between the hub for animals and that for drones
    void OnUIClick_PlayGenericSelectSFX();
    void OnUIClick_PlayMainTabSelectSFX();

private:
    static constexpr const char *WARM_LOOP = "petsystem_incubateegg_warmloop", *HATCHING_LOOP = "petsystem_egghatch_hatchingloop";

    void SelectFirst();
    void DestroyPetModel();
    void PlayMood();
    void LoadEgg();
    void DestroyEgg();
    void ShowPetView();
    void ChangeButtonStates();
    void AskForName(const std::string& p_title, const Callback<void()>& p_onDone);
    void OnEggOpened(const Shared<PetData>& p_pet, const Shared<EggData>& p_egg, bool p_isSuccess);
    void OnEggCracked();
    void EndOpening();

    bool isSpawned() const;  // the shown pet is in the realm
    bool isBusy() const;     // the pet in the realm eats, or carries out a command that must not be interrupted
    void TellOfExhaustion() const;
    void TellThatIt(const std::string& p_state) const;  // "is fully charged."
    Ref<SceneObject> FindOwner() const;
    void Accompany(const Ref<PetController>& p_pet);

    void EventInventoryItemUpdate();
    bool OpenTab(bool p_on, const Ref<SceneObject>& p_panel, const Ref<SceneObject>& p_button);
    void CloseTab(const Ref<SceneObject>& p_panel);
    void FillSelection();
    void SelectEntry(const Shared<Record>& p_entry);
    void OnDoneAction();
    void FillCustomizationTab(PaginatedPanel& p_tab);
    void SelectItem(const Shared<Record>& p_item);
    void SendClothes() const;
    void MakeSureOfPet();
    void FillFoodTab(PaginatedPanel& p_tab);

    Ref<SceneObject> activeSelectionPanel, btnSelected;
    bool isEggCrackAnimating = false;  // from the first crack until the pet has a name
    double awakeUntil = 0;             // game time until which an exhausted pet stays out, for its last trick or a meal
};

// "42 s", "02:05 m", "01:01 h" or "2 d".
std::string FormatHatchTime(float p_seconds);

}  // namespace game
