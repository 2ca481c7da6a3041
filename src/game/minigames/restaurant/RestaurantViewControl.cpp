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

using View = RestaurantViewControl;

void View::Init() {
    ShowPanels(false, false);
    waitingPanel->SetActive(true);
    AddEvents();
}

void View::AddEvents() { listeners.Add(PlayerManager::EVENT_UPDATE_PLAYER_COIN, Call<&View::SetPlayerCoins>(this)); }

void View::SetPlayerCoins(const EventObject& p_event) {
    if (p_event.data.As<int>() < p_event.data2.As<int>()) Audio::Play(gameController->Sound("customer_deductcoins"));
    GetCoins();
}

void View::GetCoins() { coins->text = FormatNumber(PlayerManager::playerData()->coins, "#,##0"); }
void View::ShowBalanceInfoObj(bool p_show) { balanceInfoObj->SetActive(p_show); }

void View::ShowEarnedPanel(int p_payCheck) {
    earnedPanel->object().SetActive(true);
    earnedPanel->SetValue(p_payCheck);
    Audio::Play(gameController->Sound("receivepaycheck"));
}
void View::ShowShiftCompletedPanel() { shiftCompletePanel->object().SetActive(true); }

void View::ShowPanels(bool p_play, bool p_complete) {
    playPanel->SetActive(p_play);
    completePanel->SetActive(p_complete);
}
void View::ShowStartPanel() { ShowPanels(false, false); }
void View::ShowPlayPanel() { ShowPanels(true, false); }
void View::ShowCompletePanel() { ShowPanels(false, true); }
void View::HideWaitingPanel() { waitingPanel->SetActive(false); }

void View::ShowRolePanel() {
    chooseStaffRole->SetActive(false);
    chooseRolePanel->SetActive(true);
}
void View::ShowStaffRolePanel() {
    chooseRolePanel->SetActive(false);
    chooseStaffRole->SetActive(true);
}

void View::TestCode() const {
    const float now = Clock::realTime();
    const std::int64_t serverTime = SFSManager::ToServerTime(now);
    DbLog::Log(Text("init: ", now));
    DbLog::Log(Text("server: ", serverTime));
    DbLog::Log(Text("local: ", SFSManager::ToLocalTime(serverTime)));
}

}  // namespace game::restaurant
