/*
 * Shows one user with name, avatar and friend status, and offers to befriend, block or visit them.
 * SetUser fills the panel and keeps the user for the buttons, which therefore need it to have run
 * first. Afterwards the buddy events and the panel's own buttons refresh only the status, by way
 * of ReloadStatus, while name and avatar stay.
 */
#include "game/world/ui/WorldPlayerPreviewPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Controls.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(WorldPlayerPreviewPanel)

WorldPlayerPreviewPanel& WorldPlayerPreviewPanel::GeneratePanel() {
    WorldPlayerPreviewPanel& panel = *Templates::Instantiate<WorldPlayerPreviewPanel>("UI/Buddy/WorldPlayerPreviewPanel");
    panel.Init();
    return panel;
}

void WorldPlayerPreviewPanel::AddEvents() {
    // The panel may be listening before it has a user, which is why ReloadStatus returns early
    // without one.
    for (const std::string_view event :
         {BuddyManager::UPDATE_BUDDY_INFO, BuddyManager::ADD_BUDDY, BuddyManager::REMOVE_BUDDY, BuddyManager::BLOCK_USER,
          BuddyManager::REQUEST_AS_BUDDY, BuddyManager::ACCEPT_BUDDY_REQUEST, BuddyManager::REFUSE_BUDDY_REQUEST})
        Listen(event, Call<&WorldPlayerPreviewPanel::ReloadStatus>(this));
}

void WorldPlayerPreviewPanel::SetUser(const Shared<UserData>& p_user) {
    // Must be stored before LoadCharacter, which takes the avatar data from userData.
    userData = p_user;
    lblName->text = WithoutMarks(p_user->name.empty() ? p_user->username : p_user->name);
    LoadCharacter();
    SetStatus(p_user->buddyStatus);
}

void WorldPlayerPreviewPanel::LoadCharacter() {
    // The panel can be given one user after another, so the previous model goes first. If the new
    // one fails to load, the container stays without an avatar.
    if (characterModel) characterModel->CallDestroy(true);
    characterModel = ModelBaseController::LoadAvatar<ModelCharacterController>(userData->avatarData);
    if (!characterModel) return;
    characterModel->object().SetParent(avatarContainer, false);
    characterModel->SwitchLayer(LayerHelper::LAYER_UI);
    characterModel->Idle();
}

// ---- Friends

void WorldPlayerPreviewPanel::SetStatus(UserBuddyStatus p_status) {
    // REQUEST means the player has asked, WAITING that the other one has. So WAITING gives "BECOME
    // FRIENDS" with the button on, and REQUEST gives "ASKED" with it off. A blocked user still
    // reads "ASK TO BE FRIENDS", but the button is off until the block is lifted.
    const bool isBuddy = p_status == UserBuddyStatus::ONLINE || p_status == UserBuddyStatus::OFFLINE;
    const bool isAsked = p_status == UserBuddyStatus::REQUEST, hasAsked = p_status == UserBuddyStatus::WAITING;
    const bool isBlocked = p_status == UserBuddyStatus::BLOCKED;
    lblAddRemoveBuddy->text = isBuddy ? "YOU ARE FRIENDS" : isAsked ? "ASKED" : hasAsked ? "BECOME FRIENDS" : "ASK TO BE FRIENDS";
    btnAddRemoveBuddy->Get<Button>()->enabled = !isBuddy && !isAsked && !isBlocked;
    lblBlockUnblockUser->text = isBlocked ? "UNBLOCK" : "BLOCK";
}

void WorldPlayerPreviewPanel::ReloadStatus() {
    if (!userData) return;
    // Looks the user up by name again, since the status in userData may be out of date. One that
    // is not found counts as NEUTRAL and can be asked.
    const Shared<UserData> user = PlayerManager::GetUser(userData->username);
    SetStatus(user ? user->buddyStatus : UserBuddyStatus::NEUTRAL);
}

void WorldPlayerPreviewPanel::OnUIClickAddRemoveBuddy() {
    BuddyManager::AddBuddyRequest(userData->username, userData->name);
    ReloadStatus();
    Audio::Play("dari_friendslist_addfriend");
}

void WorldPlayerPreviewPanel::OnUIClickBlockUnlockUser() {
    // The direction comes from BuddyManager's present state, not from the label, so the same
    // button blocks and unblocks.
    BuddyManager::BlockUser(userData->username, !BuddyManager::IsBlocked(userData->username));
    ReloadStatus();
    Audio::Play("dari_friendslist_block");
}

// ---- And the ways from here

void WorldPlayerPreviewPanel::OnUIClickGoToHome() { EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_WORLD, 1, userData); }

void WorldPlayerPreviewPanel::OnUIClickClose() {
    // The qualified name calls the base version; without it this method would call itself
    // endlessly.
    BasePanel::OnUIClickClose();
    Audio::Play("ui_exit");
}

}  // namespace game
