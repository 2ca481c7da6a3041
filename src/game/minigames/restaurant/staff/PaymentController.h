#pragma once

#include <string>
#include <vector>

#include "game/core/EventManager.h"
#include "game/minigames/restaurant/RestaurantGameController.h"

namespace game::restaurant {

class ShiftCompletePanel;

// The rules by which a shift is rated.
class ShiftVO : public Asset {
    EXPOSE(ShiftVO, Asset, ShiftMaxTime, OrdersCompletedMultiplier, OrdersFailedMultiplier)
public:
    float ShiftMaxTime = 0;                                         // seconds
    int OrdersCompletedMultiplier = 0, OrdersFailedMultiplier = 0;  // points for each order
};

// Runs the pay clock of each player. At the end of a shift the host reports it to the server, which pays, and returns how much. The host then sends
// that player the pay cheque. When the player has banked it, they see the result of the shift for all of the staff, and the next one begins.
class PaymentController : public Component {
    EXPOSE(PaymentController, Component, viewControl, gameController, shiftVO)
public:
    Ref<RestaurantViewControl> viewControl;
    Ref<RestaurantGameController> gameController;
    Shared<ShiftVO> shiftVO;

    Ref<GameGatewayHandler> gatewayHandler;
    bool StartTimer = false;
    float ActiveTimer = 0;  // seconds, for the result of the shift

    // ---- The local player's shift, in points
    int ordersMade = 0, ordersFailed = 0;
    int tipsMade = 0;      // for quick service
    int shiftRevenue = 0;  // the total of the shift

    void SetGatewayHandler(const Ref<GameGatewayHandler>& p_handler) { gatewayHandler = p_handler; }
    void ReportShift(const std::string& p_userName, float p_seconds, bool p_withCheque);
    void CountOrder(bool p_isQuick);  // called when an order has been served completely
    void CountFailure();              // called when a guest has waited for too long
    void ShowEarnedPanel(int p_payCheck);
    void ShowShiftComplete();
    void CallDestroy();

    void OnFrame() override;

private:
    void CheckPlayerEarning();
    void EventPaid(const Table& p_reply, const std::string& p_error);
    void ShowTotals(ShiftCompletePanel& p_panel);
    void ShowAwards(ShiftCompletePanel& p_panel) const;

    std::vector<std::string> awaitingCheque;  // the login names of players whose pay the server has yet to confirm
    EventListeners listeners;
};

}  // namespace game::restaurant
