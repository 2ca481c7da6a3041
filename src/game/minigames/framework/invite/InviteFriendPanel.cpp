#include "game/minigames/framework/invite/InviteFriendPanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"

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

// On a narrow screen it overlaps the start panel's edge instead of the screen's.
void InviteFriendPanel::KeepOnScreen() {
    constexpr float MARGIN = 16;
    Vector3 position = object().localPosition();
    position.x = std::min(wantedX, (screenSize().x - container->Get<Widget>()->size.x) / 2 - MARGIN);
    object().SetLocalPosition(position);
}

void InviteFriendPanel::Init() {
    BasePanel::Init();
    buddyListUI->Init();
    buddyListUI->EventSelectItem = Call<&InviteFriendPanel::EventSelectItem>(this);
    RebuildList();
}

void InviteFriendPanel::AddEvents() {
    for (const std::string_view event :
         {BuddyManager::UPDATE_BUDDY_LIST, BuddyManager::UPDATE_BUDDY_INFO, BuddyManager::ADD_BUDDY, BuddyManager::REMOVE_BUDDY})
        Listen(event, Call<&InviteFriendPanel::RebuildList>(this));
    for (const std::string_view event : {Invitations::EVENT_STATUS, GatewayEventId::USER_ENTER_ROOM, GatewayEventId::USER_EXIT_ROOM})
        Listen(event, Call<&InviteFriendPanel::RebuildList>(this));
}

void InviteFriendPanel::Show() {
    BasePanel::Show();
    RebuildList();
}

void InviteFriendPanel::SetGameData(std::string_view p_key, const Value& p_value) {
    if (!p_value.isAbsent()) inviteGameData[p_key] = p_value;
}

void InviteFriendPanel::SetInviter(const Shared<UserData>& p_inviter) {
    inviter = p_inviter;
    lblTitle->text = "YOUR SQUAD";
    RebuildList();
}

void InviteFriendPanel::RebuildList() {
    buddyListUI->RebuildList(inviter ? Users{inviter} : SortedBuddies());
    if (!inviter) return;
    InviteFriendItemUI& row = *buddyListUI->listItems.front();
    row.SetStatus(InvitationStatus::ACCEPTED);
    row.lblStatus->text = "Has invited you";
}

static bool IsInRoom(const Shared<UserData>& p_user) { return GameGateway::gameHandler && GameGateway::gameHandler->FindPlayer(p_user->username); }
static bool HasAccepted(const Shared<UserData>& p_user) { return Invitations::StatusOf(p_user) == InvitationStatus::ACCEPTED; }

bool InviteFriendPanel::HasBuddyToInvite() { return !std::ranges::all_of(BuddyManager::GetOnlineBuddies(), IsInRoom); }

// Lists the buddies who have accepted first. The others keep their places, so that no row slips away from under a finger. Those who have come into
// the room by themselves need no invitation.
InviteFriendPanel::Users InviteFriendPanel::SortedBuddies() {
    Users buddies = BuddyManager::GetOnlineBuddies();
    std::erase_if(buddies, [](const auto& p_user) { return IsInRoom(p_user) && !HasAccepted(p_user); });
    std::ranges::stable_partition(buddies, HasAccepted);
    return buddies;
}

void InviteFriendPanel::EventSelectItem(InviteFriendItemUI& p_item, bool) { GameGateway::SendInviteGame({p_item.itemData}, gameVO, inviteGameData); }

}  // namespace game
