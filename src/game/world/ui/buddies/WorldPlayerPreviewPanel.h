#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/data/UserData.h"
#include "game/ui/BasePanel.h"

namespace game {

class ModelCharacterController;
class WorldPlayerLevelUI;
class WorldSetPlayerNamePanel;

// The player card: a user's name, level and live avatar, with the local player's own controls or the social controls for somebody else. It
// follows changes while it is open.
class WorldPlayerPreviewPanel : public BasePanel {
    EXPOSE(WorldPlayerPreviewPanel, BasePanel, lblName, avatarContainer, playerLevel, lblCoin, playerUIContainer, buddyUIContainer, btnAddRemoveBuddy,
           btnBlockUnblockUser, iconAddRemoveBuddy, iconBlockUnblockUser, lblAddRemoveBuddy, lblBlockUnblockUser, setNamePanel,
           OnUIClickAvatarCustomize, OnUIClickRename, OnUIClickAddRemoveBuddy, OnUIClickBlockUnlockUser, OnUIClickReportUser, OnUIClickGoToHome,
           OnUIClickGiftBox, OnUIClickTeleport, OnUIClickVsPlayer)
public:
    static WorldPlayerPreviewPanel& GeneratePanel(const std::string& p_path = "UI/Buddy/WorldPlayerPreviewPanel");

    Ref<Label> lblName, lblCoin;
    Ref<SceneObject> avatarContainer;
    Ref<WorldPlayerLevelUI> playerLevel;
    Ref<SceneObject> playerUIContainer, buddyUIContainer;  // the own controls, and the social ones
    Ref<SceneObject> btnAddRemoveBuddy, btnBlockUnblockUser;
    Ref<Sprite> iconAddRemoveBuddy, iconBlockUnblockUser;
    Ref<Label> lblAddRemoveBuddy, lblBlockUnblockUser;
    Ref<WorldSetPlayerNamePanel> setNamePanel;
    Ref<ModelCharacterController> characterModel;

    void AddEvents() override;
    using BasePanel::Show;
    void Show(const Shared<UserData>& p_user);
    void Hide() override;  // also hides the report and rename panels

    void SetUser(const std::string& p_username);
    void SetUser(const Shared<UserData>& p_user);  // null, or a user without a status, gives an empty card
    void SetUser(std::nullptr_t) { SetUser(Shared<UserData>()); }
    void SetName(const std::string& p_name);
    void SetLevel(int p_level);
    void SetCoin(int p_coins);
    void SetAvatarData(const Shared<AvatarData>& p_avatar);
    void LoadCharacter(const Shared<AvatarData>& p_avatar);
    void SetStatus(UserBuddyStatus p_status);
    void ReloadStatus(const Shared<UserData>& p_user) { SetStatus(p_user ? p_user->buddyStatus : UserBuddyStatus::NONE); }
    static void EnableButton(SceneObject& p_button, bool p_enable);

    void OnUIClickAvatarCustomize();
    void OnUIClickRename();
    void OnUIClickAddRemoveBuddy();
    void OnUIClickBlockUnlockUser();
    void OnUIClickReportUser();
    void OnUIClickGoToHome();
    void OnUIClickClose() override;

    // These three only play their sounds.
    void OnUIClickGiftBox();
    void OnUIClickTeleport();
    void OnUIClickVsPlayer();

private:
    void OnRenamed(const std::string& p_name);
    void RememberUser() const;

    bool IsShownUser(const UserData& p_user) const;
    void EventUpdateBuddyInfo(const Shared<UserData>& p_user);
    void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed);
    void EventUpdateCoin(int p_coins, int p_before);
    void EventUpdatePlayerAvatar(const UserData& p_player);

    Shared<UserData> userData;
    std::string username;
    UserBuddyStatus status = UserBuddyStatus::NONE;
    bool isMe = false;
};

}  // namespace game
