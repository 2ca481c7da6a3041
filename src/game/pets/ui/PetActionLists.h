#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/pets/PetData.h"
#include "game/pets/ui/PetListPanel.h"

namespace game {

// The card of an action that a pet can learn. A training card has a progress bar with a badge at its end, and a card in the HUD shows the progress as
// a text. All of these are optional.
class PetActionItem : public BasePageItem {
    EXPOSE(PetActionItem, BasePageItem, sliderTrainingProgress, completeIcon, actionName, isTraining, progressHolder, progressText, progressFull)
public:
    Ref<Slider> sliderTrainingProgress;
    Ref<Sprite> completeIcon;
    Ref<Label> actionName, progressText;
    bool isTraining = false;  // the card is for training: it can be chosen until the action has been learnt
    float currentProgress = 0;
    Ref<SceneObject> progressHolder, progressFull;

    void SetName(const std::string& p_name) override;
    void OnSelect() override;
    void DisableItem() override;
    void EnableItem() override;
    void UpdateTrainingProgress(float p_progress);
    void SetProgressText(float p_progress);
    void CompletedTraining();
    void Show_ProgressHolder(bool p_show) const;
    void Show_ProgressFull(bool p_show) const;
    void PlaySelectSFX() const;

    void OnCreate() override;

private:
    bool ShowTraining();  // false for a card without a bar
};

class PetActionPage : public PageContainer<PetActionData> {
    EXPOSE(PetActionPage, PageContainer)
public:
    void AddItem(const Shared<PetActionData>& p_action) override;
    using BasePageContainer::DisableItems;
    void DisableItems(const PetActionVO& p_running);  // disables all other cards while p_running must not be interrupted
    void EnableItems();                               // except those that are locked, or have nothing left to train

private:
    void Refresh(PetActionItem& p_card, const PetActionData& p_action) const;
};

// A list of a pet's actions, for commands or for training.
class PetActionPanel : public PetListPanel {
    EXPOSE(PetActionPanel, PetListPanel)
public:
    std::vector<Shared<PetActionData>> actions;  // the listed actions

    void SetPetActions(const std::vector<Shared<PetActionData>>& p_actions) { Fill(actions = p_actions); }
    void DisableButtons(const PetActionVO& p_running);
    void EnableButtons();  // enables the actions that have been learnt
    void EnableAll();

private:
    std::vector<Ref<PetActionItem>> Cards() const;
};

}  // namespace game
