#include "game/minigames/battle/screens/BattleEquipmentPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/StorageManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/battle/screens/BattleMenuPanels.h"
#include "game/minigames/battle/screens/BattleViewControl.h"

namespace game::battle {

REGISTER(BattleEquipmentItem)
REGISTER(BattleEquipmentPage)
REGISTER(BattleEquipmentPanel)
REGISTER(BattleArenaEquipmentPanel)
REGISTER(BattleTankEquipmentPanel)
REGISTER(DesertBattleEquipmentPanel)
REGISTER(ArcticBattleEquipmentPanel)
REGISTER(EggHuntEquipmentPanel)
REGISTER(IntroBattleEquipmentPanel)

void BattleEquipmentItem::Setup(const Shared<AccessoriesVO>& p_item) {
    item = p_item;
    icon->spriteName = p_item->icon;
    lblName->text = p_item->displayName;
}

void BattleEquipmentPanel::AddTo(BattleViewControl& p_menus) {
    LoadPicks();
    Hide();
    const auto preview = p_menus.playerPreviewPanel.As<BattlePlayerPreviewPanel>();
    p_menus.roomPanel->OnEventEquip = {this, [this, &p_menus] {
                                           p_menus.roomPanel->Hide();
                                           Show();
                                       }};
    OnEventSelectWeapon = Call<&BattlePlayerPreviewPanel::SetWeapon>(preview.Get());
    OnEventEquip = {this, [this, &p_menus] {
                        Hide();
                        p_menus.ShowRoomPanel();
                    }};
}

void BattleEquipmentPanel::LoadPicks() {
    for (BattleEquipmentPage& page : pages) {
        if (page.savedAs.empty()) continue;
        const auto saved = ItemManager::GetItem<AccessoriesVO>(StorageManager::GetString(page.savedAs, NOTHING));
        page.pick = saved && PlayerManager::inventory().HasItem(saved, 1) ? saved : nullptr;
    }
}

std::vector<Shared<AccessoriesVO>> BattleEquipmentPanel::ListItems() const {
    std::vector<Shared<AccessoriesVO>> items = ItemManager::GetItems<AccessoriesVO>();
    std::erase_if(items, [](const auto& p_item) { return p_item->isNotAvailable || !PlayerManager::inventory().HasItem(p_item, 1); });
    return items;
}

void BattleEquipmentPanel::Show() {
    BasePanel::Show();
    OpenPage(0);
}

void BattleEquipmentPanel::OnUIClickPage(int p_page) {
    Audio::Play("laserui_mode_toggle");
    OpenPage(p_page);
}

void BattleEquipmentPanel::OpenPage(int p_page) {
    openPage = p_page;
    for (int index = 0; const BattleEquipmentPage& page : pages) page.tabLook->SetActive(index++ == openPage);
    itemContainer->DestroyChildren();
    cards.clear();
    const BattleEquipmentPage& page = pages.at(static_cast<std::size_t>(openPage));
    for (const Shared<AccessoriesVO>& item : ListItems()) {
        if (std::ranges::count(item->partTypes, page.type) == 0) continue;
        SceneObject& card = itemTemplate->Instantiate(*itemContainer);
        card.SetActive(true);
        BattleEquipmentItem& added = *cards.emplace_back(card.Get<BattleEquipmentItem>());
        added.Setup(item);
        added.Select(item == page.pick);
        added.OnSelectThisItem = Call<&BattleEquipmentPanel::OnSelectWeapon>(this);
    }
    emptyNote->SetActive(cards.empty());
}

// What fits several places takes all of them.
void BattleEquipmentPanel::OnSelectWeapon(BattleEquipmentItem& p_card) {
    Audio::Play("laserui_weapons_preview");
    for (BattleEquipmentPage& page : pages)
        if (std::ranges::count(p_card.item->partTypes, page.type) > 0) page.pick = p_card.item;
    for (const Ref<BattleEquipmentItem>& card : cards) card->Select(card.Get() == &p_card);
    OnEventSelectWeapon(p_card.item);
}

void BattleEquipmentPanel::OnUIClickEquip() {
    Audio::Play("laserui_weapons_equip");
    for (const BattleEquipmentPage& page : pages)
        if (!page.savedAs.empty()) StorageManager::SetString(page.savedAs, page.pick ? page.pick->id : NOTHING);
    OnEventEquip();
}

void BattleEquipmentPanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    OnEventSelectWeapon = nullptr;
    OnEventEquip = nullptr;
}

}  // namespace game::battle
