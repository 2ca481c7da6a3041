/*
 * Presents one mode and turns the player's answer into callbacks. Show stores the mode that
 * SetInvitedMode and OnUIClickJoin read later, so it has to come first. Joining hides the panel
 * and passes the stored mode on, inviting leaves it open, and closing also clears the invitation
 * held by the game handler.
 */
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"

namespace game {

REGISTER(MinigameStartGamePanel)

void MinigameStartGamePanel::Show(const Shared<MinigameModeVO>& p_mode) {
    currentModeVO = p_mode;
    lblTitle->text = p_mode->startGameTitle;
    lblDescription->text = p_mode->startGameDescription;
    PlaySoundDialogAppear();
    Show();
}

void MinigameStartGamePanel::SetInvitedMode(bool p_isInvited) {
    // With maxPlayers at 4 the player sees the invite and yes buttons, with 1 only yes. An invitee
    // sees the note instead of either.
    const bool isForOne = currentModeVO && currentModeVO->maxPlayers == 1;
    if (btnInvite) btnInvite->SetActive(!p_isInvited && !isForOne);
    if (btnYes) btnYes->SetActive(!p_isInvited);
    if (waitingNote) waitingNote->SetActive(p_isInvited);
}

void MinigameStartGamePanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    // The join callback is set in MinigameMenus::Init, so it has to be assigned again before
    // another join.
    OnEventJoin = nullptr;
}

void MinigameStartGamePanel::OnUIClickJoin() {
    PlaySoundSelectJoin();
    Hide();
    // Joining also works without a game handler; there is then no invite list to hide.
    if (const auto handler = GameGateway::gameHandler) handler->gameController->HideInviteFriend();
    JoinGameMode(currentModeVO);
}

void MinigameStartGamePanel::OnUIClickInviteFriends() {
    PlaySoundSelectInvite();
    // Hidden after one use; SetInvitedMode can bring it back.
    if (btnInvite) btnInvite->SetActive(false);
    EventInviteFriend();
}

void MinigameStartGamePanel::OnUIClickClose() {
    PlaySoundSelectClose();
    BasePanel::OnUIClickClose();
    if (const auto handler = GameGateway::gameHandler) {
        handler->ClearInvitedData();
        handler->gameController->DestroyInviteFriend();  // its lists belong to the squad that has just ended
    }
}

void MinigameStartGamePanel::PlaySoundDialogAppear() { Audio::Play(sounds.appear); }
void MinigameStartGamePanel::PlaySoundSelectJoin() { Audio::Play(sounds.positive); }
void MinigameStartGamePanel::PlaySoundSelectClose() { Audio::Play(sounds.negative); }
void MinigameStartGamePanel::PlaySoundSelectInvite() { Audio::Play(sounds.invite); }

}  // namespace game
