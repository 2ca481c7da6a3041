#pragma once

#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/lobby/MinigameStageSelectPanel.h"

namespace game {

// The lobby of a game with several stages, among which the host chooses.
class MinigameStageLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(MinigameStageLobbyPanel, MinigameLobbyPanel, btnSelectStage, stageDetailsPanel, stageSelectPanel, lblStage, OnUIClickSelectStage)
public:
    Callback<void(const Shared<MinigameStageVO>&)> OnStageSelect;

    Ref<SceneObject> btnSelectStage;     // shows the stage to everybody; only the host can press it
    Ref<SceneObject> stageDetailsPanel;  // optional: replaces btnSelectStage in a mode against the computer
    Ref<MinigameStageSelectPanel> stageSelectPanel;
    Ref<Label> lblStage;

    void Init(MinigameController& p_controller, GameGatewayHandler& p_handler) override;
    void SetDetails(const Shared<MinigameModeVO>& p_mode) override;
    void OnUIClickSelectStage();

    void OnFrame() override;

protected:
    void EventRoomJoin() override;
    void EventUserIsReady(const Shared<UserData>& p_user) override;
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) override;

private:
    bool maySelectStage() const;
    void ShowStage(bool p_show);
    void TakeStageOf(const ServerRoom& p_room);
    void OnSelectStage(const Shared<MinigameStageVO>& p_stage);
};

}  // namespace game
