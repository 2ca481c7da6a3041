#pragma once

#include "engine/ui/Controls.h"
#include "game/core/EventManager.h"

namespace game::restaurant {

class EarnedPanel;
class LocalMainbHUD;
class PopupPanel;
class RestaurantGameController;
class ShiftCompletePanel;

// Switches the full-screen panels of a restaurant and shows the player's coins.
class RestaurantViewControl : public Component {
    EXPOSE(RestaurantViewControl, Component, gameController, playPanel, completePanel, chooseRolePanel, chooseStaffRole, waitingPanel, earnedPanel,
           shiftCompletePanel, popUp, mainHUD, balanceInfoObj, coins, OnUIClickCompleteGame)
public:
    Callback<void()> EventCompleteGame;

    Ref<RestaurantGameController> gameController;
    Ref<SceneObject> playPanel, completePanel;
    Ref<SceneObject> chooseRolePanel, chooseStaffRole;
    Ref<SceneObject> waitingPanel;  // shown until the player has chosen a role
    Ref<EarnedPanel> earnedPanel;
    Ref<ShiftCompletePanel> shiftCompletePanel;
    Ref<PopupPanel> popUp;
    Ref<LocalMainbHUD> mainHUD;
    Ref<SceneObject> balanceInfoObj;
    Ref<Label> coins;

    void Init();
    void ScreenReady() { ShowStartPanel(); }
    void CallDestroy() { RemoveEvents(); }
    void AddEvents();
    void RemoveEvents() { listeners.Clear(); }

    void GetCoins();  // shows how many the player has
    void ShowBalanceInfoObj(bool p_show);
    void ShowEarnedPanel(int p_payCheck);
    void ShowShiftCompletedPanel();

    void ShowStartPanel();
    void ShowPlayPanel();
    void ShowCompletePanel();
    void HideWaitingPanel();
    void ShowRolePanel();
    void ShowStaffRolePanel();

    void OnUIClickCompleteGame() { EventCompleteGame(); }
    void TestCode() const;  // logs the clocks of this device and of the server

private:
    void SetPlayerCoins(int p_coins, int p_coinsBefore);
    void ShowPanels(bool p_play, bool p_complete);

    EventListeners listeners;
};

}  // namespace game::restaurant
