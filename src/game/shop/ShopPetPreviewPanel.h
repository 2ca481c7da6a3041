#pragma once

#include <string>

#include "game/data/ShopManager.h"
#include "game/pets/PetData.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

// Shows one of the player's pets or drones with the items that they try on. Only a copy of the pet changes.
class ShopPetPreviewPanel : public BasePanel {
    EXPOSE(ShopPetPreviewPanel, BasePanel, petContainer, picture)
public:
    Ref<SceneObject> petContainer;
    Ref<ItemPicture> picture;      // shows the selected item
    Shared<PetData> petData;       // the copy
    Shared<PetData> originalData;  // the pet that was copied
    Ref<ModelPetController> petModel;

    void TryOn(const ItemShopData& p_entry);  // shows the panel with only this item tried on
    using BasePanel::Show;
    virtual void Show(PetType p_type);  // does nothing if the player has no such pet
    bool SetPetData(PetType p_type);    // the selected pet, or else the first of that type
    void SetPetData();                  // the selected pet
    void SetPetData(const Shared<PetData>& p_pet);
    void ReloadPetModel();  // takes off all items that were tried on
    void LoadCharacter(const Shared<PetData>& p_pet);
    void SelectItem(const std::string& p_itemId);
    void SelectItem(const Shared<AccessoriesVO>& p_part);
    bool RemoveItem(const Shared<PetItemVO>& p_part);

private:
    void SetHeight() const;
};

}  // namespace game
