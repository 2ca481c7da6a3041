/*
 * Links the realm's display to the event system and passes each change on to the parts that are
 * set. The two flags hold the last known state: isLockControl filters repeated locks, and
 * isShooterMode lets the entry into a vehicle end the shooter mode. A click on the exit button
 * only requests leaving by an event; the button itself follows VEHICLE_ACTION.
 */
#include "game/world/ui/hud/WorldMainHUD.h"

#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/world/ui/WorldPanelManager.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/menus/WorldQuickInventoryPanel.h"
#include "game/world/ui/quests/WorldHUDGameEventPanel.h"
#include "game/world/ui/status/WorldHUDTopPanel.h"

namespace game {

REGISTER(WorldMainHUD)

std::vector<Ref<WorldBasePanel>> WorldMainHUD::Bars() const {
    std::vector<Ref<WorldBasePanel>> bars{bottomPanel, topPanel, quickInventoryPanel};
    // Unset references are dropped here, so the loops over the bars need no null check. With only
    // topPanel set, the list has one entry.
    std::erase(bars, nullptr);
    return bars;
}

void WorldMainHUD::Init() {
    Parent::Init();
    if (panelManager) panelManager->Init();
    for (const auto& bar : Bars()) bar->Init();
    if (gameEventPanel) gameEventPanel->Init();
    // A display without the exit button ends here, so set-up that does not concern the button
    // belongs above this line.
    if (!btnExitMachine) return;
    btnExitMachine->Show(false);
    btnExitMachine->EventSelectThis = Call<&WorldMainHUD::OnUIClickExitMachine>(this);
}

void WorldMainHUD::AddEvents() {
    Listen(WorldUIEventId::LOCK_MAINHUD, Call<&WorldMainHUD::LockControl>(this));
    Listen(WorldUIEventId::PANEL_OVERLAY, Call<&WorldMainHUD::LockControl>(this));
    Listen(WorldEventId::VEHICLE_ACTION, Call<&WorldMainHUD::EventVehicleAction>(this));
    Listen(WorldUIEventId::DISABLE_TEST_UI, Call<&WorldMainHUD::EventTestUI>(this));
    Listen(WorldEventId::SHOOTER, Call<&WorldMainHUD::EventShooterMode>(this));
}

void WorldMainHUD::Show() {
    for (const auto& bar : Bars()) bar->Show();
    if (extras) extras->SetActive(true);
}

void WorldMainHUD::Hide() {
    for (const auto& bar : Bars()) bar->Hide();
    if (extras) extras->SetActive(false);
}

// Hides the minimap while a menu is open, which takes the same place.
void WorldMainHUD::OnFrame() {
    if (bottomPanel && topPanel && topPanel->miniMapPanel) topPanel->miniMapPanel->object().SetActive(!bottomPanel->hasOpenMenu());
}

void WorldMainHUD::LockControl(bool p_lock) {
    // The exchange stores the new state and yields the old one. After false, a first true goes on
    // to the bars, and a second true stops here.
    if (std::exchange(isLockControl, p_lock) == p_lock) return;
    for (const auto& bar : Bars()) bar->LockControl(p_lock);
    if (btnExitMachine) btnExitMachine->LockControl(p_lock);
}

bool WorldMainHUD::hasOpenPanel() const { return (panelManager && panelManager->hasOpenPanel()) || (bottomPanel && bottomPanel->hasOpenMenu()); }

void WorldMainHUD::EventVehicleAction(int p_action) {
    // Only action 1 counts as being inside; any other value hides the button.
    const bool isInside = p_action == 1;
    if (btnExitMachine) btnExitMachine->Show(isInside);
    // The flag is not cleared here: EventShooterMode listens to this same event, clears it and
    // brings inputControllers back.
    if (isInside && isShooterMode) EventManager::DispatchEvent(WorldEventId::SHOOTER, false);  // its controls would lie over the machine's
}

void WorldMainHUD::OnUIClickExitMachine() { EventManager::DispatchEvent(WorldEventId::TRIGGER_PLAYER_LEAVE_VEHICLE); }

void WorldMainHUD::EventShooterMode(bool p_isOn) {
    isShooterMode = p_isOn;
    if (inputControllers) inputControllers->SetActive(!isShooterMode);
}

}  // namespace game
