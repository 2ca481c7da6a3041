/*
 * Lists the stages on which the current mode can be played, one card each, and keeps track of the
 * chosen one. SetStageSelection builds the cards from `stages` and has to run again when
 * currentModeVO changes, because SetStage and the fallback in GetSelectedStage search these cards.
 * A touch on a card goes through OnStageSelect to SelectStage, which moves the mark, raises the
 * event and then updates the room variable.
 */
#include "game/minigames/framework/lobby/MinigameStageSelectPanel.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

REGISTER(MinigameStageUI)
REGISTER(MinigameStageSelectPanel)

void MinigameStageUI::SetStageData(const Shared<MinigameStageVO>& p_stage) {
    stageData = p_stage;
    stageName->text = p_stage->GetStageName();
    // A stage that names no icon keeps the sprite of the card's template.
    if (!p_stage->GetStageIcon().empty()) spriteIcon->spriteName = p_stage->GetStageIcon();
}

void MinigameStageSelectPanel::SetStageSelection() {
    stageContainer->DestroyChildren();
    stageList.clear();
    for (const Shared<MinigameStageVO>& stage : stages) {
        if (!stage->IsPlayableIn(currentModeVO)) continue;
        SceneObject& entry = stagePrefabUI->Instantiate(*stageContainer);
        entry.SetActive(true);
        MinigameStageUI& card = *stageList.emplace_back(entry.Get<MinigameStageUI>());
        card.SetStageData(stage);
        card.OnStageSelect = Call<&MinigameStageSelectPanel::SelectStage>(this);
    }
    UpdateSelectedUI();
}

// The chosen stage, or the first one that the mode offers.
Shared<MinigameStageVO> MinigameStageSelectPanel::GetSelectedStage() const {
    // A choice that the mode does not offer is passed over but not cleared, so it counts again
    // when a fitting mode returns.
    if (selectedStage && selectedStage->IsPlayableIn(currentModeVO)) return selectedStage;
    return stageList.empty() ? nullptr : stageList.front()->stageData;
}

void MinigameStageSelectPanel::SetStage(const Value& p_id) {
    // Compares the ids by their JSON text. This sets only the choice: the marks follow when
    // UpdateSelectedUI next runs, as it does in Show.
    for (const Ref<MinigameStageUI>& card : stageList)
        if (ToJson(card->GetStageID()) == ToJson(p_id)) selectedStage = card->stageData;
}

void MinigameStageSelectPanel::Show() {
    BasePanel::Show();
    UpdateSelectedUI();
}

void MinigameStageSelectPanel::UpdateSelectedUI() {
    for (const Ref<MinigameStageUI>& card : stageList) card->isSelected(card->stageData == GetSelectedStage());
}

void MinigameStageSelectPanel::SelectStage(const Shared<MinigameStageVO>& p_stage) {
    selectedStage = p_stage;
    UpdateSelectedUI();
    EventSelectStage(p_stage);
    UpdateRoomVariable();
}

// Needs a stage in selectedStage, since the fallback of GetSelectedStage is not used here.
// SelectStage sets it first.
void MinigameStageSelectPanel::UpdateRoomVariable() { SFSManager::handlerRoom().UpdateRoomVariable(roomVariable, selectedStage->GetStageID()); }

}  // namespace game
