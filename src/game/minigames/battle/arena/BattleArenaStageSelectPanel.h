#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/battle/common/BattleArenaStageVO.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/ui/BasePanel.h"

namespace game::battle {

// One stage to choose from.
class BattleArenaStageUI : public Component {
    EXPOSE(BattleArenaStageUI, Component, stageName, spriteIcon, selectedLook, OnSelect)
public:
    Callback<void(const Shared<BattleArenaStageVO>&)> OnStageSelect;

    Ref<Label> stageName;
    Ref<Sprite> spriteIcon;
    Ref<SceneObject> selectedLook;
    Shared<BattleArenaStageVO> stageData;

    void SetStageData(const Shared<BattleArenaStageVO>& p_stage);
    int GetStageID() const { return stageData->stageID; }
    void isSelected(bool p_isSelected) { selectedLook->SetActive(p_isSelected); }
    void OnSelect() { OnStageSelect(stageData); }
};

// The host's choice among the stages of the lobby's mode. The room variable "stageID" tells it to the others.
class BattleArenaStageSelectPanel : public BasePanel {
    EXPOSE(BattleArenaStageSelectPanel, BasePanel, stageTemplateUI, stageContainer, stages, sounds)
public:
    Callback<void(const Shared<BattleArenaStageVO>&)> EventSelectStage;

    Ref<SceneObject> stageTemplateUI, stageContainer;
    std::vector<Shared<BattleArenaStageVO>> stages;  // in the order in which they are shown
    std::string sounds = "laserui_mode_toggle";

    std::vector<Ref<BattleArenaStageUI>> stageList;
    Shared<BattleArenaStageVO> selectedStage;  // none until one is chosen
    Shared<MinigameModeVO> currentModeVO;
    Ref<GameGatewayHandler> gatewayHandler;

    void SetStageSelection();  // lists the stages of the mode
    Shared<BattleArenaStageVO> GetSelectedStage() const;
    void SetStage(int p_id);  // one that the mode does not offer changes nothing
    void SelectStage(const Shared<BattleArenaStageVO>& p_stage);

    void Show() override;

private:
    void UpdateSelectedUI();
};

}  // namespace game::battle
