/*
 * Fills one row of a buddy list from a user record: name, faction icon, status colour and action
 * buttons. SetUser derives everything from the record, starting with the status, which also
 * decides whether the user counts as known. The row views are reused for other users, so each
 * setter has to overwrite what the last user left.
 */
#include "game/world/ui/buddies/WorldBuddyItemUI.h"

#include "engine/data/Style.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(WorldBuddyItemUI)

void WorldBuddyItemUI::Show(bool p_show) {
    Parent::Show(p_show);
    ShowAction(false);
}

void WorldBuddyItemUI::ShowAction(bool p_show) {
    // Only an incoming request can be accepted, so the positive button needs WAITING as well. The
    // status must therefore be set before this is called.
    btnPositiveAction->SetActive(p_show && status == UserBuddyStatus::WAITING);
    btnNegativeAction->SetActive(p_show);
}

void WorldBuddyItemUI::SetUser(const Shared<UserData>& p_user) {
    // Comes first, since the next line reads the status it sets.
    ReloadStatus(p_user);
    const bool isKnown = status != UserBuddyStatus::NONE;
    itemData = isKnown ? p_user : nullptr;
    if (!isKnown) {
        SetName("...");
        SetIconCharacter("");
        return;
    }
    username = p_user->username;
    // A user without a display name is shown by their username.
    SetName(p_user->name.empty() ? p_user->username : p_user->name);
    SetIconCharacter(p_user->faction());
}

void WorldBuddyItemUI::SetName(const std::string& p_name) { lblName->text = WithoutMarks(p_name); }

void WorldBuddyItemUI::SetIconCharacter(CharacterFaction p_faction) { SetIconCharacter(FactionIcon(p_faction)); }

void WorldBuddyItemUI::SetIconCharacter(const std::string& p_spriteName) {
    if (!icon) return;
    icon->enabled = !p_spriteName.empty();
    icon->spriteName = p_spriteName;
}

void WorldBuddyItemUI::SetStatus(UserBuddyStatus p_status) {
    status = p_status;
    // The dot is for friends only. Statuses without a colour below may keep the last one, as the
    // icon is disabled for them.
    iconStatus->enabled = status == UserBuddyStatus::OFFLINE || status == UserBuddyStatus::ONLINE;
    switch (status) {
        case UserBuddyStatus::OFFLINE: iconStatus->color = FindColor("text"); break;
        case UserBuddyStatus::ONLINE: iconStatus->color = FindColor("good"); break;
        case UserBuddyStatus::WAITING: iconStatus->color = FindColor("gold"); break;
        case UserBuddyStatus::BLOCKED: iconStatus->color = FindColor("bad"); break;
        default: break;
    }
}

void WorldBuddyItemUI::SetIconStatus(const std::string& p_spriteName) { iconStatus->spriteName = p_spriteName; }

}  // namespace game
