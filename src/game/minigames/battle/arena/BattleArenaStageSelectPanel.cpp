/*
 * Lets the host pick a stage from those the lobby's mode offers. SetStageSelection builds a card
 * for each of them and links it to SelectStage, which stores the choice, marks the card and tells
 * the room. currentModeVO must be set before the list is built, since it filters the cards.
 */
#include "game/minigames/battle/arena/BattleArenaStageSelectPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/battle/common/BattleGameHandlers.h"

namespace game::battle {

REGISTER(BattleArenaStageUI)
REGISTER(BattleArenaStageSelectPanel)

void BattleArenaStageUI::SetStageData(const Shared<BattleArenaStageVO>& p_stage) {
    stageData = p_stage;
    stageName->text = p_stage->stageName;
    // Without an icon, the card keeps the sprite of its template.
    if (!p_stage->stageIcon.empty()) spriteIcon->spriteName = p_stage->stageIcon;
}

void BattleArenaStageSelectPanel::SetStageSelection() {
    stageContainer->DestroyChildren();
    // The references must go together with the destroyed cards.
    stageList.clear();
    for (const Shared<BattleArenaStageVO>& stage : stages) {
        if (!stage->IsPlayableIn(currentModeVO)) continue;
        SceneObject& entry = stageTemplateUI->Instantiate(*stageContainer);
        entry.SetActive(true);
        BattleArenaStageUI& card = *stageList.emplace_back(entry.Get<BattleArenaStageUI>());
        card.SetStageData(stage);
        card.OnStageSelect = Call<&BattleArenaStageSelectPanel::SelectStage>(this);
    }
    UpdateSelectedUI();
}

// Until one is chosen it is the first that the mode offers.
Shared<BattleArenaStageVO> BattleArenaStageSelectPanel::GetSelectedStage() const {
    // A choice made for an earlier mode is passed over if the current one does not offer it; an
    // empty list gives null.
    if (selectedStage && selectedStage->IsPlayableIn(currentModeVO)) return selectedStage;
    return stageList.empty() ? nullptr : stageList.front()->stageData;
}

void BattleArenaStageSelectPanel::SetStage(int p_id) {
    // Only stores the choice, without sending it or changing the marks; Show brings the marks up
    // to date.
    for (const Ref<BattleArenaStageUI>& card : stageList)
        if (card->GetStageID() == p_id) selectedStage = card->stageData;
}

void BattleArenaStageSelectPanel::Show() {
    BasePanel::Show();
    UpdateSelectedUI();
}

void BattleArenaStageSelectPanel::UpdateSelectedUI() {
    // Compares the stage objects themselves, not their ids.
    for (const Ref<BattleArenaStageUI>& card : stageList) card->isSelected(card->stageData == GetSelectedStage());
}

void BattleArenaStageSelectPanel::SelectStage(const Shared<BattleArenaStageVO>& p_stage) {
    Audio::Play(sounds);
    selectedStage = p_stage;
    UpdateSelectedUI();
    EventSelectStage(p_stage);
    gatewayHandler->UpdateRoomVariable(BattleArenaGameHandler::STAGE_ID, p_stage->stageID);
    Hide();
}

}  // namespace game::battle
