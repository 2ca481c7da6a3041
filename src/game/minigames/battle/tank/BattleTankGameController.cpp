/*
 * Runs a tank match from the equipment choice to the results. GenerateFighter builds a tank for
 * each user: the local one sends its transform, shots and parts, and the others follow what
 * arrives over the channels. OpenChannels connects the incoming actions to the Do and Sync methods
 * and to the handlers of items and blocks. When a tank is out, OnPlayerOut updates the counts and
 * ends the match once a team is empty, after which ShowOutcome and ShowResults present the winner.
 */
#include "game/minigames/battle/tank/BattleTankGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/battle/screens/BattleCompletePanel.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game::battle {

REGISTER(BattleTankItemPickupController)
REGISTER(BattleTankItemsHandler)
REGISTER(BattleTankLevelController)
REGISTER(BattleTankGameController)

void BattleTankGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    equipmentPanel->AddTo(*viewController);
    SetLevel(*teamVSLevel);
}

void BattleTankGameController::ScreenReady() {
    const auto preview = viewController->playerPreviewPanel.As<BattlePlayerPreviewPanel>();
    // The preview gets the current picks of the equipment pages before the parent makes the screen
    // ready.
    for (std::size_t page = 0; page < equipmentPanel->pages.size(); ++page) preview->SetWeapon(equipmentPanel->GetPick(page));
    Parent::ScreenReady();
}

void BattleTankGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    Parent::StartLobby(p_mode);
    // The intro is delayed, and ShowTankGameIntro checks the room again then, so it is left out if
    // the room has become ready meanwhile.
    CallLater(2, Call<&BattleTankGameController::ShowTankGameIntro>(this));
}

void BattleTankGameController::ShowTankGameIntro() {
    if (!gatewayHandler->isRoomStateReady) NarrativeManager::Instance().CheckAndShowTankGameIntro(viewController->object().parent());
}

// ---- Players

BattleTankGameController::Player BattleTankGameController::GenerateFighter(const Shared<UserData>& p_user) {
    const bool isMe = p_user->isMe;
    BattleTankPlayerController& tank = *InstantiatePlayer<BattleTankPlayerController>(*this, p_user);
    tank.AddUIHandler("Games/Battle/Tank/Display").As<BattleTankCharacterUIHandler>()->ownRim->SetActive(isMe);
    tank.SetName(DisplayName(tank));
    tank.ShowName(false);
    // A new tank starts with no charge and with its controls locked.
    tank.Reset();
    tank.DisableControl();
    tank.AddSyncTransform(p_user->username, isMe);
    // The turret turns apart from the hull, so it has a transform sync of its own under a separate
    // name, such as "ann_turret" for the user "ann".
    const Ref<SFSSyncTransform> turret =
        SFSSyncTransform::Sync(tank.tankLocomotion()->tankHead, p_user->username + "_turret", isMe, SFSSyncMode::EXTRAPOLATION);
    // The head sits on the tank, whose own sync already carries the position.
    turret->isSyncPos = false;
    tank.SetWeapon(raycastLayer);
    tank.OnActionHitTarget = Call<&BattleTankGameController::OnActionHitTarget>(this);
    if (isMe) {
        // Just the local tank reports its force; the copies on other clients receive it in
        // DoApplyShootForce.
        tank.OnActionApplyShootForce = {this, [this](BattleTankPlayerController&, float p_force) { syncGameAction->SendShootForce(p_force); }};
        tank.tankInput()->SetJoystickComponents(tankPanel().joystickMovement, tankPanel().joystickAiming);
    } else {
        auto& process = tank.syncTransform->AddSyncProcess<SFSSyncVehicleProcess>();
        process.rigid = tank.locomotion->rigid;
        // The locomotion skips kinematic bodies in UpdateMovement and UpdateRotation, so it does
        // not work against the synced movement of a copy.
        process.rigid->isKinematic = true;
    }
    return &tank;
}

void BattleTankGameController::SetTeamByID(Fighter& p_player) {
    constexpr float APART = 3.2f;  // metres
    PlayerDataController& tank = p_player.player();
    // Even numbers go to team A and odd ones to team B, and half the number is the place within
    // the team: number 5 is place 2 of team B.
    const int number = gatewayHandler->GetPlace(*tank.userData), place = number / 2;
    p_player.SetTeam(number % 2 == 0 ? TEAM_TYPE::TEAM_A : TEAM_TYPE::TEAM_B);
    // The level must have a start point for both teams.
    const SceneObject& start = *currentLevel->GetTeamPositions().at(p_player.playerTeam == TEAM_TYPE::TEAM_A ? 0 : 1);
    // Mates line up alternately on both sides of the start point: places 0, 1, 2, 3 and 4 stand at
    // 0, -3.2, 3.2, -6.4 and 6.4 metres.
    const float side = static_cast<float>((place + 1) / 2) * (place % 2 == 0 ? APART : -APART);
    tank.object().SetPlace(start.position() + start.right() * side, start.rotation());
}

void BattleTankGameController::SetSpectatePlayer(Fighter& p_player) {
    // The first target makes the camera jump to its place. On a later change it glides there
    // through the smoothing in its physics step.
    const bool isFirst = cameraController->targets.empty();
    cameraController->targets = {&p_player.player().object()};
    if (isFirst) cameraController->SetStartPositionAndSize();
}

// ---- The match

void BattleTankGameController::OnStartShown() { Audio::Play("tank_battlestartmessage"); }

void BattleTankGameController::OpenChannels() {
    using Channel = BattleTankSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    // The sender is passed on beside the record, since any player may report a hit, whereas a
    // death is taken from the host alone.
    syncGameAction->MapActionProcess(Channel::ACTION_HIT, {this, [this](TankActionDAO& p_hit) { OnHitReported(p_hit.user, p_hit); }});
    syncGameAction->MapActionProcess(Channel::ACTION_DIE, Call<&BattleTankGameController::DoDie>(this), ActionSender::HOST);
    syncGameAction->MapActionProcess(Channel::ACTION_SHOOT_FORCE, Call<&BattleTankGameController::DoApplyShootForce>(this));

    syncGameItem = BattleTankSyncGameItem::Sync<BattleTankSyncGameItem>(*this);
    syncGameItem->MapActionProcess(BattleTankSyncGameItem::ACTION_EQUIP, Call<&BattleTankGameController::SyncActionEquip>(this));
    // The callback is in place before the handler gets its channel, so no early pickup can miss
    // it.
    itemsHandler->EventCollected = Call<&BattleTankGameController::OnPlayerCollectedItem>(this);
    itemsHandler->Init(*this, *syncGameItem);

    syncGameBlock = BattleTankSyncGameBlocks::Sync<BattleTankSyncGameBlocks>(*this);
    // Has to come before SetupInitItems, whose requests use the controller and channel stored by
    // Init. On a client that is not the host, those requests send nothing.
    teamVSLevel->blocksHandler->Init(*this, *syncGameBlock);
    teamVSLevel->blocksHandler->SetupInitItems();
}

// The last host may have left before it had set up the bricks, and nobody could shoot them away.
void BattleTankGameController::OnBecomeHost() {
    Parent::OnBecomeHost();
    // Blocks that a former host has set up already have an id and are skipped.
    teamVSLevel->blocksHandler->SetupInitItems();
}

void BattleTankGameController::SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) {
    syncGameAction->SendHit(p_victim, p_shooter, p_damage);
}

void BattleTankGameController::SendDie(const std::string& p_victim, const std::string& p_killer) {
    syncGameAction->SendDie(p_victim, p_killer, playTime);
}

void BattleTankGameController::DoHit(const BattleAction& p_action) {
    // In a hit, hitUser is the victim and target the shooter. If either tank is gone, for instance
    // because its player left, the hit is dropped.
    if (!GetTank(p_action.hitUser)) return DbLog::LogError("DoHit null user: " + p_action.hitUser);
    if (!GetTank(p_action.target)) return DbLog::LogError("DoHit null shooter: " + p_action.target);
    Parent::DoHit(p_action);
}

void BattleTankGameController::DoDie(const BattleAction& p_action) {
    // Unlike a hit, a death with an unknown killer is logged and still carried out, because the
    // victim has to go out either way.
    if (!GetTank(p_action.target)) DbLog::LogError("DoDie null killer: " + p_action.target);
    Parent::DoDie(p_action);
}

void BattleTankGameController::PlayHitSound(const SceneObject& p_victim, const SceneObject&) const {
    Audio::Play("tank_gethit", {.position = p_victim.position()});
}

int BattleTankGameController::HitScore(const Fighter& p_victim) const {
    // The victim must be a tank; the cast throws std::bad_cast for any other fighter.
    return dynamic_cast<const BattleTankPlayerController&>(p_victim).hitScoreValue;
}

void BattleTankGameController::GameReadyToStart() {
    // The teams are formed before the parent goes on with the start.
    FormTeams();
    Parent::GameReadyToStart();
    // The parent's start may already have ended the game, and a client without a tank of its own
    // has no parts to send.
    if (!isGameOver && mainPlayer) SendActionEquip();  // every client has created its copy of the tank by now
}

BattleTankPlayPanel& BattleTankGameController::tankPanel() const { return dynamic_cast<BattleTankPlayPanel&>(playPanel()); }

void BattleTankGameController::ShowPlayPanel() {
    Audio::Play("tank_enterarena");
    Parent::ShowPlayPanel();
    tankPanel().ShowTeamVS();
    // Both counts are filled in at once, as later OnPlayerOut refreshes just the team that lost a
    // tank.
    ShowRemaining(TEAM_TYPE::TEAM_A);
    ShowRemaining(TEAM_TYPE::TEAM_B);
}

void BattleTankGameController::ShowRemaining(TEAM_TYPE p_team) {
    tankPanel().SetPlayerRemaining(p_team, GetRemainingPlayers(p_team), static_cast<int>(GetTeamList(p_team).size()));
}

void BattleTankGameController::OnPlayerOut(Fighter& p_player) {
    ShowRemaining(p_player.playerTeam);
    // One empty team is enough to end the match, whichever it is.
    if (GetRemainingPlayers(TEAM_TYPE::TEAM_A) == 0 || GetRemainingPlayers(TEAM_TYPE::TEAM_B) == 0) GameComplete();
}

// ---- The parts of each tank

void BattleTankGameController::SendActionEquip() {
    std::vector<std::string> parts;
    // A page without a pick still adds an entry, so the list has one part for each page, in page
    // order.
    for (const MinigameEquipmentPage& page : equipmentPanel->pages) parts.push_back(page.pick ? page.pick->id : MinigameEquipmentPanel::NOTHING);
    syncGameItem->EquipItem(Join(parts, ","));
}

// Parts are named by their ids in the catalogue, so that no player can make others load any other template.
void BattleTankGameController::SyncActionEquip(const TankItemActionDAO& p_action) {
    const Ref<BattleTankPlayerController> tank = GetTank(p_action.user);
    // The message may come from a player who has no tank here.
    if (!tank) return;
    for (const std::string_view part : Split(p_action.equip, ",")) tank->SetEquipItem(ItemManager::GetItem<AccessoriesVO>(std::string(part)));
}

void BattleTankGameController::DoApplyShootForce(const TankActionDAO& p_action) {
    // OnSpawnBullets reads this value when the copy fires, so the force has to arrive before the
    // shot. The shooter therefore sends it first.
    if (const Ref<BattleTankPlayerController> tank = GetTank(p_action.user)) tank->currentLaunchForce = p_action.force;
    else DbLog::LogError("DoApplyShootForce null user: " + p_action.user);
}

void BattleTankGameController::OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item) {
    // A pickup may be reported without a player or for a tank that has just died; neither is
    // healed.
    if (p_player && !p_player->isDead && p_item.type == PICKUP::HEALTH) p_player->IncreaseHealth(static_cast<float>(p_item.value), true);
}

// ---- The end

void BattleTankGameController::ShowOutcome() {
    // Against the computer, the result depends on whether team A still has a tank. Without a mode,
    // the match counts as one between teams.
    const bool isAgainstComputer = currentGameMode && currentGameMode->type == MODE_TYPE::VS_AI;
    if (isAgainstComputer) tankPanel().SetVSAIResults(GetRemainingPlayers(TEAM_TYPE::TEAM_A) > 0);
    else tankPanel().SetVSTeamResults(winner);
}

void BattleTankGameController::ShowResults() {
    Parent::ShowResults();
    PlayerManager::playerData()->trackData.SendTrackGameComplete(gameVO->id);
    // The list for the panel starts with team A, followed by team B.
    PlayerList players = teamAPlayers();
    std::ranges::copy(teamBPlayers(), std::back_inserter(players));
    // The level's complete panel must be a BattleCompletePanel, or the cast throws.
    dynamic_cast<BattleCompletePanel&>(*viewController->completePanel).SetResults(winner, players);
    ReportWins();
}

}  // namespace game::battle
