#pragma once

#include <string>

#include "game/data/ShopManager.h"
#include "game/pets/PetData.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

// One of the player's pets or drones, to try things on. Only a copy of it changes.
class ShopPetPreviewPanel : public BasePanel {
    EXPOSE(ShopPetPreviewPanel, BasePanel, petContainer, picture)
public:
    Ref<SceneObject> petContainer;
    Ref<ItemPicture> picture;      // of what is looked at
    Shared<PetData> petData;       // the copy
    Shared<PetData> originalData;  // what it was made from
    Ref<ModelPetController> petModel;

    void TryOn(const ItemShopData& p_entry);  // shows the panel with this and nothing else tried on
    using BasePanel::Show;
    virtual void Show(PetType p_type);  // stays as it is when the player has no such pet
    bool SetPetData(PetType p_type);    // selects such a pet for the panels of the pets, too
    void SetPetData();                  // the selected one
    void SetPetData(const Shared<PetData>& p_pet);
    void ReloadPetModel();  // takes off all that has been tried on
    void LoadCharacter(const Shared<PetData>& p_pet);
    void SelectItem(const std::string& p_itemId);
    void SelectItem(const Shared<AccessoriesVO>& p_part);
    bool RemoveItem(const Shared<PetItemVO>& p_part);
};

}  // namespace game
