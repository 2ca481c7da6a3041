#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/ui/BasePanel.h"

namespace game {

// One stage to choose from.
class MinigameStageUI : public Component {
    EXPOSE(MinigameStageUI, Component, stageName, spriteIcon, selectedLook, OnSelect)
public:
    Callback<void(const Shared<MinigameStageVO>&)> OnStageSelect;

    Ref<Label> stageName;
    Ref<Sprite> spriteIcon;
    Ref<SceneObject> selectedLook;
    Shared<MinigameStageVO> stageData;

    void SetStageData(const Shared<MinigameStageVO>& p_stage);
    Value GetStageID() const { return stageData->GetStageID(); }
    void isSelected(bool p_isSelected) { selectedLook->SetActive(p_isSelected); }
    void OnSelect() { OnStageSelect(stageData); }
};

// The host's choice among the stages of the lobby's mode. A room variable shares it with the others.
class MinigameStageSelectPanel : public BasePanel {
    EXPOSE(MinigameStageSelectPanel, BasePanel, stagePrefabUI, stageContainer, stages, roomVariable)
public:
    Callback<void(const Shared<MinigameStageVO>&)> EventSelectStage;

    Ref<SceneObject> stagePrefabUI, stageContainer;
    std::vector<Shared<MinigameStageVO>> stages;  // in the order in which they are shown
    std::string roomVariable = "stageID";

    std::vector<Ref<MinigameStageUI>> stageList;
    Shared<MinigameStageVO> selectedStage;  // none until one is chosen
    Shared<MinigameModeVO> currentModeVO;
    Ref<GameGatewayHandler> gatewayHandler;

    void SetStageSelection();  // lists the stages of the mode
    Shared<MinigameStageVO> GetSelectedStage() const;
    void SetStage(const Value& p_id);  // a stage that the mode does not offer changes nothing
    void SelectStage(const Shared<MinigameStageVO>& p_stage);

    void Show() override;

protected:
    virtual void UpdateRoomVariable();  // tells the others in the room

private:
    void UpdateSelectedUI();
};

}  // namespace game
