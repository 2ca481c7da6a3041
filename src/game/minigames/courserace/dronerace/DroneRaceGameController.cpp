/*
 * Runs one client's side of a drone race, from the track choice in the lobby to the results.
 * GeneratePlayer places the racers on the track that SetUpTrack has built, StartGame runs the
 * sequence and countdown that end in StartRace, and OnFrame then waits until everybody has
 * finished. Power-ups, ranks, finishes and equipment travel as actions through syncGameAction and
 * take effect in the handlers that OpenChannels maps. The host works out the ranks during the race
 * and sends them; CompleteGame ranks once more on each client.
 */
#include "game/minigames/courserace/dronerace/DroneRaceGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/data/Names.h"
#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/core/ServerConfig.h"
#include "game/data/ItemManager.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/RaceStandings.h"
#include "game/minigames/courserace/dronerace/screens/DroneRacePlayPanel.h"
#include "game/minigames/courserace/dronerace/screens/DroneRaceScreens.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"

namespace game::dronerace {

REGISTER(DroneRaceGameHandler)
REGISTER(DroneRaceGameController)

using Sounds = DroneRaceSoundConfig;

DroneRaceGameHandler::Names DroneRaceGameHandler::GetTestHostArguments(const Names&) {
    return {"-n", "_host_test", "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "DroneRaceTestRoom", "-rp", "", "-dt", "RaceMode_8Player"};
}

Table& DroneRaceGameHandler::InitCreateRoomVariables() {
    Table& variables = GameGatewayHandler::InitCreateRoomVariables();
    variables["trackID"] = "";  // the first track, until the host chooses one
    return variables;
}

// The cast is to a reference, so it throws std::bad_cast when menus is of another class.
DroneRaceGameViewController& DroneRaceGameController::viewController() const { return dynamic_cast<DroneRaceGameViewController&>(*menus); }
DroneRacePlayPanel& DroneRaceGameController::play() const { return viewController().play(); }

// ---- Before the race

void DroneRaceGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    // A track must stand before GeneratePlayer runs, so the first one is built at once and
    // replaced if the lobby chooses another. The list must not be empty, as front() needs an
    // element.
    SetUpTrack(tracks.front());
    lobbyController.As<MinigameStageLobbyPanel>()->OnStageSelect = Call<&DroneRaceGameController::SetUpTrack>(this);
}

void DroneRaceGameController::SetUpTrack(const Shared<MinigameStageVO>& p_track) {
    constexpr Vector3 CAMERA{-5, 3, 0};  // metres from the last place of the grid, which is on the right
    const auto track = forceUseTrackVO ? forceUseTrackVO : p_track.As<DroneRaceTrackVO>();
    // Choosing the same track again rebuilds nothing. With forceUseTrackVO set, a later choice
    // resolves to that same track and ends here.
    if (currentTrackVO == track || mainPlayer) return;  // the track stays once the drones stand on it
    currentTrackVO = track;
    if (currentTrackController) currentTrackController->object().DestroyNow();
    currentTrackController =
        Templates::Find(currentTrackVO->prefab)->Instantiate(gameAreaHolder ? *gameAreaHolder : object()).Get<DroneRaceTrackController>();
    DbLog::Log("Current Track Controller");
    DbLog::Log("Current TrackVO: " + currentTrackVO->id);
    const SceneObject& last = *currentTrackController->startPositions->positionSlots.back();
    mainPlayerCamController->object().SetPlace(last.ToWorld(CAMERA), last.rotation());
}

void DroneRaceGameController::OpenChannels() {
    using Channel = DroneRaceSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_USE_POWERUP, Call<&DroneRaceGameController::DoUsePowerUp>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_UPDATE_RACERANK, Call<&DroneRaceGameController::DoUpdateRaceRank>(this), ActionSender::HOST);
    // DoSetFinishedRace gives out places by counting arrivals, so finishes must reach the clients
    // in one common order, or their places would differ.
    syncGameAction->MapActionProcess(Channel::ACTION_FINISHED_RACE, Call<&DroneRaceGameController::DoSetFinishedRace>(this), ActionSender::PLAYER,
                                     ActionOrder::SERVER);
    syncGameAction->MapActionProcess(Channel::ACTION_EQUIP, Call<&DroneRaceGameController::SyncActionEquip>(this));
}

DroneRaceGameController::Racer DroneRaceGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    DroneRacePlayerController& player = *InstantiatePlayer<DroneRacePlayerController>(*this, p_user);
    player.AddUIHandler("UI/PlayerUI/DroneRaceDroneUIHandler");
    player.ShowName(true);
    player.SetTag(p_user->isMe ? LayerHelper::TAG_MAIN_PLAYER : LayerHelper::TAG_OPPONENT_PLAYER);
    // GetPlace counts from 0, while start positions and ranks count from 1: place 0 gets start
    // position 1 and rank 1.
    const int place = gatewayHandler->GetPlace(*p_user) + 1;
    const SceneObject& start = currentTrackController->startPositions->GetRaceStartPosition(place);
    player.object().SetPlace(start.position() + start.up() * player.drone_locomotion()->hoverHeight, start.rotation());
    player.SetUpPlayer(*currentTrackController->waypointCircuit, maxLapCount);
    player.playerRank = place;
    // Connects the panel before the locomotion and the power-ups are set up, so that a value
    // reported during those steps has a receiver.
    if (p_user->isMe) BindMainPlayer(player);
    player.drone_locomotion()->SetUp(player);
    powerUpHandler->AddController(*player.powerUpController);
    player.powerUpController->Init(p_user->isMe);
    player.droneController->TurnOnTrailVFX();

    // The drone and its body are synchronised apart, so they need two names: p1 and p1_body for
    // the user p1.
    player.AddSyncTransform(p_user->username, p_user->isMe);
    player.drone_locomotion()->AddSyncBodyTransform(p_user->username + "_body", p_user->isMe);
    if (!p_user->isMe) player.syncTransform->AddSyncProcess<SFSSyncVehicleProcess>();
    return &player;
}

void DroneRaceGameController::BindMainPlayer(DroneRacePlayerController& p_player) {
    DroneRacePlayPanel& panel = play();
    DroneRaceMobileControlsPanel& controls = *panel.mobilePanel;
    DroneRaceDroneInput& input = *p_player.droneInput();
    input.movement_joystick = controls.movement_joystick;
    controls.OnUsePowerUp_UI = Call<&DroneRaceDroneInput::OnUsePowerUp_UI>(&input);
    controls.OnUseDrift_UI = {&input, [&input](bool p_isHeld) { input.isPressed_Drift = p_isHeld; }};
    input.EnableInput();

    p_player.EventUpdateStanding = {&panel, [&panel](auto&, int p_rank) { panel.SetStandingText(p_rank); }};
    p_player.EventUpdateLapCount = Call<&DroneRaceGameController::OnUpdateLapCount>(this);
    p_player.EventRaceFinished = Call<&DroneRaceGameController::OnRaceFinished>(this);
    p_player.EventWrongWay = Call<&DroneRacePlayPanel::ShowWrongWayMsg>(&panel);
    p_player.drone_locomotion()->OnUpdateBatteries = Call<&DroneRacePlayPanel::SetBattery>(&panel);
    p_player.powerUpController->OnUpdateHeldPowerUp = Call<&DroneRaceMobileControlsPanel::SetPowerUpIcon>(&controls);
    // Using a power-up only sends an action here; DoUsePowerUp applies it when the action arrives,
    // in the same way for local and remote racers.
    p_player.powerUpController->EventUsePowerUp = {this, [this](PowerUp_Name p_name) { syncGameAction->SendUsePowerUp(static_cast<int>(p_name)); }};
}

void DroneRaceGameController::GameReadyToInit() {
    Parent::GameReadyToInit();
    mainPlayerCamController->SetUpPlayerCamera(*mainPlayer->drone_locomotion());
    Audio::PlayAmbience(Sounds::MG_DRACE_CROWD_AMBIENCE);
    SendEquipment();
}

// Parts are named by their ids in the catalogue, so that no player can make others load any other template.
void DroneRaceGameController::SendEquipment() {
    std::vector<std::string> parts;
    // A page without a pick still adds an entry, so the string holds one entry per page, in page
    // order.
    for (const MinigameEquipmentPage& page : viewController().equipmentPanel->pages)
        parts.push_back(page.pick ? page.pick->id : DroneRaceEquipmentPanel::NOTHING);
    syncGameAction->EquipItem(Join(parts, ","));
}

// Stored under the sender's name, so an action changes the sender's own drone alone, and a later
// one replaces an earlier one. StartGame reads the entry through ShowEquipment.
void DroneRaceGameController::SyncActionEquip(const GameActionDAO& p_action) { equipItems[p_action.user] = p_action.target; }

void DroneRaceGameController::ShowEquipment(DroneRacePlayerController& p_player) {
    for (const std::string_view part : Split(equipItems[p_player.userData->username], ","))
        p_player.SetEquipItem(ItemManager::GetItem<AccessoriesVO>(std::string(part)));
}

// ---- The start

float DroneRaceGameController::raceLength() const { return currentTrackController->waypointCircuit->length() * static_cast<float>(maxLapCount); }

void DroneRaceGameController::StartGame() {
    for (const Racer& player : allPlayers()) {
        player->playerRank = gatewayHandler->GetPlace(*player->userData) + 1;  // somebody may have left meanwhile
        ShowEquipment(*player);
    }
    Audio::StopMusic();
    StartRoutine(StartSequence());
}

Routine DroneRaceGameController::StartSequence() {
    co_await Seconds(gatewayHandler->WaitAfterServer(1));
    Parent::ShowPlayPanel();
    play().SetLapText(1, maxLapCount);
    play().SetStandingText(mainPlayer->playerRank);
    play().progressMeter->SetUpProgressMeter(allPlayers(), raceLength());
    play().mobilePanel->Show();
    DbLog::Log("Mobile Controls Active");
    currentTrackController->obstaclesManager->SetUpObstacles(&mainPlayer->object());
    currentTrackController->obstaclesManager->StartObstacleMove();
    Audio::Play(Sounds::MG_DRACE_ENTER_TRACK);
    // Connected before Play, so that the end of the countdown finds StartRace.
    play().countdown->EventFinished = Call<&DroneRaceGameController::StartRace>(this);
    play().countdown->Play();
    // UpdateStandings later sends little more than changes, so the host first sends everybody's
    // starting rank as a common base.
    if (isHost())
        for (const Racer& player : allPlayers()) syncGameAction->SendUpdatedRank(player->userData->username, player->playerRank);
}

void DroneRaceGameController::StartRace() {
    isRacing = true;
    startTime = Clock::time();
    // The least time for the whole distance at top speed: three laps of 500 metres at 30 metres
    // per second take 50 seconds. DoSetFinishedRace refuses the finishes of remote racers before
    // then.
    earliestFinish = Clock::timeIn(raceLength() / mainPlayer->drone_locomotion()->GetMaxSpeed());
    mainPlayer->syncTransform->ForceSyncData();
    mainPlayer->drone_locomotion()->isAllowMove = true;
    Audio::PlayMusic(Sounds::MUSIC_BACKGROUND);
}

// ---- The race

void DroneRaceGameController::OnFrame() {
    Parent::OnFrame();
    if (isRacing && !isGameOver) UpdateRace();
}

void DroneRaceGameController::UpdateRace() {
    constexpr float SECONDS = 2;
    if (isHost()) UpdateStandings();
    // Each client judges the end for itself and does not wait for word from the host.
    if (!std::ranges::all_of(allPlayers(), [](const Racer& p_player) { return p_player->isFinished(); })) return;
    // Cleared so that the completion is scheduled once and not again in the next frames.
    isRacing = false;
    DelayedCompleteGame(SECONDS);
}

std::vector<int> DroneRaceGameController::FindRanks() const {
    std::vector<RaceStanding> standings;
    // Callers pair the ranks with rankedPlayers by index, so the standings must keep that order.
    for (const Racer& player : rankedPlayers()) standings.push_back({player->progressDistance, player->playerRank, player->finishPlace});
    return RankRacers(standings);
}

void DroneRaceGameController::UpdateStandings(const Racer& p_finisher) {
    const std::vector<Racer> players = rankedPlayers();
    const std::vector<int> ranks = FindRanks();
    // Sends changed ranks, so a swap of second and third costs two messages. The finisher's rank
    // goes out regardless, because DoSetFinishedRace has already updated it on the host and no
    // difference may show.
    for (std::size_t i = 0; i < players.size(); ++i)
        if (ranks[i] != players[i]->playerRank || players[i] == p_finisher) syncGameAction->SendUpdatedRank(players[i]->userData->username, ranks[i]);
}

void DroneRaceGameController::DoUpdateRaceRank(const GameActionDAO& p_action) {
    const Racer player = FindPlayerOf(rankedPlayers(), p_action.target);
    if (!player) return;
    DbLog::Log(Text(player->userData->username, "/", player->userData->name, " rank updated from: ", player->playerRank, " To: ", p_action.raceRank));
    player->OnUpdateStanding(p_action.raceRank);
}

void DroneRaceGameController::OnUpdateLapCount(int p_lap, int p_laps) {
    play().SetLapText(p_lap, p_laps);
    if (p_lap == 2) Audio::Play(Sounds::MG_DRACE_LAP_COUNTDOWN_LAP2);
    else if (p_lap == p_laps) Audio::Play(Sounds::MG_DRACE_LAP_COUNTDOWN_LASTLAP);
}

void DroneRaceGameController::DoUsePowerUp(const GameActionDAO& p_action) {
    const Racer player = GetPlayer(p_action.user);
    // The action may arrive after its sender has left or finished.
    if (!player || player->isFinished()) return;
    const auto powerUp = static_cast<PowerUp_Name>(p_action.value_int);
    player->powerUpController->TryUsePowerUp(powerUp);
    DbLog::Log(Text(player->userData->username, "/", player->userData->name, " used power-up: ", NameOf(powerUp)));
}

// ---- The end

void DroneRaceGameController::OnRaceFinished() {
    raceSeconds = Clock::time() - startTime;
    play().ShowRaceFinishMessage();
    play().ShowRaceWaitMessage();
    Audio::Play(Sounds::MG_DRACE_ENDGAME_FINISHLINE);
    Audio::StopAmbience();
    Audio::StopMusic();
    // The finish place is not set here. DoSetFinishedRace gives it when the action arrives, so the
    // local racer too takes a place in the common order.
    syncGameAction->SendFinishedRace(mainPlayer->userData->username);
}

void DroneRaceGameController::DoSetFinishedRace(const GameActionDAO& p_action) {
    const Racer player = GetPlayer(p_action.user);
    // Keeps a racer who has already finished from using up another place in the count.
    if (!player || player->isFinished()) return;
    if (player != mainPlayer && !Clock::isPast(earliestFinish)) return DbLog::LogWarning(Text(p_action.user, " cannot have finished yet"));
    player->finishPlace = ++finishedPlayers;
    player->OnUpdateStanding(player->finishPlace);
    player->Hide();
    if (isHost()) UpdateStandings(player);
    if (player == mainPlayer) CallRepeatedly(2, 1, Call<&DroneRaceGameController::WatchOthers>(this));
}

// Lets the camera of a player who has finished follow the leader among those who have not. A small lead does not count, or the camera would jump to
// and fro between two who race side by side.
void DroneRaceGameController::WatchOthers() {
    constexpr float CLEAR_LEAD = 30;  // metres, a second of flight
    // A copy, so that removing the finished racers leaves remotePlayers whole.
    std::vector<Racer> racing = remotePlayers;
    std::erase_if(racing, [](const Racer& p_player) { return p_player->isFinished(); });
    if (racing.empty()) return;
    const Racer leader = *std::ranges::max_element(racing, {}, [](const Racer& p_player) { return p_player->progressDistance; });
    // With the watched racer at 500 metres, a leader at 520 changes nothing and one at 530 takes
    // the camera. Once the watched racer has finished or left, the leader is taken at once.
    if (Contains(racing, watched) && leader->progressDistance < watched->progressDistance + CLEAR_LEAD) return;
    watched = leader;
    mainPlayerCamController->SetUpPlayerCamera(*watched->drone_locomotion());
}

void DroneRaceGameController::OnPlayerLeft(DroneRacePlayerController&) {
    constexpr float SECONDS = 1;
    if (isGameOver) return;
    if (isHost()) UpdateStandings();  // the race may not have begun yet
    if (remotePlayers.empty()) DelayedCompleteGame(SECONDS);
}

void DroneRaceGameController::DelayedCompleteGame(float p_seconds) {
    const auto complete = Call<&DroneRaceGameController::CompleteGame>(this);
    // A pending completion is replaced, so it runs once: if the last opponent leaves during the
    // two seconds after the race, one second counts from then.
    CancelCall(complete);
    CallLater(p_seconds, complete);
}

// Each client ranks the results by itself, since the host may be offline. All have heard of the finishes in the same order.
void DroneRaceGameController::CompleteGame() {
    const std::vector<Racer> players = rankedPlayers();
    // FindRanks is evaluated once, before the loop changes any standing, so the updates cannot
    // influence the ranks still to be given.
    for (std::size_t i = 0; const int rank : FindRanks()) players[i++]->OnUpdateStanding(rank);
    gatewayHandler->SendGameComplete();
    isGameOver = true;
    // Also ends the repeated WatchOthers. The game can end before the start, when the last
    // opponent leaves, so the sequence and the countdown are stopped too, or StartRace could still
    // run.
    CancelCalls();
    StopRoutine("StartSequence");
    play().countdown->Stop();
    AllowInput(false);
    mainPlayer->SetDisable();
    powerUpHandler->StopAllPowerUpSFX();
    powerUpHandler->CallDestroy();
    currentTrackController->obstaclesManager->SetUpObstacles(nullptr);
    Audio::StopAmbience();
    viewController().ShowCompletePanel();
    Audio::StopMusic();
    viewController().ShowPreview();
    // Comes after the standings are updated above, so the panel gets the final ranks.
    dynamic_cast<DroneRaceResultsPanel&>(*viewController().completePanel).SetResults(rankedPlayers(), raceSeconds);
}

void DroneRaceGameController::QuitGame() {
    // The player may quit before the local racer exists.
    if (mainPlayer) mainPlayer->SetDisable();
    Parent::QuitGame();
}

void DroneRaceGameController::CallDestroy() {
    // CompleteGame may have made this call already, so the handler must bear a second one.
    powerUpHandler->CallDestroy();
    Parent::CallDestroy();
}

}  // namespace game::dronerace
