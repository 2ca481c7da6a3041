#include "game/minigames/courserace/skydive/SkyDiveGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Daylight.h"
#include "game/core/ServerConfig.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/courserace/skydive/SkyDiveCharacter.h"
#include "game/minigames/courserace/skydive/SkyDiveScreens.h"
#include "game/minigames/courserace/skydive/SkyDiveSoundConfig.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game::skydive {

using Game = SkyDiveGameController;
using Sounds = SkyDiveSoundConfig;

REGISTER(SkyDiveGameHandler)
REGISTER(SkyDivePlatformSlot)
REGISTER(SkyDiveAtmosphere)
REGISTER(SkyDiveGameController)

SkyDiveGameHandler::Names SkyDiveGameHandler::GetTestHostArguments(const Names&) {
    const std::string name = Text("_host_test", Random::Int(100, 100'000));
    return {"-n", name, "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "TestMultiplayerRoom", "-rp", "", "-dt", "SkyDive_OrbitalJumpMode"};
}

void SkyDiveAtmosphere::SetProgress(float p_progress) {
    const Ref<Daylight> daylight = Daylight::Main();
    if (!daylight || !daylight->sky) return;
    const float part = std::clamp(p_progress, 0.f, 1.f);
    daylight->sky->SetColor("_Top", Lerp(highTop, lowTop, part));
    daylight->sky->SetColor("_Horizon", Lerp(highHorizon, lowHorizon, part));
    daylight->sky->SetFloat("_Stars", 1 - part);
}

SkyDiveViewController& Game::view() const { return dynamic_cast<SkyDiveViewController&>(*menus); }

// ---- Before the match

void Game::ScreenReady() {
    Parent::ScreenReady();
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_ORBITJUMP);
}

void Game::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    Parent::StartLobby(p_mode);
    CallLater(2, Call<&Game::ShowModeNarrative>(this));
}

void Game::ShowModeNarrative() {
    if (lobbyController) NarrativeManager::Instance().CheckAndShowOrbitJumpIntro(menus->object().parent());
}

void Game::OpenChannels() {
    using Channel = SkyDiveSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_ACTIVATE_POWER_UP, Call<&Game::DoActivatePowerUp>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_HAZARD_EFFECT, Call<&Game::DoActivateHazardEffect>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SET_GAMEOVER, Call<&Game::DoSetGameOver>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_PLAYER_MOVE, Call<&Game::DoPlayerActionMove>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_COPY_COURSEPART, Call<&Game::DoCopyCoursePart>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(Channel::ACTION_ADD_EQUIPITEM, Call<&Game::DoAddEquipItem>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SETUP_EQUIPMENT, Call<&Game::DoSetupPlayerEquipment>(this));
    currentCourse->EventSendCoursePartCopy = Call<&Channel::SendCoursePartCopy>(syncGameAction.Get());
}

// ---- Divers

Game::Diver Game::GeneratePlayer(const Shared<UserData>& p_user) {
    SkyDivePlayerController& player = *Templates::Instantiate<SkyDivePlayerController>(p_user->isMe ? mainPlayerTemplate : remotePlayerTemplate);
    player.SetUserData(p_user);
    player.LoadCharacter(p_user->avatarData);
    player.ShowCharacter();
    player.AddUIHandler("UI/PlayerUI/SkyDiveCharacterUIHandler");
    SetPlayerToPlatformSlot(player);
    player.InitPlayer();
    player.SetPowerUps(powerups);
    player.progressEndPos = currentCourse->courseEndPos;
    if (p_user->isMe) BindMainPlayer(player);
    player.AddSyncTransform(p_user->username, p_user->isMe);
    return &player;
}

void Game::SetPlayerToPlatformSlot(SkyDivePlayerController& p_player) {
    const auto slot =
        std::ranges::find_if(platformSlots, [&](const auto& p_slot) { return static_cast<int>(p_slot->slotID) == p_player.userData->playId; });
    if (slot == platformSlots.end()) return;
    (*slot)->assigned_player = p_player.userData->username;
    p_player.SetPlayerPlatform(**slot);
}

void Game::BindMainPlayer(SkyDivePlayerController& p_player) {
    using Channel = SkyDiveSyncGameAction;
    Channel* channel = syncGameAction.Get();
    p_player.ShowName(false);
    p_player.EventMoveAction = Call<&Channel::SendPlayerMove>(channel);
    p_player.EventActivatePowerUp = Call<&Channel::SendActivatePowerUp>(channel);
    p_player.EventActivateHazardEffect = Call<&Channel::SendHazardEffect>(channel);
    p_player.EventPlayerGameOver = Call<&Game::OnGameOver>(this);
    p_player.EventUpdateTotalScore = {this, [this](float p_score) { view().play().SetScoreText(p_score); }};
    p_player.EventUpdateProgress = Call<&Game::OnUpdatePlayerProgress>(this);
    p_player.EventParachuteAlert = Call<&Game::OnParachuteAlert>(this);
    p_player.gear().EventAddEquipItem = Call<&Channel::SendAddEquipItem>(channel);
    p_player.gear().EventSetupEquipment = Call<&Channel::SendSetupEquipment>(channel);
    p_player.playerCamera = player_camera;
    SkyDiveMobileControlsPanel& controls = *view().mobileControlsPanel;
    controls.EventPressDoDive_UI = Call<&DiveCharacterInput::DoDive>(p_player.playerInput.Get());
    controls.EventReleaseDoDive_UI = Call<&DiveCharacterInput::StopDive>(p_player.playerInput.Get());
    controls.EventPressUseParachute_UI = Call<&DiveCharacterInput::StartParachute>(p_player.playerInput.Get());
}

// ---- The start

void Game::StartGame() {
    isStarted = true;
    if (isHost()) currentCourse->SpawnFullLevelCourse();
    LoadMainPlayerEquipment();
    Audio::StopMusic();
    Audio::Play(Sounds::SKY_ENTER_ARENA);
    StartRoutine(StartSequence());
}

void Game::OnBecomeHost() {
    if (isStarted) currentCourse->SpawnFullLevelCourse();  // the last host may have left before the course was complete
}

void Game::LoadMainPlayerEquipment() {
    SkyDiveEquipmentPanel& panel = *view().equipmentPanel;
    panel.LoadPicks();
    if (panel.equippedItems.empty()) return;
    SkyDiveCharacterController& diver = mainPlayer->gear();
    diver.CleanUpEquipmentList();
    for (const Shared<AccessoriesVO>& item : panel.equippedItems) diver.AddToEquipmentList(item);
    diver.SetupPlayerEquipment();
}

Routine Game::StartSequence() {
    co_await Seconds(gatewayHandler->WaitAfterServer(2));
    if (isGameOver) co_return;
    view().mobileControlsPanel->Show();
    co_await Seconds(0.75f);
    StartGameCountDown();
}

// Moves the camera behind the player, after it has shown the whole platform with the planet far below.
void Game::StartGameCountDown() {
    if (isGameOver) return;
    player_camera->SetUpPlayerCamera(mainPlayer->gear().cameraLookAt);
    NarrativeManager::Instance().CheckAndShowSimulatorOrbitalJump(menus->object().parent());
    MinigameCountdown& countdown = *view().countdown;
    countdown.EventGo = {this, [] { Audio::PlayMusic(Sounds::MUSIC_BACKGROUND); }};
    countdown.EventFinished = Call<&Game::MainPlayerStartGame>(this);
    countdown.Play();
}

void Game::MainPlayerStartGame() {
    constexpr float LONGEST_DIVE = 100;  // seconds; the client of a player who has not landed by then has stopped, or cheats
    if (isGameOver) return;
    mainPlayer->syncTransform->ForceSyncData();
    mainPlayer->StartGame();
    CallLater(LONGEST_DIVE, Call<&Game::CompleteGame>(this));
}

// ---- On the way down

void Game::OnUpdatePlayerProgress(float p_progress) {
    constexpr float MIST_ENDS = 0.7f;
    view().play().SetMeterValue(p_progress);
    atmosphere->SetProgress(p_progress);
    if (p_progress >= MIST_ENDS) player_camera->ManualFadeOutFilter(p_progress);
}

void Game::OnParachuteAlert() {
    view().play().ShowParachuteAlert();
    view().mobileControlsPanel->ShowBtn_Parachute();
    view().mobileControlsPanel->HideBtn_Dive();
}

void Game::DoPlayerActionMove(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    if (!player) return;
    player->DoActionMove(static_cast<Player_MoveAction>(p_action.int1));
    if (player != mainPlayer || player->playerState != Player_State::GLIDING) return;
    view().mobileControlsPanel->HideButtons();
    view().play().HideParachuteAlert();
}

void Game::DoActivatePowerUp(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    if (!player) return;
    player->Activate_PowerUp(static_cast<PowerUp_Name>(p_action.int1));
    if (player == mainPlayer) view().play().ShowPowerUp(powerups, static_cast<PowerUp_Name>(p_action.int1));
}

void Game::DoActivateHazardEffect(const GameActionDAO& p_action) {
    if (const Diver player = GetPlayer(p_action.user)) player->Activate_HazardEffect(static_cast<Hazard_ID>(p_action.int1));
}

void Game::DoCopyCoursePart(const GameActionDAO& p_action) {
    if (!isHost()) currentCourse->CopyCoursePart(p_action.int1, p_action.int2, p_action.target, p_action.int3 == 1);
}

void Game::DoAddEquipItem(const GameActionDAO& p_action) {
    const Diver player = GetRemotePlayer(p_action.user);
    if (player) player->gear().AddToEquipmentList(ItemManager::GetItem<AccessoriesVO>(p_action.target));
}

void Game::DoSetupPlayerEquipment(const GameActionDAO& p_action) {
    if (const Diver player = GetRemotePlayer(p_action.user)) player->gear().SetupPlayerEquipment();
}

// ---- The end

void Game::OnGameOver(float p_score) {
    syncGameAction->SendGameOver(static_cast<int>(p_score));
    if (!isHost()) PlayerManager::trackData().SendTrackGameComplete(gameVO->id);
}

void Game::DoSetGameOver(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    if (!player || player->isGameOver) return;
    player->isGameOver = true;
    if (player != mainPlayer) player->totalScore = static_cast<float>(p_action.int1);
    player->LandPlayer(true);  // other clients may not have seen the diver touch the ground
    if (CheckIfAllGameOver()) CompleteGame();
    else if (player == mainPlayer) view().play().waitingNote->SetActive(true);
}

bool Game::CheckIfAllGameOver() const {
    return std::ranges::all_of(allPlayers(), [](const Diver& p_player) { return p_player->isGameOver; });
}

void Game::OnPlayerLeft(SkyDivePlayerController&) {
    if (!isGameOver && (rankedPlayers().size() == 1 || CheckIfAllGameOver())) CompleteGame();
}

void Game::CompleteGame() {
    constexpr float SECONDS = 2;  // seconds until the results appear
    if (isGameOver) return;
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    view().countdown->Stop();
    Audio::Play(Sounds::ENDGAME_STING);
    AllowInput(false);
    if (mainPlayer) mainPlayer->StopGame();
    CallLater(SECONDS, Call<&Game::DelayedCompleteGame>(this));
}

// Every diver has a rank of their own. Of two with the same score, the one in the later slot comes first.
static void RankDivers(std::vector<MinigameResult>& p_results) {
    std::ranges::sort(p_results, std::ranges::greater{},
                      [](const MinigameResult& p_result) { return std::pair(p_result.score, p_result.user->playId); });
    for (int rank = 0; MinigameResult & result : p_results) result.rank = ++rank;
}

void Game::DelayedCompleteGame() {
    std::vector<MinigameResult> results;
    for (const Diver& player : rankedPlayers())
        results.push_back({player->userData, player->totalScore, SkyDivePlayPanel::FormatScore(player->totalScore)});
    RankDivers(results);
    view().ShowCompletePanel();
    const auto& me = *mainPlayer;
    const std::string summary = Text("Rings: ", me.ringCount, "   Gems: ", me.gemCount, "   Landing: ", me.landingScore);
    auto& panel = dynamic_cast<SkyDiveCompletePanel&>(*view().completePanel);
    panel.ShowRanking(results, summary);
}

}  // namespace game::skydive
