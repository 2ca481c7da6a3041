#include "game/minigames/framework/invite/InviteFriendListUI.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InviteFriendItemUI)
REGISTER(InviteFriendConfigListUI)
REGISTER(InviteFriendListUI)

// ---- A row

void InviteFriendItemUI::ResetForPooling() {
    Parent::ResetForPooling();
    username.clear();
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
    SetStatus(Invitations::StatusOf(p_user));
}

void InviteFriendItemUI::SetIconCharacter(const std::string& p_spriteName) {
    if (!icon) return;
    icon->enabled = !p_spriteName.empty();
    icon->spriteName = p_spriteName;
}

// What the row says, and whether a touch invites.
struct StatusLook {
    const char *text, *icon;
    bool mayInvite;
};

static StatusLook LookOf(InvitationStatus p_status) {
    static constexpr const char* INVITE = "send";
    switch (p_status) {
        case InvitationStatus::WAITING: return {"Waiting...", "clock", false};
        case InvitationStatus::ACCEPTED: return {"Ready to play", "Icon-Check", false};
        case InvitationStatus::REFUSED: return {"Said no", INVITE, true};
        case InvitationStatus::BUSY: return {"In another game", INVITE, true};
        case InvitationStatus::MISSED: return {"No answer", INVITE, true};
        case InvitationStatus::LEFT: return {"Has left", INVITE, true};
        case InvitationStatus::NO_PLACE: return {"No place left", INVITE, true};
        default: return {"Tap to invite", INVITE, true};
    }
}

void InviteFriendItemUI::SetStatus(InvitationStatus p_status) {
    const StatusLook look = LookOf(p_status);
    lblStatus->text = look.text;
    iconStatus->spriteName = look.icon;
    collider->enabled = look.mayInvite;
    background->color = look.mayInvite ? normalColor : p_status == InvitationStatus::ACCEPTED ? acceptedColor : disabledColor;
}

// ---- The list

Ref<InviteFriendItemUI> InviteFriendListUI::GetItem(const std::string& p_username) {
    for (const auto& item : listItems)
        if (item->username == p_username) return item;
    return nullptr;
}

void InviteFriendListUI::ReloadUser(const Shared<UserData>& p_user) {
    if (const auto item = GetItem(p_user->username)) item->SetUser(p_user);
}

}  // namespace game
