/*
 * Keeps a list of buddies with at most one chosen name, and sends the gift for that name. Row
 * clicks, list changes and reopening the panel all go through SelectBuddy, so the send button
 * follows the choice. The owner may take over the sending through EventSendGift; otherwise
 * ShopManager receives it.
 */
#include "game/shop/ShopFriendListPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "game/data/BuddyManager.h"

namespace game {

REGISTER(ShopFriendListPanel)

void ShopFriendListPanel::Init() {
    // Init ends with the object inactive, so Show must run it before Parent::Show.
    Parent::Init();
    object().SetActive(true);
    buddyListUI->Init();
    buddyListUI->EventSelectItem = Call<&ShopFriendListPanel::EventSelectItem>(this);
    buddyListUI->SwitchList("buddy", false);
    RebuildList();
    isInit = true;
    object().SetActive(false);
}

void ShopFriendListPanel::AddEvents() {
    for (const EventId<>& event : BuddyManager::LIST_EVENTS) Listen(event, Call<&ShopFriendListPanel::RebuildList>(this));
    Listen(BuddyManager::UPDATE_BUDDY_INFO, Call<&ShopFriendListPanel::EventUpdateBuddyInfo>(this));
}

void ShopFriendListPanel::Show() {
    if (!isInit) Init();
    // Each opening starts without a choice, so a gift cannot go to the buddy chosen last time.
    SelectBuddy("");
    buddyListUI->DeselectCurrentItem(false);
    RebuildList();
    Parent::Show();
}

void ShopFriendListPanel::Show(const Shared<ItemShopData>& p_entry) {
    // The item is stored before the panel opens, because SendGiftToBuddy reads it later.
    itemSelected = p_entry;
    Show();
}

void ShopFriendListPanel::SendGiftToBuddy() {
    if (selectedBuddy.empty()) return;
    if (EventSendGift) EventSendGift(itemSelected, selectedBuddy);
    else ShopManager::SelectItem(itemSelected, false, selectedBuddy);
}

void ShopFriendListPanel::OnUIClickClose() {
    Audio::Play("dari_menu_toggle");
    Parent::OnUIClickClose();
    OnHidePanel();
}

// ---- The rows

void ShopFriendListPanel::RebuildList() {
    buddyListUI->GetListFromId("buddy")->SetItems(BuddyManager::listBuddies);
    buddyListUI->SwitchList("buddy", true);
    ReloadTotalBuddies();
    // A chosen buddy who has left the list is dropped, which also disables the send button.
    if (!BuddyManager::IsBuddy(selectedBuddy)) SelectBuddy("");
}

void ShopFriendListPanel::ReloadUser(const Shared<UserData>& p_user) {
    if (p_user) buddyListUI->ReloadUser(p_user);
}

void ShopFriendListPanel::ReloadTotalBuddies() {
    if (lblTotalBuddies) lblTotalBuddies->text = BuddyManager::CountText();
}

// Deselecting a row passes an empty name, which means that nobody is chosen.
void ShopFriendListPanel::EventSelectItem(WorldBuddyItemUI& p_row, bool p_selected) { SelectBuddy(p_selected ? p_row.username : ""); }

void ShopFriendListPanel::SelectBuddy(const std::string& p_username) {
    selectedBuddy = p_username;
    if (btnSend) btnSend->enabled = !selectedBuddy.empty();
}

void ShopFriendListPanel::EventUpdateBuddyInfo(const Shared<UserData>& p_user) {
    ReloadUser(p_user);
    ReloadTotalBuddies();
}

}  // namespace game
