#pragma once

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "game/minigames/courserace/dronerace/DroneRaceSyncGameAction.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerCameraController.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpHandler.h"
#include "game/minigames/courserace/dronerace/track/DroneRaceTrack.h"
#include "game/minigames/framework/match/MatchGameController.h"

namespace game::dronerace {

class DroneRaceGameViewController;
class DroneRacePlayPanel;

class DroneRaceGameHandler : public GameGatewayHandler {
    EXPOSE(DroneRaceGameHandler, GameGatewayHandler)
public:
    Names GetTestHostArguments(const Names& p_arguments) override;
    Table& InitCreateRoomVariables() override;
};

// A race of drones on a track. Each client flies its own drone, counts its laps and reports when it has finished. The host sends the standings
// whenever they change, and a new host goes on from there.
class DroneRaceGameController : public MatchGameController<DroneRacePlayerController> {
    EXPOSE(DroneRaceGameController, MatchGameController, mainPlayerCamController, powerUpHandler, tracks, forceUseTrackVO, gameAreaHolder,
           maxLapCount)
public:
    using Racer = Ref<DroneRacePlayerController>;

    Ref<DroneRacePlayerCameraController> mainPlayerCamController;
    Ref<DroneRacePowerUpHandler> powerUpHandler;
    std::vector<Shared<DroneRaceTrackVO>> tracks;
    Shared<DroneRaceTrackVO> forceUseTrackVO;  // replaces any choice, for trying out a track
    Ref<SceneObject> gameAreaHolder;           // the parent of the track; by default the game's own object
    int maxLapCount = 3;

    Shared<DroneRaceTrackVO> currentTrackVO;
    Ref<DroneRaceTrackController> currentTrackController;
    Ref<DroneRaceSyncGameAction> syncGameAction;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void QuitGame() override;
    void CallDestroy() override;

    void OnFrame() override;

protected:
    void OpenChannels() override;
    Racer GeneratePlayer(const Shared<UserData>& p_user) override;
    void GameReadyToInit() override;
    void ShowPlayPanel() override {}  // the lobby stays until StartSequence
    void StartGame() override;
    bool KeepsPlace(const DroneRacePlayerController& p_player) const override { return isGameOver || p_player.isFinished(); }
    void OnPlayerLeft(DroneRacePlayerController& p_player) override;

private:
    DroneRaceGameViewController& viewController() const;
    DroneRacePlayPanel& play() const;
    void SetUpTrack(const Shared<MinigameStageVO>& p_track);  // also places the camera behind its grid
    void BindMainPlayer(DroneRacePlayerController& p_player);
    void SendEquipment();
    void ShowEquipment(DroneRacePlayerController& p_player);
    float raceLength() const;  // metres

    Routine StartSequence();
    void StartRace();
    void OnUpdateLapCount(int p_lap, int p_laps);
    void UpdateRace();
    std::vector<int> FindRanks() const;                       // in the order of rankedPlayers
    void UpdateStandings(const Racer& p_finisher = nullptr);  // the finisher's rank is sent even if it stays the same

    void OnRaceFinished();  // called when the local player has finished

    void DoUsePowerUp(const GameActionDAO& p_action);
    void DoUpdateRaceRank(const GameActionDAO& p_action);
    void DoSetFinishedRace(const GameActionDAO& p_action);
    void SyncActionEquip(const GameActionDAO& p_action);

    void WatchOthers();
    void DelayedCompleteGame(float p_seconds);
    void CompleteGame();

    std::map<std::string, std::string> equipItems;  // the parts of each drone, by the login name of its player
    Racer watched;                                  // the racer whom the local player watches after finishing
    int finishedPlayers = 0;
    double earliestFinish = std::numeric_limits<double>::infinity();  // game time; nobody can finish before the start
    double startTime = 0;                                             // of the race, in game time
    float raceSeconds = 0;                                            // how long the main player took
    bool isRacing = false;                                            // false as soon as nobody is left who may still finish
};

}  // namespace game::dronerace
