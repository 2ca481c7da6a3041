#pragma once

#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// The menu that turns the realm's shooter mode on and off, and opens the weapon loadout.
class WorldHUDShooterPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDShooterPanel, WorldBaseMenuPanel, OnUIClickBtnShooterMode, OnUIClickBtnShooterMode_Off, OnUIClickLoadout)
public:
    void OnUIClickBtnShooterMode() { SetShooterMode(true); }
    void OnUIClickBtnShooterMode_Off() { SetShooterMode(false); }
    void OnUIClickLoadout();

private:
    static void SetShooterMode(bool p_isOn);
};

}  // namespace game
