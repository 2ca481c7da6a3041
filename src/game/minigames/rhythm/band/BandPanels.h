/*
 * Declares the band's versions of the shared minigame and rhythm screens. Several add nothing but
 * a type of their own, while the play panel shows the instrument's icon and the result rows add an
 * icon and a team colour. The complete panel works on those rows and on the band's player
 * controllers, so both must be of the band's types.
 */
#pragma once

#include "game/minigames/framework/CameraAdjust.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/minigames/rhythm/band/BandGamePlayerController.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"

// The band's screens beside the lobby.

namespace game::rhythm {

class BandGameViewControl : public RhythmViewControl {
    EXPOSE(BandGameViewControl, RhythmViewControl)
};
class BandGameRoomPanel : public MinigameRoomPanel {
    EXPOSE(BandGameRoomPanel, MinigameRoomPanel)
};
class BandGameRulesPanel : public MinigameRulesPanel {
    EXPOSE(BandGameRulesPanel, MinigameRulesPanel)
};
class BandGameStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(BandGameStartGamePanel, MinigameStartGamePanel)
};
class BandGamePlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(BandGamePlayerPreviewPanel, MinigamePlayerPreviewPanel)
};
class BandGameQuitPanel : public MinigameQuitGamePanel {
    EXPOSE(BandGameQuitPanel, MinigameQuitGamePanel)
};
class BandGameResultsPanel : public RhythmResultsPanel {
    EXPOSE(BandGameResultsPanel, RhythmResultsPanel)
};
class BandGameCameraAdjust : public CameraAdjust {
    EXPOSE(BandGameCameraAdjust, CameraAdjust)
};

class BandGameMobileControl : public RhythmMobileControl {
    EXPOSE(BandGameMobileControl, RhythmMobileControl)
};

class BandGamePlayPanel : public RhythmPlayPanel {
    EXPOSE(BandGamePlayPanel, RhythmPlayPanel, instrumentDisplay)
public:
    Ref<Sprite> instrumentDisplay;

    // Expects the sprite to be set already; NONE changes nothing.
    void SetInstrumentDisplay(INSTRUMENT_TYPE p_instrument);
    void SwitchLayer(const std::string&) override {}  // the panel stays on the layer that its camera sees
    // Both overloads are empty, so a layer has no effect whether it is given by name or by number.
    void SwitchLayer(int) override {}
};

class BandGamePlayerResultPanel : public RhythmPlayerResultPanel {
    EXPOSE(BandGamePlayerResultPanel, RhythmPlayerResultPanel, playerInstrument, team1Color, team2Color)
public:
    Ref<Sprite> playerInstrument;
    Color team1Color, team2Color;  // of the name

    // Casts the player to BandGamePlayerController without a check, so a row must be given no
    // other kind of player.
    void DisplayPlayer(RhythmPlayer& p_player) override;
    // Everything but team 1 gets the second colour, including 0 for a player without a team.
    void DisplayTeamColor(int p_team) { lblName->color = p_team == 1 ? team1Color : team2Color; }
    // The medal stays hidden until something else turns it on again, as nothing in this class
    // does.
    void HideRank() { medal->object().SetActive(false); }
};

// The results of a song. With two teams it also shows the total of each, or the average if one has more members, so that one player can beat two.
class BandGameCompletePanel : public RhythmCompletePanel {
    EXPOSE(BandGameCompletePanel, RhythmCompletePanel, teamUI, resultLbl_1, resultLbl_2, totalTeamScore)
public:
    Ref<SceneObject> teamUI;
    // The first label belongs to team 1 and the second to team 2, whichever team the local player
    // is in.
    Ref<Label> resultLbl_1, resultLbl_2;
    // Indexed by team number minus 1, so it needs at least two labels.
    std::vector<Ref<Label>> totalTeamScore;

    // Needs a row in rankingSlots for each player, at the same index as the player.
    void ShowVSModeResult(const Players& p_players, float p_maxScore);
};

}  // namespace game::rhythm
