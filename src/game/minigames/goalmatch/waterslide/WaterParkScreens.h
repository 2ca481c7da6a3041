/*
 * Gives the water slide race its own types for the shared lobby, room, rules, start and quit
 * screens. Only the multiplayer handler and the rules panel change what their base classes do: one
 * adds a track to the variables of a new room, the other plays a sound before it closes. The other
 * classes take their behaviour from their bases and differ from them by type alone.
 */
#pragma once

#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/minigames/goalmatch/common/MatchMultiplayerHandler.h"

// The race's subclasses of the classes that all minigames have.

namespace game::waterslide {

class WaterParkMultiplayerHandler : public goalmatch::MatchMultiplayerHandler {
    EXPOSE(WaterParkMultiplayerHandler, MatchMultiplayerHandler)
public:
    // A new room starts with 0 under this key; whatever reads or changes the choice has to use the
    // same key.
    static constexpr std::string_view TRACK_ID = "trackID";  // room variable: the chosen WaterParkTrackVO

protected:
    const char* testMode() const override { return "TenPlayers"; }
    Table& InitCreateRoomVariables() override;
};

class WaterParkViewControl : public MatchViewControl {
    EXPOSE(WaterParkViewControl, MatchViewControl)
};

class WaterParkStageUI : public MinigameStageUI {
    EXPOSE(WaterParkStageUI, MinigameStageUI)
};
class WaterParkStageSelectPanel : public MinigameStageSelectPanel {
    EXPOSE(WaterParkStageSelectPanel, MinigameStageSelectPanel)
};
class WaterParkLobbyPanel : public MinigameStageLobbyPanel {
    EXPOSE(WaterParkLobbyPanel, MinigameStageLobbyPanel)
};
class WaterParkRoomPanel : public MinigameRoomPanel {
    EXPOSE(WaterParkRoomPanel, MinigameRoomPanel)
};
class WaterParkPlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(WaterParkPlayerPreviewPanel, MinigamePlayerPreviewPanel)
};
class WaterParkRulesPanel : public MinigameRulesPanel {
    EXPOSE(WaterParkRulesPanel, MinigameRulesPanel)
public:
    // Plays the select sound first, and then leaves the closing itself to the base class.
    void OnUIClickClose() override;
};
class WaterParkStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(WaterParkStartGamePanel, MinigameStartGamePanel)
};
class WaterParkQuitPanel : public MinigameQuitGamePanel {
    EXPOSE(WaterParkQuitPanel, MinigameQuitGamePanel)
};

}  // namespace game::waterslide
