#include "engine/audio/Audio.h"
#include "engine/object/Living.h"
#include "engine/object/Register.h"
#include "game/avatar/editor/AvatarCustomizationBasePanel.h"
#include "game/combat/WeaponVO.h"

namespace game {

REGISTER(AvatarCustomizationWeaponPanel)

Shared<WeaponVO>& AvatarCustomizationWeaponPanel::ChoiceOf(AccessoriesType p_type) {
    if (p_type == AccessoriesType::WEAPON_PROJECTILE) return projectileWeaponVO;
    return p_type == AccessoriesType::WEAPON_SECONDARY ? secondaryWeaponVO : primaryWeaponVO;
}

// Each tab begins with the weapon chosen there before, or else with the first one.
void AvatarCustomizationWeaponPanel::OnSelectCategory(const Ref<BaseButtonUI>& p_category) {
    AvatarCustomizationBasePanel::OnSelectCategory(p_category);
    for (auto& panel : Living(categoryPanels)) {
        if (!panel.object().isActiveSelf() || panel.inventoryItemList.empty()) continue;
        const Shared<WeaponVO> chosen = ChoiceOf(panel.type);
        Ref<AvatarCustomizationInventoryUI> view = panel.inventoryItemList.front();
        for (auto& item : Living(panel.inventoryItemList))
            if (chosen && item.itemData == chosen) view = &item;
        if (panel.currentInventoryItem != view) panel.OnSelectInventory(*view);
    }
}

void AvatarCustomizationWeaponPanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    AvatarCustomizationBasePanel::OnSelectInventory(p_item);
    currentEquippedWeapon = &p_item;
    if (const auto weapon = p_item.itemData.As<WeaponVO>()) ChoiceOf(weapon->accessoriesType) = weapon;
}

void AvatarCustomizationWeaponPanel::OnUIClickDone() {
    Audio::Play("dari_avatarmanage_changetoptab");
    if (FindNextCategory() < 0) categoryTabButtonUI->currentTab = nullptr;
    categoryTabButtonUI->SelectTab(FindNextCategory(), true);
}

// Nobody walks about with it: it is taken out when it is needed.
void AvatarCustomizationWeaponPanel::OnUIClickClose() {
    if (currentEquippedWeapon) EventSelectInventory(*currentEquippedWeapon, false);
    currentEquippedWeapon = nullptr;
    AvatarCustomizationBasePanel::OnUIClickClose();
    EventSelectBack();
}

}  // namespace game
