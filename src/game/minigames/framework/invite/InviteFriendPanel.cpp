#include "game/minigames/framework/invite/InviteFriendPanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"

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
    Listen(Invitations::EVENT_STATUS, Call<&InviteFriendPanel::RebuildList>(this));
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

// Lists the buddies who have accepted first. The others keep their places, so that no row slips away from under a finger.
InviteFriendPanel::Users InviteFriendPanel::SortedBuddies() const {
    Users buddies = BuddyManager::GetOnlineBuddies();
    std::ranges::stable_partition(buddies, [](const auto& p_user) { return Invitations::StatusOf(p_user) == InvitationStatus::ACCEPTED; });
    return buddies;
}

void InviteFriendPanel::EventSelectItem(InviteFriendItemUI& p_item, bool) { GameGateway::SendInviteGame({p_item.itemData}, gameVO, inviteGameData); }

}  // namespace game
