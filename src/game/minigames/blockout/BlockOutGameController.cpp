/*
 * Runs a match from the choice of power-ups to the result list. The local player's board raises
 * events that are sent through syncGameAction, and the received actions come back to the Do
 * handlers, which look up the player by user and change that player's board. Changes of score,
 * lines and meter then flow from the boards to the displays behind viewControl(). The goal and the
 * equipped power-ups have to be set before the players are generated, since they are handed over
 * at that point. CompleteGame sets isGameOver once, which also stops the delayed steps of the
 * start.
 */
#include "game/minigames/blockout/BlockOutGameController.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/data/Find.h"
#include "engine/data/Names.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/core/ServerConfig.h"
#include "game/minigames/blockout/BlockOutEquipPanel.h"
#include "game/minigames/blockout/BlockOutPlayerInput.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"
#include "game/ui/StatusBanner.h"

namespace game::blockout {

REGISTER(BlockOutGameHandler)
REGISTER(BlockOutGameController)

using Sounds = BlockOutSoundConfig;
using Channel = BlockOutSyncGameAction;

// The passed arguments are ignored; the result is a fixed list in which a flag is followed by its
// value.
BlockOutGameHandler::Names BlockOutGameHandler::GetTestHostArguments(const Names&) {
    return {"-n", "_host_test", "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "TestMultiplayerRoom", "-rp", "", "-dt", "BOBMode_SpeedBlocks"};
}

// ---- Before the match

void BlockOutGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    MatchGameController::Init(p_handler, p_game);
    BlockOutEquipPanel& equipPanel = *viewControl().equipPanel;
    // The preset is loaded into the panel first and then read back from it, so that a player who
    // never opens the panel still starts with valid slots. Later choices arrive through
    // OnEventSetEquip.
    equipPanel.SetPresetPowerUpEquip();
    OnSetEquip(equipPanel.powerUpIndex[0], equipPanel.powerUpIndex[1]);
    viewControl().OnEventSetEquip = Call<&BlockOutGameController::OnSetEquip>(this);
    // A debug panel that the board already has is kept.
    if (!mainPlayerBoard->debugPanel) mainPlayerBoard->debugPanel = viewControl().debugPanel;
    gameCamera->SetCameraZoomBasis(mainPlayerBoard->cameraZoomBasis);
    gameCamera->SetUICamera(Camera::Of(LayerHelper::LAYER_UI));
    HideAllBoards();
}

// Only stores the choice. GenerateMainPlayer equips it and StartGame tells the other clients, so a
// choice has to arrive before these steps. The numbers are cast unchecked and have to be values of
// PowerUp_Name.
void BlockOutGameController::OnSetEquip(int p_first, int p_second) {
    equippedSlot1 = static_cast<PowerUp_Name>(p_first);
    equippedSlot2 = static_cast<PowerUp_Name>(p_second);
}

void BlockOutGameController::StartLobby(const Shared<MinigameModeVO>& p_mode) {
    MatchGameController::StartLobby(p_mode);
    SetUpLevel(p_mode);
}

// The mode is recognized by its display name, so renaming it means changing this text too. With
// the default values the goal drops from 40 lines to 20. A null mode or another one leaves the
// goal as it is.
void BlockOutGameController::SetUpLevel(const Shared<MinigameModeVO>& p_mode) {
    if (p_mode && p_mode->displayName == "Speed Blocks") goalLineClears = speedBlocksGoalLines;
}

Shared<BlockOutPowerUpVO> BlockOutGameController::FindPowerUp(PowerUp_Name p_name) const {
    return FindWhere(powerUps, [&](const auto& p_powerUp) { return p_powerUp->powerUpName == p_name; });
}

void BlockOutGameController::OpenChannels() {
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_SPAWN_BLOCK, Call<&BlockOutGameController::DoSpawnBlock>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_MOVE_BLOCK, Call<&BlockOutGameController::DoMoveBlock>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_BLOCK_ACTIONS, Call<&BlockOutGameController::DoBlockAction>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SOFT_DROP, Call<&BlockOutGameController::DoSoftDropBlock>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SET_BLOCK, Call<&BlockOutGameController::DoSetBlockToBoard>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_USE_POWERUP, Call<&BlockOutGameController::DoUsePowerUp>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_SET_POWERUP_SLOTS, Call<&BlockOutGameController::DoSetRemotePowerUpSlots>(this));
    // The order of these actions has to be the same on all clients, because JudgeEnd decides by
    // which reports have already come in.
    syncGameAction->MapActionProcess(Channel::ACTION_GAME_OVER, Call<&BlockOutGameController::DoSetPlayerGameOver>(this), ActionSender::PLAYER,
                                     ActionOrder::SERVER);
}

// Score, lines and meter are reported for local and remote boards alike, since both have displays
// here. The events that send actions are connected for the local player alone; a remote copy
// changes only through received actions and must not send them again.
Ref<BlockOutGameController::Player> BlockOutGameController::GeneratePlayer(const Shared<UserData>& p_user) {
    const Ref<Player> player = InstantiatePlayer<Player>(*this, p_user, object());
    player->SetPowerUpRefs(powerUps);
    player->SetGoalLines(goalLineClears);
    player->OnEventUpdateScore = Call<&BlockOutGameController::OnUpdateScore>(this);
    player->OnEventUpdateLinesClear = Call<&BlockOutGameController::OnUpdateLinesClear>(this);
    player->OnEventUpdatePowerMeter = Call<&BlockOutGameController::OnUpdatePowerMeter>(this);
    player->SetGrid();
    if (p_user->isMe) GenerateMainPlayer(*player);
    else GenerateRemotePlayer(*player);
    return player;
}

// Events that need nothing but sending go straight to the channel. Those that also play a sound,
// change the timer or update a text take the way through this controller.
void BlockOutGameController::GenerateMainPlayer(Player& p_player) {
    Channel& channel = *syncGameAction;
    p_player.playerInput->Init(viewControl());
    p_player.OnEventSpawnBlock = Call<&Channel::SendSpawnBlock>(&channel);
    p_player.OnEventMoveBlock = Call<&Channel::SendMoveBlock>(&channel);
    p_player.OnEventBlockActions = Call<&BlockOutGameController::OnBlockActions>(this);
    p_player.OnEventSoftDrop = Call<&Channel::SendSoftDrop>(&channel);
    p_player.OnEventSetBlock = Call<&Channel::SendSetBlock>(&channel);
    p_player.OnEventUsePowerUp = Call<&BlockOutGameController::OnUsePowerUp>(this);
    p_player.OnEventGameOver = Call<&BlockOutGameController::OnGameOver>(this);
    p_player.OnEventUpdateCombo = Call<&BlockOutGameController::OnUpdateCombo>(this);
    p_player.AssignBoard(*mainPlayerBoard);
    // Equipping comes before the icons, which are read from the player's slots. InitEvents stays
    // last, when the board, the slots and the callbacks are in place.
    p_player.EquipPowerUps(FindPowerUp(equippedSlot1), FindPowerUp(equippedSlot2));
    viewControl().SetPowerUpIcons(p_player.powerUpSlot1, p_player.powerUpSlot2);
    p_player.InitEvents();
}

void BlockOutGameController::GenerateRemotePlayer(Player& p_player) {
    // Takes the first board without a player. The search result is used unchecked, so remoteBoards
    // needs a free board for each further player.
    p_player.AssignBoard(**std::ranges::find_if(remoteBoards, [](const auto& p_board) { return !p_board->assigned_player; }));
    viewControl().hud().AssignRemotePlayerToBoardUI(p_player);
}

// ---- The start

void BlockOutGameController::StartGame() {
    StatusBanner::isAtBottom = true;  // new pieces appear at the top of the board
    gameCamera->UpdateCameraSize();
    PlaceRemoteBoards();
    Audio::StopMusic();
    // The boards stay hidden from Init until here, when the remote ones have reached their places.
    ShowAllBoards();
    viewControl().hud().SetGoalText(goalLineClears);
    // The other clients need this for the icons beside their copy of this board.
    syncGameAction->SendSetPowerUpSlots(equippedSlot1, equippedSlot2);
    Audio::Play(Sounds::ENTER_ARENA);
    CallLater(gatewayHandler->WaitAfterServer(0.5f), Call<&BlockOutGameController::StartGameCountDown>(this));
}

// Chooses the places of the other players' boards. The fewer players there are, the larger are the boards.
void BlockOutGameController::PlaceRemoteBoards() {
    // The entries of remotePlaces have to be ordered from few places to many, and the last one has
    // to suffice for a full match, since the result is used unchecked. With groups of 1, 3 and 7
    // places and two other players, the group of 3 is taken. With no other players the first group
    // matches and the loop does nothing.
    const auto hasEnough = [&](const auto& p_places) { return p_places->children().size() >= remotePlayers.size(); };
    const auto& places = (*std::ranges::find_if(remotePlaces, hasEnough))->children();
    for (std::size_t i = 0; i < remotePlayers.size(); ++i) {
        BlockOutBoard& board = *remotePlayers[i]->board;
        board.MoveTo(*places[i]);
        // The bottom edge is read after the move, so that the display lands at the board's new
        // place.
        viewControl().hud().PlaceRemoteBoardUI(remotePlayers[i]->userData->username, board.bottom());
    }
}

void BlockOutGameController::StartGameCountDown() {
    // The match can end during the wait, for example when all others leave. The later steps of the
    // start repeat this check for the same reason.
    if (isGameOver) return;
    MinigameCountdown& countDown = *viewControl().hud().countDown;
    // Both callbacks are set before Play. The music starts at the go signal, while input and the
    // timer wait for the end of the countdown.
    countDown.EventGo = Call<&BlockOutGameController::StartMusic>(this);
    countDown.EventFinished = Call<&BlockOutGameController::MainPlayerStartGame>(this);
    countDown.Play();
}

void BlockOutGameController::StartMusic() {
    if (!isGameOver) Audio::PlayMusic(Sounds::MUSIC_BACKGROUND);
}

void BlockOutGameController::MainPlayerStartGame() {
    if (isGameOver) return;
    isMainPlayerTimerOn = true;
    mainPlayer->playerInput->EnableInput();
    mainPlayer->PlayerStartGame();
}

// Counts from the end of the countdown until the local player's end or the end of the match.
// CompleteGame passes the sum on as the time played.
void BlockOutGameController::OnFrame() {
    MatchGameController::OnFrame();
    if (!isMainPlayerTimerOn) return;
    mainPlayerTimer += Clock::delta();
    viewControl().hud().SetTimerText(mainPlayerTimer);
}

// ---- Events of the local player's board

void BlockOutGameController::OnBlockActions(Block_Actions p_action) {
    // The table is indexed by the enum, so its entries have to keep the order of Block_Actions,
    // and a new action needs an entry.
    static constexpr EnumTable<Block_Actions, const char*> SOUNDS({"", Sounds::PIECE_ROTATE, Sounds::PIECE_HARD_DROP, Sounds::PIECE_SWAP});
    syncGameAction->SendBlockActions(p_action);
    // The sound is played here and not in DoBlockAction, which also runs for remote players; their
    // moves stay silent.
    Audio::Play(SOUNDS[p_action]);
}

void BlockOutGameController::OnUsePowerUp(PowerUp_Name p_name) {
    static constexpr EnumTable<PowerUp_Name, const char*> SOUNDS(
        {"", Sounds::USE_BOOST_BOMB, Sounds::USE_BOOST_SHIELD, Sounds::USE_ATTACK_LIGHTNING, Sounds::USE_ATTACK_FASTFORWARD});
    Audio::Play(SOUNDS[p_name]);
    // A second shield used while the loop is still playing doesn't start another one on top of it.
    if (p_name == PowerUp_Name::SHIELD && !Audio::IsPlaying(Sounds::SHIELD_LOOP)) Audio::Play(Sounds::SHIELD_LOOP);
    syncGameAction->SendUsePowerUp(p_name);
}

// Stops the clock at once, but the reported state is not final: DoSetPlayerGameOver judges it when
// the action comes back.
void BlockOutGameController::OnGameOver(Player_State p_state, int p_lines, int p_score) {
    isMainPlayerTimerOn = false;
    if (p_state == Player_State::KNOCKOUT) Audio::Play(Sounds::LIMIT_REACHED);
    syncGameAction->SendPlayerEndStatus(p_state, p_lines, p_score);
}

void BlockOutGameController::OnUpdateCombo(float p_combo) {
    viewControl().hud().SetComboText(p_combo);
    // A new combo cuts off the sounds of the previous one, so that two series don't overlap. The
    // fraction is dropped: 2.5 gives two sounds.
    StopRoutine("PlayComboTextSFX");
    if (p_combo >= 1) StartRoutine(PlayComboTextSFX(Truncate(p_combo)));
}

Routine BlockOutGameController::PlayComboTextSFX(int p_combo) {
    for (int i = 0; i < p_combo; ++i) {
        Audio::Play(Sounds::COMBO_SINGLE);
        co_await Seconds(0.15f);
    }
}

// ---- Events of all boards

void BlockOutGameController::OnUpdateScore(Player& p_player, float p_score) {
    // Only remote players have such a display, so a null result stands for the local player. The
    // other events of all boards tell the two apart in the same way.
    if (const auto label = viewControl().hud().FindRemotePlayerBoardUI(p_player.userData->username)) return label->SetScoreText(p_score);
    viewControl().hud().SetScoreText(p_score);
    if (p_score > 0) Audio::Play(Sounds::SCORE_COUNTER);
}

void BlockOutGameController::OnUpdateLinesClear(Player& p_player, float p_lines, float p_newLines) {
    // These two concern all players and so come before the early return for remote ones. They read
    // linesCleared from the players and not p_lines, so a player has to update that field before
    // raising this event.
    CompareScore();
    HurryMusic();
    if (const auto label = viewControl().hud().FindRemotePlayerBoardUI(p_player.userData->username)) return label->SetLinesText(p_lines);
    viewControl().hud().SetLinesText(p_lines);
    if (p_newLines > 0) Audio::Play(Sounds::LINE_CLEAR);
}

void BlockOutGameController::OnUpdatePowerMeter(Player& p_player, float p_value, float p_limit) {
    if (const auto label = viewControl().hud().FindRemotePlayerBoardUI(p_player.userData->username)) label->SetPowerMeter(p_value, p_limit);
    else viewControl().SetPowerMeter(p_value, p_limit);
}

// Players who are more than five lines behind their rival fill their meter a little faster. The rival is the first of the others by slot, so that
// all clients agree.
void BlockOutGameController::CompareScore() {
    constexpr float FAR_BEHIND = 5;
    const std::vector<Ref<Player>> players = allPlayers();
    if (players.size() < 2) return;
    for (const Ref<Player>& player : players) {
        // The first player is compared with the second, and the others with the first. If the
        // first has 12 lines, a player with 6 is losing, since 12 > 11, but one with 7 is not,
        // since 12 > 12 is false.
        const Ref<Player>& rival = player == players.front() ? players[1] : players.front();
        player->UpdatePlayerIsLosing(rival->linesCleared > player->linesCleared + FAR_BEHIND);
    }
}

// Plays the music faster when the first player nears the goal.
void BlockOutGameController::HurryMusic() {
    // This is the pitch at the goal, and the pitch rises evenly towards it. With 20 of 40 lines
    // the share is 0.5 and the pitch 1.075. Nothing caps the share, so 42 of 40 lines would give
    // 1.1575.
    constexpr float FASTEST = 1.15f;
    float most = 0;
    for (const Ref<Player>& player : allPlayers()) most = std::max(most, player->linesCleared / player->goalLines);
    for (const Ref<Sound>& sound : Audio::sounds())
        if (sound->id == Sounds::MUSIC_BACKGROUND) sound->pitch = 1 + (FASTEST - 1) * most;
}

// ---- Handlers of the channel's actions, which also receive the local player's own

void BlockOutGameController::DoSpawnBlock(GameActionDAO& p_action) {
    // An action whose user has no player here is dropped without a message. The handlers for
    // moving, block actions, dropping and setting do the same.
    if (const auto player = GetPlayer(p_action.user)) player->SpawnBlock(p_action.forID1, p_action.forID2);
}

void BlockOutGameController::DoMoveBlock(GameActionDAO& p_action) {
    if (const auto player = GetPlayer(p_action.user))
        player->MoveBlock(static_cast<Move_Direction>(p_action.forID1), static_cast<BlockMove_Config>(p_action.forID2));
}

void BlockOutGameController::DoBlockAction(GameActionDAO& p_action) {
    if (const auto player = GetPlayer(p_action.user)) player->BlockActions(static_cast<Block_Actions>(p_action.forID1));
}

void BlockOutGameController::DoSoftDropBlock(GameActionDAO& p_action) {
    // forBool is a number that serves as a flag here; DoSetPlayerGameOver reads the score from the
    // same field.
    if (const auto player = GetPlayer(p_action.user)) player->SoftDrop(p_action.forBool == 1);
}

void BlockOutGameController::DoSetBlockToBoard(GameActionDAO& p_action) {
    if (const auto player = GetPlayer(p_action.user)) player->SetBlockToBoard(p_action.forID1, p_action.forID2, p_action.target);
}

void BlockOutGameController::DoSetRemotePowerUpSlots(GameActionDAO& p_action) {
    // The local player's own action finds no display and ends here; those icons were set in
    // GenerateMainPlayer.
    if (const auto label = viewControl().hud().FindRemotePlayerBoardUI(p_action.user))
        label->SetPowerUpIcons(FindPowerUp(static_cast<PowerUp_Name>(p_action.forID1)), FindPowerUp(static_cast<PowerUp_Name>(p_action.forID2)));
}

// An attack only takes effect on each opponent's own client; the attacker sees it on all copies.
void BlockOutGameController::DoUsePowerUp(GameActionDAO& p_action) {
    const Ref<Player> player = GetPlayer(p_action.user);
    const Shared<BlockOutPowerUpVO> powerUp = FindPowerUp(static_cast<PowerUp_Name>(p_action.forID1));
    if (!player) return DbLog::Log("DoUsePowerUp null user: " + p_action.user, LogType::ERROR);
    if (!powerUp) return DbLog::Log(Text("DoUsePowerUp null powerUpVO: ", p_action.forID1), LogType::ERROR);
    // For a remote player the copy of the meter is checked and then emptied here. If the copy
    // rules out a full meter, the action has no effect on this client. The local player's meter is
    // not touched by this handler.
    if (player != mainPlayer) {
        if (!player->CanHaveFullMeter()) return;
        player->ManualEmptyPowerMeter();
    }
    // A boost works on the user's own board, and so is applied to that player on all clients.
    if (powerUp->type == PowerUp_Type::BOOST) return player->ApplyPowerUpEffect(powerUp->powerUpName);
    // When A attacks B and C, A's client applies the effect to its copies of both, B's client to B
    // alone, and C's client to C alone. A local player who has already ended is spared, and no
    // message is shown.
    if (player == mainPlayer) {
        for (const Ref<Player>& remote : remotePlayers) remote->ApplyPowerUpEffect(powerUp->powerUpName);
    } else if (mainPlayer && !mainPlayer->isGameOver) {
        viewControl().hud().ShowAttack(player->userData->name, powerUp->displayName);
        mainPlayer->ApplyPowerUpEffect(powerUp->powerUpName);
    }
}

// ---- The end

void BlockOutGameController::DoSetPlayerGameOver(GameActionDAO& p_action) {
    const Ref<Player> player = GetPlayer(p_action.user);
    // A player's first report counts; repeated ones and those after the end of the match are
    // dropped.
    if (!player || isGameOver || player->hasReportedEnd) return;
    // The judgement has to come before hasReportedEnd is set, since JudgeEnd counts the others who
    // have ended. With three players, the second to end would otherwise already count as the last.
    const Player_State state = JudgeEnd(static_cast<Player_State>(p_action.forID1));
    player->hasReportedEnd = true;
    if (player == mainPlayer) {
        player->playerState = state;
        player->board->PlayLoseVFX(state == Player_State::KNOCKOUT);
    } else {
        // The reported lines and score replace those of the copy, so that the result list shows
        // the sender's own numbers.
        player->SetFinalLinesAndScore_Remote(p_action.forID2, p_action.forBool);
        player->SetGameOverState_Remote(state);
        DbLog::Log(Text(p_action.user, " state is now: ", NameOf(state), " Lines: ", p_action.forID2, " Score: ", p_action.forBool));
        // A remote winner ends the local player's game too. The report that follows from it is
        // judged as a knockout, because somebody has already won.
        if (state == Player_State::WINNER) mainPlayer->OnSetGameOverState(Player_State::KNOCKOUT);
    }
    CheckOutcome();
}

// Judges the end that a player reports, since two players may finish before they hear of each other. All clients receive the actions in the same
// order. The winner is the first one who reached the goal, or else the last one who reached the top.
Player_State BlockOutGameController::JudgeEnd(Player_State p_reported) const {
    // If two players both report reaching the goal, the first report stays WINNER and the second
    // becomes KNOCKOUT. If three are knocked out in turn, the third finds two ended players and
    // becomes WINNER in spite of the reported state.
    const auto players = rankedPlayers();
    const auto hasEnded = [](const Ref<Player>& p_player) { return p_player->hasReportedEnd; };
    const auto hasWon = [&](const Ref<Player>& p_player) { return hasEnded(p_player) && p_player->playerState == Player_State::WINNER; };
    if (std::ranges::any_of(players, hasWon)) return Player_State::KNOCKOUT;
    // Without the check of the size, a player alone in the match would always win, since 0 ended
    // players equal 1 - 1.
    const bool isLast = players.size() > 1 && std::ranges::count_if(players, hasEnded) == std::ssize(players) - 1;
    return isLast ? Player_State::WINNER : p_reported;
}

// Also true when there are no other players. CheckOutcome therefore tests for that case separately
// before it declares a winner, while a match with one player ends as soon as that player has
// reported.
bool BlockOutGameController::CheckAllRemotesIf_GameOver() const {
    return std::ranges::all_of(remotePlayers, [](const auto& p_player) { return p_player->hasReportedEnd; });
}

bool BlockOutGameController::CheckAllPlayersIf_GameOver() const { return mainPlayer->hasReportedEnd && CheckAllRemotesIf_GameOver(); }

// The last player who is still playing has won. The action that this sends then ends the match.
void BlockOutGameController::CheckOutcome() {
    if (isGameOver) return;
    if (!remotePlayers.empty() && CheckAllRemotesIf_GameOver()) mainPlayer->OnSetGameOverState(Player_State::WINNER);
    if (CheckAllPlayersIf_GameOver()) CompleteGame();
}

void BlockOutGameController::OnPlayerLeft(Player& p_player) {
    if (isGameOver) return;
    if (p_player.board) p_player.board->Hide();
    if (const auto label = viewControl().hud().FindRemotePlayerBoardUI(p_player.userData->username)) label->object().SetActive(false);
    // A win by default needs a local player who is still playing. Otherwise the departure may just
    // have removed the last one who was still to report, which CheckOutcome finds out.
    isDefaultWin = remotePlayers.empty() && !mainPlayer->isGameOver;
    if (!isDefaultWin) return CheckOutcome();
    // No report is awaited here, since nobody is left to compare with. The state is set after
    // GameOver, so that WINNER is what the result list reads.
    mainPlayer->GameOver();
    mainPlayer->playerState = Player_State::WINNER;
    CompleteGame();
}

void BlockOutGameController::CompleteGame() {
    // The exchange lets the rest run once, although both CheckOutcome and OnPlayerLeft lead here.
    // From now on KeepsPlace is true for all players.
    if (std::exchange(isGameOver, true)) return;
    isMainPlayerTimerOn = false;
    // The time is stored before the completion is sent.
    gatewayHandler->timePlay = mainPlayerTimer;
    gatewayHandler->SendGameComplete();
    // The match may end while the countdown is still running.
    viewControl().hud().countDown->Stop();
    Audio::StopMusic();
    AllowInput(false);
    if (mainPlayer->playerState == Player_State::WINNER) mainPlayerBoard->PlayWinVFX(true);
    // Leaves three seconds for the effects on the boards before the result list covers them.
    CallLater(3, Call<&BlockOutGameController::DelayedCompleteGame>(this));
}

void BlockOutGameController::DelayedCompleteGame() {
    HideAllBoards();
    viewControl().ShowCompletePanel(rankedPlayers(), isDefaultWin);
}

void BlockOutGameController::ShowAllBoards() {
    for (const Ref<Player>& player : allPlayers()) {
        player->board->Show();
        player->board->ShowName();
    }
}

// Goes through the boards themselves and not through the players, so it also works in Init, before
// there are players, and covers boards that nobody uses.
void BlockOutGameController::HideAllBoards() {
    mainPlayerBoard->Hide();
    for (const Ref<BlockOutBoard>& board : remoteBoards) board->Hide();
}

void BlockOutGameController::CallDestroy() {
    // Loops don't end by themselves and would go on playing after the match.
    for (const char* loop : {Sounds::SHIELD_LOOP, Sounds::EFFECT_FASTFORWARD_LOOP}) Audio::StopAll(loop);
    MatchGameController::CallDestroy();
}

}  // namespace game::blockout
