/*
 * Shows one user beside the menus by spreading their data over the avatar, the level display and
 * the name label. The loaded character is kept in characterModel, so that single items can be put
 * on it afterwards.
 */
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/data/PlayerManager.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"

namespace game {

REGISTER(MinigamePlayerPreviewPanel)

void MinigamePlayerPreviewPanel::SetUser(const Shared<UserData>& p_user) {
    // Comes before the null check so that a missing user still hides the avatar. The level and the
    // name keep their last values in that case.
    SetAvatarData(p_user ? p_user->avatarData : nullptr);
    if (!p_user) return;
    SetLevel(p_user->level);
    if (lblName) lblName->text = WithoutMarks(p_user->name);
}

void MinigamePlayerPreviewPanel::SetUser(const std::string& p_userName) { SetUser(PlayerManager::GetUser(p_userName)); }

void MinigamePlayerPreviewPanel::SetAvatarData(const Shared<AvatarData>& p_avatar) {
    avatarData = p_avatar;
    avatarContainer->SetActive(p_avatar != nullptr);
    if (p_avatar) LoadCharacter(p_avatar);
}

void MinigamePlayerPreviewPanel::SetLevel(int p_level) {
    if (playerLevel) playerLevel->SetLevel(p_level);
}

void MinigamePlayerPreviewPanel::EquipItem(const Shared<AccessoriesVO>& p_item) {
    // Without a loaded character the item is dropped, not kept for the next load.
    if (characterModel && p_item) characterModel->AddPart(p_item);
}

void MinigamePlayerPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    // The previous model is handed to the loader and replaced by the one it returns.
    characterModel = ModelCharacterController::LoadIntoPanel(p_avatar, *avatarContainer, characterModel);
}

}  // namespace game
