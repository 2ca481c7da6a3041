#pragma once

#include <string>

#include "game/data/ShopManager.h"
#include "game/data/UserData.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

class ModelCharacterController;

// Shows the player's avatar with the items that they try on. Only a copy of the avatar changes.
class ShopAvatarPreviewPanel : public BasePanel {
    EXPOSE(ShopAvatarPreviewPanel, BasePanel, avatarContainer, picture)
public:
    Ref<SceneObject> avatarContainer;
    Ref<ItemPicture> picture;         // shows the item that is tried on
    Shared<AvatarData> avatarData;    // the copy
    Shared<AvatarData> originalData;  // the avatar that was copied
    Ref<ModelCharacterController> characterModel;
    Shared<UserData> userData;

    void TryOn(const ItemShopData& p_entry);  // shows the panel with only this item tried on
    void SetUser(const std::string& p_userName);
    void SetUser(const Shared<UserData>& p_user);
    void SetUser(std::nullptr_t) { SetUser(Shared<UserData>()); }
    void SetAvatarData(const Shared<AvatarData>& p_avatar);
    void ReloadAvatar();  // takes off all items that were tried on
    void LoadCharacter(const Shared<AvatarData>& p_avatar);
    void SelectItem(const std::string& p_itemId);
    void SelectItem(const Shared<AccessoriesVO>& p_part);
    bool RemoveItem(const Shared<AccessoriesVO>& p_part);
};

}  // namespace game
