/*
 * Lets the player choose a weapon for each of three slots and passes the choices to the shooter
 * controller. Show copies the controller's current weapons into the panel, and opening a category
 * equips the one remembered for its slot. Selecting an item records it and writes all three slots
 * back, while Hide takes the weapon off the avatar again.
 */
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/avatar/editor/AvatarCustomizationBasePanel.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/world/realm/WorldController.h"
#include "game/world/shooter/WorldShooterController.h"

namespace game {

REGISTER(AvatarCustomizationWeaponPanel)

Shared<WeaponVO>& AvatarCustomizationWeaponPanel::ChoiceOf(AccessoriesType p_type) {
    // Any type other than projectile and secondary counts as primary. Callers assign through the
    // returned reference.
    if (p_type == AccessoriesType::WEAPON_PROJECTILE) return projectileWeaponVO;
    return p_type == AccessoriesType::WEAPON_SECONDARY ? secondaryWeaponVO : primaryWeaponVO;
}

static Ref<WorldShooterController> FindShooter() {
    const Ref<WorldController> realm = WorldController::instance;
    return realm ? realm->shooterController : nullptr;
}

void AvatarCustomizationWeaponPanel::Show() {
    // Without a realm or a shooter controller, the choices keep their earlier values.
    if (const Ref<WorldShooterController> shooter = FindShooter()) {
        primaryWeaponVO = shooter->primaryWeapon;
        secondaryWeaponVO = shooter->secondaryWeapon;
        projectileWeaponVO = shooter->projectileWeapon;
    }
    AvatarCustomizationBasePanel::Show();
}

void AvatarCustomizationWeaponPanel::OnSelectCategory(const Ref<BaseButtonUI>& p_category) {
    // EquipWeapon works on currentCategory, so the base class handles the selection first.
    AvatarCustomizationBasePanel::OnSelectCategory(p_category);
    EquipWeapon();
}

// Selects the weapon that was chosen in this tab before, or else the first one.
void AvatarCustomizationWeaponPanel::EquipWeapon() {
    if (!currentCategory || currentCategory->inventoryItemList.empty()) return;
    const Shared<WeaponVO> chosen = ChoiceOf(currentCategory->type);
    if (!chosen) return currentCategory->inventoryItemList.front()->OnUISelectThis();
    // A chosen weapon that is not in this list leaves the selection as it is.
    for (auto& item : LiveList(currentCategory->inventoryItemList))
        if (item.itemData == chosen) currentCategory->OnSelectInventory(item);
}

void AvatarCustomizationWeaponPanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    AvatarCustomizationBasePanel::OnSelectInventory(p_item);
    currentEquippedWeapon = &p_item;
    // The slot follows from the weapon's own type, not from the open category.
    if (const auto weapon = p_item.itemData.As<WeaponVO>()) ChoiceOf(weapon->accessoriesType) = weapon;
    SaveLoadout();  // at once, as there is more than one way to close this panel
}

// Takes the weapon away, since the avatar holds it only while this panel is open.
void AvatarCustomizationWeaponPanel::Hide() {
    // The field is cleared before the event goes out, so a repeated Hide does not remove the
    // weapon twice.
    if (const auto weapon = std::exchange(currentEquippedWeapon, nullptr)) EventSelectInventory(*weapon, false);
    AvatarCustomizationBasePanel::Hide();
}

void AvatarCustomizationWeaponPanel::OnUIClickClose() {
    AvatarCustomizationBasePanel::OnUIClickClose();
    EventSelectBack();
}

void AvatarCustomizationWeaponPanel::SaveLoadout() const {
    const Ref<WorldShooterController> shooter = FindShooter();
    if (!shooter) return;
    shooter->SetPrimaryWeapon(primaryWeaponVO);
    shooter->SetSecondaryWeapon(secondaryWeaponVO);
    shooter->SetProjectileWeapon(projectileWeaponVO);
}

}  // namespace game
