#include "game/minigames/battle/hunts/IntroBattleGameController.h"

#include "engine/animation/Constraints.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "game/avatar/Expression.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/minigames/battle/hunts/WayArrow.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/framework/IntroState.h"
#include "game/minigames/framework/lobby/MinigameLobbyController.h"
#include "game/progression/guide/DialoguePanel.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game::battle {

REGISTER(IntroBattleCameraControl)
REGISTER(IntroBattleGameController)

void IntroBattleGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    cameraController->ShowPodCamera();
    arrow->SetActive(false);
    shelter->OnColliderTrigger = [this](SceneObject&) { StopAllEnemies(); };
}

// Shows the first scene, while the lobby joins a room for this player alone.
void IntroBattleGameController::ScreenReady() {
    constexpr float FIRST_LOOK = 2;  // seconds
    IntroState::SetUnfinished(true);
    viewController->HideAllPanels();
    CallLater(FIRST_LOOK, Call<&IntroBattleGameController::ShowPodNarrative>(this));
}

void IntroBattleGameController::QuitGame() {
    IntroState::SetUnfinished(false);
    BattleGameController::QuitGame();  // without the question whether to hunt again
}

// Until the spiders come, the player is unarmed, and does not look in the direction of the camera.
void IntroBattleGameController::GameReadyToInit() {
    Parent::GameReadyToInit();
    cameraController->ShowPodCamera();
    StopAiming();
    BattlePlayerController& player = *mainShooter();
    if (player.weapon) player.weapon->CallDestroy();
    player.character->RemoveWeapon(player.weaponInventory->currentWeapon->weapon);
}

void IntroBattleGameController::StopAiming() {
    BattlePlayerController& player = *mainShooter();
    player.mainCamera = nullptr;
    if (player.aimConstraint) player.aimConstraint->enabled = false;
}

// Does not start the countdown yet: that waits until the guide has told the story.
void IntroBattleGameController::GameReadyToStart() {
    gatewayHandler->SendGameStart();
    itemsHandler->SpawnInitItems();
}

// ---- The story

void IntroBattleGameController::ShowPodNarrative() {
    Wave();
    NarrativeManager::Instance().CheckAndShowQuest(nullptr, Call<&IntroBattleGameController::ShowWorldNarrative>(this));
}

void IntroBattleGameController::Wave() {
    const Ref<BattlePlayerController> player = mainShooter();  // null while the server has not yet answered
    if (player && player->isModelLoaded()) player->character->ShowExpression(static_cast<int>(Expression::WAVE));
}

void IntroBattleGameController::ShowWorldNarrative() { StartRoutine(EnterWorld()); }

Routine IntroBattleGameController::EnterWorld() {
    co_await Until([this] { return bool(mainPlayer); });  // the server may be slower than the guide
    BattlePlayerController& player = *mainShooter();
    player.mainCamera = mainCam;
    player.object().SetRotation({});  // towards the wreck
    cameraController->JumpBehind(player.object());
    cameraController->ShowPlayerCamera();
    AllowInput(true);
    SetPlayersActive(true);
    walkControls->SetActive(true);
    arrow->Get<WayArrow>()->Lead(player.object(), mainCam);
    NarrativeManager::Instance().CheckAndShowQuest2(nullptr, Call<&IntroBattleGameController::ShowArachnoidNarrative>(this));
}

// The drone hovers beside the player, since it would be in front of the camera if it were behind them.
static SceneObject& MakeDronePlace(SceneObject& p_player) {
    SceneObject& place = SceneObject::Make("DronePlace", p_player);
    place.SetLocalPosition({-1.9f, 0, 1});
    return place;
}

void IntroBattleGameController::ShowArachnoidNarrative() {
    BattlePlayerController& player = *mainShooter();
    GenerateEnemies();
    if (player.aimConstraint) player.aimConstraint->enabled = true;
    player.weaponInventory->ChangeWeapon(WeaponInventory::SECONDARY, true);
    playerDrone = &GeneratePlayerDrone();
    playerDrone->object().SetPosition(level->GetDronePosition()->position());
    playerDrone->SetBehavior(AIBehaviorFollow::NAME);
    playerDrone->SetTargetList(std::make_shared<AITargets>(enemyHandler().GetEnemyList()));
    playerDrone->origin = &MakeDronePlace(player.object());
    playerDrone->SetTarget(playerDrone->origin);
    NarrativeManager::Instance().CheckAndShowQuest3(nullptr, Call<&IntroBattleGameController::CompleteInitialNarrative>(this));
}

void IntroBattleGameController::CompleteInitialNarrative() { StartRoutine(_GameStart()); }

// The player may be running or jumping, and comes to rest before their body is frozen.
Routine IntroBattleGameController::_GameStart() {
    constexpr float READING_TIME = 2;  // seconds until the countdown
    mainPlayer->DisableControl();
    walkControls->SetActive(false);
    PlayBackground();
    viewController->ShowPlayPanel();
    playPanel().ShowCountdown(true);
    playPanel().SetCountdown("Point and Click to Shoot");
    co_await Seconds(READING_TIME - gatewayHandler->WaitAfterServer(COUNTDOWN_DELAY));  // the base class waits for the rest
    SetPlayersActive(false);
    co_await StartRoutine(BattleGameController::_GameStart());
    if (!isGameOver) NarrativeManager::Instance().CheckAndShowQuestControls();
}

// ---- The drone

AIAttackDrone& IntroBattleGameController::GeneratePlayerDrone() {
    AIAttackDrone& drone = *Templates::Instantiate<AIAttackDrone>(dronePlayerTemplate, level->object());
    drone.object().name = "MainPlayer_Drone_" + mainPlayer->user()->username;
    const bool isHost = gatewayHandler->isHost();
    drone.SetHost(isHost);
    drone.Reset();
    drone.SetUsername(drone.object().name);
    drone.OnActionHitTarget = Call<&IntroBattleGameController::OnActionDroneHitTarget>(this);
    drone.AddSyncHealth(drone.userName, isHost);
    drone.AddSyncWeapon(drone.userName, isHost);
    drone.AddSyncMovement(drone.userName, isHost);
    drone.Show();
    return drone;
}

// Counts the drone's hits as the player's.
void IntroBattleGameController::OnActionDroneHitTarget(PlayerBaseController&, Ref<PlayerBaseController> p_target, BulletController& p_bullet,
                                                       float p_damage) {
    if (mainPlayer) OnActionHitTarget(mainPlayer->player(), p_target, p_bullet, p_damage);
}

// ---- The egg, and the way out

void IntroBattleGameController::AnnounceProgress(const HuntPlayerController&) {
    DialoguePanel::CloseLastPanel();  // the guide may be asking for the egg
    Announce("You found an egg!");
}

// Protects the player from now on, and lets the camera circle them until they wave to it.
void IntroBattleGameController::ShowFarewell() {
    constexpr float HEIGHT = 0.7f, TURNING = 0.11f;  // of the camera's range, and of its speed
    constexpr float UNTIL_SEEN = 6;                  // seconds
    StopAllEnemies();
    arrow->SetActive(false);
    mainPlayer->isInvincible = true;
    AllowInput(false);
    viewController->HideAllPanels();
    StopAiming();
    cameraController->camFreeLook->shoulder = 0;  // nobody aims any more, and the view would change sides along the walls
    cameraController->camFreeLook->vertical.value = HEIGHT;
    cameraController->camFreeLook->horizontal.inputValue = TURNING;
    CallLater(UNTIL_SEEN, Call<&IntroBattleGameController::Wave>(this));
}

// ---- The end. A player who is defeated wakes up in the pod again.

void IntroBattleGameController::OnPlayerOut(Fighter& p_player) {
    constexpr float PAUSE = 2;  // seconds
    if (&p_player == mainPlayer.Get()) CallLater(PAUSE, Call<&IntroBattleGameController::RequestReplayGame>(this));
}

}  // namespace game::battle
