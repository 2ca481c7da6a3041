#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/data/UserData.h"
#include "game/ui/BasePanel.h"

namespace game {

class ModelCharacterController;

// The card of another player: how he looks, and what one may do with him. It follows what becomes of the friendship while it is open.
class WorldPlayerPreviewPanel : public BasePanel {
    EXPOSE(WorldPlayerPreviewPanel, BasePanel, lblName, avatarContainer, btnAddRemoveBuddy, lblAddRemoveBuddy, lblBlockUnblockUser,
           OnUIClickAddRemoveBuddy, OnUIClickBlockUnlockUser, OnUIClickGoToHome)
public:
    Ref<Label> lblName;
    Ref<SceneObject> avatarContainer;
    Ref<SceneObject> btnAddRemoveBuddy;
    Ref<Label> lblAddRemoveBuddy, lblBlockUnblockUser;

    static WorldPlayerPreviewPanel& GeneratePanel();

    void AddEvents() override;
    void SetUser(const Shared<UserData>& p_user);
    void OnUIClickAddRemoveBuddy();
    void OnUIClickBlockUnlockUser();
    void OnUIClickGoToHome();
    void OnUIClickClose() override;

private:
    void LoadCharacter();
    void SetStatus(UserBuddyStatus p_status);
    void ReloadStatus();

    Shared<UserData> userData;
    Ref<ModelCharacterController> characterModel;
};

}  // namespace game
