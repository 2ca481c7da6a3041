/*
 * Fills the player card from a user record and keeps it current while events arrive. SetUser is
 * the centre: it stores the record, username and isMe, which the other setters and the event
 * handlers rely on, then refreshes each part of the card. SetStatus chooses between the player's
 * own controls and the social ones. The social buttons pass their requests to BuddyManager, and
 * the card changes when its events report a new status.
 */
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/GameConfig.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSVariable.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/ui/buddies/WorldSetPlayerNamePanel.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"

namespace game {

REGISTER(WorldPlayerPreviewPanel)

WorldPlayerPreviewPanel& WorldPlayerPreviewPanel::GeneratePanel(const std::string& p_path) {
    return InstantiatePanel<WorldPlayerPreviewPanel>(p_path);
}

void WorldPlayerPreviewPanel::AddEvents() {
    // Both buddy events lead to the same handler, as each carries a record whose status may differ
    // from the one on display.
    Listen(BuddyManager::UPDATE_BUDDY_INFO, Call<&WorldPlayerPreviewPanel::EventUpdateBuddyInfo>(this));
    Listen(BuddyManager::REQUEST_AS_BUDDY, Call<&WorldPlayerPreviewPanel::EventUpdateBuddyInfo>(this));
    Listen(SFSEventId::USER_VARIABLES_UPDATE, Call<&WorldPlayerPreviewPanel::EventUserVariablesUpdate>(this));
    Listen(PlayerManager::EVENT_UPDATE_PLAYER_COIN, Call<&WorldPlayerPreviewPanel::EventUpdateCoin>(this));
    Listen(PlayerManager::EVENT_UPDATE_AVATAR, Call<&WorldPlayerPreviewPanel::EventUpdatePlayerAvatar>(this));
}

void WorldPlayerPreviewPanel::Show(const Shared<UserData>& p_user) {
    Show();
    SetUser(p_user);
}

void WorldPlayerPreviewPanel::Hide() {
    Parent::Hide();
    // The report form and the rename panel concern the user on this card, so they must not stay
    // open without it.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, PanelState::HIDE, "");
    if (setNamePanel) setNamePanel->OnUIClickClosePanel();
}

// ---- Player data

void WorldPlayerPreviewPanel::SetUser(const std::string& p_username) { SetUser(PlayerManager::GetUser(p_username)); }

void WorldPlayerPreviewPanel::SetUser(const Shared<UserData>& p_user) {
    // From here on userData is null for an empty card, so later code needs to test only the
    // pointer and not the status as well.
    userData = p_user && p_user->buddyStatus != UserBuddyStatus::NONE ? p_user : nullptr;
    isMe = userData && userData->isMe;
    // Set before the calls below: GetRelated and SetName read username, while SetStatus and
    // SetLevel read isMe.
    username = userData ? userData->username : "";
    const Shared<UserData> related = BuddyManager::GetRelated(username);  // another record, if they have left and then asked to be friends
    // The related record takes precedence for the status only; name, avatar and level still come
    // from userData.
    ReloadStatus(related ? related : userData);
    // No user gives dots, and a user without a display name is shown by their username.
    SetName(!userData ? "..." : userData->name.empty() ? username : userData->name);
    SetAvatarData(userData ? userData->avatarData : nullptr);
    SetCoin(isMe ? PlayerManager::playerData()->coins : 0);
    SetLevel(userData ? userData->level : 1);
}

void WorldPlayerPreviewPanel::SetName(const std::string& p_name) {
    // Moderators see the login above the name if the configuration allows it: "ann7" with the name
    // "Ann" becomes "[ann7]" and "Ann" on two lines.
    const bool showsLogin = GameConfig::SHOW_USERNAME && PlayerManager::isModerator();
    lblName->text = WithoutMarks(showsLogin ? Text("[", username, "]\n", p_name) : p_name);
}

// Only the local player's experience is known, and of a user whom the player has not met since the login not even the level.
void WorldPlayerPreviewPanel::SetLevel(int p_level) {
    if (!playerLevel) return;
    // A level of 0 stands for an unknown one and hides the display.
    playerLevel->object().SetActive(p_level > 0);
    // The same card serves one user after another. Without this, the display would go on following
    // the local player's level and experience after the card has changed to somebody else.
    playerLevel->RemoveEvents();
    playerLevel->SetLevel(p_level);
    playerLevel->SetLevelProgress(0);
    // Others keep the progress of 0 set above. For the local player, the real values are loaded
    // before the events that keep them current are added.
    if (!isMe) return;
    playerLevel->LoadMainPlayer();
    playerLevel->AddLevelEvent();
    playerLevel->AddExpEvent();
}

void WorldPlayerPreviewPanel::SetCoin(int p_coins) {
    if (lblCoin) lblCoin->text = FormatNumber(p_coins, "#,##0");
}

void WorldPlayerPreviewPanel::SetAvatarData(const Shared<AvatarData>& p_avatar) {
    // Without an avatar the container is hidden and characterModel is left alone, ready to be
    // handed to the next load.
    avatarContainer->SetActive(p_avatar != nullptr);
    if (p_avatar) LoadCharacter(p_avatar);
}

void WorldPlayerPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    // The loader is given the model from the last call, and its result takes that place, so the
    // reference has to be kept between calls.
    characterModel = ModelCharacterController::LoadIntoPanel(p_avatar, *avatarContainer, characterModel);
}

// How the buddy button looks for each status.
struct BuddyButtonLook {
    const char *text, *icon;
    bool isEnabled = false;
    float iconAlpha = 1;
};

// Entries that leave out isEnabled cannot be pressed: a sent request has to wait, and a blocked
// user is released with the other button. WAITING and the default can both be pressed and differ
// only in their text.
static BuddyButtonLook BuddyButtonFor(UserBuddyStatus p_status) {
    switch (p_status) {
        case UserBuddyStatus::OFFLINE:
        case UserBuddyStatus::ONLINE: return {"YOU ARE FRIENDS", "account-check", false, 0.5f};
        case UserBuddyStatus::WAITING: return {"ACCEPT REQUEST", "account-plus", true};
        case UserBuddyStatus::REQUEST: return {"REQUEST SENT", "clock"};
        case UserBuddyStatus::BLOCKED: return {"BLOCKED", "account-off"};
        default: return {"ADD FRIEND", "account-plus", true};
    }
}

// A button that cannot be pressed lies flat, and its text stays readable: it tells the status.
void WorldPlayerPreviewPanel::EnableButton(SceneObject& p_button, bool p_enable) {
    // The object must carry both a TouchArea and a Sprite, as both are used without a check.
    p_button.Get<TouchArea>()->enabled = p_enable;
    p_button.Get<Sprite>()->spriteName = p_enable ? "button" : "button-flat";
}

void WorldPlayerPreviewPanel::SetStatus(UserBuddyStatus p_status) {
    status = p_status;
    // The local player's card and an empty one both count as not social, so both show the player's
    // own container.
    const bool isSocial = status != UserBuddyStatus::NONE && !isMe;
    playerUIContainer->SetActive(!isSocial);
    buddyUIContainer->SetActive(isSocial);
    // The social buttons keep their old look while hidden; the next social status sets every part
    // of it again.
    if (!isSocial) return;

    const BuddyButtonLook look = BuddyButtonFor(status);
    EnableButton(*btnAddRemoveBuddy, look.isEnabled);
    lblAddRemoveBuddy->text = look.text;
    iconAddRemoveBuddy->spriteName = look.icon;
    iconAddRemoveBuddy->alpha = look.iconAlpha;

    const bool isBlocked = status == UserBuddyStatus::BLOCKED;
    lblBlockUnblockUser->text = isBlocked ? "UNBLOCK" : "BLOCK";
    // The default colour has to be put back, since the icon may still be green from a blocked user
    // shown before.
    iconBlockUnblockUser->color = isBlocked ? Color{0.35f, 0.9f, 0.55f} : Color();
}

// ---- Events

bool WorldPlayerPreviewPanel::IsShownUser(const UserData& p_user) const { return userData && p_user.username == username; }

void WorldPlayerPreviewPanel::EventUpdateBuddyInfo(const Shared<UserData>& p_user) {
    // Users are matched by username and not by record, because the status may come from a related
    // record that is not userData.
    if (IsShownUser(*p_user)) SetStatus(p_user->buddyStatus);
}

// The realm has updated the record before.
void WorldPlayerPreviewPanel::EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed) {
    // The server's user is matched by its login name. A hidden card skips the work, since Show
    // with a user fills every part again.
    if (!isShow() || !userData || p_user->name != username) return;
    // Only the parts whose variables changed are refreshed, so a new level, for instance, does not
    // load the avatar again.
    if (Contains(p_changed, SFSVariable::NAME)) SetName(userData->name);
    if (Contains(p_changed, SFSVariable::AVATAR)) SetAvatarData(userData->avatarData);
    if (Contains(p_changed, SFSVariable::LEVEL)) SetLevel(userData->LoadLevelFromSFS());
}

void WorldPlayerPreviewPanel::EventUpdateCoin(int p_coins, int) {
    // The event tells of the local player's coins, which must not appear on somebody else's card.
    if (isMe) SetCoin(p_coins);
}

void WorldPlayerPreviewPanel::EventUpdatePlayerAvatar(const UserData& p_player) {
    // Uses the avatar from the event's record, which need not be the record stored here.
    if (isShow() && IsShownUser(p_player)) SetAvatarData(p_player.avatarData);
}

// ---- Controls for the player themselves

void WorldPlayerPreviewPanel::OnUIClickAvatarCustomize() {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::SHOW);
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_AVATARMANAGER);
}

void WorldPlayerPreviewPanel::OnUIClickRename() {
    // The rename panel is optional and opens only for the local player; the new name comes back
    // through OnRenamed.
    if (setNamePanel && isMe) setNamePanel->Show(Call<&WorldPlayerPreviewPanel::OnRenamed>(this));
}

void WorldPlayerPreviewPanel::OnRenamed(const std::string& p_name) {
    // Tested again, because the card may have been given another user while the rename panel was
    // open.
    if (isMe) SetName(p_name);
    Audio::Play("petsystem_petnaming_confirm");
}

// ---- Controls for other players

// Whoever has left is no longer known. This record has their name and avatar, and is the one that results and chats show again.
void WorldPlayerPreviewPanel::RememberUser() const {
    // Adds the record only if the username is unknown, so a record that PlayerManager already has
    // is never replaced by this one.
    if (!PlayerManager::GetUser(username)) PlayerManager::AddUser(userData);
}

void WorldPlayerPreviewPanel::OnUIClickAddRemoveBuddy() {
    // Runs before the request, so that the username can be looked up again by the time
    // BuddyManager handles it.
    RememberUser();
    if (status == UserBuddyStatus::OFFLINE || status == UserBuddyStatus::ONLINE) BuddyManager::RemoveBuddy(username, true);
    else BuddyManager::AddBuddyRequest(username, userData->name);
    Audio::Play("dari_friendslist_addfriend");
}

void WorldPlayerPreviewPanel::OnUIClickBlockUnlockUser() {
    RememberUser();
    // The flag is the wanted state: a blocked user gives false and so is unblocked, and any other
    // status gives true. The label changes only when a buddy event brings the new status to
    // SetStatus.
    BuddyManager::BlockUser(username, status != UserBuddyStatus::BLOCKED);
    Audio::Play("dari_friendslist_block");
}

void WorldPlayerPreviewPanel::OnUIClickReportUser() {
    Audio::Play("dari_friendslist_report");
    // Passes on the username alone; Hide later sends HIDE on the same event, so the form closes
    // with the card.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, PanelState::SHOW, username);
}

void WorldPlayerPreviewPanel::OnUIClickGoToHome() {
    Close(false);
    // The record can still be passed on after closing, as Hide does not clear userData.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_WORLD, PanelState::SHOW, userData);
}

void WorldPlayerPreviewPanel::OnUIClickGiftBox() { Audio::Play("dari_opengift"); }
void WorldPlayerPreviewPanel::OnUIClickTeleport() { Audio::Play("sfx_3DWorld_teleport"); }
void WorldPlayerPreviewPanel::OnUIClickVsPlayer() { Audio::Play("sfx_ui_select"); }

void WorldPlayerPreviewPanel::OnUIClickClose() {
    Parent::OnUIClickClose();
    Audio::Play("ui_exit");
}

}  // namespace game
