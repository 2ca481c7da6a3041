#include "game/world/ui/WorldBaseMenuPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/character/input/InputComponent.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(WorldBasePanel)
REGISTER(WorldBaseMenuPanel)

void WorldBaseMenuPanel::Init() {
    Parent::Init();
    if (menuContainer && isAutoHideMenu) {
        Templates::Find("UI/HUD/TrayBackdrop")->Instantiate(*menuContainer);
        menuContainer->Add<BackKey>().press.operation = "HideMenu";
    }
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
    if (p_show) shownAt = Clock::realTime();
    if (menuContainer) menuContainer->SetActive(p_show);
    if (const auto button = actionButton()) button->SetSelected(p_show, false);
}

void WorldBaseMenuPanel::OnUIClickButtonAction() {
    KeepMenuOpen();
    SoundButtonAction();
    ShowMenu(!isShowMenu());
    Audio::Play("dari_menu_select");
}

// A thumb that was down before the menu opened does not count, nor does one that lifts from the stick or another control, since players can walk
// while a menu is open. Taps on the menu's switches (clicksOnce) leave it open, and its own button closes it by itself.
bool WorldBaseMenuPanel::ClosesMenu(const TouchPoint& p_touch) const {
    if (p_touch.phase != TouchPhase::ENDED || p_touch.since < shownAt) return false;
    const Ref<TouchArea> area = Touches::Find(p_touch.start);
    if (!area) return true;
    const bool isSwitch = area->clicksOnce && area->object().IsBelow(*menuContainer);
    return !isSwitch && btnAction.Get() != &area->object() && !area->object().GetInParents<InputComponent>();
}

// Closes the menu on a tap anywhere, but not on the tap that closes a help video started from it.
void WorldBaseMenuPanel::OnLateFrame() {
    const bool isKeptOpen = std::exchange(isJustSelectButton, VideoPlayerManager::isPlaying);
    if (isKeptOpen || !isAutoHideMenu || !isShowMenu()) return;
    if (std::ranges::any_of(Input::touches(), [this](const TouchPoint& p_touch) { return ClosesMenu(p_touch); })) ShowMenu(false);
}

}  // namespace game
