#include "game/minigames/framework/invite/InviteFriendPanel.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Layout.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/GameGateway.h"

namespace game {

REGISTER(InviteFriendPanel)

static void AddOnce(InviteFriendPanel::Users& p_users, const Shared<UserData>& p_user) {
    if (p_user && !Contains(p_users, p_user)) p_users.push_back(p_user);
}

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
    Listen(GameGateway::EVENT_RECEIVE_INVITE_REPLY, Call<&InviteFriendPanel::EventReceiveInviteReply>(this));
}

void InviteFriendPanel::Show() {
    BasePanel::Show();
    RebuildList();
}

void InviteFriendPanel::SetGameData(std::string_view p_key, const Value& p_value) {
    if (!p_value.isAbsent()) inviteGameData[p_key] = p_value;
}

void InviteFriendPanel::SetInvitedMode(bool p_isInvited) {
    isInvitedMode = p_isInvited;
    ShowButtonInvite(!p_isInvited);
    if (!p_isInvited) return;
    listSelected = listInvited = listAccepted = listRejected = {};
    ShowButtonClose(false);
    buddyListUI->ClearList();
}

void InviteFriendPanel::ShowButtonInvite(bool p_show) {
    if (btnInvite) btnInvite->SetActive(p_show);
}

// ---- The list

void InviteFriendPanel::RebuildList() {
    buddyListUI->RebuildList(isInvitedMode ? listAccepted : SortedBuddies());
    buddyListUI->SetSelectedFriends(listSelected);
    buddyListUI->DisableInvitedFriends(listInvited);
    buddyListUI->SetAcceptFriends(listAccepted);
    buddyListUI->SetRejectedFriends(listRejected);
}

// Those who accepted, then those who can still be invited, then the rest.
InviteFriendPanel::Users InviteFriendPanel::SortedBuddies() const {
    Users buddies = BuddyManager::GetOnlineBuddies();
    const auto group = [this](const Shared<UserData>& p_user) { return Contains(listAccepted, p_user) ? 0 : Contains(listInvited, p_user) ? 2 : 1; };
    std::ranges::stable_sort(buddies, [&](const auto& p_a, const auto& p_b) { return group(p_a) < group(p_b); });
    return buddies;
}

void InviteFriendPanel::EventSelectItem(InviteFriendItemUI& p_item, bool p_isSelected) {
    if (Contains(listInvited, p_item.itemData)) return;
    if (p_isSelected) AddOnce(listSelected, p_item.itemData);
    else std::erase(listSelected, p_item.itemData);
}

// ---- Invitations

void InviteFriendPanel::OnUISelectInvite() {
    if (listSelected.empty() || !gameVO) return;
    Audio::Play("laserui_searchplayers_inviteplayers");
    GameGateway::SendInviteGame(listSelected, gameVO, inviteGameData);
    for (const Shared<UserData>& user : std::exchange(listSelected, {})) AddOnce(listInvited, user);
    buddyListUI->DisableInvitedFriends(listInvited);
}

void InviteFriendPanel::EventReceiveInviteReply(const EventObject& p_event) {
    const auto user = p_event.data.As<Shared<UserData>>();
    if (p_event.data2.As<InvitationReply>() == InvitationReply::ACCEPT) return AddAcceptedUser(user);
    AddOnce(listRejected, user);
    buddyListUI->SetRejectedFriends(listRejected);
}

void InviteFriendPanel::AddAcceptedUser(const Shared<UserData>& p_user) {
    AddOnce(listAccepted, p_user);
    RebuildList();
}

}  // namespace game
