/*
 * Adds to the base lobby the look of the mode, a line about the wait, and a countdown that starts
 * the match when the host does not. OnFrame drives it: it counts two timers, then runs the
 * countdown or begins one. The short countdown follows from idleSeconds and can be interrupted by
 * a touch; the last call follows from waitSeconds and cannot. Both end in OnUIClickStartGame, just
 * like a press of the button. StartSoon sets secondsToStart, playersToStart and isLastCall
 * together, and CountDownToStart relies on all three.
 */
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/invite/InviteFriendPanel.h"
#include "game/net/SFSVariable.h"
#include "game/progression/guide/DialoguePanel.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(MinigameLobbyPanel)

void MinigameLobbyPanel::Connect() {
    // Mode and slots are set before the parent shows the lobby and connects, so the layout stands
    // when the first player enters.
    SetDetails(gameController->currentGameMode);
    Parent::Connect();
}

void MinigameLobbyPanel::SetDetails(const Shared<MinigameModeVO>& p_mode) {
    currentModeVO = p_mode;
    lblMode->text = ToUpper(p_mode ? p_mode->displayName : gameVO()->displayName);
    if (p_mode && iconStage) iconStage->spriteName = p_mode->displayStageIcon;
    if (p_mode && iconMode) iconMode->spriteName = p_mode->displayModeIcon;
    if (btnRules) btnRules->SetActive(p_mode != nullptr);
    ShowPlayerSlots(p_mode ? p_mode->maxPlayers : gameVO()->maxPlayer);
}

void MinigameLobbyPanel::ShowPlayerSlots(int p_count) {
    for (const auto& slot : listPlayers->slots) slot->object().SetActive(slot->slotIndex < p_count);
    const Ref<Grid> grid = listPlayers->object().Get<Grid>();
    if (!window || !grid) return;
    // Rounds up to whole lines: with 4 slots per line, 5 players need (5 - 1) / 4 + 1 = 2. Players
    // beyond the number of slots need no line, hence the minimum.
    const int lines = (std::min<int>(p_count, std::ssize(listPlayers->slots)) - 1) / grid->perLine + 1;
    // Only the difference to the last call is added, so repeated calls do not pile up. Going from
    // 1 line to 2 adds one cell height, going back removes it.
    window->size.y += static_cast<float>(lines - std::exchange(slotLines, lines)) * grid->cellSize.y;
}

void MinigameLobbyPanel::OnFrame() {
    Parent::OnFrame();
    // The parent copes with a missing gateway, but everything below reads it and the joined room.
    if (!gatewayHandler || !gatewayHandler->isJoinedRoom) return;
    SetLobbyMessage(DescribeWait());
    if (btnBack) btnBack->SetActive(currentModeVO && gatewayHandler->isGathering());
    if (waitingHelp) ShowWaitingHelp();
    // Comes before isAway and isHostSlow are asked, so that both judge by this frame's timers.
    CountWaiting();
    // Comes before isReadyToStart, so that a choice made for the player can count in the same
    // frame.
    if (isAway()) ChooseForPlayer();
    if (isStartingSoon()) CountDownToStart();
    else if (isHostNeeded() && isReadyToStart() && (isAway() || isHostSlow())) StartSoon();
}

// Whether the local player touches nothing in this frame.
static bool isPlayerIdle() {
    const bool isWalking = Input::RawAxis("Horizontal") != 0 || Input::RawAxis("Vertical") != 0;
    const bool isPressing = Input::IsDown("Exit") || Input::IsDown("Next");
    return !isWalking && !isPressing && Input::touches().empty() && Input::mouseMovement().length() == 0;
}

// Whether there are enough players for a match, which nobody but the local player can start. Some may still be getting ready.
bool MinigameLobbyPanel::isHostNeeded() const {
    // The test for more than one player keeps a host who is alone from being started, even in a
    // game whose minPlayer is 1.
    return !isAutoRoomStart && gatewayHandler->totalPlayers > 1 && missingPlayers() <= 0 && mayStartRoom() && gatewayHandler->isGathering();
}

void MinigameLobbyPanel::CountWaiting() {
    const auto isStranger = [](const Shared<UserData>& p_user) { return !p_user->isMe && !BuddyManager::IsBuddy(p_user->username); };
    const bool areStrangersWaiting = isHostNeeded() && std::ranges::any_of(gatewayHandler->players(), isStranger);
    // Both timers fall back to 0 as soon as their condition fails, so only an unbroken wait
    // counts. A touch after 59 seconds puts isAway off by another 60.
    idleSeconds = isAwaited() && isPlayerIdle() ? idleSeconds + Clock::realDelta() : 0;
    waitSeconds = areStrangersWaiting ? waitSeconds + Clock::realDelta() : 0;
}

// Whether the host is there, but lets strangers wait. Friends among themselves may wait for another one as long as they like.
bool MinigameLobbyPanel::isHostSlow() const {
    constexpr float PATIENCE = 150, FOR_FRIENDS = 60;  // seconds, the latter for those whom the lobby expects
    // The limit is 150 seconds, or 210 while somebody is expected. It can rise during a last call:
    // at 160 seconds a newly expected player makes this false again, which ends the call.
    return waitSeconds >= PATIENCE + (gatewayHandler->awaited().size() > 0 ? FOR_FRIENDS : 0);
}

void MinigameLobbyPanel::StartSoon() {
    // If both limits are passed, being away wins and the short countdown runs, which the player
    // can still stop on returning.
    isLastCall = isHostSlow() && !isAway();
    secondsToStart = isLastCall ? 30 : 5;  // the last call leaves time to choose a stage, or to invite somebody
    // The minimum of 1 keeps a first player, counted only after this, from passing for a newcomer.
    playersToStart = std::max(1, gatewayHandler->totalPlayers);
    ClosePanels();
}

// Closes everything that lies over the countdown. The list of friends to invite stands beside it.
void MinigameLobbyPanel::ClosePanels() const {
    for (const Ref<BackKey>& closeButton : gameController->object().GetAllInChildren<BackKey>()) {
        const Ref<BasePanel> panel = closeButton->object().GetInParents<BasePanel>();
        if (closeButton->isOn() && panel != gameController->inviteFriendPanel) panel->OnUIClickClose();
    }
}

void MinigameLobbyPanel::CountDownToStart() {
    constexpr float IN_SIGHT = 5;  // seconds at the end, whatever the host has opened since the last call
    const bool hasCompany = gatewayHandler->totalPlayers > playersToStart;
    // Only a touch that begins now counts, not a finger that already rests on the screen.
    const bool isTouched = std::ranges::any_of(Input::touches(), [](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::BEGAN; });
    // A last call ends only when the slow wait itself does. Otherwise a touch, the exit key or a
    // newcomer stops the countdown: begun with 2 players, it ends when a third arrives.
    const bool isInterrupted = isLastCall ? !isHostSlow() : isTouched || Input::IsDown("Exit") || hasCompany;
    if (isInterrupted || !gatewayHandler->isGathering()) secondsToStart = 0;
    // While somebody is not ready, the countdown halts at its value and later goes on from there.
    if (!isStartingSoon() || !isReadyToStart()) return;
    const float before = std::exchange(secondsToStart, secondsToStart - Clock::delta());
    // True only in the frame that crosses the limit, as from 5.01 to 4.99. A countdown that begins
    // at 5 does not cross it, but StartSoon has closed the panels already.
    if (before > IN_SIGHT && secondsToStart <= IN_SIGHT) ClosePanels();
    // From here on isStartingSoon is false, so one countdown asks for one start.
    if (secondsToStart <= 0) CallLater(0, Call<&MinigameLobbyPanel::OnUIClickStartGame>(this));
}

void MinigameLobbyPanel::ShowWaitingHelp() {
    const bool isInviting = gameController->inviteFriendPanel && gameController->inviteFriendPanel->isShow();
    const bool mayInvite = gatewayHandler->HasPlaceFor(nullptr) && currentModeVO && !isInviting && InviteFriendPanel::HasBuddyToInvite();
    const bool isCovered = DialoguePanel::isAnyInSight();  // the guide's dialogue uses the same place
    btnInvite->SetActive(mayInvite);
    for (const Ref<SceneObject>& part : otherGames) part->SetActive(missingPlayers() > 0);
    waitingHelp->SetActive((mayInvite || missingPlayers() > 0) && !isCovered && gatewayHandler->isGathering());
}

// Turns negative above the minimum, so callers compare with 0: a minimum of 2 and 4 players give
// -2.
int MinigameLobbyPanel::missingPlayers() const { return gameVO()->minPlayer - gatewayHandler->totalPlayers; }

std::string MinigameLobbyPanel::DescribeExpected() const {
    const Table expected = gatewayHandler->awaited();
    // Up to two names are joined by "and", three or more become "the others". If nobody is
    // expected the text is empty, which DescribeWait tests for.
    if (expected.size() > 2) return "the others";
    std::string names;
    for (const auto& [userName, name] : expected) names += Text(names.empty() ? "" : " and ", WithoutMarks(name.As<std::string>()));
    return names;
}

std::string MinigameLobbyPanel::DescribeWait() const {
    const int missing = missingPlayers();
    const std::string expected = DescribeExpected();
    if (!gatewayHandler->isGathering()) return "Starting game...";
    if (missing > 0 && !expected.empty()) return "Waiting for " + expected + "...";
    if (missing > 0) return Text("Waiting for ", missing, missing == 1 ? " more player..." : " more players...");
    if (!gatewayHandler->IsAllPlayersReady()) return "Waiting for everyone to get ready...";
    if (!mayStartRoom()) return "Waiting for the host to start...";
    // Rounded up, so 4.2 seconds read as 5 and the line does not reach 0 while the countdown runs.
    if (isStartingSoon()) return Text("Starting in ", static_cast<int>(std::ceil(secondsToStart)), "...");
    if (gatewayHandler->totalPlayers >= gameVO()->maxPlayer) return "Everyone is here!";
    return "Start now, or wait for " + (expected.empty() ? "more players" : expected) + ".";
}

// ---- The room

void MinigameLobbyPanel::EventUserEnterRoom(const Shared<UserData>& p_user) {
    // Both values are taken before the parent handles the entry. Entries reported again at the
    // start of the match stay silent, because the room is ready by then.
    const bool isGathering = !gatewayHandler->isRoomStateReady;
    const bool isFull = gatewayHandler->totalPlayers == gameVO()->maxPlayer;
    Parent::EventUserEnterRoom(p_user);
    if (isGathering) Audio::Play(sounds.playerAdded);
    if (isGathering && isFull) Audio::Play(sounds.playersComplete, {.delay = sounds.completeDelay});
}

void MinigameLobbyPanel::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>&) {
    const Value& mode = p_room->variables.Find(SFSVariable::ROOM_GAME_MODE);
    // If the variable is missing or no string, the last known mode stays.
    if (mode.Is<std::string>()) gameMode = mode.As<std::string>();
}

void MinigameLobbyPanel::EventSelectGameMode(const std::string& p_modeId) {
    if (gatewayHandler->isHost() && gatewayHandler->isGathering()) gatewayHandler->UpdateRoomVariable(SFSVariable::ROOM_GAME_MODE, p_modeId);
}

// ---- Buttons

void MinigameLobbyPanel::OnUIClickStartGame() {
    Audio::Play(sounds.select);
    Parent::OnUIClickStartGame();
}

void MinigameLobbyPanel::OnUIClickRules() {
    Audio::Play(sounds.rules);
    OnEventRules(currentModeVO);
}

void MinigameLobbyPanel::OnUIClickInvite() {
    Audio::Play(sounds.invite);
    gameController->ShowInviteFriend(false);
}

void MinigameLobbyPanel::OnUIClickOtherGame(const std::string& p_id) {
    Audio::Play(sounds.select);
    GameGateway::ChangeGame(p_id);
}

void MinigameLobbyPanel::OnUIClickBackRestart() {
    Audio::Play(sounds.back);
    OnEventBackRestart();
}

}  // namespace game
