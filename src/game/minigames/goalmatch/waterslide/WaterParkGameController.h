#pragma once

#include <string>
#include <vector>

#include "engine/camera/VirtualCamera.h"
#include "engine/spline/SplineSpawner.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/goalmatch/waterslide/WaterParkChannels.h"
#include "game/minigames/goalmatch/waterslide/WaterParkLevelGenerator.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerController.h"

namespace game::waterslide {

class WaterParkPlayPanel;

// A race down a slide. Each client moves its own racer and reports how the race ends for them. The host ends the race once everybody is at the goal,
// out or idle, and sends the ranking. A new host goes on from there.
class WaterParkGameController : public MatchGameController<WaterParkPlayerBaseController, WaterParkPlayerController> {
    EXPOSE(WaterParkGameController, MatchGameController, roadCam, flyCam, jumpCam, playerProgress, obstacleSpawner, mainPlayerProjector,
           levelGenerator, conffettiEffect, waterfallEnd, hangingPosition, firstPercent, enterSound)
public:
    using Racer = Ref<WaterParkPlayerBaseController>;
    using Users = std::vector<Shared<UserData>>;

    Ref<VirtualCamera> roadCam, flyCam, jumpCam;  // for the slide, the air, and the area behind the finish line
    Ref<WaterParkPlayerProgress> playerProgress;
    std::vector<Ref<SplineSpawner>> obstacleSpawner;
    Ref<SplineProjector> mainPlayerProjector;
    Ref<WaterParkLevelGenerator> levelGenerator;
    Ref<ParticleSystem> conffettiEffect;
    Ref<SceneObject> waterfallEnd;      // optional
    Vector3 hangingPosition{0, -4, 0};  // the position of a racer relative to their follower
    float firstPercent = 0.003f;        // the place of the first racer at the start, as a part of the track
    std::string enterSound = "dari_aqua_enterarena";

    Ref<WaterParkSyncGameAction> syncGameAction;
    Users endRankings, failList;  // the racers at the goal, and those who are out, each in the order in which they came
    Users results;                // in the order of the host's ranking
    std::string countdownTxt;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void OnGenerateLevel(int p_seed) { syncGameAction->SendLevelSeed(p_seed); }

    void OnFrame() override;

    bool isRacing() const { return stage == Stage::RACE; }

protected:
    void OpenChannels() override;
    Racer GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    bool KeepsPlace(const WaterParkPlayerBaseController& p_player) const override { return isGameOver || p_player.hasFinished; }

    virtual void SetupEquipment(WaterParkPlayerBaseController&) {}
    virtual void StartMoving();
    virtual void DoGameOver(const GameActionDAO& p_action);
    virtual void DoEndGame(const GameActionDAO& p_action);
    virtual void WatchOthers();

private:
    WaterParkPlayPanel& panel() const;
    void ShowModeNarrative();
    Shared<WaterParkTrackVO> FindTrack() const;
    void SetPlayerPosition(WaterParkPlayerBaseController& p_player);
    void BindMainPlayer(WaterParkPlayerController& p_player);
    void ShowCamera(const VirtualCamera& p_camera);

    Routine _Countdown();
    void StartRace();

    void DoGenerateLevel(const GameActionDAO& p_action) { levelGenerator->GenerateLevel(p_action.levelSeed); }
    void DoStartGame(const GameActionDAO&) { StartRace(); }
    void DoGoalReach(const GameActionDAO& p_action);
    void DoPlayerCollision(const GameActionDAO& p_action);
    void DoRankResult(const GameActionDAO& p_action);

    void StartWatching();
    void UpdatePlayerProgress();
    int FindPlace(const WaterParkPlayerBaseController& p_player) const;
    void WidenView();
    void CheckComplete();
    Routine _EndRace();
    bool IsRanked(const Shared<UserData>& p_user) const;

    enum class Stage { LOBBY, COUNTDOWN, RACE, RANKING };  // the host sends the ranking when nobody races any more

    Stage stage = Stage::LOBBY;
    Racer playerSpectating;  // the racer whom the local player watches when out of the race
    int playerIndex = 0;     // how many racers there have been
    double idleTimer = 0;    // real time of the last idle test
    double startTime = 0;    // of the race, in game time
    float raceSeconds = 0;   // how long the main player took to the goal
};

}  // namespace game::waterslide
