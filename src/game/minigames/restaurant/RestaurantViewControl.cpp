/*
 * Switches a restaurant's panels and keeps the coin label up to date. Init starts with the waiting
 * panel alone of the three it sets and then subscribes to coin changes, which CallDestroy ends.
 * The play and complete panels change together through ShowPanels, and the two role panels replace
 * each other. The waiting panel belongs to neither pair, so it stays until HideWaitingPanel is
 * called.
 */
#include "game/minigames/restaurant/RestaurantViewControl.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/staff/EarnedPanel.h"
#include "game/minigames/restaurant/staff/ShiftCompletePanel.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

REGISTER(RestaurantViewControl)

void RestaurantViewControl::Init() {
    ShowPanels(false, false);
    waitingPanel->SetActive(true);
    AddEvents();
}

void RestaurantViewControl::AddEvents() {
    listeners.Add(PlayerManager::EVENT_UPDATE_PLAYER_COIN, Call<&RestaurantViewControl::SetPlayerCoins>(this));
}

void RestaurantViewControl::SetPlayerCoins(int p_coins, int p_coinsBefore) {
    // Only a loss is heard: going from 50 to 45 coins plays the sound, going from 45 to 50 does
    // not.
    if (p_coins < p_coinsBefore) Audio::Play(gameController->Sound("customer_deductcoins"));
    // Reads the balance from the player data again, so the label doesn't depend on the event's
    // arguments.
    GetCoins();
}

void RestaurantViewControl::GetCoins() { coins->text = FormatNumber(PlayerManager::playerData()->coins, "#,##0"); }
void RestaurantViewControl::ShowBalanceInfoObj(bool p_show) { balanceInfoObj->SetActive(p_show); }

void RestaurantViewControl::ShowEarnedPanel(int p_payCheck) {
    earnedPanel->object().SetActive(true);
    earnedPanel->SetValue(p_payCheck);
    Audio::Play(gameController->Sound("receivepaycheck"));
}
void RestaurantViewControl::ShowShiftCompletedPanel() { shiftCompletePanel->object().SetActive(true); }

void RestaurantViewControl::ShowPanels(bool p_play, bool p_complete) {
    playPanel->SetActive(p_play);
    completePanel->SetActive(p_complete);
}
// The start has no panel of its own here; it is the state in which both others are hidden.
void RestaurantViewControl::ShowStartPanel() { ShowPanels(false, false); }
void RestaurantViewControl::ShowPlayPanel() { ShowPanels(true, false); }
void RestaurantViewControl::ShowCompletePanel() { ShowPanels(false, true); }
void RestaurantViewControl::HideWaitingPanel() { waitingPanel->SetActive(false); }

void RestaurantViewControl::ShowRolePanel() {
    chooseStaffRole->SetActive(false);
    chooseRolePanel->SetActive(true);
}
void RestaurantViewControl::ShowStaffRolePanel() {
    chooseRolePanel->SetActive(false);
    chooseStaffRole->SetActive(true);
}

// Converts the local time to server time and back, so the first and last lines of the log can be
// compared.
void RestaurantViewControl::TestCode() const {
    const double now = Clock::realTime();
    const std::int64_t serverTime = SFSManager::ToServerTime(now);
    DbLog::Log(Text("init: ", now));
    DbLog::Log(Text("server: ", serverTime));
    DbLog::Log(Text("local: ", SFSManager::ToLocalTime(serverTime)));
}

}  // namespace game::restaurant
