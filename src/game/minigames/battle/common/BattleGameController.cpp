/*
 * Runs a battle match on every client, from placing the players through the countdown to the
 * results. A hit goes out from OnActionHitTarget and arrives in OnHitReported, where the host has
 * those of other players validated and sends them again as its own. DoHit then applies the host's
 * report everywhere, but only the host lowers health and sends the death that DoDie handles.
 * SetLevel must come before GameReadyToInit, as the level and its items are used unchecked from
 * there on. isGameOver and isWinnerDecided let the end and the winner be settled only once.
 */
#include "game/minigames/battle/common/BattleGameController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/battle/screens/DirectionMark.h"

namespace game::battle {

REGISTER(BattleGameController)

void BattleGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewController = menus.As<BattleViewControl>();
    viewController->EventSpectatePlayer.Add(Call<&BattleGameController::OnUISpectatePlayer>(this));
    inputController->isLatestTouchMain = true;
    // A copy of the mask without the player's own layer, so that touches reach what lies behind
    // their avatar.
    LayerMask touchable = raycastLayer;
    touchable.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    inputController->SetRaycastLayerMask(touchable);
}

void BattleGameController::CallDestroy() {
    BulletManager::RemoveAllBullets();
    // Null if Init has not run.
    if (viewController) viewController->CallDestroy();
    Parent::CallDestroy();
}

BattlePlayPanel& BattleGameController::playPanel() const { return viewController->play(); }

// Gives the level its way back to the players and the host state, which it needs by the time its
// Init runs.
void BattleGameController::SetLevel(BattleLevelController& p_level) {
    currentLevel = &p_level;
    currentLevel->SetGameController(*this);
    itemsHandler = currentLevel->itemsHandler;
}

// ---- Players

Ref<PlayerDataController> BattleGameController::GetPlayerBase(const std::string& p_name) const {
    // Enemy ids and login names share one space, and an enemy wins over a player of the same name.
    // Before a level is set, only players are found.
    if (const Ref<AICombatant> enemy = currentLevel ? currentLevel->GetEnemy(p_name) : nullptr) return enemy;
    return GetPlayer(p_name).As<PlayerDataController>();
}

// The counterpart of GetPlayerBase: what it returns is what hit and death messages carry, and what
// the receivers look up again.
std::string BattleGameController::GetPlayerID(const PlayerDataController& p_player) {
    if (const auto* enemy = dynamic_cast<const AIManager*>(&p_player)) return enemy->userName;
    return p_player.userData ? p_player.userData->username : "";
}

// Gives every player a team, a position history and the two channels of the host. Only the local
// player is also put in view and sends their position at once.
BattleGameController::Player BattleGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const Player player = GenerateFighter(p_user);
    PlayerDataController& data = player->player();
    SetTeamByID(*player);
    data.object().Add<PositionHistory>();
    BattleSyncPlayerHealth::Sync(*player, *gatewayHandler);
    BattleSyncPlayerScore::Sync(*player, *gatewayHandler);
    if (!p_user->isMe) return player;
    SetSpectatePlayer(*player);
    data.syncTransform->ForceSyncData();
    return player;
}

// Somebody may have left since the players were placed. The server reports the start and all exits in one order, so all clients form the same teams.
void BattleGameController::FormTeams() {
    if (isGameOver) return;  // the others have left meanwhile, and the one who stayed has won
    for (const Player& player : allPlayers()) SetTeamByID(*player);
    if (mainPlayer) SetSpectatePlayer(*mainPlayer);
}

// ---- From the lobby to the match

void BattleGameController::GameReadyToInit() {
    // Must exist before the first hit is reported; a second call finds the same one again.
    hitValidator = &object().GetOrAdd<HitValidator>();
    Parent::GameReadyToInit();
    // Comes after the parent's set-up because a level may need the players, as the robots' target
    // lists do.
    currentLevel->Init();
}

// The last host may have left before it had placed anything.
void BattleGameController::OnBecomeHost() {
    // isStocked keeps a new host from placing the first items a second time.
    if (gatewayHandler->isRoomStatePlaying && !itemsHandler->isStocked) itemsHandler->SpawnInitItems();
}

void BattleGameController::StartGame() {
    currentLevel->ShowLevel();
    if (mainPlayer) mainPlayer->player().syncTransform->ForceSyncData();  // every client has created its copy of the player by now
    itemsHandler->SpawnInitItems();
    StartRoutine(_GameStart());
}

// Locks the controls as well as the fighters and their physics; OnPlayStarted releases all of
// them.
void BattleGameController::OnCountdown() {
    AllowInput(false);
    SetPlayersActive(false);
    Audio::PlayMusic(music());
}

// GameComplete stops this routine by its name, so the two must be changed together.
Routine BattleGameController::_GameStart() {
    OnCountdown();
    co_await Seconds(gatewayHandler->WaitAfterServer(COUNTDOWN_DELAY));
    Audio::Play("dari_games_startgame");
    playPanel().ShowCountdown(true);
    // Shows 3, 2 and 1 for a second each, then the start sign for startDelay. With a startDelay of
    // 1, play would begin 4 seconds after the first number.
    for (int count = 3; count > 0; --count) {
        playPanel().SetCountdown(ToText(count));
        if (count == 3) OnCountShown();
        co_await Seconds(1);
    }
    playPanel().SetCountdown("Start!");
    OnStartShown();
    co_await Seconds(startDelay);
    playPanel().ShowCountdown(false);
    OnPlayStarted();
}

// Somebody may have been knocked out already, if this device was late with the countdown.
void BattleGameController::SetPlayersActive(bool p_active) {
    for (const Player& player : allPlayers()) {
        if (player->isDead) continue;
        if (p_active) player->EnableControl();
        else player->DisableControl();
        player->player().EnablePhysics(p_active);
    }
}

void BattleGameController::OnPlayStarted() {
    // If the match ended during the countdown, everybody stays locked.
    if (isGameOver) return;
    // OnFrame has been adding time during the countdown as well, and times of death must count
    // from here.
    playTime = 0;
    AllowInput(true);
    SetPlayersActive(true);
    itemsHandler->Ready();
}

void BattleGameController::OnFrame() {
    Parent::OnFrame();
    if (mainPlayer) playPanel().SetScore(mainPlayer->currentScore);  // a hit may end the match, and shots of players who are out still count
    if (isGameOver) return;
    playTime += Clock::delta();
    // The health display rests while input is locked or the local player is out.
    if (inputController->isAllowInput && mainPlayer && !mainPlayer->isDead) UpdateHUD();
}

// The panel takes percent: a ratio of 0.75 is shown as 75.
void BattleGameController::UpdateHUD() { playPanel().SetHealth(100 * mainPlayer->getRatio()); }

// ---- Hits and deaths. A player's client judges what they hit, and which shots of enemies hit them. All clients apply what the host reports.

void BattleGameController::OnActionHitTarget(PlayerDataController& p_owner, Ref<PlayerDataController> p_target, BulletController&, float p_damage) {
    if (!p_target || isPeaceful()) return;
    const auto isEnemy = [](const PlayerDataController& p_fighter) { return dynamic_cast<const AICombatant*>(&p_fighter) != nullptr; };
    const bool isOtherPlayer = !isEnemy(*p_target) && !p_target->isMe();
    // Offline there is nobody behind the other players, so hits on them are dropped.
    if (isOtherPlayer && gatewayHandler->isOffline()) return;
    // If ann shoots bob, ann is the witness; if a robot shoots bob, it is bob.
    const PlayerDataController& witness = isEnemy(p_owner) ? *p_target : p_owner;
    // Where a robot hits a robot, the witness is no player, and the host reports it.
    if (isEnemy(witness) ? gatewayHandler->isHost() : witness.isMe()) SendHit(GetPlayerID(*p_target), GetPlayerID(p_owner), p_damage);
}

// Hits that other players report count only after the host has checked them, and has reported them itself.
void BattleGameController::OnHitReported(const std::string& p_sender, const BattleAction& p_action) {
    // The host's reports are final and are applied at once, on the host too.
    if (gatewayHandler->IsHost(p_sender)) return DoHit(p_action);
    const Ref<PlayerDataController> victim = GetPlayerBase(p_action.hitUser);
    // Other clients wait for the host's own report. A victim who can no longer be found ends the
    // matter.
    if (!gatewayHandler->isHost() || !victim) return;
    // The callback keeps a copy of the hit, since it may run after the received record is gone.
    // The message it sends has the host as its sender and so takes the direct way above.
    hitValidator->Report(p_action.target, victim->object(), p_action.damage,
                         {this, [this, hit = BattleAction(p_action)] { SendHit(hit.hitUser, hit.target, hit.damage); }});
}

void BattleGameController::DoHit(const BattleAction& p_action) {
    const Ref<PlayerDataController> victim = GetPlayerBase(p_action.hitUser), shooter = GetPlayerBase(p_action.target);
    const Player player = victim.As<Fighter>(), scorer = shooter.As<Fighter>();
    const Ref<AICombatant> enemy = victim.As<AICombatant>();
    // False as well when the victim is neither a player nor an enemy, so past the next check
    // exactly one of the two is set.
    const bool isStanding = player ? !player->isDead : enemy && !enemy->isDead;
    if (isPeaceful() || !shooter || !isStanding) return;
    // All clients count the score here; the score channel then corrects those that differ from the
    // host.
    if (scorer) scorer->IncreaseScore(player ? HitScore(*player) : enemy->damageScore);
    PlayHitSound(victim->object(), shooter->object());
    Fighter::PlayHealthSound(*victim, false);
    // Damage from one's own blast has no direction to point to.
    if (player && player == mainPlayer && shooter != victim) ShowHitFrom(shooter->object());
    // Other clients stop here, because health reaches them through its own sync channel; lowering
    // it here too would count the hit twice.
    if (!gatewayHandler->isHost()) {
        if (enemy) enemy->AnimateTakeDamage();
        return;
    }
    // Players lose whole points and enemies the full amount: a damage of 7.5 takes 7 from a player
    // and 7.5 from an enemy.
    if (player) player->DecreaseHealth(std::trunc(p_action.damage), true);
    else enemy->OnTakeDamage(p_action.damage, &shooter->object());
    // Another hit may arrive before the death has been handled and send it again; the isDead
    // checks in DoDie and DestroyEnemy drop the repeat.
    if ((player ? player->currentHealth : enemy->currentHealth) <= 0) SendDie(p_action.hitUser, p_action.target);
}

void BattleGameController::PlayHitSound(const SceneObject& p_victim, const SceneObject&) const {
    Audio::Play("dari_lasertag_gethit_option", {.position = p_victim.position()});
}

void BattleGameController::ShowHitFrom(SceneObject& p_shooter) const {
    constexpr float SECONDS = 1.5f;
    // The mark is optional in a panel, and it no longer appears once the match is over.
    if (const Ref<DirectionMark> mark = playPanel().hitMark; mark && !isGameOver)
        mark->Point(mainPlayer->player().object(), p_shooter, mainCam, SECONDS);
}

void BattleGameController::DoDie(const BattleAction& p_action) {
    if (isPeaceful()) return;
    const Ref<PlayerDataController> victim = GetPlayerBase(p_action.hitUser);
    // Null if a robot did it or the killer has left: the death still counts, but nobody scores.
    const Player killer = GetPlayer(p_action.target);
    if (const Ref<AICombatant> enemy = victim.As<AICombatant>()) return DestroyEnemy(*enemy, killer);
    const Player player = victim.As<Fighter>();
    if (!player || player->isDead) return;
    player->timeOfDeath = std::max(p_action.playTime, 0.01f);  // 0 stands for a survivor
    player->IncreaseDeath(1);
    // Scored before TakeOut, whose OnPlayerOut lets a game mode react to the loss, so the points
    // are in by then.
    if (killer) ScoreDeath(*player, *killer);
    // Once the winner is decided, a late death must not cover the outcome with the lose panel.
    if (player == mainPlayer && !isWinnerDecided) {
        AllowInput(false);
        viewController->ShowLosePanel();
    }
    TakeOut(*player);
}

// Shared by deaths and by players who leave; the latter come straight here, without a counted
// death or a score.
void BattleGameController::TakeOut(Fighter& p_player) {
    p_player.OnDeath();
    // Renewed each time somebody goes out, because a player who is already out may have lost the
    // last mate to watch.
    viewController->losePanel->btnWatch->SetActive(!FindPlayersToWatch().empty());
    OnPlayerOut(p_player);
}

void BattleGameController::DestroyEnemy(AICombatant& p_enemy, const Player& p_killer) {
    // Keeps a repeated report from paying the killer twice.
    if (p_enemy.isDead) return;
    // Comes on top of the damageScore that DoHit gave for each hit.
    if (p_killer) p_killer->IncreaseScore(p_enemy.deathScore);
    if (p_killer) p_killer->IncreaseKill(1);
    p_enemy.OnDeath();
}

// A kill brings 100 points and counts as a kill; taking out a mate costs 300 and oneself 500, and
// neither counts.
void BattleGameController::ScoreDeath(Fighter& p_victim, Fighter& p_killer) {
    constexpr int KILL = 100, OWN_MATE = 300, OWN_GOAL = 500;
    // Must be tested first, because a player with a team is also a mate of themselves by AreMates.
    if (&p_victim == &p_killer) {
        p_killer.DecreaseScore(OWN_GOAL);
    } else if (AreMates(p_victim, p_killer)) {
        p_killer.DecreaseScore(OWN_MATE);
    } else {
        p_killer.IncreaseScore(KILL);
        p_killer.IncreaseKill(1);
    }
    if (&p_killer == mainPlayer.Get()) playPanel().SetKillNotice(DisplayName(p_killer), DisplayName(p_victim), true);
}

std::string BattleGameController::DisplayName(Fighter& p_player) {
    const UserData& user = *p_player.user();
    // Falls back to the login name, so the notice is never without a name unless both are empty.
    return user.name.empty() ? user.username : user.name;
}

bool BattleGameController::AreMates(const Fighter& p_one, const Fighter& p_other) const {
    // Players without a team are nobody's mates, though their playerTeam is equal.
    return p_one.playerTeam != TEAM_TYPE::NONE && p_one.playerTeam == p_other.playerTeam;
}

// ---- Teams

BattleGameController::PlayerList BattleGameController::GetTeamList(TEAM_TYPE p_team) const {
    // Filters a copy of the ranking, so the team keeps its order.
    PlayerList team = rankedPlayers();
    std::erase_if(team, [p_team](const Player& p_player) { return p_player->playerTeam != p_team; });
    return team;
}

int BattleGameController::GetRemainingPlayers(TEAM_TYPE p_team) const {
    return static_cast<int>(std::ranges::count_if(GetTeamList(p_team), [](const Player& p_player) { return !p_player->isDead; }));
}

TEAM_TYPE BattleGameController::GetWinningTeam() const {
    const bool isAStanding = GetRemainingPlayers(TEAM_TYPE::TEAM_A) > 0, isBStanding = GetRemainingPlayers(TEAM_TYPE::TEAM_B) > 0;
    // A winner needs the other team to be out entirely. With 2 against 1 still standing this is
    // NONE, just as when both teams are gone.
    if (isAStanding == isBStanding) return TEAM_TYPE::NONE;
    return isAStanding ? TEAM_TYPE::TEAM_A : TEAM_TYPE::TEAM_B;
}

// Returns the team mates who are still in play. To watch opponents would give away where they hide.
BattleGameController::PlayerList BattleGameController::FindPlayersToWatch() const {
    PlayerList mates;
    // Empty without a local player, whose team decides who may be watched.
    for (const Player& player : remotePlayers)
        if (!player->isDead && mainPlayer && AreMates(*mainPlayer, *player)) mates.push_back(player);
    return mates;
}

void BattleGameController::OnUISpectatePlayer() {
    // With nobody to watch, the view stays as it is. The pick is random, so it can fall on the
    // same mate again.
    if (const PlayerList players = FindPlayersToWatch(); !players.empty()) SetSpectatePlayer(*Random::Of(players));
}

// Whoever leaves a match between teams counts as eliminated. Hunters have no team.
bool BattleGameController::KeepsPlace(const Fighter& p_player) const {
    return gatewayHandler->isRoomStatePlaying && p_player.playerTeam != TEAM_TYPE::NONE;
}

void BattleGameController::OnPlayerLeft(Fighter& p_player) {
    // After the end the leaver is not taken out. The winner is fixed at once instead, without
    // waiting for _GameComplete to do it.
    if (isGameOver) DecideWinner();
    else if (gatewayHandler->isRoomStatePlaying) TakeOut(p_player);
    // While the room is still getting ready, too few players end the game: with a minPlayer of 2,
    // that is when one is left.
    if (gatewayHandler->isRoomStateReady && std::ssize(allPlayers()) < gameVO->minPlayer) GameComplete();
}

// ---- The end

void BattleGameController::GameComplete() {
    // exchange sets the flag and returns its old value, so a second call, such as from another
    // exit, does nothing.
    if (std::exchange(isGameOver, true)) return;
    if (isCompleted()) gatewayHandler->SendGameComplete();
    // Otherwise the countdown would go on over the outcome.
    StopRoutine("_GameStart");
    Audio::StopAll("dari_games_startgame");  // the other players may have left during the countdown
    AllowInput(false);
    if (mainPlayer) mainPlayer->DisableControl();
    StartRoutine(_GameComplete());
}

void BattleGameController::DecideWinner() {
    // The first call fixes the result; later deaths and exits leave it alone.
    if (!std::exchange(isWinnerDecided, true)) winner = GetWinningTeam();
}

// Whoever has been knocked out reads so until the results appear.
Routine BattleGameController::_GameComplete() {
    // Deaths reported within this half second still count, as the winner is normally decided only
    // after it. Two last opponents who knock each other out thus end in a draw.
    co_await Seconds(0.5f);
    DecideWinner();
    if (!viewController->losePanel->isShow()) viewController->HideAllPanels();
    playPanel().Show();
    playPanel().HideAllUI();
    ShowOutcome();
    playPanel().ShowResults(true);
    co_await Seconds(endDelay);
    viewController->HideAllPanels();
    ShowResults();
}

// The music of the match goes on.
void BattleGameController::ShowResults() {
    viewController->completePanel->Show();
    viewController->ShowPreview();
    currentLevel->HideLevel();
    for (const Player& player : allPlayers()) {
        player->DisableControl();                    // or shots that arrive late would still be heard
        player->player().object().SetActive(false);  // or they would stand in the empty sky
    }
}

// Sends one win for each member of the winning team, including those who were knocked out. Only
// the host does so, or three clients would report each win three times; a draw reports nothing.
void BattleGameController::ReportWins() {
    if (winner == TEAM_TYPE::NONE || !gatewayHandler->isHost()) return;
    for (const Player& player : allPlayers())
        if (player->playerTeam == winner)
            PlayerManager::playerData()->trackData.SendTrackGameAchievementComplete(gameVO->id, "win", 1, player->user()->username);
}

}  // namespace game::battle
