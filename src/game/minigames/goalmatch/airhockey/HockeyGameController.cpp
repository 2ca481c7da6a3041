/*
 * Runs a match from the creation of the puck and mallets to the results. Callbacks of the puck and
 * the spawner are sent as actions through syncGameAction, and the Do handlers then change scores,
 * effects and power-ups. A goal hides the puck and locks the local mallet until _Goal either
 * serves again or ends the game. The host alone runs the timer that spawns power-ups.
 */
#include "game/minigames/goalmatch/airhockey/HockeyGameController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/minigames/framework/CameraAdjust.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"

namespace game::goalmatch {

REGISTER(HockeyGameController)

// ---- Setting up

void HockeyGameController::OpenChannels() {
    Physics::precision = 4;  // because a mallet can move farther than its own size in a step
    syncGameAction = HockeySyncGameAction::Sync<HockeySyncGameAction>(*this);
    syncGameAction->MapActionProcess(HockeySyncGameAction::ACTION_GOAL, Call<&HockeyGameController::DoGoal>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(HockeySyncGameAction::ACTION_SPAWN_POWERUP, Call<&HockeyGameController::DoSpawnPowerup>(this),
                                     ActionSender::HOST);
    syncGameAction->MapActionProcess(HockeySyncGameAction::ACTION_ACTIVATE_POWERUP, Call<&HockeyGameController::DoActivatePowerup>(this),
                                     ActionSender::HOST);

    puckScript = Templates::Instantiate<HockeyPuckScript>(puckTemplate);
    puckScript->AddSyncTransform("puck_id");
    puckScript->SetHost(isHost());
    puckScript->OnRedTeamGoal = Call<&HockeyGameController::RedTeamGoal>(this);
    puckScript->OnBlueTeamGoal = Call<&HockeyGameController::BlueTeamGoal>(this);
    puckScript->OnPowerupActivate = Call<&HockeyGameController::OnPowerupActivate>(this);
    powerupSpawner->AddSyncTransform("spawner", isHost());
    // The callback leads straight to the channel: the spawner picks a kind, and DoSpawnPowerup
    // shows it when the action arrives.
    powerupSpawner->OnPowerupSpawn = Call<&HockeySyncGameAction::SendSpawnPowerup>(syncGameAction.Get());
    powerupSpawner->Reset();
}

// The first slot plays red.
HockeyGameController::Player HockeyGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    constexpr float START = 0.371f;  // metres from the middle of the half, towards the own goal
    const TEAM_TYPE team = p_user->playId == 1 ? TEAM_TYPE::RED_TEAM : TEAM_TYPE::BLUE_TEAM;
    const bool isRed = team == TEAM_TYPE::RED_TEAM;
    HockeyPlayerBaseController& player = *InstantiatePlayer<HockeyPlayerBaseController>(*this, p_user);
    player.SetTeam(team, OpponentOf(team));
    // Red starts at -0.371 and blue at 0.371 in the space of their own halves. The sign matters
    // beyond the start, because OnPhysicsStep takes from it which way is backwards.
    player.SetZone(ZoneOf(team), isRed ? -START : START);
    player.AddSyncTransformTarget(p_user->username, p_user->isMe);
    (isRed ? redUser : blueUser) = p_user;
    // The cast gives nothing for the opponent's mallet, so the camera goes behind the side of the
    // local player.
    if (const auto main = Player(&player).As<HockeyPlayerController>()) {
        const SceneObject& seat = isRed ? *camPos_1 : *camPos_2;
        main->cam = mainCam;
        mainCam->object().SetPlace(seat.position(), seat.rotation());
    }
    return &player;
}

// The puck was instantiated by this controller and has to go with it. It is null until
// OpenChannels has run.
void HockeyGameController::CallDestroy() {
    if (puckScript) puckScript->object().Destroy();
    Parent::CallDestroy();
}

// ---- The match

void HockeyGameController::StartGame() {
    currentSpawnTimer = spawnTimer;
    view().hockeyPanel().UpdateScore(0, 0);
    Audio::PlayMusic("air_music");
    Audio::Play("air_startgame_sting");
    // The first serve is in the red half; later ones depend on who conceded.
    puckScript->Reset(zone1->object().position());
    StartRoutine(_Countdown());
}

Routine HockeyGameController::_Countdown() {
    co_await Seconds(gatewayHandler->WaitAfterServer(2));
    Audio::Play("dari_games_startgame");
    view().hockeyPanel().ShowCountdown(true);
    // Four texts of one second each hold the mallet for four seconds before it may move.
    for (const char* text : {"3", "2", "1", "Start"}) {
        view().hockeyPanel().SetCountdownText(text);
        co_await Seconds(1);
    }
    view().hockeyPanel().ShowCountdown(false);
    mainPlayer->CanMove(true);
}

void HockeyGameController::OnFrame() {
    Parent::OnFrame();
    AdjustCameraView();
    if (!gatewayHandler || !gatewayHandler->isRoomStatePlaying || isGameOver || !isHost()) return;
    // The overshoot is dropped: with 0.01 s left, a frame of 0.02 s gives -0.01, and the next wait
    // is again the full spawnTimer.
    if ((currentSpawnTimer -= Clock::delta()) > 0) return;
    currentSpawnTimer = spawnTimer;
    powerupSpawner->SpawnPowerup();
}

void HockeyGameController::AdjustCameraView() { mainCam->fieldOfView = CameraAdjust::VerticalFoV(horizontalFoV, mainCam->aspect()); }

// A goal that is scored while the host is offline does not count, but the puck is served as after any other.
void HockeyGameController::SendGoal(const Player& p_player, TEAM_TYPE p_team) {
    // An inactive puck has already scored, since DoGoal hides it until the next serve. Without
    // this test one goal could be sent again in between.
    if (isGameOver || !puckScript->object().isActive()) return;
    if (gatewayHandler->isOffline()) return Serve(ZoneOf(OpponentOf(p_team)).object());
    // A goal that nobody is known to have touched still counts, because DoGoal takes the score
    // from the team and uses the name just for the personal count.
    syncGameAction->SendGoal(p_player && p_player->userData ? p_player->userData->username : "", p_team);
}

void HockeyGameController::DoGoal(HockeyActionDAO& p_action) {
    if (isGameOver) return;
    const TEAM_TYPE team = static_cast<TEAM_TYPE>(p_action.teamNumber);
    const bool isRed = team == TEAM_TYPE::RED_TEAM;
    DbLog::Log("Goal Owner: " + p_action.playerUser);
    if (const Player player = GetPlayer(p_action.playerUser)) DbLog::Log(Text(player->userData->name, " Score: ", ++player->goals));
    ++(isRed ? team1_score : team2_score);
    puckScript->object().SetActive(false);
    mainPlayer->CanMove(false);
    // An uncollected power-up vanishes with the goal, and the wait for the next one starts afresh.
    powerupSpawner->Reset();
    currentSpawnTimer = spawnTimer;
    ZoneOf(OpponentOf(team)).PlayGoalEffect();
    HockeyGamePlayPanel& panel = view().hockeyPanel();
    panel.UpdateScore(team1_score, team2_score);
    panel.PlayEffects(team);
    if (const Shared<UserData>& scorer = UserOf(team)) panel.DisplayPlayerGoal(true, scorer->name);
    Audio::Play("air_scoregoal");
    StartRoutine(_Goal(team));
}

// The player who has conceded the goal serves.
Routine HockeyGameController::_Goal(TEAM_TYPE p_team) {
    co_await Seconds(gatewayHandler->WaitAfterHost(1));
    view().hockeyPanel().DisplayPlayerGoal(false, "");
    // DoGoal has already raised the score, so with a maxScore of 10, a goal that makes it 10 to 7
    // ends the match here and no serve follows.
    if (isDecided()) {
        EndGame(mainPlayer->playerTeam == p_team, false);
        co_return;
    }
    co_await Seconds(0.5f);
    // This moves the targets back, and the mallets follow them in the physics steps. The pause
    // below gives them time to arrive before the puck appears.
    for (const Player& player : allPlayers()) player->Reset();
    co_await Seconds(1.5f);
    Serve(ZoneOf(OpponentOf(p_team)).object());
}

void HockeyGameController::Serve(const SceneObject& p_place) {
    // The puck is moved while it is still hidden, so that it does not show up for a moment where
    // the last goal was scored.
    puckScript->Reset(p_place.position());
    puckScript->object().SetActive(true);
    mainPlayer->CanMove(true);
    Audio::Play("air_puckappear");
}

// ---- Power-ups

void HockeyGameController::OnPowerupActivate(HockeyPlayerBaseController& p_player, POWERUPS p_powerup) {
    if (p_player.userData) syncGameAction->SendActivatePowerup(p_player.userData->username, p_powerup);
}

void HockeyGameController::DoSpawnPowerup(HockeyActionDAO& p_action) { powerupSpawner->SpawnPowerup(static_cast<POWERUPS>(p_action.powerupID)); }

void HockeyGameController::DoActivatePowerup(HockeyActionDAO& p_action) {
    if (const Player player = GetPlayer(p_action.playerUser)) player->ActivatePower(static_cast<POWERUPS>(p_action.powerupID));
    // The power-up is cleared from the table even if its collector can no longer be found.
    powerupSpawner->AcquirePowerup();
}

// ---- The end

void HockeyGameController::OnPlayerLeft(HockeyPlayerBaseController&) {
    // Once the last goal has been counted, _Goal is about to end the match, and a player who
    // leaves in that pause must not turn the result around.
    if (isGameOver || isDecided()) return;
    // A countdown or a _Goal that is still waiting would otherwise unlock the mallet, or serve the
    // puck, after the end.
    StopRoutines();
    Audio::StopAll("dari_games_startgame");
    EndGame(true, true);
}

void HockeyGameController::EndGame(bool p_isWon, bool p_hasOpponentLeft) {
    constexpr float CHEERING = 4;  // seconds
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    puckScript->object().SetActive(false);
    mainPlayer->CanMove(false);
    view().hockeyPanel().ShowCountdown(false);
    if (p_isWon) mainPlayer->PlayWinEffect();
    if (p_isWon) view().hockeyPanel().PlayWinEffect();
    else view().hockeyPanel().PlayLoseEffect();
    if (const auto& winner = UserOf(p_isWon ? mainPlayer->playerTeam : mainPlayer->opposingTeam)) view().hockeyPanel().DisplayWinner(winner->name);
    Audio::Play("air_endgame_sting_opt1");
    Audio::StopMusic();
    CallLater(CHEERING, {this, [this, p_hasOpponentLeft] { ShowResults(p_hasOpponentLeft); }});
}

void HockeyGameController::ShowResults(bool p_hasOpponentLeft) {
    std::vector<MinigameResult> sides;
    const auto add = [&](const Shared<UserData>& p_user, int p_score) {
        const bool hasLeft = p_hasOpponentLeft && p_user && !p_user->isMe;  // a player who has left comes last, whatever the score
        // If the player who stays has 3 goals and the one who left has 7, they are ranked by 3 and
        // -1, while the texts still read 3 and 7.
        if (p_user) sides.push_back({p_user, hasLeft ? -1. : p_score, ToText(p_score)});
    };
    add(redUser, team1_score);
    add(blueUser, team2_score);
    view().ShowCompletePanel();
    view().resultPanel().DisplayMatchResult(sides, p_hasOpponentLeft);
}

}  // namespace game::goalmatch
