/*
 * Shows the online buddies, to be ticked and invited, or, after SetInviter, only the player who
 * sent the invitation. Reload rebuilds the rows and then restores their ticks from listSelected,
 * which outlasts them, until OnUISelectInvite hands that selection over. Placement is separate:
 * KeepOnScreen starts again from wantedX each time, and StepAside then shares out the space
 * between panel and lobby.
 */
#include "game/minigames/framework/invite/InviteFriendPanel.h"

#include <algorithm>
#include <utility>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"

namespace game {

REGISTER(InviteFriendPanel)

InviteFriendPanel& InviteFriendPanel::GeneratePanel(SceneObject& p_parent, const Vector3& p_localPosition) {
    InviteFriendPanel& panel = *Templates::Instantiate<InviteFriendPanel>("UI/Buddy/InviteFriendPanel", p_parent);
    panel.object().SetLocalPlace(p_localPosition, {}, Vector3::ONE);
    panel.wantedX = p_localPosition.x;
    panel.KeepOnScreen();
    Screen::EventResize.Add(Call<&InviteFriendPanel::KeepOnScreen>(&panel));
    panel.Init();
    return panel;
}

static constexpr float MARGIN = 16;

static void SetX(SceneObject& p_object, float p_x) {
    const Vector3& at = p_object.localPosition();
    p_object.SetLocalPosition({p_x, at.y, at.z});
}

// On a narrow screen it overlaps the start panel's edge instead of the screen's.
void InviteFriendPanel::KeepOnScreen() {
    // With a screen 1280 wide and a panel of 400, x is at most 440 - 16 = 424. wantedX stays as it
    // was, so a wider screen brings the panel back.
    SetX(object(), std::min(wantedX, (screenSize().x - container->Get<Widget>()->size.x) / 2 - MARGIN));
    if (lobby) StepAside();
}

// Moves to the other side of the lobby if that has more room. Where neither side has enough, the lobby makes way.
void InviteFriendPanel::StepAside() {
    // Undoes an earlier shift, which the bounds below would otherwise include.
    SetX(lobby->object(), 0);
    const float width = container->Get<Widget>()->size.x, left = object().localPosition().x - width / 2;
    const Rectangle window = BoundsOf(lobby->window->object());
    // With the window from -300 to 300 and the panel's left edge at 224, this is 300 + 16 - 224 =
    // 92. If the screen is 1280 wide, the left side offers 340, but a panel of 400 needs 432 with
    // its margins, so the lobby moves to -92.
    const float overlap = window.right + MARGIN - left;
    if (overlap <= 0) return;
    if (window.left + screenSize().x / 2 >= width + 2 * MARGIN) SetX(object(), window.left - MARGIN - width / 2);
    else SetX(lobby->object(), -overlap);
}

void InviteFriendPanel::StandBeside(const Ref<MinigameLobbyPanel>& p_lobby) {
    lobby = p_lobby;
    KeepOnScreen();
}

void InviteFriendPanel::Hide() {
    // StepAside may have shifted the lobby to make room for this panel.
    if (lobby) SetX(lobby->object(), 0);
    BasePanel::Hide();
}

void InviteFriendPanel::Init() {
    BasePanel::Init();
    buddyListUI->Init();
    buddyListUI->EventSelectItem = Call<&InviteFriendPanel::EventSelectItem>(this);
    Reload();
}

void InviteFriendPanel::AddEvents() {
    // Entering the room counts because SortedBuddies drops such buddies. EVENT_STATUS comes again
    // when a BUSY status runs out.
    ReloadOn({BuddyManager::UPDATE_BUDDY_LIST, BuddyManager::UPDATE_BUDDY_INFO, BuddyManager::ADD_BUDDY, BuddyManager::REMOVE_BUDDY,
              GatewayEventId::USER_ENTER_ROOM, GatewayEventId::USER_EXIT_ROOM, Invitations::EVENT_STATUS});
}

void InviteFriendPanel::SetGameData(std::string_view p_key, const Value& p_value) {
    if (!p_value.isAbsent()) inviteGameData[p_key] = p_value;
}

void InviteFriendPanel::SetInviter(const Shared<UserData>& p_inviter) {
    inviter = p_inviter;
    lblTitle->text = "YOUR SQUAD";
    Reload();
}

void InviteFriendPanel::Reload() {
    buddyListUI->RebuildList(inviter ? Users{inviter} : SortedBuddies());
    btnInvite->object().SetActive(!inviter);
    if (!inviter) return ShowSelection();
    InviteFriendItemUI& row = *buddyListUI->listItems.front();
    // StatusOf knows only invitations that the player has sent, so the look is set here. ACCEPTED
    // also blocks touches. The text must follow, since SetStatus writes its own.
    row.SetStatus(InvitationStatus::ACCEPTED);
    row.lblStatus->text = "Has invited you";
}

// Buddies who have gone offline or into the room are no longer ticked.
void InviteFriendPanel::ShowSelection() {
    // Comes first, so that the button counts only users who still have a row.
    std::erase_if(listSelected, [this](const Shared<UserData>& p_user) { return !buddyListUI->GetItem(p_user); });
    for (const auto& row : buddyListUI->listItems) row->SetSelected(Contains(listSelected, row->itemData), false);
    btnInvite->enabled = !listSelected.empty();
}

static bool IsInRoom(const Shared<UserData>& p_user) { return GameGateway::gameHandler && GameGateway::gameHandler->FindPlayer(p_user->username); }
static bool HasAccepted(const Shared<UserData>& p_user) { return Invitations::StatusOf(p_user) == InvitationStatus::ACCEPTED; }

// False if no buddy is online, since all_of holds for an empty list.
bool InviteFriendPanel::HasBuddyToInvite() { return !std::ranges::all_of(BuddyManager::GetOnlineBuddies(), IsInRoom); }

// Lists the buddies who have accepted first, then those who have not been invited yet. Those who have come into the room by themselves need no
// invitation.
InviteFriendPanel::Users InviteFriendPanel::SortedBuddies() {
    Users buddies = BuddyManager::GetOnlineBuddies();
    std::erase_if(buddies, [](const auto& p_user) { return IsInRoom(p_user) && !HasAccepted(p_user); });
    // Returns the range of those who have not accepted, which is then split in turn: A new, B
    // waiting, C accepted, D new become C, A, D, B.
    const auto others = std::ranges::stable_partition(buddies, HasAccepted);
    std::ranges::stable_partition(others, [](const auto& p_user) { return Invitations::StatusOf(p_user) == InvitationStatus::NONE; });
    return buddies;
}

void InviteFriendPanel::EventSelectItem(InviteFriendItemUI& p_item, bool p_selected) {
    std::erase(listSelected, p_item.itemData);
    if (p_selected) listSelected.push_back(p_item.itemData);
    ShowSelection();
}

// The selection is already empty when the call begins, so a Reload during it finds nothing ticked.
void InviteFriendPanel::OnUISelectInvite() { GameGateway::SendInviteGame(std::exchange(listSelected, {}), gameVO, inviteGameData); }

}  // namespace game
