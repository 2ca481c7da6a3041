#pragma once

#include "game/minigames/rhythm/band/BandGamePlayerController.h"
#include "game/minigames/rhythm/band/BandGameSyncGameAction.h"
#include "game/minigames/rhythm/band/BandRecords.h"
#include "game/minigames/rhythm/common/RhythmGameController.h"

namespace game::rhythm {

class BandGameLobbyPanel;

// The band game: up to four players on one stage, each with one instrument of the song. The whole team hears an instrument while its player hits the
// notes.
class BandGameController : public RhythmGameController {
    EXPOSE(BandGameController, RhythmGameController, twoPlayers, two_vs_two)
public:
    Ref<BandGameLevelController> twoPlayers, two_vs_two;  // the stages

    Ref<BandGameLevelController> currentLevel;
    Ref<BandGameSyncGameAction> syncGameAction;

    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void SwitchStems(int p_layer, bool p_on) override;

protected:
    void OpenChannels() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    std::string trackId() const override;
    void PrepareStems() override;
    void OnFinish() override;
    void OnPlayerLeft(RhythmPlayer& p_player) override;
    void ShowResults() override;

private:
    MODE mode() const;
    BandGameLobbyPanel& bandLobby() const;
    BandGamePlayerController& me() const { return *mainPlayer.As<BandGamePlayerController>(); }
    void SetInstrumentPosition(BandGamePlayerController& p_player);
    void DoSwitchStem(const GameActionDAO& p_action);
    void DoSetInstrument(const GameActionDAO& p_action);
};

}  // namespace game::rhythm
