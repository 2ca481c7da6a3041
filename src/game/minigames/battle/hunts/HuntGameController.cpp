#include "game/minigames/battle/hunts/HuntGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/maths/Random.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/events/GameEventManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/objects/actions/WorldTriggerData.h"

namespace game::battle {

REGISTER(HuntPlayerController)
REGISTER(DesertBattlePlayerController)
REGISTER(ArcticBattlePlayerController)
REGISTER(EggHuntPlayerController)
REGISTER(IntroBattlePlayerController)
REGISTER(HuntGameController)
REGISTER(DesertBattleCameraControl)
REGISTER(ArcticBattleCameraControl)
REGISTER(EggHuntCameraControl)
REGISTER(DesertBattleGameController)
REGISTER(ArcticBattleGameController)
REGISTER(EggHuntGameController)

void HuntPlayerController::ChangeScore(int p_amount) {
    BattlePlayerController::ChangeScore(p_amount);
    if (isMe()) Audio::Play("laserui_scorecounter");
}

// Also joins the only mode: a hunt has one mode and one level, so there is nothing to choose.
void HuntGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    for (const int layer : {LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER})  // so that no spider stands in anybody's way
        Physics::IgnoreLayersInScene(layer, LayerHelper::LAYER_PLAYER);
    isEventCompleted = PlayerManager::playerData()->CheckCompletedEvent(p_game->id);
    viewController->EventLobbyPlayerReady.Add(Call<&HuntGameController::EventUserReady>(this));
    viewController->EventClosePrompt.Add(Call<&HuntGameController::EventClosePrompt>(this));
    viewController->EventPressFirstWeapon.Add({this, [this] { isFireHeld = true; }});
    viewController->EventReleaseFirstWeapon.Add({this, [this] { isFireHeld = false; }});
    level->ShowLevel();
    SetLevel(*level);
    StartRoutine(LoadLevel());
    StartRoutine(JoinHunt());
}

// An invitee gets into the inviter's room instead, unless that comes to nothing.
Routine HuntGameController::JoinHunt() {
    const bool isInvited = invitedData() && GetGameModeVO(invitedData()->GetGameDataString(GameInviteData::GAME_MODE));
    co_await Until([this, isInvited] { return !isInvited || !gatewayHandler->isWaitingForLeader(); });
    if (!gatewayHandler->isMultiplayer) startGamePanel->JoinGameMode(gameModeList.front());
}

// Keeps the clouds of the loading cover closed until there is ground to stand on.
Routine HuntGameController::LoadLevel() {
    co_await Until([this] { return gatewayHandler->isHandlerLoading && level->isLoaded(); });
    gatewayHandler->LoadReady();
}

// Players who are ready in the lobby can run about behind the barrier until the match begins.
void HuntGameController::EventUserReady(const Shared<UserData>& p_user) { StartRoutine(AddToLobby(p_user)); }

Routine HuntGameController::AddToLobby(Shared<UserData> p_user) {
    co_await Until([this] { return level->isLoaded(); });
    const bool isThere = gatewayHandler->FindPlayer(p_user->username) && !gatewayHandler->isRoomStateReady;
    if (!isThere || GetPlayer(p_user->username)) co_return;
    AddPlayer(p_user);
    if (p_user->isMe) {
        playPanel().Show();
        playPanel().HideAllUI();
        playPanel().ShowControllers(true);
        if (isEventCompleted && viewController->promptPanel) viewController->promptPanel->Show();
    }
    LetPlayersWalk();
}

void HuntGameController::SetUpPlayer(BattlePlayerController& p_player) { p_player.ShowName(!p_player.isMe()); }

static constexpr float VIEW_HEIGHT = 0.5f;  // of the camera's range

void HuntGameController::SetSpectatePlayer(Fighter& p_player) {
    Parent::SetSpectatePlayer(p_player);
    cameraController->camFreeLook->vertical.value = VIEW_HEIGHT;
}

void HuntGameController::LetPlayersWalk() {
    AllowInput(true);
    SetPlayersActive(true);
    if (mainPlayer && viewController->promptPanel && viewController->promptPanel->isActive) mainPlayer->DisableControl();
}

// ---- From the lobby to the match

void HuntGameController::GameReadyToInit() {
    if (const auto items = itemsHandler.As<HuntItemsHandler>())
        items->eggsWanted = static_cast<int>(gatewayHandler->players().size()) * targetEggsPerPlayer;
    Parent::GameReadyToInit();
    itemsHandler->EventMayCollect = {this, [this](Fighter& p_player, const BattleItemPickupController& p_item) {
                                         return p_item.type != PICKUP::EGG || NeedsEgg(dynamic_cast<HuntPlayerController&>(p_player));
                                     }};
    if (audioController) audioController->SetParent(&mainHunter()->object(), false);
}

void HuntGameController::OpenChannels() {
    Parent::OpenChannels();
    syncGameAction->MapActionProcess(BattleSyncGameAction::ACTION_COLLECTED_EGG, Call<&HuntGameController::DoEggCollect>(this));
}

void HuntGameController::SetTeamByID(Fighter& p_player) {
    const SceneObject& start = *level->GetTeamPositions().at(0);
    const Bounds area = start.Get<Collider>()->bounds();
    const Vector3 place{Random::Float(area.min.x, area.max.x), area.min.y, Random::Float(area.min.z, area.max.z)};
    p_player.player().object().SetPlace(place, start.rotation());
}

// Tells the player of the egg that the server gives them for a hunt, as soon as they are in a realm. The listener outlives the hunt: the egg may
// come when the player has gone home.
static void AnnounceEggOf(const std::string& p_hunt) {
    static std::set<std::string> hunts;  // those that have a listener
    if (!hunts.insert(p_hunt).second) return;
    const auto announce = [counter = PlayerTrackData::EVENT + p_hunt](const Shared<PlayerTrackDataInfo>& p_changed) {
        if (p_changed->id == counter)
            NotificationDialogManager::ShowMessage("A NEW EGG!", "One of the eggs is yours to keep. It waits among your pets, at the top!", "GREAT");
    };
    EventManager::AddListener(PlayerManager::EVENT_UPDATE_TRACK_DATA, announce);
}

void HuntGameController::GameReadyToStart() {
    AnnounceEggOf(gameVO->id);
    Restock();
    if (isEventCompleted) syncGameAction->SendEggCollect(true);
    Parent::GameReadyToStart();
    GameEventManager::PlayGameEvent(GameEventManager::GetRunningEvent(gameVO));
}

// Hunters may have fired in the lobby. The weapon takes its rounds from here as it is equipped again.
void HuntGameController::Restock() const {
    const auto& full = Templates::Find(mainPlayerTemplate)->Get<WeaponInventory>()->ammoSlots;
    for (std::size_t slot = 0; slot < full.size(); ++slot) {
        AmmoInventorySlot& ammo = *mainHunter()->weaponInventory->ammoSlots.at(slot);
        ammo.remainAmmo = full[slot]->remainAmmo;
        ammo.inventoryAmmo = full[slot]->inventoryAmmo;
    }
}

void HuntGameController::ShowPlayPanel() {
    Parent::ShowPlayPanel();
    ShowTarget();
    if (viewController->promptPanel && viewController->promptPanel->isActive) viewController->promptPanel->OnUIClickClose();
}

void HuntGameController::EventClosePrompt() {
    if (mainPlayer && !isGameOver) mainPlayer->EnableControl();
}

// Lets the players walk during the countdown, as the level's barrier holds them back.
void HuntGameController::OnCountdown() {
    PlayBackground();
    LetPlayersWalk();
}

void HuntGameController::PlayBackground() const {
    Audio::StopMusic();
    Audio::PlayAmbience(ambience);
}

void HuntGameController::OnCountShown() { cameraController->camFreeLook->vertical.value = VIEW_HEIGHT; }

// A finger may already rest on the fire button.
void HuntGameController::OnPlayStarted() {
    if (isGameOver) return;
    Parent::OnPlayStarted();
    mainHunter()->shooterInput()->SetShoot(isFireHeld);
    level->HideBarrier();
    if (enemyHandler().enemies.empty()) GenerateEnemies();
}

Routine HuntGameController::_GameStart() {
    co_await StartRoutine(Parent::_GameStart());
    if (!isGameOver) Announce(Text("Find ", targetEggsPerPlayer - mainHunter()->playerEggCount, " eggs!"));
}

// Hunters hurt each other with blasts, but not during the countdown: behind the barrier nobody can get away from them.
void HuntGameController::SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) {
    const bool isAmongHunters = GetPlayer(p_victim) && GetPlayer(p_shooter);
    if (itemsHandler->isReady || !isAmongHunters) Parent::SendHit(p_victim, p_shooter, p_damage);
}

void HuntGameController::GenerateEnemies() {
    AITargets targets;
    for (const Player& player : allPlayers()) targets.push_back(&player->player().object());
    enemyHandler().SetHost(gatewayHandler->isHost());
    enemyHandler().SetTargetList(targets);
    enemyHandler().OnActionHitTarget = Call<&HuntGameController::OnActionHitTarget>(this);
    enemyHandler().GenerateEnemies();
    for (AIEnemyController& enemy : LiveList(enemyHandler().enemies)) enemy.object().SetParent(&level->object());  // destroyed with the level
}

void HuntGameController::OnBecomeHost() {
    Parent::OnBecomeHost();
    enemyHandler().SetHost(gatewayHandler->isHost());
}

// ---- Eggs. Every client sees every pickup, and reaches the same result.

void HuntGameController::OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item) {
    Parent::OnPlayerCollectedItem(p_player, p_item);
    const auto hunter = p_player.As<HuntPlayerController>();
    if (hunter && !hunter->isDead && p_item.type == PICKUP::EGG) CollectEgg(*hunter, p_item.value);
}

// A player who reports an egg before finding one has it from an earlier visit.
void HuntGameController::DoEggCollect(const GameActionDAO& p_action) {
    const auto hunter = GetPlayer(p_action.user).As<HuntPlayerController>();
    if (hunter && hunter->playerEggCount == 0) hunter->IncreaseEggCollected(1);
}

// Eggs that the server has not yet confirmed count, too: there are no more than all players need together.
bool HuntGameController::NeedsEgg(const HuntPlayerController& p_player) const {
    return p_player.playerEggCount + itemsHandler->CountClaims(PICKUP::EGG) < targetEggsPerPlayer;
}

void HuntGameController::CollectEgg(HuntPlayerController& p_player, int p_amount) {
    p_player.IncreaseEggCollected(p_amount);
    if (p_player.playerEggCount >= targetEggsPerPlayer) p_player.SetEggStatus(true);
    if (p_player.isMe()) {
        ShowTarget();
        if (p_player.isEggCompleted) {
            syncGameAction->SendEggCollect(true);
            GameEventManager::CompleteGameEvent(GameEventManager::GetRunningEvent(gameVO));
        }
    }
    finders.insert(p_player.userData->username);
    ReportEgg(p_player.userData->username);
    if (GetCollectionStatusForAllPlayers()) GameComplete();
    else if (p_player.isMe()) AnnounceProgress(p_player);
}

// The finder reports it, too: if the host's game has crashed, they may go home before there is another host.
void HuntGameController::ReportEgg(const std::string& p_finder) const {
    if (gatewayHandler->isHost() || p_finder == gatewayHandler->mainPlayer->username)
        SFSManager::handlerUser().SendExtCollectEgg(p_finder, gameVO->id);
}

void HuntGameController::AnnounceProgress(const HuntPlayerController& p_player) {
    const int left = targetEggsPerPlayer - p_player.playerEggCount;
    Announce(left > 0 ? Text(left, " more to find!") : "All found! Help the others!");
}

void HuntGameController::Announce(const std::string& p_text) {
    StopRoutine("ShowAnnouncement");
    StartRoutine(ShowAnnouncement(p_text));
}

Routine HuntGameController::ShowAnnouncement(std::string p_text) {
    playPanel().SetCountdown(p_text);
    playPanel().ShowCountdown(true);
    co_await Seconds(2.5f);
    playPanel().ShowCountdown(false);
}

void HuntGameController::ShowTarget() const {
    if (const auto hunter = mainHunter()) playPanel().SetTarget(std::min(hunter->playerEggCount, targetEggsPerPlayer), targetEggsPerPlayer);
}

bool HuntGameController::GetCollectionStatusForAllPlayers() const {
    return std::ranges::all_of(allPlayers(), [](const Player& p_player) { return p_player.As<HuntPlayerController>()->isEggCompleted; });
}

// ---- The end

// The last host may have left without reporting the eggs. The server gives each player only one, however often it hears of it.
void HuntGameController::OnPlayerOut(Fighter& p_player) {
    for (const std::string& finder : finders) ReportEgg(finder);
    if (&p_player == mainPlayer.Get() || GetCollectionStatusForAllPlayers()) GameComplete();
}

void HuntGameController::PlayHitSound(const SceneObject&, const SceneObject& p_shooter) const {
    Audio::Play("dari_lasertag_gethit_option", {.position = p_shooter.position()});
}

// Returns only the first player who is still in play.
HuntGameController::PlayerList HuntGameController::FindPlayersToWatch() const {
    const auto standing = std::ranges::find_if(remotePlayers, [](const Player& p_player) { return !p_player->isDead; });
    return standing == remotePlayers.end() ? PlayerList() : PlayerList{*standing};
}

void HuntGameController::ShowOutcome() { playPanel().SetResults(isCompleted() ? "COMPLETED\n EGG HUNT!" : "FAILED\n EGG HUNT!"); }

// Like PLAY AGAIN after other matches, this brings the hunters together again, whoever else waits.
static void OfferAnotherHunt() {
    const auto question =
        NotificationDialogManager::ShowMessage("NO EGG THIS TIME", "The eggs are still out there. Hunt again?", "HUNT AGAIN", "LATER");
    question->EventClickYesButton = [hunt = GameGateway::gameVO](NotificationDialogMessageDAO&) {
        EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, WorldTriggerGameData{.gameVO = hunt});
        return true;
    };
    question->EventClickNoButton = [](NotificationDialogMessageDAO&) {
        GameGateway::LeaveCompanions();
        return true;
    };
}

bool HuntGameController::OffersAnotherMatch() const { return isGameOver && mainHunter() && mainHunter()->playerEggCount == 0; }

void HuntGameController::QuitGame() {
    if (OffersAnotherMatch()) OfferAnotherHunt();  // appears when the player is back in the realm
    Parent::QuitGame();
}

}  // namespace game::battle
