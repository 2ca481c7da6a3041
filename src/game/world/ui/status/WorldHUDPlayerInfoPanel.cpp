/*
 * Fills the level and health widgets once in Init, then lets them follow the player through
 * listeners of their own. The panel itself listens only for sky dives, which block the click, and
 * for name changes, which run the same ReloadName as Init.
 */
#include "game/world/ui/status/WorldHUDPlayerInfoPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(WorldHUDPlayerInfoPanel)

void WorldHUDPlayerInfoPanel::Init() {
    Parent::Init();
    playerLevel->LoadMainPlayer();
    playerHealth->LoadMainPlayer();
    ReloadName();
}

void WorldHUDPlayerInfoPanel::AddEvents() {
    playerLevel->AddLevelEvent();
    playerLevel->AddExpEvent();
    playerHealth->AddHealthEvent();
    Listen(WorldEventId::SKYDIVE, Call<&WorldHUDPlayerInfoPanel::EventSkyDive>(this));
    Listen(PlayerManager::EVENT_CHANGE_AVATAR_NAME, Call<&WorldHUDPlayerInfoPanel::ReloadName>(this));
}

void WorldHUDPlayerInfoPanel::RemoveEvents() {
    // The parent does not know the listeners that the two widgets hold, so they are removed here;
    // otherwise they would go on updating a panel that has stopped listening.
    Parent::RemoveEvents();
    if (playerLevel) playerLevel->RemoveEvents();
    if (playerHealth) playerHealth->RemoveEvents();
}

void WorldHUDPlayerInfoPanel::ReloadName() { lblName->text = WithoutMarks(PlayerManager::name()); }

void WorldHUDPlayerInfoPanel::OnUIClickPlayerInfo() {
    if (isDisableCheckInfo) return;
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, PlayerManager::playerData());
    Audio::Play("dari_menu_select");
}

}  // namespace game
