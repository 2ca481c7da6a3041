/*
 * Runs a water slide race from the lobby to the ranking. OpenChannels builds the track and ties
 * each message to its handler, GeneratePlayer sets up the racers, and StartGame leads through the
 * countdown to StartRace. From then on OnFrame updates the places, while the host also looks for
 * the end. What happens to the local racer goes out as a message, and the handlers enter goals in
 * endRankings and falls in failList. From these the host sends the results, which DoEndGame
 * displays.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkGameController.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayPanel.h"
#include "game/minigames/goalmatch/waterslide/WaterParkRemotePlayerController.h"
#include "game/minigames/goalmatch/waterslide/WaterParkScreens.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game::waterslide {

REGISTER(WaterParkGameController)

WaterParkPlayPanel& WaterParkGameController::panel() const { return dynamic_cast<WaterParkPlayPanel&>(*matchView().playPanel); }

// ---- Before the race

void WaterParkGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    levelGenerator->GeneratePresetLevel(*levelGenerator->tracks.front());  // a track as the background of the menus
}

void WaterParkGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    Parent::StartLobby(p_mode);
    CallLater(2, Call<&WaterParkGameController::ShowModeNarrative>(this));
}

void WaterParkGameController::ShowModeNarrative() {
    // This runs two seconds after the lobby was opened, and it may be closed again by then.
    if (lobbyController) NarrativeManager::Instance().CheckAndShowWaterParkIntro(menus->object().parent());
}

Shared<WaterParkTrackVO> WaterParkGameController::FindTrack() const {
    // Without a water park lobby, or with no stage selected in it, the first track is used.
    const Ref<WaterParkLobbyPanel> lobby = lobbyController.As<WaterParkLobbyPanel>();
    const Shared<MinigameStageVO> chosen = lobby ? lobby->stageSelectPanel->GetSelectedStage() : nullptr;
    return chosen ? chosen.As<WaterParkTrackVO>() : levelGenerator->tracks.front();
}

void WaterParkGameController::OpenChannels() {
    levelGenerator->GeneratePresetLevel(*FindTrack());
    goalmatch::MatchSyncValue<std::string>::Sync<WaterParkSyncCountdown>(*this, "Countdown");
    using Channel = WaterParkSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_GENERATE_LEVEL, Call<&WaterParkGameController::DoGenerateLevel>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(Channel::ACTION_START_GAME, Call<&WaterParkGameController::DoStartGame>(this), ActionSender::HOST);
    // DoGoalReach gives places in the order in which it is called, so these messages are taken in
    // the server's order. Otherwise two clients could rank a close finish differently.
    syncGameAction->MapActionProcess(Channel::ACTION_GOAL_REACH, Call<&WaterParkGameController::DoGoalReach>(this), ActionSender::PLAYER,
                                     ActionOrder::SERVER);
    // Racers send collisions and falls themselves, and CheckReceived rejects those that are about
    // somebody else.
    syncGameAction->MapActionProcess(Channel::ACTION_PLAYER_COLLISION, Call<&WaterParkGameController::DoPlayerCollision>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_GAMEOVER, Call<&WaterParkGameController::DoGameOver>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_RANK_RESULT, Call<&WaterParkGameController::DoRankResult>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(Channel::ACTION_ENDGAME, Call<&WaterParkGameController::DoEndGame>(this), ActionSender::HOST);
}

// ---- Racers

WaterParkGameController::Racer WaterParkGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const bool isMe = p_user->isMe;
    WaterParkPlayerBaseController& player = *InstantiatePlayer<WaterParkPlayerBaseController>(*this, p_user);
    // playerIndex is the number of racers created so far, and so the index of the next free
    // marker. With more racers than markers, at throws.
    player.marker = playerProgress->followers.at(static_cast<std::size_t>(playerIndex));
    player.LoadCharacter(p_user->avatarData);
    player.ShowCharacter();
    player.AddUIHandler("UI/PlayerUI/WaterParkUIHandler");
    player.rankUIHandler()->HideRank();
    player.ShowName(true);
    player.SetTag(isMe ? LayerHelper::TAG_MAIN_PLAYER : LayerHelper::TAG_OPPONENT_PLAYER);
    if (isMe) SetupEquipment(player);
    SetPlayerPosition(player);
    if (const auto main = Racer(&player).As<WaterParkPlayerController>()) BindMainPlayer(*main);
    player.Init();
    player.AddSyncTransform(p_user->username, isMe);
    const auto progress = WaterParkSyncTrackProgress::Sync(*player.marker, *p_user);
    // Progress is otherwise sent only when it changes, and a racer who waits for the start doesn't
    // move. The first records are therefore sent at once.
    if (isMe) {
        player.syncTransform->ForceSyncData();
        progress->ForceSyncData();
    }
    // Raised last, since BindMainPlayer stores the current value as the index of the local racer's
    // marker.
    ++playerIndex;
    return &player;
}

// The players start one behind the other, the last slot in front.
void WaterParkGameController::SetPlayerPosition(WaterParkPlayerBaseController& p_player) {
    constexpr float APART = 0.003f;  // of the track
    // If firstPercent is 0.01, place 0 starts at 0.01 and place 4 at 4 * 0.003 + 0.01 = 0.022.
    const float percent = static_cast<float>(gatewayHandler->GetPlace(*p_player.userData)) * APART + firstPercent;
    SceneObject& center = p_player.marker->follower->object();
    p_player.marker->follower->SetPercent(percent);
    p_player.marker->SetProgress(percent);
    // hangingPosition is relative to the follower, so the racer gets the same place in the slide
    // whichever way the track turns.
    p_player.object().SetPlace(center.ToWorld(hangingPosition), center.rotation());
}

// Connects the local racer with the camera, the stick and the channel. The racer's events change
// little here: they mostly send messages, and the handlers of these do the rest.
void WaterParkGameController::BindMainPlayer(WaterParkPlayerController& p_player) {
    playerProgress->mainPlayerID = playerIndex;
    p_player.rotationCenter = &p_player.marker->follower->object();
    // As a child of the follower, the racer is carried along the track.
    p_player.object().SetParent(p_player.rotationCenter);
    p_player.projector = mainPlayerProjector;
    mainPlayerProjector->target = &p_player.object();
    p_player.joystick = panel().movement_joystick;
    p_player.mainCam = &mainCam->object();
    // The callbacks hold a copy of the name, since this variable is gone when they run.
    const std::string name = p_player.userData->username;
    // The time is this client's own measurement, and the finish screen appears at once. The place
    // is given only when DoGoalReach handles the message.
    p_player.OnGoalReach = {this, [this, name](auto&) {
                                raceSeconds = Clock::time() - startTime;
                                panel().ShowFinishScreen();
                                conffettiEffect->Play();
                                syncGameAction->SendGoalReached(name);
                            }};
    // p_isCrash is sent as onWater: 0 for a fall into the water, 1 for one onto something solid.
    p_player.OnGameOver = {this, [this, name](auto&, int p_isCrash) { syncGameAction->SendGameOver(name, p_isCrash); }};
    p_player.OnPlayerCollision = {this, [this, name](auto&, WaterParkPlayerBaseController& p_target, float p_force) {
                                      syncGameAction->SendPlayerCollision(name, p_target.userData->username, p_force);
                                  }};
    p_player.OnRoad = {this, [this] { ShowCamera(*roadCam); }};
    p_player.OnFly = {this, [this] { ShowCamera(*flyCam); }};
    p_player.OnJump = {this, [this] { ShowCamera(*jumpCam); }};
}

void WaterParkGameController::ShowCamera(const VirtualCamera& p_camera) {
    // Compares addresses, so p_camera has to be one of these three objects; with any other, all
    // three would be switched off.
    for (const Ref<VirtualCamera>& camera : {roadCam, flyCam, jumpCam}) camera->enabled = camera.Get() == &p_camera;
}

// ---- The start

void WaterParkGameController::StartGame() {
    // The road camera follows the point on the track around which the racer turns. In the air the
    // racer leaves that point behind, so the other two cameras follow the racer itself.
    roadCam->follow = roadCam->lookAt = mainPlayer->rotationCenter;
    flyCam->follow = flyCam->lookAt = jumpCam->follow = jumpCam->lookAt = &mainPlayer->object();
    ShowCamera(*roadCam);
    mainPlayer->syncTransform->ForceSyncData();  // every client has created its copy of the player by now
    playerProgress->SetPlayers(playerIndex, playerProgress->mainPlayerID);
    // Markers and their displays on the panel are matched by index, so the panel needs at least as
    // many displays as there are markers, or at throws.
    for (std::size_t i = 0; i < playerProgress->followers.size(); ++i) playerProgress->followers[i]->progressUI = panel().players.at(i);
    panel().ShowProgress(playerIndex, playerProgress->mainPlayerID);
    Audio::Play(enterSound);
    Audio::PlayMusic("aqua_music");
    StartRoutine(_Countdown());
}

Routine WaterParkGameController::_Countdown() {
    // Fills in the places once before the start, since OnFrame doesn't do so until the race is on.
    UpdatePlayerProgress();
    co_await Seconds(gatewayHandler->WaitAfterServer(1.3f));
    if (stage != Stage::LOBBY) co_return;  // this client was busy, and the host has started already
    Audio::Play("dari_games_startgame");
    panel().DisplayCountdown(true);
    stage = Stage::COUNTDOWN;
    for (const char* text : {"3", "2", "1", "Start!"}) {
        // OnFrame puts the text on the panel, which it does only because the stage is no longer
        // LOBBY.
        countdownTxt = text;
        co_await Seconds(1);
    }
    if (isHost()) syncGameAction->SendStartGame();
    else StartRace();
}

// Called by this client's own countdown, or by the host's start if the client was busy.
void WaterParkGameController::StartRace() {
    // A client can be started twice, by its own countdown and by the host. The second call stops
    // here, or startTime would be set anew in the middle of the race.
    if (stage >= Stage::RACE || !mainPlayer) return;
    StartMoving();
    panel().DisplayCountdown(false);
}

void WaterParkGameController::StartMoving() {
    constexpr float CONFETTI_HEIGHT = 20;
    for (const Racer& player : remotePlayers) player->rankUIHandler()->ShowRank();
    for (const Ref<SplineSpawner>& spawner : obstacleSpawner) spawner->object().SetActive(true);
    const Spline& spline = *levelGenerator->spline;
    conffettiEffect->object().SetPosition(spline.At(1).position + Vector3::UP * CONFETTI_HEIGHT);
    // The waterfall is optional. If there is one, it is placed just before the end of the spline
    // and turned along with it.
    if (waterfallEnd) {
        const Spline::Place end = spline.At(0.9999);
        waterfallEnd->SetPlace(end.position, end.rotation);
        waterfallEnd->SetActive(true);
    }
    mainPlayer->Go();
    stage = Stage::RACE;
    startTime = Clock::time();
}

// ---- The race

void WaterParkGameController::OnFrame() {
    constexpr float IDLE_SECONDS = 5;
    Parent::OnFrame();
    if (stage == Stage::LOBBY || isGameOver) return;
    panel().SetCountdown(countdownTxt);
    if (stage == Stage::COUNTDOWN) return;
    // Only the host looks for the end, and only once in 5 seconds of real time, so the race may go
    // on for about that long after the last racer is out.
    if (isHost() && Clock::realTime() - idleTimer > IDLE_SECONDS) {
        idleTimer = Clock::realTime();
        for (const Racer& player : allPlayers()) player->CheckPosition();
        CheckComplete();
    }
    // Uses mainPlayer without a check, as WidenView does. That works because StartRace doesn't
    // enter the race without one.
    UpdatePlayerProgress();
    WidenView();
}

// The others' copies make up for the latency, and their records don't: by these, two racers side by side would change places all the time.
void WaterParkGameController::UpdatePlayerProgress() {
    WaterParkSplineFollower& marker = *mainPlayer->marker;
    if (mainPlayer->controlMode == CONTROLMODE::FLY) marker.MoveTo(mainPlayer->object());  // their follower waits where they took off
    else marker.SetProgress(static_cast<float>(marker.follower->percent));
    // All markers have to be moved before the lines below, which read the leader and the places
    // from them.
    for (const Racer& player : remotePlayers) player->marker->MoveTo(player->object());
    panel().UpdatePlayerProgress(playerProgress->GetLeadingPlayer());
    panel().UpdateRacePlacement(FindPlace(*mainPlayer));
    for (const Racer& player : remotePlayers) player->rankUIHandler()->SetPlayerRank(FindPlace(*player));
}

// A place at the goal is final; any other may still change.
int WaterParkGameController::FindPlace(const WaterParkPlayerBaseController& p_player) const {
    const auto atGoal = std::ranges::find(endRankings, p_player.userData);
    // The index counts from 0: the racer at index 2 of endRankings is third. Those who have fallen
    // aren't in that list, so they are still ranked by their markers.
    if (atGoal != endRankings.end()) return static_cast<int>(atGoal - endRankings.begin()) + 1;
    const auto& markers = playerProgress->followers;
    return playerProgress->GetPlayerRank(static_cast<int>(std::ranges::find(markers, p_player.marker) - markers.begin()));
}

// Widens the field of view during a boost.
void WaterParkGameController::WidenView() {
    constexpr float NORMAL = 60, BOOST = 82, SPEED = 4;  // field of view in degrees; damping rate, per second
    // Each frame closes a part of the gap, so the change is fast at first and then slows down. At
    // 60 frames per second the part is 4 / 60, and the first step from 60 towards 82 is about 1.5
    // degrees.
    roadCam->fieldOfView = Lerp(roadCam->fieldOfView, mainPlayer->onBoost ? BOOST : NORMAL, SPEED * Clock::delta());
}

// DoGoalReach and DoGameOver both ask this first, so a racer gets into only one of the lists, and
// only once: the first message about them counts.
bool WaterParkGameController::IsRanked(const Shared<UserData>& p_user) const {
    return std::ranges::count(endRankings, p_user) > 0 || std::ranges::count(failList, p_user) > 0;
}

void WaterParkGameController::DoGoalReach(const GameActionDAO& p_action) {
    const Racer player = GetPlayer(p_action.hitUser);
    if (!player || IsRanked(player->userData)) return;
    DbLog::Log(player->userData->name + " GOAL! ");
    // From now on the camera doesn't choose this racer, and their hits are ignored.
    player->hasFinished = true;
    endRankings.push_back(player->userData);
    if (player == mainPlayer) StartWatching();
}

void WaterParkGameController::DoGameOver(const GameActionDAO& p_action) {
    const Racer player = GetPlayer(p_action.hitUser);
    if (!player || IsRanked(player->userData)) return;
    DbLog::Log(player->userData->name + " GAMEOVER! ");
    player->hasFinished = true;
    // The list is in the order of the falls; _EndRace reads it backwards.
    failList.push_back(player->userData);
    // The local racer gets a screen and starts watching. For anyone else, their copy acts out the
    // fall according to onWater.
    if (player == mainPlayer) {
        panel().ShowGameOverScreen(p_action.onWater != 0);
        return StartWatching();
    }
    const auto remote = player.As<WaterParkRemotePlayerController>();
    if (p_action.onWater == 0) remote->OnWaterFail();
    else remote->OnLandFail();
}

void WaterParkGameController::StartWatching() {
    constexpr float SECONDS = 4;
    // Repeated, since the watched racer may finish, fall or leave, and another one has to be found
    // then.
    CallRepeatedly(SECONDS, 1, Call<&WaterParkGameController::WatchOthers>(this));
}

// Lets the camera follow the leader among those who are still in the race.
void WaterParkGameController::WatchOthers() {
    const auto isOut = [](const Racer& p_player) { return !p_player || p_player->hasFinished || p_player->isIdle; };
    // An empty playerSpectating counts as out, so the first call picks a racer. Later calls keep
    // that one until they are out, even if somebody else takes the lead.
    if (isGameOver || !isOut(playerSpectating)) return;
    std::vector<Racer> racing = remotePlayers;
    std::erase_if(racing, isOut);
    // With nobody left the camera stays as it is. max_element would return the end of the empty
    // list, which must not be dereferenced.
    if (racing.empty()) return;
    playerSpectating = *std::ranges::max_element(racing, {}, [](const Racer& p_player) { return p_player->marker->progress; });
    jumpCam->follow = jumpCam->lookAt = &playerSpectating->object();
    ShowCamera(*jumpCam);
}

void WaterParkGameController::DoPlayerCollision(const GameActionDAO& p_action) {
    constexpr float REACH = 20;  // metres; with some latency, others are seen where they were a moment ago
    DbLog::Log(Text(p_action.hitUser, " has colidded to ", p_action.target, " Force: ", p_action.collisionForce));
    // Every client logs the hit, but only the one whose own racer is the target applies it.
    if (!mainPlayer || p_action.target != mainPlayer->userData->username) return;
    const Racer hitter = GetRemotePlayer(p_action.hitUser);
    // Judged by the positions on this client: a hit by a racer who is seen 25 metres away has no
    // effect.
    if (hitter && !hitter->hasFinished && Distance(hitter->object().position(), mainPlayer->object().position()) < REACH)
        mainPlayer->PlayerCollides(p_action.collisionForce);
}

// ---- The end

void WaterParkGameController::CheckComplete() {
    const auto isOut = [this](const Racer& p_player) { return IsRanked(p_player->userData) || p_player->isIdle; };
    if (!isRacing() || !std::ranges::all_of(allPlayers(), isOut)) return;
    // Set before the routine starts, so that the next check doesn't start a second one while it
    // waits.
    stage = Stage::RANKING;
    StartRoutine(_EndRace());
}

// Among the racers who are out, those who stayed in the race longest are ranked first. Idle racers are not ranked.
Routine WaterParkGameController::_EndRace() {
    // Works on a copy, since the lists may still grow during the waits, and endRankings is needed
    // unchanged in DoEndGame. If anna and ben reach the goal and carl falls before dora, the order
    // is anna, ben, dora, carl.
    Users order = endRankings;
    order.insert(order.end(), failList.rbegin(), failList.rend());
    for (const Shared<UserData>& user : order) {
        if (FindPlayerOf(rankedPlayers(), user->username)) syncGameAction->SendRankResult(user->username);
        co_await Seconds(0.2f);
    }
    // Leaves time for the last results to arrive, since DoEndGame shows the list as it is then.
    co_await Seconds(3);
    syncGameAction->SendGameEnd();
}

void WaterParkGameController::DoRankResult(const GameActionDAO& p_action) {
    const Racer player = FindPlayerOf(rankedPlayers(), p_action.hitUser);
    // A repeated result would list the racer twice and push everybody behind them down by one.
    if (!player || std::ranges::count(results, player->userData) > 0) return;
    DbLog::Log(player->userData->name + " RANK");
    results.push_back(player->userData);
}

void WaterParkGameController::DoEndGame(const GameActionDAO&) {
    if (isGameOver) return;
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    matchView().ShowCompletePanel(1);
    // Counted before the loop below clears entries, so racers who reached the goal and then left
    // still count. The host sends the results of those at the goal first, so this number also
    // tells where the fallen begin in the list.
    const auto atGoal = std::ranges::count_if(results, [this](const auto& p_user) { return std::ranges::count(endRankings, p_user) > 0; });
    // Racers who have left are set to null instead of being removed, which keeps the places of the
    // others: if the second of three is gone, the last one is still third.
    for (Shared<UserData>& racer : results)
        if (!GetPlayer(racer->username)) racer = nullptr;
    dynamic_cast<WaterParkCompletePanel&>(*matchView().completePanel).DisplayRanking(results, static_cast<int>(atGoal), raceSeconds);
}

}  // namespace game::waterslide
