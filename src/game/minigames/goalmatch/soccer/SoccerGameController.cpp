/*
 * Runs a soccer match from the lobby to the results. Kicks, skills, goals and the start travel as
 * actions of syncGameAction, which OpenChannels maps to Do methods; the host turns what its ball,
 * players and clock report into pick-ups, steals, goals and the end of time. StartGame leads to a
 * countdown, KickOff and play, and a goal leads through MatchGoal back to the countdown, until
 * EndMatch. inPlay and isGameOver guard these steps against late or repeated calls. The channel
 * must exist before the ball, and the ball before the players, because each is bound to the one
 * before.
 */
#include "game/minigames/goalmatch/soccer/SoccerGameController.h"

#include <algorithm>
#include <iterator>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/avatar/Expression.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/minigames/goalmatch/soccer/HUDPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerEffects.h"
#include "game/minigames/goalmatch/soccer/SoccerSkillsPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerTouchControls.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game::goalmatch {

REGISTER(SoccerLevelController)
REGISTER(SoccerGameController)

Ref<SceneObject> SoccerLevelController::GetStart(TEAM_TYPE p_team, int p_number) const {
    const auto& starts = p_team == TEAM_TYPE::RED_TEAM ? redTeamPositions : blueTeamPositions;
    // The number wraps around: with three starts, number 3 gets start 0 again. The list must not
    // be empty, or the remainder would divide by zero.
    return starts[static_cast<std::size_t>(p_number) % starts.size()];
}

HUDPanel& SoccerGameController::hud() const { return *view().hudPanel; }

// ---- Before the match

void SoccerGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    Parent::StartLobby(p_mode);
    // ShowIntro checks lobbyController when it runs, since the lobby may be gone after these two
    // seconds.
    CallLater(2, Call<&SoccerGameController::ShowIntro>(this));
}

void SoccerGameController::ShowIntro() {
    if (lobbyController) NarrativeManager::Instance().CheckAndShowFutureSoccerIntro(menus->object().parent());
}

void SoccerGameController::OpenChannels() {
    constexpr int SMALL_MATCH = 6;  // players
    // Any size other than six players gets the larger pitch.
    currentLevel = gameVO->maxPlayer == SMALL_MATCH ? three_vs_three : five_vs_five;
    // Set before the clock is synced, so that the shared value starts at the full time.
    currentTimeRemaining = TotalTimer;
    syncMatchTime = MatchSyncValue<int>::Sync<SoccerSyncMatchTime>(*this, "matchTimer");
    MatchSyncValue<std::string>::Sync<SoccerSyncCountdown>(*this, "Countdown");

    using Channel = SoccerSyncGameAction;
    syncGameAction = Channel::Sync<Channel>(*this);
    const auto map = [this](const char* p_action, Callback<void(GameActionDAO&)> p_process, ActionSender p_sender) {
        // The last argument says who may send the action: PLAYER for what players do themselves,
        // HOST for what only the host decides. An action that is added needs the right one of the
        // two.
        syncGameAction->MapActionProcess(p_action, std::move(p_process), p_sender);
    };
    map(Channel::ACTION_KICK, Call<&SoccerGameController::DoKick>(this), ActionSender::PLAYER);
    map(Channel::ACTION_TACKLE, Call<&SoccerGameController::DoTackle>(this), ActionSender::PLAYER);
    map(Channel::ACTION_AIM_START, Call<&SoccerGameController::DoStartAim>(this), ActionSender::PLAYER);
    map(Channel::ACTION_AIM_END, Call<&SoccerGameController::DoEndAim>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SKILL, Call<&SoccerGameController::DoSkill>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SKILL_SUPERKICK, Call<&SoccerGameController::DoSuperKick>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SKILL_SWAP, Call<&SoccerGameController::DoSwap>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SKILL_STUNDISC, Call<&SoccerGameController::DoStun>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SKILL_TELEPORT, Call<&SoccerGameController::DoTeleport>(this), ActionSender::PLAYER);
    map(Channel::ACTION_PICKUP_BALL, Call<&SoccerGameController::DoPickUpBall>(this), ActionSender::HOST);
    map(Channel::ACTION_STEAL, Call<&SoccerGameController::DoSteal>(this), ActionSender::HOST);
    map(Channel::ACTION_WALL_COLLISION, Call<&SoccerGameController::DoWallEffect>(this), ActionSender::HOST);
    map(Channel::ACTION_UPDATE_SCORE, Call<&SoccerGameController::DoUpdateScore>(this), ActionSender::HOST);
    map(Channel::ACTION_GOAL, Call<&SoccerGameController::DoGoal>(this), ActionSender::HOST);
    map(Channel::ACTION_STARTGAME, Call<&SoccerGameController::DoStartGame>(this), ActionSender::HOST);
    map(Channel::ACTION_ENDGAME, Call<&SoccerGameController::DoEndGame>(this), ActionSender::HOST);
    map(Channel::ACTION_SERVER_CHECK, Call<&SoccerGameController::DoServerCheck>(this), ActionSender::HOST);
    map(Channel::ACTION_SET_HOST, Call<&SoccerGameController::DoSetHost>(this), ActionSender::HOST);
    SetLayerRules();
    CreateBall();
}

// The fence keeps players in, and lets the ball into the goals. Players do not collide: they could push the keeper over the goal line.
void SoccerGameController::SetLayerRules() {
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_BULLET, LayerHelper::LAYER_BUILDING);
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER);
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_PLAYER);
}

// The wall callback is bound to syncGameAction, so the channel must have been created before. The
// goal callbacks lead to OnTeamGoal, which sends score and scorer.
void SoccerGameController::CreateBall() {
    ballscript = Templates::Instantiate<BallScript>(mainBallTemplate);
    ballscript->AddSyncTransform("ball_id");
    ballscript->SetHost(isHost());
    ballscript->object().SetPosition(ballStartingPos->position());
    ballscript->OnRedTeamGoal = Call<&SoccerGameController::RedTeamGoal>(this);
    ballscript->OnBlueTeamGoal = Call<&SoccerGameController::BlueTeamGoal>(this);
    ballscript->OnWallCollision = Call<&SoccerSyncGameAction::SendWallCollision>(syncGameAction.Get());
}

void SoccerGameController::CallDestroy() {
    // The ball was instantiated here and is destroyed here; it may be null if the channels were
    // never opened.
    if (ballscript) ballscript->object().Destroy();
    redTeam_players.clear();
    blueTeam_players.clear();
    Parent::CallDestroy();
}

// ---- Players

SoccerGameController::Player SoccerGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const bool isMe = p_user->isMe;
    SoccerPlayerBaseController& player = *InstantiatePlayer<SoccerPlayerBaseController>(*this, p_user);
    // The cast succeeds only for the local player's class, so the other players' copies are not
    // connected to the touch controls.
    if (const auto main = Player(&player).As<SoccerPlayerController>()) main->BindControls(view());
    player.effects = effects;
    player.LoadCharacter(p_user->avatarData);
    player.locomotion()->SetRemoteCharacter(!isMe);
    player.ShowCharacter();
    player.AddUIHandler();
    player.SetName(p_user->name);
    player.ShowName(true);
    player.SetBall(ballscript);
    player.AddSyncTransformPosition(p_user->username, isMe);
    // Needs the loaded character, because the team's equipment is added to its model.
    SetTeamFromPlayId(player);
    player.Init();
    AddSkills(player);
    player.OnBallPickUp = Call<&SoccerGameController::OnPickUpBall>(this);
    player.OnPlayerSteal = Call<&SoccerGameController::OnPlayerSteal>(this);
    return &player;
}

// Red and blue take turns, in the order of the players' ids.
void SoccerGameController::SetTeamFromPlayId(SoccerPlayerBaseController& p_player) {
    // Places 0, 1, 2, 3 become red, blue, red, blue. Halving the place gives the start within the
    // team: 0, 0, 1, 1.
    const int number = gatewayHandler->GetPlace(*p_player.userData);
    const TEAM_TYPE team = number % 2 == 0 ? TEAM_TYPE::RED_TEAM : TEAM_TYPE::BLUE_TEAM;
    const bool isRed = team == TEAM_TYPE::RED_TEAM;
    p_player.SetTeam(team, OpponentOf(team));
    (isRed ? redTeam_players : blueTeam_players).emplace_back(&p_player);
    for (const Shared<AccessoriesVO>& part : isRed ? redTeamEquipment : blueTeamEquipment) p_player.character->modelController->AddPart(part);
    p_player.startPosition = currentLevel->GetStart(team, number / 2);
    p_player.SetToStartPosition();
}

// Puts everybody in their team again at the start, since somebody may have left the lobby after the players were created.
void SoccerGameController::FormTeams() {
    redTeam_players.clear();
    blueTeam_players.clear();
    for (const Player& player : allPlayers()) SetTeamFromPlayId(*player);
}

void SoccerGameController::AddSkills(SoccerPlayerBaseController& p_player) {
    // The local player gets the two chosen skills and the callbacks that send actions. The copies
    // of others get each skill the panel lists and no such callbacks, so they do not send actions
    // a second time.
    if (const auto main = Player(&p_player).As<SoccerPlayerController>()) return BindMainPlayer(*main);
    for (const Shared<SoccerSkillsVO>& skill : view().skillsPanel->skillsVO) p_player.AddSkill(*skill);
}

void SoccerGameController::BindMainPlayer(SoccerPlayerController& p_player) {
    SoccerSyncGameAction& channel = *syncGameAction;
    SoccerSkillsPanel& panel = *view().skillsPanel;
    // The skills must be set before the loop below, which connects the callbacks of those it finds
    // in p_player.skills.
    p_player.SetSkills(panel.GetSkill1(), panel.GetSkill2());
    view().touchControl->SetIconSkill1(panel.GetSkill1().displayIcon);
    view().touchControl->SetIconSkill2(panel.GetSkill2().displayIcon);

    // Messages name players by username. The lambdas below copy nameOf, since this local is gone
    // by the time they run.
    const auto nameOf = [](const SoccerPlayerBaseController& p_one) { return p_one.userData->username; };
    p_player.OnPlayerKick = Call<&SoccerSyncGameAction::SendKick>(&channel);
    p_player.OnPlayerTackle = Call<&SoccerSyncGameAction::SendTackle>(&channel);
    p_player.OnStartAim = Call<&SoccerSyncGameAction::SendAimStart>(&channel);
    p_player.OnEndAim = Call<&SoccerSyncGameAction::SendAimEnd>(&channel);
    p_player.OnSkillCast = {&channel, [&channel, name = nameOf(p_player)](int p_skill) { channel.SendSkill(name, p_skill); }};
    // Each cast picks one kind of skill and connects the callback for its result. A skill of
    // another kind is still announced through OnSkillCast.
    for (const Ref<BaseCharacterSkills>& skill : p_player.skills) {
        if (const auto kick = skill.As<SkillSuperKick>())
            kick->OnSuperKick = {&channel, [&channel, nameOf](auto& p_owner, float p_force) { channel.SendSuperKick(nameOf(p_owner), p_force); }};
        if (const auto disc = skill.As<SkillStunDisc>()) {
            disc->OnDiscHit = {&channel, [&channel, nameOf](auto& p_owner, auto& p_target, float p_seconds) {
                                   channel.SendStunHit(nameOf(p_owner), nameOf(p_target), p_seconds);
                               }};
            // A disc that hits nobody is sent as a stun without a target that lasts 0 seconds,
            // which the range check of the force accepts.
            disc->OnDiscLost = {&channel, [&channel, nameOf](auto& p_owner) { channel.SendStunHit(nameOf(p_owner), "", 0); }};
        }
        if (const auto disc = skill.As<SkillSwapDisc>())
            disc->OnSwapPosition = {&channel,
                                    [&channel, nameOf](auto& p_owner, auto& p_target) { channel.SendSwap(nameOf(p_owner), nameOf(p_target)); }};
        if (const auto disc = skill.As<SkillTeleportDisc>())
            disc->OnTeleportEnd = {&channel, [&channel, nameOf](auto& p_owner) { channel.SendTeleport(nameOf(p_owner)); }};
    }
}

void SoccerGameController::EnableMovement(bool p_enable) {
    for (const Player& player : allPlayers()) player->EnableMovement(p_enable);
}

// The match ends when a side has nobody left. Before the start, the others form new teams, if there is more than one of them.
void SoccerGameController::OnPlayerLeft(SoccerPlayerBaseController& p_player) {
    // Otherwise the ball would go on following a player who is no longer there.
    if (ballscript->onPlayerPossesion && p_player.ballControl->HasTheBall()) ballscript->BallRelease();
    const auto isMate = [&](const Player& p_other) { return p_other->playerTeam == p_player.playerTeam; };
    // Before the start, a side that is empty can still be filled: if the only blue player leaves
    // two red ones, FormTeams divides these anew. During the match, or with nobody else left, the
    // empty side is final.
    const bool isDecided = gatewayHandler->isRoomStatePlaying || remotePlayers.empty();
    // p_player must already be gone from allPlayers(), since the leaver would count as their own
    // mate.
    if (isDecided && std::ranges::none_of(allPlayers(), isMate)) EndMatch();
}

void SoccerGameController::OnBecomeHost() {
    if (isGameOver) return;
    // The ball changes over even before the match, but the announcement below waits: StartGame
    // sends it for a host who took over in the lobby.
    ballscript->SetHost(true);
    if (!gatewayHandler->isRoomStatePlaying) return;
    syncGameAction->SendPlayerHost(mainPlayer->userData->username);
}

// ---- Kick-off

void SoccerGameController::StartGame() {
    // Comes first, since the countdown and the results rely on the final teams and start places.
    FormTeams();
    playerCam->enabled = true;
    ResetScore();
    Audio::PlayMusic("dari_soccer_music");
    if (isHost()) syncGameAction->SendPlayerHost(mainPlayer->userData->username);
    StartMatchCountdown();
}

void SoccerGameController::ResetScore() {
    redTeamScore = blueTeamScore = 0;
    hud().UpdateScore(0, 0);
}

void SoccerGameController::ResetBallPosition() {
    // Reset comes before the move, so the ball is put on its spot only after its old state has
    // been cleared.
    ballscript->Reset();
    ballscript->object().SetPosition(ballStartingPos->position());
}

void SoccerGameController::ResetTeamPositions() {
    for (const Player& player : allPlayers()) {
        player->Reset();
        player->SetToStartPosition();
    }
}

void SoccerGameController::StartMatchCountdown() {
    // From here until KickOff, pick-ups, steals and goals are ignored.
    inPlay = false;
    countdownTxt = "";
    playerCam->follow = &mainPlayer->object();
    EnableMovement(false);
    hud().ShowOverlay(true);
    // The exchange reads EnterGame and clears it, so only the first countdown plays the entrance;
    // those after a goal get false.
    StartRoutine(_Countdown(std::exchange(EnterGame, false)));
}

Routine SoccerGameController::_Countdown(bool p_isFirst) {
    if (p_isFirst) {
        Audio::Play("dari_soccer_enterarena");
        Audio::PlayAmbience("esports_crowdbackground_1");
        Audio::StopAll("dari_soccer_playerscompete_opt2");
        co_await Seconds(gatewayHandler->WaitAfterServer(2));
    }
    co_await Seconds(1);
    hud().DisplayCountdown(true);
    Audio::Play("dari_games_startgame");
    // Each text stays for a second, so play starts five seconds after the wait above begins: one
    // of silence and four of texts. OnFrame puts countdownTxt on the screen.
    for (const char* text : {"3", "2", "1", "Start!"}) {
        countdownTxt = text;
        co_await Seconds(1);
    }
    // The host announces the start to bring along clients that are behind; the others do not wait
    // for it.
    if (isHost()) syncGameAction->SendStartGame();
    else KickOff();
}

// Called by this client's own countdown, or by the host's start if the client was busy: it may still count down, or even show the last goal.
void SoccerGameController::KickOff() {
    // Whichever of the two calls comes second finds inPlay set and does nothing.
    if (isGameOver || inPlay) return;
    DbLog::Log("START GAME");
    // A countdown left running would go on changing its text, and a MatchGoal left running would
    // reset the pitch in the middle of play.
    StopRoutines();
    // Still set if MatchGoal was stopped before it could reset the pitch, so this is made up for
    // here.
    if (ballscript->hasScored) ResetPitch();
    inPlay = true;
    // After a goal the camera may still follow the ball.
    playerCam->follow = &mainPlayer->object();
    hud().DisplayCountdown(false);
    hud().ShowOverlay(false);
    EnableMovement(true);
}

// ---- In play

void SoccerGameController::OnFrame() {
    Parent::OnFrame();
    if (!gatewayHandler || !gatewayHandler->isRoomStatePlaying || isGameOver) return;
    // Only the host counts; the others show the value that syncMatchTime brings them.
    if (isHost()) RunClock();
    hud().SetCountdown(countdownTxt);
    hud().UpdateMatchTimer(currentTimeRemaining);
}

void SoccerGameController::RunClock() {
    constexpr float CHECK_SECONDS = 10;
    // Stands before the test of inPlay, so the checks also go out during countdowns and goals. The
    // assignment in the argument restarts the ten seconds.
    if (Clock::realTime() - serverTime > CHECK_SECONDS) syncGameAction->SendServerCheck(serverTime = Clock::realTime());
    // Out of play the clock runs on only until the second it has begun is over, then stands still.
    if (!inPlay && second == 0) return;
    if ((second += Clock::delta()) >= 1) {
        // In play the rest is kept: 0.98 + 0.05 takes one second off and leaves 0.03, so no time
        // is lost over many frames. Out of play it becomes 0, which stops the clock at the test
        // above.
        second = inPlay ? second - 1 : 0;  // the second in which a goal falls still ends, and the next one begins with the kick-off
        currentTimeRemaining = std::max(currentTimeRemaining - 1, 0);
    }
    // If the time runs out while a goal is being cheered, the match ends only after the next
    // kick-off.
    if (inPlay && currentTimeRemaining < 1) syncGameAction->SendEndGame();
}

void SoccerGameController::OnPickUpBall(SoccerPlayerBaseController& p_player) {
    // Each client notices touches of the ball, but only the host's count. A player without user
    // data could not be named in the message.
    if (!isHost() || !inPlay || !p_player.userData) return;
    // Asked before the message goes out, while lastPlayerPossesion is still the one who kicked.
    // Their name is sent only for a save.
    const bool isSaved = ballscript->IsSavedBy(p_player);
    syncGameAction->SendBallOwner(p_player.userData->username, isSaved ? ballscript->lastPlayerPossesion->userData->username : "");
}

void SoccerGameController::OnPlayerSteal(SoccerPlayerBaseController& p_stealer, SoccerPlayerBaseController& p_victim) {
    if (!isHost() || !inPlay) return;
    syncGameAction->SendSteal(p_stealer.userData->username, p_victim.userData->username);
    // The host moves the ball at once, in addition to telling the others.
    p_stealer.ballControl->StealBall();
}

// The goal also counts when no player has held the ball, but not while the host is offline: the others could not defend it. Then the ball goes back.
void SoccerGameController::OnTeamGoal(TEAM_TYPE p_team) {
    if (!inPlay || isGameOver) return;
    // The score stays as it is and no goal is sent, so play simply goes on from the middle.
    if (gatewayHandler->isOffline() && !remotePlayers.empty()) return ResetBallPosition();
    const bool isRed = p_team == TEAM_TYPE::RED_TEAM;
    const auto last = ballscript->lastPlayerPossesion;
    if (!last) DbLog::Log("Player is Null");
    // The bool counts as 1 for one side and 0 for the other: at 2:1 a red goal sends 3:1. The
    // fields themselves change in DoUpdateScore.
    syncGameAction->SendScore(redTeamScore + isRed, blueTeamScore + !isRed);
    syncGameAction->SendGoal(last && last->userData ? last->userData->username : "");
}

void SoccerGameController::DoUpdateScore(GameActionDAO& p_action) {
    DbLog::Log(Text("Red Score: ", p_action.redScore, " : Blue Score ", p_action.blueScore));
    // Red scores in the blue goal, so the effect there is played. The comparison needs the old
    // scores and must come before they are overwritten; a score that is sent again plays nothing.
    if (p_action.redScore > redTeamScore) effects->PlayBlueGoalEffect();
    if (p_action.blueScore > blueTeamScore) effects->PlayRedGoalEffect();
    redTeamScore = p_action.redScore;
    blueTeamScore = p_action.blueScore;
    hud().UpdateScore(redTeamScore, blueTeamScore);
}

void SoccerGameController::DoGoal(GameActionDAO& p_action) {
    DbLog::Log("Goal Owner: " + p_action.hitUser);
    if (isGameOver) return;
    // Null if nobody is credited or the name is unknown. The goal is then shown without a name and
    // added to no player.
    const Player scorer = GetPlayer(p_action.hitUser);
    if (scorer) ++scorer->goals;
    if (scorer) scorer->character->ShowExpression(static_cast<int>(Expression::CHEER));
    hud().DisplayPlayerGoal(true, scorer ? scorer->playerName : "");
    Audio::Play("dari_soccer_scoregoal_opt2");
    Audio::Play("dari_soccer_crowdcheer");
    // Stops further goals, pick-ups and steals until the next kick-off.
    inPlay = false;
    // Tells KickOff that the pitch must be reset if it cuts this celebration short.
    ballscript->hasScored = true;
    playerCam->follow = &ballscript->object();  // the camera shows the ball in the goal
    EnableMovement(false);
    // Gives all clients the same time to show during the break.
    if (isHost()) syncMatchTime->SendTime();
    StartRoutine(MatchGoal());
}

Routine SoccerGameController::MatchGoal() {
    constexpr float CHEERING = 3;  // seconds
    hud().ShowOverlay(true);
    co_await Seconds(gatewayHandler->WaitAfterHost(CHEERING));
    // Everybody is back in place before the countdown starts, which turns the camera from the ball
    // to the local player again.
    ResetPitch();
    StartMatchCountdown();
}

// Used after the cheering, and by KickOff when that was cut short.
void SoccerGameController::ResetPitch() {
    ResetTeamPositions();
    ResetBallPosition();
    hud().DisplayPlayerGoal(false, "");
    Audio::Play("dari_soccer_respawn");
}

// ---- The end

void SoccerGameController::EndMatch() {
    constexpr float RESULT_SECONDS = 2;
    // The end can come both from the clock and from a side that has emptied; only the first one
    // counts.
    if (isGameOver) return;
    DbLog::Log("END GAME");
    // Otherwise a running MatchGoal would reset the pitch and begin a new countdown behind the
    // result.
    StopRoutines();
    Audio::StopAll("dari_games_startgame");  // one side may have left during the countdown
    currentTimeRemaining = 0;
    gatewayHandler->SendGameComplete();
    isGameOver = true;
    inPlay = false;
    EnableMovement(false);
    hud().DisplayCountdown(false);
    hud().DisplayPlayerGoal(false, "");
    // Done here because OnFrame no longer updates the display once isGameOver is set.
    hud().UpdateMatchTimer(0);
    hud().ShowMatchResult(true, LeaderOf(redTeamScore, blueTeamScore));
    Audio::Play("dari_soccer_gameover_opt3");
    Audio::StopAmbience();
    // Leaves the winner on the screen for two seconds before the result panel comes up.
    CallLater(RESULT_SECONDS, Call<&SoccerGameController::ShowResults>(this));
}

void SoccerGameController::ShowResults() {
    view().ShowCompletePanel();
    view().resultPanel->DisplayTotalScores(redTeamScore, blueTeamScore, mainPlayer->playerTeam);
    // Lists the teams as FormTeams and later departures have left them, with the goals that DoGoal
    // has counted.
    view().resultPanel->DisplayMatchResult(redTeam_players, blueTeam_players);
}

}  // namespace game::goalmatch
