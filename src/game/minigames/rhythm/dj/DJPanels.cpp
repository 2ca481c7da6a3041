#include "game/minigames/rhythm/dj/DJPanels.h"

#include "engine/object/Register.h"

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
REGISTER(DJGamePlayPanel)
REGISTER(DJGameQuitPanel)
REGISTER(DJGameCompletePanel)
REGISTER(DJGamePlayerResultPanel)
REGISTER(DJGameResultsPanel)

}  // namespace game::rhythm
