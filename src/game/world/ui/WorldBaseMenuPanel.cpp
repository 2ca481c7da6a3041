#include "game/world/ui/WorldBaseMenuPanel.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/input/InputScheme.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"

namespace game {

REGISTER(WorldBasePanel)
REGISTER(WorldBaseMenuPanel)

void WorldBaseMenuPanel::Init() {
    Parent::Init();
    ShowMenu(false);
    if (const auto button = actionButton()) button->EventSelectThis = Call<&WorldBaseMenuPanel::OnUIClickButtonAction>(this);
}

void WorldBaseMenuPanel::LockControl(bool p_lock) {
    if (const auto button = actionButton()) button->LockControl(p_lock);
    else if (btnActionCollider) btnActionCollider->enabled = !p_lock;
    if (p_lock) ShowMenu(false);
}

void WorldBaseMenuPanel::SetButtonActionEnable(bool p_enable) {
    if (const auto button = actionButton()) button->SetEnable(p_enable, true);
    else if (btnActionCollider) btnActionCollider->enabled = p_enable;
}

void WorldBaseMenuPanel::ShowMenu(bool p_show) {
    if (menuContainer) menuContainer->SetActive(p_show);
    if (const auto button = actionButton()) button->SetSelected(p_show, false);
}

void WorldBaseMenuPanel::OnUIClickButtonAction() {
    KeepMenuOpen();
    ToggleMenu();
    Audio::Play("dari_menu_select");
}

void WorldBaseMenuPanel::CloseAndPublish(std::string_view p_eventId, Payload p_data) {
    ShowMenu(false);
    EventManager::DispatchEvent(p_eventId, std::move(p_data));
    Audio::Play("dari_menu_select");
}

// Closes the menu on a tap elsewhere, but not on the tap that closes a help video started from it.
void WorldBaseMenuPanel::OnLateFrame() {
    const bool isKeptOpen = std::exchange(isJustSelectButton, VideoPlayerManager::isPlaying);
    if (!isKeptOpen && isAutoHideMenu && isShowMenu() && (InputScheme::isFirstTouchRelease() || Input::IsDown(KeyCode::ESCAPE))) ShowMenu(false);
}

}  // namespace game
