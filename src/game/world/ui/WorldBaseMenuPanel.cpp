#include "game/world/ui/WorldBaseMenuPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/character/input/InputScheme.h"

namespace game {

REGISTER(WorldBasePanel)
REGISTER(WorldBaseMenuPanel)

void WorldBaseMenuPanel::Init() {
    WorldBasePanel::Init();
    ShowMenu(false);
}

void WorldBaseMenuPanel::LockControl(bool p_lock) {
    btnAction->Get<TouchArea>()->enabled = !p_lock;
    if (p_lock) ShowMenu(false);
}

void WorldBaseMenuPanel::OnUIClickButtonAction() {
    isJustSelectButton = true;
    ShowMenu(!isShowMenu());
    Audio::Play("dari_menu_select");
}

void WorldBaseMenuPanel::OnLateFrame() {
    if (!std::exchange(isJustSelectButton, false) && isAutoHideMenu && isShowMenu() && InputScheme::isFirstTouchRelease()) ShowMenu(false);
}

}  // namespace game
