#include "game/minigames/framework/invite/InviteFriendListUI.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InviteFriendItemUI)
REGISTER(InviteFriendConfigListUI)
REGISTER(InviteFriendListUI)

// ---- A row

static void ShowSpriteOrNone(const Ref<Sprite>& p_sprite, const std::string& p_name) {
    if (!p_sprite) return;
    p_sprite->enabled = !p_name.empty();
    p_sprite->spriteName = p_name;
}

void InviteFriendItemUI::Init() {
    Parent::Init();
    SetIconStatusNone();
}

void InviteFriendItemUI::ResetForPooling() {
    Parent::ResetForPooling();
    username.clear();
    SetIconStatusNone();
    DisableInvite(false);
}

void InviteFriendItemUI::SetItemData(const Shared<UserData>& p_user) {
    Parent::SetItemData(p_user);
    SetUser(p_user);
}

void InviteFriendItemUI::SetUser(const Shared<UserData>& p_user) {
    itemData = p_user;
    if (p_user) username = p_user->username;
    SetName(!p_user ? "..." : p_user->name.empty() ? username : p_user->name);
    SetIconCharacter(p_user ? FactionIcon(p_user->faction()) : "");
}

void InviteFriendItemUI::SetIconCharacter(const std::string& p_spriteName) { ShowSpriteOrNone(icon, p_spriteName); }
void InviteFriendItemUI::SetIconStatus(const std::string& p_spriteName) { ShowSpriteOrNone(iconStatus, p_spriteName); }

void InviteFriendItemUI::DisableInvite(bool p_disable) {
    if (p_disable) SetSelected(false, false);
    collider->enabled = !p_disable;
    background->color = p_disable ? disabledColor : normalColor;
}

void InviteFriendItemUI::SetAccepted(bool p_isAccepted) {
    if (!p_isAccepted) return SetIconStatusNone();
    collider->enabled = false;
    SetIconStatusAccepted();
    background->color = acceptedColor;
}

void InviteFriendItemUI::SetRejected(bool p_isRejected) {
    SetIconStatusRejected();
    if (p_isRejected) DisableInvite(true);
}

// ---- The list

Ref<InviteFriendItemUI> InviteFriendListUI::GetItem(const std::string& p_username) {
    for (const auto& item : listItems)
        if (item->username == p_username) return item;
    return nullptr;
}

void InviteFriendListUI::OnSelectItem(InviteFriendItemUI& p_item) {
    p_item.SetSelected(!p_item.isSelected, false);
    EventSelectItem(p_item, p_item.isSelected);
}

void InviteFriendListUI::ReloadUser(const Shared<UserData>& p_user) {
    if (const auto item = GetItem(p_user->username)) item->SetUser(p_user);
}

void InviteFriendListUI::SetSelectedFriends(const Users& p_users) {
    for (const Shared<UserData>& user : p_users)
        if (const auto item = GetItem(user)) item->SetSelected(true, true);
}

void InviteFriendListUI::Mark(const Users& p_users, void (InviteFriendItemUI::*p_mark)(bool)) {
    for (const Shared<UserData>& user : p_users)
        if (const auto item = GetItem(user)) ((*item).*p_mark)(true);
}

}  // namespace game
