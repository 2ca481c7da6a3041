#pragma once

#include "game/world/ui/WorldBasePanel.h"

namespace game {

class BaseButtonUI;
class WorldHUDBottomPanel;
class WorldHUDGameEventPanel;
class WorldHUDTopPanel;
class WorldPanelManager;
class WorldQuickInventoryPanel;

// The heads-up display of a realm. It initialises, shows, hides and locks its parts together; each of them is optional.
class WorldMainHUD : public WorldBasePanel {
    EXPOSE(WorldMainHUD, WorldBasePanel, panelManager, bottomPanel, topPanel, quickInventoryPanel, gameEventPanel, extras, inputControllers,
           btnExitMachine, petInventoryPosition, coinPosition)
public:
    Ref<WorldPanelManager> panelManager;
    Ref<WorldHUDBottomPanel> bottomPanel;
    Ref<WorldHUDTopPanel> topPanel;
    Ref<WorldQuickInventoryPanel> quickInventoryPanel;
    Ref<WorldHUDGameEventPanel> gameEventPanel;
    Ref<SceneObject> extras;                              // holds what else is hidden with the bars: event notices and the exit button
    Ref<SceneObject> inputControllers;                    // the on-screen buttons that the shooter HUD replaces
    Ref<BaseButtonUI> btnExitMachine;                     // shown while the player is in a vehicle
    Ref<SceneObject> petInventoryPosition, coinPosition;  // where loot flies to
    bool isLockControl = false, isShooterMode = false;

    void Init() override;
    void AddEvents() override;
    void Show() override;  // shows the bars and the extras; the panel's own object is always active
    void Hide() override;
    void LockControl(bool p_lock) override;
    bool hasOpenPanel() const;  // whether a large panel or a menu is open
    void OnUIClickExitMachine();

    void OnCreate() override { Init(); }
    void OnFrame() override;

private:
    std::vector<Ref<WorldBasePanel>> Bars() const;
    void EventTestUI(bool p_isOn) { p_isOn ? Show() : Hide(); }
    void EventVehicleAction(int p_action);
    void EventShooterMode(bool p_isOn);
};

}  // namespace game
