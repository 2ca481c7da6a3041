/*
 * Draws the rows of the invite list and turns touches into ticks. New rows and ReloadUser both go
 * through SetUser, which fills in the name and icon and asks Invitations for the status. SetStatus
 * then settles text, colour and whether the row takes touches. The list keeps no selection of its
 * own: EventSelectItem passes each change on to its listener.
 */
#include "game/minigames/framework/invite/InviteFriendListUI.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InviteFriendItemUI)
REGISTER(InviteFriendConfigListUI)
REGISTER(InviteFriendListUI)

// ---- A row

void InviteFriendItemUI::ResetForPooling() {
    Parent::ResetForPooling();
    // SetUser leaves this alone for a null user, so GetItem could otherwise find a reused row
    // under its former user.
    username.clear();
}

void InviteFriendItemUI::SetItemData(const Shared<UserData>& p_user) {
    Parent::SetItemData(p_user);
    SetUser(p_user);
}

void InviteFriendItemUI::SelectEffect(bool p_select) {
    Parent::SelectEffect(p_select);
    // A row that takes no touches keeps the icon that SetStatus gave it.
    if (collider->enabled) iconStatus->spriteName = p_select ? "checkbox-marked" : "checkbox-blank-outline";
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

// What the row says, and whether the buddy can be invited.
struct StatusLook {
    const char* text;
    bool mayInvite;
};

static StatusLook LookOf(InvitationStatus p_status) {
    switch (p_status) {
        case InvitationStatus::WAITING: return {"Waiting...", false};
        case InvitationStatus::ACCEPTED: return {"Ready to play", false};
        case InvitationStatus::REFUSED: return {"Said no", true};
        case InvitationStatus::BUSY: return {"In another game", true};
        case InvitationStatus::MISSED: return {"No answer", true};
        case InvitationStatus::LEFT: return {"Has left", true};
        case InvitationStatus::NO_PLACE: return {"No place left", true};
        // NONE, which StatusOf also returns once the busy time is over.
        default: return {"Online", true};
    }
}

void InviteFriendItemUI::SetStatus(InvitationStatus p_status) {
    const StatusLook look = LookOf(p_status);
    const bool hasAccepted = p_status == InvitationStatus::ACCEPTED;
    lblStatus->text = look.text;
    iconStatus->spriteName = hasAccepted ? "Icon-Check" : "clock";
    // Must come before SelectEffect, which reads it: REFUSED ends up with a checkbox, WAITING
    // keeps its clock.
    collider->enabled = look.mayInvite;
    background->color = look.mayInvite ? normalColor : hasAccepted ? acceptedColor : disabledColor;
    SelectEffect(isSelected && look.mayInvite);
}

// ---- The list

Ref<InviteFriendItemUI> InviteFriendListUI::GetItem(const std::string& p_username) {
    for (const auto& item : listItems)
        if (item->username == p_username) return item;
    return nullptr;
}

void InviteFriendListUI::OnSelectItem(InviteFriendItemUI& p_item) {
    // The row changes first, since the listener is told the new state.
    p_item.SetSelected(!p_item.isSelected, false);
    EventSelectItem(p_item, p_item.isSelected);
}

void InviteFriendListUI::ReloadUser(const Shared<UserData>& p_user) {
    if (const auto item = GetItem(p_user->username)) item->SetUser(p_user);
}

}  // namespace game
