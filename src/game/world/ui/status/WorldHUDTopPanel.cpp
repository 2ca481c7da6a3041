/*
 * Passes Init, LockControl and CallDestroy on to the child panels. Panels leaves out the null
 * references, so a layout may lack some of them and the loops need no checks.
 */
#include "game/world/ui/status/WorldHUDTopPanel.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldHUDTopPanel)

std::vector<Ref<WorldBasePanel>> WorldHUDTopPanel::Panels() const {
    std::vector panels{playerInfoPanel, balanceInfoPanel, miniMapPanel, xpGainPanel, oxygenPanel};
    std::erase(panels, nullptr);
    return panels;
}

void WorldHUDTopPanel::Init() {
    Parent::Init();
    for (const auto& panel : Panels()) panel->Init();
}

void WorldHUDTopPanel::LockControl(bool p_lock) {
    for (const auto& panel : Panels()) panel->LockControl(p_lock);
}

// The children go first, while this panel still exists.
void WorldHUDTopPanel::CallDestroy() {
    for (const auto& panel : Panels()) panel->CallDestroy();
    Parent::CallDestroy();
}

}  // namespace game
