#pragma once

#include "engine/ui/Label.h"
#include "game/data/UserData.h"
#include "game/ui/BasePanel.h"

namespace game {

class ModelCharacterController;
class WorldPlayerLevelUI;

// A player's avatar, name and level beside a game's menus, with what they choose to wear.
class MinigamePlayerPreviewPanel : public BasePanel {
    EXPOSE(MinigamePlayerPreviewPanel, BasePanel, playerLevel, lblName, avatarContainer)
public:
    Ref<WorldPlayerLevelUI> playerLevel;
    Ref<Label> lblName;
    Ref<SceneObject> avatarContainer;

    Shared<AvatarData> avatarData;
    Ref<ModelCharacterController> characterModel;

    void SetUser(const Shared<UserData>& p_user);  // null hides the avatar
    void SetUser(std::nullptr_t) { SetUser(Shared<UserData>()); }
    void SetUser(const std::string& p_userName);  // by the login name
    void SetAvatarData(const Shared<AvatarData>& p_avatar);
    void SetLevel(int p_level);
    virtual void EquipItem(const Shared<AccessoriesVO>& p_item);         // null changes nothing
    virtual void RemoveItem(const Shared<AccessoriesVO>& /*p_item*/) {}  // shows what the player has without it

protected:
    virtual void LoadCharacter(const Shared<AvatarData>& p_avatar);
};

}  // namespace game
