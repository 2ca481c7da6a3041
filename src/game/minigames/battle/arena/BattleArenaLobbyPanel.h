#pragma once

#include "game/minigames/battle/arena/BattleArenaStageSelectPanel.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"

namespace game::battle {

// The lobby of the battle arena, where the host also chooses the stage.
class BattleArenaLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(BattleArenaLobbyPanel, MinigameLobbyPanel, btnSelectStage, stageSelectPanel, lblStage, OnUIClickSelectStage)
public:
    Callback<void(const Shared<BattleArenaStageVO>&)> OnStageSelect;

    Ref<SceneObject> btnSelectStage;  // shows the stage to everybody, and is the host's to press
    Ref<BattleArenaStageSelectPanel> stageSelectPanel;
    Ref<Label> lblStage;

    void Init(MinigameController& p_controller, GameGatewayHandler& p_handler) override;
    void SetDetails(const Shared<MinigameModeVO>& p_mode) override;
    void OnUIClickSelectStage();

    void OnFrame() override;

protected:
    void EventUserIsReady(const EventObject& p_event) override;
    void EventRoomVariablesUpdate(const EventObject& p_event) override;

private:
    bool maySelectStage() const;
    void TakeStageOf(const ServerRoom& p_room);
    void OnSelectStage(const Shared<BattleArenaStageVO>& p_stage);
};

}  // namespace game::battle
