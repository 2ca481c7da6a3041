/*
 * Runs one sky dive match on a client, from the lobby to the results. The local diver's events go
 * out through the sync channel, and the Do handlers apply the actions that come back to the diver
 * of the user they name. The start runs from StartGame through StartSequence and the countdown to
 * MainPlayerStartGame. Landings, departures and a time limit all lead to CompleteGame, which sets
 * isGameOver; the delayed steps test that flag, because the match can end while they wait.
 */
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
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game::skydive {

using Sounds = SkyDiveSoundConfig;

REGISTER(SkyDiveGameHandler)
REGISTER(SkyDivePlatformSlot)
REGISTER(SkyDiveAtmosphere)
REGISTER(SkyDiveGameController)

SkyDiveGameHandler::Names SkyDiveGameHandler::GetTestHostArguments(const Names&) {
    const std::string name = Text("_host_test", Random::Int(100, 100'000));
    return {"-n", name, "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "TestMultiplayerRoom", "-rp", "", "-dt", "SkyDive_OrbitalJumpMode"};
}

// Blends from the high colours at 0 to the low ones at 1, while the stars fade the other way: a
// progress of 0.25 leaves them at 0.75. Values outside that range are clamped, and without a sky
// nothing happens.
void SkyDiveAtmosphere::SetProgress(float p_progress) {
    const Ref<Daylight> daylight = Daylight::Main();
    if (!daylight || !daylight->sky) return;
    const float part = std::clamp(p_progress, 0.f, 1.f);
    daylight->sky->SetColor("_Top", Lerp(highTop, lowTop, part));
    daylight->sky->SetColor("_Horizon", Lerp(highHorizon, lowHorizon, part));
    daylight->sky->SetFloat("_Stars", 1 - part);
}

// The cast is to a reference, so menus of another type throw std::bad_cast here instead of giving
// a null pointer.
SkyDiveViewController& SkyDiveGameController::viewControl() const { return dynamic_cast<SkyDiveViewController&>(*menus); }

// ---- Before the match

void SkyDiveGameController::ScreenReady() {
    Parent::ScreenReady();
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_ORBITJUMP);
}

void SkyDiveGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    Parent::StartLobby(p_mode);
    CallLater(2, Call<&SkyDiveGameController::ShowModeNarrative>(this));
}

void SkyDiveGameController::ShowModeNarrative() {
    // This runs on a delay after StartLobby, so it checks that there still is a lobby controller
    // before it shows the intro.
    if (lobbyController) NarrativeManager::Instance().CheckAndShowOrbitJumpIntro(menus->object().parent());
}

void SkyDiveGameController::OpenChannels() {
    using Channel = SkyDiveSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_ACTIVATE_POWER_UP, Call<&SkyDiveGameController::DoActivatePowerUp>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_HAZARD_EFFECT, Call<&SkyDiveGameController::DoActivateHazardEffect>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SET_GAMEOVER, Call<&SkyDiveGameController::DoSetGameOver>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_PLAYER_MOVE, Call<&SkyDiveGameController::DoPlayerActionMove>(this));
    // The one action bound to the host as its sender, because the host spawns the course and the
    // other clients copy its parts.
    syncGameAction->MapActionProcess(Channel::ACTION_COPY_COURSEPART, Call<&SkyDiveGameController::DoCopyCoursePart>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(Channel::ACTION_ADD_EQUIPITEM, Call<&SkyDiveGameController::DoAddEquipItem>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SETUP_EQUIPMENT, Call<&SkyDiveGameController::DoSetupPlayerEquipment>(this));
    currentCourse->EventSendCoursePartCopy = Call<&Channel::SendCoursePartCopy>(syncGameAction.Get());
}

// ---- Divers

SkyDiveGameController::Diver SkyDiveGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    SkyDivePlayerController& player = *InstantiatePlayer<SkyDivePlayerController>(*this, p_user);
    player.LoadCharacter(p_user->avatarData);
    player.ShowCharacter();
    player.AddUIHandler("UI/PlayerUI/SkyDiveCharacterUIHandler");
    SetPlayerToPlatformSlot(player);
    player.InitPlayer();
    player.SetPowerUps(powerups);
    player.progressEndPos = currentCourse->courseEndPos;
    // Only the diver of this client gets the sending callbacks. If the copies of other divers had
    // them too, each client would send those actions again.
    if (p_user->isMe) BindMainPlayer(player);
    player.AddSyncTransform(p_user->username, p_user->isMe);
    return &player;
}

void SkyDiveGameController::SetPlayerToPlatformSlot(SkyDivePlayerController& p_player) {
    // The slot numbers match the play ids, so playId 3 stands on SLOT_3. A player whose number has
    // no slot here is left without a platform.
    const auto slot =
        std::ranges::find_if(platformSlots, [&](const auto& p_slot) { return static_cast<int>(p_slot->slotID) == p_player.userData->playId; });
    if (slot == platformSlots.end()) return;
    (*slot)->assigned_player = p_player.userData->username;
    p_player.SetPlayerPlatform(**slot);
}

void SkyDiveGameController::BindMainPlayer(SkyDivePlayerController& p_player) {
    using Channel = SkyDiveSyncGameAction;
    // Moves, power-ups, hazards and gear go to the channel and take effect through the Do
    // handlers, whereas score, progress and the parachute alert concern this client's own panels
    // and go straight to them.
    Channel* channel = syncGameAction.Get();
    p_player.ShowName(false);
    p_player.EventMoveAction = Call<&Channel::SendPlayerMove>(channel);
    p_player.EventActivatePowerUp = Call<&Channel::SendActivatePowerUp>(channel);
    p_player.EventActivateHazardEffect = Call<&Channel::SendHazardEffect>(channel);
    p_player.EventPlayerGameOver = Call<&SkyDiveGameController::OnGameOver>(this);
    p_player.EventUpdateTotalScore = {this, [this](float p_score) { viewControl().play().SetScoreText(p_score); }};
    p_player.EventUpdateProgress = Call<&SkyDiveGameController::OnUpdatePlayerProgress>(this);
    p_player.EventParachuteAlert = Call<&SkyDiveGameController::OnParachuteAlert>(this);
    // Must be bound before LoadMainPlayerEquipment runs, because AddToEquipmentList announces each
    // item at once and the other clients learn of the gear in no other way.
    p_player.gear().EventAddEquipItem = Call<&Channel::SendAddEquipItem>(channel);
    p_player.gear().EventSetupEquipment = Call<&Channel::SendSetupEquipment>(channel);
    player_camera->SetUpPlayerCamera(p_player.gear().cameraLookAt);
    p_player.playerCamera = player_camera;
    SkyDiveMobileControlsPanel& controls = *viewControl().mobileControlsPanel;
    controls.EventPressDoDive_UI = Call<&DiveCharacterInput::DoDive>(p_player.playerInput.Get());
    controls.EventReleaseDoDive_UI = Call<&DiveCharacterInput::StopDive>(p_player.playerInput.Get());
    // The same method that the right mouse button calls in SkyDivePlayerInput.
    controls.EventPressUseParachute_UI = Call<&DiveCharacterInput::StartParachute>(p_player.playerInput.Get());
}

// ---- The start

void SkyDiveGameController::StartGame() {
    isStarted = true;
    if (isHost()) currentCourse->SpawnFullLevelCourse();
    LoadMainPlayerEquipment();
    Audio::StopMusic();
    Audio::Play(Sounds::SKY_ENTER_ARENA);
    StartRoutine(StartSequence());
}

void SkyDiveGameController::OnBecomeHost() {
    // Before the start there is nothing to do, since StartGame spawns the course on whichever
    // client is the host by then.
    if (isStarted && !isGameOver) currentCourse->SpawnFullLevelCourse();  // the last host may have left before the course was complete
}

void SkyDiveGameController::LoadMainPlayerEquipment() {
    SkyDiveEquipmentPanel& panel = *viewControl().equipmentPanel;
    panel.LoadPicks();
    // Without picks nothing is cleared or announced, and the diver keeps the present look.
    if (panel.equippedItems.empty()) return;
    SkyDiveCharacterController& diver = mainPlayer->gear();
    diver.CleanUpEquipmentList();
    // Items that are not gear are dropped, and of two pieces of the same kind the later one stays.
    for (const Shared<AccessoriesVO>& item : panel.equippedItems) diver.AddToEquipmentList(item);
    // This comes after the loop because it puts on the whole list, and its event makes the other
    // clients do the same with the items they have received by then.
    diver.SetupPlayerEquipment();
}

Routine SkyDiveGameController::StartSequence() {
    co_await Seconds(gatewayHandler->WaitAfterServer(2));
    // The match may have ended during the wait, for example because the last opponent left. The
    // second wait below needs no check of its own, as StartGameCountDown begins with one.
    if (isGameOver) co_return;
    viewControl().mobileControlsPanel->Show();
    co_await Seconds(0.75f);
    StartGameCountDown();
}

void SkyDiveGameController::StartGameCountDown() {
    if (isGameOver) return;
    NarrativeManager::Instance().CheckAndShowSimulatorOrbitalJump(menus->object().parent());
    MinigameCountdown& countdown = *viewControl().countdown;
    // Both callbacks are set before Play, so that the countdown cannot reach either moment without
    // them.
    countdown.EventGo = {this, [] { Audio::PlayMusic(Sounds::MUSIC_BACKGROUND); }};
    countdown.EventFinished = Call<&SkyDiveGameController::MainPlayerStartGame>(this);
    countdown.Play();
}

void SkyDiveGameController::MainPlayerStartGame() {
    constexpr float LONGEST_DIVE = 100;  // seconds; the client of a player who has not landed by then has stopped, or cheats
    if (isGameOver) return;
    mainPlayer->syncTransform->ForceSyncData();
    mainPlayer->StartGame();
    // The timer is not cancelled when the match ends earlier; CompleteGame then returns at once
    // because isGameOver is set.
    CallLater(LONGEST_DIVE, Call<&SkyDiveGameController::CompleteGame>(this));
}

// ---- On the way down

void SkyDiveGameController::OnUpdatePlayerProgress(float p_progress) {
    constexpr float MIST_ENDS = 0.7f;
    viewControl().play().SetMeterValue(p_progress);
    atmosphere->SetProgress(p_progress);
    // The filter is left alone up to 0.7. From there on it receives the whole progress, so its
    // first value is at least 0.7 and not 0.
    if (p_progress >= MIST_ENDS) player_camera->ManualFadeOutFilter(p_progress);
}

// Swaps the dive button for the parachute button. DoPlayerActionMove takes the alert and the
// buttons away again once this diver glides.
void SkyDiveGameController::OnParachuteAlert() {
    viewControl().play().ShowParachuteAlert();
    viewControl().mobileControlsPanel->ShowBtn_Parachute();
    viewControl().mobileControlsPanel->HideBtn_Dive();
}

void SkyDiveGameController::DoPlayerActionMove(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    if (!player) return;
    // The move is applied before playerState is read below, so the test sees the state that
    // results from this very action.
    player->DoActionMove(static_cast<Player_MoveAction>(p_action.int1));
    if (player != mainPlayer || player->playerState != Player_State::GLIDING) return;
    viewControl().mobileControlsPanel->HideButtons();
    viewControl().play().HideParachuteAlert();
}

void SkyDiveGameController::DoActivatePowerUp(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    if (!player) return;
    player->Activate_PowerUp(static_cast<PowerUp_Name>(p_action.int1));
    // Every client applies the power-up to its copy of the diver, but the notice appears just for
    // the player who used it.
    if (player == mainPlayer) viewControl().play().ShowPowerUp(powerups, static_cast<PowerUp_Name>(p_action.int1));
}

void SkyDiveGameController::DoActivateHazardEffect(const GameActionDAO& p_action) {
    if (const Diver player = GetPlayer(p_action.user)) player->Activate_HazardEffect(static_cast<Hazard_ID>(p_action.int1));
}

void SkyDiveGameController::DoCopyCoursePart(const GameActionDAO& p_action) {
    // The host's own messages come back to it as well, and copying them would add parts that it
    // has already spawned. The channel carries whole numbers, so the flag travels as 1 in int3.
    if (!isHost()) currentCourse->CopyCoursePart(p_action.int1, p_action.int2, p_action.target, p_action.int3 == 1);
}

void SkyDiveGameController::DoAddEquipItem(const GameActionDAO& p_action) {
    // Limited to remote divers, because the local one added the item before sending it. Adding it
    // again would fire EventAddEquipItem again and send the same item round without end.
    const Diver player = GetRemotePlayer(p_action.user);
    if (player) player->gear().AddToEquipmentList(ItemManager::GetItem<AccessoriesVO>(p_action.target));
}

void SkyDiveGameController::DoSetupPlayerEquipment(const GameActionDAO& p_action) {
    if (const Diver player = GetRemotePlayer(p_action.user)) player->gear().SetupPlayerEquipment();
}

// ---- The end

void SkyDiveGameController::OnGameOver(float p_score) {
    // The action carries a whole number, so the fraction of the score is cut off: 120.9 is sent as
    // 120.
    syncGameAction->SendGameOver(static_cast<int>(p_score));
    if (!isHost()) PlayerManager::trackData().SendTrackGameComplete(gameVO->id);
}

void SkyDiveGameController::DoSetGameOver(const GameActionDAO& p_action) {
    const Diver player = GetPlayer(p_action.user);
    // A repeated game over for the same diver stops here, so the first score stands.
    if (!player || player->isGameOver) return;
    // Set before CheckIfAllGameOver below, or the last diver to land would still count as falling
    // and the match would not end.
    player->isGameOver = true;
    // Each client counts points for its own diver alone, so the totals of the others arrive with
    // this action. The local diver keeps the total counted here.
    if (player != mainPlayer) player->totalScore = static_cast<float>(p_action.int1);
    player->LandPlayer(true);  // other clients may not have seen the diver touch the ground
    if (CheckIfAllGameOver()) CompleteGame();
    else if (player == mainPlayer) viewControl().play().waitingNote->SetActive(true);
}

bool SkyDiveGameController::CheckIfAllGameOver() const {
    return std::ranges::all_of(allPlayers(), [](const Diver& p_player) { return p_player->isGameOver; });
}

void SkyDiveGameController::OnPlayerLeft(SkyDivePlayerController&) {
    // The player who left may have been the last one still falling. With two of three landed, no
    // further game over would arrive to end the match, so the check is repeated here.
    if (!isGameOver && (remotePlayers.empty() || CheckIfAllGameOver())) CompleteGame();
}

void SkyDiveGameController::CompleteGame() {
    constexpr float SECONDS = 2;  // seconds until the results appear
    // The last landing, a departure and the time limit can each get here, in any order. The first
    // call ends the match and later ones do nothing.
    if (isGameOver) return;
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    // Departures can end the match before the countdown is over, and its EventFinished would
    // otherwise still come.
    viewControl().countdown->Stop();
    Audio::Play(Sounds::ENDGAME_STING);
    AllowInput(false);
    if (mainPlayer) mainPlayer->StopGame();
    CallLater(SECONDS, Call<&SkyDiveGameController::DelayedCompleteGame>(this));
}

// Every diver has a rank of their own. Of two with the same score, the one in the later slot comes first.
static void RankDivers(std::vector<MinigameResult>& p_results) {
    // The pairs are compared by score first and by playId second, both descending: (50, 2), (80,
    // 1) and (50, 5) come out as 80, then 50 of player 5, then 50 of player 2, with ranks 1, 2 and
    // 3.
    std::ranges::sort(p_results, std::ranges::greater{},
                      [](const MinigameResult& p_result) { return std::pair(p_result.score, p_result.user->playId); });
    for (int rank = 0; MinigameResult & result : p_results) result.rank = ++rank;
}

void SkyDiveGameController::DelayedCompleteGame() {
    std::vector<MinigameResult> results;
    for (const Diver& player : rankedPlayers())
        results.push_back({player->userData, player->totalScore, SkyDivePlayPanel::FormatScore(player->totalScore)});
    RankDivers(results);
    viewControl().ShowCompletePanel();
    // The ranking covers all ranked players, but this summary line describes the local diver
    // alone.
    const auto& me = *mainPlayer;
    const std::string summary = Text("Rings: ", me.ringCount, "   Gems: ", me.gemCount, "   Landing: ", me.landingScore);
    auto& panel = dynamic_cast<SkyDiveCompletePanel&>(*viewControl().completePanel);
    panel.ShowRanking(results, summary);
    // This follows ShowRanking, so it has the last word on the title.
    if (me.totalScore == 0) panel.lblTitle->text = panel.lossTitle;  // whoever is first without a point has won nothing
}

}  // namespace game::skydive
