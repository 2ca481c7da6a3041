#pragma once

#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"

namespace game::battle {

class BattleArenaStageUI : public MinigameStageUI {
    EXPOSE(BattleArenaStageUI, MinigameStageUI)
};

class BattleArenaStageSelectPanel : public MinigameStageSelectPanel {
    EXPOSE(BattleArenaStageSelectPanel, MinigameStageSelectPanel)
};

class BattleArenaLobbyPanel : public MinigameStageLobbyPanel {
    EXPOSE(BattleArenaLobbyPanel, MinigameStageLobbyPanel)
};

}  // namespace game::battle
