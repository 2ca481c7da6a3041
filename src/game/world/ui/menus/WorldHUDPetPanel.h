#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/pets/PetData.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

class PetActionPage;
class PetFeedingPage;
enum class PanelState;

// The pet menu of the HUD: food, tricks and training at hand, without opening the pet hub, which carries them out.
class WorldHUDPetPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDPetPanel, WorldBaseMenuPanel, petFeedingToggle, petActionToggle, petTrainingToggle, menuToggleBtns, petIcon, petFoodIcon,
           petHomeIcon, lblFood, lblHome, petTrainingPage, petActionPage, petFeedingPage, noFood, lblReadyEggs, OnPetTraining, OnPetAction, OnPetFood,
           OnUIClickBtnPet)
public:
    Ref<Toggle> petFeedingToggle, petActionToggle, petTrainingToggle;
    std::vector<Ref<Toggle>> menuToggleBtns;  // off while the menu is closed
    Ref<Sprite> petIcon, petFoodIcon, petHomeIcon;
    Ref<Label> lblFood, lblHome;
    Ref<PetActionPage> petTrainingPage, petActionPage;
    Ref<PetFeedingPage> petFeedingPage;
    Ref<SceneObject> noFood;  // in place of an empty page
    Ref<Label> lblReadyEggs;  // on the badge of the menu's button

    static const char* buttonIcon();  // the markup of the menu button's icon, for texts

    void Init() override;
    void AddEvents() override;
    void RemoveEvents() override;
    void ShowMenu(bool p_show) override;
    void OnUIClickButtonAction() override;
    void OnLateFrame() override;
    virtual void DoneAction();

    // The tabs.
    void OnPetTraining(bool p_selected);
    void OnPetAction(bool p_selected);
    void OnPetFood(bool p_selected);
    void OnUIClickBtnPet();  // opens the pet hub

private:
    void EventShowPets(PanelState p_state);
    void EventPetProgress();
    static void ChooseKind();
    void UpdateIcons();
    void CountReadyEggs();
    void MentionEggs();
    void RebuildFoodList();
    void RebuildTrainingList();
    void RebuildActionList();
    void ShowPage(BasePanel& p_page, bool p_selected);
    void RebuildActions(PetActionPage& p_page, bool p_isTrained);
    void ToggleOtherActions(PetActionPage& p_page) const;
    static void MakeSureOfHub();
    void SelectAction(const Shared<Record>& p_action, bool p_isTrained);
    static void MentionMissingPet();

    bool hasMentionedEggs = false;  // in this realm
};

}  // namespace game
