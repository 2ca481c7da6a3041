/*
 * Fits the general stage lobby to the arena, changing only how the chosen stage is announced to
 * the room.
 */
#pragma once

#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"

namespace game::battle {

class BattleArenaStageUI : public MinigameStageUI {
    EXPOSE(BattleArenaStageUI, MinigameStageUI)
};

class BattleArenaStageSelectPanel : public MinigameStageSelectPanel {
    EXPOSE(BattleArenaStageSelectPanel, MinigameStageSelectPanel)
protected:
    // Reads the selected stage without a check, so one must be selected first.
    void UpdateRoomVariable() override { gatewayHandler->UpdateRoomVariable(roomVariable, selectedStage->GetStageID()); }
};

class BattleArenaLobbyPanel : public MinigameStageLobbyPanel {
    EXPOSE(BattleArenaLobbyPanel, MinigameStageLobbyPanel)
};

}  // namespace game::battle
