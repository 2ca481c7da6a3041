#include "game/minigames/rhythm/dj/DJPanels.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game::rhythm {

REGISTER(DJGameMultiplayerHandler)
REGISTER(DJGameSongAssigner)
REGISTER(DJGameMusicSelectPanel)
REGISTER(DJGameLobbyPanel)
REGISTER(DJGameViewControl)
REGISTER(DJGameRoomPanel)
REGISTER(DJGameRulesPanel)
REGISTER(DJGameStartGamePanel)
REGISTER(DJGamePlayerPreviewPanel)
REGISTER(DJGameMobileControl)
REGISTER(DJGamePlayPanel)
REGISTER(DJGameQuitPanel)
REGISTER(DJGameCompletePanel)
REGISTER(DJGamePlayerResultPanel)
REGISTER(DJGameResultsPanel)

void DJGameLobbyPanel::EventRoomVariablesUpdate(const EventObject& p_event) {
    for (int index = 0; const std::string& name : p_event.data2.As<GameGatewayHandler::Names>()) DbLog::Log(Text(index++, "Variable:   ", name));
    RhythmLobbyPanel::EventRoomVariablesUpdate(p_event);
}

}  // namespace game::rhythm
