/*
 * Registers the DJ game's handler, lobby and screens, and gives two of them something extra: a
 * sound when the start event arrives, and a log of changed room variables. Both overrides then
 * call the base class, which does the real work and must not be left out.
 */
#include "game/minigames/rhythm/dj/DJPanels.h"

#include "engine/audio/Audio.h"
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

// The start panel itself is silent, since it also opens for invitees.
void DJGameViewControl::OnEventShowStartGame(const Shared<MinigameModeVO>& p_mode) {
    Audio::Play(roomPanel->sounds.appear);
    RhythmViewControl::OnEventShowStartGame(p_mode);
}

void DJGameLobbyPanel::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    // Numbers the names from 0 again in each update. Only the names are logged, not the values.
    for (int index = 0; const std::string& name : p_changed) DbLog::Log(Text(index++, "Variable:   ", name));
    RhythmLobbyPanel::EventRoomVariablesUpdate(p_room, p_changed);
}

}  // namespace game::rhythm
