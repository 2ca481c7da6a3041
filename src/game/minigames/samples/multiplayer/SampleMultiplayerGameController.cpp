/*
 * Runs a match of Splash Tag, from the setup of channel and players to the results. A press
 * becomes either a walk of the local player or an action on the room channel. Health drops only in
 * DoShoot, which handles the shot action, and not where the tap is read. Each frame keeps an
 * opponent to show, and ends the match once the local player is out or no dry opponent is left.
 * From then on, late shots and departures only bring the results up to date.
 */
#include "game/minigames/samples/multiplayer/SampleMultiplayerGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/avatar/Expression.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/samples/multiplayer/SampleSyncPlayerHealth.h"

namespace game::sample_multiplayer {

REGISTER(SampleMultiplayerGameHandler)
REGISTER(SampleMultiplayerGameController)

void SampleMultiplayerGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    inputController->SetRaycastLayerMask(LayerHelper::layerMaskWorldDefault);
    // The newest finger counts as the main one, so a tap on a player is noticed while another
    // finger still holds the ground.
    inputController->isLatestTouchMain = true;
}

void SampleMultiplayerGameController::ScreenReady() {
    if (gameModeList.empty()) StartLobby(nullptr);
    else Parent::ScreenReady();
}

// ---- Setting up. Everybody gets ready a second time, once their players exist; then the host starts the match.

void SampleMultiplayerGameController::OpenChannels() {
    syncGameAction = SampleSyncGameAction::Sync<SampleSyncGameAction>(*this);
    // The names must be those that SendShoot and SendDefend put into their actions, as they decide
    // which method handles an action.
    syncGameAction->MapActionProcess(SampleSyncGameAction::ACTION_SHOT, Call<&SampleMultiplayerGameController::DoShoot>(this));
    syncGameAction->MapActionProcess(SampleSyncGameAction::ACTION_DEFEND, Call<&SampleMultiplayerGameController::DoDefend>(this));
}

SampleMultiplayerGameController::Player SampleMultiplayerGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const bool isMe = p_user->isMe;
    const Player player = InstantiatePlayer<SampleMinigamePlayerController>(*this, p_user);
    // Each client draws its own place, so a copy may stand elsewhere until its owner's transform
    // arrives. That is why the owner forces a sync below and again in StartGame.
    player->object().SetPlace({Random::Float(-7, 7), 0, Random::Float(-4, 7)}, Quaternion::FromEuler({0, 180, 0}));
    player->LoadCharacter(p_user->avatarData);
    player->locomotion()->SetRemoteCharacter(!isMe);
    // Stays off until StartGame switches it on for all players together.
    player->EnablePhysics(false);
    player->ShowCharacter();
    player->AddOverheadUI();
    player->AddSyncTransform(p_user->username, isMe);
    SampleSyncPlayerHealth::Sync(*player, p_user->username, isMe);
    if (isMe) player->syncTransform->ForceSyncData();
    return player;
}

void SampleMultiplayerGameController::StartGame() {
    for (const Player& player : allPlayers()) player->EnablePhysics(true);
    mainPlayer->syncTransform->ForceSyncData();  // every client has created its copy by now
    Audio::PlayMusic("sample_splash_music");
}

// Whoever is out already sees the results, while the others still play.
bool SampleMultiplayerGameController::KeepsPlace(const SampleMinigamePlayerController& p_player) const {
    // With at most one dry player the match is decided, and the answer is true for everybody.
    return p_player.isOut() || std::ranges::count_if(allPlayers(), [](const Player& p_other) { return !p_other->isOut(); }) <= 1;
}

void SampleMultiplayerGameController::OnPlayerLeft(SampleMinigamePlayerController&) {
    // Expects that the leaver is no longer in remotePlayers; otherwise the last departure would
    // not end the match here.
    if (isGameOver) ShowResults();
    else if (remotePlayers.empty()) CompleteGame();
}

// ---- The match

void SampleMultiplayerGameController::OnFrame() {
    Parent::OnFrame();
    // CompleteGame sets off both conditions. Its own triggers stay true after the end, so without
    // this line it would run again in every frame.
    if (!inputController->isAllowInput || isGameOver) return;
    HandleTouch();
    Run();
    // Replaced only when gone or out, so the display stays with the player tapped last. If nobody
    // is found the opponent is empty, which shows as 0 health and ends the match below.
    if (!opponent || opponent->isOut()) opponent = FindWhere(remotePlayers, [](const Player& p_player) { return !p_player->isOut(); });
    viewControl().ShowPlayerHealth(mainPlayer->health);
    viewControl().ShowEnemyHealth(opponent ? opponent->health : 0);
    if (mainPlayer->isOut() || !opponent) CompleteGame();
}

void SampleMultiplayerGameController::HandleTouch() {
    if (!inputController->raycastHitCollider || !inputController->isWorldPress()) return;
    SceneObject& touched = inputController->raycastHitCollider->object();
    // Keeps the finger and not the point, since Run casts a new ray for it each frame and so
    // follows it as it slides.
    if (touched.name == "Terrain") runningFinger = inputController->mainTouchIndex;
    // The ray may hit a part of a player, so the search goes up the hierarchy. The ground has no
    // player above it, and the method ends there.
    const Player player = touched.GetInParents<SampleMinigamePlayerController>();
    if (!player || !inputController->isMainTouchBegin) return;
    inputController->TakePress();  // or the player would walk to where the balloon was thrown
    if (player == mainPlayer) return syncGameAction->SendDefend();
    if (player->isOut() || gatewayHandler->isOffline()) return;
    // Set before the shot is processed, so the display moves to the tapped player first and their
    // health drops later.
    opponent = player;
    syncGameAction->SendShoot(player->userData->username);
}

// The player goes on following the finger on the ground while another one throws.
void SampleMultiplayerGameController::Run() {
    const TouchPoint* finger = Input::FindTouch(runningFinger);
    if (!finger || !finger->isDown()) {
        // Forgotten once lifted, or a later touch with the same index could make the player run
        // without having started on the ground.
        runningFinger = Touches::NOBODY;
        return;
    }
    const Hit hit = inputController->DoRaycast(Camera::Main()->ScreenToRay(finger->position));
    // While the finger is over anything else, the player keeps the last target.
    if (hit && hit.collider->object().name == "Terrain") mainPlayer->WalkTo(hit.point);
}

// Shots that were on their way at the end still count, so that all clients arrive at the same results.
void SampleMultiplayerGameController::DoShoot(const GameActionDAO& p_action) {
    constexpr int DAMAGE = 10;
    DbLog::Log(Text("Do Shot: ", p_action.user, " -> ", p_action.target));
    const Player target = GetPlayer(p_action.target);
    // The target may have left while the shot was on its way.
    if (!target) return;
    // Counts at once and whether or not the shooter is still here; only the balloon needs a
    // shooter.
    target->TakeDamage(DAMAGE);
    if (const Player shooter = GetPlayer(p_action.user)) shooter->ThrowAt(*target);
    if (isGameOver) ShowResults();
}

void SampleMultiplayerGameController::DoDefend(const GameActionDAO& p_action) { DbLog::Log("Do Defend: " + p_action.user); }

// ---- The end

void SampleMultiplayerGameController::CompleteGame() {
    isGameOver = true;
    AllowInput(false);
    gatewayHandler->SendGameComplete();
    ShowResults();
    viewControl().ShowCompletePanel();
    if (!mainPlayer->isOut()) mainPlayer->character->ShowExpression(static_cast<int>(Expression::CHEER));
}

void SampleMultiplayerGameController::ShowResults() {
    std::vector<MinigameResult> results;
    // The health left is the score: a player hit three times enters with 70.
    for (const Player& player : rankedPlayers())
        results.push_back({player->userData, static_cast<double>(player->health), Text("<sprite=heart> ", player->health)});
    RankByScore(results);
    viewControl().ShowResults(results);
}

}  // namespace game::sample_multiplayer
