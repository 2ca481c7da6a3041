#pragma once

#include <string>

#include "game/data/ShopManager.h"
#include "game/data/UserData.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

class ModelCharacterController;

// The player's avatar, to try things on. Only a copy of it changes.
class ShopAvatarPreviewPanel : public BasePanel {
    EXPOSE(ShopAvatarPreviewPanel, BasePanel, avatarContainer, picture)
public:
    Ref<SceneObject> avatarContainer;
    Ref<ItemPicture> picture;         // of what is being tried on
    Shared<AvatarData> avatarData;    // the copy
    Shared<AvatarData> originalData;  // what it was made from
    Ref<ModelCharacterController> characterModel;
    Shared<UserData> userData;

    void TryOn(const ItemShopData& p_entry);  // shows the panel with this and nothing else tried on
    void SetUser(const std::string& p_userName);
    void SetUser(const Shared<UserData>& p_user);
    void SetAvatarData(const Shared<AvatarData>& p_avatar);
    void ReloadAvatar();  // takes off all that has been tried on
    void LoadCharacter(const Shared<AvatarData>& p_avatar);
    void SelectItem(const std::string& p_itemId);
    void SelectItem(const Shared<AccessoriesVO>& p_part);
    bool RemoveItem(const Shared<AccessoriesVO>& p_part);
};

}  // namespace game
