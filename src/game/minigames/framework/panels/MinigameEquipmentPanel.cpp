/*
 * Lets players pick an owned item for each page and brings them back to the room panel. AddTo
 * connects it to the menus: the room panel opens it, and each choice goes to the preview panel.
 * The picks live in the pages, where LoadPicks restores them and OnSelectWeapon changes them. They
 * are written back only by SavePicks when the player equips, either to the storage or to
 * visitPicks, which all panels of this class share.
 */
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/StorageManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/panels/MinigameMenus.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"

namespace game {

REGISTER(MinigameEquipmentItem)
REGISTER(MinigameEquipmentPage)
REGISTER(MinigameEquipmentPanel)

void MinigameEquipmentItem::Setup(const Shared<AccessoriesVO>& p_item) {
    item = p_item;
    icon->spriteName = p_item->icon;
    picture->Show(p_item);
    lblName->text = p_item->displayName;
}

void MinigameEquipmentPanel::AddTo(MinigameMenus& p_menus) {
    LoadPicks();
    Hide();
    // The room panel and the preview panel must exist by now. The callbacks hold p_menus by
    // reference, so the menus have to outlive them.
    p_menus.roomPanel->OnEventEquip = {this, [this, &p_menus] {
                                           p_menus.roomPanel->Hide();
                                           p_menus.ShowCoins();
                                           Show();
                                       }};
    OnEventSelectWeapon = Call<&MinigamePlayerPreviewPanel::EquipItem>(p_menus.playerPreviewPanel.Get());
    OnEventRemoveWeapon = Call<&MinigamePlayerPreviewPanel::RemoveItem>(p_menus.playerPreviewPanel.Get());
    OnEventEquip = {this, [this, &p_menus] {
                        Hide();
                        p_menus.ShowRoomPanel();
                    }};
}

void MinigameEquipmentPanel::LoadPicks() {
    // visitPicks is static and outlasts the panel. Unless a match is being replayed, it is emptied
    // here so that the picks of an earlier visit do not return.
    if (GameGateway::replayedMode.empty()) visitPicks.clear();
    for (MinigameEquipmentPage& page : pages) {
        // A type that has no entry in visitPicks yet yields null, and a setting that was never
        // written reads as NOTHING.
        const auto saved =
            page.savedAs.empty() ? visitPicks[page.type] : ItemManager::GetItem<AccessoriesVO>(StorageManager::GetString(page.savedAs, NOTHING));
        // An item that the player no longer owns is dropped, and the page then has no pick.
        page.pick = saved && PlayerManager::inventory().HasItem(saved, 1) ? saved : nullptr;
    }
}

std::vector<Shared<AccessoriesVO>> MinigameEquipmentPanel::ListItems() const {
    std::vector<Shared<AccessoriesVO>> items = ItemManager::GetItems<AccessoriesVO>();
    std::erase_if(items, [](const auto& p_item) { return p_item->isNotAvailable || !PlayerManager::inventory().HasItem(p_item, 1); });
    return items;
}

void MinigameEquipmentPanel::Show() {
    BasePanel::Show();
    OpenPage(0);
}

void MinigameEquipmentPanel::PlaySound(const char* p_sound) const {
    if (!isSilent) Audio::Play(p_sound);
}

void MinigameEquipmentPanel::OnUIClickPage(int p_page) {
    PlaySound("laserui_mode_toggle");
    OpenPage(p_page);
}

void MinigameEquipmentPanel::OpenPage(int p_page) {
    openPage = p_page;
    for (int index = 0; const MinigameEquipmentPage& page : pages) page.tabLook->SetActive(index++ == openPage);
    itemContainer->DestroyChildren();
    cards.clear();
    // An index without a page makes at() throw, so Show needs at least one page.
    const MinigameEquipmentPage& page = pages.at(static_cast<std::size_t>(openPage));
    for (const Shared<AccessoriesVO>& item : ListItems()) {
        if (std::ranges::count(item->partTypes, page.type) == 0) continue;
        SceneObject& card = itemDisplayPrefab->Instantiate(*itemContainer);
        card.SetActive(true);
        MinigameEquipmentItem& added = *cards.emplace_back(card.Get<MinigameEquipmentItem>());
        added.Setup(item);
        // A page without a pick marks no card, since null equals none of the items.
        added.Select(page.isPickMarked && item == page.pick);
        added.OnSelectThisItem = Call<&MinigameEquipmentPanel::OnSelectWeapon>(this);
    }
    emptyNote->SetActive(cards.empty());
}

// An item that fits several pages is chosen on all of them.
void MinigameEquipmentPanel::OnSelectWeapon(MinigameEquipmentItem& p_card) {
    PlaySound("laserui_weapons_preview");
    const MinigameEquipmentPage& open = pages.at(static_cast<std::size_t>(openPage));
    // Worked out before the loop, which changes the very page that `open` refers to. A pick that
    // was merely loaded is not marked, so the first touch on it chooses it and only the second
    // takes it back.
    const bool isTakenBack = canTakeBack && open.isPickMarked && open.pick == p_card.item;
    for (MinigameEquipmentPage& page : pages) {
        // An item with the types of pages 0 and 2 sets or clears the pick on both, and page 1
        // keeps its own.
        if (std::ranges::count(p_card.item->partTypes, page.type) == 0) continue;
        page.pick = isTakenBack ? nullptr : p_card.item;
        page.isPickMarked = true;
    }
    // Marks by card, so at most the touched one stays lit.
    for (const Ref<MinigameEquipmentItem>& card : cards) card->Select(card.Get() == &p_card && !isTakenBack);
    (isTakenBack ? OnEventRemoveWeapon : OnEventSelectWeapon)(p_card.item);
}

void MinigameEquipmentPanel::OnUIClickEquip() {
    PlaySound("laserui_weapons_equip");
    // Saved before the event, so that its listeners already find the new picks.
    SavePicks();
    OnEventEquip();
}

void MinigameEquipmentPanel::SavePicks() {
    // Pages without a pick are written too, because otherwise a choice that was taken back would
    // return at the next LoadPicks. A saved item that LoadPicks dropped is likewise overwritten
    // with NOTHING, unless another was picked.
    for (const MinigameEquipmentPage& page : pages)
        if (page.savedAs.empty()) visitPicks[page.type] = page.pick;
        else StorageManager::SetString(page.savedAs, page.pick ? page.pick->id : NOTHING);
}

void MinigameEquipmentPanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    // Drops the callbacks from AddTo that lead to the preview panel and the menus.
    OnEventSelectWeapon = OnEventRemoveWeapon = nullptr;
    OnEventEquip = nullptr;
}

}  // namespace game
