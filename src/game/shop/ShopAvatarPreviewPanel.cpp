/*
 * Dresses a copy of the player's avatar in shop items and shows it on a character model, leaving
 * the original untouched. SetUser and SetAvatarData take the original, clone it and load the model
 * from the clone. TryOn starts from a fresh clone, so earlier items are gone before the new one is
 * put on. Changes are made to the copy first and then repeated on the model, so that the two stay
 * in step.
 */
#include "game/shop/ShopAvatarPreviewPanel.h"

#include "engine/object/Register.h"
#include "game/avatar/Dressing.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(ShopAvatarPreviewPanel)

void ShopAvatarPreviewPanel::TryOn(const ItemShopData& p_entry) {
    Show();
    ReloadAvatar();
    SelectItem(p_entry.id);
    if (!picture) return;
    if (picture->icon) picture->icon->spriteName = p_entry.itemVO->icon;
    picture->Show(p_entry.itemVO);
}

void ShopAvatarPreviewPanel::SetUser(const std::string& p_userName) { SetUser(PlayerManager::GetUser(p_userName)); }

void ShopAvatarPreviewPanel::SetUser(const Shared<UserData>& p_user) {
    userData = p_user;
    SetAvatarData(userData ? userData->avatarData : nullptr);
}

void ShopAvatarPreviewPanel::SetAvatarData(const Shared<AvatarData>& p_avatar) {
    originalData = p_avatar;
    avatarData = originalData ? originalData->Clone() : nullptr;
    avatarContainer->SetActive(avatarData != nullptr);
    if (avatarData) LoadCharacter(avatarData);
}

void ShopAvatarPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    characterModel = ModelCharacterController::LoadIntoPanel(p_avatar, *avatarContainer, characterModel);
}

void ShopAvatarPreviewPanel::ReloadAvatar() {
    if (originalData) SetAvatarData(originalData);
}

// Accessories go to the other overload and skins are painted on the face. An id that yields
// neither changes nothing.
void ShopAvatarPreviewPanel::SelectItem(const std::string& p_itemId) {
    const Shared<ItemVO> item = ItemManager::GetItem(p_itemId);
    if (const auto part = item.As<AccessoriesVO>()) return SelectItem(part);
    const auto facePaint = item.As<AvatarSkinVO>();
    if (!facePaint || !characterModel) return;
    avatarData->SetFacePaint(facePaint);
    characterModel->UpdateFacePaint(facePaint);
}

void ShopAvatarPreviewPanel::SelectItem(const Shared<AccessoriesVO>& p_part) {
    if (!characterModel) return;
    AvatarData::Items removed;
    // AddItem, the misfit search and the hat check all collect into one list, so the model drops
    // everything the copy lost before it gets the copy's current items.
    avatarData->AddItem(p_part, removed);
    for (const auto& misfit : FindMisfits(*avatarData, *p_part)) {  // trousers would hide leggings
        avatarData->RemoveItem(misfit);
        removed.push_back(misfit);
    }
    const Shared<AccessoriesVO> hat = p_part->IsHasPart(ModelPartType::HAIR) ? avatarData->RemovePart(ModelPartType::HEAD_ACCESSORY) : nullptr;
    if (hat) removed.push_back(hat);  // it would hide the hair
    characterModel->RemoveParts(removed);
    characterModel->AddParts(*avatarData->items);  // without a costume, also what was below it
    // This has to follow AddParts, which hands over all items of the copy and could bring a hood
    // back.
    if (p_part->IsHasPart(ModelPartType::HAIR)) characterModel->RemovePart(ModelPartType::HEAD_ACCESSORY);  // also the hood of a costume
}

// Returns false and leaves the model alone if there is no model or the copy did not have the item.
bool ShopAvatarPreviewPanel::RemoveItem(const Shared<AccessoriesVO>& p_part) {
    if (!characterModel || !avatarData->RemoveItem(p_part)) return false;
    characterModel->RemovePart(p_part);
    return true;
}

}  // namespace game
