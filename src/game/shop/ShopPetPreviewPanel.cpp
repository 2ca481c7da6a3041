/*
 * Dresses a copy of a pet in shop items and shows its model. TryOn picks a pet of the right type,
 * copies it, loads the model and then adds the item if it can be worn. The data in petData and the
 * parts on petModel change together, so that both describe the same outfit. Loading the original
 * again discards what was tried on.
 */
#include "game/shop/ShopPetPreviewPanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelSlottedPet.h"

namespace game {

REGISTER(ShopPetPreviewPanel)

// Returns whether a pet can wear the item. Food and toys are only displayed.
static bool IsWorn(const ItemShopData& p_entry) {
    const ShopSubCategory kind = p_entry.shopInfo().subCategory;
    return p_entry.shopInfo().category == ShopCategory::DRONE || kind == ShopSubCategory::Outfit || kind == ShopSubCategory::Accessories;
}

void ShopPetPreviewPanel::TryOn(const ItemShopData& p_entry) {
    // The panel is hidden first, so it stays hidden for eggs and for players without a suitable
    // pet; isShow below tells whether a pet was found.
    Hide();
    if (p_entry.itemVO.As<EggVO>()) return;  // beside another pet, players would take that for the one that hatches
    Show(p_entry.shopInfo().category == ShopCategory::DRONE ? PetType::DRONE : PetType::ANIMAL);
    if (!isShow()) return;
    if (IsWorn(p_entry)) SelectItem(p_entry.id);
    if (picture) picture->Show(p_entry.itemVO);
}

void ShopPetPreviewPanel::Show(PetType p_type) {
    if (SetPetData(p_type)) Show();
}

bool ShopPetPreviewPanel::SetPetData(PetType p_type) {
    Shared<PetData> pet = PetManager::selectedPet.As<PetData>();
    // The selected pet is kept if its type fits; otherwise the first one of the type is taken.
    if (!pet || pet->Pet->petType != p_type) pet = PetManager::GetFirstItemByType(p_type);
    if (!pet) return false;
    // This changes the selection in PetManager too, and SetPetData() then reads the pet from
    // there.
    PetManager::SelectPet(pet);
    SetPetData();
    return true;
}

void ShopPetPreviewPanel::SetPetData() { SetPetData(PetManager::selectedPet.As<PetData>()); }

void ShopPetPreviewPanel::SetPetData(const Shared<PetData>& p_pet) {
    originalData = p_pet;
    // The old copy is dropped before the null check, so without a pet no copy remains and the
    // container is hidden.
    petData = nullptr;
    petContainer->SetActive(originalData != nullptr);
    if (!originalData) return;
    petData = std::make_shared<PetData>();
    petData->Load(originalData->id, originalData->player_pet_id, originalData->ItemsToSFSObject());
    LoadCharacter(petData);
}

void ShopPetPreviewPanel::LoadCharacter(const Shared<PetData>& p_pet) {
    // The previous model is destroyed before the next is loaded, so that two never stand in the
    // container.
    if (petModel) petModel->CallDestroy();
    petModel = ModelPetController::LoadPet(p_pet->Pet, p_pet->SkinIndex);
    if (!petModel) return;
    petModel->ToggleModelPartsBasedOnLevel(PetManager::ExpToLevel(p_pet->xp));
    petModel->object().SetParent(petContainer, false);
    petModel->object().SetLayer(LayerHelper::LAYER_UI, SceneObject::Below::ALL);
    SetHeight();
}

// A drone with wheels stands on the floor instead of hovering.
void ShopPetPreviewPanel::SetHeight() const {
    constexpr Vector3 HOVERING{0, 0.13f, 0};
    const Ref<ModelDroneController> drone = petModel.As<ModelDroneController>();
    petModel->object().SetLocalPosition(drone && !drone->isOnWheels() ? HOVERING : Vector3());
}

void ShopPetPreviewPanel::ReloadPetModel() {
    if (originalData) SetPetData(originalData);
}

void ShopPetPreviewPanel::SelectItem(const std::string& p_itemId) {
    if (const auto part = ItemManager::GetItem<AccessoriesVO>(p_itemId)) SelectItem(part);
}

void ShopPetPreviewPanel::SelectItem(const Shared<AccessoriesVO>& p_part) {
    if (!petModel) return;
    PetData::Removed removed;
    petData->TryOnItem(p_part, removed);  // the model shows it in any case, even if the pet owns it and wears it already
    // TryOnItem reports the parts that the new one displaces; they leave the model before the new
    // part is added.
    petModel->RemoveParts(removed);
    petModel->AddPart(p_part);
    // The new part may change whether a drone is on wheels, so the height is set again.
    SetHeight();
}

bool ShopPetPreviewPanel::RemoveItem(const Shared<PetItemVO>& p_part) {
    // The model loses the part only if the copy of the pet had it to remove.
    if (!petModel || !petData->RemoveItem(p_part)) return false;
    petModel->RemovePart(p_part);
    return true;
}

}  // namespace game
