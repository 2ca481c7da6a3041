/*
 * Gives the DJ game its own type for each part that the rhythm and minigame frameworks supply, so
 * that each can be registered separately. Only the lobby panel and the view control override
 * anything. The others take their whole behaviour from the base class, so a change there reaches
 * this game as well.
 */
#pragma once

#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/minigames/rhythm/common/RhythmLobbyPanel.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"

// The DJ game's link to the server, its lobby and its screens.

namespace game::rhythm {

class DJGameMultiplayerHandler : public RhythmGameHandler {
    EXPOSE(DJGameMultiplayerHandler, RhythmGameHandler)
};
class DJGameSongAssigner : public SongAssigner {
    EXPOSE(DJGameSongAssigner, SongAssigner)
};
class DJGameMusicSelectPanel : public MusicSelectPanel {
    EXPOSE(DJGameMusicSelectPanel, MusicSelectPanel)
};
// Works as the rhythm lobby does, and logs which room variables have changed before the base class
// handles them.
class DJGameLobbyPanel : public RhythmLobbyPanel {
    EXPOSE(DJGameLobbyPanel, RhythmLobbyPanel)
protected:
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) override;
};

// Takes the sound for the start event from the room panel, so that panel has to be set by the time
// the event arrives.
class DJGameViewControl : public RhythmViewControl {
    EXPOSE(DJGameViewControl, RhythmViewControl)
protected:
    void OnEventShowStartGame(const Shared<MinigameModeVO>& p_mode) override;
};
// Built on the general minigame panel, not on a rhythm one, as are the rules, start, preview and
// quit panels.
class DJGameRoomPanel : public MinigameRoomPanel {
    EXPOSE(DJGameRoomPanel, MinigameRoomPanel)
};
class DJGameRulesPanel : public MinigameRulesPanel {
    EXPOSE(DJGameRulesPanel, MinigameRulesPanel)
};
class DJGameStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(DJGameStartGamePanel, MinigameStartGamePanel)
};
class DJGamePlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(DJGamePlayerPreviewPanel, MinigamePlayerPreviewPanel)
};
class DJGameMobileControl : public RhythmMobileControl {
    EXPOSE(DJGameMobileControl, RhythmMobileControl)
};
class DJGamePlayPanel : public RhythmPlayPanel {
    EXPOSE(DJGamePlayPanel, RhythmPlayPanel)
};
class DJGameQuitPanel : public MinigameQuitGamePanel {
    EXPOSE(DJGameQuitPanel, MinigameQuitGamePanel)
};
class DJGameCompletePanel : public RhythmCompletePanel {
    EXPOSE(DJGameCompletePanel, RhythmCompletePanel)
};
class DJGamePlayerResultPanel : public RhythmPlayerResultPanel {
    EXPOSE(DJGamePlayerResultPanel, RhythmPlayerResultPanel)
};
class DJGameResultsPanel : public RhythmResultsPanel {
    EXPOSE(DJGameResultsPanel, RhythmResultsPanel)
};

}  // namespace game::rhythm
